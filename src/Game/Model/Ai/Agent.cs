using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Movement;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Locations.Points;

namespace Emberhold.Game.Model.Ai;

/// <summary>A character as its behaviour sees it: what it can perceive and the actions it can start.</summary>
public readonly record struct Agent(BattleContext Context, CharacterModel Owner)
{
    public const string FollowActionId = "follow_bounced_target";

    public const string MoveActionId = "move_path";

    public Player Player => Context.Player;

    public CharacterModel PlayerCharacter => Context.Player.Character;

    public LocationModel Location => Context.LocationModel;

    public References References => Context.References;

    public Vector3 Position => Owner.Position;

    public double Now => Context.PlayClock.Now;

    /// <summary>True while no action occupies the character.</summary>
    public bool IsIdle => Owner.States[StateIds.Default].Activated;

    /// <summary>Null if there is no target or it has left the location.</summary>
    public CharacterModel? Target =>
        Owner.TargetPlayer ? PlayerCharacter
        : string.IsNullOrEmpty(Owner.TargetIndex) ? null
        : Location.Characters.GetItem(Owner.TargetIndex);

    /// <summary>The characters of the location, including the owner and corpses, followed by the player's.</summary>
    public CharacterEnumerator Everyone => new(Location.Characters, PlayerCharacter);

    /// <summary>Returns false if the character is no longer in the location.</summary>
    public bool TrySetTarget(CharacterModel? target)
    {
        if (target == PlayerCharacter)
            Owner.SetPlayerTarget();
        else if (target is not null && Location.Characters.TryGetIndex(target, out var index))
            Owner.SetTarget(index);
        else
            return false;
        return true;
    }

    public float SquaredDistanceTo(CharacterModel other) => Vector3.DistanceSquared(Position, other.Position);

    public bool CanSee(CharacterModel other) => !WeaponStrike.IsBlocked(Position, other.Position);

    /// <summary>Returns whether the weapon reaches the target's centre or bounds on the ground plane.</summary>
    public bool CanReach(CharacterModel target) =>
        AttackRangeCheck.IsTargetInRange(
            Position.OnGround(),
            target.Position.OnGround(),
            target.Bounds,
            Owner.GetAttackRange()
        );

    /// <summary>Returns whether the owner has the point and <paramref name="from"/> is within the distance of it.</summary>
    public bool IsNearPoint(Vector3 from, string key, float distance) =>
        Owner.CheckPointOfInterest(key) && from.GroundDistance(Owner.GetPointOfInterest(key)) <= distance;

    /// <summary>Returns the nearest character that passes the test; ties go to the earlier one.</summary>
    public CharacterModel? FindNearest<TState>(TState state, Func<TState, Agent, CharacterModel, bool> passes)
    {
        CharacterModel? nearest = null;
        var best = float.PositiveInfinity;
        foreach (var candidate in Everyone)
            if (
                candidate != Owner
                && SquaredDistanceTo(candidate) is var distance
                && distance < best
                && passes(state, this, candidate)
            )
                (nearest, best) = (candidate, distance);
        return nearest;
    }

    public Vector3 Generate(IPointOfInterest point) => point.Generate(new(Player, Location, Owner, Arguments.None));

    /// <summary>Generates the point and drops it onto the ground, unless its position is fixed.</summary>
    public Vector3 GenerateOnGround(IPointOfInterest point) =>
        point.IsPositionFixed ? Generate(point) : Ground(Generate(point));

    public static Vector3 Ground(Vector3 point) => GroundProjectionHelper.TryProject(point, out var hit) ? hit : point;

    /// <summary>Creates rule arguments that contain "player", "location" and "character".</summary>
    public Arguments CreateArguments()
    {
        var arguments = Context.CreateArguments();
        arguments["character"] = Owner;
        return arguments;
    }

    /// <summary>False for a record that could not be loaded.</summary>
    public bool HasAction(string id) => References.LocationActions.ContainsKey(id);

    public MovePathLocationAction Walk(Vector3[] path, float speedModifier, bool ignoresCollisions = false)
    {
        Owner.Path.Value = path;
        var action = new AIMovePathLocationAction(Record(MoveActionId), Context, Owner, null, speedModifier)
        {
            IgnoresCollisions = ignoresCollisions,
        };
        Location.Actions.AddAction(action);
        return action;
    }

    /// <param name="completed">Subscribed before the action starts, because it can end at once.</param>
    public FollowTargetLocationAction Follow(
        CharacterModel target,
        float speedModifier = 1,
        float arrivalIndent = FollowTargetLocationAction.DefaultArrivalIndent,
        LocationActionHandler? completed = null
    )
    {
        var action = new AIFollowTargetLocationAction(
            Record(FollowActionId),
            Context,
            Owner,
            target,
            speedModifier,
            arrivalIndent
        );
        action.OnComplete += completed;
        Location.Actions.AddAction(action);
        return action;
    }

    public void FollowStraight(CharacterModel target) =>
        Location.Actions.AddAction(new StraightFollowLocationAction(Record(FollowActionId), Context, Owner, target));

    public void Attack(CharacterModel target) =>
        Context.AddAction(Owner.Weapon.AttackActionDescriptionId, Owner, target);

    SimpleLocationActionDescription Record(string id) =>
        References.LocationActions.Get<SimpleLocationActionDescription>(id);
}

/// <summary>Enumerates a location's characters and then one more, without allocating.</summary>
public struct CharacterEnumerator(Characters characters, CharacterModel? last)
{
    Dictionary<string, CharacterModel>.ValueCollection.Enumerator others = characters.GetEnumerator();

    public CharacterModel Current { get; private set; } = null!;

    public readonly CharacterEnumerator GetEnumerator() => this;

    public bool MoveNext()
    {
        if (others.MoveNext())
            Current = others.Current;
        else if (last is null)
            return false;
        else
            (Current, last) = (last, null);
        return true;
    }
}
