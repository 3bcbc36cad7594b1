/*
 * Raises a need over time without a timer of its own: the amount catches up when it is read or
 * Update is called, so a read can raise the change event. startTs marks the moment up to which
 * time has been counted, and ts carries the seconds that do not yet fill a period.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Resources;

public sealed class ConsumableResourceDescription(string id, DataNode node) : ResourceDescription(id, node)
{
    /// <summary>Seconds between steps, evaluated on the player.</summary>
    [DslEntityScope(EntityScope.Player)]
    public IAmount Period { get; } = node.GetAmount("period", 1);

    public int Step { get; } = node.GetInt("step");

    public int Maximum { get; } = node.GetInt("maximum");
}

/// <summary>A need, such as hunger, that rises by the play clock while running. Always stopped after loading.</summary>
public sealed class ConsumableResource(string id, ConsumableResourceDescription description, SavedFields saved)
    : Resource<ConsumableResourceDescription>(id, description, saved)
{
    readonly SavedField<double> amount = saved.Double("amount").Corrected(Math.Round).Unmarked();

    // Seconds elapsed in the current period, and the time of the last update.
    readonly SavedField<double> ts = saved.Double("ts").Unmarked();
    double startTs = Now;
    bool running;

    static new double Now => GameRoot.Current.TsNow.PlayClock.Now;

    public int Maximum => Description.Maximum;

    public bool IsRunning
    {
        get => running;
        set
        {
            // Restarting the count here keeps stopped time out of the next update. Stopping does
            // not count the time since the last update; call Update first to keep it.
            if (value)
                startTs = Now;
            running = value;
        }
    }

    public override bool IsDefault => false;

    public override double GetAmount()
    {
        Update();
        return amount.Value;
    }

    public void Update()
    {
        if (!running)
            return;
        var now = Now;
        var elapsed = now - startTs;
        // Moved before the period is checked, so time spent under a rejected period is dropped and
        // not counted later.
        startTs = now;
        var period = Description.Period.Generate(GameRoot.Current.Player!);
        // Also rejects NaN.
        if (!(period > 0))
            return;
        ts.Value += elapsed;
        // With a period of 10, a step of 2, 7 seconds carried and 18 elapsed, ts reaches 25: two
        // steps add 4 and 5 seconds stay.
        var steps = Math.Truncate(ts.Value / period);
        ts.Value -= period * steps;
        Change(Math.Min(amount.Value + steps * Description.Step, Maximum));
    }

    protected override void Set(double value)
    {
        startTs = Now;
        // The inner Max keeps the upper bound from falling below 0, for which Math.Clamp would
        // throw.
        Change(Math.Clamp(value, 0, Math.Max(Maximum, 0)));
    }

    void Change(double value)
    {
        var old = amount.Value;
        amount.Value = value;
        if (old != value)
            CallAmountChanged(old, value);
    }
}
