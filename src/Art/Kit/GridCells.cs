/*
 * Builds the cells of a grid in code and hands them to the grid view as templates. AddCellGrid
 * sets up the layout and a view that works from the one static catalogue. Its entries go through
 * Cell, which wraps a call of Build in a delegate, so a template can make a cell when one is
 * wanted. Build makes the same object tree for each profile; only the set of supported channels
 * differs. AddCheckBadge also works on tiles outside a grid, and Build uses it for the status
 * badge.
 */
using System.Numerics;
using Emberhold.Client.Ui.CellGrid;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Kit;

/// <summary>The cell templates of a <see cref="CellGridView"/>.</summary>
static class GridCells
{
    public const float Size = 112;

    /// <summary>Space that a top label needs above its cell.</summary>
    public const float LabelHeight = 36;

    static readonly ItemCellTheme Theme = new()
    {
        BackgroundSprite = Shapes.Panel(10),
        BackgroundColor = Widgets.Sunken,
        FillSprite = Shapes.Frame(10, 3),
        SubtleFillColor = Palette.Moss,
        StrongFillColor = Palette.Amber,
        SelectedSprite = Shapes.Frame(10, 4),
        DropCompatibleSprite = Shapes.Frame(10, 2),
        InteractionColor = Palette.Bone,
        RejectedColor = KitColors.Warning,
        StatusIcon = KitIcons.Check,
        StatusBadgeColor = Palette.Bone,
        LockColor = Palette.Amber,
    };

    /// <summary>
    /// Static initialisers run from top to bottom, so Theme, declared above, is set before a
    /// delegate from this catalogue can call Build and read it.
    /// </summary>
    static readonly CellVisualCatalog Catalog = new(
        "cells",
        new Dictionary<CellVisualProfileKey, Template>
        {
            [CellVisualProfileKey.Square100] = Cell(CellVisibleChannels.None),
            [CellVisualProfileKey.Square100Status] = Cell(Status),
            [CellVisualProfileKey.Square100StatusTopLabel] = Cell(Status | CellVisibleChannels.TopLabel),
            [CellVisualProfileKey.Square100Hint] = Cell(CellVisibleChannels.TypeHint),
            [CellVisualProfileKey.Square100Progress] = Cell(CellVisibleChannels.Progress),
        }
    );

    const CellVisibleChannels Basic =
        CellVisibleChannels.Icon
        | CellVisibleChannels.Count
        | CellVisibleChannels.Durability
        | CellVisibleChannels.Rarity;

    /// <summary>
    /// Cell joins these to Basic, so Square100Status supports 4 + 3 = 7 channels and
    /// Square100StatusTopLabel supports 8.
    /// </summary>
    const CellVisibleChannels Status =
        CellVisibleChannels.Lock | CellVisibleChannels.StatusBadge | CellVisibleChannels.AttentionBadge;

    /// <summary>
    /// The vertical spacing is 36 + 12 = 48: room for a top label, plus the same gap of 12 that
    /// separates the columns. The padding reserves one more label height at the edge, where no
    /// spacing applies.
    /// </summary>
    public static CellGridView AddCellGrid(this SceneObject parent, int columns)
    {
        var grid = SceneObject.Rectangle("cells", parent);
        grid.AddComponent(
            new GridLayout
            {
                CellSize = new Vector2(Size),
                Spacing = new Vector2(12, LabelHeight + 12),
                Padding = new Edges(0, 0, 0, LabelHeight),
                Columns = columns,
                Alignment = new Vector2(0.5f),
            }
        );
        // The pool is a hidden child of the grid, so cells parked under it are hidden with it.
        return grid.AddComponent(new CellGridView(Catalog, grid, SceneObject.Rectangle("pool", grid).Hidden()));
    }

    /// <summary>Adds a check mark on a green disc to the top right corner of a tile.</summary>
    public static SceneObject AddCheckBadge(this SceneObject tile, out Image icon)
    {
        var badge = SceneObject.Rectangle("check", tile);
        badge.Rect.AnchorMin = badge.Rect.AnchorMax = Vector2.One;
        (badge.Rect.AnchoredPosition, badge.Rect.Size) = (new Vector2(-10), new Vector2(32));
        badge.Paint(Shapes.Disc, Palette.Moss);
        icon = badge.AddIcon(KitIcons.Check, 20, Palette.Bone);
        return badge;
    }

    static Template Cell(CellVisibleChannels extras) => new("cell", () => Build(Basic | extras));

    static SceneObject Build(CellVisibleChannels channels)
    {
        var cell = SceneObject.Rectangle("cell");
        var pivot = cell.AddArea("pivot");
        // Later siblings are drawn over earlier ones, and arguments and tuple elements are
        // evaluated from left to right. The order of these statements is therefore the stacking
        // order: background, fill, highlight, rarity, hint, picture, count, then bars and badges.
        var surface = new ItemCellSurfaceLayer(Layer("background"), Layer("fill"), Layer("highlight"));
        var (rarity, hint) = (Layer("rarity"), pivot.AddIcon(null, Size / 2));
        var (icon, count) = (ItemTiles.Picture(pivot.AddArea("inset", 6), null), ItemCells.CountLabel(pivot));
        var (durability, progress) = (Bar(Color.White), Bar(Palette.Amber));
        var progressLabel = progress.Object.Parent!.AddText(TextStyle.Caption.Centered);
        progressLabel.Object.Rect.AnchoredPosition = new Vector2(0, 16);
        var attention = pivot.AddPinned("attention", Vector2.UnitY, -4, 4, 20, 20);
        attention.Paint(Shapes.Disc, Palette.Amber);
        var label = cell.AddText(TextStyle.Label.Centered).Shrinking();
        // Belongs to the cell and not to its pivot, unlike the other parts, and lies above the top
        // edge in the space that AddCellGrid leaves free.
        label.Object.Rect.Pin(new Vector2(0.5f, 1), new Vector2(0, LabelHeight + 2), new Vector2(Size, LabelHeight));
        cell.AddComponent(
            new ItemCellView
            {
                Theme = Theme,
                SupportedChannels = channels,
                Surface = surface,
                Content = new(pivot.Transform, icon, count, durability.Object.Parent, durability, hint),
                Progress = new(progress.Object.Parent, progress, progressLabel),
                Rarity = new(rarity),
                Overlay = new(pivot.AddIcon(KitIcons.Lock, 36), pivot.AddCheckBadge(out var check), check, attention),
                TopLabel = label,
            }
        );
        return cell;

        Image Layer(string name) => pivot.AddArea(name).Paint(Color.White);

        Image Bar(Color color)
        {
            var fill = pivot.AddBar(color, 6);
            // Pins the track, the parent of the fill, so both move together. Durability and
            // progress get the same place: 92 wide, 6 high, 8 above the bottom.
            fill.Object.Parent!.Rect.Pin(new Vector2(0.5f, 0), new Vector2(0, 8), new Vector2(Size - 20, 6));
            return fill;
        }
    }
}
