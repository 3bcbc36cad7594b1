/*
 * Defines three resource kinds that differ in how Amount treats the stored value: plain, capped on
 * write, or reset when a period ends. Each pairs a description record with a model that reads its
 * limits from Description.
 */
using Emberhold.Framework.Properties;
using Emberhold.Replication.Ecs;

namespace Emberhold.Replication.Resources;

public sealed record StaticResourceDescription(string Id, string Type) : IResourceDescription;

public sealed class StaticResource(string id, IEntity entity, StaticResourceDescription description)
    : Resource<StaticResourceDescription>(id, entity, description)
{
    public override double Amount
    {
        get => Stored.Value;
        set => Store(value);
    }
}

public sealed record LimitedResourceDescription(string Id, string Type, double Maximum) : IResourceDescription;

/// <summary>Caps local writes at the maximum.</summary>
public sealed class LimitedResource(string id, IEntity entity, LimitedResourceDescription description)
    : Resource<LimitedResourceDescription>(id, entity, description)
{
    public event Action<LimitedResource>? MaximumReached;

    public override double Amount
    {
        get => Stored.Value;
        set
        {
            var maximum = Description.Maximum;
            // The negated comparison also sends NaN this way.
            if (!(value >= maximum))
            {
                Store(value);
            }
            else if (Stored.Value == maximum)
            {
                // Already full, so the write bypasses Store and the event is not repeated.
                Stored.Value = maximum;
            }
            else
            {
                // With a maximum of 100 and 80 stored, writing 130 stores 100 and raises the
                // event; writing 130 again does not. Handlers run after the store and read 100.
                Store(maximum);
                MaximumReached?.Invoke(this);
            }
        }
    }
}

public sealed record ExpiringResourceDescription(string Id, string Type, double Maximum, long Begin, long Period)
    : IResourceDescription;

/// <summary>Drops to zero when a new period begins.</summary>
public sealed class ExpiringResource : Resource<ExpiringResourceDescription>
{
    /// <summary>
    /// Time of the last write, which decides the period the stored amount belongs to.
    /// </summary>
    readonly LongProperty ts;

    public ExpiringResource(string id, IEntity entity, ExpiringResourceDescription description)
        : base(id, entity, description) => ts = Data.AddProperty(new LongProperty("ts", 0));

    public override double Amount
    {
        get
        {
            // Reading can write: the setter stores 0 and stamps the current time, so the next read
            // in this period leaves it alone. With begin 10 and period 100, an amount written at
            // 150 survives at 209 (both in period 1) and resets at 210 (period 2).
            if (!IsSamePeriod(Now, ts.Value, Description.Begin, Description.Period))
                Amount = 0;
            return Stored.Value;
        }
        set
        {
            // Stamped before Store, so a read of Amount made during the store finds the current
            // period and does not reset again.
            ts.Value = Now;
            Store(value);
        }
    }

    /// <summary>A period of 0 never ends.</summary>
    internal static bool IsSamePeriod(long a, long b, long begin, long period) =>
        period == 0 || (a - begin) / period == (b - begin) / period;
}
