using Emberhold.Game.Core;
using Emberhold.Game.Model.Characters;
using Emberhold.Game.Model.Inventories;

namespace Emberhold.Game.Model.Items;

/// <summary>Somebody uses an item, or asks whether he could.</summary>
/// <param name="location">None outside of a location.</param>
/// <param name="inventories">Where the stack lies.</param>
/// <param name="stack">The very stack that is used, and no copy.</param>
public sealed class ItemUse(
    IEntity player,
    IEntity? location,
    CharacterModel character,
    IInventories inventories,
    IInventoryStack stack
)
{
    public IEntity Player => player;

    public CharacterModel Character => character;

    public IInventories Inventories => inventories;

    public IInventoryStack Stack => stack;

    /// <summary>The stack will have been used up: set while the steps of a use are asked one after another.</summary>
    public bool ClearsCell { get; set; }

    /// <summary>What the rules of the item are told: the "player", the "character" and the "location" if there is one.</summary>
    public IArguments Arguments { get; } =
        location is null
            ? new Arguments { ["player"] = player, ["character"] = character }
            : new Arguments
            {
                ["player"] = player,
                ["character"] = character,
                ["location"] = location,
            };
}

/// <summary>What using an item does. It is asked before it is used.</summary>
public interface IInventoryItemBehaviour
{
    bool Check(ItemUse use);

    void Use(ItemUse use);
}
