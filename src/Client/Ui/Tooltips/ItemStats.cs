/*
 * Turns item descriptions into the translated text that the tooltips and the details panel show.
 * Describe looks the item up and splits: a weapon gets damage and attack speed, anything else gets
 * Benefits, and Durability closes both. Nothing is kept between calls. The stack carries the state
 * of one particular item, while the player supplies the descriptions and the character whose
 * attack speed counts.
 */
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Projectiles;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Tooltips;

/// <summary>Computes and formats the stats shown with an item.</summary>
public static class ItemStats
{
    /// <summary>Lists a weapon's stats, or what the item restores or protects from, then durability. May be empty.</summary>
    /// <param name="stack">Null describes a new item.</param>
    public static string Describe(Player player, string itemId, IInventoryStack? stack)
    {
        var references = player.References;
        var durability = Durability(references, itemId, stack);
        // Either part may be empty, so Trim removes the line break left over; with neither, the
        // result is empty and callers hide the block.
        if (references.Items.GetValueOrDefault(itemId) is not WeaponItemDescription { WeaponDescription: var weapon })
            return $"{Benefits(player, itemId)}\n{durability}".Trim();
        var damage = $"{StatName(references, "damage")}: {Damage(references, weapon, stack)}";
        var attacks = TextHelper.FormatNumber(AttacksPerSecond(player.Character, weapon, stack), "F1");
        var speed = $"{StatName(references, "attack_speed")}: {attacks}";
        return $"{damage}\n{speed}\n{durability}".TrimEnd();
    }

    /// <summary>The durability line, or empty for items that do not wear out.</summary>
    public static string Durability(References references, string stackId, IInventoryStack? stack)
    {
        if (
            references.InventoryStacks.GetValueOrDefault(stackId)
            is not DurabilityInventoryStackDescription { MaxDurability: >= 1 and var max }
        )
            return "";
        var name = StatName(references, "durability");
        // A worn stack shows both numbers, such as 40/50. A full one, a new item or a stack
        // without durability shows just 50.
        return stack is IDurabilityInventoryStack { Durability: var current } && current < max
            ? $"{name}: {current}/{max}"
            : $"{name}: {max}";
    }

    public static int Damage(References references, WeaponDescription weapon, IInventoryStack? stack) =>
        MathF.Round(references.WeaponStatAmounts["damage"].Generate(weapon, stack)).ToInt();

    /// <summary>
    /// The attack lasts as long as the slower of damage time and draw time, plus the ending. With
    /// 0.3, 0.5 and 0.5 seconds that is 1 second, so a modifier of 1.2 and a weapon speed of 1 give
    /// 1.2. A duration of zero yields 0 instead of a division by zero.
    /// </summary>
    public static float AttacksPerSecond(CharacterModel character, WeaponDescription weapon, IInventoryStack? stack)
    {
        var references = character.Context.References;
        var weaponSpeed = references.WeaponStatAmounts["attack_speed"].Generate(weapon, stack);
        var action = references.LocationActions.GetValueOrDefault(weapon.AttackActionDescriptionId);
        // Anything but an arrow attack, or an unknown action, adds no draw time.
        var drawTime = (action as ArrowAttackLocationActionDescription)?.MinChargeTime ?? 0;
        var duration = Math.Max(weapon.AttackDamageTime, drawTime) + weapon.AttackEndingTime;
        return duration > 0 ? (float)character.Stats["attack_speed_modifier"].GetAmount() * weaponSpeed / duration : 0;
    }

    static string Benefits(Player player, string itemId)
    {
        var references = player.References;
        List<(string Stat, double Amount)> benefits = [];
        if (references.InventoryStacks.GetValueOrDefault(itemId) is { Useable: true } usable)
            benefits.AddRange(usable.UseBehaviour.GetRestoredStats(player));
        if (
            references.Items.GetValueOrDefault(itemId) is EquipItemDescription
            {
                EquipBehaviour: StatesEquipBehaviour worn
            }
        )
        {
            benefits.Add(("armor", worn.Stats.GetValueOrDefault("armor")));
            // Kept as a fraction but shown in hundredths: 0.15 becomes +15.
            benefits.Add(("warm_modifier", worn.Stats.GetValueOrDefault("warm_modifier") * 100));
        }
        // Stats of zero drop out, which also covers those that the worn item lacks. The no-break
        // space keeps a name and its amount on one line.
        return string.Join(
            "   ",
            from benefit in benefits
            where benefit.Amount != 0
            select $"{World.Current.Texts.Translate($"ui_stats_{benefit.Stat}")}\u00A0{benefit.Amount:+0;-0}"
        );
    }

    static string StatName(References references, string stat) =>
        World.Current.Texts.Translate(references.WeaponStatAmountsView[stat].Name);
}
