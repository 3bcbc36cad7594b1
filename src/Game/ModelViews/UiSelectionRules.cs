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

/// <summary>Implemented by the craft dialog.</summary>
public interface ICraftRecipeSelectionProvider
{
    event Action<string?>? SelectionChanged;

    string? SelectedRecipeId { get; }
}

/// <summary>Passes while the selected inventory cell holds the item.</summary>
public sealed class UiInventoryStackSelectedRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "inventory_stacks")]
    public string StackId { get; } = node.GetString("stack_id");

    [DslField("ui_scope")]
    public UiAssistScopeFilter ScopeFilter { get; } = UiAssistScopeFilter.Parse(node.GetString("ui_scope", "all"));

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Context.ModelView.InventorySelection is { CurrentSelected.Item: { } cell } selection
        && cell.Stack?.Id == StackId
        && selection.TryGetCellScope(cell, out var scope)
        && ScopeFilter.Contains(scope);
}

public sealed class UiInventoryStackSelectedRequirementObserver(
    IEntity player,
    UiInventoryStackSelectedRequirement requirement
) : RequirementObserver<UiInventoryStackSelectedRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        if (Player.Context.ModelView.InventorySelection?.CurrentSelected is not { } selection)
            return null;
        selection.Selected += OnSelected;
        return () => selection.Selected -= OnSelected;
    }

    void OnSelected(Selection<IInventoryCell> selection, IInventoryCell? oldCell, IInventoryCell? newCell) =>
        NotifyIfChanged();
}

/// <summary>Passes while the craft dialog is open on the recipe, or on any recipe if none is named.</summary>
public sealed class UiCraftRecipeSelectedRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "recipes")]
    readonly string recipeId = node.GetString("recipe_id");

    public static ICraftRecipeSelectionProvider? FindProvider(IEntity entity) =>
        entity.Context.ModelView.DialogsModel.Dialogs?.CurrentDialog is { IsShow: true } dialog
            ? dialog as ICraftRecipeSelectionProvider
            : null;

    public override bool Check(IEntity entity, IArguments arguments) =>
        FindProvider(entity)?.SelectedRecipeId is { Length: > 0 } selected && (recipeId == "" || selected == recipeId);
}

public sealed class UiCraftRecipeSelectedRequirementObserver(
    IEntity player,
    UiCraftRecipeSelectedRequirement requirement
) : RequirementObserver<UiCraftRecipeSelectedRequirement>(player, requirement)
{
    ICraftRecipeSelectionProvider? provider;

    protected override Action? Subscribe()
    {
        var dialogs = Player.Context.ModelView.DialogsModel;
        dialogs.OnDialogShow += OnDialog;
        dialogs.OnDialogHide += OnDialog;
        dialogs.OnDialogsChanged += Refresh;
        Refresh();
        return () =>
        {
            dialogs.OnDialogShow -= OnDialog;
            dialogs.OnDialogHide -= OnDialog;
            dialogs.OnDialogsChanged -= Refresh;
            SetProvider(null);
        };
    }

    void OnDialog(IScreenDialog dialog) => Refresh();

    void OnSelectionChanged(string? recipeId) => NotifyIfChanged();

    void Refresh()
    {
        SetProvider(UiCraftRecipeSelectedRequirement.FindProvider(Player));
        NotifyIfChanged();
    }

    void SetProvider(ICraftRecipeSelectionProvider? next)
    {
        provider?.SelectionChanged -= OnSelectionChanged;
        provider = next;
        provider?.SelectionChanged += OnSelectionChanged;
    }
}

/// <summary>Passes while a structure of the type is chosen in build mode's palette.</summary>
public sealed class UiBuilderStructureSelectedRequirement(DataNode node) : Requirement(node)
{
    readonly StructureType structureType = Enum.Parse<StructureType>(
        node.GetString("structure_type", "none"),
        ignoreCase: true
    );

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
        Add<UiInventoryStackSelectedRequirement>("ui_inventory_stack_selected");
        Add<UiBuilderStructureSelectedRequirement>("ui_builder_structure_selected");
        Add<UiCraftRecipeSelectedRequirement>("ui_craft_recipe_selected");
    }
}

sealed class UiSelectionObserverTypes : TypeTable<IRequirementObserver>
{
    public UiSelectionObserverTypes()
    {
        Add<UiInventoryStackSelectedRequirementObserver>("ui_inventory_stack_selected");
        Add<UiBuilderStructureSelectedRequirementObserver>("ui_builder_structure_selected");
        Add<UiCraftRecipeSelectedRequirementObserver>("ui_craft_recipe_selected");
    }
}
