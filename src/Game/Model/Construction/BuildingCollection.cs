using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Construction;

/// <summary>A goal that the player reaches by handing in items.</summary>
public sealed class BuildingCollectionDescription(string id, DataNode node) : Description(id)
{
    [DslEntityScope(EntityScope.Player)]
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");

    /// <summary>The required amount of each item.</summary>
    [DslField(type: "inventory_stacks")]
    public OrderedDictionary<string, int> Collections { get; } = node.GetIntDictionary("collections");

    public IReward Reward { get; } = node.GetDescription<IReward>("reward");
}

public delegate void BuildingCollectionHandler(BuildingCollection collection);

public delegate void BuildingCollectionChangeHandler(
    BuildingCollection collection,
    string stackId,
    int oldAmount,
    int newAmount
);

/// <summary>The items handed in towards a goal. It is built once all are there, and can then be completed once.</summary>
public sealed class BuildingCollection(BuildingCollectionDescription description, SavedFields saved) : IModel
{
    readonly SavedField<bool> isCompleted = saved.Bool("completed");
    readonly OrderedDictionary<string, int> amounts = saved
        .IntMap("collections")
        .Corrected(loaded =>
            new(description.Collections.Keys.Select(id => KeyValuePair.Create(id, loaded.GetValueOrDefault(id))))
        )
        .Value;

    /// <summary>Raised when <see cref="Add"/> supplies the last missing item.</summary>
    public event BuildingCollectionHandler? Built;

    public event BuildingCollectionHandler? Completed;

    public event BuildingCollectionHandler? Changed;

    public event BuildingCollectionChangeHandler? CollectionItemChanged;

    public BuildingCollectionDescription Description => description;

    public IReadOnlyDictionary<string, int> Amounts => amounts;

    public bool IsBuilt => description.Collections.All(goal => amounts[goal.Key] >= goal.Value);

    public bool IsCompleted => isCompleted.Value;

    /// <summary>Items beyond the goal, in saves from before the goal was lowered.</summary>
    public IEnumerable<KeyValuePair<string, int>> Surplus =>
        description
            .Collections.Select(goal => KeyValuePair.Create(goal.Key, amounts[goal.Key] - goal.Value))
            .Where(static item => item.Value > 0);

    /// <summary>Counts items towards the goal and returns the amount that was not needed.</summary>
    public int Add(string stackId, int amount)
    {
        if (!amounts.TryGetValue(stackId, out var old))
            return amount;
        var taken = Math.Min(amount, description.Collections[stackId] - old);
        if (taken <= 0)
            return amount;
        amounts[stackId] = old + taken;
        CollectionItemChanged?.Invoke(this, stackId, old, old + taken);
        CallChanged();
        if (IsBuilt)
        {
            Built?.Invoke(this);
            CallChanged();
        }
        return amount - taken;
    }

    /// <summary>Presets a count, capped at the goal. Raises only <see cref="Changed"/>.</summary>
    public void Set(string stackId, int amount)
    {
        if (!description.Collections.TryGetValue(stackId, out var goal))
            return;
        amounts[stackId] = Math.Min(amount, goal);
        CallChanged();
    }

    /// <summary>Checks that the goal names the item, even if no more of it is needed.</summary>
    public bool CheckCollect(IInventoryStack? stack) => stack is not null && amounts.ContainsKey(stack.Id);

    /// <summary>Hands in as much of a stack as the goal needs.</summary>
    public void Collect(IInventories inventories, IInventoryStack stack) =>
        Collect(inventories, [stack], stack.GetAmount());

    /// <summary>Offers up to a number of items, taken from the stacks in order.</summary>
    public void Collect(IInventories inventories, IEnumerable<IInventoryStack> stacks, int count)
    {
        foreach (var stack in stacks)
        {
            if (count <= 0)
                break;
            var held = stack.GetAmount();
            var offered = Math.Min(held, count);
            var taken = offered - Add(stack.Id, offered);
            if (taken == held)
                inventories.RemoveStack(stack);
            else
                stack.ChangeAmount(-taken);
            count -= offered;
        }
        CallChanged();
    }

    public bool CheckComplete(IEntity player) => !IsCompleted && IsBuilt && description.Requirement.Check(player);

    /// <summary>Completes the collection without checking.</summary>
    public void Complete(IEntity player, IArguments arguments)
    {
        isCompleted.Value = true;
        description.Reward.AwardIsolated(player, arguments);
        Completed?.Invoke(this);
        CallChanged();
    }

    public void Serialize(ISerializeWriter writer) => saved.Write(writer);

    void CallChanged()
    {
        Changed?.Invoke(this);
        SavedFields.MarkChanged();
    }
}
