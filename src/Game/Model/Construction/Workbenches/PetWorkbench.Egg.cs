using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Construction.Workbenches;

// An egg incubates while it has egg food, one second for each. Without food its durability runs down during play, and at 0 it
// has spoiled. All values are seconds.
public sealed partial class PetWorkbench
{
    public IInventories EggInventories { get; }

    /// <summary>Egg food on its way into the store; see <see cref="EggFeed"/>.</summary>
    public IInventories FeedEggInventories { get; }

    public double EggFeedTime { get; private set; }

    /// <summary>Seconds of incubation still to go.</summary>
    public double EggTime { get; private set; }

    public double EggMaxTime { get; private set; }

    /// <summary>Seconds that the egg can still last without food.</summary>
    public double EggDurabilityTime { get; private set; }

    public double EggDurabilityMaxTime { get; private set; }

    public double EggReduceSeconds => ReduceSeconds(Description.EggReduceTimerId);

    IInventoryCell EggCell => EggInventories.Cells[0];

    public bool CheckEgg() => !EggCell.IsEmpty;

    public string EggStackId() => EggCell.Stack!.Id;

    /// <summary>Starts incubating the stack in the egg cell, if it is an egg.</summary>
    public void Egg(IEntity player)
    {
        if (EggCell.Stack is not { } stack || !Context.References.PetEggItems.TryGetValue(stack.Id, out var egg))
            return;
        EggTime = EggMaxTime = egg.Feed.Generate(player) * stack.GetAmount();
        EggDurabilityTime = EggDurabilityMaxTime = egg.Durability.Generate(player);
        incubation.Restart();
        for (var i = 0; i < stack.GetAmount(); i++)
            egg.Reward.Award(player);
        Changed?.Invoke(this);
    }

    /// <summary>Turns the contents of the egg food inventory into stored egg food.</summary>
    public void EggFeed(IEntity player)
    {
        CalculateEggTime();
        EggFeedTime += TakeFood(player, FeedEggInventories);
        Changed?.Invoke(this);
    }

    /// <summary>Advances the egg to the current second. <see cref="Update"/> does not.</summary>
    public void CalculateEggTime()
    {
        var (elapsed, played) = incubation.Advance();
        InnerEggUpdate(elapsed - played, canSpoil: false, useFeed: true);
        InnerEggUpdate(played, canSpoil: true, useFeed: true);
    }

    public void InnerEggUpdate(double delta, bool canSpoil, bool useFeed)
    {
        if (delta <= 0 || EggTime <= 0 || EggDurabilityTime <= 0)
            return;
        var warm = Math.Min(Math.Min(EggTime, delta), useFeed ? EggFeedTime : delta);
        EggTime -= warm;
        if (useFeed)
            EggFeedTime -= warm;
        if (canSpoil && EggTime > 0)
            EggDurabilityTime = Math.Max(EggDurabilityTime - (delta - warm), 0);
    }

    /// <summary>Removes the egg. Its food is kept for the next one.</summary>
    public void ClearEgg()
    {
        EggTime = EggMaxTime = EggDurabilityTime = EggDurabilityMaxTime = 0;
        EggInventories.ClearCells();
        Changed?.Invoke(this);
    }

    void ReduceEggUpgrade()
    {
        CalculateEggTime();
        InnerEggUpdate(EggReduceSeconds, canSpoil: false, useFeed: true);
        Changed?.Invoke(this);
    }
}
