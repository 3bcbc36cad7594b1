using System.Numerics;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Locations.Resolvers;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Attacks;

/// <summary>
/// The damage rules shared by swings, arrows and flares: the damage formula, applying a hit and crediting a kill.
/// </summary>
public sealed class WeaponStrike
{
    public const float ArmorFactor = 0.06f;

    const float LineOfFireHeight = 0.6f;

    static readonly string[] ModifierTimestamps =
    [
        "fist_weapon_default_modifier_ts",
        "melee_weapon_default_modifier_ts",
        "range_weapon_default_modifier_ts",
    ];

    [ThreadStatic]
    static HashSet<string>? reportedSpeeds;

    readonly BattleContext context;

    public WeaponStrike(
        BattleContext context,
        CharacterModel attacker,
        WeaponDescription weapon,
        CharacterModel? target
    )
    {
        (this.context, Attacker, Weapon) = (context, attacker, weapon);
        Arguments = context.CreateArguments();
        foreach (var id in ModifierTimestamps)
            Arguments[id] = context.Player.Resources[id].GetAmount();
        (Arguments["character"], Arguments["target"]) = (attacker, target);
        Arguments["danger_level"] = weapon.LocationDanger.Generate(context.Player, Arguments);
    }

    public CharacterModel Attacker { get; }

    public WeaponDescription Weapon { get; }

    /// <summary>Passed to every rule of the attack.</summary>
    public Arguments Arguments { get; }

    /// <summary>False if the victim cannot tell who struck.</summary>
    public bool ProvokesRetaliation { get; init; } = true;

    public bool WearsArmor { get; init; } = true;

    public float DefaultModifier => (float)Weapon.DefaultModifier.Generate(Attacker, Arguments);

    bool IsPlayer => Attacker == context.Player.Character;

    bool IsPlayersDoing => IsDoneBy(context.Player.Character, Attacker, Weapon);

    /// <summary>Returns whether an attack is the player's own, or the blast of a keg that they lit.</summary>
    public static bool IsDoneBy(CharacterModel player, CharacterModel attacker, WeaponDescription? weapon) =>
        attacker == player
        || weapon is { CreditsLastAttacker: true }
            && attacker.LastDamageAttribution.CreditSide == DamageCreditSide.Player;

    /// <summary>Returns whether an attack collider blocks the line between two points on the ground.</summary>
    /// <param name="height">By default the line passes above the sill of a window.</param>
    public static bool IsBlocked(Vector3 source, Vector3 target, float height = LineOfFireHeight) =>
        IsBlocked(source, target, out _, height);

    public static bool IsBlocked(Vector3 source, Vector3 target, out Hit hit, float height = LineOfFireHeight) =>
        World.Current.Physics.Raycast(
            source + Vector3.UnitY * height,
            (target - source).Normalized(),
            Vector3.Distance(source, target),
            1 << Layers.AttackCollider,
            out hit
        );

    /// <summary>
    /// Returns whether an attack would reach the enemy now: it would strike and not approach or be refused, the weapon can fire, and
    /// no wall is in the way.
    /// </summary>
    public static bool CanHit(BattleContext context, CharacterModel attacker, CharacterModel enemy) =>
        attacker.WeaponStack is not OverheatInventoryStack { CurrentOverheatState: true }
        && context.FindResolver(enemy.Description.AttackResolverIds, attacker, enemy, EmptyReasoner.Default)
            is AttackTargetResolverDescription
        && !IsBlocked(attacker.Position, enemy.Position);

    public static float ApplyArmor(float damage, CharacterModel target, float armorFactor = ArmorFactor)
    {
        var armor = (float)target.Stats["armor"].GetAmount() * armorFactor;
        return damage * (1 - armor / (armor + 1));
    }

    /// <summary>Rounds half to even.</summary>
    public static int Round(float damage) => Math.Round((double)damage).ToInt();

    /// <summary>Replaces a speed that would stall an action forever with 1, and reports it once.</summary>
    public static float ValidSpeed(float speed, string sourceId)
    {
        if (speed > 0)
            return speed;
        if ((reportedSpeeds ??= []).Add(sourceId))
            Log.Warning($"The speed of '{sourceId}' is {speed}; using 1.");
        return 1;
    }

    /// <summary>Takes durability from a worn or held stack and removes it if that breaks it.</summary>
    public static void Wear(CharacterModel wearer, IDurabilityInventoryStack stack, int price)
    {
        stack.AddDurability(-price);
        if (stack.IsBroken)
            wearer.Equip.RemoveStack(stack);
    }

    public static void WearArmor(CharacterModel wearer, int price)
    {
        foreach (var armor in wearer.Equip.GetStacksByTag<IInventoryStack>("armor", null))
            if (armor is IDurabilityInventoryStack durable)
                Wear(wearer, durable, price);
    }

    /// <summary>Picks the body part that a projectile homes on.</summary>
    public static int ChooseBodyPart(CharacterModel target)
    {
        var parts = target.Context.References.AvatarsView[target.AvatarDescription.Id].TargetBodyParts;
        return parts.Count > 1 ? parts[RandomSource.World.Range(1, parts.Count)] : 0;
    }

    /// <summary>Returns a stat of a weapon that no item stands behind, such as a blast.</summary>
    public float GetStatAmount(string stat) => context.References.WeaponStatAmounts[stat].Generate(Weapon, null);

    /// <summary>Returns the living characters within a radius whom no wall shields from its centre, the player's first.</summary>
    public List<CharacterModel> ExposedWithin(float radius, Vector3 center) =>
        [
            .. context
                .LocationModel.Characters.Prepend(context.Player.Character)
                .Where(character =>
                    !character.IsDead
                    && Vector3.DistanceSquared(character.Position, center) <= radius * radius
                    && !IsBlocked(center, character.Position)
                ),
        ];

    /// <summary>Returns those exposed to an explosion. Enemies hear it, whether or not it hits anyone.</summary>
    public List<CharacterModel> Explode(float radius, Vector3 center)
    {
        if (IsPlayersDoing)
            context.LocationModel.MakePlayerNoise(center, PlayerNoise.Crash);
        return ExposedWithin(radius, center);
    }

    public bool RollCritical(CharacterModel target, IArguments arguments) =>
        Weapon.CriticalCharacterRequirement.Check(Attacker, arguments)
        && Weapon.CriticalTargetRequirement.Check(target, arguments);

    public float ApplyCritical(float damage, bool critical) =>
        critical ? damage * (float)Weapon.CriticalModifier.Generate(Attacker, Arguments) : damage;

    public int CalculateDamage(float damage, CharacterModel target, bool critical, float armorFactor = ArmorFactor) =>
        Round(ApplyCritical(ApplyArmor(damage, target, armorFactor) * DefaultModifier, critical));

    /// <summary>
    /// Damages the target, wears its armour and awards its take-damage reward. Call <see cref="ResolveKill"/> afterwards.
    /// </summary>
    /// <param name="isDirect">True for a blow of the weapon itself, which also awards the weapon's target reward.</param>
    /// <returns>True if this hit killed the target.</returns>
    public bool Hit(CharacterModel target, int damage, Vector3 source, int hitState, bool isDirect)
    {
        var wasAlive = !target.IsDead;
        var hit = CharacterDamageHit.FromCharacter(
            Attacker,
            context.Player.Character,
            DamageDeliveryKind.Weapon,
            Weapon.Id,
            source,
            Weapon,
            hitState
        );
        if (!ProvokesRetaliation)
            hit = hit with { LiveOriginator = null };
        Arguments["target"] = target;
        Arguments["cleanliness_penalty"] = Weapon.CleanlinessPenalty.Generate(context.Player);
        Arguments["damage"] = damage;
        Arguments["damage_attribution"] = hit.Attribution;
        var result = target.Hit(damage, hit);
        var isLethal = wasAlive && target.IsDead;
        Arguments["is_lethal_kill"] = isLethal;
        Arguments["result_damage"] = result;
        if (isDirect && IsPlayer && result > 0)
            GameEventBus.Instance?.Publish(
                new DealDamageEvent(target.AvatarDescription.Id, Weapon.Category, result, context.LocationModel.Id)
            );
        if (WearsArmor)
            WearArmor(target, Weapon.TargetDurabilityPrice);
        if (isDirect)
            Weapon.TargetReward.Award(target, Arguments);
        target.AvatarDescription.TakeDamageReward.Award(target, Arguments);
        return isLethal;
    }

    public void AwardSelfReward() => Weapon.SelfReward?.Award(Attacker, Arguments);

    /// <summary>If the target has just died, credits the player for their kill and makes the drop.</summary>
    public void ResolveKill(CharacterModel target)
    {
        if (!target.IsDead || target.DropMade)
            return;
        if (IsPlayersDoing)
            target.CreditKill(Weapon.Id, Arguments);
        target.CheckAndMakeDrop();
    }
}
