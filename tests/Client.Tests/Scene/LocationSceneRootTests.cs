/*
 * Checks that a location's floor can be walked on only while its root component is enabled, by
 * asking for the same path after each change of Enabled, with no frame run in between.
 */
using System.Numerics;
using Emberhold.Client.Unused;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Scene;

public class LocationSceneRootTests
{
    [Fact]
    public void PathsCrossTheFloorWhileTheSceneIsEnabled()
    {
        using var test = new TestWorld();
        var place = test.World.Scene.Create("place");
        var root = new LocationSceneRoot(place.AddComponent(new BoxCollider { Size = new Vector3(10, 1, 10) }));
        place.AddComponent(root);
        Assert.True(HasPath());
        root.Enabled = false;
        Assert.False(HasPath());
        root.Enabled = true;
        Assert.True(HasPath());

        // Both ends lie inside the floor, which spans -5 to 5 on x and z.
        bool HasPath() =>
            test.World.Navigation.FindPath(new Vector3(-4, 0, 0), new Vector3(4, 0, 0), new NavigationPath());
    }
}
