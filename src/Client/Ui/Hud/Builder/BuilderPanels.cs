using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Scene.Construction;
using Emberhold.Client.Ui.Questing;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Builder;

/// <summary>One resource of a build price, as owned/needed. The amount turns red while the player has too little.</summary>
public sealed class PriceItem : Component
{
    public required Image Icon { get; init; }

    public required CustomText Amount { get; init; }

    public required Color AvailableColor { get; init; }

    public required Color UnavailableColor { get; init; }

    /// <summary>The items that a structure costs; empty for other kinds of price.</summary>
    public static IEnumerable<KeyValuePair<string, int>> Of(BuildingDescription? building) =>
        building?.BuildPrice is InventoryStacksPrice price ? price.Stacks : [];

    /// <summary>Lists the missing items by name.</summary>
    public static string DescribeMissing(BuildingDescription? building, IEntity payer) =>
        string.Join(
            ", ",
            from cost in Of(building)
            let missing = cost.Value - payer.OwnedAmount(cost.Key)
            where missing > 0
            select $"{TextHelper.Translate(payer.Context.References.InventoryStackViews[cost.Key].Name)} ×{missing}"
        );

    public void Show(KeyValuePair<string, int> cost, IEntity payer)
    {
        Icon.Sprite = ItemIcons.Of(cost.Key);
        var owned = payer.OwnedAmount(cost.Key);
        Amount.Text = $"{owned}/{cost.Value}";
        Amount.Color = owned >= cost.Value ? AvailableColor : UnavailableColor;
    }
}

/// <summary>Widgets made from a template as they are needed. Spare ones are hidden and kept for reuse.</summary>
public sealed class WidgetList<T>(SceneObject parent, Template template)
    where T : Component
{
    readonly List<T> widgets = [];

    public event Action<T>? Created;

    /// <summary>The number of widgets in use.</summary>
    public int Count { get; private set; }

    public IEnumerable<T> Shown => widgets.Take(Count);

    public void Show<TEntry>(IEnumerable<TEntry> entries, Action<T, TEntry> bind)
    {
        Count = 0;
        foreach (var entry in entries)
        {
            if (Count == widgets.Count)
            {
                widgets.Add(template.Create<T>(parent));
                Created?.Invoke(widgets[^1]);
            }
            bind(widgets[Count++], entry);
        }
        for (var i = 0; i < widgets.Count; i++)
            widgets[i].Object.Active = i < Count;
    }
}

/// <summary>A card in the builder panel: a structure to build or a piece of furniture to place.</summary>
public sealed class BuilderPanelItem : Component
{
    public required Button Button { get; init; }

    public required Image Icon { get; init; }

    public required CustomText Title { get; init; }

    public required CustomText Count { get; init; }

    public required WidgetList<PriceItem> Price { get; init; }

    public required StateElementBase Highlight { get; init; }

    public required UiAssistTarget UiAssistTarget { get; init; }

    public StructureView View { get; private set; } = null!;

    /// <summary>The card's name in guidance; empty for none.</summary>
    internal string AssistId { get; set; } = "";

    /// <summary>The card's subject: a grade description or an inventory cell.</summary>
    internal object Subject { get; private set; } = null!;

    internal void Bind(object subject, StructureView view, Sprite? icon, int count)
    {
        (Subject, View, Icon.Sprite) = (subject, view, icon);
        Title.Text = World.Texts.Translate(view.Name);
        Count.Text = count > 1 ? $"{count}" : "";
    }

    /// <summary>Frames the selected card. Guidance knows it by another name, because another click on it does nothing.</summary>
    internal void Mark(bool isSelected)
    {
        Highlight.SetState(isSelected ? "Show" : "Hide");
        var prefix = isSelected ? "ui_builder_selected" : "ui_builder_palette";
        UiAssistTarget.SetUiTargetId(AssistId == "" ? "" : $"{prefix}_{AssistId}");
    }
}

/// <summary>Base class of the builder's two lists. While shown, it follows the player's bag.</summary>
public abstract class BuilderPanelController : ControllerBase
{
    const int VisibleItems = 8;

    BattleController battle = null!;

    public SceneObject RootGo { get; set; } = null!;

    public ScrollView Scroll { get; set; } = null!;

    /// <summary>Shown while the list is empty.</summary>
    public CustomText PromptLabel { get; set; } = null!;

    public WidgetList<BuilderPanelItem> Items { get; set; } = null!;

    public BuilderPanelItem? SelectedItem => Items.Shown.FirstOrDefault(item => item.Subject == Selected);

    /// <summary>The kinds of structure that can be picked in the scene while this panel is shown.</summary>
    public abstract int StructureCategory { get; }

    protected GameManager Manager { get; private set; } = null!;

    protected BuilderUiController Owner { get; private set; } = null!;

    protected BuilderController Builder => battle.BuilderController;

    protected CharacterModel Character => battle.Character;

    /// <summary>The subject of the selected card. Cards move when the list changes, so the card itself is not kept.</summary>
    object? Selected { get; set; }

    public virtual void Init(GameManager manager, BattleController battleController, BuilderUiController owner)
    {
        (Manager, battle, Owner) = (manager, battleController, owner);
        Items.Created += item => item.Button.Clicked += () => OnClick(item);
        UntilDisposed.Add(() => Character.Bag().InventoryChanged -= Refresh);
    }

    public void SetActive(bool isActive)
    {
        var bag = Character.Bag();
        RootGo.Active = isActive;
        bag.InventoryChanged -= Refresh;
        if (!isActive)
        {
            ResetSelection();
            return;
        }
        bag.InventoryChanged += Refresh;
        Refresh(bag);
    }

    /// <summary>Selects the card of an inventory cell. Does nothing if the cell has none.</summary>
    public void SetCell(IInventoryCell cell)
    {
        if (Items.Shown.FirstOrDefault(item => item.Subject == cell) is { } card)
            Select(card);
    }

    public void ResetSelection() => Select(null);

    protected abstract void UpdateItems();

    protected abstract void OnSelected(BuilderPanelItem? item);

    protected void StartDraft(StructureView view)
    {
        Builder.Tool.StartBuilding(view, firstTime: true);
        Owner.Notify(view.RequirementString);
    }

    void Refresh(IInventories bag)
    {
        UpdateItems();
        PromptLabel.Enabled = Items.Count == 0;
        Scroll.Enabled = Items.Count > VisibleItems;
        if (!Scroll.Enabled)
            Scroll.Content.AnchoredPosition = Vector2.Zero;
        Mark(SelectedItem);
    }

    void OnClick(BuilderPanelItem item)
    {
        Manager.PlaySound(UiSounds.Click);
        if (item.Subject != Selected || !Builder.Tool.HasDraft)
            Select(item);
    }

    void Select(BuilderPanelItem? item)
    {
        Mark(item);
        OnSelected(item);
    }

    void Mark(BuilderPanelItem? selected)
    {
        Selected = selected?.Subject;
        foreach (var item in Items.Shown)
            item.Mark(item == selected);
    }
}

/// <summary>The palette: the first grade of every floor and wall kind that the player may build.</summary>
public sealed class BuildPanelController : BuilderPanelController
{
    List<GradeDescription> grades = [];

    public override int StructureCategory => 0;

    public override void Init(GameManager manager, BattleController battleController, BuilderUiController owner)
    {
        base.Init(manager, battleController, owner);
        var references = manager.References;
        grades =
        [
            .. references
                .BuilderFoundaments.Values.Concat(references.BuilderWalls.Values)
                .Select(static kind => kind.Grades[0])
                .Where(grade => references.GradesViews[grade.Id].BuilderRequirement.Check(manager.Player!)),
        ];
    }

    protected override void UpdateItems() =>
        Items.Show(
            grades,
            (item, grade) =>
            {
                var view = Manager.References.GradesViews[grade.Id];
                item.Bind(grade, view, World.Assets.Find<Sprite>(view.Sprite), count: 1);
                var isFirstWall =
                    grade
                    == grades.Find(candidate =>
                        Manager.References.GradesViews[candidate.Id].StructureType == StructureType.Wall
                    );
                item.AssistId = isFirstWall ? "first_wall" : "";
                item.Price.Show(PriceItem.Of(grade), (row, cost) => row.Show(cost, Character));
            }
        );

    protected override void OnSelected(BuilderPanelItem? item)
    {
        Manager.ModelView.BuilderModeModelView.CurrentStructure.Item = item?.View;
        if (item?.Subject is not GradeDescription grade)
            return;
        if (grade.BuildPrice.Check(Manager.Player!, Arguments.None))
            StartDraft(item.View);
        else
            Owner.Notify(BuildButtonController.NotEnoughMaterials);
    }
}

/// <summary>The furniture that the player carries, one card per inventory cell.</summary>
public sealed class InventoryPanelController : BuilderPanelController
{
    public override int StructureCategory => 1;

    protected override void UpdateItems() =>
        Items.Show(
            Character
                .Bag()
                .Cells.Where(static cell =>
                    cell.Stack is { IsEmpty: false } stack && stack.GetDescription().Tags.Contains("furniture")
                ),
            (item, cell) =>
            {
                var id = cell.Stack!.Id;
                item.Bind(cell, Manager.References.FurnitureViews[id], ItemIcons.Of(id), cell.Stack.GetAmount());
                item.AssistId = id;
            }
        );

    protected override void OnSelected(BuilderPanelItem? item)
    {
        if (item is not null)
            StartDraft(item.View);
    }
}
