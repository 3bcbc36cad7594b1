using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Weapons;

namespace Emberhold.Game.Model.Combat.Attacks;

/// <param name="blankShot">True for a miss, or if no target was in reach.</param>
public delegate void WeaponAttackActionHandler(bool critical, bool blankShot);

public enum WeaponState
{
    None,
    Broken,
    Switched,
}

/// <summary>One swing or shot, as its view sees it.</summary>
public interface IWeaponAttackLocationAction : IDangerZone
{
    event Action? OnCancelled;

    event Action? OnMissRound;

    /// <summary>Raised once per blow, before its damage is applied.</summary>
    event WeaponAttackActionHandler? OnHit;

    event Action? OnBreakWeapon;

    WeaponDescription Weapon { get; }

    /// <summary>Null when unarmed.</summary>
    WeaponInventoryStack? WeaponStack { get; }

    /// <summary>The animator index of this attack variation.</summary>
    int HitState { get; }

    /// <summary>The index of <see cref="HitState"/> in the weapon's list.</summary>
    int CurrentIndexState { get; }

    CharacterModel? Target { get; }

    /// <summary>False if the target has left the area of a blow that lands now. Read it while <see cref="OnHit"/> is raised.</summary>
    bool HitsTarget { get; }

    /// <summary>True if a wall kept the last blow or shot from its target, and took no damage.</summary>
    bool IsBlocked { get; }

    WeaponState WeaponSwitchedState { get; }

    /// <summary>Seconds from the start to the damage moment.</summary>
    float AttackDamageSpeed { get; }

    float GetAttackRange();

    float GetAttackSpeedModifier();
}
