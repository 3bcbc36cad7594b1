using Emberhold.Client.Common;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Client.Scene.Actors;

/// <summary>Shows the needs that have reached their maximum: a full bladder, dirt and cold.</summary>
sealed class CharacterStatusController : IDisposable
{
    readonly Cleanup cleanup = new();

    public CharacterStatusController(CharacterController view)
    {
        var animator = view.AnimatorController;
        Watch(view.Model, "defecate", animator.SetPissMode);
        Watch(view.Model, "cleanliness", animator.Stink);
        Watch(
            view.Model,
            "cold",
            animator.SetColdMode,
            () => view.BattleController.BattleContext.CancelActions(view.Model)
        );
    }

    public void Dispose() => cleanup.Dispose();

    /// <param name="show">Called with the new state whenever the stat reaches or leaves its maximum.</param>
    /// <param name="reached">Called before it when the maximum is reached during play.</param>
    void Watch(CharacterModel model, string statId, Action<bool> show, Action? reached = null)
    {
        if (!model.Stats.TryGetValue(statId, out var stat))
            return;
        var wasFull = IsFull(stat);
        if (wasFull)
            show(true);
        stat.AmountChanged += OnChanged;
        cleanup.Add(() => stat.AmountChanged -= OnChanged);

        void OnChanged(IResource resource, double oldValue, double newValue)
        {
            if (IsFull(stat) == wasFull)
                return;
            wasFull = !wasFull;
            if (wasFull)
                reached?.Invoke();
            show(wasFull);
        }
    }

    static bool IsFull(IResource stat) =>
        stat switch
        {
            ConsumableResource need => need.GetAmount() >= need.Maximum,
            LimitedResource limited => limited.GetAmount() >= limited.Maximum,
            _ => false,
        };
}
