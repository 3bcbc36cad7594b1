using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Settings;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Settings;

static class SettingsScreen
{
    const int NotificationRows = 6;

    static readonly Sprite Speaker = Shapes.Icon(
        "speaker",
        "M3 9H7L12 4.500V19.500L7 15H3ZM14.500 8.200A4.600 4.600 0 0 1 14.500 15.800L13.800 14.200A2.800 2.800 0 0 0 13.800 9.800ZM16.300 4.500A8.600 8.600 0 0 1 16.300 19.500L15.500 17.900A6.800 6.800 0 0 0 15.500 6.100Z"
    );
    static readonly Sprite Display = Shapes.Icon("display", "M2 4H22V17H13V19H17V21H7V19H11V17H2ZM4 6V15H20V6Z");
    static readonly Sprite Keyboard = Shapes.Icon(
        "keyboard",
        "M2 6H22V18H2ZM4.500 8.500V10.500H6.500V8.500ZM8.800 8.500V10.500H10.800V8.500ZM13.200 8.500V10.500H15.200V8.500ZM17.500 8.500V10.500H19.500V8.500ZM7 13.500V15.500H17V13.500Z"
    );

    public static SettingsDialog Build(SceneObject canvas)
    {
        var frame = new ScreenFrame(canvas, SettingsDialog.Id, "camp");
        frame.AddTitle("ui_settings_title");

        var options = frame.AddPanel("options", 780);
        ScreenFrame.AddCaption(options, Speaker, "ui_settings_sound_caption", out _);
        var music = Switches.OnOff(AddSetting(options, "ui_settings_music"));
        var sound = Switches.OnOff(AddSetting(options, "ui_settings_sound"));
        options.AddDivider();
        ScreenFrame.AddCaption(options, Display, "ui_settings_graphics_caption", out _);
        var quality = Switches.Quality(AddSetting(options, "ui_settings_quality"));
        var fps = Switches.OnOff(AddSetting(options, "ui_settings_fps"));
        options.AddDivider();
        ScreenFrame.AddCaption(options, KitIcons.Book, "ui_settings_game_caption", out _);
        var language = Widgets.Dropdown(AddSetting(options, "ui_settings_language"));
        var notificationsCell = AddSetting(options, "ui_settings_notifications");
        var notifications = notificationsCell.AddButton("ui_settings_notifications_button");
        notifications.Root.Sized(width: 240);
        var server = AddLine(options, "", out var account);
        var showId = account.AddButton("ui_settings_copy_id");
        var id = options.AddText(TextStyle.Paragraph with { Size = 17 });

        var help = frame.AddPanel("help", 560);
        ScreenFrame.AddCaption(help, Keyboard, "ui_settings_keys_caption", out _);
        AddKeyList(help);
        SceneObject.Rectangle("gap", help).FillHeight();
        var connect = help.AddButton("ui_settings_dialog_google_play_button_1");
        var pages = help.AddRow();
        var license = pages.AddButton("ui_settings_link_license");
        var links = ((string[])["terms", "privacy", "blog", "chat"]).ToDictionary(
            static link => $"{link}_url",
            link => pages.AddButton($"ui_settings_link_{link}").Button
        );
        var version = help.AddText(TextStyle.Caption);

        var container = new SettingsDialogContainer
        {
            MusicToggle = music,
            SoundToggle = sound,
            FpsToggle = fps,
            QualityToggle = quality,
            Dropdown = language,
            NotificationsRow = notificationsCell.Parent!,
            NotificationsButton = notifications.Button,
            ConnectButton = connect.Button,
            ConnectButtonLocalize = connect.ButtonLocalize!,
            UIDButton = showId.Button,
            UIDLabel = id,
            ServerNameLabel = server,
            GameVersionText = version,
            LicenseButton = license.Button,
            LinkButtons = links,
        };
        var host = new SceneObject("settings controller", canvas);
        return host.AddComponent(
            new SettingsDialog { Frame = frame.Container, Container = host.AddComponent(container) }
        );
    }

    public static NotificationsDialogController Notifications()
    {
        var dialog = new NotificationsDialogController();
        var window = new DialogWindow(dialog, DialogIcons.Letter, DialogWindow.Medium);
        window.AddTitle("ui_settings_notifications");
        window.AddText("ui_notifications_dialog_text");
        for (var i = 0; i < NotificationRows; i++)
        {
            var toggle = Widgets.Toggle(window.Panel, "");
            var description = toggle.Object.GetComponentInChildren<Label>()!.Object.AddComponent<TermText>();
            dialog.Items.Add(
                toggle.Object.AddComponent(
                    new NotificationItemController { Toggle = toggle, Description = description }
                )
            );
        }
        dialog.CancelButton = window.AddButton("ui_button_cancel");
        window.AddConfirm("ui_button_ok");
        return dialog;
    }

    /// <summary>Adds a labelled row and returns the cell that takes its control.</summary>
    static SceneObject AddSetting(SceneObject panel, string term)
    {
        AddLine(panel, term, out var cell);
        return cell;
    }

    static CustomText AddLine(SceneObject panel, string term, out SceneObject cell)
    {
        var row = panel.AddRow(16).Sized(height: Widgets.Height);
        var label = row.AddText(TextStyle.Label, term).Shrinking();
        label.Object.FillWidth().Sized(height: 40);
        cell = row.AddRow().Sized(width: 424);
        return label;
    }

    static void AddKeyList(SceneObject panel)
    {
        var list = panel.AddColumn(10);
        foreach (
            var (keys, action) in ((string, string)[])
                [
                    ("W A S D", "walk"),
                    ("E", "use_button"),
                    ("ui_key_space", "attack_button"),
                    ("Q T", "quick_slots"),
                    ("R", "crossbow_button"),
                    ("ui_key_ctrl", "right_perk_button"),
                    ("P", "left_perk_button"),
                    ("Tab", "inventory_button"),
                    ("V", "recipes_button"),
                    ("B", "builder_button"),
                    ("Z", "shop_button"),
                    ("F", "confirm"),
                    ("Esc", "back"),
                    ("F11", "fullscreen"),
                ]
        )
        {
            var row = list.AddRow(6).Sized(height: 34);
            row.AddText(TextStyle.Label with { Size = 20 }, $"ui_action_{action}").Object.FillWidth();
            foreach (var key in keys.Split(' '))
                AddKeyCap(row, key);
        }
    }

    /// <param name="key">The name or the term of the key.</param>
    static void AddKeyCap(SceneObject row, string key)
    {
        var cap = SceneObject.Rectangle("key", row).Sized(height: 34);
        cap.AddComponent(new Row { Padding = new Edges(12, 0, 12, 0), Alignment = Anchors.Center });
        cap.Paint(Widgets.Raised, 6);
        var style = new TextStyle(18, Palette.Bone, IsHeading: true);
        if (key.StartsWith("ui_", StringComparison.Ordinal))
            cap.AddText(style, key);
        else
            cap.AddText(style).Text = KeyTip.NameOf(key);
    }
}
