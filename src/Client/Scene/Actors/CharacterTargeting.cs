using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Client.Scene.Actors;

/// <summary>Chooses what a character uses and attacks, and shows the choice to the player.</summary>
sealed class CharacterTargeting
{
    const float UseTargetLead = 0.8f;
    const float FacingLead = 0.75f;

    /// <summary>Greatest distance from a target's edge at which the player stands at it.</summary>
    const float ContactDistance = 0.5f;

    /// <summary>Distance from a target's centre at which the player stands on it.</summary>
    const float UnderfootDistance = 0.4f;

    /// <summary>Lead of a target straight ahead. Half of it, at 45 degrees, is still more than that of the guided target.</summary>
    const float ContactLead = 4;

    /// <summary>More than the use marker's reach, so that a wall is chosen only if nothing else is.</summary>
    const float WallLead = -10;

    /// <summary>Keeps the aim from changing between two enemies at nearly the same distance.</summary>
    const float AimLead = 0.7f;

    /// <summary>Distance at which an enemy is still on the screen.</summary>
    const float SightRange = 13;

    /// <summary>Seconds for which a fallen enemy still counts, so that a surplus press after the kill does not light a keg.</summary>
    const double KillPause = 1;

    readonly CharacterController view;

    /// <summary>Enemies on the screen in this frame, with those that have just fallen.</summary>
    readonly List<CharacterModel> enemies = [];

    /// <summary>True while an enemy attacks that is in plain sight or in range.</summary>
    bool isAttacked;

    /// <summary>True while an enemy in plain sight attacks from out of range.</summary>
    bool isAttackedFromAfar;

    /// <summary>True while an enemy in front could be shot.</summary>
    bool isEnemyInFront;

    /// <param name="untilStripped">Released with the parts that only the living need.</param>
    public CharacterTargeting(CharacterController view, Cleanup untilDisposed, Cleanup untilStripped)
    {
        this.view = view;
        var (useMarker, enemyMarker) = (
            view.CharacterContainer.UseMarckController,
            view.CharacterContainer.EnemyMarckController
        );
        untilDisposed.Add(useMarker).Init(view);
        untilStripped.Add(enemyMarker).Init(view);
        Use = untilDisposed.Add(
            new TargetCheckerController<IUseTargetController>(
                view.Manager,
                Battle.UseTargetController,
                Model,
                useMarker
            )
            {
                GetRank = GetUseRank,
                RankSeconds = 0.3,
                GetLead = GetUseLead,
                FacingLead = FacingLead,
            }
        );
        Enemy = untilStripped.Add(
            new TargetCheckerController<IEnemyTargetController>(
                view.Manager,
                Battle.EnemyTargetController,
                Model,
                enemyMarker
            )
            {
                GetRank = GetEnemyRank,
                GetLead = target => target.LocationObject == Model.EnemyTarget.Item ? AimLead : 0,
            }
        );
        Use.OnVisionChange += target => Model.UseTarget.Item = target?.LocationObject;
        Enemy.OnVisionChange += OnEnemyChanged;
        untilDisposed.Add(() => Model.UseTarget.Item = Model.EnemyTarget.Item = null);
    }

    public TargetCheckerController<IUseTargetController> Use { get; }

    public TargetCheckerController<IEnemyTargetController> Enemy { get; }

    CharacterModel Model => view.Model;

    BattleController Battle => view.BattleController;

    /// <summary>Distance at which enemies become targets.</summary>
    float Range => view.CharacterContainer.EnemyMarckController.Container.Collider.Radius;

    public void Update()
    {
        Use.Update();
        if (view.IsPlayer)
            FindEnemies();
        Enemy.Update();
    }

    /// <summary>Returns the notice for an attack that has no target; null if there is nothing to say.</summary>
    public string? ExplainMissingTarget() =>
        isAttackedFromAfar ? "notify_too_far_away"
        : Battle.Characters.Values.Any(IsKegTooClose) ? "notify_too_close_to_keg"
        : null;

    bool IsKegTooClose(CharacterController keg) =>
        IsInBlast(keg, Model) && !keg.Model.States["lock_attack"].Activated && IsKegWanted(keg);

    void FindEnemies()
    {
        enemies.Clear();
        isAttacked = isAttackedFromAfar = isEnemyInFront = false;
        var now = Model.Context.TsNow.Now;
        foreach (var npc in Battle.Characters.Keys)
        {
            var distance = npc.Position.GroundDistance(Model.Position);
            if (
                npc.Attitude != Attitude.Aggressive
                || npc == Model
                || npc.IsDead && now >= npc.DeathTs + KillPause
                || distance >= SightRange
            )
                continue;
            enemies.Add(npc);
            var (isAttacker, isVisible) = (IsAttacker(npc), !WeaponStrike.IsBlocked(Model.Position, npc.Position));
            isAttacked |= isAttacker && (isVisible || distance < Range);
            isAttackedFromAfar |= isAttacker && isVisible && distance > Range && !npc.IsDead;
            isEnemyInFront |= isVisible && distance < Range && Model.GetAngleTo(npc.Position - Model.Position) < 90;
        }
    }

    /// <summary>While the use button is held to gather a resource, others of its kind and the guided target come first.</summary>
    int? GetUseRank(IUseTargetController target)
    {
        if (!TargetReach.CanReach(Model, target))
            return null;
        return
            Battle.BattleUiController.Container.MainUiController.Container.UseController.HeldKind is { } kind
            && (target.LocationObject?.LocationObjectId == kind || GetDistanceToMark(target) is not null)
            ? 1
            : 0;
    }

    /// <summary>
    /// Prefers what the player stands at and faces, then the guided target, which needs no facing, the player's own bags, other
    /// bodies and people, other objects, empty containers and walls.
    /// </summary>
    float GetUseLead(IUseTargetController target) =>
        GetContactLead(target)
        + target.LocationObject switch
        {
            _ when GetDistanceToMark(target) is { } distance => UseTargetLead + FacingLead - distance,
            // One that cannot be emptied would block a lever behind it.
            CharacterModel { IsDead: true } when IsSearched(target) || Model.Inventories.FreeCellsCount() == 0 => 0,
            CharacterModel { IsDead: true, AvatarDescription.Id: "player" } => 2 * UseTargetLead,
            CharacterModel => UseTargetLead,
            LootObjectModel { Inventories.IsEmpty: true } => -UseTargetLead,
            IBuilding { IsBroken: false, Id: not GradeableBuilding.DoorId, Description.DestructTools.Count: > 0 } =>
                WallLead,
            _ => 0,
        };

    /// <summary>Returns the lead of a target that the player stands at and faces, which is greatest straight ahead.</summary>
    float GetContactLead(IUseTargetController target)
    {
        var (position, bounds) = (Model.Position, target.Collider.Bounds);
        if (bounds.Nearest(position).GroundDistance(position) >= ContactDistance || !HasContactLead(target))
            return 0;
        // The direction to a body under the player's feet means nothing.
        var angle =
            bounds.Center.GroundDistance(position) < UnderfootDistance
                ? CharacterModel.FacingHalfAngle
                : Model.GetAngleTo(bounds.Center - position);
        return angle <= CharacterModel.FacingHalfAngle ? ContactLead * (1 - angle / 90) : 0;
    }

    /// <summary>Excludes people, who walk into the way, and plants, seats and walls, which stand around the guided target.</summary>
    static bool HasContactLead(IUseTargetController target) =>
        target.LocationObject switch
        {
            CharacterModel character => character.IsDead && !IsSearched(target),
            LootObjectModel loot => !loot.Inventories.IsEmpty,
            LocationObjectModel or SimpleLocationObject => true,
            ContainerFurnitureBuilding or WorkbenchFurnitureBuilding => true,
            _ => false,
        };

    static bool IsSearched(IUseTargetController target) => target is UseMarckController { Controller.IsSearched: true };

    /// <summary>
    /// Ranks targets in the line of fire before those behind a wall, and attackers before others. Skips those that an attack is
    /// probably not meant for.
    /// </summary>
    int? GetEnemyRank(IEnemyTargetController target)
    {
        var (npc, isBlocked) = (target.Controller, WeaponStrike.IsBlocked(Model.Position, target.Transform.Position));
        var isTarget = npc switch
        {
            { Model.Attitude: Attitude.Aggressive } => !isBlocked || !isAttackedFromAfar,
            { BlastRadius: > 0 } => IsKegWanted(npc) && !IsInBlast(npc, Model),
            _ => !isAttacked && (!isEnemyInFront || Model.IsFacing(npc.Model.Position)),
        };
        return isTarget ? (isBlocked ? 0 : 2) + (IsAttacker(npc.Model) ? 1 : 0) : null;
    }

    bool IsAttacker(CharacterModel npc) =>
        npc.Attitude == Attitude.Aggressive
        && (npc.IsAttacking || npc.LastHitCharacter == Model || Model.LastHitCharacter == npc);

    /// <summary>Returns whether the player faces a keg and, with enemies on the screen, its blast would hit one.</summary>
    bool IsKegWanted(CharacterController keg)
    {
        if (!Model.IsFacing(keg.Model.Position))
            return false;
        // A loop, because a query would allocate.
        foreach (var enemy in enemies)
            if (!enemy.IsDead && IsInBlast(keg, enemy))
                return true;
        return enemies.Count == 0;
    }

    static bool IsInBlast(CharacterController keg, CharacterModel character) =>
        Vector3.Distance(keg.Model.Position, character.Position) < keg.BlastRadius
        && !WeaponStrike.IsBlocked(keg.Model.Position, character.Position);

    /// <summary>
    /// Returns the distance from the guided point to the target's centre, or null if the point is outside the target. Nettles
    /// grow so close to trees that the point can be inside both.
    /// </summary>
    float? GetDistanceToMark(IUseTargetController target) =>
        Battle.QuestAssistView.MarkedPoint is { } point
        && target.Collider.Bounds is var bounds
        && bounds.Nearest(point).GroundDistance(point) < 0.1f
            ? bounds.Center.GroundDistance(point)
            : null;

    /// <summary>Dims the use target's ring while an enemy is marked, and points an arrow at an enemy outside the view.</summary>
    void OnEnemyChanged(IEnemyTargetController? target)
    {
        Model.EnemyTarget.Item = target?.LocationObject;
        Battle.UseTargetController.IsQuiet = target?.LocationObject is CharacterModel { Attitude: Attitude.Aggressive };
        var pointer = Battle.BattleUiController.Container.EnemyFollowPointer;
        if (target is null)
            pointer.Stop();
        else
            pointer.Follow(target.Transform, hideIfVisible: true);
    }
}
