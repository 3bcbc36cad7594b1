using Emberhold.Framework.Numbers;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Tooltips;

/// <summary>Computes and formats the stats shown with an item.</summary>
public static class ItemStats
{
    /// <summary>One line per stat: damage and attack speed for weapons, then durability. Empty if it has none.</summary>
    /// <param name="stack">Null describes a new item.</param>
    public static string Describe(Player player, string itemId, IInventoryStack? stack)
    {
        var references = player.References;
        var durability = Durability(references, itemId, stack);
        if (references.Items.GetValueOrDefault(itemId) is not WeaponItemDescription { WeaponDescription: var weapon })
            return durability;
        var damage = $"{StatName(references, "damage")}: {Damage(references, weapon, stack)}";
        var speed = $"{StatName(references, "attack_speed")}: {AttacksPerSecond(player.Character, weapon, stack):F1}";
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
        return stack is IDurabilityInventoryStack { Durability: var current } && current < max
            ? $"{name}: {current}/{max}"
            : $"{name}: {max}";
    }

    public static int Damage(References references, WeaponDescription weapon, IInventoryStack? stack) =>
        MathF.Round(references.WeaponStatAmounts["damage"].Generate(weapon, stack)).ToInt();

    public static float AttacksPerSecond(CharacterModel character, WeaponDescription weapon, IInventoryStack? stack)
    {
        var weaponSpeed = character.Context.References.WeaponStatAmounts["attack_speed"].Generate(weapon, stack);
        var duration = weapon.AttackDamageTime + weapon.AttackEndingTime;
        return duration > 0 ? (float)character.Stats["attack_speed_modifier"].GetAmount() * weaponSpeed / duration : 0;
    }

    static string StatName(References references, string stat) =>
        World.Current.Texts.Translate(references.WeaponStatAmountsView[stat].Name);
}
