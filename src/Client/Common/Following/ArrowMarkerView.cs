using System.Numerics;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Following;

/// <summary>Bobs a marker between two world heights.</summary>
public sealed class ArrowMarkerView : Component, IUpdate
{
    /// <summary>UI units from the tip to the arrow's upper end, which a button or panel must not cover.</summary>
    const float ArrowHeight = 55;

    /// <summary>UI units to each side of the tip, so that a tip between two buttons meets one of them.</summary>
    const float TipMargin = 10;

    /// <summary>Seconds between searches for widgets while the tip stays in place on screen. Each takes about 0.3 ms.</summary>
    const double SearchInterval = 0.1;

    /// <summary>UI units below the tip in which the marker would seem to point at a button or panel.</summary>
    static readonly float[] PointedDistances = [0, 45, 90];

    readonly List<SceneObject> found = [];
    float fromY = 1;
    float toY = 1.5f;
    float time;
    bool meetsWidget;
    Vector2 searchedTip;
    double nextSearch;

    /// <summary>Seconds from one height to the other.</summary>
    public float Duration { get; init; } = 1;

    /// <summary>
    /// Hidden while the marker's tip is outside this camera's picture, and where a button or panel would cover it or seem to be its
    /// target. Optional.
    /// </summary>
    public (MeshRenderer Arrow, Camera Camera)? Sight { get; init; }

    /// <summary>The world height from which the two heights are measured.</summary>
    public float BaseY { get; set; }

    /// <summary>Restarts the motion, unless the heights are unchanged.</summary>
    public void SetStartEndPosition(float setFromY, float setToY)
    {
        if ((fromY, toY) != (setFromY, setToY))
            (fromY, toY, time) = (setFromY, setToY, 0);
    }

    public void Update()
    {
        time = (time + World.Time.Delta / Duration) % 2;
        var progress = Ease.InOutCubic(1 - Math.Abs(time - 1));
        Transform.Position = Transform.Position with { Y = BaseY + float.Lerp(fromY, toY, progress) };
        if (Sight is not var (arrow, camera))
            return;
        // For the whole motion, so that it does not switch the marker on and off.
        var (tip, highestTip, screen) = (
            FindTip(camera, Math.Min(fromY, toY)),
            FindTip(camera, Math.Max(fromY, toY)),
            World.Screen.Size
        );
        var isInPicture = tip is { X: >= 0, Y: >= 0 } && tip.X <= screen.X && tip.Y <= screen.Y;
        var hasMoved = Vector2.Distance(tip, searchedTip) > TipMargin * World.Interface.PixelsPerUnit;
        if (isInPicture && (hasMoved || World.Time.RealNow >= nextSearch))
        {
            (searchedTip, nextSearch) = (tip, World.Time.RealNow + SearchInterval);
            meetsWidget = MeetsWidget(tip, highestTip);
        }
        arrow.Enabled = isInPicture && !meetsWidget;
    }

    Vector2 FindTip(Camera camera, float height) =>
        camera.WorldToScreen(Transform.Position with { Y = BaseY + height }).AsVector2();

    bool MeetsWidget(Vector2 tip, Vector2 highestTip)
    {
        found.Clear();
        Find(highestTip, ArrowHeight);
        Find(highestTip, 0);
        foreach (var distance in PointedDistances)
            Find(tip, -distance);
        return found.Count > 0;

        void Find(Vector2 point, float rise)
        {
            var unit = World.Interface.PixelsPerUnit;
            World.Interface.FindAt(point + new Vector2(-TipMargin, rise) * unit, found);
            World.Interface.FindAt(point + new Vector2(TipMargin, rise) * unit, found);
        }
    }
}
