using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Items.Storage;

/// <summary>A requested quantity of an item.</summary>
public interface IInventoryItemOrder : ISerializableObject
{
    int Amount { get; }

    string ItemId { get; }

    /// <summary>Checks whether the stack counts towards the order.</summary>
    bool CheckStackQuality(IInventoryStack stack);
}
