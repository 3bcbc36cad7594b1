using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.ModelViews.Buttons;

/// <summary>Applies while a quick slot is empty. Base class of the other quick slot states.</summary>
public class QuickEmptyButtonModelState(string id, DataNode node) : ButtonModelState(id, node)
{
    /// <summary>Tag of the equipment cell.</summary>
    [DslField("slot")]
    public string SlotId { get; } = node.GetString("slot");

    /// <summary>Null if the character has no such slot.</summary>
    public IInventoryCell? GetCell(CharacterModel character) => character.TaggedEquip.GetValueOrDefault(SlotId);

    public override bool Check(BattleContext context, CharacterModel character) => GetCell(character)?.Stack is null;
}

/// <summary>Applies while the slot holds an item that is not thrown.</summary>
public class QuickDefaultButtonModelState(string id, DataNode node) : QuickEmptyButtonModelState(id, node)
{
    public override bool Check(BattleContext context, CharacterModel character) =>
        GetCell(character)?.Stack?.GetDescription() is { ThrowDataDescription: null };
}

public sealed class CrossbowDefaultButtonModelState(string id, DataNode node) : QuickDefaultButtonModelState(id, node)
{
    public override ILocationObject? GetTarget(CharacterModel character) => character.EnemyTarget.Item;
}

/// <summary>Applies while the slot holds a throwable item.</summary>
public sealed class QuickUseDpadButtonModelState(string id, DataNode node) : QuickEmptyButtonModelState(id, node)
{
    public override bool Check(BattleContext context, CharacterModel character) =>
        GetCell(character)?.Stack?.GetDescription() is { ThrowDataDescription: not null };

    public override ILocationObject? GetTarget(CharacterModel character) => character.EnemyTarget.Item;
}
