using Emberhold.Framework.Data;

namespace Emberhold.Game.Checks;

/// <summary>Checks that every item can be obtained.</summary>
static class ItemCheck
{
    /// <summary>
    /// Computes the obtainable items as a fixed point: a record's products count once everything that the record
    /// consumes is obtainable. Items that can only be made from each other are therefore reported.
    /// </summary>
    public static IEnumerable<string> Run(DataNode document)
    {
        var sources = (
            from family in document.Keys
            where document[family] is DataNode
            from record in document.GetNode(family)
            select ReadSource(family, record.Key, record.Value)
        ).ToList();
        var obtainable = new HashSet<string>();
        while (sources.FindIndex(source => obtainable.IsSupersetOf(source.Needs)) is >= 0 and var index)
        {
            obtainable.UnionWith(sources[index].Gives);
            sources.RemoveAt(index);
        }
        return document
            .TryGetNode("inventory_stacks")
            .Keys.Except(obtainable)
            .Select(id => $"inventory_stacks/{id}: the item cannot be obtained")
            .Concat(FindEmptySources(document));
    }

    /// <summary>Finds the "item_sources" that name nothing but places, although no resource there yields the item.</summary>
    static IEnumerable<string> FindEmptySources(DataNode document)
    {
        var gathered = Descendants(document.TryGetNode("resource_objects")).SelectMany(Products).ToHashSet();
        return from source in document.TryGetNode("item_sources")
            where source.Value is DataNode { Count: 1 } && !gathered.Contains(source.Key)
            select $"item_sources/{source.Key}: no resource yields it";
    }

    static (List<string> Needs, List<string> Gives) ReadSource(string family, string id, object? record)
    {
        var nodes = Descendants(record).ToList();
        List<string> needs = [.. nodes.SelectMany(Ingredients)];
        List<string> gives = [.. nodes.SelectMany(Products)];
        switch (family, record)
        {
            case ("inventory_stacks", _):
                needs.Add(id);
                break;
            case ("hunters_box", DataNode box):
                gives.AddRange(
                    box.GetNodeList("rewards")
                        .SelectMany(tier => tier.GetNodeList("pools"))
                        .SelectMany(pool => pool.Keys)
                );
                break;
            case ("mechanic_recipes", DataNode recipe):
                needs.AddRange(recipe.TryGetNode("price").Keys);
                gives.Add(id);
                break;
            case ("builder_furnitures", DataNode furniture):
                // An upgraded chest is picked up as the item of its new kind.
                gives.Add(furniture.GetString("replace_furniture_id"));
                gives.Add(furniture.TryGetNode("next_grade").GetString("next_furniture_description_id"));
                break;
        }
        return (needs, gives);
    }

    static IEnumerable<string> Ingredients(DataNode node) =>
        node.GetValue("type") switch
        {
            "inventory_stacks" => node.TryGetNode("stacks").Keys,
            "trader_recipe_price" => node.GetNodeList("stacks").Select(stack => stack.GetString("stack_id")),
            _ => PairIds(node.GetValue("price")),
        };

    /// <summary>The items that one node hands out. Extend this when a new kind of data gives items.</summary>
    static IEnumerable<string> Products(DataNode node)
    {
        var type = node.GetValue("type") as string ?? "";
        object?[] ids =
        [
            // Rewards that give a stack, and pet boxes.
            type.Contains("stack_") && !type.EndsWith("_cell", StringComparison.Ordinal)
                ? null
                : node.GetValue("stack"),
            // Saved and pre-placed stacks.
            node.GetValue("stack") is DataNode
                ? node.GetValue("stack_id")
                : null,
            type == "trader_recipe_reward" ? node.TryGetNode("price").GetValue("stack_id") : null,
            // The product of using an item; an "item" cell only accepts one.
            type != "item"
                ? node.GetValue("item")
                : null,
            (node.GetValue("reward_stack") as List<object?>)?.FirstOrDefault(),
            node.GetValue("child_stack"),
            node.GetValue("pet_stack"),
            node.GetValue("pet_id"),
            .. PairIds(node.GetValue("inventory_items")),
            .. PairIds(node.GetValue("equip_items")),
        ];
        return ids.OfType<string>();
    }

    /// <summary>Returns the ids of a list of [id, amount] pairs.</summary>
    static IEnumerable<string> PairIds(object? pairs) =>
        (pairs as List<object?> ?? []).OfType<List<object?>>().Select(pair => pair.FirstOrDefault()).OfType<string>();

    static IEnumerable<DataNode> Descendants(object? data) =>
        data switch
        {
            DataNode node => node.Values.SelectMany(Descendants).Prepend(node),
            List<object?> list => list.SelectMany(Descendants),
            _ => [],
        };
}
