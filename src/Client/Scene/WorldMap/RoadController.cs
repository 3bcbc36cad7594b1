using System.Numerics;
using Emberhold.Client.Common.Tweens;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.WorldMap;

/// <summary>The area in which roads may run once a map region is open.</summary>
/// <param name="Collider">Covers the area; used only for raycasts and path queries.</param>
public sealed record MapBorder(string TierId, SceneObject Root, Collider Collider);

/// <summary>Generates and draws the road of a trip: a cubic Bézier curve that stays inside the open regions.</summary>
public sealed class RoadController : Component
{
    public const float Height = 0.15f;

    const float SampleSpacing = 0.2f;

    MapBorder border = null!;

    /// <summary>In the order in which the regions open.</summary>
    public required List<MapBorder> MapBorders { get; init; }

    public required LineRenderer WalkLineRenderer { get; init; }

    public required LineRenderer RunLineRenderer { get; init; }

    /// <summary>Gives the detour when the curve leaves the border.</summary>
    public WalkableSurface? Surface { get; init; }

    public Vector3[] Positions { get; private set; } = [];

    /// <summary>Picks the last border whose region is open, or else the first.</summary>
    public void Init(Predicate<string> isTierOpen)
    {
        border = MapBorders.FindLast(candidate => isTierOpen(candidate.TierId)) ?? MapBorders[0];
        foreach (var candidate in MapBorders)
            candidate.Root.Active = candidate == border;
        Surface?.Build(border.Collider);
    }

    /// <param name="signA">The side to which the first half bends; <paramref name="signB"/> is that of the second.</param>
    public void Generate(Vector3 from, Vector3 to, float signA, float signB, bool isRun)
    {
        var count = (Vector3.Distance(from, to) / SampleSpacing).ToInt();
        var bulge = new Vector3(to.Z - from.Z, 0, from.X - to.X) / 5;
        var (first, second) = (
            Vector3.Lerp(from, to, 0.25f) + bulge * signA,
            Vector3.Lerp(from, to, 0.75f) + bulge * signB
        );
        List<Vector3> curve = [];
        for (var i = 1; i <= count - 2; i++)
            curve.Add(SplineAnimation.CubicSplineDraw3D(from, first, second, to, (float)i / count));
        curve.Add(to);

        var points = curve.TrueForAll(IsInsideBorder) ? curve : FindDetour(from, to);
        Positions = [.. points.Select(point => point with { Y = Height })];
        WalkLineRenderer.SetPoints(Positions);
        RunLineRenderer.SetPoints(Positions);
        SetState(isRun);
    }

    public void SetState(bool isRun) => (RunLineRenderer.Enabled, WalkLineRenderer.Enabled) = (isRun, !isRun);

    /// <summary>Moves the colour change between the road behind and the road ahead.</summary>
    public void SetProgress(float fraction)
    {
        var line = RunLineRenderer.Enabled ? RunLineRenderer : WalkLineRenderer;
        if (line.Colors is not { } colors)
            return;
        (colors[0], colors[1]) = ((fraction, colors[0].Color), (fraction + 0.001f, colors[1].Color));
        line.Colors = colors;
    }

    public void Clear()
    {
        WalkLineRenderer.Enabled = RunLineRenderer.Enabled = false;
        WalkLineRenderer.SetPoints([]);
        RunLineRenderer.SetPoints([]);
    }

    bool IsInsideBorder(Vector3 point) => border.Collider.Raycast(point with { Y = 10 }, -Vector3.UnitY, 100, out _);

    IReadOnlyList<Vector3> FindDetour(Vector3 from, Vector3 to)
    {
        var path = new NavigationPath();
        if (World.Navigation.FindPath(from, to, path) && path.Status == PathStatus.Complete)
            return path.Corners;
        Log.Debug("NavMeshPath Fail");
        return [from, to];
    }
}

/// <summary>A polyline that is sampled by the fraction of its length.</summary>
public sealed class GlobalMapRoad
{
    readonly Vector3[] positions;

    /// <summary>Cumulative length at each position.</summary>
    readonly float[] lengths;

    /// <param name="positions">At least one.</param>
    public GlobalMapRoad(Vector3[] positions)
    {
        this.positions = positions;
        lengths = new float[positions.Length];
        for (var i = 1; i < positions.Length; i++)
            lengths[i] = lengths[i - 1] + Vector3.Distance(positions[i - 1], positions[i]);
    }

    public float Distance => lengths[^1];

    public Vector3 GetPosition(float fraction)
    {
        var length = Math.Clamp(fraction, 0, 1) * Distance;
        var index = Array.BinarySearch(lengths, length);
        if (index >= 0)
            return positions[index];
        var next = ~index;
        return Vector3.Lerp(
            positions[next - 1],
            positions[next],
            (length - lengths[next - 1]) / (lengths[next] - lengths[next - 1])
        );
    }
}
