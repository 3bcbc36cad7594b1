using System.Collections;
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Targets;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction.Structures;

/// <summary>A wall. During a siege an intact one can be attacked; otherwise a broken one can be taken down.</summary>
public sealed class WallStructureController : UsableStructureController
{
    /// <summary>Null for a wall without a door.</summary>
    public BuilderHatchController? Hatch { get; init; }

    public required WallDamageController WallDamageController { get; init; }

    public override string ControllerTag => IsBroken ? "disassemble_building" : "wall";

    public override bool CheckUse =>
        IsSiege
            ? !IsBroken && !Building!.GetProperty<BoolProperty>(PropertyKeys.IsBombed).Value
            : IsBroken && Building!.Description.DisassembleRequirement.Check(Manager.Player!, LocationArguments);

    protected override void OnAttach()
    {
        Hatch?.Init(Manager, isLocked: !BattleController.IsHome);
        WallDamageController.Building = Building;
        var numbers = UntilDisposed.Add(new UiHpHudManager(Manager));
        Building!.Damaged += ShowHealth;
        UntilDisposed.Add(() => Building.Damaged -= ShowHealth);

        void ShowHealth(IBuilding wall) =>
            numbers.ShowHud(
                $"{wall.Health}/{wall.Description.Health}",
                BattleController.IsHome ? HpHudType.Damage : HpHudType.DamageSelf,
                Transform,
                BattleController.LocationCamera
            );
    }

    protected override void UpdateState(bool isBroken)
    {
        base.UpdateState(isBroken);
        // Most walls are never targets, and a base has many.
        Container.UseCollider!.Enabled = isBroken || IsSiege;
        WallDamageController.Object.Active = !isBroken;
        Hatch?.SetBroken(isBroken);
        BuilderController.Roof.RequestUpdate();
    }
}

/// <summary>
/// A door that swings open, away from the player, while they are inside its trigger. With an enemy near, it opens only once they
/// walk towards it, and not when they pass along the wall or fight beside it.
/// </summary>
public sealed class BuilderHatchController : Component, ITriggerReceiver, IUpdate
{
    const float DegreesPerSecond = 420;
    const float WatchDistance = 2;

    /// <summary>Distance at which an enemy could get in.</summary>
    const float EnemyDistance = 4;

    // In degrees. One direction key alone leads at 45 degrees to the walls: it opens the door to flee home, but not to go out.
    const float EnterHalfAngle = 60;
    const float LeaveHalfAngle = 30;

    GameManager manager = null!;
    bool isLocked = true;
    bool isBroken;
    float angle;
    Routine? swing;
    CharacterModel? watched;
    CharacterController? visitor;

    public required Transform Leaf { get; init; }

    /// <summary>The leaf's yaw when it has opened towards -z.</summary>
    public required float OpenAngle { get; init; }

    /// <summary>Blocks the passage while the door is closed. Initially inactive.</summary>
    public required SceneObject Blocker { get; init; }

    public bool IsOpen { get; private set; }

    public void Init(GameManager gameManager, bool isLocked) => (manager, this.isLocked) = (gameManager, isLocked);

    /// <summary>A broken door is always passable.</summary>
    public void SetBroken(bool value)
    {
        isBroken = value;
        Blocker.Active = !isBroken && !IsOpen;
    }

    /// <summary>Goes by this character's distance instead of the trigger until <see cref="StopWatching"/>.</summary>
    public void StartWatching(CharacterModel character) => watched = character;

    public void StopWatching() => watched = null;

    public void Update()
    {
        if (watched is null)
            OpenForVisitor();
        else if (Vector3.Distance(watched.Position, Transform.Position) < WatchDistance)
            OpenAwayFrom(watched.Position);
        else
            SetOpen(false, 0);
    }

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (watched is not null || PlayerOf(other) is not { } player)
            return;
        visitor = player;
        OpenForVisitor();
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        if (PlayerOf(other) is null)
            return;
        visitor = null;
        if (watched is null)
            SetOpen(false, 0);
    }

    internal static CharacterController? PlayerOf(Collider collider) =>
        collider.GetComponent<DoorTriggerController>()?.CharacterController is { IsPlayer: true } player
            ? player
            : null;

    void OpenForVisitor()
    {
        if (!IsOpen && visitor is { IsDead: false } && (IsApproachedBy(visitor) || !HasEnemyNear(visitor)))
            OpenAwayFrom(visitor.Transform.Position);
    }

    bool IsApproachedBy(CharacterController player)
    {
        var model = player.Model;
        // The speed is 0 while the closed door stops the player.
        if (model.CurrentDpadSpeed == 0 && !model.States[StateIds.ManualMove].Activated)
            return false;
        var side = MathF.Sign(Vector3.Dot(Transform.Forward, Transform.Position - model.Position));
        var isIndoors = player.BattleController.Location.HasFloor(model.Position);
        return model.GetAngleTo(Transform.Forward * side) < (isIndoors ? LeaveHalfAngle : EnterHalfAngle);
    }

    bool HasEnemyNear(CharacterController player)
    {
        // A loop, because a query would allocate.
        foreach (var npc in player.BattleController.Characters.Keys)
            if (
                npc is { IsDead: false, Attitude: Attitude.Aggressive }
                && npc != player.Model
                && npc.Position.GroundDistance(Transform.Position) < EnemyDistance
            )
                return true;
        return false;
    }

    void OpenAwayFrom(Vector3 position)
    {
        if (!isLocked)
            SetOpen(true, Vector3.Dot(Transform.Forward, position - Transform.Position) > 0 ? OpenAngle : -OpenAngle);
    }

    void SetOpen(bool isOpen, float target)
    {
        if (IsOpen == isOpen || !IsOn)
            return;
        IsOpen = isOpen;
        Blocker.Active = !isBroken && !isOpen;
        swing?.Stop();
        swing = StartRoutine(Swing(target));
        if (!isBroken)
            manager.PlaySound(isOpen ? "sounds_builder_door_open" : "sounds_builder_door_close");
    }

    IEnumerator Swing(float target)
    {
        while (angle != target)
        {
            angle = angle.MoveTowards(target, DegreesPerSecond * World.Time.Delta);
            Leaf.LocalRotation = Angles.FromYaw(angle);
            yield return null;
        }
    }
}
