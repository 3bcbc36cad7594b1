/*
 * Holds a counter that belongs to the period in which it was last written. No timer is involved:
 * reading the amount or calling Update compares the current period number with that of the saved
 * write time, and a difference sets the amount to 0.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Players.Resources;

public sealed class ExpiringResourceDescription(string id, DataNode node) : ResourceDescription(id, node)
{
    /// <summary>Start time of the first period.</summary>
    public long Begin { get; } = node.GetLong("begin");

    /// <summary>Period in seconds; 0 never expires.</summary>
    public long Period { get; } = node.GetLong("period");
}

/// <summary>Resets to 0 at the start of each period, such as a daily purchase counter.</summary>
public sealed class ExpiringResource(string id, ExpiringResourceDescription description, SavedFields saved)
    : Resource<ExpiringResourceDescription>(id, description, saved)
{
    readonly SavedField<double> amount = saved.Double("amount").Unmarked();
    readonly SavedField<long> ts = saved.Long("ts").Unmarked();

    public long Begin => Description.Begin;

    public long Period => Description.Period;

    public override bool IsDefault => false;

    public override double GetAmount()
    {
        Update();
        return amount.Value;
    }

    public void Update()
    {
        if (PeriodOf(Now.ToLong()) != PeriodOf(ts.Value))
            SetAmount(0);
    }

    protected override void Set(double value)
    {
        var old = amount.Value;
        amount.Value = value;
        // Ties the amount to the current period; without this stamp, a reset would repeat on every
        // later read.
        ts.Value = Now.ToLong();
        CallAmountChanged(old, value);
    }

    /// <summary>
    /// With Begin 100 and Period 50, times 100 to 149 give 0 and 150 gives 1. The zero case also
    /// avoids a division by zero.
    /// </summary>
    long PeriodOf(long time) => Period == 0 ? 0 : (time - Begin) / Period;
}
