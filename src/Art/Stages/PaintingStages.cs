/*
 * Composes outdoor views from a forest clearing, an hour, a camera and an optional figure. Build
 * lays out the clearing and the light first, then fog and camera, and the figure last. The
 * figure's height chooses the variant: null leaves the view empty, zero stands it on the ground,
 * and anything above zero adds a crag under it and a distant camp.
 */
using System.Numerics;
using Emberhold.Art.Campfires;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Stages that produce the loading screen backgrounds; see <c>tools/take-pictures</c>.</summary>
static class PaintingStages
{
    /// <summary>
    /// Only morning has a raised figure. The yaw of 0 in the last two has no effect, since they
    /// have no figure.
    /// </summary>
    public static IReadOnlyList<Stage> List { get; } =
    [
        new Painting("fire", 20.55f, new(-0.6f, 1.3f, -8.2f), new(-0.2f, 1.9f, 2), 110, new(-1.4f, 0, 0.4f), 100),
        new Painting(
            "morning",
            6.9f,
            new(5.8f, 13.2f, 20.5f),
            new(-2, 11.6f, -20),
            320,
            new(3.8f, 11.5f, 15),
            120,
            "deer"
        ),
        new Painting("clearing", 18.6f, new(-6.4f, 4.6f, -9), new(0.3f, 0.5f, 1), 160, null, 0),
        new Painting("land", 18.3f, new(-20, 19, -34), new(4, 3, 10), 330, null, 0),
    ];

    /// <param name="viewDistance">Fog end distance in metres.</param>
    sealed class Painting(
        string name,
        float hour,
        Vector3 cameraPosition,
        Vector3 target,
        float viewDistance,
        Vector3? figure,
        float yaw,
        string character = "survivor"
    ) : Stage
    {
        public override string Name => $"painting_{name}";

        public override void Build(World world)
        {
            // The clearing is built step by step as the sequence is enumerated, so the empty loop
            // runs it to the end.
            foreach (var _ in ForestClearing.Build(world.Scene)) { }
            var sun = world.Scene.Create("sun");
            sun.Transform.Rotation = Daylight.RotationAt(hour);
            Daylight.At(hour).Apply(world.Graphics, sun.AddComponent<SunLight>());
            // Set after Daylight.Apply, which also works on the graphics, so that these values
            // stand. Fog begins at a seventh of the view distance: about 15.7 for 110.
            var fog = world.Graphics.Fog;
            (fog.Start, fog.End, fog.Mist, fog.Ceiling) = (viewDistance / 7, viewDistance, 0.1f, 3.5f);
            var camera = world.Scene.Create("camera").AddComponent(new Camera { FieldOfView = 40 });
            camera.Transform.Position = cameraPosition;
            camera.Transform.LookAt(target);
            // Seen from above, the mist is made thicker and its ceiling raised from 3.5 to 7.
            if (figure is { Y: > 0 } lookout)
            {
                (fog.Mist, fog.Ceiling) = (0.3f, 7);
                world.Scene.Create("crag").AddComponent(new MeshRenderer(Crag(lookout), TemplateParts.Lit));
                var camp = Campfire.Build();
                // Lies in the direction the morning camera faces, which looks from Z 20.5 towards
                // -20.
                camp.Transform.Position = new Vector3(8, 0, -22);
                camp.MoveTo(world.Scene);
            }
            if (figure is { } position)
                world.Assets.Find<Template>($"Characters/{character}")!.Create(position, Angles.FromYaw(yaw));
        }

        /// <summary>A mossy rock above the tree tops.</summary>
        static Mesh Crag(Vector3 top)
        {
            // The base rock follows the height: a top of 11.5 gives it a centre at 3.75 and a Y
            // size of 13.5. The second rock sits just under the figure's feet.
            var builder = new MeshBuilder { Color = Color.FromHex("#C4A488") };
            builder.Rock(top with { Y = top.Y / 2 - 2 } + new Vector3(1, 0, 1.5f), new(8, top.Y + 2, 8), 5, detail: 2);
            builder.Rock(top - new Vector3(0, 2.1f, 0), new Vector3(5, 4.6f, 4.4f), 3, 0.3f, 2);
            // Rings the summit with seven smaller rocks, 52 degrees apart from 30 to 342. Each is
            // larger, lighter, further out and lower than the one before: the radius grows from
            // 1.7 to 3.2 and the drop from 0.5 to 1.82.
            for (var i = 0; i < 7; i++)
            {
                builder.Color = Color.FromHex("#C4A488") * (0.85f + 0.05f * i);
                var at = top + Angles.Direction(i * 52 + 30) * (1.7f + 0.25f * i) - new Vector3(0, 0.5f + 0.22f * i, 0);
                builder.Rock(at, new Vector3(1.3f, 0.8f, 1.1f) * (0.8f + 0.12f * i), i, detail: 1);
            }
            // Runs after the last rock so that it covers them all. Faces within about 37 degrees
            // of level turn mossy.
            builder.Paint(
                static (_, normal, color) => normal.Y > 0.8f ? Color.Lerp(color, Color.FromHex("#8E8C58"), 0.8f) : color
            );
            return builder.Build("crag");
        }
    }
}
