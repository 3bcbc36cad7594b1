using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Inventories;

/// <summary>Some amount of an item that somebody wants.</summary>
public interface IInventoryItemOrder : ISerializableObject
{
    int Amount { get; }

    string ItemId { get; }

    /// <summary>Whether the stack may count.</summary>
    bool CheckStackQuality(IInventoryStack stack);
}
