using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Players.Resources;

public sealed class ExpiringResourceDescription(string id, DataNode node) : ResourceDescription(id, node)
{
    /// <summary>Start time of the first period.</summary>
    public long Begin { get; } = node.GetLong("begin");

    /// <summary>Period in seconds; 0 never expires.</summary>
    public long Period { get; } = node.GetLong("period");
}

/// <summary>Resets to 0 at the start of each period, such as a daily purchase counter.</summary>
public sealed class ExpiringResource(string id, ExpiringResourceDescription description, DataNode saved)
    : Resource<ExpiringResourceDescription>(id, description)
{
    double amount = saved.GetDouble("amount");
    long ts = saved.GetLong("ts");

    public long Begin => Description.Begin;

    public long Period => Description.Period;

    public override bool IsDefault => false;

    static long Now => GameRoot.Current.TsNow.Now.ToLong();

    public override double GetAmount()
    {
        Update();
        return amount;
    }

    public void Update()
    {
        if (PeriodOf(Now) != PeriodOf(ts))
            SetAmount(0);
    }

    public override void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("amount", amount);
        writer.WriteKeyValue("ts", ts);
        writer.WriteDictionaryEnd();
    }

    protected override void Set(double value)
    {
        var old = amount;
        amount = value;
        ts = Now;
        CallAmountChanged(old, value);
    }

    long PeriodOf(long time) => Period == 0 ? 0 : (time - Begin) / Period;
}
