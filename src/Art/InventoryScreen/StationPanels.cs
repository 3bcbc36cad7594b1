using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.InventoryScreen.Stations;
using Emberhold.Client.Ui.Questing;
using Emberhold.Framework.Numbers;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.InventoryScreen;

/// <summary>Layouts of the workbench screens: materials at the left, the product at the right, and the fuel below.</summary>
static class StationPanels
{
    const float Width = 720;

    public static ConversionDialog Conversion(InventoryLayout layout, string dialogId)
    {
        var dialog = new ConversionDialog(dialogId);
        var panel = AddPanel(layout, dialog);
        (dialog.SmallPanel, dialog.LargePanel) = (AddConversion(panel, 2), AddConversion(panel, 3));
        return dialog;
    }

    public static TrophyDialog Trophy(InventoryLayout layout)
    {
        var dialog = new TrophyDialog();
        var container = dialog.Container = AddContainer(AddPanel(layout, dialog));
        container.Details = DetailPanels.Large(container.Root);
        AddFuel(container);
        var life = container.Root.AddSection("ui_trophy_lifetime");
        dialog.ExpiringTime = life.AddBar(KitColors.Leaf, 10);
        container.StatusLabel = AddStatus(container.Root);
        return dialog;
    }

    public static MechanicDialog Mechanic(InventoryLayout layout)
    {
        var dialog = new MechanicDialog();
        var panel = layout.AddPanel(dialog, Width, "ui_mechanic_title", out _).AddColumn(16).FillHeight();
        dialog.Details = DetailPanels.Compact(panel, "ui_mechanic_hint", isShowcase: true);
        var hint = dialog.Details.EmptyHint!;
        hint.Rect.Stretch(32, 0, 32, top: 260);
        hint.AddAssetIcon("Icons/Items/gear", 200).Rect.Pin(Anchors.Top, new Vector2(0, 210), new Vector2(200));
        var flow = panel.AddSection("ui_conversion_materials", "ui_conversion_product").AddRow();
        dialog.PriceCells = [.. Enumerable.Range(0, 3).Select(_ => ItemCells.Cell(flow))];
        flow.AddRow(align: 0.5f).FillWidth().AddIcon(KitIcons.Right, 30, Palette.Stone);
        dialog.RewardCell = ItemCells.Cell(flow);
        dialog.PreviewIcon = ItemCells.Ghost(dialog.RewardCell);
        dialog.PreviewCount = ItemCells.CountLabel(dialog.RewardCell.Container.Root);
        dialog.PreviewCount.Object.Active = true;
        dialog.ResultText = AddStatus(panel);
        var buttons = panel.AddRow();
        dialog.RecipeButton = buttons.AddButton("ui_conversion_recipes", KitIcons.Book);
        dialog.UseButton = buttons.AddButton(
            "ui_mechanic_use_button",
            KitIcons.Hammer,
            isPrimary: true,
            binding: "submit_button"
        );
        return dialog;
    }

    public static ConversionRecipesDialog RecipeList()
    {
        var dialog = new ConversionRecipesDialog();
        var window = new DialogWindow(dialog, KitIcons.Book, DialogWindow.Medium);
        window.AddTitle("ui_conversion_recipes");
        var scroll = dialog.Scroll = ItemCells.ScrollingGrid(
            window.Panel,
            new Vector2(640, ConversionRecipesDialog.RowHeight - ItemCells.Gap),
            1
        );
        dialog.ScrollSize = scroll.Object.Sized(height: 0).GetComponent<LayoutElement>()!;
        dialog.AddRow = () => AddRecipeRow(scroll.Content.Object);
        window.AddConfirm("ui_button_ok");
        return dialog;
    }

    static SceneObject AddPanel(InventoryLayout layout, WorkbenchDialog dialog)
    {
        var panel = layout.AddPanel(dialog, Width, "", out var title);
        dialog.TitleLabel = title!;
        return panel;
    }

    static ConversionContainer AddContainer(SceneObject panel)
    {
        var root = panel.AddColumn(16).FillHeight().Hidden();
        return root.AddComponent(
            new ConversionContainer { Root = root, Station = root.AddComponent(new UiAssistTarget()) }
        );
    }

    static ConversionContainer AddConversion(SceneObject panel, int materialCells)
    {
        var container = AddContainer(panel);
        container.Details = DetailPanels.Compact(container.Root, "", isShowcase: true);
        var section = container.Root.AddSection("ui_conversion_materials", "ui_conversion_product");
        var flow = section.AddRow();
        container.MaterialCells = [.. Enumerable.Range(0, materialCells).Select(_ => ItemCells.Cell(flow))];
        AddProgress(flow, container);
        container.ResultCell = ItemCells.Cell(flow);
        container.ResultCell.AssistScope = UiAssistScope.Loot;
        container.ResultInfo = ItemCells.Ghost(container.ResultCell);
        AddFuel(container);
        container.StatusLabel = AddStatus(container.Root);
        AddButtons(container);
        return container;
    }

    static void AddProgress(SceneObject flow, ConversionContainer container)
    {
        var progress = flow.AddColumn(8).FillWidth();
        progress.GetComponent<Column>()!.Padding = new Edges(16, 0, 16, 0);
        progress.AddRow(align: 0.5f).AddIcon(KitIcons.Right, 30, Palette.Stone);
        container.ProgressBar = progress.AddBar(Palette.Amber, 10);
        container.ProgressBarAmountLabel = progress.AddText(TextStyle.Label.Centered);
        container.ProgressBarAmountLabel.Object.Sized(height: 30);
    }

    static void AddFuel(ConversionContainer container)
    {
        container.FuelGroup = container.Root.AddSection("ui_conversion_fuel");
        var row = container.FuelGroup.AddRow(24);
        container.FuelCell = ItemCells.Cell(row, ScreenIcons.Flame);
        var gauge = row.AddColumn(12).FillWidth();
        var line = gauge.AddRow().Sized(height: 30);
        line.AddText(TextStyle.Caption with { Size = 19 }, "ui_conversion_burn_time").Object.FillWidth();
        container.FuelTimerLabel = line.AddText(TextStyle.Number);
        container.FuelBar = gauge.AddBar(Color.FromHex("#E2662F"), 10);
    }

    static CustomText AddStatus(SceneObject panel)
    {
        var label = panel.AddText(TextStyle.Label.Centered).Shrinking();
        label.Object.Sized(height: 40);
        return label;
    }

    static void AddButtons(ConversionContainer container)
    {
        var buttons = container.Root.AddRow();
        container.RecipesButton = buttons.AddButton("ui_conversion_recipes", KitIcons.Book);
        // Keeps its place while its buttons are hidden, so that none appears under the pointer.
        buttons = buttons.AddRow().FillWidth();
        container.ReduceButton = buttons.AddButton("ui_conversion_reduce");
        container.ReduceAmountLabel = container.ReduceButton.Root.AddText(TextStyle.Caption);
        container.SkipButton = buttons.AddButton("ui_conversion_skip");
        container.SkipButton.Root.AddCurrencyIcon(32);
        container.SkipAmountLabel = container.SkipButton.Root.AddText(TextStyle.Number);
    }

    static RecipeItemContainer AddRecipeRow(SceneObject list)
    {
        const float tileSize = 78;
        var row = list.AddRow();
        row.GetComponent<Row>()!.Padding = new Edges(8, 0, 16, 0);
        row.Paint(Widgets.Sunken.WithAlpha(0.4f));
        var materials = row.AddRow(align: 1).Sized(width: 3 * (tileSize + 8));
        row.AddIcon(KitIcons.Right, 30, Palette.Stone).Object.Sized(width: 48);
        var container = new RecipeItemContainer
        {
            Materials = [.. Enumerable.Range(0, 3).Select(_ => ItemTiles.Amount(materials, tileSize))],
            Result = ItemTiles.Amount(row, tileSize),
            ResultName = row.AddText(TextStyle.Heading with { Size = 24 }).Shrinking(),
        };
        container.ResultName.Object.FillWidth().Sized(height: 40);
        return row.AddComponent(container);
    }
}
