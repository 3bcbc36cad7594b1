using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions.Movement;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Attacks;

public sealed class ChargeWeaponAttackLocationActionDescription(string id, DataNode node)
    : RadiusWeaponAttackLocationActionDescription(id, node)
{
    public float Speed { get; } = node.GetFloat("speed");

    public float Acceleration { get; } = node.GetFloat("acceleration");

    /// <summary>The longest rush in metres.</summary>
    public float Distance { get; } = node.GetFloat("distance");

    /// <summary>Radius of the sphere that is swept to find obstacles.</summary>
    public float SweepRadius { get; } = node.GetFloat("sweep_radius", 0.5f);

    public float FxTime { get; } = node.GetFloat("fx_time");

    public string StopAnimation { get; } = node.GetString("stop_animation");

    public int StopAnimationIndex { get; } = node.GetInt("stop_animation_index");

    /// <summary>The arena on the ground plane, written as minimum x, minimum z, size x and size z.</summary>
    [DslField(Required = true)]
    public Bounds Bounds { get; } =
        node.GetFloatList("bounds") is [var x, var z, var sizeX, var sizeZ]
            ? Bounds.Between(new Vector3(x, 0, z), new Vector3(x + sizeX, 0, z + sizeZ))
            : throw new FormatException($"'bounds' of '{id}' needs four numbers.");

    /// <summary>The only avatars that the charge can hit.</summary>
    [DslField(type: "avatars")]
    public HashSet<string> Avatars { get; } = [.. node.GetStringList("avatars")];
}

/// <summary>A wind-up, then a straight rush that hits each character in its way once.</summary>
public sealed class ChargeWeaponAttackLocationAction(
    ChargeWeaponAttackLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : AoeWeaponAttackLocationAction<ChargeWeaponAttackLocationActionDescription>(description, context, owner, target)
{
    const double MaximumMovementSeconds = 12;

    /// <summary>In seconds. A longer frame is split, because its rush would pass through characters.</summary>
    const double MaximumStep = 1 / 30.0;

    /// <summary>Metres beside the lane that also count as dangerous, because characters have a width.</summary>
    const float SideMargin = 0.4f;

    readonly MovementStallDetector stallDetector = new();

    // The characters that were in the arena at the start and have not been hit.
    readonly List<CharacterModel> candidates = [];

    Vector3 direction;
    double windUp;
    double movementSeconds;
    float speed;
    float travelled;
    bool hasStarted;
    bool isAtEdge;

    /// <summary>Raised when the wind-up ends.</summary>
    public event Action? OnStartAttack;

    /// <summary>The length of the lane.</summary>
    public float TelegraphDistance { get; private set; } = float.PositiveInfinity;

    public override bool Endangers(Vector3 point, float margin = 0)
    {
        var offset = point - Character.Position;
        var ahead = Vector3.Dot(offset, Character.Forward);
        return ahead > 0
            && ahead < Description.Distance + Description.Radius + margin
            && (offset - Character.Forward * ahead).OnGround().Length() < Description.Radius + SideMargin + margin;
    }

    public override void Update(double deltaTime)
    {
        if (isAtEdge)
            Complete();
        else if (windUp > 0)
            windUp -= deltaTime;
        else
            for (; deltaTime > 0 && !isAtEdge && !IsComplete; deltaTime -= MaximumStep)
                Rush(Math.Min(deltaTime, MaximumStep));
    }

    protected override void OnInit()
    {
        var (position, arena) = (Character.Position, Description.Bounds);
        direction = ChargeLane.ResolveDirection(position, GetTargetPosition());
        windUp = Weapon.AttackDamageTime;
        candidates.AddRange(
            AllCharacters()
                .Where(character =>
                    Description.Avatars.Contains(character.AvatarDescription.Id)
                    && arena.Intersects(character.Bounds with { Center = character.Bounds.Center.OnGround() })
                )
        );
        TelegraphDistance = ChargeLane.ResolveReach(
            ChargeLane.ResolveObstacleDistance(
                position,
                direction,
                Description.SweepRadius,
                Description.Distance,
                ChargeLane.ObstacleLayerMask
            ),
            ChargeLane.ResolveBoundsDistance(arena, position, direction),
            Description.Distance
        );
        base.OnInit();
    }

    protected override IEnumerable<CharacterModel> FindEnemies() =>
        candidates.Where(character =>
            IsEnemy(character)
            && TouchesHitZone(character.Bounds)
            && !WeaponStrike.IsBlocked(Character.Position, character.Position)
        );

    protected override void HitEnemy(CharacterModel enemy)
    {
        candidates.Remove(enemy);
        base.HitEnemy(enemy);
    }

    void Rush(double deltaTime)
    {
        if (!hasStarted)
        {
            hasStarted = true;
            OnStartAttack?.Invoke();
        }
        if (speed < Description.Speed)
            speed += Description.Acceleration * (float)deltaTime;
        movementSeconds += deltaTime;
        var remaining = Math.Max(0, TelegraphDistance - travelled);
        var step = Math.Min(speed * (float)deltaTime, remaining);
        var from = Character.Position;
        var next = (from + direction * step).OnGround();
        isAtEdge = !Description.Bounds.Contains(next);
        Character.SetPosition(Description.Bounds.Nearest(next), true, false);
        travelled += step;
        stallDetector.Tick(deltaTime, step, Math.Max(0, Vector3.Dot(Character.Position - from, direction)));
        HitBehaviour(critical: false);
        HitOverBehaviour();
        CallHit(false, false);
        if (stallDetector.Stalled || movementSeconds >= MaximumMovementSeconds || step == remaining)
            Complete();
    }

    /// <summary>Approximates the footprint with a row of circles.</summary>
    bool TouchesHitZone(Bounds bounds)
    {
        var radius = Math.Min(bounds.Extents.X, bounds.Extents.Z);
        var inset = new Vector3(radius, 0, radius);
        var first = bounds.Min.OnGround() + inset;
        if (TouchesHitZone(first, radius) || TouchesHitZone(bounds.Max.OnGround() - inset, radius))
            return true;
        var count = radius > 0 ? (int)((Math.Max(bounds.Size.X, bounds.Size.Z) - radius) / radius) : 0;
        for (var i = 1; i < count; i++)
            if (TouchesHitZone(first + Vector3.UnitX * (radius * i), radius))
                return true;
        return false;
    }

    /// <summary>The zone is a disc around the charger, cut off half a radius in front of it.</summary>
    bool TouchesHitZone(Vector3 center, float radius)
    {
        var reach = Description.Radius;
        return Vector3.Distance(center, Character.Position) <= reach + radius
            && Vector3.Distance(center, Character.Position - direction * (1.5f * reach)) <= 2 * reach + radius;
    }
}
