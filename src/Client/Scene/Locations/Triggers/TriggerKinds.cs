/*
 * Holds the concrete location triggers: a door that follows another trigger, and use targets such
 * as the shower. Each does its setup in OnInit, which the base Init calls after binding the
 * location object. The door reacts to changes by itself, while use targets publish their position
 * and bounds as properties of that object.
 */
using System.Numerics;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Triggers;

/// <summary>A hydraulic door that is open while a trigger is set.</summary>
public sealed class BunkerOpenCloseDoorTriggerController : LocationTriggerController
{
    public required string ListenTriggerId { get; init; }

    /// <summary>Blocks the passage while closed.</summary>
    public required SceneObject Blocker { get; init; }

    public required TweenVector3Animation TweenAnimation { get; init; }

    public override bool CheckUse => false;

    protected override void OnInit()
    {
        FollowTrigger(ListenTriggerId, open => Show(open, immediately: false));
        // Brings the door into its current state without the movement that later changes show.
        Show(LocationModel.CheckTrigger(ListenTriggerId), immediately: true);
    }

    void Show(bool open, bool immediately)
    {
        // Switched in the same call that starts the tween, so the passage opens or closes without
        // waiting for the movement to end.
        Blocker.Active = !open;
        TweenAnimation.PlayTowards(open, immediately);
        Location.PlaySound("sounds_other_metall_door_hydraulic", Transform);
    }
}

/// <summary>A trigger that the use button can target. Its tag is also the id of its location object.</summary>
public abstract class UseTriggerController : LocationTriggerController, IUseTargetController
{
    public required Collider Collider { get; init; }

    public float Radius { get; init; } = 1;

    public abstract string ControllerTag { get; }

    /// <summary>
    /// Read while Init binds the object, so ControllerTag must be available before OnInit.
    /// </summary>
    protected override string LocationObjectId => ControllerTag;

    protected override void OnInit()
    {
        UntilDisposed.Provide(LocationObject, PropertyKeys.Position, () => Transform.Position);
        UntilDisposed.Provide(LocationObject, PropertyKeys.Bounds, () => Collider.Bounds);
    }
}

public sealed class CleanlinessShowerController : UseTriggerController, ITargetController
{
    /// <summary>The character's position while washing.</summary>
    public required Transform WashTarget { get; init; }

    public Particles? WorkEffect { get; init; }

    public override string ControllerTag => "cleanliness";

    public override bool CheckUse => true;

    /// <summary>
    /// As a target, the shower presents the washing spot, while its own Transform still supplies
    /// the Position property.
    /// </summary>
    Transform ITargetController.Transform => WashTarget;

    protected override void OnInit()
    {
        // Without this call the shower's object would lack the position and bounds that the base
        // provides.
        base.OnInit();
        ((SimpleLocationObject)LocationObject).SetProperty(PropertyKeys.UsePoint, new ActualProperty<Vector3>(default));
        UntilDisposed.Provide(LocationObject, PropertyKeys.UsePoint, () => WashTarget.Position);
    }

    public void StartFx() => WorkEffect?.Play();

    public void StopFx() => WorkEffect?.Stop();
}
