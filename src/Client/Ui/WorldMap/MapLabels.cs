using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene.WorldMap;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.WorldMap;

/// <summary>Keeps the labels of places apart, inside the screen and clear of the HUD's panels while the map is dragged.</summary>
public sealed class MapLabels : Component, ILateUpdate
{
    const float Gap = 6;

    /// <summary>Speed at which a label leaves the screen, relative to its place.</summary>
    const float ExitSpeed = 8;

    readonly List<GlobalMapPointContainer> shown = [];
    readonly List<WidgetBox> taken = [];
    int panelCount;

    /// <summary>Height of a label relative to its point.</summary>
    public required float Offset { get; init; }

    /// <summary>Panels that labels make way for.</summary>
    public IReadOnlyList<RectTransform> Panels { get; set; } = [];

    public void LateUpdate()
    {
        var screen = new WidgetBox(
            ToLocal(World.Interface.ScreenToWorld(default)),
            ToLocal(World.Interface.ScreenToWorld(World.Screen.Size))
        );
        taken.Clear();
        foreach (var panel in Panels)
            if (panel.Object.ActiveInHierarchy)
            {
                var (min, max) = WidgetBox.Of(panel);
                taken.Add(new WidgetBox(ToLocal(new Vector3(min, 0)), ToLocal(new Vector3(max, 0))));
            }
        panelCount = taken.Count;
        shown.Clear();
        foreach (var child in Object.Children)
            if (child.GetComponent<GlobalMapPointContainer>() is { Root.Active: true } marker)
                shown.Add(marker);
        // From top to bottom, because overlapping labels are moved down.
        shown.Sort(static (a, b) => b.Transform.LocalPosition.Y.CompareTo(a.Transform.LocalPosition.Y));
        foreach (var marker in shown)
            Place(marker, screen);
    }

    void Place(GlobalMapPointContainer marker, WidgetBox screen)
    {
        var (label, point) = (marker.Button.Object.Rect, marker.Transform.LocalPosition.AsVector2());
        var size = label.Size + new Vector2(2 * Gap);
        var room = new WidgetBox(screen.Min + size / 2, screen.Max - size / 2);
        var onScreen = Vector2.Clamp(point, screen.Min, screen.Max);
        var center = Vector2.Clamp(point + new Vector2(0, Offset), room.Min, room.Max);
        if (onScreen != point)
            center += (point - onScreen) * ExitSpeed;
        else
            center = FindRoom(center, size);
        taken.Add(WidgetBox.Around(center, label.Size));
        label.AnchoredPosition = center - point;
    }

    Vector2 FindRoom(Vector2 center, Vector2 size)
    {
        const int attempts = 6;
        for (var attempt = 0; attempt < attempts; attempt++)
        {
            var box = WidgetBox.Around(center, size);
            var index = taken.FindIndex(box.Overlaps);
            if (index < 0)
                break;
            // Down, but up from a panel on the lower edge.
            var other = taken[index];
            var isBelow = index < panelCount && other.Max.Y < 0;
            center.Y = isBelow ? other.Max.Y + size.Y / 2 : other.Min.Y - size.Y / 2;
        }
        return center;
    }

    Vector2 ToLocal(Vector3 world) => Transform.PointToLocal(world).AsVector2();
}
