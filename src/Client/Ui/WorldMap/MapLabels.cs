using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene.WorldMap;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.WorldMap;

/// <summary>
/// Keeps the labels of places and the buttons over the player's point and destination apart, inside the screen and clear of
/// the HUD's panels, the edge pointers and the guidance marker while the map is dragged. Where a panel covers the guidance
/// marker or seems to be its target, the edge pointer replaces it.
/// </summary>
public sealed class MapLabels : Component, ILateUpdate
{
    const float Gap = 6;

    /// <summary>Metres below the guidance marker's tip in which it would seem to point at a panel.</summary>
    const float PointedDistance = 4.5f;

    readonly List<GlobalMapPointContainer> shown = [];
    readonly LabelSpace space = new();

    /// <summary>Height of a label relative to its point.</summary>
    public required float Offset { get; init; }

    /// <summary>Panels that labels and buttons make way for.</summary>
    public IReadOnlyList<RectTransform> Panels { get; set; } = [];

    /// <summary>The parts of the player's pin, which labels and buttons make way for too.</summary>
    public IReadOnlyList<RectTransform> Pin { get; set; } = [];

    /// <summary>The canvas of the pointers on the screen's edge.</summary>
    public required SceneObject Pointers { get; init; }

    /// <summary>Buttons with their height relative to their parent, which stands on their point. Labels make way for them.</summary>
    public IReadOnlyList<(RectTransform Button, float Offset)> Buttons { get; set; } = [];

    public required Camera Camera { get; init; }

    /// <summary>Size of the guidance marker in metres, and the heights of its tip during its motion.</summary>
    public required (Vector2 Size, float LowestTip, float HighestTip) Marker { get; init; }

    public void LateUpdate()
    {
        var screen = new WidgetBox(
            ToLocal(World.Interface.ScreenToWorld(default)),
            ToLocal(World.Interface.ScreenToWorld(World.Screen.Size))
        );
        space.Taken.Clear();
        foreach (var panel in Panels)
            Take(panel);
        var guidance = GameManager.Instance?.MapAssistHighlighter;
        var marker = guidance?.ActiveTarget is null ? null : guidance.Instance;
        marker?.Active = space.IsFree(GetMarkerArea(marker, Marker.LowestTip - PointedDistance));
        if (marker is { Active: true })
            space.Taken.Add(GetMarkerArea(marker, Marker.LowestTip));
        foreach (var part in Pin)
            Take(part);
        foreach (var child in Pointers.Children)
            if (child.GetComponent<MapFollowPointer>() is { } pointer)
            {
                pointer.IsTargetCovered = marker is { Active: false } && pointer.Target == guidance!.ActiveTarget;
                Take(pointer.Button.Object.Rect);
            }
        foreach (var (button, offset) in Buttons)
            if (button.Object.ActiveInHierarchy)
                Place(button, offset, screen);
        // The marker would seem to point at a label between its tip and the ground.
        if (marker is { Active: true })
            space.Taken.Add(GetMarkerArea(marker, bottom: 0));
        shown.Clear();
        foreach (var child in Object.Children)
            if (child.GetComponent<GlobalMapPointContainer>() is { Root.Active: true } place)
                shown.Add(place);
        // From top to bottom, because overlapping labels mostly move down. Those that have to move make way for the others.
        shown.Sort(static (a, b) => b.Transform.LocalPosition.Y.CompareTo(a.Transform.LocalPosition.Y));
        // No RemoveAll, whose delegate would be allocated every frame.
        for (var i = 0; i < shown.Count; )
            if (Place(shown[i].Button.Object.Rect, Offset, screen, mayMove: false))
                shown.RemoveAt(i);
            else
                i++;
        foreach (var place in shown)
            Place(place.Button.Object.Rect, Offset, screen);
    }

    void Take(RectTransform widget)
    {
        if (!widget.Object.ActiveInHierarchy)
            return;
        var (min, max) = WidgetBox.Of(widget);
        space.Taken.Add(new WidgetBox(ToLocal(new Vector3(min, 0)), ToLocal(new Vector3(max, 0))));
    }

    /// <summary>Returns the area of the marker's whole motion, so that nothing changes with it.</summary>
    /// <param name="bottom">Height of the area's lower edge in metres.</param>
    WidgetBox GetMarkerArea(SceneObject marker, float bottom)
    {
        var position = marker.Transform.Position;
        var side = Camera.Transform.Right * (Marker.Size.X / 2);
        var (lowest, highest) = (
            position + Vector3.UnitY * bottom,
            position + Vector3.UnitY * Marker.HighestTip + Camera.Transform.Up * Marker.Size.Y
        );
        return new WidgetBox(
            ToLocal(World.Interface.FromScene(Camera, lowest - side)),
            ToLocal(World.Interface.FromScene(Camera, highest + side))
        );
    }

    bool Place(RectTransform label, float offset, WidgetBox screen, bool mayMove = true)
    {
        var point = ToLocal(label.Object.Parent!.Transform.Position);
        var size = label.Size + new Vector2(2 * Gap);
        var room = new WidgetBox(screen.Min + size / 2, screen.Max - size / 2);
        var onScreen = Vector2.Clamp(point, screen.Min, screen.Max);
        var center = Vector2.Clamp(point + new Vector2(0, offset), room.Min, room.Max);
        // All of it leaves with its point, because a rest at the edge could not be read.
        if (onScreen != point)
            center = point + Vector2.Normalize(point - onScreen) * (size.X + size.Y);
        else if (!space.IsFree(WidgetBox.Around(center, size)))
        {
            if (!mayMove)
                return false;
            // Above, a label covers its landmark.
            center = space.FindNearest(WidgetBox.Around(center, size), screen, upwardCost: 2, downwardCost: 1).Center;
        }
        space.Taken.Add(WidgetBox.Around(center, label.Size));
        label.AnchoredPosition = center - point;
        return true;
    }

    Vector2 ToLocal(Vector3 world) => Transform.PointToLocal(world).AsVector2();
}
