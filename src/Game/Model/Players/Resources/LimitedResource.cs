/*
 * Keeps an amount under a ceiling made of the described maximum plus a saved boost. The ceiling is
 * computed on each use, so a new boost counts from the next write of the amount. Amount and boost
 * report their changes through separate events.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Players.Resources;

public sealed class LimitedResourceDescription(string id, DataNode node) : ResourceDescription(id, node)
{
    public double MaxAmount { get; } = node.GetDouble("max_amount");

    [DslField("default")]
    public double DefaultAmount { get; } = node.GetDouble("default");
}

/// <summary>A resource with a maximum that can be boosted, such as health.</summary>
public sealed class LimitedResource(string id, LimitedResourceDescription description, SavedFields saved)
    : Resource<LimitedResourceDescription>(id, description, saved)
{
    readonly SavedField<double> amount = saved.Double("amount", description.DefaultAmount).Unmarked();
    readonly SavedField<double> boost = saved.Double("boost").CountedOnly();

    public event ResourceAmountHandler? BoostChanged;

    public double Maximum => Description.MaxAmount + boost.Value;

    /// <summary>Added to the maximum. Lowering it does not clamp the amount until the next write.</summary>
    public double BoostAmount
    {
        get => boost.Value;
        set
        {
            var old = boost.Value;
            boost.Value = value;
            BoostChanged?.Invoke(this, old, value);
        }
    }

    /// <summary>
    /// Both parts must hold: a boosted resource at its default amount still has to be saved, or the
    /// boost would be lost.
    /// </summary>
    public override bool IsDefault => AreEqual(amount.Value, Description.DefaultAmount) && boost.Value == 0;

    public override double GetAmount() => amount.Value;

    protected override void Set(double value)
    {
        var old = amount.Value;
        // With a maximum of 100 and a boost of 20, writing 150 stores 120, and handlers receive
        // the stored 120.
        amount.Value = Math.Min(value, Maximum);
        CallAmountChanged(old, amount.Value);
    }
}
