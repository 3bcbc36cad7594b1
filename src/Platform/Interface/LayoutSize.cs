using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

public enum Axis
{
    Horizontal,
    Vertical,
}

/// <summary>
/// What a widget would like to measure along one axis. Below 0 means that it does not care. Flexible ones share what is
/// left over by these numbers.
/// </summary>
public readonly record struct LayoutSize(float Min = -1, float Preferred = -1, float Flexible = -1);

/// <summary>A component that has a say in how large its rectangle is laid out.</summary>
public interface ILayoutSize
{
    /// <summary>The height is asked for after the width has been set.</summary>
    LayoutSize GetSize(Axis axis);

    /// <summary>Where several components of an object differ, the highest decides; among equals, the largest size.</summary>
    int Priority => 0;
}

static class LayoutSizes
{
    /// <summary>What all components of an object want together; never below 0, and preferred at least as much as the least.</summary>
    public static LayoutSize Of(RectTransform rect, Axis axis)
    {
        var (min, preferred, flexible) = (new Choice(), new Choice(), new Choice());
        var components = rect.Object.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is ILayoutSize wish && components[i].IsOn)
            {
                var size = wish.GetSize(axis);
                min.Hear(size.Min, wish.Priority);
                preferred.Hear(size.Preferred, wish.Priority);
                flexible.Hear(size.Flexible, wish.Priority);
            }
        return new LayoutSize(min.Size, Math.Max(preferred.Size, min.Size), flexible.Size);
    }

    struct Choice()
    {
        int priority = int.MinValue;

        public float Size { get; private set; }

        public void Hear(float size, int from)
        {
            if (size < 0 || from < priority)
                return;
            Size = from > priority ? size : Math.Max(Size, size);
            priority = from;
        }
    }
}
