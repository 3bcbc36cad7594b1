using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Art.WorldMap;
using Emberhold.Client.Ui.Healing;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Players.Healing;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Healing;

/// <summary>Layouts of the healer's dialogs, and the icons of the brews.</summary>
static class HealerLayouts
{
    static readonly Sprite Flask = KitIcons.Icon(
        "flask",
        "M9 2H15V4H14V9L19.5 19A2 2 0 0 1 17.8 22H6.2A2 2 0 0 1 4.5 19L10 9V4H9Z"
    );

    static readonly (string Name, string Color, float Belly)[] Brews =
    [
        ("warmth", "#D9702E", 0.42f),
        ("speed", "#7FB069", 0.28f),
        ("armour", "#6F93B8", 0.36f),
    ];

    public static void Register(AssetLibrary assets)
    {
        foreach (var (name, color, belly) in Brews)
            assets.Add(
                $"Icons/Brews/{name}",
                () =>
                    ModelPicture.SharedIcon(
                        $"Icons/Brews/{name}",
                        128,
                        () => Bottle(Color.FromHex(color), belly),
                        new Vector3(15, 0, 0)
                    )
            );
    }

    public static HealerDialog Offer()
    {
        var dialog = new HealerDialog();
        var window = new DialogWindow(dialog, Flask, DialogWindow.Wide);
        window.AddTitle("ui_healer_caption");
        window.AddText("ui_healer_text");
        var cards = window.Panel.AddRow(16);
        for (var i = 0; i < PlayerHealerModel.SlotCount; i++)
            dialog.Items.Add(AddCard(cards));
        var timer = window.Panel.AddRow(align: 0.5f);
        timer.AddText(TextStyle.Caption, "ui_healer_time_left");
        dialog.Timer = timer.AddText(TextStyle.Caption with { Color = Palette.Amber });
        dialog.LaterButton = window.AddButton("ui_button_not_now");
        window.AddConfirm("ui_healer_drink");
        return dialog;
    }

    public static HealerDialogDarkScreen DarkScreen()
    {
        var host = SceneObject.Rectangle(nameof(HealerDialogDarkScreen));
        host.Rect.Stretch();
        var root = host.AddArea("root");
        root.AddComponent(new Image { Color = Color.FromHex("#07090C") });
        root.Active = false;
        var text = root.AddText(TextStyle.Heading.Centered, "ui_healer_dark_screen").Object;
        text.Rect.Stretch();
        return host.AddComponent(
            new HealerDialogDarkScreen
            {
                Root = root,
                CanvasGroup = root.AddComponent<Group>(),
                Text = text,
            }
        );
    }

    public static HealerItemRewardDialog Result()
    {
        var dialog = new HealerItemRewardDialog();
        var window = new DialogWindow(dialog, Flask);
        dialog.Icon = window.Panel.AddRow(align: 0.5f).AddIcon(null, 160);
        dialog.Caption = window.AddTitle();
        dialog.Text = window.AddText();
        dialog.DurationPanel = window.Panel.AddRow(align: 0.5f);
        dialog.DurationPanel.AddIcon(MapIcons.Clock, 22, Palette.Amber);
        dialog.Duration = dialog.DurationPanel.AddText(TextStyle.Label with { Color = Palette.Amber });
        window.AddConfirm("ui_button_ok");
        return dialog;
    }

    static HealerDialogItem AddCard(SceneObject row)
    {
        var card = SceneObject.Rectangle("brew", row).AsColumn(8, padding: 16).FillWidth().Sized(height: 288);
        card.AddComponent(new Image { Sprite = Shapes.Panel(12), Color = Widgets.Raised });
        var frame = card.AddOutline(Palette.Amber, 12).Object;
        return new HealerDialogItem(
            card.AddComponent<Button>(),
            frame,
            card.AddRow(align: 0.5f).AddIcon(null, 128),
            card.AddText(TextStyle.Number.Centered).Shrinking(),
            card.AddText(TextStyle.Paragraph.Centered)
        );
    }

    static Mesh Bottle(Color liquid, float belly)
    {
        var builder = new MeshBuilder { Color = liquid };
        builder.Lathe(
            [new(belly * 0.65f, 0), new(belly, 0.22f), new(belly * 0.9f, 0.48f), new(0.11f, 0.7f), new(0.1f, 0.88f)],
            9
        );
        builder.Color = Palette.Bone;
        builder.Lathe([new(0.125f, 0.72f), new(0.125f, 0.79f)], 9);
        builder.Color = Timber.Cut;
        builder.Lathe([new(0.08f, 0.88f), new(0.1f, 1.02f)], 7);
        return builder.Build("brew");
    }
}
