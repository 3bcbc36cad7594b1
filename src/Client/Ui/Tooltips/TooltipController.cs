using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Tooltips;

/// <summary>The tooltip box: fills it in and keeps it on screen. Its pivot is the middle of its bottom edge.</summary>
public sealed class TooltipController : Component
{
    const float ScreenMargin = 10;
    const float SideGap = 60;

    Color defaultCaptionColor;
    Color defaultTextColor;

    public SceneObject Root { get; set; } = null!;

    public CustomText CaptionLabel { get; set; } = null!;

    public CustomText TextLabel { get; set; } = null!;

    public CustomText AdditionalTextLabel { get; set; } = null!;

    public SceneObject Separator { get; set; } = null!;

    public ContentFitter Fitter { get; set; } = null!;

    /// <summary>The width of a box with a text. One with a caption alone is as wide as that.</summary>
    public float Width { get; set; }

    public void Init()
    {
        (defaultCaptionColor, defaultTextColor) = (CaptionLabel.Color, TextLabel.Color);
        Hide();
    }

    public void Hide() => Root.Active = false;

    public void Show(TooltipParams param)
    {
        Root.Active = true;
        (CaptionLabel.Text, CaptionLabel.Color) = (param.Caption, param.CaptionColor ?? defaultCaptionColor);
        (TextLabel.Text, TextLabel.Color) = (param.Text, param.TextColor ?? defaultTextColor);
        TextLabel.Object.Active = param.Text != "";
        AdditionalTextLabel.Text = param.AdditionalText;
        AdditionalTextLabel.Object.Active = param.AdditionalText != "";
        Separator.Active = param.ShowSeparator;
        Fitter.FitsWidth = param is { Text: "", AdditionalText: "" };
        Root.Rect.Size = Root.Rect.Size with { X = Width };
        World.Interface.ArrangeNow(Root.Rect);
        var screen = World.Interface.ScreenToWorld(World.Screen.Size);
        var anchor = param.Position + param.Offset;
        Root.Rect.Position = new Vector3(Fit(anchor.AsVector2(), Root.Rect.Size, screen.AsVector2()), 0);
    }

    /// <summary>Moves a box that would pass the top edge sideways, towards the centre, then clamps it to the screen.</summary>
    static Vector2 Fit(Vector2 position, Vector2 size, Vector2 screen)
    {
        var halfWidth = size.X / 2;
        if (position.Y + size.Y + ScreenMargin > screen.Y)
            position.X += (position.X < screen.X / 2 ? 1 : -1) * (halfWidth + SideGap);
        var min = new Vector2(halfWidth + ScreenMargin, ScreenMargin);
        var max = screen - new Vector2(halfWidth + ScreenMargin, size.Y + ScreenMargin);
        return Vector2.Max(min, Vector2.Min(position, max));
    }
}
