/*
 * Builds inventory slots from scene objects and arranges them in scrolling grids. Cell creates the
 * visuals, stores references to them in a container and connects that to a controller, which
 * changes them from then on. Grid fills a ScrollingGrid with such cells and gives its controller a
 * delegate for adding more. The static Face sprites are shared by the slots as backgrounds for
 * their states. CountLabel and Overlay also serve tiles and grid cells elsewhere in the kit, and
 * they return hidden labels that the user must show.
 */
using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.Questing;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using SkiaSharp;

namespace Emberhold.Art.Kit;

/// <summary>Inventory slots and grids of them.</summary>
static class ItemCells
{
    public const float Size = 104;
    public const float Gap = 8;
    /// <summary>
    /// Five cells have four gaps between them, hence the subtracted Gap in the width below: 5 *
    /// (104 + 8) - 8 = 552, plus the padding on both sides.
    /// </summary>
    public const int Columns = 5;

    /// <summary>The width of a panel that holds one grid.</summary>
    public const float PanelWidth = Columns * (Size + Gap) - Gap + 2 * ScreenFrame.PanelPadding;

    public static readonly Sprite Normal = Face("#161A20", "#1F252D", "#4A5561");
    public static readonly Sprite Selected = Face("#2A2620", "#55401F", "#F2A33A", edgeWidth: 3);
    public static readonly Sprite Special = Face("#1B2722", "#2B4035", "#45604F");

    static readonly Sprite Accepting = Face("#22301F", "#3E5230", "#A9CB78", edgeWidth: 2.5f);
    /// <summary>
    /// With eight digits, the first two are the alpha: 10 is 16 of 255, so the face is barely
    /// visible. Both gradient colours are equal, which makes it flat.
    /// </summary>
    static readonly Sprite Blocked = Face("#10171B20", "#10171B20", "#0E77808A");
    static readonly TextOutline Outline = new(Widgets.Sunken, 2);

    /// <param name="placeholder">A silhouette shown while the slot is empty.</param>
    public static InventoryCellController Cell(SceneObject parent, Sprite? placeholder = null) =>
        Cell(parent, new InventoryCellController(), placeholder);

    /// <summary>
    /// Connects a controller supplied by the caller to new visuals. The container is complete
    /// before the controller receives it, and the root joins its parent last, so the parent gets a
    /// finished cell.
    /// </summary>
    public static InventoryCellController Cell(SceneObject parent, InventoryCellController view, Sprite? placeholder)
    {
        var root = SceneObject.Rectangle("cell").Sized(Size, Size);
        root.Rect.Size = new Vector2(Size);
        // Initialisers run in the order written and each one adds a child, so this is also the
        // drawing order: hover, placeholder, lock, icon, labels. The placeholder starts visible
        // because a new slot is empty, while the icon, lock, hover and labels start hidden.
        var container = new InventoryCellContainer
        {
            Root = root,
            Background = root.AddComponent(new Image { Sprite = Normal }),
            Highlight = root.AddArea("hover").Hidden().Paint(Palette.Bone.WithAlpha(0.07f)).Object,
            Placeholder = placeholder is null
                ? null
                : root.AddIcon(placeholder, 56, Palette.Stone.WithAlpha(0.4f)).Object,
            LockIcon = root.AddIcon(KitIcons.Lock, 36, Palette.Stone.WithAlpha(0.45f)).Object.Hidden(),
            Icon = root.AddIcon(null, Size - 22),
            Tooltip = root.AddComponent<ItemTooltipTrigger>(),
            UiAssistTarget = root.AddComponent(new UiAssistTarget()),
            CountLabel = CountLabel(root),
            NameLabel = Overlay(root, new TextStyle(15, Palette.Bone), TextAlignment.Bottom | TextAlignment.Center),
            InactiveSprite = Normal,
            InactiveSpecialSprite = Special,
            ActiveSprite = Selected,
            HighlightSprite = Accepting,
            BlockedSprite = Blocked,
        };
        // Stretched, because the cells of a full backpack are flatter.
        container.Icon.Object.Hidden().Rect.Stretch(11, 11, 11, 11);
        // Has to come after the container exists, as it fills in two of its members. It also puts
        // the gauge above the icon.
        AddGauge(container);
        view.Container = root.AddComponent(container);
        root.AddComponent(new InventoryCellGestures(root.AddComponent(view)));
        root.SetParent(parent);
        return view;
    }

    /// <summary>
    /// Adds a faint, hidden second icon to a finished cell and shares the cell's tooltip. The
    /// tooltip is not null here because Cell sets it for each container.
    /// </summary>
    public static ItemGhost Ghost(InventoryCellController cell)
    {
        var icon = cell.Object.AddIcon(null, Size - 22, Color.White.WithAlpha(0.35f));
        icon.Object.Hidden();
        return new ItemGhost(icon, cell.Container.Tooltip!) { UnknownSprite = DialogIcons.Question };
    }

    /// <summary>Adds the number in the bottom right corner of a slot or tile.</summary>
    public static CustomText CountLabel(SceneObject cell) =>
        Overlay(cell, TextStyle.Number with { Size = 22 }, TextAlignment.Bottom | TextAlignment.Right);

    /// <summary>Adds a grid that shows some rows and scrolls when the inventories have more cells.</summary>
    public static InventorySlotsController Grid(SceneObject panel, int rows, out ScrollView scroll)
    {
        scroll = ScrollingGrid(panel, new Vector2(Size), Columns);
        // The last row needs no gap: 4 rows give 4 * 112 - 8 = 440. Expects at least one row.
        scroll.Object.Sized(height: rows * (Size + Gap) - Gap);
        // The delegates below need this local, because a lambda cannot capture an out parameter.
        var content = scroll.Content.Object;
        return panel.AddComponent(
            new InventorySlotsController
            {
                Root = panel,
                Cells = [.. Enumerable.Range(0, rows * Columns).Select(_ => Cell(content))],
                MinSlots = rows * Columns,
                AddCell = () => Cell(content),
            }
        );
    }

    /// <summary>Adds an empty scrolling grid whose scroll bar lies in the panel's padding.</summary>
    public static ScrollView ScrollingGrid(SceneObject panel, Vector2 cellSize, int columns)
    {
        var scroll = Widgets.Scroll(panel);
        // Lets the viewport fill the whole scroll area, so the bar, moved 16 to the right, takes
        // no width from the cells.
        scroll.Content.Object.Parent!.Rect.Stretch();
        scroll.VerticalBar!.Object.Rect.AnchoredPosition = new Vector2(16, 0);
        // Without its track, the bar is invisible while everything fits.
        scroll.VerticalBar.GetComponent<Image>()!.Color = Color.Clear;
        scroll.Content.Object.AddComponent(
            new GridLayout
            {
                CellSize = cellSize,
                Spacing = new Vector2(Gap),
                Columns = columns,
            }
        );
        // Sizes the content to its rows, which gives the scroll view its scrolling range as cells
        // are added.
        scroll.Content.Object.AddComponent<ContentFitter>();
        return scroll;
    }

    /// <summary>Adds the icon that follows the pointer during a drag. Add it last, so that it is drawn on top.</summary>
    public static DragAndDropCellController DragImage(SceneObject root)
    {
        var layer = root.AddArea("drag layer").Isolated();
        var icon = layer.AddIcon(null, Size);
        // The controller sits on the layer and hides only the icon, so it stays active itself
        // between drags.
        return layer.AddComponent(new DragAndDropCellController { Root = icon.Object.Hidden(), Icon = icon });
    }

    /// <summary>
    /// Adds a strip 4 wide and 104 - 24 = 80 high at the left edge. Only the track is hidden; the
    /// fill is its child and appears with it.
    /// </summary>
    static void AddGauge(InventoryCellContainer container)
    {
        var track = SceneObject.Rectangle("durability", container.Root).Hidden();
        track.Rect.Pin(new Vector2(0, 0.5f), new Vector2(8, 0), new Vector2(4, Size - 24));
        track.Paint(Color.Black.WithAlpha(0.5f), 2);
        (container.DurabilityGo, container.DurabilityBar) = (track, track.AddArea("fill").Paint(Color.White, 2));
        container.DurabilityBar.FillMethod = FillMethod.FromBottom;
    }

    /// <summary>
    /// The label starts hidden, so setting its text is not enough to show it. Text too long for the
    /// cell ends in an ellipsis.
    /// </summary>
    public static CustomText Overlay(SceneObject cell, TextStyle style, TextAlignment alignment)
    {
        var text = cell.AddText(style with { Alignment = alignment });
        text.Object.Hidden().Rect.Stretch(8, 4, 8, 4);
        (text.Outline, text.Overflow) = (Outline, TextOverflow.Ellipsis);
        return text;
    }

    /// <summary>A rounded square with a vertical gradient and an outline.</summary>
    static Sprite Face(string top, string bottom, string edge, float edgeWidth = 1.5f) =>
        new(
            "cell",
            new Vector2(Size),
            canvas =>
            {
                var area = new SKRect(0, 0, Size, Size);
                // A stroke lies half on each side of its path. Moving the path in by half the
                // width, 1.5 for an edge of 3, keeps the outline inside the sprite.
                area.Inflate(-edgeWidth / 2, -edgeWidth / 2);
                using var gradient = SKShader.CreateLinearGradient(
                    default,
                    new SKPoint(0, Size),
                    [SKColor.Parse(top), SKColor.Parse(bottom)],
                    SKShaderTileMode.Clamp
                );
                using var paint = new SKPaint { IsAntialias = true, Shader = gradient };
                canvas.DrawRoundRect(area, 8, 8, paint);
                (paint.Shader, paint.Color) = (null, SKColor.Parse(edge));
                (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, edgeWidth);
                // Reuses the paint for the outline. Its shader had to be cleared first, since a
                // shader takes precedence over the colour and the edge would show the gradient.
                canvas.DrawRoundRect(area, 8, 8, paint);
            }
        )
        {
            // Keeps the corners unstretched when a cell is resized. They take up the radius plus
            // half the edge, at most 8 + 1.5 = 9.5, so 12 covers them.
            Border = new Edges(12),
        };
}
