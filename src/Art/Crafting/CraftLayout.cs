/*
 * Builds the scene objects of the craft dialog and hands them to the controllers that run it.
 * Build creates the frame first, then a CraftDialog whose properties AddRecipes and AddDescription
 * fill in; the dialog is attached to the canvas last, when those references are set. The recipe
 * cards are not made here: BuildCard is passed on inside a Template, from which
 * ResearchItemsController gets its cards.
 */
using System.Numerics;
using Emberhold.Art.InventoryScreen;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Crafting;
using Emberhold.Client.Ui.Questing;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Crafting;

/// <summary>Layout of the craft dialog: the recipe cards at the left, the selected recipe at the right.</summary>
static class CraftLayout
{
    const int MaxPriceItems = 5;

    /// <summary>
    /// Used for the grid's cells and for the width of a card's name, so both follow a change here.
    /// </summary>
    static readonly Vector2 CardSize = new(172.8f, 168);

    public static CraftDialog Build(SceneObject canvas)
    {
        var frame = new ScreenFrame(canvas, "crafting", "workshop");
        var dialog = new CraftDialog { Frame = frame.Container };
        // The tabs take the dialog's id, so the dialog has to exist before them.
        InventoryScene.AddTabs(frame, dialog.DialogId);
        AddRecipes(frame.AddPanel("recipes", 944), dialog);
        AddDescription(frame.AddPanel("recipe", ItemCells.PanelWidth), dialog);
        return SceneObject.Rectangle("craft dialog", canvas).AddComponent(dialog);
    }

    /// <summary>
    /// Reads dialog.Frame for the reset notice, so Build must set that property before this call.
    /// </summary>
    static void AddRecipes(SceneObject panel, CraftDialog dialog)
    {
        // The out value is the caption's whole row. The points text, the chip and the reset button
        // are added to it below, in that order.
        ScreenFrame.AddCaption(panel, KitIcons.Book, "ui_craft_recipes", out var caption);
        caption.Sized(height: Widgets.Height);
        caption.AddText(TextStyle.Caption with { Size = 19 }, "ui_craft_research_points");
        // The callback adds the star to the chip, while the label for the amount comes back
        // through the out parameter and goes to the points controller.
        var chip = caption.AddChip(static row => row.AddIcon(KitIcons.Star, 26, Palette.Amber), out var points);
        dialog.ResearchPointsController = chip.AddComponent(
            new ResearchPointsController { PointsAmountLabel = points }
        );
        var reset = caption.AddButton("ui_craft_reset_button");
        reset.Root.Sized(width: 160);
        dialog.ResetButtonController = caption.AddComponent(
            new ResetButtonController { ResetButton = reset, Notice = dialog.Frame.Notice }
        );
        // The column count comes from the controller itself, so the grid and the controller cannot
        // disagree about the length of a row.
        var scroll = ItemCells.ScrollingGrid(panel, CardSize, ResearchItemsController.Columns);
        scroll.Object.FillHeight();
        dialog.ResearchItemsController = panel.AddComponent(
            new ResearchItemsController { ScrollRect = scroll, ItemTemplate = new Template("recipe card", BuildCard) }
        );
    }

    /// <summary>
    /// Makes one card without a parent. Its name exists twice: in bone on the card itself and in
    /// amber inside the "new recipe" area. Both come from AddName, so they share size and pin.
    /// </summary>
    static SceneObject BuildCard()
    {
        var card = SceneObject.Rectangle("recipe");
        var icon = card.AddIcon(null, 104);
        icon.Rect.AnchoredPosition = new Vector2(0, 20);
        var name = AddName(card, Palette.Bone, "");
        var newRecipe = card.AddArea("new recipe");
        var newBadge = newRecipe.AddText(
            TextStyle.Caption with
            {
                Size = 19,
                Color = Palette.Amber,
            },
            "ui_craft_new_recipe"
        );
        // Top left corner, 10 units in from the left edge and 8 down from the top.
        newBadge.Rect.Pin(new Vector2(0, 1), new Vector2(10, -8), new Vector2(80, 26));
        // The initializer also builds: its values are evaluated in written order, so the image,
        // the button, the amber name and the three markers exist before the controller is added.
        // Moving the marker lines changes the order of the card's children.
        card.AddComponent(
            new ResearchItemController
            {
                Background = card.AddComponent<Image>(),
                Button = card.AddComponent<Button>(),
                UiAssistTarget = card.AddComponent(new UiAssistTarget()),
                Icon = icon,
                NameLabel = name,
                NameLocalize = name.Object.AddComponent<TermText>(),
                NewRecipeGo = newRecipe,
                NewRecipeName = AddName(newRecipe, Palette.Amber, "").Object.AddComponent<TermText>(),
                UnearnedGo = AddMarker(card, KitIcons.Star, Palette.Amber),
                AffordableGo = AddMarker(card, KitIcons.Check, KitColors.Leaf),
                Unavailable = AddMarker(card, KitIcons.Lock, Palette.Stone),
                Active = ItemCells.Selected,
                ActiveSpecial = ItemCells.Special,
                Inactive = ItemCells.Normal,
                DefaultTextColor = Palette.Bone,
                LockedTextColor = TextStyle.Caption.Color,
            }
        );
        return card;
    }

    /// <summary>
    /// Pins the name 6 units above the card's bottom, in a box of 172.8 - 12 = 160.8 by 44. Longer
    /// names wrap and shrink to stay inside it.
    /// </summary>
    static CustomText AddName(SceneObject card, Color color, string term)
    {
        var name = card.AddText(new TextStyle(18, color, Wraps: true) { Alignment = TextAlignment.Centered }, term)
            .Shrinking();
        name.LineSpacing = 0;
        name.Rect.Pin(new Vector2(0.5f, 0), new Vector2(0, 6), new Vector2(CardSize.X - 12, 44));
        return name;
    }

    /// <summary>
    /// Puts a 26-unit icon in the top right corner, 8 units from both edges. The star, check and
    /// lock all use this spot, so two visible at once would cover each other.
    /// </summary>
    static SceneObject AddMarker(SceneObject card, Sprite sprite, Color color)
    {
        var marker = card.AddIcon(sprite, 26, color);
        marker.Rect.Pin(Vector2.One, new Vector2(-8), new Vector2(26));
        return marker.Object;
    }

    /// <summary>
    /// The craft and learn buttons share one row and the same "submit_button" binding. A change
    /// that shows both together would leave two buttons on one binding.
    /// </summary>
    static void AddDescription(SceneObject panel, CraftDialog dialog)
    {
        dialog.ContentGroup = panel.AddComponent<Group>();
        var details = DetailPanels.Large(panel);
        // The tooltip trigger added to this icon below depends on the pointer reaching it.
        details.Icon.IsPointerTarget = true;
        var comingSoon = panel.AddText(
            (TextStyle.Label with { Color = Palette.Amber }).Centered,
            "ui_craft_coming_soon"
        );
        panel.AddDivider();
        panel.AddText(TextStyle.Caption.Centered, "ui_craft_materials");
        var costs = ItemTiles.Costs(panel, MaxPriceItems);
        var actions = panel.AddRow().Sized(height: Widgets.Height);
        var craft = actions.AddButton("ui_craft_button", KitIcons.Hammer, isPrimary: true, binding: "submit_button");
        craft.Root.Guided("ui_craft_button");
        // Both button controllers sit on the actions row, not on their buttons. AddLearnButton
        // runs inside this initializer, so its button and requirement box follow the craft button
        // in the row.
        dialog.DescriptionPanelController = panel.AddComponent(
            new DescriptionPanelController
            {
                Details = details,
                IconTooltip = details.Icon.Object.AddComponent<ItemTooltipTrigger>(),
                ComingSoon = comingSoon.Object.Hidden(),
                ResourceCosts = costs,
                CraftButtonController = actions.AddComponent(new DescriptionCraftButtonController { Button = craft }),
                LearnButtonController = AddLearnButton(actions),
            }
        );
        // Floating keeps the bar out of the row's layout, so it lies over the buttons instead of
        // taking a place beside them.
        var progress = dialog.CraftProgressBarGo = actions.AddArea("progress").Floating().Hidden();
        progress.Paint(Widgets.Sunken);
        dialog.CraftBarImage = progress.AddArea("fill").Paint(Palette.Amber);
        // Comes after the fill so that the text is drawn over it.
        progress.AddText(TextStyle.Heading.Centered.Outlined, "ui_craft_busy").Rect.Stretch();
    }

    static DescriptionLearnButtonController AddLearnButton(SceneObject actions)
    {
        var button = actions.AddButton(
            "ui_craft_learn_button",
            KitIcons.Star,
            isPrimary: true,
            binding: "submit_button"
        );
        button.Root.Guided("ui_craft_learn_button");
        var count = button.Root.AddText(TextStyle.Number with { Color = Widgets.Sunken });
        // The count is added last; index 1 makes it the button's second child. The next statement
        // registers it with the button's StateGroup and throws if States is null or of another
        // type.
        count.Object.SiblingIndex = 1;
        ((StateGroup)button.States!).AddInk(count);
        // Takes the width that the button leaves in the row. The label is created in the
        // initializer below, after the lock, and so stands behind it in the order.
        var requirement = actions.AddRow(10, align: 0.5f).FillWidth().Sized(height: Widgets.Height);
        requirement.Paint(Widgets.Sunken);
        requirement.AddIcon(KitIcons.Lock, 24, KitColors.Warning);
        return actions.AddComponent(
            new DescriptionLearnButtonController
            {
                Button = button,
                CountLabel = count,
                RequirementGo = requirement,
                RequirementLabel = requirement.AddText(TextStyle.Label with { Color = KitColors.Warning }),
            }
        );
    }
}
