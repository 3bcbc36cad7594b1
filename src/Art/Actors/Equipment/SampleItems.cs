/*
 * Defines three sample held items: a drill, a gun with a sight line and a gun with a rotor. Every
 * entry names a Kind method, which gets the item's root object, adds its controller with a
 * WeaponContainer and hangs the extra moving or glowing part on it through AddPart. The part is
 * then handed to the controller, its container or an animator that drives it. FigureStage adds the
 * list to its item pools and shows it in the aiming stage.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors.Equipment;

/// <summary>One view of each kind of equipment that no item of the game uses. Only stages have pools for them.</summary>
static class SampleItems
{
    /// <summary>
    /// One turn takes 0.3 seconds. The keys stand 120 degrees apart because interpolation between
    /// rotations takes the shorter way round, so a step of 180 or more would lose its direction;
    /// the loop closes the last step from 240 back to 0. The name "bit" has to match the part that
    /// AddDrill creates.
    /// </summary>
    static readonly AnimatorMachine Spinning = new(
        new AnimatorParameters { Triggers = ["ActionStop"] },
        new AnimatorLayer(
            "Base",
            [
                new AnimatorState(
                    "spin",
                    new ClipBuilder("spin", 0.3f, loops: true)
                        .Pose(0, new KeyPose { { "bit", 0, 0, 0 } })
                        .Pose(0.33f, new KeyPose { { "bit", 0, 0, 120 } })
                        .Pose(0.67f, new KeyPose { { "bit", 0, 0, 240 } })
                        .Build()
                ),
            ],
            []
        )
    );

    public static IReadOnlyList<HeldItem> List { get; } =
    [
        new("drill", Weapons.CrankGunFrame, 0.74f, WeaponAttackAnimation.Heavy)
        {
            Work = ToolWorkAnimation.Drill,
            SecondGrip = 0.22f,
            Kind = AddDrill,
            Effects =
            [
                new(
                    WeaponGenerationModuleSfxType.WorkSfx,
                    HeldItems.Effect(CharacterEffects.Debris),
                    new Vector3(0, 0, 0.8f)
                ),
            ],
        },
        HeldItems.LongGun("sighted_gun", Weapons.Scattergun, 0.68f, WeaponAttackAnimation.ScoutRifle) with
        {
            Kind = AddSight,
        },
        HeldItems.LongGun("rotary_gun", Weapons.CrankGunFrame, 0.74f, WeaponAttackAnimation.Minigun) with
        {
            Kind = AddRotor,
        },
    ];

    /// <summary>
    /// The animator sits on the root and reaches the bit by name, so the controller only needs the
    /// animator.
    /// </summary>
    static EquipmentController AddDrill(SceneObject root)
    {
        var controller = HeldItems.AddKind<DrillEquipmentController, WeaponContainer>(root);
        AddPart(
            root,
            "bit",
            static bit =>
            {
                bit.Color = Palette.Stone;
                bit.Post(new Vector3(0, 0, 0.1f), new Vector3(0, 0, 0.8f), 0.08f, 0, 4);
            }
        );
        controller.WeaponContainer.WeaponAnimator = root.AddComponent(new Animator(Spinning));
        return controller;
    }

    static EquipmentController AddSight(SceneObject root)
    {
        // The cast is needed for LaserLine, which belongs to the sighted controller.
        var controller = (SightedWeaponEquipmentController)
            HeldItems.AddKind<SightedWeaponEquipmentController, WeaponContainer>(root);
        // The beam starts with the common item material from AddPart, then gets an emissive one
        // and loses its shadow. The controller receives the beam's object, not its renderer.
        var line = AddPart(
            root,
            "sight line",
            static beam =>
            {
                beam.Color = Palette.Amber;
                beam.Post(new Vector3(0, 0, 0.6f), new Vector3(0, 0, 3), 0.012f, 0.006f, 3);
            }
        );
        (line.Material, line.CastsShadow, controller.LaserLine) = (TemplateParts.Emissive, false, line.Object);
        return controller;
    }

    static EquipmentController AddRotor(SceneObject root)
    {
        var controller = HeldItems.AddKind<EquipmentController, WeaponContainer>(root);
        controller.WeaponContainer.WeaponFxController = root.AddComponent(
            new MinigunFxController(AddPart(root, "rotor", Weapons.CrankGunBarrels))
        );
        return controller;
    }

    /// <summary>
    /// Parts are drawn relative to the crank axle, not to the item's root. The root must already
    /// have a child named "model". The name serves both the scene object, where clips look for it,
    /// and the shared mesh.
    /// </summary>
    static MeshRenderer AddPart(SceneObject root, string name, Action<MeshBuilder> draw) =>
        Figure
            .Anchor(name, root.Find("model")!, Weapons.CrankAxle)
            .Object.AddComponent(new MeshRenderer(TemplateParts.Shared(name, draw), HeldItems.Material));
}
