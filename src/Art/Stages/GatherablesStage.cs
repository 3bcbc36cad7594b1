using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Every gatherable resource: small ones in front, trees behind.</summary>
public sealed class GatherablesStage : Stage
{
    public override string Name => "gatherables";

    public override void Build(World world)
    {
        var scene = world.Scene;
        Meadow.Build(scene.Create("ground"), worn: 0.3f);
        Row(4.5f, 3.6f, "spruce_0", "birch_0", "spruce_1", "birch_1", "spruce_2");
        Row(-2.2f, 2.2f, "boulder_0", "berry_bush_0", "deadwood", "berry_bush_1", "boulder_1");
        Row(-5, 1.5f, "pebbles_0", "nettles", "mushrooms_0", "herbs", "mushrooms_1", "pebbles_1");

        var sun = scene.Create("sun");
        sun.Transform.LocalAngles = new Vector3(38, 28, 0);
        sun.AddComponent(new SunLight());
        var camera = scene.Create("camera");
        camera.Transform.Position = new Vector3(0, 3.6f, -13.5f);
        camera.Transform.LookAt(new Vector3(0, 2.1f, 0));
        camera.AddComponent(new Camera { FieldOfView = 40 });

        void Row(float z, float gap, params ReadOnlySpan<string> names)
        {
            for (var i = 0; i < names.Length; i++)
                world
                    .Assets.Find<Template>($"Nature/{names[i]}")!
                    .Create(new Vector3((i - (names.Length - 1) / 2f) * gap, 0, z), Quaternion.Identity);
        }
    }
}
