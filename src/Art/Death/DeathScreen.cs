/*
 * Builds the screen shown after the player's death: a vignette, a dark band and, on the band, the
 * caption, the cause, a status text and the revive button. Build collects these in a
 * DeathScreenContainer and returns the controller that holds it. The root starts hidden and fully
 * transparent, and an AlphaAnimation is set up to fade it in.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Ui.Death;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;
using SkiaSharp;

namespace Emberhold.Art.Death;

static class DeathScreen
{
    const int Order = 40;

    /// <summary>Lets the player see the character fall before the panel covers the scene.</summary>
    const float Delay = 1.2f;

    /// <summary>Share of the screen's height.</summary>
    const float BandHeight = 0.42f;

    static readonly Sprite Ember = Shapes.Icon(
        "dying ember",
        "M12.500 2C13 5.500 10 6.500 10.800 9.500C9.200 8 9.500 4.500 12.500 2ZM12 11C14.500 13 16 14.500 16 16.500A4 3.500 0 0 1 8 16.500C8 14.500 11 13.500 12 11ZM3 21L21 19.400V21L3 22.600ZM3 19.400L21 21V22.600L3 21Z"
    );

    /// <summary>Darkness that closes in from the edges.</summary>
    static readonly Sprite Vignette = Gradients.Radial(
        "death vignette",
        1.42f,
        [new SKColor(8, 10, 13, 60), new SKColor(8, 10, 13, 120), new SKColor(8, 10, 13, 245)],
        [0.2f, 0.5f, 1]
    );

    /// <summary>The dark band behind the texts, with a soft upper edge.</summary>
    static readonly Sprite Band = Gradients.Linear(
        "death band",
        isVertical: true,
        [new SKColor(8, 10, 13, 0), new SKColor(8, 10, 13, 190), new SKColor(8, 10, 13, 235)],
        [0, 0.35f, 1]
    );

    public static DeathScreenController Build(SceneObject parent)
    {
        var canvas = SceneObject.Rectangle("death screen", parent);
        canvas.AddComponent(new Canvas { Order = Order, MinWidth = ScreenFrame.MinCanvasWidth });
        var root = canvas.AddArea("root").Hidden();
        root.AddComponent(new Image { Sprite = Vignette });
        var band = root.AddArea("band");
        // Keeps the band at the full width and in the lowest 42 percent of the screen, for example
        // about 454 of 1080 units.
        band.Rect.AnchorMax = new Vector2(1, BandHeight);
        band.Paint(Band, Color.White);

        // Below the body, which lies in the middle of the picture.
        var texts = band.AddArea("texts");
        // With the column aligned to the bottom centre, the texts stack upwards from 40 units
        // above the screen's edge.
        texts.Rect.Stretch(bottom: 40);
        texts.AddComponent(new Column { Alignment = new Vector2(0.5f, 0), Spacing = 14 });
        var title = texts.AddRow(20, align: 0.5f);
        title.AddIcon(Ember, 64, Palette.Rust * 1.4f);
        var caption = Line(title, 56);
        caption.Font = Font.Heading;
        var cause = texts.AddRow(24, align: 0.5f);
        // Tile, reason and time alive share one row, in the order they are added.
        var weapon = ItemTiles.Tile(cause, 72);
        var reason = Line(cause, 30);
        var timeAlive = Line(cause, 24);
        timeAlive.Color = TextStyle.Caption.Color;
        // The satchel is pinned outside this label, from 96 to 16 units left of it, and so takes
        // no room in the column.
        var status = Line(texts, 24);
        status.LineSpacing = 10;
        // A child of the text, because it is hidden with it.
        status
            .Object.AddAssetIcon("Icons/Items/satchel", 80)
            .Rect.Pin(Anchors.Left, new Vector2(-96, 0), new Vector2(80));
        // Adds to the column's own spacing: 14 + 8 + 14 puts 36 units between the status and the
        // button.
        SceneObject.Rectangle("gap", texts).Sized(height: 8);
        var revive = texts.AddButton("ui_death_revive", isPrimary: true, binding: "submit_button").Button;
        revive.Object.Name = "revive";
        revive.Object.Sized(width: 360);

        // The initializer also adds the transparent Group to the root and the animation to the
        // canvas, outside the hidden root. Once started, the fade waits 1.2 seconds and lasts one,
        // so the screen is fully visible after 2.2.
        var container = new DeathScreenContainer
        {
            Root = root,
            CaptionLabel = caption,
            ReasonLabel = reason,
            TimeLife = timeAlive,
            StatusSubtitle = status,
            WeaponCellGo = weapon,
            WeaponIcon = ItemTiles.Picture(weapon, null),
            ReviveButton = revive,
            BackgrounAnimation = canvas.AddComponent(
                new AlphaAnimation
                {
                    CanvasGroup = root.AddComponent(new Group { Alpha = 0 }),
                    From = 0,
                    To = 1,
                    Delay = Delay,
                    Duration = 1,
                }
            ),
        };
        // The inner call runs first, so the container is on the canvas before the controller is
        // added.
        return canvas.AddComponent(new DeathScreenController { Container = canvas.AddComponent(container) });
    }

    /// <summary>
    /// Makes an empty, centred label whose text is filled in later. Wrapping is off, so a long text
    /// stays on one line unless it contains line breaks.
    /// </summary>
    static Label Line(SceneObject parent, float size)
    {
        var label = Widgets.Text(parent, "", size);
        (label.Alignment, label.Wraps) = (TextAlignment.Centered, false);
        return label;
    }
}
