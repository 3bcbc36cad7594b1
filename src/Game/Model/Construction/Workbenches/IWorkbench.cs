using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Construction.Workbenches;

/// <summary>The first thing that will stop a working workbench.</summary>
public enum StopWorkbenchState
{
    FuelEmpty,
    StackEmpty,
    ItemsFull,

    /// <summary>It is not working.</summary>
    Stopped,
}

public delegate void WorkbenchHandler(IWorkbench workbench);

/// <summary>
/// Crafts products from an input inventory over game time. Time passes only in <see cref="Update"/>, which catches
/// up on the whole interval since the previous one. The timer parameters select among the timers of kinds that have
/// several; crafting workbenches ignore them.
/// </summary>
public interface IWorkbench : IEntity
{
    /// <summary>Raised after each of the other events.</summary>
    event WorkbenchHandler? Changed;

    event WorkbenchHandler? Started;

    event WorkbenchHandler? Stoped;

    event WorkbenchHandler? InventoriesChanged;

    bool Working { get; }

    WorkbenchDescription Description { get; }

    IInventories InputInventories { get; }

    /// <summary>Also the entity's "inventories" part.</summary>
    IInventories OutputInventories { get; }

    double LastUpdateTs { get; }

    /// <summary>Seconds worked on the current craft.</summary>
    double Progress { get; }

    WorkbenchRecipeDescription? Recipe { get; }

    /// <summary>Returns the seconds left on the current craft.</summary>
    double GetInverseProgress(IEntity player);

    /// <summary>Returns the completed fraction of the current craft.</summary>
    double GetClampProgress(IEntity player);

    bool IsEmpty();

    /// <summary>Checks that removing the workbench would lose nothing.</summary>
    bool CheckRemove() => IsEmpty();

    /// <summary>Creates the inventory parts of a newly built workbench.</summary>
    void Init();

    void Update(IEntity player);

    /// <summary>Starts reacting to changes of its inventories. Idempotent.</summary>
    void Attach();

    /// <summary>Returns the price shown on the skip button.</summary>
    int SkipPriceAmount(IEntity player, string timer);

    bool CheckSkip(IEntity player, string timer);

    /// <summary>Pays to finish the current craft at once. Does nothing if <see cref="CheckSkip"/> fails.</summary>
    void Skip(IEntity player, string timer);

    /// <summary>Returns the seconds that one <see cref="Reduce"/> takes off.</summary>
    double ReduceTimeAmount(string timer);

    /// <summary>Checks whether an ad that reduces the timer can be offered.</summary>
    bool CheckReduce(IEntity player, string timer);

    void Reduce(IEntity player, string timer);

    StopWorkbenchState GetStatusStop(IEntity player);

    /// <summary>Returns the game time at which work will stop, or -1 if it is not working.</summary>
    double GetStopTs(IEntity player);
}
