using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Persistence;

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
public sealed class RecoveryResource(string id, RecoveryResourceDescription description, DataNode saved)
    : Resource<RecoveryResourceDescription>(id, description)
{
    double amount = saved.GetDouble("amount");
    bool infinite = saved.GetBool("is_infinite");

    // Start time of the current regeneration interval.
    double ts = saved.GetDouble("ts");

    public event EventHandler? InfiniteChanged;

    public double TimeRecovery => Description.TimeRecovery;

    public double MaxAmount => Description.MaxAmount;

    public double Ts
    {
        get
        {
            Update(Now);
            return ts;
        }
    }

    public bool IsInfinite
    {
        get => infinite;
        set
        {
            infinite = value;
            Update(Now);
            if (value)
                amount = MaxAmount;
            CryptoManager.BumpVersion();
            InfiniteChanged?.Invoke(this, EventArgs.Empty);
        }
    }

    public override bool IsDefault => false;

    static double Now => GameRoot.Current.TsNow.Now;

    public override double GetAmount()
    {
        if (infinite)
            return MaxAmount;
        Update(Now);
        return amount;
    }

    public void Update(double nowTs)
    {
        if (amount >= MaxAmount)
            return;
        var regained = Recovered(nowTs);
        if (regained == 0)
            return;
        ts = nowTs - (nowTs - ts) % TimeRecovery;
        var old = amount;
        amount = Math.Min(old + regained, MaxAmount);
        CallAmountChanged(old, amount);
    }

    /// <summary>Predicts the amount after the given seconds.</summary>
    public double AmountAfterTime(double dt)
    {
        if (infinite)
            return MaxAmount;
        var now = Now;
        Update(now);
        return dt <= 0 ? amount
            : amount >= MaxAmount ? MaxAmount
            : Math.Min(MaxAmount, amount + Recovered(now + dt));
    }

    /// <summary>Predicts when the amount, or the maximum if lower, is reached.</summary>
    public double TsAtAmount(double wanted)
    {
        var now = Now;
        Update(now);
        var target = Math.Min(wanted, MaxAmount);
        return target <= amount ? now : ts + TimeRecovery * (target - amount);
    }

    public override void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("amount", amount);
        writer.WriteKeyValue("ts", ts);
        if (infinite)
            writer.WriteKeyValue("is_infinite", true);
        writer.WriteDictionaryEnd();
    }

    protected override void Set(double value)
    {
        if (infinite)
            value = MaxAmount;
        var old = amount;
        if (old >= MaxAmount && value < MaxAmount)
            ts = Now;
        amount = value;
        if (old != value)
            CallAmountChanged(old, value);
    }

    /// <summary>Returns the whole units regenerated since <see cref="ts"/>; 0 if there is no recovery time.</summary>
    double Recovered(double until) => TimeRecovery > 0 ? Math.Max(0, Math.Floor((until - ts) / TimeRecovery)) : 0;
}
