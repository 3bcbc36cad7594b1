using System.Numerics;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Projectiles;

public delegate void ArrowLaunchHandler(ArrowLocationAction arrow);

/// <summary>An arrow or bolt in flight. Launchers build it directly.</summary>
/// <param name="launchPart">The shooter's part that the arrow starts from.</param>
public abstract class ArrowLocationAction(
    LocationActionDescriptionBase description,
    CharacterModel shooter,
    float speed,
    int launchPart
) : LocationActionBase<LocationActionDescriptionBase>(description)
{
    const float ArrivalDistance = 1.5f;

    public event Action? OnTargetReached;

    public event Action<Vector3>? OnArrowPositionChanged;

    public CharacterModel OwnerCharacterModel => shooter;

    public float Speed => speed;

    public Vector3 Position { get; private set; } = shooter.GetPartPosition(launchPart);

    public abstract Vector3 TargetPosition { get; }

    public override void Update(double deltaTime)
    {
        var goal = TargetPosition;
        Position = Position.MoveTowards(goal, speed * (float)deltaTime);
        OnArrowPositionChanged?.Invoke(Position);
        if (Vector3.Distance(Position, goal) > ArrivalDistance)
            return;
        var isLethal = Arrive();
        OnTargetReached?.Invoke();
        // A target killed by the shot raises no alarm.
        if (!isLethal)
            shooter.States.Deactivate(StateIds.Stealth);
        Complete();
    }

    /// <returns>True if the arrow killed its target.</returns>
    protected virtual bool Arrive() => false;
}

/// <summary>Flies straight ahead and hits nothing.</summary>
public sealed class MissArrowLocationAction(BattleContext context, CharacterModel shooter, float speed, int launchPart)
    : ArrowLocationAction(context.References.LocationActions["arrow_miss"], shooter, speed, launchPart)
{
    const float Range = 15;

    public override Vector3 TargetPosition { get; } = shooter.Position + shooter.Forward * Range;
}

/// <summary>Homes on a body part of the target and hits it on arrival.</summary>
/// <param name="damage">The damage at launch. Armour and the critical modifier apply again on arrival.</param>
/// <param name="hitReward">Awarded to the target.</param>
public sealed class HitArrowLocationAction(
    BattleContext context,
    WeaponStrike strike,
    CharacterModel target,
    int damage,
    bool critical,
    float speed,
    int launchPart,
    IReward? hitReward
) : ArrowLocationAction(context.References.LocationActions["arrow_hit"], strike.Attacker, speed, launchPart)
{
    public CharacterModel TargetCharacterModel => target;

    public WeaponDescription WeaponDescription => strike.Weapon;

    public int PartIndex { get; } = WeaponStrike.ChooseBodyPart(target);

    /// <summary>True if the arrow glances off instead of sticking.</summary>
    public bool Ricochet { get; } = strike.DefaultModifier < 1;

    public override Vector3 TargetPosition => target.GetPartPosition(PartIndex);

    protected override bool Arrive()
    {
        var result = WeaponStrike.Round(strike.ApplyCritical(WeaponStrike.ApplyArmor(damage, target), critical));
        var isLethal = strike.Hit(target, result, strike.Attacker.Position, hitState: 0, isDirect: false);
        hitReward?.Award(target, strike.Arguments);
        strike.AwardSelfReward();
        strike.ResolveKill(target);
        return isLethal;
    }
}
