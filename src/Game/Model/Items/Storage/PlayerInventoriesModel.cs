using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Items.Storage;

public sealed class PlayerInventoryDescription(string id, DataNode node) : Description(id)
{
    /// <summary>The id of the initial part.</summary>
    [DslField(type: "inventories")]
    public string Inventory { get; } = node.GetString("inventory");
}

/// <summary>Inventories owned by the player rather than the character, such as the pet slots.</summary>
public sealed class PlayerInventoriesModel : IModel
{
    readonly OrderedDictionary<string, IInventories> sets = [];

    readonly PreservedEntries unknown;

    public PlayerInventoriesModel(IEntity player, DataNode saved)
    {
        foreach (var (id, description) in player.Context.References.PlayerInventoryDescriptions)
        {
            var inventories = new Inventories(player, saved.TryGetNode(id));
            if (inventories.InventoryParts.Count == 0)
                inventories.AddInventory(
                    new Inventory(player, 0, player.Context.References.Inventories[description.Inventory])
                );
            inventories.InventoryChanged += static _ => SavedFields.MarkChanged();
            sets.Add(id, inventories);
        }
        unknown = new PreservedEntries(saved, sets.ContainsKey);
    }

    /// <summary>Returns the inventories with the id; throws if unknown.</summary>
    public IInventories Get(string setId) => sets[setId];

    public void Serialize(ISerializeWriter writer) => unknown.Write(writer, sets);
}
