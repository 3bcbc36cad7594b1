using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

public enum Axis
{
    Horizontal,
    Vertical,
}

/// <summary>
/// A widget's desired size along one axis; negative means unspecified. Spare space is shared in proportion to the
/// flexible weights.
/// </summary>
public readonly record struct LayoutSize(float Min = -1, float Preferred = -1, float Flexible = -1);

/// <summary>A component that contributes to its rectangle's layout size.</summary>
public interface ILayoutSize
{
    /// <summary>The height is queried after the width has been applied.</summary>
    LayoutSize GetSize(Axis axis);

    /// <summary>The highest priority on an object wins; among equals, the largest size.</summary>
    int Priority => 0;
}

static class LayoutSizes
{
    /// <summary>Combines an object's components. Results are non-negative, and preferred is at least min.</summary>
    public static LayoutSize Of(RectTransform rect, Axis axis)
    {
        var (min, preferred, flexible) = (new Choice(), new Choice(), new Choice());
        var components = rect.Object.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is ILayoutSize provider && components[i].IsOn)
            {
                var size = provider.GetSize(axis);
                min.Offer(size.Min, provider.Priority);
                preferred.Offer(size.Preferred, provider.Priority);
                flexible.Offer(size.Flexible, provider.Priority);
            }
        return new LayoutSize(min.Size, Math.Max(preferred.Size, min.Size), flexible.Size);
    }

    struct Choice()
    {
        int priority = int.MinValue;

        public float Size { get; private set; }

        public void Offer(float size, int from)
        {
            if (size < 0 || from < priority)
                return;
            Size = from > priority ? size : Math.Max(Size, size);
            priority = from;
        }
    }
}
