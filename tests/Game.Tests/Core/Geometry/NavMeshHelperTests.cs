using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Core.Geometry;

/// <summary>Fixture: 20 m of ground with a pond at x below -8 and a closed 4 m wall around (5, 0, 5).</summary>
public sealed class NavMeshHelperTests : IDisposable
{
    readonly World world = new();

    public NavMeshHelperTests()
    {
        var ground = world.Scene.Create("ground");
        ground.Layer = Layers.Ground;
        var land = ground.AddComponent(
            new BoxCollider { Center = new Vector3(1, -0.5f, 0), Size = new Vector3(18, 1, 20) }
        );
        ground.AddComponent<WalkableSurface>().Build(land);
        for (var side = 0; side < 4; side++)
        {
            var wall = world.Scene.Create("wall");
            wall.Transform.Position = new Vector3(5, 1, 5) + Angles.Direction(side * 90) * 2;
            wall.Transform.Yaw = side * 90;
            wall.AddComponent(new NavigationObstacle { Size = new Vector3(4.2f, 2, 0.2f) });
        }
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void GroundProjectionIgnoresInputHeight()
    {
        Assert.True(GroundProjectionHelper.TryProject(new Vector3(1, 40, 2), out var grounded));
        Assert.Equal(new Vector3(1, 0, 2), grounded);
        Assert.False(GroundProjectionHelper.TryProject(new Vector3(-9, 1.5f, 2), out grounded));
        Assert.Equal(new Vector3(-9, 1.5f, 2), grounded);
    }

    [Fact]
    public void SnapRespectsMaxDistance()
    {
        Assert.True(NavMeshHelper.TrySnapToNavMesh(new Vector3(-9, 0, 2), 1.1f, out var snapped));
        Assert.Equal(-8, snapped.X, 0.01f);
        Assert.False(NavMeshHelper.TrySnapToNavMesh(new Vector3(-9, 0, 2), 0.9f, out snapped));
        Assert.Equal(new Vector3(-9, 0, 2), snapped);
        Assert.True(NavMeshHelper.IsPointOnNavMesh(new Vector3(5, 0, 5), 0.01f));
        Assert.False(NavMeshHelper.IsPointOnNavMesh(new Vector3(5, 0, 7), 0.3f));
    }

    // The last corner before the outer face of the wall lies at z = 2.54.
    [Theory]
    [InlineData(0f, -5f, 0.5f, -5f)]
    [InlineData(0f, 2.9f, 0.5f, 2.54f)]
    [InlineData(0f, 2.9f, 0.3f, null)]
    [InlineData(0f, 5f, 0.5f, null)]
    // Heights do not count: the ground of a mire lies below the points on it.
    [InlineData(0.4f, -5f, 0.3f, -5f)]
    public void FindPathRequiresEndWithinIndent(float targetY, float targetZ, float indent, float? endZ)
    {
        var path = NavMeshHelper.FindPath(new Vector3(5, 0, -8), new Vector3(5, targetY, targetZ), indent);
        Assert.Equal(endZ is not null, path is not null);
        if (path is not null)
            Assert.Equal(endZ!.Value, path[^1].Z, 0.02f);
    }

    [Theory]
    // On the navmesh: a direct path.
    [InlineData(5f, -5f, 0.5f, 5f, -5f)]
    // Inside the wall: the first snap finds the unreachable inner face.
    [InlineData(5f, 3.1f, 0.5f, null, null)]
    // A larger offset reaches the candidate point towards the start.
    [InlineData(5f, 3.1f, 2f, 5f, 1.6f)]
    [InlineData(5f, 5f, 0.5f, null, null)]
    // In the pond.
    [InlineData(-10f, 0f, 1f, null, null)]
    public void ReachablePathEndsAtTargetOrNearbyPoint(float x, float z, float offset, float? endX, float? endZ)
    {
        var path = NavMeshHelper.FindPathToReachablePoint(new Vector3(5, 0, -8), new Vector3(x, 0, z), offset);
        Assert.Equal(endX is not null, path is not null);
        if (path is null)
            return;
        Assert.Equal(new Vector3(5, 0, -8), path[0]);
        Assert.Equal(new Vector3(endX!.Value, 0, endZ!.Value), path[^1], (a, b) => Vector3.Distance(a, b) < 0.02f);
    }

    // Candidates 2 m from the player: the pond, free ground behind a rock, then free ground.
    [Theory]
    [InlineData(-5f, false, -7f, 0f)]
    [InlineData(-6.5f, false, -6.5f, 2f)]
    [InlineData(-6.5f, true, -4.5f, 0f)]
    // Inside the walls every candidate is blocked.
    [InlineData(5f, false, 5f, 5f)]
    public void SpawnPointIsReachableFromPlayer(float x, bool rock, float expectedX, float expectedZ)
    {
        if (rock)
        {
            var stone = world.Scene.Create("rock");
            stone.Layer = Layers.Obstacle;
            stone.Transform.Position = new Vector3(x, 0.5f, 1);
            stone.AddComponent(new BoxCollider { Size = new Vector3(0.5f) });
        }
        var player = new Vector3(x, 0, x > 0 ? 5 : 0);
        Assert.Equal(new Vector3(expectedX, 0, expectedZ), SpawnNpcNearPlayerPoint.GetSpawnPoint(player, 2));
    }
}
