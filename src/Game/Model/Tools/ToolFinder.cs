using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Characters;
using Emberhold.Game.Model.Inventories;
using Emberhold.Game.Model.Items;

namespace Emberhold.Game.Model.Tools;

/// <summary>Knows what a piece of work needs.</summary>
public interface IToolFinder
{
    /// <summary>The tool with which the character can do it, if it has one.</summary>
    ITool? GetTool(CharacterModel character);

    bool CheckTool(CharacterModel character) => GetTool(character) is not null;

    /// <summary>Something that would do, for telling whoever has nothing.</summary>
    string? GetFirstAcceptableToolId(CharacterModel character);
}

/// <summary>Anybody can do it with bare hands.</summary>
public sealed class DefaultToolFinder : IToolFinder
{
    public DefaultToolFinder(DataNode _) { }

    public ITool GetTool(CharacterModel character) => new DefaultTool(character.DefaultToolDescription);

    public string GetFirstAcceptableToolId(CharacterModel character) => character.DefaultToolDescription.Id;
}

/// <summary>It takes an item with the tag that is not worn out. The bag comes before what is worn.</summary>
public sealed class TagToolFinder(DataNode node) : IToolFinder
{
    [DslField(type: "item_tags")]
    readonly string tag = node.GetString("tag");

    public ITool? GetTool(CharacterModel character) =>
        character.FindTool(tag) is { } stack
            ? new TagDurabilityTool(
                References.Instance.Items.Get<GatheringItemDescription>(stack.Id).ToolDescription,
                stack
            )
            : null;

    public string? GetFirstAcceptableToolId(CharacterModel character) =>
        References.Instance.InventoryStacks.Values.FirstOrDefault(item => item.Tags.Contains(tag))?.Id;
}

sealed class ToolFinderTypes : TypeTable<IToolFinder>
{
    public ToolFinderTypes()
    {
        Add<DefaultToolFinder>("default");
        Add<TagToolFinder>("tag");
    }
}
