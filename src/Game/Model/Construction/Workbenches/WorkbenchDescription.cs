using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Construction.Workbenches;

public class WorkbenchDescription(string id, DataNode node) : TypedDescription(id, node)
{
    [DslField(type: "inventories")]
    public string InputInventory { get; } = node.GetString("input_inventory");

    [DslField(type: "inventories")]
    public string OutputInventory { get; } = node.GetString("output_inventory");

    [DslField("reduce_timer", "workbench_reduce_timers")]
    public string ReduceTimerId { get; } = node.GetString("reduce_timer");

    /// <summary>Seconds per craft, by recipe id. The first recipe that the input can pay for is chosen.</summary>
    [DslField(type: "workbench_recipes"), DslEntityScope(EntityScope.Player)]
    public OrderedDictionary<string, IAmount> Recipes { get; } =
        node.GetNode("recipes").ToMap(static (recipes, id) => recipes.GetAmount(id));

    [DslEntityScope(EntityScope.Player)]
    public IAmount RecipesTimeModifier { get; } = node.GetAmount("recipes_time_modifier");

    /// <summary>The price of finishing a craft at once. It receives the remaining "seconds" as an argument.</summary>
    [DslField("skip_price", "prices"), DslEntityScope(EntityScope.Player)]
    public string SkipPriceId { get; } = node.GetString("skip_price");
}

/// <summary>The time that one rewarded ad takes off a workbench timer.</summary>
public sealed class WorkbenchReduceTimerDescription(string id, DataNode node) : TypedDescription(id, node)
{
    [DslField("seconds")]
    public double ReduceSeconds { get; } = node.GetDouble("seconds");
}

/// <summary>Display data of the workbench with the same id.</summary>
public sealed class WorkbenchView(string id, DataNode node) : Description(id)
{
    /// <summary>True for the dialog's small panel, false for the large one.</summary>
    public bool IsSimple { get; } = node.GetBool("is_simple", true);

    /// <summary>The item whose name and icon head the dialog.</summary>
    [DslField(type: "inventory_stack_view")]
    public string FurnitureId { get; } = node.GetString("furniture_id", id);
}

sealed class WorkbenchTypes : TypeTable<IWorkbench, WorkbenchDescription>
{
    public WorkbenchTypes()
    {
        Add<RegularWorkbench, WorkbenchDescription>("regular");
        Add<FuelWorkbench, FuelWorkbenchDescription>("fuel");
        Add<PetWorkbench, PetWorkbenchDescription>("pet");
    }
}

sealed class WorkbenchRecipeTypes : TypeTable<WorkbenchRecipeDescription>
{
    public WorkbenchRecipeTypes() => Add<WorkbenchRecipeDescription>("regular");
}

sealed class WorkbenchReduceTimerTypes : TypeTable<WorkbenchReduceTimerDescription>
{
    public WorkbenchReduceTimerTypes() => Add<WorkbenchReduceTimerDescription>("fixed_seconds");
}
