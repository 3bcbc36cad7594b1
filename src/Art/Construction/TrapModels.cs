/*
 * Defines two traps, the stakes and the tripwire with bells, as models with a mesh and a
 * behaviour. StructureTemplates runs the behaviour while it builds a template. Each behaviour sets
 * Solids on the build, which stops the template from adding its default solid box, and adds a
 * trigger of its own. The tripwire also gets an animator that swings its bells.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Construction;

/// <summary>Furniture that defends a base. It never blocks the way of a herd.</summary>
static class TrapModels
{
    /// <summary>
    /// Each read creates new models, so compare with the instances in StructureModels.All rather
    /// than with these. The bells are a Leaf, so that they have a transform of their own to
    /// animate. Its Swing stays at default because the angles come from the "ring" clip.
    /// </summary>
    public static IEnumerable<StructureModel> All =>
        [
            new("furniture_stakes", new(1.7f, 0.9f, 1.7f), Stakes) { Behaviour = BehaveAsStakes },
            new("furniture_wiretrap", new(1.9f, 0.9f, 0.5f), Posts)
            {
                Leaf = new(Bells, new(0, 0.7f, 0), default),
                Behaviour = BehaveAsTripwire,
            },
        ];

    /// <summary>Swings the bells on the trigger "work".</summary>
    static AnimatorMachine RingingMachine { get; } = BuildMachine();

    static TrapStructureController BehaveAsStakes(StructureBuild build)
    {
        // Wider than the trigger, so that the player cannot touch the points.
        var rim = build.Body.AddSolidBox(build.Model.Size).Object;
        // The rim has the full 1.7 m width of the model, while the trigger below is scaled to 0.8
        // of it, or 1.36 m.
        rim.Layer = Layers.PlayerObstacle;
        build.Solids = [rim];
        return new()
        {
            TrapDamageController = build
                .AddTrigger("points", build.Model.Size * 0.8f)
                .AddComponent<TrapDamageController>(),
            Obstacle = rim.GetComponent<NavigationObstacle>()!,
        };
    }

    static TrapWireStructureController BehaveAsTripwire(StructureBuild build)
    {
        // The list must be empty rather than null: null would make the template add a solid box
        // across the wire.
        build.Solids = [];
        // The body's parent is the root, the object that will carry the controller returned here.
        build.AddTrigger("wire", build.Model.Size, receiver: build.Body.Parent);
        return new() { Animator = build.Body.AddComponent(new Animator(RingingMachine)) };
    }

    static AnimatorMachine BuildMachine()
    {
        // The keys are a fifth of the clip apart and the swings die down. The first and last
        // angles are 0, so the clip joins the still pose without a jump. "leaf" must match the
        // child name that StructureModel.Build uses.
        var ring = new ClipBuilder("ring", 0.7f);
        foreach (var (index, angle) in ((float[])[0, 55, -45, 30, -15, 0]).Index())
            ring.Pose(index / 5f, new KeyPose { { "leaf", angle, 0, 0 } });
        var still = new ClipBuilder("still", 1, loops: true).Pose(0, new KeyPose { { "leaf", 0, 0, 0 } });
        return new AnimatorMachine(
            new AnimatorParameters { Triggers = ["work"] },
            new AnimatorLayer(
                "Base",
                [new AnimatorState("still", still.Build()), new AnimatorState("ring", ring.Build())],
                [new("still", "ring", 0, Condition.Is("work")), new("ring", "still", 0) { ExitTime = 1 }]
            )
        );
    }

    static void Stakes(MeshBuilder mesh)
    {
        for (var i = 0; i < 9; i++)
        {
            // A grid of three by three, 0.5 m apart: i = 5 gives column 2 and row 1, so x = 0.5
            // and z = 0 before the scatter. Y is cleared to keep every foot on the ground.
            var foot =
                new Vector3(i % 3 - 1, 0, i / 3 - 1) * 0.5f
                + MeshBuilder.Scatter(new Vector3(i), 1) with { Y = 0 } * 0.08f;
            // Stakes lean away from the centre. A foot at (0.5, 0, 0.5) gives the direction (0.3,
            // 1, 0.3), about 23 degrees from upright.
            var along = Vector3.Normalize(foot * 0.6f + Vector3.UnitY);
            mesh.Pole(Carpentry.Shade(Timber.Bark, i) * 1.2f, foot, foot + along * 0.55f, 0.07f);
            mesh.Color = Timber.Cut;
            mesh.Post(foot + along * 0.55f, foot + along * 0.92f, 0.066f, 0, 5);
        }
        foreach (var z in (ReadOnlySpan<float>)[-0.28f, 0.28f])
            mesh.Beam(Timber.Bark, new(-0.8f, 0.08f, z), new(0.8f, 0.08f, z), 0.08f);
    }

    static void Posts(MeshBuilder mesh)
    {
        foreach (var x in (ReadOnlySpan<float>)[-0.85f, 0.85f])
        {
            mesh.Pole(Timber.Wood, new(x, 0, 0), new(x, 0.85f, 0), 0.06f);
            mesh.Stone(Palette.Stone, new(x, 0.06f, 0), new(0.32f, 0.2f, 0.32f), 2);
        }
        mesh.Pole(ItemColors.Cord, new(-0.85f, 0.7f, 0), new(0.85f, 0.7f, 0), 0.018f, 4);
    }

    static void Bells(MeshBuilder mesh)
    {
        // The profile ends 0.26 above its base at 0.44, so each bell meets the cord at 0.7, which
        // is also the pivot of the leaf.
        foreach (var x in (ReadOnlySpan<float>)[-0.42f, 0, 0.42f])
            mesh.Turned(
                Metals.Brass,
                new(x, 0.44f, 0),
                7,
                new(0.12f, 0),
                new(0.08f, 0.06f),
                new(0.065f, 0.17f),
                new(0.015f, 0.21f),
                new(0.01f, 0.26f)
            );
    }
}
