using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>Single-choice selector that opens its options in a popup list.</summary>
public sealed class Dropdown : Control, IPointerClick
{
    /// <summary>Distance between the widget and its popup.</summary>
    const float Gap = 4;

    IReadOnlyList<string> options = [];
    int value;
    SceneObject? list;

    /// <summary>Raised when the value changes, by input or by code.</summary>
    public event Action<int>? Changed;

    /// <summary>Shows the selected option.</summary>
    public required Label Caption { get; set; }

    /// <summary>Creates the popup panel, which stacks the options vertically and grows to fit them.</summary>
    public required Func<SceneObject, SceneObject> MakeList { get; set; }

    public required Func<SceneObject, string, Button> MakeOption { get; set; }

    public IReadOnlyList<string> Options
    {
        get => options;
        set
        {
            options = value;
            Close();
            Value = this.value;
            ShowChoice();
        }
    }

    public int Value
    {
        get => value;
        set
        {
            value = Math.Clamp(value, 0, Math.Max(options.Count - 1, 0));
            if (this.value == value)
                return;
            this.value = value;
            ShowChoice();
            Changed?.Invoke(value);
        }
    }

    public bool IsOpen => list.Exists();

    public void PointerClick(PointerEvent e)
    {
        if (IsUsable && e.Button == PointerButton.Primary)
            Open();
    }

    public void Open()
    {
        if (IsOpen || Canvas.Above(Object)?.Outermost is not { } canvas)
            return;
        // Full-screen blocker: a click outside the popup closes it.
        list = SceneObject.Rectangle("choices", canvas.Object);
        list.Rect.Stretch();
        list.AddComponent(new Image { Color = Color.Clear });
        list.AddComponent(new Button { Tints = ControlTints.None }).Clicked += Close;

        var panel = MakeList(list);
        for (var i = 0; i < options.Count; i++)
        {
            var choice = i;
            MakeOption(panel, options[i]).Clicked += () =>
            {
                Close();
                Value = choice;
            };
        }
        PositionPopup(panel.Rect, canvas);
        World.Interface.OpenDropdown = this;
    }

    public void Close()
    {
        if (list.Exists())
            list.Destroy();
        list = null;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Close();
    }

    void ShowChoice() => Caption.Text = value < options.Count ? options[value] : "";

    /// <summary>Positions the popup below the widget, or above it if the screen has no room.</summary>
    void PositionPopup(RectTransform panel, Canvas canvas)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        Object.Rect.GetWorldCorners(corners);
        var (low, high) = (canvas.Rect.PointToLocal(corners[0]), canvas.Rect.PointToLocal(corners[2]));
        panel.Pin(Vector2.Zero, Vector2.Zero, new Vector2(high.X - low.X, 0));
        World.Interface.ArrangeNow(panel);
        var below = low.Y - Gap - panel.Size.Y;
        var y = below >= canvas.Rect.Min.Y ? below : Math.Min(high.Y + Gap, canvas.Rect.Max.Y - panel.Size.Y);
        panel.AnchoredPosition = new Vector2(low.X, y) - canvas.Rect.Min;
    }
}
