/*
 * Builds the hanging bait from a still tripod and a hook whose rope child carries the meat. Build
 * puts an Animator on the hook and passes it to the controller of a 1.6 by 1.6 volume at the
 * origin, which in turn goes to the trap controller. The animator machine moves between two
 * looping swings as its triggers fire.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Locations.Traps;
using Emberhold.Client.Scene.Props;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations.Places;

/// <summary>Meat on a tripod. It sways in the wind, and swings wildly while a character is under it.</summary>
static class HungBait
{
    static readonly Color Blood = Color.FromHex("#A03C34");

    /// <summary>
    /// The trigger and parameter names are plain strings and must match those the controllers use.
    /// "Speed" scales only the sway; the sprung swing keeps its own pace. Blending in takes 0.1 and
    /// settling back 1.5.
    /// </summary>
    static readonly AnimatorMachine Machine = new(
        new AnimatorParameters { Floats = ["Speed"], Triggers = ["Activate", "Deactivate"] },
        new AnimatorLayer(
            "Base",
            [
                new AnimatorState("sway", Swing(degrees: 5, seconds: 2.6f)) { SpeedParameter = "Speed" },
                new AnimatorState("sprung", Swing(degrees: 24, seconds: 0.9f)),
            ],
            [
                new AnimatorTransition("sway", "sprung", 0.1f, Condition.Is("Activate")),
                new AnimatorTransition("sprung", "sway", 1.5f, Condition.Is("Deactivate")),
            ]
        )
    );

    public static void Build(Decor decor)
    {
        decor.AddSolid(TemplateParts.Shared("bait tripod", Tripod), size: new Vector2(0.9f));
        var hook = decor.Root.AddChild("hook", new Vector3(0, 2.5f, 0));
        // The clips find this child by the name "rope". Its mesh is kept out of mesh combining
        // because it has to move on its own.
        hook.AddChild("rope").AddMesh(TemplateParts.Shared("bait", Meat)).Object.Tag =
            ProceduralMeshHelper.IgnoreMeshCombine;
        var meat = decor
            .AddVolume(0, 0, 1.6f, 1.6f)
            .AddComponent(new HangedMeatController(hook.AddComponent(new Animator(Machine))));
        hook.AddComponent(new HangedMeatTrapController(meat) { TrapId = "hung_bait" });
    }

    /// <summary>
    /// Four poses lead the rope round in a loop, so the fourth runs on into the first and no
    /// closing pose is needed.
    /// </summary>
    static AnimationClip Swing(float degrees, float seconds) =>
        new ClipBuilder("bait swing", seconds, loops: true)
            .Pose(0, new KeyPose { { "rope", degrees, 0, 0 } })
            .Pose(0.25f, new KeyPose { { "rope", 0, degrees, degrees / 2 } })
            .Pose(0.5f, new KeyPose { { "rope", -degrees, 0, 0 } })
            .Pose(0.75f, new KeyPose { { "rope", 0, -degrees, -degrees / 2 } })
            .Build();

    static void Tripod(MeshBuilder builder)
    {
        builder.Color = Timber.Bark;
        // Each leg starts 1 out and ends 0.15 past the axis on the far side, so the three cross at
        // about 2.9 / 1.15 = 2.52, where the hook hangs at 2.5.
        for (var i = 0; i < 3; i++)
            builder.Post(
                Angles.Direction(i * 120),
                Angles.Direction(i * 120) * -0.15f + new Vector3(0, 2.9f, 0),
                0.06f,
                0.04f,
                5
            );
        builder.Color = Blood;
        for (var i = 0; i < 5; i++)
            builder.Ball(
                Angles.Direction(i * 137.5f) * i * 0.1f + new Vector3(0, 0.06f, 0),
                new Vector3(0.28f - i * 0.04f, 0.02f, 0.24f - i * 0.03f),
                detail: 0
            );
    }

    /// <summary>Hangs from the origin.</summary>
    static void Meat(MeshBuilder builder)
    {
        builder.Color = Palette.Bone * 0.8f;
        builder.Post(Vector3.Zero, new Vector3(0, -0.9f, 0), 0.02f, 0.02f, 3);
        builder.Color = Blood;
        builder.Rock(new Vector3(0, -1.2f, 0), new Vector3(0.55f, 0.9f, 0.45f), 3);
    }
}
