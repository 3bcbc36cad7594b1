using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Items.Storage;

public sealed class Inventory : IInventory
{
    readonly List<IInventoryCell> cells = [];

    // Saved cells that the description no longer defines; preserved with their contents in case they return.
    readonly DataNode unknown = [];

    /// <param name="saved">Null for a new part.</param>
    public Inventory(IEntity? entity, int index, InventoryDescription description, DataNode? saved = null)
    {
        Entity = entity;
        Index = index;
        Description = description;
        var savedCells = (saved ?? EmptyRaw.Default).TryGetNode("cells");
        foreach (var (id, cellDescription) in description.Cells)
        {
            var cell = FactoryManager.Factory.Build<IInventoryCell>(
                cellDescription.Type,
                this,
                cellDescription,
                savedCells.TryGetNode(id)
            );
            cell.Changed += OnCellChanged;
            cells.Add(cell);
        }
        foreach (var (id, cell) in savedCells)
            if (!description.Cells.ContainsKey(id))
            {
                AnalyticsService.TrackClientError($"Inventory '{Id}' has no cell '{id}' any more.");
                unknown[id] = cell;
            }
    }

    public event InventoryHandler? Changed;

    public string Id => Description.Id;

    /// <summary>The owner; null for containers such as chests.</summary>
    public IEntity? Entity { get; }

    public InventoryDescription Description { get; }

    public int Index { get; }

    public IReadOnlyList<IInventoryCell> Cells => cells;

    public bool IsEmpty => cells.TrueForAll(cell => cell.IsEmpty);

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("id", Id);
        writer.WriteKey("inventory").WriteDictionaryStart();
        writer.WriteKey("cells").WriteDictionaryStart();
        foreach (var cell in cells)
            if (cell.IsSerializable)
                writer.WriteKeyValue(cell.Id, cell);
        foreach (var (id, cell) in unknown)
            writer.WriteKey(id).WriteAny(cell);
        writer.WriteDictionaryEnd();
        writer.WriteDictionaryEnd();
        writer.WriteDictionaryEnd();
    }

    void OnCellChanged(IInventoryCell cell) => Changed?.Invoke(this);
}
