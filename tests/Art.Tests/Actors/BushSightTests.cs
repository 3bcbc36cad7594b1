using System.Numerics;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Unused;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Actors;

public sealed class BushSightTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void NpcIsVisibleUntilItLeavesTheVolumeOrTheMarkerIsDisposed(bool leaves)
    {
        using var play = new PlayFixture();
        var deer = play.Spawn("deer").Model;
        deer.Visible = false;
        var volume = new SceneObject("sight", play.Battle.Object);
        var marker = volume.AddComponent<InBushVisibleMarckController>();
        marker.Init();
        volume.Transform.Position = deer.Position;
        volume.AddComponent(new SphereCollider { IsTrigger = true, Radius = 1 });
        play.Run(0.2);
        Assert.True(deer.Visible);

        if (leaves)
            volume.Transform.Position += Vector3.UnitX * 20;
        else
            marker.Dispose();
        play.Run(0.2);

        Assert.False(deer.Visible);
    }
}
