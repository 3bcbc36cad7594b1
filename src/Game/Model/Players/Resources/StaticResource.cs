using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Players.Resources;

public sealed class StaticResourceDescription(string id, DataNode node) : ResourceDescription(id, node)
{
    [DslField("default")]
    public double DefaultAmount { get; } = node.GetDouble("default");

    /// <summary>True if the resource starts at a random positive integer.</summary>
    public bool Init { get; } = node.GetBool("init");
}

/// <summary>A plain value with no limits or regeneration.</summary>
public sealed class StaticResource : Resource<StaticResourceDescription>
{
    double amount;

    public StaticResource(string id, StaticResourceDescription description, SavedFields saved)
        : base(id, description, saved)
    {
        amount = saved.Double("amount", description.DefaultAmount).Of(() => amount);
        if (description.Init && amount < 1)
            amount = RandomSource.World.Range(1, (1 << 30) - 1);
    }

    public override bool IsDefault => AreEqual(amount, Description.DefaultAmount);

    public override double GetAmount() => amount;

    protected override void Set(double value)
    {
        var old = amount;
        amount = value;
        CallAmountChanged(old, value);
    }
}
