using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Actors;

public enum DamageCreditSide
{
    None,
    Player,
    Ally,
    Mob,
}

public enum DamageActorKind
{
    None,
    Player,
    Companion,
    Npc,
}

public enum DamageDeliveryKind
{
    None,
    Weapon,
    Ability,
    Effect,
    Trap,
    Environment,
}

/// <summary>The source of damage. A kill is credited to the last attribution.</summary>
/// <param name="OriginatorId">The attacking character's uid, if any.</param>
/// <param name="DeliveryId">Id of the weapon, ability, effect, trap or environmental hazard.</param>
public readonly record struct DamageAttribution(
    string? OriginatorId,
    DamageCreditSide CreditSide,
    DamageActorKind ActorKind,
    DamageDeliveryKind DeliveryKind,
    string? DeliveryId
);

public static class DamageArguments
{
    public const string Key = "damage_attribution";

    /// <summary>Id of the effect that does the damage.</summary>
    public const string Effect = "damage_effect";

    /// <summary>Returns the attribution argument, or the default if there is none.</summary>
    public static DamageAttribution GetDamageAttribution(this IArguments arguments) =>
        arguments.ContainsKey(Key) ? (DamageAttribution)arguments.GetObject(Key)! : default;
}

/// <summary>Save format of <see cref="DamageAttribution"/>.</summary>
public static class DamageAttributionPayload
{
    /// <summary>The key in the owner's saved node.</summary>
    public const string NodeKey = "attribution";

    public const string OriginatorIdKey = "originator_id";
    public const string CreditSideKey = "credit_side";
    public const string ActorKindKey = "actor_kind";
    public const string DeliveryKindKey = "delivery_kind";
    public const string DeliveryIdKey = "delivery_id";

    /// <summary>Invalid values read as None. Side and actor kind are dropped if there is no originator.</summary>
    public static DamageAttribution Read(DataNode? node)
    {
        if (node is null or { Count: 0 })
            return default;
        var originatorId = NormalizeId(node.GetString(OriginatorIdKey));
        return new DamageAttribution(
            originatorId,
            originatorId is null ? default : ParseEnum(node.GetString(CreditSideKey), DamageCreditSide.None),
            originatorId is null ? default : ParseEnum(node.GetString(ActorKindKey), DamageActorKind.None),
            ParseEnum(node.GetString(DeliveryKindKey), DamageDeliveryKind.None),
            NormalizeId(node.GetString(DeliveryIdKey))
        );
    }

    /// <summary>Returns whether the attribution is non-empty.</summary>
    public static bool ShouldWrite(DamageAttribution attribution) =>
        attribution with
        {
            OriginatorId = NormalizeId(attribution.OriginatorId),
            DeliveryId = NormalizeId(attribution.DeliveryId),
        } != default;

    public static void Write(ISerializeWriter writer, DamageAttribution attribution)
    {
        writer.WriteDictionaryStart();
        if (NormalizeId(attribution.OriginatorId) is { } originatorId)
            writer.WriteKeyValue(OriginatorIdKey, originatorId);
        writer.WriteKeyValue(CreditSideKey, attribution.CreditSide.ToString());
        writer.WriteKeyValue(ActorKindKey, attribution.ActorKind.ToString());
        writer.WriteKeyValue(DeliveryKindKey, attribution.DeliveryKind.ToString());
        if (NormalizeId(attribution.DeliveryId) is { } deliveryId)
            writer.WriteKeyValue(DeliveryIdKey, deliveryId);
        writer.WriteDictionaryEnd();
    }

    public static string? NormalizeId(string? id) => string.IsNullOrEmpty(id) ? null : id;

    /// <summary>Accepts only exact, case-sensitive member names, not numbers.</summary>
    public static T ParseEnum<T>(string? text, T defaultValue)
        where T : struct, Enum =>
        Enum.TryParse<T>(text, out var value) && value.ToString() == text ? value : defaultValue;
}
