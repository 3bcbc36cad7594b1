using System.Numerics;
using Emberhold.Game.Model.Combat.Weapons;

namespace Emberhold.Game.Model.Actors;

/// <summary>One hit on a character: its attribution and presentation data.</summary>
/// <param name="SourcePosition">The position the hit came from.</param>
/// <param name="PresentationWeapon">The weapon shown; null for non-attack damage such as hunger, cold or
/// falling.</param>
/// <param name="HitState">The weapon's attack variation.</param>
/// <param name="LiveOriginator">The attacker to retaliate against.</param>
public readonly record struct CharacterDamageHit(
    DamageAttribution Attribution,
    Vector3 SourcePosition,
    WeaponDescription? PresentationWeapon,
    int HitState,
    CharacterModel? LiveOriginator
)
{
    /// <summary>The delivery id of self-inflicted damage.</summary>
    public const string SelfHitDeliveryId = "self_hit";

    /// <summary>The need or effect that harms from within, such as "bleeding"; null for a blow, shot or trap.</summary>
    public string? Ailment { get; init; }

    public static CharacterDamageHit FromCharacter(
        CharacterModel? originator,
        CharacterModel? player,
        DamageDeliveryKind deliveryKind,
        string? deliveryId,
        Vector3 sourcePosition,
        WeaponDescription? presentationWeapon,
        int hitState
    )
    {
        var attribution = BuildAttribution(originator, player, deliveryKind, deliveryId);
        ValidateWeapon(attribution, presentationWeapon);
        return new CharacterDamageHit(attribution, sourcePosition, presentationWeapon, hitState, originator);
    }

    /// <summary>Like <see cref="FromCharacter"/>, but the victim gets no retaliation target.</summary>
    public static CharacterDamageHit FromCharacterWithoutRetaliationTarget(
        CharacterModel? originator,
        CharacterModel? player,
        DamageDeliveryKind deliveryKind,
        string? deliveryId,
        Vector3 sourcePosition,
        WeaponDescription? presentationWeapon,
        int hitState
    ) =>
        FromCharacter(originator, player, deliveryKind, deliveryId, sourcePosition, presentationWeapon, hitState) with
        {
            LiveOriginator = null,
        };

    /// <summary>Delayed damage with a stored attribution, such as bleeding.</summary>
    public static CharacterDamageHit FromAttribution(
        DamageAttribution attribution,
        Vector3 sourcePosition,
        int hitState
    ) => new(attribution, sourcePosition, null, hitState, null);

    /// <summary>Damage without an originator.</summary>
    public static CharacterDamageHit Unowned(
        DamageDeliveryKind deliveryKind,
        string? deliveryId,
        Vector3 sourcePosition,
        WeaponDescription? presentationWeapon = null,
        int hitState = 0
    ) => FromCharacter(null, null, deliveryKind, deliveryId, sourcePosition, presentationWeapon, hitState);

    static DamageAttribution BuildAttribution(
        CharacterModel? originator,
        CharacterModel? player,
        DamageDeliveryKind deliveryKind,
        string? deliveryId
    )
    {
        var (side, actor) = originator switch
        {
            null => (DamageCreditSide.None, DamageActorKind.None),
            _ when originator == player => (DamageCreditSide.Player, DamageActorKind.Player),
            { AvatarDescription.ActorKind: DamageActorKind.Companion } => (
                DamageCreditSide.Ally,
                DamageActorKind.Companion
            ),
            { Attitude: Attitude.Friendly } => (DamageCreditSide.Ally, originator.AvatarDescription.ActorKind),
            _ => (DamageCreditSide.Mob, originator.AvatarDescription.ActorKind),
        };
        return new DamageAttribution(originator?.UId, side, actor, deliveryKind, deliveryId);
    }

    static void ValidateWeapon(DamageAttribution attribution, WeaponDescription? presentationWeapon)
    {
        if (attribution.DeliveryKind != DamageDeliveryKind.Weapon)
            return;
        if (presentationWeapon is null)
            throw new ArgumentException("Weapon damage requires a presentation weapon.", nameof(presentationWeapon));
        if (presentationWeapon.Id != attribution.DeliveryId)
            throw new ArgumentException(
                $"Weapon attribution '{attribution.DeliveryId}' does not match presentation weapon '{presentationWeapon.Id}'.",
                nameof(presentationWeapon)
            );
    }
}
