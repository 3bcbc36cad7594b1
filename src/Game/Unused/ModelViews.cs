/*
 * Supplies data-driven UI conditions, an inventory trigger and a button state, and registers them
 * under the names that data uses. Each class reads its settings from a DataNode at construction,
 * and its override later tests them against the live player, character or inventory selection. The
 * inventory selection requirement has a partner observer, registered under the same name in a
 * separate table, which listens for selection events and calls NotifyIfChanged. The TypeTable
 * subclasses at the end hold the mapping from data name to class.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews;
using Emberhold.Game.ModelViews.Buttons;

namespace Emberhold.Game.Unused;

/// <summary>
/// Supplies the player's character as the entity to test; the rest of the behaviour comes from the
/// base class.
/// </summary>
public sealed class CharacterRequirementEnableStatusDescription(DataNode node)
    : PlayerRequirementEnableStatusDescription(node)
{
    protected override IEntity GetEntity(Player player) => player.Character;
}

/// <summary>No action blocks the UI, so this passes only with "require_state" off.</summary>
public sealed class BlockUiEnableStatusDescription(DataNode node) : EnableStatusDescription(node)
{
    [DslField("except", "location_actions")]
    public List<string> ExceptActions { get; } = node.GetStringList("except");

    public override bool Check(Player player) => !RequirementState;
}

/// <summary>Characters have no single current action, so this passes only for the empty type.</summary>
public sealed class CurrentEntityActionTypeEnableStatusDescription(DataNode node) : EnableStatusDescription(node)
{
    public string ActionType { get; } = node.GetString("action_type");

    public override bool Check(Player player) => ActionType == "";
}

/// <summary>
/// Points the base trigger at one cell, found by an inventories property name, a part index and a
/// cell index.
/// </summary>
public sealed class InventoryCellTriggerDescription(string id, DataNode node) : CellTriggerDescription(id, node)
{
    [DslAllowedValues("inventories", "equip")]
    readonly string inventories = node.GetString("inventories");
    /// <summary>
    /// Both indexes go straight into the lookups in GetCell with no range check, so the data must
    /// name a part and a cell that exist.
    /// </summary>
    readonly int inventoryPart = node.GetInt("inventory_part");
    readonly int cellIndex = node.GetInt("cell_index");

    protected override bool WatchesSwaps => false;

    /// <summary>
    /// With inventories "equip", inventory_part 0 and cell_index 2, this reads the character's
    /// "equip" property, takes part 0 and returns its cell 2. The lookup runs afresh on each call.
    /// </summary>
    protected override IInventoryCell GetCell(CharacterModel character) =>
        character.GetProperty<IInventories>(inventories).InventoryParts[inventoryPart].Cells[cellIndex];
}

/// <summary>Applies while the character is freezing, except at the listed objects.</summary>
public sealed class UseFreezingButtonModelState(string id, DataNode node) : UseDefaultButtonModelState(id, node)
{
    [DslField(type: "location_objects")]
    readonly HashSet<string> lockedActivate = node.GetHashSetList("locked_activate");

    /// <summary>
    /// The freezing state is tested first, so the target is looked up only while it is active. With
    /// no target, the ?? gives the set a non-null id to search for.
    /// </summary>
    public override bool Check(BattleContext context, CharacterModel character) =>
        character.States[StateIds.Freezing].Activated
        && !lockedActivate.Contains(GetTarget(character)?.LocationObjectId ?? "");
}

/// <summary>Passes while the selected inventory cell holds the item.</summary>
public sealed class UiInventoryStackSelectedRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "inventory_stacks")]
    public string StackId { get; } = node.GetString("stack_id");

    /// <summary>
    /// Data without "ui_scope" is parsed as "all". The filter is built once here and reused by each
    /// check.
    /// </summary>
    [DslField("ui_scope")]
    public UiAssistScopeFilter ScopeFilter { get; } = UiAssistScopeFilter.Parse(node.GetString("ui_scope", "all"));

    /// <summary>
    /// The pattern fails, giving false, when there is no selection, no selected cell or no item in
    /// it. TryGetCellScope must come before the filter test because it is what fills in the scope.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Context.ModelView.InventorySelection is { CurrentSelected.Item: { } cell } selection
        && cell.Stack?.Id == StackId
        && selection.TryGetCellScope(cell, out var scope)
        && ScopeFilter.Contains(scope);
}

/// <summary>
/// Links the requirement to the selection's event, so a change of the selected cell leads to
/// NotifyIfChanged.
/// </summary>
public sealed class UiInventoryStackSelectedRequirementObserver(
    IEntity player,
    UiInventoryStackSelectedRequirement requirement
) : RequirementObserver<UiInventoryStackSelectedRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        // Without a selection there is no event to attach to, so null is returned in place of an
        // unsubscribe action.
        if (Player.Context.ModelView.InventorySelection?.CurrentSelected is not { } selection)
            return null;
        // The returned action closes over this same local, so it detaches from the object it
        // attached to even if the model view exposes another one by then.
        selection.Selected += OnSelected;
        return () => selection.Selected -= OnSelected;
    }

    void OnSelected(Selection<IInventoryCell> selection, IInventoryCell? oldCell, IInventoryCell? newCell) =>
        NotifyIfChanged();
}

/// <summary>
/// Fixes the base dialog check to "shop". The WantedId initializer runs before the base
/// constructor, as C# orders it, so the id is already set during base construction.
/// </summary>
public sealed class UiShopCategorySelectedRequirement(DataNode node) : UiDialogSelectionRequirement(node, "shop")
{
    /// <summary>The tab's guidance target id, such as "ui_shop_category_money".</summary>
    [DslField("category_id")]
    protected override string WantedId { get; } = node.GetString("category_id");
}

sealed class UnusedUiSelectionRequirementTypes : TypeTable<IRequirement>
{
    public UnusedUiSelectionRequirementTypes()
    {
        Add<UiInventoryStackSelectedRequirement>("ui_inventory_stack_selected");
        Add<UiShopCategorySelectedRequirement>("ui_shop_category_selected");
    }
}

/// <summary>
/// The key must match the one the requirement has in the table above, since the two describe the
/// same condition.
/// </summary>
sealed class UnusedUiSelectionObserverTypes : TypeTable<IRequirementObserver>
{
    public UnusedUiSelectionObserverTypes()
    {
        Add<UiInventoryStackSelectedRequirementObserver>("ui_inventory_stack_selected");
    }
}

sealed class UnusedEnableStatusDescriptionTypes : TypeTable<EnableStatusDescription>
{
    public UnusedEnableStatusDescriptionTypes()
    {
        Add<CharacterRequirementEnableStatusDescription>("character_requirement");
        Add<BlockUiEnableStatusDescription>("action_block_ui");
        Add<CurrentEntityActionTypeEnableStatusDescription>("current_entity_action_type");
    }
}

sealed class UnusedTriggerDescriptionTypes : TypeTable<TriggerDescription>
{
    public UnusedTriggerDescriptionTypes()
    {
        Add<InventoryCellTriggerDescription>("inventory_cell");
    }
}

/// <summary>
/// The data name "use_freezing_critical" differs from the class name, so search by the name when
/// tracing data to code.
/// </summary>
sealed class UnusedButtonModelStateTypes : TypeTable<ButtonModelState>
{
    public UnusedButtonModelStateTypes()
    {
        Add<UseFreezingButtonModelState>("use_freezing_critical");
    }
}
