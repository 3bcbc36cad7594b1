using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>A horizontal slider whose track is its own rectangle.</summary>
public sealed class Slider : Control, IPotentialDrag, IDrag
{
    float value;
    float minValue;
    float maxValue = 1;

    /// <summary>Raised when the value changes, by input or by code.</summary>
    public event Action<float>? Changed;

    /// <summary>Stretched from the left edge to the value.</summary>
    public RectTransform? Fill
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    public RectTransform? Handle
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    public float MinValue
    {
        get => minValue;
        set
        {
            minValue = value;
            Value = this.value;
            Show();
        }
    }

    public float MaxValue
    {
        get => maxValue;
        set
        {
            maxValue = value;
            Value = this.value;
            Show();
        }
    }

    /// <summary>Rounds the value to integers.</summary>
    public bool IsWhole { get; set; }

    public float Value
    {
        get => value;
        set
        {
            value = float.IsNaN(value) ? minValue : Math.Clamp(value, minValue, Math.Max(minValue, maxValue));
            if (IsWhole)
                value = MathF.Round(value);
            if (this.value == value)
                return;
            this.value = value;
            Show();
            Changed?.Invoke(value);
        }
    }

    public override void PointerDown(PointerEvent e)
    {
        base.PointerDown(e);
        MoveToPointer(e);
    }

    void IPotentialDrag.PotentialDrag(PointerEvent e) => e.UsesDragThreshold = false;

    void IDrag.Drag(PointerEvent e) => MoveToPointer(e);

    void MoveToPointer(PointerEvent e)
    {
        if (!IsUsable || e.Button != PointerButton.Primary)
            return;
        var rect = Object.Rect;
        var at = World.Interface.PointOn(rect, e.Position).X - rect.Min.X;
        Value = minValue + (maxValue - minValue) * Math.Clamp(at / Math.Max(rect.Size.X, 0.01f), 0, 1);
    }

    void Show()
    {
        var fraction = maxValue > minValue ? (value - minValue) / (maxValue - minValue) : 0;
        if (Fill is { } fill)
            fill.AnchorMax = fill.AnchorMax with { X = fraction };
        if (Handle is { } handle)
        {
            handle.AnchorMin = handle.AnchorMin with { X = fraction };
            handle.AnchorMax = handle.AnchorMax with { X = fraction };
        }
    }
}
