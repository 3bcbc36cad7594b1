using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Markers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Locations;

public sealed class BrittleIceTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DangerZoneIsVisibleOnIce(bool isBroken)
    {
        var picture = StageRun.Photograph(new MarkedIce(isBroken), 640, 360, after: 0.5);
        // Splinters and cracks cover single pixels.
        var colors = Enumerable.Range(-20, 40).Select(x => picture[320 + x, 180 + x]).ToList();
        Assert.True(colors.Average(color => color.R) > colors.Average(color => color.B) + 0.05f);
    }

    /// <summary>A danger zone around the middle of the ice, seen from above.</summary>
    sealed class MarkedIce(bool isBroken) : Stage
    {
        public override string Name => "marked ice";

        public override void Build(World world)
        {
            var root = world.Scene.Create("root");
            var ice = world.Assets.Find<Template>("Decor/brittle_ice")!.Create<LocationDecorController>(root);
            if (isBroken)
                ice.Object.GetComponentInChildren<DecorDestruction>()!.Break();
            world
                .Assets.Find<Template>(
                    $"{SfxInstanceController.TemplateFolder}Pooled/{CircleAreaFieldController.PoolKey}"
                )!
                .Create<CircleAreaFieldController>(root)
                .Init(position: default, rotation: default, seconds: 1, radius: 2, angle: 360, follow: null);
            var sun = world.Scene.Create("sun");
            sun.Transform.Rotation = Daylight.RotationAt(12);
            Daylight.At(12).Apply(world.Graphics, sun.AddComponent<SunLight>());
            var camera = world.Scene.Create("camera");
            camera.Transform.Position = new Vector3(0, 12, -6);
            camera.Transform.LookAt(Vector3.Zero);
            camera.AddComponent(new Camera { FieldOfView = 26 });
        }
    }
}
