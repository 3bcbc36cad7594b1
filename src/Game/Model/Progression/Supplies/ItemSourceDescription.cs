using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Gathering;

namespace Emberhold.Game.Model.Progression.Supplies;

/// <summary>Source of an item that no recipe makes; guidance leads there.</summary>
public sealed class ItemSourceDescription(string id, DataNode node) : Description(id)
{
    [DslField("resources", "resource_objects")]
    readonly List<string> resources = node.GetStringList("resources");

    /// <summary>
    /// Resources to gather, the largest first, for which guidance has the player make the tool. Unless the data lists them, they
    /// are those that yield the item, as their main product if there are any such.
    /// </summary>
    public List<ResourceObjectDescription> Gatherable =>
        field ??=
            resources.Count > 0
                ? resources.ConvertAll(static id => References.Instance.ResourceObjects[id])
                : FindResources();

    /// <summary>Animals to hunt for it. Other animals that carry it count only as corpses.</summary>
    [DslField(type: "avatars")]
    public List<string> Animals { get; } = node.GetStringList("animals");

    [DslField(type: "loot_objects")]
    public List<string> LootObjects { get; } = node.GetStringList("loot_objects");

    /// <summary>Furniture of raided camps that holds it.</summary>
    [DslField(type: "builder_furnitures")]
    public List<string> Furniture { get; } = node.GetStringList("furniture");

    /// <summary>Tools needed to break into the camp that holds the item, with the durability that its walls take from each.</summary>
    [DslField(type: "inventory_stacks")]
    public OrderedDictionary<string, int> BreakInTools { get; } = node.TryGetIntDictionary("break_in_tools");

    /// <summary>Locations to search if the current one has none, best first.</summary>
    [DslField(type: "locations")]
    public List<string> Places { get; } = node.GetStringList("places");

    /// <summary>False for targets of a search that are not items, such as animals to hunt.</summary>
    public bool IsItem => References.Instance.InventoryStacks.ContainsKey(Id);

    /// <summary>Whether the item comes from one container or camp, and does not grow.</summary>
    public bool IsSingleFind => LootObjects.Count > 0 && Gatherable.Count == 0 || BreakInTools.Count > 0;

    /// <summary>Returns the objects that yield the item now. Rank 0 are bodies, 1 resources and containers, 2 animals to hunt.</summary>
    public IEnumerable<(object Source, Vector3 Position, int Rank)> FindIn(
        LocationModel location,
        CharacterModel gatherer
    )
    {
        foreach (var npc in location.Characters)
            if (npc.IsDead && npc.Inventories.StackAmount(Id) > 0)
                yield return (npc, npc.Position, 0);
            else if (!npc.IsDead && Animals.Contains(npc.AvatarDescription.Id))
                yield return (npc, npc.Position, 2);
        foreach (var kind in Gatherable)
            if (kind.ToolFinder.CheckTool(gatherer))
                foreach (var resource in location.ResourceObjects[kind.Id])
                    if (resource.CanUse)
                        yield return (resource, resource.Position, 1);
        foreach (var kind in LootObjects)
        foreach (var loot in location.LootObjects[kind])
            if (!loot.UnlockModel.IsUnlocked || loot.Inventories.StackAmount(Id) > 0)
                yield return (loot, loot.Position, 1);
        foreach (var kind in Furniture)
        foreach (var piece in location.Builder.Furnitures.OfKind(kind))
            if (piece is not ContainerFurnitureBuilding chest || chest.Inventories.StackAmount(Id) > 0)
                yield return (piece, location.GetWorldPosition(piece), 1);
    }

    /// <summary>Whether the bag can take the item and what its resource gives first: a birch gives wood and then bark.</summary>
    public bool FitsInto(IInventories bag)
    {
        return Gatherable.Count == 0
            ? bag.HasRoom(Id)
            : Gatherable.Exists(kind =>
                kind.Products.TakeWhile(id => id != Id).Append(Id).Count(id => !bag.CheckMerge(CreateStack(id)))
                <= bag.FreeCellsCount(CreateStack(Id))
            );

        static IInventoryStack CreateStack(string id) => References.Instance.InventoryStacks[id].CreateStack();
    }

    List<ResourceObjectDescription> FindResources()
    {
        var all = References.Instance.ResourceObjects.Values.Where(kind => kind.Products.Contains(Id)).ToList();
        var main = all.FindAll(kind => kind.Products.First() == Id);
        return [.. (main.Count > 0 ? main : all).OrderByDescending(static kind => kind.Health)];
    }
}
