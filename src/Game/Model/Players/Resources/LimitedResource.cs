using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Players.Resources;

public sealed class LimitedResourceDescription(string id, DataNode node) : ResourceDescription(id, node)
{
    public double MaxAmount { get; } = node.GetDouble("max_amount");

    [DslField("default")]
    public double DefaultAmount { get; } = node.GetDouble("default");
}

/// <summary>A resource with a maximum that can be boosted, such as health.</summary>
public sealed class LimitedResource(string id, LimitedResourceDescription description, DataNode saved)
    : Resource<LimitedResourceDescription>(id, description)
{
    double amount = saved.GetDouble("amount", description.DefaultAmount);
    double boost = saved.GetDouble("boost");

    public event ResourceAmountHandler? BoostChanged;

    public double Maximum => Description.MaxAmount + boost;

    /// <summary>Added to the maximum. Lowering it does not clamp the amount until the next write.</summary>
    public double BoostAmount
    {
        get => boost;
        set
        {
            var old = boost;
            boost = value;
            CryptoManager.BumpVersion();
            BoostChanged?.Invoke(this, old, value);
        }
    }

    public override bool IsDefault => AreEqual(amount, Description.DefaultAmount) && boost == 0;

    public override double GetAmount() => amount;

    public override void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("amount", amount);
        writer.WriteKeyValue("boost", boost);
        writer.WriteDictionaryEnd();
    }

    protected override void Set(double value)
    {
        var old = amount;
        amount = Math.Min(value, Maximum);
        CallAmountChanged(old, amount);
    }
}
