/*
 * Lets rules ask what the player has selected in the UI and follow changes to it. Requirements
 * read the player's model views afresh at each check and keep no selection themselves. Their
 * observers subscribe to the matching events, call NotifyIfChanged when one is raised, and return
 * from Subscribe the action that undoes the subscription. For dialogs, the observer also moves its
 * handler to whichever dialog currently matches. The type tables at the end tie requirements and
 * observers to their names in the data.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.ModelViews;

/// <summary>The inventory screen's selection, as rules see it.</summary>
public interface IInventorySelection
{
    Selection<IInventoryCell> CurrentSelected { get; }

    /// <summary>False if the cell is not on screen.</summary>
    bool TryGetCellScope(IInventoryCell cell, out UiAssistScope scope);
}

/// <summary>A screen dialog with a selection: a recipe or a shop tab.</summary>
public interface IDialogSelectionProvider
{
    event Action<string?>? SelectionChanged;

    string? SelectedId { get; }
}

/// <summary>Passes while a dialog is open with the id selected, or with any selection if none is named.</summary>
public abstract class UiDialogSelectionRequirement(DataNode node, string dialogId) : Requirement(node)
{
    protected abstract string WantedId { get; }

    /// <summary>
    /// Gives null unless the current dialog is shown, has the wanted id and implements the provider
    /// interface; callers treat null as nothing selected.
    /// </summary>
    public IDialogSelectionProvider? FindProvider(IEntity entity) =>
        entity.Context.ModelView.DialogsModel.Dialogs?.CurrentDialog is { IsShow: true } dialog
        && dialog.DialogId == dialogId
            ? dialog as IDialogSelectionProvider
            : null;

    /// <summary>
    /// A null or empty selection fails even when no id is wanted. With WantedId "axe", a selected
    /// "axe" passes and "bow" fails; with "", both pass.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        FindProvider(entity)?.SelectedId is { Length: > 0 } selected && (WantedId == "" || selected == WantedId);
}

public sealed class UiCraftRecipeSelectedRequirement(DataNode node) : UiDialogSelectionRequirement(node, "craft")
{
    [DslField("recipe_id", "recipes")]
    protected override string WantedId { get; } = node.GetString("recipe_id");
}

/// <summary>
/// Works on the abstract requirement, so one observer class serves any dialog id.
/// </summary>
public sealed class UiDialogSelectionRequirementObserver(IEntity player, UiDialogSelectionRequirement requirement)
    : RequirementObserver<UiDialogSelectionRequirement>(player, requirement)
{
    IDialogSelectionProvider? provider;

    protected override Action? Subscribe()
    {
        var dialogs = Player.Context.ModelView.DialogsModel;
        dialogs.OnDialogShow += OnDialog;
        dialogs.OnDialogHide += OnDialog;
        dialogs.OnDialogsChanged += Refresh;
        // Picks up a dialog that is already open, for which no show event would arrive.
        Refresh();
        return () =>
        {
            dialogs.OnDialogShow -= OnDialog;
            dialogs.OnDialogHide -= OnDialog;
            dialogs.OnDialogsChanged -= Refresh;
            // Detaches from the dialog too; otherwise its event would still hold and call this
            // observer.
            SetProvider(null);
        };
    }

    void OnDialog(IScreenDialog dialog) => Refresh();

    void OnSelectionChanged(string? id) => NotifyIfChanged();

    void Refresh()
    {
        SetProvider(Requirement.FindProvider(Player));
        NotifyIfChanged();
    }

    void SetProvider(IDialogSelectionProvider? next)
    {
        // Detaching before attaching keeps the handler on at most one provider, and on it only
        // once when Refresh finds the same dialog again.
        provider?.SelectionChanged -= OnSelectionChanged;
        provider = next;
        provider?.SelectionChanged += OnSelectionChanged;
    }
}

/// <summary>Passes while a structure of the type is chosen in build mode's palette.</summary>
public sealed class UiBuilderStructureSelectedRequirement(DataNode node) : Requirement(node)
{
    /// <summary>
    /// Missing or unknown text gives None instead of an exception; letter case is ignored.
    /// </summary>
    readonly StructureType structureType = Enum.TryParse(
        node.GetString("structure_type"),
        ignoreCase: true,
        out StructureType parsed
    )
        ? parsed
        : StructureType.None;

    /// <summary>
    /// With nothing chosen the left side is null, which equals no enum value, so the check fails
    /// even for None.
    /// </summary>
    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Context.ModelView.BuilderModeModelView.CurrentStructure.Item?.StructureType == structureType;
}

public sealed class UiBuilderStructureSelectedRequirementObserver(
    IEntity player,
    UiBuilderStructureSelectedRequirement requirement
) : RequirementObserver<UiBuilderStructureSelectedRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        var selection = Player.Context.ModelView.BuilderModeModelView.CurrentStructure;
        selection.Selected += OnSelected;
        return () => selection.Selected -= OnSelected;
    }

    void OnSelected(Selection<StructureView> selection, StructureView? oldView, StructureView? newView) =>
        NotifyIfChanged();
}

sealed class UiSelectionRequirementTypes : TypeTable<IRequirement>
{
    public UiSelectionRequirementTypes()
    {
        Add<UiBuilderStructureSelectedRequirement>("ui_builder_structure_selected");
        Add<UiCraftRecipeSelectedRequirement>("ui_craft_recipe_selected");
    }
}

sealed class UiSelectionObserverTypes : TypeTable<IRequirementObserver>
{
    public UiSelectionObserverTypes()
    {
        Add<UiBuilderStructureSelectedRequirementObserver>("ui_builder_structure_selected");
        Add<UiDialogSelectionRequirementObserver>("ui_craft_recipe_selected", "ui_shop_category_selected");
    }
}
