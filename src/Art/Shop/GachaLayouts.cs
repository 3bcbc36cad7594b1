/*
 * Builds the object trees of two screens, one for opening a box and one for throwing a die, and
 * hands the parts to the controllers that drive them. Box and Dice each create a controller and
 * pass it to Screen, which makes the frame, texts, buttons and two panels that both share. They
 * then put their own content into the showcase and the prize panel, and add the controller to the
 * canvas last, once its fields are set. The dice screen also uses DiceCell for its prizes and the
 * Roll clip for its throw.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Shop;
using Emberhold.Client.Ui.Shop.Boxes;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Shop;

/// <summary>The screens that open boxes and throw dice: the action at the left, the possible prizes at the right.</summary>
static class GachaLayouts
{
    const float DiceCellSize = 184;

    /// <summary>
    /// One full turn in 0.7 seconds, ending at -360 degrees, which looks the same as 0, so the next
    /// roll starts without a jump. The die peaks at 90, lands halfway through, then makes a smaller
    /// hop of 28 while only 15 degrees remain to turn.
    /// </summary>
    static readonly AnimationClip Roll = new ClipBuilder("roll", 0.7f)
        .Pose(0, Rolled(0, 0))
        .Pose(0.25f, Rolled(-120, 90))
        .Pose(0.5f, Rolled(-240, 0))
        .Pose(0.75f, Rolled(-345, 28))
        .Pose(1, Rolled(-360, 0))
        .Build();

    public static ShopGachaDialogController Box(SceneObject canvas)
    {
        var dialog = new ShopGachaDialogController();
        var (showcase, rewards, prizes) = Screen(canvas, dialog);
        var model = Widgets.Model(showcase);
        model.Rect.Stretch();
        model.Camera.Transform.SetLocalPose(new Vector3(0, 2.7f, -5.2f), Angles.ToRotation(21, 0, 0));
        model.ModelRoot.Transform.Yaw = 24;
        (dialog.BoxPlacer, dialog.RewardItems) = (model.ModelRoot, rewards);
        dialog.RewardsDescription = prizes.AddText(TextStyle.Paragraph);
        dialog.Items = prizes.AddRewardGrid(3, 3, 160);
        // Repeats the column count given to AddRewardGrid, which sets only the layout's Columns,
        // so the two have to change together.
        dialog.Items.CellsInRow = 3;
        return canvas.AddComponent(dialog);
    }

    public static ShopDotaGachaDialogController Dice(SceneObject canvas, string type)
    {
        var dialog = new ShopDotaGachaDialogController(type);
        var (showcase, rewards, prizes) = Screen(canvas, dialog);
        var table = showcase.AddPinned("table", Anchors.Center, 0, -16, 256, 256).Isolated();
        // Rolled poses the part by the name "dice", and the ClipPlayer sits on its parent table.
        // Renaming this area alone would leave the clip with nothing to move.
        dialog.Image = table.AddArea("dice").AddComponent(new Image { PreservesAspect = true });
        dialog.DiceTooltip = dialog.Image.Object.AddComponent<ItemTooltipTrigger>();
        (dialog.DiceAnimation, dialog.ReportCells) = (table.AddComponent(new ClipPlayer(Roll)), rewards);
        // The 24 and 44 are the margins that ShopCells.Reward adds around a named cell. Each cell
        // is 208 by 228, and three columns with gaps of 4 take 632 of the 696 wide panel.
        var grid = prizes.AddGrid(3, new Vector2(DiceCellSize + 24, DiceCellSize + 44), 4);
        dialog.Items = [.. Enumerable.Range(0, 9).Select(_ => DiceCell(grid))];
        return canvas.AddComponent(dialog);
    }

    /// <summary>
    /// Fills the fields that both controllers inherit from GachaScreen and returns the three parts
    /// that differ by caller. It reads DialogId from the controller, so that must exist first.
    /// </summary>
    static (SceneObject Showcase, RewardCells Won, SceneObject Prizes) Screen(SceneObject canvas, GachaScreen dialog)
    {
        var frame = new ScreenFrame(canvas, dialog.DialogId, "tent");
        (dialog.Frame, dialog.Name) = (frame.Container, frame.AddTitle());
        var panel = frame.AddPanel("opening", 760);
        dialog.Description = panel.AddText(TextStyle.Paragraph.Centered);
        var showcase = panel.AddShowcase().FillHeight();
        var won = panel.AddRewards(4, 104, isNamed: true);
        var line = panel.AddRow().Sized(height: 32);
        dialog.Count = line.AddText(TextStyle.Number);
        // Takes the spare width of the line, which pushes the sent text to the right end.
        dialog.Count.Object.FillWidth();
        dialog.ItemsSendText = line.AddText(TextStyle.Label with { Color = KitColors.Leaf }, "ui_gacha_sent").Object;
        var buttons = panel.AddRow(16);
        dialog.BuyButton = buttons.AddButton("ui_gacha_buy_more", KitIcons.Plus);
        // The controller's type picks the caption: a ShopGachaDialogController opens, any other
        // GachaScreen throws.
        dialog.OpenButton = buttons.AddButton(
            dialog is ShopGachaDialogController ? "ui_store_open" : "ui_gacha_throw",
            isPrimary: true,
            binding: "submit_button"
        );
        var prizes = frame.AddPanel("prizes", 696);
        ScreenFrame.AddCaption(prizes, KitIcons.Star, "ui_store_can_obtain_reward", out _);
        return (showcase, won, prizes);
    }

    /// <summary>Animation states: 0 plain, 1 won, 2 passed over, 3 won earlier, 4 rare win. Rarity 1 is the rare tint.</summary>
    static ShopDotaGachaRewardItemController DiceCell(SceneObject grid)
    {
        // Asking for a named cell is what makes Reward create the Name label that is resized next.
        var cell = ShopCells.Reward(grid, DiceCellSize, new ShopDotaGachaRewardItemController(), isNamed: true);
        (cell.Name!.LargestSize, cell.Count.FontSize) = (19, 28);
        cell.Icon.Rect.Stretch(24, 24, 24, 24);
        var rarity = cell.Face.AddArea("rarity").Paint(Gradients.Glow, Color.Clear);
        // Reward has already filled the face, so the glow must move to the front of the child list
        // to be drawn behind the icon, frame and count.
        rarity.Object.MoveToFirst();
        cell.RarityStateGroupController = rarity.Tints(
            ("common", Palette.Stone.WithAlpha(0.25f)),
            ("rare", ShopCells.Rare.WithAlpha(0.55f))
        );
        cell.GottenMark = cell.Face.AddArea("gotten");
        cell.GottenMark.Paint(Widgets.Sunken.WithAlpha(0.75f));
        cell.GottenMark.AddIcon(KitIcons.Check, 64, KitColors.Leaf);
        // Both elements list the same five states in the same order, so one index drives them
        // together. State 1 gives a faint amber veil and a solid amber frame, while states 2 and 3
        // darken the veil and clear the frame.
        var states = new StateGroup
        {
            Elements =
            [
                States(cell.Face.AddArea("veil").Paint(Color.Clear), 0.18f, Widgets.Sunken.WithAlpha(0.65f)),
                States(cell.Face.AddArea("glow").Paint(Shapes.Frame(8, 4), Color.Clear), 1, Color.Clear),
            ],
        };
        cell.StateAnimation = cell.Object.AddComponent(states);
        return cell;

        static StateElementBase States(Image image, float glow, Color dimmed) =>
            image.Tints(
                ("plain", Color.Clear),
                ("won", Palette.Amber.WithAlpha(glow)),
                ("passed", dimmed),
                ("gotten", dimmed),
                ("rare", ShopCells.Rare.WithAlpha(glow))
            );
    }

    static KeyPose Rolled(float degrees, float height) =>
        new() { { "dice", new PartPose(Angles.ToRotation(0, 0, degrees), new Vector3(0, height, 0), Vector3.One) } };
}
