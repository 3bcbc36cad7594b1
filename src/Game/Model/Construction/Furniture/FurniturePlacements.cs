/*
 * Describes furniture that a base layout places in advance, and fills each new piece with its
 * starting contents. The type key of a record selects a placement class through
 * FurniturePlacementTypes, and that class casts the piece to its own kind in Fill. Containers,
 * workbenches and dummies all hand their items to PlacedStack.AddTo, which builds a fresh stack
 * and adds it to the given inventories. Fill expects Init to have run, since a dummy, for one, has
 * no inventory part until then.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Construction.Furniture;

/// <summary>
/// The placement of furniture in a <see cref="BaseLayout"/>. This class places any kind empty; its subclasses add
/// the initial contents of their kind.
/// </summary>
public class BuildingFurnitureLocationDescription(DataNode node)
{
    [DslField(type: "builder_furnitures", Required = true)]
    public string Id { get; } = node.GetString("id");

    public (int X, int Y) Position { get; } = node.GetCell("position");

    public int Rotation { get; } = node.GetInt("rotation");

    /// <summary>Gives the newly placed piece its contents. Throws if it is of another kind.</summary>
    public virtual void Fill(IEntity location, IFurnitureBuilding furniture) { }
}

/// <summary>A stack in pre-placed furniture.</summary>
public sealed class PlacedStack(DataNode node)
{
    [DslField(type: "inventory_stacks")]
    readonly string stackId = node.GetString("stack_id");

    /// <summary>The stack's initial state, such as "amount" or "durability".</summary>
    [DslEntityScope(EntityScope.Location)]
    readonly OrderedDictionary<string, IAmount> stack = node.TryGetNode("stack")
        .ToMap(static (values, key) => values.GetAmount(key));

    /// <summary>Used by containers only.</summary>
    public float Probability { get; } = node.GetFloat("probability", 1);

    /// <summary>Does nothing without a stack id. A stack that does not fit is dropped.</summary>
    public void AddTo(IInventories inventories, IEntity location)
    {
        if (stackId == "")
            return;
        // The state is built anew on each call, with amounts generated for this location, so
        // pieces filled from the same record do not share a state node.
        var state = new DataNode();
        foreach (var (key, amount) in stack)
            state[key] = amount.Generate(location);
        inventories.Add(location.Context.References.InventoryStacks[stackId].CreateStack(state));
    }
}

public sealed class ContainerBuildingFurnitureLocationDescription(DataNode node)
    : BuildingFurnitureLocationDescription(node)
{
    readonly List<PlacedStack> stacks = node.GetNodeList("stacks").ConvertAll(entry => new PlacedStack(entry));
    readonly string colorId = node.GetString("color_id");

    public override void Fill(IEntity location, IFurnitureBuilding furniture)
    {
        var container = (ContainerFurnitureBuilding)furniture;
        // Each stack gets its own roll, so the outcome of one does not affect the next. With a
        // probability of 0.25, a roll of 0.2 or exactly 0.25 adds the stack and a roll of 0.3
        // skips it.
        foreach (var stack in stacks)
            if (stack.Probability >= RandomSource.World.Value)
                stack.AddTo(container.Inventories, location);
        // Without a color id the container keeps the color it already has.
        if (colorId != "")
            container.ColorId = colorId;
    }
}

public sealed class WorkbenchBuildingFurnitureLocationDescription(DataNode node)
    : BuildingFurnitureLocationDescription(node)
{
    readonly PlacedStack inputStack = new(node.TryGetNode("input_stack"));
    readonly PlacedStack outputStack = new(node.TryGetNode("output_stack"));
    readonly PlacedStack fuelStack = new(node.TryGetNode("fuel_stack"));

    public override void Fill(IEntity location, IFurnitureBuilding furniture)
    {
        // Weapon stands pass this cast because they derive from WorkbenchFurnitureBuilding. A
        // ShredderBuilding has a workbench too but does not derive from that class, so it would
        // throw here.
        var workbench = ((WorkbenchFurnitureBuilding)furniture).Workbench;
        inputStack.AddTo(workbench.InputInventories, location);
        outputStack.AddTo(workbench.OutputInventories, location);
        // On a workbench that is not a FuelWorkbench, a fuel stack in the record is ignored.
        if (workbench is FuelWorkbench stove)
            fuelStack.AddTo(stove.FuelInventories, location);
    }
}

public sealed class CollectionBuildingFurnitureLocationDescription(DataNode node)
    : BuildingFurnitureLocationDescription(node)
{
    [DslField(type: "inventory_stacks")]
    readonly OrderedDictionary<string, int> collection = node.GetIntDictionary("collection");

    public override void Fill(IEntity location, IFurnitureBuilding furniture)
    {
        foreach (var (id, amount) in collection)
            ((CollectionFurnitureBuilding)furniture).Collection.Set(id, amount);
    }
}

public sealed class DummyBuildingFurnitureLocationDescription(DataNode node)
    : BuildingFurnitureLocationDescription(node)
{
    /// <summary>In the form of saved inventories; only the stack ids of the first part are used.</summary>
    readonly DataNode inventories = node.GetNode("inventories");
    readonly int pose = node.GetInt("pose");
    readonly int gender = node.GetInt("gender");

    public override void Fill(IEntity location, IFurnitureBuilding furniture)
    {
        var dummy = (DummyBuilding)furniture;
        // Follows the layout of saved inventories down to the cells of part "0". A cell's key
        // serves only to find its stack id: the position is not passed on, and neither is other
        // saved state such as an amount.
        var cells = inventories.GetNode("0").GetNode("inventory").GetNode("cells");
        foreach (var cell in cells.Keys)
            new PlacedStack(new DataNode { ["stack_id"] = cells.GetNode(cell).GetString("stack_id") }).AddTo(
                dummy.Inventories,
                location
            );
        // Both setters ignore a value that is already set. A new dummy has pose 1, so a record
        // with pose 1 raises no event, while one with pose 3 raises OnPoseChanged once.
        dummy.SetPose(pose);
        dummy.SetGender(gender);
    }
}

sealed class FurniturePlacementTypes : TypeTable<BuildingFurnitureLocationDescription>
{
    public FurniturePlacementTypes()
    {
        Add<BuildingFurnitureLocationDescription>("decoration", "spawn_point");
        // Keys can share a class as long as the cast in its Fill accepts their pieces. A gradable
        // container qualifies because it derives from ContainerFurnitureBuilding.
        Add<ContainerBuildingFurnitureLocationDescription>("container", "safe_container", "gradable_container");
        Add<WorkbenchBuildingFurnitureLocationDescription>("workbench", "weapon_stand");
        Add<CollectionBuildingFurnitureLocationDescription>("collection");
        Add<DummyBuildingFurnitureLocationDescription>("dummy");
    }
}
