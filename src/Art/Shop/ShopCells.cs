/*
 * Supplies the pieces that the shop's cards, dialogs and box screens are put together from. The
 * methods add child objects to a parent and return the component or object that the caller goes on
 * to fill or position. Larger pieces are made of smaller ones: rows and grids call Reward, ribbons
 * and status lines call AddBadge, and AddMarks gathers ribbon and badges into a ShopPackContainer.
 * A named reward cell is 24 wider and 44 taller than its face, and several methods repeat those
 * two numbers, so they have to change together.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Shop;
using Emberhold.Client.Ui.Shop.Packs;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Shop;

/// <summary>The small pieces that shop cards and dialogs are made of.</summary>
static class ShopCells
{
    /// <summary>
    /// The same colour is written out as a literal in ShopCards.Fade, so a change here has to be
    /// made there too.
    /// </summary>
    public static readonly Color Surface = Color.FromHex("#20262D");
    public static readonly Color Rare = Color.FromHex("#9CC8E0");

    public static readonly Sprite Clock = KitIcons.Icon(
        "clock",
        "M12 2.5A9.5 9.5 0 1 1 11.99 2.5Z M10.9 6V13H17V10.8H13.1V6Z"
    );

    /// <summary>
    /// The cells share these clips. Show grows past full size to 1.18 and settles at 1, hide swings
    /// from 1 down to 0.01, and pulse starts and ends at 1, so repeating it does not change the
    /// size.
    /// </summary>
    static readonly AnimationClip[] CellClips =
    [
        Scaling(ShopPackDialogItemController.ShowClip, 0.35f, 0.05f, 1.18f, 1),
        Scaling(ShopPackDialogItemController.HideClip, 0.2f, 1, 0.9f, 0.01f),
        Scaling(ShopPackDialogItemController.PulseClip, 0.4f, 1, 1.16f, 1),
    ];

    /// <summary>Adds one reward cell.</summary>
    public static ShopPackDialogItemController Reward(SceneObject parent, float size, bool isNamed = false) =>
        Reward(parent, size, new ShopPackDialogItemController(), isNamed);

    /// <summary>
    /// Takes the controller from the caller, so a subclass can be used, as the dice screen does. It
    /// fills the controller's fields first and attaches it to the new root at the end.
    /// </summary>
    public static T Reward<T>(SceneObject parent, float size, T cell, bool isNamed = false)
        where T : ShopPackDialogItemController
    {
        // The root holds the room for the name: a cell of size 88 becomes 112 by 132, with 12 more
        // on each side and 44 more below.
        var root = SceneObject.Rectangle("reward", parent).Sized(size + (isNamed ? 24 : 0), size + (isNamed ? 44 : 0));
        var slot = root.AddPinned("slot", Anchors.Top, 0, 0, size, size);
        // The clips address this part by the name "face" and play from the root. Only the face
        // scales, while the root keeps its size, so neighbours in a row or grid do not shift.
        var face = cell.Face = slot.AddArea("face");
        // The face has to catch the pointer for the tooltip to work. PassPointer turns this off
        // again.
        face.Paint(Widgets.Sunken).IsPointerTarget = true;
        var frame = face.AddArea("frame").Paint(Shapes.Frame(8, 2), KitColors.Hairline);
        // State 0 reuses the frame's starting colour, so a cell that is set back to plain looks as
        // it did when built.
        cell.FrameControl = frame.Tints(("plain", frame.Color), ("framed", Rare));
        cell.Icon = ItemTiles.Picture(face, null);
        cell.Count = ItemCells.CountLabel(face);
        (cell.Count.Object.Active, cell.Count.FontSize) = (true, size < 72 ? 17 : 22);
        cell.OverheadLabel = face.AddArea("more").Write(TextStyle.Hud(size / 3));
        cell.Tooltip = face.AddComponent<ItemTooltipTrigger>();
        cell.Animation = root.AddComponent(new ClipPlayer(CellClips));
        if (isNamed)
        {
            // A child of the face, so that the two grow and vanish together.
            cell.Name = face.AddText((TextStyle.Paragraph with { Size = 17 }).Centered).Shrinking();
            // Negative insets reach outside the face: 12 beyond each side and 44 below. With size
            // 88 the name starts at 92 and ends at 132, which leaves it 40 high.
            cell.Name.Rect.Stretch(left: -12, bottom: -44, right: -12, top: size + 4);
        }
        return root.AddComponent(cell);
    }

    /// <summary>Adds a row of reward cells.</summary>
    public static RewardCells AddRewards(
        this SceneObject parent,
        int count,
        float size,
        bool isNamed = false,
        float align = 0.5f
    )
    {
        // Small cells get tighter gaps. The height follows the cell's own height, with 44 more for
        // names.
        var row = parent.AddRow(size < 72 ? 6 : 12, align).Sized(height: size + (isNamed ? 44 : 0));
        // The collection expression runs the query at once, so the cells are created here, and
        // Items has the same order as the row.
        return row.AddComponent(
            new RewardCells { Items = [.. Enumerable.Range(0, count).Select(_ => Reward(row, size, isNamed))] }
        );
    }

    /// <summary>Adds a grid of named reward cells.</summary>
    public static RewardCells AddRewardGrid(this SceneObject parent, int columns, int rows, float size)
    {
        // Has to equal the size that Reward gives a named cell, or the names would overlap the
        // next row or leave gaps.
        var grid = parent.AddGrid(columns, new Vector2(size + 24, size + 44), 8);
        return grid.AddComponent(
            new RewardCells
            {
                Items = [.. Enumerable.Range(0, columns * rows).Select(_ => Reward(grid, size, isNamed: true))],
            }
        );
    }

    /// <summary>
    /// Rows are centred and start at the top, since the alignment is 0.5 across and 1 upwards.
    /// </summary>
    public static SceneObject AddGrid(this SceneObject parent, int columns, Vector2 cellSize, float spacing)
    {
        var grid = SceneObject.Rectangle("grid", parent);
        grid.AddComponent(
            new GridLayout
            {
                Columns = columns,
                CellSize = cellSize,
                Spacing = new Vector2(spacing),
                Alignment = new Vector2(0.5f, 1),
            }
        );
        return grid;
    }

    /// <summary>Adds a sunken showcase with a pool of warm light.</summary>
    public static SceneObject AddShowcase(this SceneObject parent)
    {
        var showcase = SceneObject.Rectangle("showcase", parent);
        showcase.Paint(KitColors.Showcase);
        showcase.AddArea("light").Paint(Gradients.Glow, Palette.DuskLow.WithAlpha(0.42f));
        return showcase;
    }

    /// <summary>
    /// The picture starts without a sprite, and the inset keeps it clear of the showcase's edges on
    /// all four sides.
    /// </summary>
    public static Image AddPicture(this SceneObject showcase, float inset = 12)
    {
        var picture = ItemTiles.Picture(showcase, null);
        picture.Rect.Stretch(inset, inset, inset, inset);
        return picture;
    }

    /// <summary>Adds a hidden plate around a text, and returns the text.</summary>
    public static CustomText AddBadge(
        this SceneObject parent,
        Color plate,
        Color ink,
        Sprite? icon = null,
        float height = 28
    )
    {
        // It is the plate that is hidden, not the text that is returned. To show the badge, the
        // text's parent has to be made active.
        var badge = parent.AddRow(6, 0.5f).Sized(height: height).Hidden();
        badge.GetComponent<Row>()!.Padding = new Edges(10, 0, 10, 0);
        badge.Paint(plate, 6);
        if (icon is not null)
            badge.AddIcon(icon, 18, ink);
        // Badges of the default height 28 get size 16, and the taller status plates of 48 or 64
        // get 19.
        return badge.AddText(new TextStyle(height > 32 ? 19 : 16, ink, IsHeading: true));
    }

    /// <summary>State 0 is amber, 1 green and 2 red.</summary>
    public static RibbonView AddRibbon(this SceneObject parent)
    {
        var host = parent.AddRow(0);
        var text = host.AddBadge(Palette.Amber, Widgets.Sunken).Object;
        // AddBadge returns only its text, so the plate is found as the text's parent. This depends
        // on the text being a direct child of the plate.
        var plate = text.Parent!.GetComponent<Image>()!;
        // The view sits on the host row, which stays active, and not on the plate, which starts
        // hidden and is handed over as Root.
        return host.AddComponent(
            new RibbonView
            {
                Root = text.Parent,
                Text = text.AddComponent<TermText>(),
                States = plate.Tints(("amber", Palette.Amber), ("green", KitColors.Leaf), ("red", KitColors.Danger)),
            }
        );
    }

    /// <summary>Overlays an area with a pack's ribbon and profit at the left, and its timer and limit at the right.</summary>
    public static void AddMarks(this SceneObject area, ShopPackContainer container)
    {
        var (left, right) = (Corner(0), Corner(1));
        container.Ribbon = left.AddRibbon();
        container.ProfitLabel = left.AddBadge(KitColors.Leaf, Widgets.Sunken);
        container.TimerLabel = right.AddBadge(Widgets.Raised, Palette.Bone, Clock);
        container.LimitLabel = right.AddBadge(Widgets.Raised, Palette.Bone);

        // ShopDialogLayouts.Panels climbs two parents from the timer text to reach this corner, so
        // another level between the corner and its badges would make it move the wrong object.
        SceneObject Corner(float x)
        {
            var corner = area.AddArea("marks", 8).Floating();
            corner.AddComponent(new Column { Spacing = 4, Alignment = new Vector2(x, 1) });
            return corner;
        }
    }

    public static CustomText AddStatus(this SceneObject parent, float height) =>
        parent.AddBadge(Widgets.Sunken, KitColors.Warning, KitIcons.Lock, height);

    /// <summary>Adds a price on a dark plate.</summary>
    public static PriceTag AddPrice(this SceneObject parent, float height)
    {
        var row = parent.AddRow(8, 0.5f).Sized(height: height);
        row.GetComponent<Row>()!.Padding = new Edges(14, 0, 14, 0);
        row.Paint(Widgets.Sunken, 6);
        var old = row.AddText(TextStyle.Caption with { Size = 20 });
        // The old amount starts switched off, and its strike line is a child of it, so the two
        // appear and vanish together.
        old.Object.Active = false;
        var strike = old.Object.AddArea("strike").Paint(null, KitColors.Warning).Rect;
        (strike.AnchorMin, strike.AnchorMax, strike.SizeDelta) = (
            Anchors.Left,
            new Vector2(1, 0.5f),
            new Vector2(4, 2)
        );
        // The old amount is already in the row, and the initializers then add the icon and the
        // amount, so the price reads in that order.
        return row.AddComponent(
            new PriceTag
            {
                OldAmount = old,
                Icon = row.AddIcon(null, 28),
                Amount = row.AddText(TextStyle.Number with { Size = 24 }),
            }
        );
    }

    /// <summary>Adds a button with its price inside.</summary>
    /// <param name="isAlternative">Slate, because it is one of several.</param>
    /// <param name="showsGoods">Adds the first reward beside the caption, to tell several buttons apart.</param>
    public static PaymentButton AddBuyButton(this SceneObject parent, bool isAlternative, bool showsGoods = false)
    {
        var button = parent.AddButton("ui_store_buy", isPrimary: !isAlternative);
        var root = button.Root.Sized(height: 64);
        root.GetComponent<Row>()!.Padding = new Edges(10, 0, 10, 0);
        // Without showsGoods this stays null, and a caller may assign Goods later. The cell lets
        // the pointer through so that it does not block the button beneath it.
        var goods = showsGoods ? root.AddRewards(1, 52).PassPointer() : null;
        // The caption is already in the row, so the goods have to move forward to stand at its
        // left.
        goods?.Object.MoveToFirst();
        return root.AddComponent(
            new PaymentButton
            {
                Root = root,
                Button = button,
                Price = root.AddPrice(44),
                Goods = goods,
                SubmitKeyTip = KitButtons
                    .AddKeyTip(root, "submit_button", isAlternative ? Palette.Bone : Widgets.Sunken)
                    .Tip,
            }
        );
    }

    /// <summary>Lets clicks through to the button behind the cells, at the cost of their tooltips.</summary>
    public static RewardCells PassPointer(this RewardCells cells)
    {
        // Relies on the Image that Reward paints on each face; a cell whose face had none would
        // fail here.
        foreach (var cell in cells.Items)
            cell.Face.GetComponent<Image>()!.IsPointerTarget = false;
        return cells;
    }

    /// <summary>Scales the child named "face".</summary>
    public static AnimationClip Scaling(string name, float seconds, float from, float middle, float to) =>
        new ClipBuilder(name, seconds).Pose(0, Scaled(from)).Pose(0.55f, Scaled(middle)).Pose(1, Scaled(to)).Build();

    /// <summary>
    /// Changes the scale alone and keeps the rest of the resting pose. The key must match the name
    /// of the child to be animated, which is why ShopDialogLayouts renames its level label to
    /// "face".
    /// </summary>
    static KeyPose Scaled(float scale) => new() { { "face", PartPose.Rest with { Scale = new Vector3(scale) } } };
}
