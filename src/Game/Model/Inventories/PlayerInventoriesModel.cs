using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Inventories;

public sealed class PlayerInventoryDescription(string id, DataNode node) : Description(id)
{
    /// <summary>The one part that it has at first.</summary>
    [DslField(type: "inventories")]
    public string Inventory { get; } = node.GetString("inventory");
}

/// <summary>Inventories that belong to the player and not to his character, such as those of his pets.</summary>
public sealed class PlayerInventoriesModel : IModel
{
    readonly OrderedDictionary<string, IInventories> sets = [];

    // Sets that the data no longer knows. It may know them again one day, so the save keeps them.
    readonly DataNode unknown = [];

    public PlayerInventoriesModel(IEntity player, DataNode saved)
    {
        foreach (var (id, description) in References.Instance.PlayerInventories)
        {
            var inventories = new Inventories(player, saved.TryGetNode(id));
            if (inventories.InventoryParts.Count == 0)
                inventories.AddInventory(
                    new Inventory(player, 0, References.Instance.Inventories[description.Inventory])
                );
            inventories.InventoryChanged += _ => CryptoManager.MarkDirtyAndBumpVersion();
            sets.Add(id, inventories);
        }
        foreach (var (id, inventories) in saved)
            if (!sets.ContainsKey(id))
                unknown[id] = inventories;
    }

    public bool IsSerializable => true;

    /// <summary>The set, which has to be there.</summary>
    public IInventories Get(string setId) => sets[setId];

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        foreach (var (id, inventories) in sets)
            writer.WriteKeyValue(id, inventories);
        foreach (var (id, inventories) in unknown)
            writer.WriteKey(id).WriteAny(inventories);
        writer.WriteDictionaryEnd();
    }
}
