using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Following;

/// <summary>Bobs a marker between two world heights.</summary>
public sealed class ArrowMarkerView : Component, IUpdate
{
    float fromY = 1;
    float toY = 1.5f;
    float time;

    /// <summary>Seconds from one height to the other.</summary>
    public float Duration { get; init; } = 1;

    /// <summary>Hidden while the marker's tip is outside this camera's picture. Optional.</summary>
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
        var (tip, screen) = (camera.WorldToScreen(Transform.Position), World.Screen.Size);
        arrow.Enabled = tip is { X: >= 0, Y: >= 0 } && tip.X <= screen.X && tip.Y <= screen.Y;
    }
}
