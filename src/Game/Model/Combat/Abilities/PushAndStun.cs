/*
 * Knocks a character back and stuns it. The push starts by adding the stun as a separate action
 * with its own duration, then computes a displacement in each Update and announces it through
 * CallOnUpdate. The stun works through the target's states: OnInit swaps Default for Stun and
 * Busy, and Completed swaps them back. The two actions end independently of each other.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Abilities;

public sealed class StunCharacterLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    public double Duration { get; } = node.GetDouble("duration");
}

/// <summary>Interrupts the target and keeps it from acting for a duration, or until its stun state is deactivated.</summary>
public sealed class StunCharacterLocationAction(
    StunCharacterLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    CharacterModel target
) : LocationObjectAction<StunCharacterLocationActionDescription>(description, context, owner, target)
{
    double elapsed;

    public new CharacterModel Target => (CharacterModel)base.Target!;

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        // Deactivating the stun state from elsewhere ends the action early, at the next update.
        if (elapsed >= Description.Duration || !Target.States[StateIds.Stun].Activated)
            Complete();
    }

    protected override void OnInit()
    {
        Target.States.Activate(StateIds.Stun);
        // Comes before Default is deactivated, because actions that end on a cancel can activate
        // Default as they complete, as ApplyEffectLocationAction does.
        Target.States.Activate(StateIds.CancelAction);
        Target.States.Deactivate(StateIds.Default);
        Target.States.Activate(StateIds.Busy);
    }

    protected override void Completed()
    {
        // While the stun is still held by an effect, the states stay as they are, so the end of
        // this action does not free the target.
        if (StunEffect.IsHeld(Target))
            return;
        Target.States.Activate(StateIds.Default);
        Target.States.Deactivate(StateIds.Busy);
        Target.States.Deactivate(StateIds.Stun);
    }
}

public sealed class PushCharacterLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>The curve of distance over normalized time.</summary>
    [DslField(Required = true)]
    public string CurveName { get; } = node.GetString("curve_name");

    public double Duration { get; } = node.GetDouble("duration");

    /// <summary>The distance at curve value 1.</summary>
    public float DistanceMultiplier { get; } = node.GetFloat("distance_multiplier");

    /// <summary>
    /// Started with the same owner and target as the push.
    /// </summary>
    [DslField(type: "location_actions", Required = true)]
    public string StunActionId { get; } = node.GetString("stun_action_id");
}

/// <summary>Stuns the target and knocks it away from the owner. The view moves it, so that it collides.</summary>
public sealed class PushCharacterLocationAction(
    PushCharacterLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    CharacterModel target
) : LocationObjectAction<PushCharacterLocationActionDescription>(description, context, owner, target)
{
    readonly Curve curve = context.References.CurveReferences[description.CurveName];
    /// <summary>
    /// Start and direction are fixed at construction, so the path stays a straight line even if the
    /// owner moves meanwhile.
    /// </summary>
    readonly Vector3 start = target.Position;
    readonly Vector3 direction = (target.Position - owner.GetPosition()).Normalized();

    double elapsed;

    public new CharacterModel Target => (CharacterModel)base.Target!;

    /// <summary>The displacement of this frame.</summary>
    public Vector3 Shift { get; private set; }

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        // A duration of 0 gives progress 1 at once and never divides by zero. With 0.4, an elapsed
        // 0.1 gives 0.25.
        var progress = elapsed < Description.Duration ? (float)(elapsed / Description.Duration) : 1;
        // Measured from where the target really is, so a step that fell short is made up in the
        // next. With a multiplier of 4 and a curve value of 0.5, the goal is 2 from the start; a
        // target at 1.2 gets a shift of 0.8.
        Shift = start + direction * (curve.Evaluate(progress) * Description.DistanceMultiplier) - Target.Position;
        // Follows the assignment of Shift, so listeners read this frame's value, and precedes
        // Complete, so the last step is announced too.
        CallOnUpdate(deltaTime);
        if (elapsed >= Description.Duration || Target.IsDead)
            Complete();
    }

    protected override void OnStart()
    {
        // A resistant avatar is neither turned, stunned nor pushed.
        if (Target.AvatarDescription.Tags.Contains(StateIds.StunResist))
        {
            Complete();
            return;
        }
        Target.Face(Owner.GetPosition());
        Context.AddAction(Description.StunActionId, Owner, Target);
    }
}
