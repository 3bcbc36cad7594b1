using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Items.Traders;

/// <summary>A quantity of an item. An order of the type "durability" also requires a minimum durability.</summary>
public sealed record InventoryItemOrder(string Type, string ItemId, int Amount, float Durability) : IInventoryItemOrder
{
    public const string DurabilityType = "durability";

    public InventoryItemOrder(DataNode saved)
        : this(
            saved.GetString("type"),
            saved.GetString("stack_id"),
            saved.GetInt("amount"),
            saved.GetFloat("durability")
        ) { }

    public bool CheckStackQuality(IInventoryStack stack) =>
        stack.Id == ItemId
        && (Type != DurabilityType || Durability <= ((stack as IDurabilityInventoryStack)?.Durability ?? 0));

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("type", Type);
        writer.WriteKeyValue("stack_id", ItemId);
        writer.WriteKeyValue("amount", Amount);
        if (Type == DurabilityType)
            writer.WriteKeyValue("durability", Durability);
        writer.WriteDictionaryEnd();
    }
}

/// <summary>Generates an order by evaluating its amount once.</summary>
public sealed class DynamicPrice(DataNode node)
{
    public string Type { get; } = node.GetString("type");

    [DslField(type: "inventory_stacks")]
    readonly string stackId = node.GetString("stack_id");

    readonly IAmount amount = node.GetAmount("amount");
    readonly float durability = node.GetFloat("durability");

    public InventoryItemOrder GenerateItem(IEntity entity, IArguments arguments) =>
        new(
            Type == InventoryItemOrder.DurabilityType ? Type : "limited",
            stackId,
            amount.Generate(entity, arguments).ToInt(),
            durability
        );
}

sealed class InventoryItemOrderTypes : TypeTable<InventoryItemOrder>
{
    public InventoryItemOrderTypes() => Add<InventoryItemOrder>("limited", "crossbow_arrow", "durability");
}

sealed class DynamicPriceTypes : TypeTable<DynamicPrice>
{
    public DynamicPriceTypes() => Add<DynamicPrice>("limited", "crossbow_arrow", "durability");
}
