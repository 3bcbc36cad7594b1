using Emberhold.Framework.Properties;
using Emberhold.Replication.Ecs;

namespace Emberhold.Replication.Resources;

public sealed record RenewableResourceDescription(
    string Id,
    string Type,
    double RecoveryTime,
    double RecoveryStep,
    double Maximum
) : IResourceDescription;

/// <summary>Recovers in steps up to a maximum. The amount is brought up to date whenever it is accessed.</summary>
public sealed class RenewableResource : Resource<RenewableResourceDescription>
{
    readonly LongProperty ts;
    bool isRecounting;

    public RenewableResource(string id, IEntity entity, RenewableResourceDescription description)
        : base(id, entity, description) => ts = Data.AddProperty(new LongProperty("ts", 0));

    /// <summary>Start of the current recovery period.</summary>
    public long Ts
    {
        get
        {
            Recount();
            return ts.Value;
        }
    }

    public override double Amount
    {
        get
        {
            Recount();
            return Stored.Value;
        }
        set
        {
            Recount();
            if (value < Description.Maximum && IsFull)
                ts.Value = Now;
            Store(value);
        }
    }

    bool IsFull => !(Stored.Value < Description.Maximum);

    public double Predict(long time)
    {
        if (IsFull)
            return Stored.Value;
        var periods = Math.Truncate(Elapsed(time) / Description.RecoveryTime);
        return Math.Truncate(Math.Min(Stored.Value + Description.RecoveryStep * periods, Description.Maximum));
    }

    // A clock that was set back pauses recovery instead of reversing it.
    long Elapsed(long time) => Math.Max(0, time - ts.Value);

    void Recount()
    {
        // Handlers of AmountChanged may read the amount.
        if (IsFull || isRecounting)
            return;
        isRecounting = true;
        try
        {
            var now = Now;
            var amount = Predict(now);
            ts.Value = Math.Max(ts.Value, (long)(now - Elapsed(now) % Description.RecoveryTime));
            Store(amount);
        }
        finally
        {
            isRecounting = false;
        }
    }
}
