using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Construction.Workbenches;

public sealed class FuelWorkbenchDescription(string id, DataNode node) : WorkbenchDescription(id, node)
{
    [DslField(type: "inventories")]
    public string FuelInventory { get; } = node.GetString("fuel_inventory");

    /// <summary>Seconds of burn time per unit, by item. The one that is easiest to replace comes first, for guidance.</summary>
    [DslField(type: "inventory_stacks")]
    public OrderedDictionary<string, int> Fuel { get; } = node.GetIntDictionary("fuel");
}

/// <summary>A workbench that works only while fuel burns. A lit unit burns down even when there is nothing to craft.</summary>
public class FuelWorkbench : Workbench
{
    readonly FuelWorkbenchDescription description;

    public FuelWorkbench(EntityContext context, FuelWorkbenchDescription description, DataNode saved)
        : base(context, description, saved)
    {
        this.description = description;
        Fuel = Saved.Double("fuel").Of(() => Fuel);
        FuelMax = Saved.Double("fuel_max", Fuel).Of(() => FuelMax);
        FuelInventories = LoadInventories("fuel_inventories");
    }

    public IInventories FuelInventories { get; }

    /// <summary>Seconds left on the burning unit.</summary>
    public double Fuel { get; private set; }

    /// <summary>The full burn time of the burning unit.</summary>
    public double FuelMax { get; private set; }

    /// <summary>Whether fuel is burning or in store.</summary>
    public bool HasFuel => Fuel > 0 || FindFuelStack() is not null;

    public override bool IsEmpty() => base.IsEmpty() && FuelInventories.IsEmpty;

    public override void Init()
    {
        base.Init();
        FuelInventories.AddPart(description.FuelInventory);
    }

    public IInventoryStack? FindFuelStack()
    {
        for (var i = 0; i < FuelInventories.Cells.Count; i++)
            if (FuelInventories.Cells[i].Stack is { } stack && description.Fuel.ContainsKey(stack.Id))
                return stack;
        return null;
    }

    /// <summary>Returns the burn time of all stored fuel.</summary>
    public double GetFuelTs() => FuelInventories.Cells.Sum(cell => BurnTime(cell.Stack));

    /// <summary>Returns the game time at which the burning unit and the first fuel stack will be used up.</summary>
    public double GetFuelMaxTs() => Context.TsNow.Now + Fuel + BurnTime(FindFuelStack());

    public override double GetStopTs(IEntity player) =>
        Working ? Math.Min(base.GetStopTs(player), LastUpdateTs + Fuel + GetFuelTs()) : -1;

    public override StopWorkbenchState GetStatusStop(IEntity player)
    {
        if (!Working)
            return StopWorkbenchState.Stopped;
        var fuelCrafts = Math.Floor((GetFuelTs() + Fuel) / GetPeriod(player));
        return GetRecipeCount() < Math.Min(fuelCrafts, CountFree()) ? StopWorkbenchState.StackEmpty
            : CountFree() < fuelCrafts ? StopWorkbenchState.ItemsFull
            : StopWorkbenchState.FuelEmpty;
    }

    protected override void InnerUpdate(IEntity player, double elapsed)
    {
        while (elapsed > 0 && CheckRecipe())
        {
            if (Fuel <= 0 && !TryRefuel())
            {
                StopWork();
                return;
            }
            var step = Math.Min(elapsed, Fuel);
            Fuel -= step;
            elapsed -= step;
            OnWorked(step);
            MoveProgress(player, step);
        }
        if (CheckRecipe())
            return;
        Fuel = Math.Max(Fuel - elapsed, 0);
        Clear();
    }

    /// <summary>Called for every stretch of time in which fuel burned for a recipe.</summary>
    protected virtual void OnWorked(double seconds) { }

    protected override bool CheckStartWork() => base.CheckStartWork() && HasFuel;

    double BurnTime(IInventoryStack? stack) =>
        stack is null ? 0 : (double)description.Fuel.GetValueOrDefault(stack.Id) * stack.GetAmount();

    bool TryRefuel()
    {
        if (FindFuelStack() is not { } stack)
            return false;
        FuelInventories.RemoveStackAmount(stack.Id, 1);
        FuelMax = Fuel = Math.Max(description.Fuel[stack.Id], 0);
        CallInventoriesChanged();
        return true;
    }
}

/// <summary>Burns fuel for an effect such as the light of a ward, and so only during play. Adds up how long it has worked.</summary>
public sealed class TotemWorkbench : FuelWorkbench
{
    public TotemWorkbench(EntityContext context, FuelWorkbenchDescription description, DataNode saved)
        : base(context, description, saved) => WorkingTime = Saved.Double("working_time").Of(() => WorkingTime);

    /// <summary>Total seconds for which it has burned.</summary>
    public double WorkingTime { get; private set; }

    protected override ITsNow Clock => Context.TsNow.PlayClock;

    public override double GetStopTs(IEntity player) => Working ? Context.TsNow.ToGameTime(base.GetStopTs(player)) : -1;

    protected override void OnWorked(double seconds) => WorkingTime += seconds;
}
