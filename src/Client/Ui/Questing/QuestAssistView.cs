using System.Numerics;
using Emberhold.Client.Common.Following;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Questing;

/// <summary>The marker over the guided target and the path to it.</summary>
public sealed class QuestAssistView : Component
{
    const float MinStepSquared = 1e-10f;

    bool isMarkerEnabled = true;
    Vector3[] targetPath = [];
    Vector3[] renderedPath = [];

    public required ArrowMarkerView TargetMarker { get; init; }

    public required LineRenderer GlowingPath { get; init; }

    /// <summary>The guided place, also while the marker is hidden in favour of a widget's; null if there is none.</summary>
    public Vector3? MarkedPoint { get; private set; }

    /// <summary>Rate of the exponential approach to a new path, per second.</summary>
    public float PathSmoothingSpeed { get; init; } = 10;

    /// <summary>Seconds by which the path's start leads the player, to offset the smoothing's lag.</summary>
    public float PathLeadTime { get; init; } = 0.1f;

    /// <summary>Sets the heights between which the marker bobs. With neither above 0 it stays hidden.</summary>
    public void SetMarkerAnimationParams(float startY, float endY)
    {
        isMarkerEnabled = startY > 0 || endY > 0;
        if (isMarkerEnabled)
            TargetMarker.SetStartEndPosition(startY, endY);
        else
            HideMarker();
    }

    /// <param name="isVisible">False only remembers the place.</param>
    public void SetMarkerPosition(Vector3 position, bool isVisible)
    {
        MarkedPoint = position;
        TargetMarker.Object.Active = isMarkerEnabled && isVisible;
        TargetMarker.BaseY = position.Y;
        TargetMarker.Transform.Position = position with { Y = TargetMarker.Transform.Position.Y };
    }

    public void HideMarker()
    {
        MarkedPoint = null;
        TargetMarker.Object.Active = false;
    }

    /// <summary>Glides to a path with the same number of points, and jumps to any other.</summary>
    public void SetPath(Vector3[] points)
    {
        GlowingPath.Object.Active = true;
        targetPath = points;
        if (renderedPath.Length == points.Length)
            return;
        renderedPath = [.. points];
        ShowPath();
    }

    public void TickSmoothing(float deltaTime, Vector3 sourceVelocity)
    {
        var (blend, count, hasMoved) = (1 - MathF.Exp(-PathSmoothingSpeed * deltaTime), renderedPath.Length, false);
        for (var i = 0; i < count && deltaTime > 0; i++)
        {
            var lead = PathLeadTime * (count < 2 ? 1 : 1 - (float)i / (count - 1));
            var step = (targetPath[i] + sourceVelocity * lead - renderedPath[i]) * blend;
            if (step.LengthSquared() < MinStepSquared)
                continue;
            renderedPath[i] += step;
            hasMoved = true;
        }
        if (hasMoved)
            ShowPath();
    }

    public void ClearPath()
    {
        targetPath = renderedPath = [];
        GlowingPath.SetPoints([]);
        GlowingPath.Object.Active = false;
    }

    void ShowPath()
    {
        // One repeat a metre, so that the dashes have the same length on every path.
        GlowingPath.Repeats = NavMeshHelper.ComputePathLength(renderedPath);
        GlowingPath.SetPoints(renderedPath);
    }
}
