using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items;

/// <summary>The context for checking or using an item.</summary>
/// <param name="location">Null outside a location.</param>
/// <param name="inventories">The container that holds the stack.</param>
/// <param name="stack">The live stack, not a copy.</param>
public sealed class ItemUse(
    IEntity player,
    IEntity? location,
    CharacterModel character,
    IInventories inventories,
    IInventoryStack stack
)
{
    public IEntity Player => player;

    public IEntity? Location => location;

    public CharacterModel Character => character;

    public IInventories Inventories => inventories;

    public IInventoryStack Stack => stack;

    /// <summary>Arguments for the item's rules: "player", "character" and, if present, "location".</summary>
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

/// <summary>The effect of using an item. Call <see cref="Check"/> before <see cref="Use"/>.</summary>
public interface IInventoryItemBehaviour
{
    bool Check(ItemUse use);

    void Use(ItemUse use);

    /// <summary>Whether an earlier use still works on the character and excludes another.</summary>
    bool IsAtWork(CharacterModel character) => false;

    /// <summary>The guaranteed stat changes of one use, by stat id. Negative amounts are harmful.</summary>
    IEnumerable<(string Stat, double Amount)> GetRestoredStats(Player player) => [];
}
