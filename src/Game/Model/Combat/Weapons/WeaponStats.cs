/*
 * Describes weapon stats, computes their amounts and turns those amounts into tooltip values. A
 * simple view looks up the amount that shares its id in the global references and calls Generate
 * on it, and the base amount in turn reads one named stat from the weapon. The durability view
 * bypasses that chain and asks the stack itself.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Combat.Weapons;

public class WeaponStatDescription(string id, DataNode node) : TypedDescription(id, node);

/// <summary>A weapon stat that is added to a stat of the wielder.</summary>
public sealed class CharacterModifyWeaponStatDescription(string id, DataNode node) : WeaponStatDescription(id, node)
{
    [DslField(type: "stats")]
    public string Stat { get; } = node.GetString("stat");
}

/// <summary>Computes a weapon stat.</summary>
public interface IWeaponStatAmount : ITypedDescription
{
    /// <summary>
    /// The stack may be null here, unlike in the views, so an implementation must be able to
    /// compute from the weapon alone.
    /// </summary>
    float Generate(WeaponDescription weapon, IInventoryStack? stack);
}

public sealed class BaseWeaponStatAmount(string id, DataNode node) : TypedDescription(id, node), IWeaponStatAmount
{
    readonly string stat = node.GetString("stat");

    public float Generate(WeaponDescription weapon, IInventoryStack? stack) => weapon.GetStat(stat);
}

/// <summary>A stat line in a weapon's tooltip.</summary>
public interface IWeaponStatAmountView : ITypedDescription
{
    string Name { get; }

    /// <summary>True if lower is better.</summary>
    bool Inverse { get; }

    double Generate(WeaponDescription weapon, IInventoryStack stack);
}

/// <summary>Displays the stat amount with the same id.</summary>
public class SimpleWeaponStatAmountView(string id, DataNode node) : TypedDescription(id, node), IWeaponStatAmountView
{
    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    public virtual bool Inverse => false;

    /// <summary>
    /// An amount must be registered under this view's id, because the lookup has no fallback of its
    /// own.
    /// </summary>
    public virtual double Generate(WeaponDescription weapon, IInventoryStack stack) =>
        References.Instance.WeaponStatAmounts[Id].Generate(weapon, stack);
}

public sealed class DurabilityWeaponStatAmountView(string id, DataNode node) : SimpleWeaponStatAmountView(id, node)
{
    /// <summary>
    /// Ignores the weapon. The cast throws for a stack that does not implement
    /// IDurabilityInventoryStack, so use this view only for weapons whose stacks do.
    /// </summary>
    public override double Generate(WeaponDescription weapon, IInventoryStack stack) =>
        ((IDurabilityInventoryStack)stack).GetMaximumDurability();
}
