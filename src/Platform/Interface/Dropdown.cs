using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>One choice out of several. Pressed, it lays the list of them over everything else, until one is taken.</summary>
public sealed class Dropdown : Control, IPointerClick
{
    /// <summary>Between the widget and its list.</summary>
    const float Gap = 4;

    IReadOnlyList<string> options = [];
    int value;
    SceneObject? list;

    /// <summary>Only when it really changed, whoever changed it.</summary>
    public event Action<int>? Changed;

    /// <summary>Shows what is chosen.</summary>
    public required Label Caption { get; set; }

    /// <summary>Makes the panel that the choices are put on, one below the other; it grows with them.</summary>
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
        // A press anywhere else meets this sheet and closes the list.
        list = SceneObject.Rectangle("choices", canvas.Object);
        list.Rect.Stretch();
        list.AddComponent(new Image { Color = Color.Clear });
        list.AddComponent(new Button { Look = ControlLook.Still }).Clicked += Close;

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
        Place(panel.Rect, canvas);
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

    /// <summary>Below the widget, or above it where the screen ends.</summary>
    void Place(RectTransform panel, Canvas canvas)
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
