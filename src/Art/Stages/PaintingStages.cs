using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>
/// Stages that produce the loading screen backgrounds. Retake them when the forest changes: <c>./play --stage
/// painting_fire --size 2560x1080 --picture content/pictures/fire.jpg</c>.
/// </summary>
static class PaintingStages
{
    public static IReadOnlyList<Stage> List { get; } =
    [
        new Painting("fire", 20.55f, new(-0.6f, 1.3f, -8.2f), new(-0.2f, 1.9f, 2), 110, new(-1.4f, 0, 0.4f), 100),
        new Painting("morning", 7.7f, new(0.9f, 1.5f, -1.6f), new(-4.9f, 3.15f, -10), 110, new(-3.9f, 0, -7.6f), 208),
        new Painting("clearing", 16.5f, new(-6.4f, 4.6f, -9), new(0.3f, 0.5f, 1), 160, new(-1.5f, 0, -1.2f), 50),
        new Painting("land", 18.3f, new(-20, 19, -34), new(4, 3, 10), 330, null, 0),
    ];

    /// <param name="viewDistance">Fog end distance in metres.</param>
    sealed class Painting(
        string name,
        float hour,
        Vector3 cameraPosition,
        Vector3 target,
        float viewDistance,
        Vector3? survivor,
        float yaw
    ) : Stage
    {
        public override string Name => $"painting_{name}";

        public override void Build(World world)
        {
            foreach (var _ in ForestClearing.Build(world.Scene)) { }
            var sun = world.Scene.Create("sun");
            sun.Transform.Rotation = Daylight.RotationAt(hour);
            Daylight.At(hour).Apply(world.Graphics, sun.AddComponent<SunLight>());
            var fog = world.Graphics.Fog;
            (fog.Start, fog.End, fog.Mist, fog.Ceiling) = (viewDistance / 7, viewDistance, 0.1f, 3.5f);
            var camera = world.Scene.Create("camera").AddComponent(new Camera { FieldOfView = 40 });
            camera.Transform.Position = cameraPosition;
            camera.Transform.LookAt(target);
            if (survivor is { } position)
                world.Assets.Find<Template>("Characters/survivor")!.Create(position, Angles.FromYaw(yaw));
        }
    }
}
