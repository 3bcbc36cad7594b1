using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Construction.Workbenches;

public readonly record struct InventoryStackAmountPair(string StackId, int Amount)
{
    /// <summary>Reads [stack id, amount]; missing elements are empty and 0.</summary>
    public static InventoryStackAmountPair Read(List<object?> pair) => new(pair.GetString(0), pair.GetInt(1));
}

/// <summary>One craft of a workbench: what it takes from the input and puts into the output.</summary>
public sealed class WorkbenchRecipeDescription(string id, DataNode node) : TypedDescription(id, node)
{
    [DslField(type: "inventory_stacks")]
    public List<InventoryStackAmountPair> Price { get; } =
        (node.GetObjectList("price") ?? []).ConvertAll(pair => InventoryStackAmountPair.Read((List<object?>)pair!));

    /// <summary>The product; its stack id is empty if there is none.</summary>
    [DslField(type: "inventory_stacks")]
    public InventoryStackAmountPair RewardStack { get; } =
        InventoryStackAmountPair.Read(node.GetObjectList("reward_stack") ?? []);

    /// <summary>Awarded to the workbench on every craft.</summary>
    [DslEntityScope(EntityScope.External), DslGivesArgument("player")]
    readonly IReward reward = node.TryGetDescription<IReward>("reward");

    // Cached because the room in the output is checked on every update.
    IInventoryStack? sample;

    /// <summary>Checks that every ingredient is present in some cell, in any amount.</summary>
    public bool CheckPrice(IReadOnlyList<IInventoryCell> cells) =>
        Price.TrueForAll(ingredient => cells.Any(cell => cell.Stack?.Id == ingredient.StackId));

    /// <summary>Checks that the inventories have room for one product.</summary>
    public bool CheckAward(IInventories inventories) => RewardStack.StackId == "" || CountFree(inventories) > 0;

    /// <summary>Returns the number of crafts whose products fit; 1 if the recipe has no product.</summary>
    public int CountFree(IInventories inventories) =>
        (sample ??= GetRecipeRewardStack()) is not { } product ? 1
        : RewardStack.Amount > 0 ? inventories.StackAmountFreeSpace(product) / RewardStack.Amount
        : 0;

    /// <summary>Creates the product of one craft, or returns null if there is none.</summary>
    public IInventoryStack? GetRecipeRewardStack() =>
        RewardStack.StackId == ""
            ? null
            : References.Instance.InventoryStacks[RewardStack.StackId].CreateStack(RewardStack.Amount);

    /// <summary>Crafts once without checking the price or the room.</summary>
    public void Make(IEntity player, IWorkbench workbench)
    {
        foreach (var (stackId, amount) in Price)
            workbench.InputInventories.RemoveStackAmount(stackId, amount);
        reward.Award(workbench, new Arguments { ["player"] = player });
        GameEventBus.Instance?.Publish(new CraftEvent(Id));
        if (RewardStack.StackId != "")
            workbench.OutputInventories.Give(RewardStack.StackId, RewardStack.Amount);
    }
}
