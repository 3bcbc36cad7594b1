using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Hud;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Kit;

/// <summary>
/// Builder for a full screen: a place as its backdrop, a header with the currency and the close button, a row of panels, and a
/// notice line below them. The frame is as wide as its active panels.
/// </summary>
sealed class ScreenFrame
{
    public const float PanelPadding = 24;

    /// <summary>Canvas width that holds the widest screen.</summary>
    public const float MinCanvasWidth = 1800;

    const float PanelHeight = 832;

    /// <param name="place">The picture behind the screen, see <see cref="ScreenBackdrop"/>. Null if each dialog adds its own.</param>
    public ScreenFrame(SceneObject canvas, string name, string? place)
    {
        var root = canvas.AddArea(name).Hidden();
        ScreenBackdrop.Add(root, place);
        var window = SceneObject.Rectangle("window", root).AsColumn(16);
        window.Rect.AnchoredPosition = new Vector2(0, 20);
        window.AddComponent(new ContentFitter { FitsWidth = true });
        Header = window.AddRow(32).Sized(height: 64);
        Body = window.AddRow(16);
        // In the screen's corner, out of the way of the tooltips of the topmost items.
        var corner = root.AddPinned("corner", Anchors.TopRight, -24, -24, 480, Widgets.Height);
        corner.AddComponent(new Row { Spacing = 12, Alignment = new Vector2(1, 0.5f) });
        Container = root.AddComponent(
            new ScreenFrameContainer
            {
                Root = root,
                CurrencyController = AddCurrency(corner),
                CloseButton = corner.AddCloseButton(),
                Notice = AddNotice(root),
            }
        );
        Container.CloseButton.Object.Guided("ui_screen_close_button", afterTask: true);
    }

    public ScreenFrameContainer Container { get; }

    /// <summary>The row at the left of the header, for a title or tabs.</summary>
    public SceneObject Header { get; }

    /// <summary>The row that holds the panels.</summary>
    public SceneObject Body { get; }

    /// <summary>Adds another picture behind the screen, for a dialog that shares this frame.</summary>
    public SceneObject AddPlace(string place) => ScreenBackdrop.AddPicture(Container.Root, place);

    /// <summary>Adds a full-height panel whose children form a column.</summary>
    public SceneObject AddPanel(string name, float width) =>
        Widgets.Panel(Body, name).AsColumn(16, PanelPadding).Sized(width, PanelHeight);

    /// <param name="term">Empty when a controller sets the text.</param>
    public CustomText AddTitle(string term = "") => Header.AddText(TextStyle.Title, term);

    /// <summary>Adds tabs to the header; the first is selected unless <paramref name="bar"/> says otherwise.</summary>
    public T AddTabs<T>(T bar, params (string Id, string Term, Sprite Icon)[] tabs)
        where T : TabBar
    {
        var row = Header.AddRow(40);
        bar.Tabs = [.. tabs.Select(tab => AddTab(row, tab.Id, tab.Term, tab.Icon))];
        bar.SelectedId = bar.SelectedId == "" ? tabs[0].Id : bar.SelectedId;
        return row.AddComponent(bar);
    }

    /// <summary>Adds the first row of a panel: an icon and a caption, with room for more at the right.</summary>
    public static CustomText AddCaption(SceneObject panel, Sprite icon, string term, out SceneObject row)
    {
        row = panel.AddRow(12).Sized(height: 40);
        row.AddIcon(icon, 28, Palette.Stone);
        var caption = row.AddText(TextStyle.Heading, term).Shrinking(18);
        caption.Object.FillWidth().Sized(height: 40);
        return caption;
    }

    static TabView AddTab(SceneObject row, string id, string term, Sprite icon)
    {
        var tab = row.AddRow(14).Sized(height: 64);
        tab.Name = id;
        tab.AddComponent(new Image { Color = Color.Clear });
        tab.AddComponent<Button>();
        var underline = SceneObject.Rectangle("underline", tab).Floating();
        underline.Rect.Stretch(top: 60);
        var (image, text) = (tab.AddIcon(icon, 32), tab.AddText(TextStyle.Title with { Size = 34 }, term));
        var dim = Palette.Bone.WithAlpha(0.5f);
        var states = new StateGroup
        {
            Elements =
            [
                underline.Paint(Color.Clear, 2).Tints(("normal", Color.Clear), ("selected", Palette.Amber)),
                image.Tints(("normal", dim), ("selected", Palette.Amber)),
                text.Tints(dim, Palette.Bone),
            ],
        };
        return tab.AddComponent(new TabView { Id = id, States = tab.AddComponent(states) });
    }

    static CurrencyController AddCurrency(SceneObject corner)
    {
        var row = corner.AddChip(static chip => chip.AddCurrencyIcon(36), out var amount);
        var container = new CurrencyContainer { Text = amount, BuyButton = row.AddIconButton(KitIcons.Plus, 36) };
        return row.AddComponent(new CurrencyController { Container = row.AddComponent(container) });
    }

    static LabelNotifyController AddNotice(SceneObject root)
    {
        var notice = SceneObject.Rectangle("notice", root).Isolated();
        notice.Rect.Pin(new Vector2(0.5f), new Vector2(0, -PanelHeight / 2 - 64), new Vector2(0, 52));
        var label = notice.AsPill(24, padding: 32);
        label.Color = Palette.Amber;
        return notice.AddComponent(new LabelNotifyController { Label = label, AlphaAnimation = notice.Flash(2.2f) });
    }
}
