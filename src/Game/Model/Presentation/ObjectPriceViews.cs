using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Presentation;

/// <summary>The texts and item price of a repair confirmation.</summary>
public sealed class ObjectPriceViews(string id, DataNode node) : Description(id)
{
    [DslField(type: "terms")]
    public string Caption { get; } = node.GetString("caption", "ui_bunker_objects_repair_dialog_title");

    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description", "ui_bunker_objects_repair_dialog_description");

    [DslField(type: "terms")]
    public string Confirm { get; } = node.GetString("confirm", "ui_bunker_objects_repair_dialog_repair_button");

    public List<ObjectPriceView> StacksPrice { get; } =
        node.ContainsKey("stacks_price")
            ? node.GetNodeList("stacks_price").ConvertAll(entry => new ObjectPriceView(entry))
            : [];
}

public sealed class ObjectPriceView(DataNode node)
{
    [DslField(type: "inventory_stacks")]
    public string StackId { get; } = node.GetString("stack_id");

    public int Amount { get; } = node.GetInt("amount");
}
