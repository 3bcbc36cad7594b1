/*
 * Keeps an amount that is valid only within the current period of a repeating schedule. The amount
 * is stored with the time of its last write, and a read in a later period first sets it to zero.
 * Reading Amount or IsMaximum can therefore change replicated state and raise AmountChanged.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Replication.Ecs;
using Emberhold.Replication.Resources;

namespace Emberhold.Replication.Models;

public sealed record SimpleExpiringResourceDescription(string Id, long Maximum, long Start, long Period) : IIdentified;

/// <summary>A counter that resets when a new period begins.</summary>
public sealed class SimpleExpiringResource : DescribedModel<ArrayProperty, SimpleExpiringResourceDescription>
{
    readonly LongProperty amount;
    readonly LongProperty ts;

    public SimpleExpiringResource(string id, IEntity entity, SimpleExpiringResourceDescription description)
        : base(entity, description, new(id))
    {
        amount = Data.AddProperty(new LongProperty("amount", 0));
        ts = Data.AddProperty(new LongProperty("ts", 0));
    }

    /// <summary>Raised with the old and the new amount, for local writes only.</summary>
    public event Action<SimpleExpiringResource, long, long>? AmountChanged;

    public bool IsMaximum => Amount >= Description.Maximum;

    public long Amount
    {
        get
        {
            // The reset goes through the setter, which also stores the current time, so further
            // reads in the same period return the stored amount without another reset.
            if (
                !ExpiringResource.IsSamePeriod(
                    Owner.Context.Timers.Now,
                    ts.Value,
                    Description.Start,
                    Description.Period
                )
            )
                Amount = 0;
            return amount.Value;
        }
        set
        {
            // Reads the stored property, not Amount, whose getter would call this setter again in
            // an expired period and never end. Writing 7 over an expired 5 thus reports 5 to 7,
            // with no reset to 0 in between.
            var old = amount.Value;
            (amount.Value, ts.Value) = (value, Owner.Context.Timers.Now);
            CallAmountChanged(old, value);
        }
    }

    public void CallAmountChanged(long oldAmount, long newAmount) => AmountChanged?.Invoke(this, oldAmount, newAmount);
}
