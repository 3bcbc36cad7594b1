/*
 * Guides the player to the widget that a quest step needs by highlighting it: a button, an item's
 * cell, a recipe card or an inbox row. Activation subscribes to the target registries and marks
 * the handler stale; a registry, selection or equipment change does so again, and the next Update
 * asks the subclass's FindTarget and moves the highlight. The concrete handlers refuse activation,
 * before subscribing to anything, when they have no id to look for. Deactivation removes the event
 * handlers and the highlight.
 */
using Emberhold.Client.App;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>
/// Highlights one widget. Widgets register while their screen is being built, so a change is applied on the next tick.
/// </summary>
public abstract class UiTargetQuestAssistHandler(QuestAssistContext context) : IQuestAssistHandler
{
    bool isStale;

    public UiAssistTarget? ActiveTarget { get; private set; }

    public virtual GuidancePriority Priority => GuidancePriority.GoalOfPlace;

    protected GameManager Manager => context.Manager;

    /// <summary>
    /// The registry of each stack scope plus the one for named widgets. All are watched, whatever
    /// the target, since a change in any of them may affect who gets the shared highlight.
    /// </summary>
    IEnumerable<AssistTargetRegistry<UiAssistTarget>> Registries =>
        Enum.GetValues<UiAssistScope>()
            .Select(Manager.UiAssistRegistry.StackTargets)
            .Append(Manager.UiAssistRegistry.UiTargets);

    public virtual bool TryActivateQuest()
    {
        foreach (var registry in Registries)
            registry.TargetChanged += OnTargetChanged;
        Invalidate();
        return true;
    }

    public virtual void DeactivateQuest()
    {
        foreach (var registry in Registries)
            registry.TargetChanged -= OnTargetChanged;
        SetTarget(null);
    }

    public void Update(double deltaTime)
    {
        if (!isStale)
            return;
        // Cleared before the search, so that an Invalidate raised while the highlight moves is
        // kept for the next tick.
        isStale = false;
        SetTarget(FindTarget());
    }

    protected abstract UiAssistTarget? FindTarget();

    protected void Invalidate() => isStale = true;

    /// <summary>Releases the shared highlight, so that the first of a step's handlers with a target claims it.</summary>
    void OnTargetChanged(string id, UiAssistTarget? target)
    {
        SetTarget(null);
        Invalidate();
    }

    void SetTarget(UiAssistTarget? target)
    {
        // The old widget lets go first, so that the shared highlight is free when the new one asks
        // for it. A widget that no longer exists is skipped.
        if (ActiveTarget.Exists() && ActiveTarget != target)
            ActiveTarget.SetHighlighted(false);
        ActiveTarget = target;
        // Repeated for an unchanged target too, which lets it claim the shared highlight if that
        // has become free.
        target?.SetHighlighted(true);
    }
}

public sealed class UiHighlightQuestAssistHandler(QuestAssistContext context, UiHighlightAssistDescription description)
    : UiTargetQuestAssistHandler(context)
{
    public override bool TryActivateQuest() => description.UiTargetId != "" && base.TryActivateQuest();

    protected override UiAssistTarget? FindTarget() => Manager.UiAssistRegistry.UiTargets.Find(description.UiTargetId);
}

/// <summary>Highlights the cell, recipe card or inbox row of an item.</summary>
public sealed class UiStackCellQuestAssistHandler : UiTargetQuestAssistHandler
{
    readonly string id;
    readonly UiAssistScope scope;

    /// <summary>
    /// An unknown description yields an empty id, which TryActivateQuest turns down.
    /// </summary>
    public UiStackCellQuestAssistHandler(QuestAssistContext context, QuestAssistDescription description)
        : base(context) =>
        (id, scope) = description switch
        {
            UiStackCellPlayerInventoryAssistDescription cell => (cell.StackId, UiAssistScope.PlayerInventory),
            UiStackCellLootAssistDescription loot => (loot.StackId, UiAssistScope.Loot),
            UiCraftItemAssistDescription craft => (craft.RecipeId, UiAssistScope.Craft),
            UiInboxTakeButtonAssistDescription inbox => (inbox.ItemId, UiAssistScope.Inbox),
            _ => ("", default),
        };

    /// <summary>
    /// Null for bag and loot cells, so the calls through it are skipped for them.
    /// </summary>
    ListAssistRegistry? List =>
        scope switch
        {
            UiAssistScope.Craft => Manager.CraftAssistRegistry,
            UiAssistScope.Inbox => Manager.InboxAssistRegistry,
            _ => null,
        };

    public override bool TryActivateQuest()
    {
        if (id == "")
            return false;
        List?.SetActive(id);
        return base.TryActivateQuest();
    }

    public override void DeactivateQuest()
    {
        base.DeactivateQuest();
        List?.ClearActive(id);
    }

    /// <summary>
    /// Without a list, IsEligible gives null, and null == false is false, so the cell is looked up
    /// directly. Only a list that answers false suppresses the target.
    /// </summary>
    protected override UiAssistTarget? FindTarget() =>
        List?.IsEligible(id) == false ? null : Manager.UiAssistRegistry.StackTargets(scope).Find(id);
}

/// <summary>Highlights an item's cell until it is selected, and then the use button.</summary>
public abstract class StackSelectionQuestAssistHandler(
    QuestAssistContext context,
    StackSelectionAssistDescription description
) : UiTargetQuestAssistHandler(context)
{
    readonly UiAssistScopeFilter filter = UiAssistScopeFilter.Parse(description.UiScope);

    /// <summary>The item to use next; null or empty if there is none.</summary>
    protected abstract string? StackId { get; }

    /// <summary>
    /// Worked out from StackId at each read, so it drops to None once an equip list is finished,
    /// even while the handler is active.
    /// </summary>
    public override GuidancePriority Priority => string.IsNullOrEmpty(StackId) ? GuidancePriority.None : base.Priority;

    public override bool TryActivateQuest()
    {
        if (string.IsNullOrEmpty(StackId))
            return false;
        Manager.InventoryViewModel.CurrentSelected.Selected += OnSelected;
        return base.TryActivateQuest();
    }

    public override void DeactivateQuest()
    {
        Manager.InventoryViewModel.CurrentSelected.Selected -= OnSelected;
        base.DeactivateQuest();
    }

    protected override UiAssistTarget? FindTarget()
    {
        if (StackId is not { } stackId)
            return null;
        // The selected cell must hold the item and lie in a scope that the filter accepts. If the
        // same item is selected in another scope, the search is still for its cell in an accepted
        // one, not for the button.
        var screen = Manager.InventoryViewModel;
        var isSelected =
            screen.CurrentSelected.Item is { } cell
            && cell.Stack?.Id == stackId
            && screen.TryGetCellScope(cell, out var scope)
            && filter.Contains(scope);
        return isSelected
            ? Manager.UiAssistRegistry.UiTargets.Find(description.UseButtonTargetId)
            : Manager.UiAssistRegistry.Resolve(filter, stackId);
    }

    void OnSelected(Selection<IInventoryCell> selection, IInventoryCell? previous, IInventoryCell? cell) =>
        Invalidate();
}

public sealed class UseInventoryItemQuestAssistHandler(
    QuestAssistContext context,
    UseInventoryItemAssistDescription description
) : StackSelectionQuestAssistHandler(context, description)
{
    protected override string StackId => description.StackId;
}

/// <summary>Guides through a list of items until each is equipped.</summary>
public sealed class EquipItemQuestAssistHandler(QuestAssistContext context, EquipItemAssistDescription description)
    : StackSelectionQuestAssistHandler(context, description)
{
    /// <summary>
    /// Read at construction, so the player must exist by then.
    /// </summary>
    readonly IInventories equipment = context.Manager.Player!.Character.Equip;

    /// <summary>
    /// Takes the first id in list order that is not empty and, with SkipEquipped, not worn. For A,
    /// B, C with A worn it gives B; with all worn it gives null, and FindTarget then finds nothing.
    /// Without SkipEquipped, equipment is ignored and it stays at A.
    /// </summary>
    protected override string? StackId =>
        description.Items.Find(id =>
            id != "" && !(description.SkipEquipped && equipment.Cells.Any(cell => cell.Stack?.Id == id))
        );

    public override bool TryActivateQuest()
    {
        if (!base.TryActivateQuest())
            return false;
        equipment.InventoryChanged += OnEquipmentChanged;
        return true;
    }

    public override void DeactivateQuest()
    {
        equipment.InventoryChanged -= OnEquipmentChanged;
        base.DeactivateQuest();
    }

    /// <summary>
    /// Putting on an item can change what StackId returns, so the target must be searched for
    /// again.
    /// </summary>
    void OnEquipmentChanged(IInventories changed) => Invalidate();
}
