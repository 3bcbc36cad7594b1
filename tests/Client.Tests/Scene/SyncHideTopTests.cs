/*
 * Moves a guest in and out of a roof's trigger and records after each move whether the roof is
 * drawn.
 */
using System.Numerics;
using Emberhold.Client.Unused;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Scene;

public class SyncHideTopTests
{
    [Fact]
    public void RoofIsHiddenWhileTriggerIsOccupied()
    {
        using var test = new TestWorld();
        var roof = test.World.Scene.Create("roof");
        var renderer = roof.AddComponent(new MeshRenderer(new MeshBuilder().Build("roof"), new Material("lit")));
        roof.AddComponent(new BoxCollider { Size = new Vector3(4), IsTrigger = true });
        roof.AddComponent<SyncHideTop>();
        var guest = test.World.Scene.Create("guest");
        guest.AddComponent(new BoxCollider { Size = Vector3.One });

        var visibility = new List<bool>();
        // The trigger reaches 2 units from the centre and the guest half a unit, so they overlap
        // at 1 and are apart at 9. The repeated 1 checks that the roof stays hidden while the
        // guest remains inside.
        foreach (var x in (float[])[9, 1, 1, 9])
        {
            guest.Transform.Position = new Vector3(x, 0, 0);
            test.Run(0.1);
            visibility.Add(renderer.Enabled);
        }
        Assert.Equal([true, false, false, true], visibility);
    }
}
