using System.Numerics;
using System.Runtime.InteropServices;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Props;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Throwing;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actions;

/// <summary>Shows the item in hand and its predicted flight. With a keyboard, the mouse pointer marks where it should land.</summary>
sealed class PrepareToThrowItemLocationActionView
    : CharacterActionView<PrepareToThrowItemLocationAction, PrepareToThrowItemLocationActionViewDescription>
{
    /// <summary>Seconds of flight between two points of the curve.</summary>
    const float CurveStep = 0.05f;

    const float SmoothingRate = 5;

    readonly List<Vector3> points = [];
    readonly List<SceneObject> widgets = [];
    LineRenderer curve = null!;
    float lastYaw;
    float turning;
    float layerWeight;

    ThrowDataDescription ThrowData => Action.InventoryStackDescription!.ThrowDataDescription!;

    protected override void OnInit()
    {
        if (Action.IsComplete)
            return;
        curve = BattleController
            .World.Assets.FindOrPlaceholder<Template>(ViewDescription.ThrowTrajectoryTemplate)
            .Create<LineRenderer>(BattleController.LocationController.Object);
        UntilEnd.Add(curve.Object.Destroy);
        var item = UntilEnd.Add(
            Take<ThrowableItemController>(
                Manager.References.InventoryStackViews[Action.InventoryStackDescription!.Id].PoolItemId
            )
        );
        AnimatorController.SetThrowItem(item.Object);
        item.Object.Active = true;
        lastYaw = Model.Rotation.Y;

        Action.OnStartStandardThrowing += AnimatorController.PrepareToThrowItem;
        Action.OnReadyToThrow += AnimatorController.ReadyToThrowItem;
        Action.OnCancelPreparingToThrow += OnCancelled;
        UntilEnd.Add(() =>
        {
            Action.OnStartStandardThrowing -= AnimatorController.PrepareToThrowItem;
            Action.OnReadyToThrow -= AnimatorController.ReadyToThrowItem;
            Action.OnCancelPreparingToThrow -= OnCancelled;
        });
        ObserveUpdate(OnUpdate);
    }

    void OnCancelled()
    {
        AnimatorController.CancelThrowItem();
        AnimatorController.StopActionStance();
    }

    void OnUpdate(double deltaTime)
    {
        var blend = Math.Min((float)deltaTime * SmoothingRate, 1);
        var yaw = Angles.FromRotation(Character.Transform.Rotation).Y;
        turning = float.Lerp(turning, Math.Clamp(Angles.Difference(lastYaw, yaw), -1, 1), blend);
        AnimatorController.SetRotationParameter(turning);
        lastYaw = yaw;
        if (Action.IsWorkWithDpadComplete)
            return;
        if (Character.IsPlayer && Manager.InputController.KeyboardEnabled)
            AimAtPointer();
        DrawCurve();
        layerWeight = float.Lerp(layerWeight, 1, blend);
        AnimatorController.SetThrowDistance(Action.Dpad.Speed, layerWeight);
    }

    Vector3 GetReleasePoint() =>
        Model.Position + Vector3.Transform(ViewDescription.TrajectoryStartingPoint, Angles.FromYaw(Model.Rotation.Y));

    void AimAtPointer()
    {
        var world = BattleController.World;
        var goal = BattleController.LocationCamera.ScreenToGround(world.Input.Position);
        widgets.Clear();
        world.Interface.FindAt(world.Input.Position, widgets);
        // Over a widget the pointer gives no position: aim at the target, or straight ahead.
        if (widgets.Count > 0)
            goal = Action.Target?.GetPosition() ?? Model.Position + Model.Forward * ThrowData.SneakThrowDistance;

        // The release point turns with the thrower, so aiming from it at a goal nearby would never settle.
        var from = Vector3.Distance(goal, Model.Position) > 2 ? GetReleasePoint() : Model.Position;
        var offset = (goal - from) with { Y = 0 };
        (Action.Dpad.Direction, Action.Dpad.Rotation) = (offset.Normalized(), Angles.YawOf(offset));
        Action.Dpad.Speed = ThrowData.DeflectionFor(offset.Length(), GetReleasePoint().Y);
    }

    void DrawCurve()
    {
        var velocity =
            Action.Dpad.Speed < ThrowArc.MinDeflection
                ? ThrowData.AimedVelocity(Angles.Direction(Model.Rotation.Y), ThrowArc.MinDeflection)
                : ThrowData.AimedVelocity(Action.Dpad.Direction, Action.Dpad.Speed);
        var start = GetReleasePoint();
        points.Clear();
        do points.Add(start + ThrowArc.OffsetAt(velocity, points.Count * CurveStep));
        while (points[^1].Y > 0);

        // The line's own position carries the landing mark.
        if (points is [.., var above, var below])
            points[^1] = Vector3.Lerp(above, below, above.Y / (above.Y - below.Y));
        curve.Transform.Position = points[^1];
        curve.SetPoints(CollectionsMarshal.AsSpan(points));
    }
}

/// <summary>Plays the throw and flies the item as a rigid body. An unaimed throw goes at the target, or straight ahead without one.</summary>
sealed class ThrowItemLocationActionView
    : CharacterActionView<ThrowItemLocationAction, ThrowItemLocationActionViewDescription>
{
    const float FadeRate = 5;

    /// <summary>Height above a led target's chest at which the throw is pointed.</summary>
    const float LeadLift = 2;

    ThrowableItemController? item;
    float layerWeight;
    bool isInFlight;
    bool hasStruck;

    protected override void OnInit()
    {
        if (Action.IsComplete)
            return;
        Action.OnReadyToThrow += Swing;
        Action.OnThrowItem += Launch;
        Action.OnUpdatePosition += ReportPosition;
        Action.OnTotalThrowTimeExpired += EndPose;
        UntilEnd.Add(() =>
        {
            Action.OnReadyToThrow -= Swing;
            Action.OnThrowItem -= Launch;
            Action.OnUpdatePosition -= ReportPosition;
            Action.OnTotalThrowTimeExpired -= EndPose;
            item?.PhysicalCollisionController.OnEnter -= OnContact;
            item?.Dispose();
        });
        ObserveUpdate(OnUpdate);
        if (Action.IsReadyToSneakThrow || Action.IsReadyToThrow)
            Swing();
    }

    protected override void OnActionComplete()
    {
        if (!isInFlight && !Model.States[StateIds.Busy].Activated)
            EndPose();
    }

    void Swing()
    {
        item = Take<ThrowableItemController>(Manager.References.InventoryStackViews[Action.Item.Id].PoolItemId);
        item.Object.SetParent((AnimatorController.RightHandTransform ?? Character.Transform).Object);
        item.Object.Active = true;
        layerWeight = AnimatorController.GetThrowingLayerWeight();
        if (Action.IsReadyToSneakThrow)
            AnimatorController.SneakThrowItem();
        else
            AnimatorController.ThrowItem();
        if (!Action.IsBlocked)
            Character.PlaySound("sounds_weapons_swing_0");
        else if (Character.IsPlayer)
            NotifyBad("notify_shot_blocked");
    }

    void Launch()
    {
        // A fixed release point, shared with the drawn curve, keeps the landing independent of the animation.
        var start = Model.Position + Vector3.Transform(ViewDescription.ReleasePoint, Angles.FromYaw(Model.Rotation.Y));
        item!.Object.SetParent(BattleController.LocationController.Object);
        item.Transform.SetWorldPose(start, Quaternion.Identity);
        item.Init(Action.Item);
        item.PhysicalCollisionController.OnEnter += OnContact;
        item.SetVelocity(GetVelocity(start));
        isInFlight = true;
        NotifyIfUsedUp(Action.Description.SlotId, Action.Item.Id);
    }

    Vector3 GetVelocity(Vector3 start)
    {
        var data = Action.ThrowData;
        if (Action.Deflection >= ThrowArc.MinDeflection)
            return data.AimedVelocity(Action.Direction, Action.Deflection);
        if (Action.Target is not CharacterModel target)
            return ThrowArc.Launch(Angles.Direction(Model.Rotation.Y) * data.SneakThrowDistance, data.SneakThrowAngle);

        var offset = target.Position - start;
        if (
            target.GetSpeed() > 0
            && ViewDescription.PredictedAvatarsIds.Contains(target.AvatarDescription.Id)
            && offset.Length() > ViewDescription.MinPredictionDistance
        )
            return Lead(target, start);
        var reach = offset.Normalized() * Math.Min(offset.Length(), data.ThrowMaxDistance);
        return ThrowArc.LaunchTo(reach, data.SneakThrowAngle, start.Y - target.Position.Y);
    }

    /// <summary>Aims short of a target that is assumed to run at the thrower.</summary>
    Vector3 Lead(CharacterModel target, Vector3 start)
    {
        var toTarget = target.Position - Model.Position;
        var chest =
            BattleController.Characters.GetValueOrDefault(target)?.CharacterContainer.HitTransfrom.Position
            ?? target.Position;
        var angle = float.RadiansToDegrees(MathF.Atan2(chest.Y + LeadLift - Model.Position.Y, toTarget.Length()));
        var goal = target.Position - toTarget.Normalized() * target.GetSpeed() * ViewDescription.PredictionTime - start;
        return ThrowArc.Launch((goal + goal.Normalized() * ViewDescription.AimOffset) with { Y = 0 }, angle);
    }

    /// <summary>The first living character in the way takes the hit and stops the item.</summary>
    void OnContact(ILocationObject other)
    {
        if (hasStruck || item!.Body.IsKinematic || other == Model || other is not CharacterModel { IsDead: false })
            return;
        hasStruck = true;
        item.Body.Velocity = Vector3.Zero;
        Character.Sounds.PlayRandom(Manager.References.WeaponViews.GetValueOrDefault(Action.Item.Id)?.HitSounds ?? []);
        var context = Action.Context;
        context.Resolve(
            context.GetDescription(Action.Item).EnterResolversIds,
            Action.Item,
            other,
            EmptyReasoner.Default
        );
    }

    void OnUpdate(double deltaTime)
    {
        if (isInFlight && !item!.Body.IsKinematic && item.Transform.Position.Y < 0)
        {
            item.StayOnGround();
            Manager.SoundManager?.PlaySound("sounds_steps_stone_0", item.Transform);
        }
        if (!Action.IsReadyToThrow || Action.IsTotalThrowTimeExpired)
            return;
        layerWeight = float.Lerp(layerWeight, 0, Math.Min((float)deltaTime * FadeRate, 1));
        AnimatorController.SetThrowingLayerWeight(layerWeight);
    }

    void ReportPosition() =>
        Action.Item.GetProperty<Vector3Property>(PropertyKeys.Position).Value = item!.Transform.Position;

    void EndPose()
    {
        AnimatorController.SetThrowingLayerWeight(0);
        AnimatorController.StopActionStance();
        if (isInFlight)
            return;
        item?.Dispose();
        item = null;
    }
}

sealed class LocationObjectRadiusAttackActionView
    : LocationActionView<LocationObjectRadiusAttackAction, SimpleLocationActionViewDescription>
{
    protected override void OnActionComplete() => Explosion.Play(BattleController, Action.Position, shakePower: 0.5f);
}

sealed class ThrowViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public ThrowViewTypes()
    {
        Add<PrepareToThrowItemLocationActionView>("prepare_to_throw_item");
        Add<ThrowItemLocationActionView>("throw_item", "empty_throw_item");
        Add<LocationObjectRadiusAttackActionView>("object_radius_attack");
    }
}
