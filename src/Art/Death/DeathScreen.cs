using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Ui.Death;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Death;

static class DeathScreen
{
    const int Order = 40;

    /// <summary>Lets the player see the character fall before the panel covers the scene.</summary>
    const float Delay = 1.2f;

    static readonly Sprite Ember = Shapes.Icon(
        "dying ember",
        "M12.500 2C13 5.500 10 6.500 10.800 9.500C9.200 8 9.500 4.500 12.500 2ZM12 11C14.500 13 16 14.500 16 16.500A4 3.500 0 0 1 8 16.500C8 14.500 11 13.500 12 11ZM3 21L21 19.400V21L3 22.600ZM3 19.400L21 21V22.600L3 21Z"
    );

    public static DeathScreenController Build(SceneObject parent)
    {
        var canvas = SceneObject.Rectangle("death screen", parent);
        canvas.AddComponent(new Canvas { Order = Order, MinWidth = ScreenFrame.MinCanvasWidth });
        var root = canvas.AddArea("root").Hidden();
        root.AddComponent(new Image { Color = Color.FromHex("#0B0E12").WithAlpha(0.8f) });
        root.AddComponent(new Column { Alignment = new Vector2(0.5f), Spacing = 16 });

        var emblem = Sized(root, "emblem", 128, 128);
        emblem.Paint(Ember, Palette.Rust);
        var caption = Line(root, 64, Palette.Bone);
        caption.Font = Font.Heading;
        Sized(root, "rule", 320, 2).AddComponent(new Image { Color = Palette.Stone.WithAlpha(0.5f) });
        var reason = Line(root, 32, Palette.Bone);
        var weapon = ItemTiles.Tile(root, 96);
        var timeAlive = Line(root, 24, Palette.Stone);
        Sized(root, "gap", 0, 16);
        var status = Line(root, 24, Palette.Bone);
        Sized(root, "gap", 0, 16);
        var revive = root.AddButton("ui_death_revive", isPrimary: true, binding: "submit_button").Button;
        revive.Object.Name = "revive";
        revive.Object.Sized(width: 360);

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
        return canvas.AddComponent(new DeathScreenController { Container = canvas.AddComponent(container) });
    }

    static Label Line(SceneObject parent, float size, Color color)
    {
        var label = Widgets.Text(parent, "", size);
        (label.Color, label.Alignment, label.Wraps) = (color, TextAlignment.Centered, false);
        return label;
    }

    static SceneObject Sized(SceneObject parent, string name, float width, float height)
    {
        var box = SceneObject.Rectangle(name, parent);
        box.AddComponent(new LayoutElement { PreferredWidth = width, PreferredHeight = height });
        return box;
    }
}
