/*
 * Turns a game requirement into a 0 or 1 state for a state element, by polling. The requirement is
 * looked up once on awakening, so RequirementId and StateElement must be set before that;
 * afterwards Update repeats the check at each interval.
 */
using Emberhold.Client.Common.States;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Polls a requirement and sets state 1 while the player meets it, otherwise 0.</summary>
public sealed class TutorialStateController : Component, IUpdate
{
    IRequirement? requirement;
    float elapsed;

    public StateElementBase StateElement { get; set; } = null!;

    public string RequirementId { get; set; } = "";

    /// <summary>In seconds.</summary>
    public float TimePerUpdate { get; set; } = 1;

    public void Update()
    {
        elapsed += World.Time.Delta;
        if (elapsed < TimePerUpdate)
            return;
        // Keeps the remainder so that the intervals do not drift: with a period of 1, 1.3 leaves
        // 0.3. A long frame of 3.2 s gives one check, not three.
        elapsed %= TimePerUpdate;
        CheckState();
    }

    protected override void OnAwake()
    {
        if (!GameRoot.Current.References.Requirements.TryGetValue(RequirementId, out requirement))
            World.Report($"there is no requirement '{RequirementId}'", this);
        // Sets the state at once instead of after the first interval.
        CheckState();
    }

    void CheckState()
    {
        // With an unknown requirement or no player yet, the state keeps its present value rather
        // than becoming 0.
        if (requirement is not null && GameRoot.Current.Player is { } player)
            StateElement.State = requirement.Check(player) ? 1 : 0;
    }
}
