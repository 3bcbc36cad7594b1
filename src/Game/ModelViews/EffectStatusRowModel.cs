using Emberhold.Game.Core;
using Emberhold.Game.Model.Characters;

namespace Emberhold.Game.ModelViews;

/// <summary>The sign of an effect, or of several of the same kind.</summary>
/// <param name="ColorHex">Empty for the usual colour.</param>
/// <param name="Progress">That of the one that lasts longest, if it can be told.</param>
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

/// <summary>What is happening to a character, as a row of signs: one for each kind of effect, the oldest first.</summary>
public sealed class EffectStatusRowModel(int capacity, Descriptions<EffectViewDescription> views) : IDisposable
{
    readonly List<EffectStatusEntry> entries = [];
    Effects? effects;

    public event Action? Changed;

    public int Capacity => capacity;

    public IReadOnlyList<EffectStatusEntry> Entries => entries;

    /// <summary>Follows these effects from now on.</summary>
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
            var place = entries.FindIndex(entry => entry.Id == id);
            if (place >= 0)
                entries[place] = entries[place] with
                {
                    Count = entries[place].Count + 1,
                    Progress = Longer(entries[place].Progress, progress),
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
