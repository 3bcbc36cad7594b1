using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Game.ModelViews;

/// <summary>One status icon, standing for all active effects of one kind.</summary>
/// <param name="ColorHex">Empty for the default colour.</param>
/// <param name="Progress">Progress of the longest-lasting effect; null if unknown.</param>
public readonly record struct EffectStatusEntry(
    string Id,
    string IconId,
    string ColorHex,
    bool IsBuff,
    int Count,
    IEffectProgress? Progress
)
{
    public bool ShowCount => Count > 1;
}

/// <summary>A character's active effects as a row of status icons: one per kind of effect, oldest first.</summary>
public sealed class EffectStatusRowModel(int capacity, Descriptions<EffectViewDescription> views) : IDisposable
{
    readonly List<EffectStatusEntry> entries = [];
    Effects? effects;

    public event Action? Changed;

    public int Capacity => capacity;

    public IReadOnlyList<EffectStatusEntry> Entries => entries;

    /// <summary>Starts observing these effects, replacing the previous ones.</summary>
    public void Attach(Effects attached)
    {
        if (attached == effects)
            return;
        Detach();
        effects = attached;
        effects.Changed += Rebuild;
        Rebuild(effects);
    }

    public void Detach()
    {
        if (effects is null)
            return;
        effects.Changed -= Rebuild;
        effects = null;
        entries.Clear();
        Changed?.Invoke();
    }

    public void Dispose() => Detach();

    void Rebuild(IEffects from)
    {
        entries.Clear();
        foreach (var effect in from.EffectsData)
        {
            var id = effect.Description.Id;
            if (effect.IsOver || !views.TryGetValue(id, out var view) || view.StatusIcon == "")
                continue;
            var progress = effect as IEffectProgress is { HasProgress: true } known ? known : null;
            var index = entries.FindIndex(entry => entry.Id == id);
            if (index >= 0)
                entries[index] = entries[index] with
                {
                    Count = entries[index].Count + 1,
                    Progress = Longer(entries[index].Progress, progress),
                };
            else if (entries.Count < capacity)
                entries.Add(
                    new EffectStatusEntry(id, view.StatusIcon, view.StatusColor, view.StatusIsBuff, 1, progress)
                );
        }
        Changed?.Invoke();
    }

    static IEffectProgress? Longer(IEffectProgress? one, IEffectProgress? other) =>
        one is null || other?.RemainingSeconds > one.RemainingSeconds ? other : one;
}
