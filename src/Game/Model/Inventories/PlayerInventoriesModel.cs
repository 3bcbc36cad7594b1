using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;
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

    readonly KeptEntries unknown;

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
        unknown = new KeptEntries(saved, sets.ContainsKey);
    }

    /// <summary>The set, which has to be there.</summary>
    public IInventories Get(string setId) => sets[setId];

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        foreach (var (id, inventories) in sets)
            writer.WriteKeyValue(id, inventories);
        unknown.WriteAll(writer);
        writer.WriteDictionaryEnd();
    }
}
