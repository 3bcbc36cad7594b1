using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Inventories;
using Emberhold.Game.Model.Inventories.Stacks;

namespace Emberhold.Game.Model.Weapons;

/// <summary>A number that tells weapons apart.</summary>
public class WeaponStatDescription(string id, DataNode node) : TypedDescription(id, node);

/// <summary>One that whoever holds the weapon gets on top of a stat of his own.</summary>
public sealed class CharacterModifyWeaponStatDescription(string id, DataNode node) : WeaponStatDescription(id, node)
{
    [DslField(type: "stats")]
    public string Stat { get; } = node.GetString("stat");
}

/// <summary>Works out a stat of a weapon.</summary>
public interface IWeaponStatAmount : ITypedDescription
{
    float Generate(WeaponDescription weapon, IInventoryStack? stack);
}

public sealed class BaseWeaponStatAmount(string id, DataNode node) : TypedDescription(id, node), IWeaponStatAmount
{
    readonly string stat = node.GetString("stat");

    public float Generate(WeaponDescription weapon, IInventoryStack? stack) => weapon.GetStat(stat);
}

/// <summary>A line in the description of a weapon.</summary>
public interface IWeaponStatAmountView : ITypedDescription
{
    string Name { get; }

    /// <summary>The less the better.</summary>
    bool Inverse { get; }

    double Generate(WeaponDescription weapon, IInventoryStack stack);
}

/// <summary>Shows the stat amount of the same id.</summary>
public class SimpleWeaponStatAmountView(string id, DataNode node) : TypedDescription(id, node), IWeaponStatAmountView
{
    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    public virtual bool Inverse => false;

    public virtual double Generate(WeaponDescription weapon, IInventoryStack stack) =>
        References.Instance.WeaponStatAmounts[Id].Generate(weapon, stack);
}

public sealed class InverseWeaponStatAmountView(string id, DataNode node) : SimpleWeaponStatAmountView(id, node)
{
    public override bool Inverse => true;
}

public sealed class DurabilityWeaponStatAmountView(string id, DataNode node) : SimpleWeaponStatAmountView(id, node)
{
    public override double Generate(WeaponDescription weapon, IInventoryStack stack) =>
        ((IDurabilityInventoryStack)stack).GetMaximumDurability();
}
