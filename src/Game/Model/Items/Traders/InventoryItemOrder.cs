using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Items.Traders;

/// <summary>A quantity of an item with a minimum durability.</summary>
/// <param name="Durability">0 for countable items.</param>
public sealed record InventoryItemOrder(string ItemId, int Amount, float Durability) : IInventoryItemOrder
{
    public InventoryItemOrder(DataNode saved)
        : this(saved.GetString("stack_id"), saved.GetInt("amount"), saved.GetFloat("durability")) { }

    public bool CheckStackQuality(IInventoryStack stack) =>
        stack.Id == ItemId && Durability <= ((stack as IDurabilityInventoryStack)?.Durability ?? 0);

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("type", Durability > 0 ? "durability" : "limited");
        writer.WriteKeyValue("stack_id", ItemId);
        writer.WriteKeyValue("amount", Amount);
        if (Durability > 0)
            writer.WriteKeyValue("durability", Durability);
        writer.WriteDictionaryEnd();
    }
}

/// <summary>Generates an order by evaluating its amount once.</summary>
public sealed class DynamicPrice(DataNode node)
{
    [DslAllowedValues("limited", "crossbow_arrow", "durability")]
    public string Type { get; } = node.GetString("type");

    [DslField(type: "inventory_stacks")]
    readonly string stackId = node.GetString("stack_id");

    readonly IAmount amount = node.GetAmount("amount");

    readonly float durability = node.GetFloat("durability");

    public InventoryItemOrder GenerateItem(IEntity entity, IArguments arguments) =>
        new(stackId, amount.Generate(entity, arguments).ToInt(), durability);
}
