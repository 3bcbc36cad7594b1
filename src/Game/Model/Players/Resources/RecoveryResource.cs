using Emberhold.Framework.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Players.Resources;

public sealed class RecoveryResourceDescription(string id, DataNode node) : ResourceDescription(id, node)
{
    /// <summary>Seconds to regenerate one unit.</summary>
    public double TimeRecovery { get; } = node.GetDouble("time_recovery");

    public double MaxAmount { get; } = node.GetDouble("max_amount");
}

/// <summary>
/// Regenerates one unit at a time up to its maximum, such as energy. Can exceed the maximum or be infinite.
/// </summary>
public sealed class RecoveryResource(string id, RecoveryResourceDescription description, SavedFields saved)
    : Resource<RecoveryResourceDescription>(id, description, saved)
{
    readonly SavedField<double> amount = saved.Double("amount").Unmarked();

    // Start time of the current regeneration interval.
    readonly SavedField<double> ts = saved.Double("ts").Unmarked();

    readonly SavedField<bool> infinite = saved.Bool("is_infinite").Optional().CountedOnly();

    public event EventHandler? InfiniteChanged;

    public double TimeRecovery => Description.TimeRecovery;

    public double MaxAmount => Description.MaxAmount;

    public double Ts
    {
        get
        {
            Update(Now);
            return ts.Value;
        }
    }

    public bool IsInfinite
    {
        get => infinite.Value;
        set
        {
            infinite.Value = value;
            Update(Now);
            if (value)
                amount.Value = MaxAmount;
            InfiniteChanged?.Invoke(this, EventArgs.Empty);
        }
    }

    public override bool IsDefault => false;

    public override double GetAmount()
    {
        if (infinite.Value)
            return MaxAmount;
        Update(Now);
        return amount.Value;
    }

    public void Update(double nowTs)
    {
        if (amount.Value >= MaxAmount)
            return;
        var regained = Recovered(nowTs);
        if (regained == 0)
            return;
        ts.Value = nowTs - (nowTs - ts.Value) % TimeRecovery;
        var old = amount.Value;
        amount.Value = Math.Min(old + regained, MaxAmount);
        CallAmountChanged(old, amount.Value);
    }

    /// <summary>Predicts the amount after the given seconds.</summary>
    public double AmountAfterTime(double dt)
    {
        if (infinite.Value)
            return MaxAmount;
        var now = Now;
        Update(now);
        return dt <= 0 ? amount.Value
            : amount.Value >= MaxAmount ? MaxAmount
            : Math.Min(MaxAmount, amount.Value + Recovered(now + dt));
    }

    /// <summary>Predicts when the amount, or the maximum if lower, is reached.</summary>
    public double TsAtAmount(double wanted)
    {
        var now = Now;
        Update(now);
        var target = Math.Min(wanted, MaxAmount);
        return target <= amount.Value ? now : ts.Value + TimeRecovery * (target - amount.Value);
    }

    protected override void Set(double value)
    {
        if (infinite.Value)
            value = MaxAmount;
        var old = amount.Value;
        if (old >= MaxAmount && value < MaxAmount)
            ts.Value = Now;
        amount.Value = value;
        if (old != value)
            CallAmountChanged(old, value);
    }

    /// <summary>Returns the whole units regenerated since <see cref="ts"/>; 0 if there is no recovery time.</summary>
    double Recovered(double until) => TimeRecovery > 0 ? Math.Max(0, Math.Floor((until - ts.Value) / TimeRecovery)) : 0;
}
