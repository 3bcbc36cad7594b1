using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Tools;

/// <summary>Finds a suitable tool for an action.</summary>
public interface IToolFinder
{
    /// <summary>Returns the character's tool for the action, or null.</summary>
    ITool? GetTool(CharacterModel character);

    bool CheckTool(CharacterModel character);

    /// <summary>Returns the id of any suitable tool, for the "tool needed" hint.</summary>
    string? GetFirstAcceptableToolId(CharacterModel character);
}

/// <summary>Always returns the character's built-in tool.</summary>
public sealed class DefaultToolFinder : IToolFinder
{
    public DefaultToolFinder(DataNode _) { }

    public ITool GetTool(CharacterModel character) => new DefaultTool(character.DefaultToolDescription);

    public bool CheckTool(CharacterModel character) => true;

    public string GetFirstAcceptableToolId(CharacterModel character) => character.DefaultToolDescription.Id;
}

/// <summary>Finds an unbroken item with the tag, searching the bag before the equipment.</summary>
public sealed class TagToolFinder(DataNode node) : IToolFinder
{
    [DslField(type: "item_tags")]
    readonly string tag = node.GetString("tag");

    public ITool? GetTool(CharacterModel character) =>
        character.FindTool(tag) is { } stack
            ? new TagDurabilityTool(
                character.Context.References.Items.Get<GatheringItemDescription>(stack.Id).ToolDescription,
                stack
            )
            : null;

    public bool CheckTool(CharacterModel character) => character.FindTool(tag) is not null;

    public string? GetFirstAcceptableToolId(CharacterModel character) =>
        References
            .Instance.InventoryStacks.Values.Where(item => item.Tags.Contains(tag))
            .MinBy(static item => item.SortingOrder)
            ?.Id;
}

sealed class ToolFinderTypes : TypeTable<IToolFinder>
{
    public ToolFinderTypes()
    {
        Add<DefaultToolFinder>("default");
        Add<TagToolFinder>("tag");
    }
}
