/*
 * Gives a character the plan it holds in build mode: a hidden object with a flat sheet below it
 * and an animator that changes the sheet's width. AddTo hands the object and its animator to the
 * character's container, through which the game can show, open and close it. The mesh, material
 * and machine are shared by all characters.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Client.Scene.Actors;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>The birch-bark plan that the survivor unrolls in build mode.</summary>
static class BuildingPlan
{
    static readonly Mesh Sheet = BuildSheet();
    static readonly Material Material = new("lit", "building plan");

    /// <summary>
    /// Both states hold a fixed width, so the unrolling comes entirely from the blend between them:
    /// 0.3 s to open and 0.2 s to close.
    /// </summary>
    static readonly AnimatorMachine Machine = new(
        new AnimatorParameters { Triggers = ["Open", "Close"] },
        new AnimatorLayer(
            "Base",
            [new AnimatorState("rolled", Width(0.05f)), new AnimatorState("open", Width(1))],
            [
                new AnimatorTransition("rolled", "open", 0.3f, Condition.Is("Open")),
                new AnimatorTransition("open", "rolled", 0.2f, Condition.Is("Close")),
            ]
        )
    );

    public static void AddTo(CharacterContainer character)
    {
        var plan = Figure.Anchor("plan", character.Object, new Vector3(0, 1.22f, 0.38f), new Vector3(-35, 0, 0)).Object;
        // The name must stay "sheet", because the key pose in Width finds its part by it.
        new SceneObject("sheet", plan).AddComponent(new MeshRenderer(Sheet, Material));
        plan.Active = false;
        character.BlueprintObject = plan;
        character.BlueprintAnimator = plan.AddComponent(new Animator(Machine));
        // Equals the length of the closing transition, so that the plan has time to roll up before
        // it is hidden.
        character.BlueprintDisableTime = 0.2f;
    }

    static AnimationClip Width(float scale) =>
        new ClipBuilder("plan", 1, loops: true)
            .Pose(0, new KeyPose { { "sheet", PartPose.Rest with { Scale = new Vector3(scale, 1, 1) } } })
            .Build();

    static Mesh BuildSheet()
    {
        var sheet = new MeshBuilder { Color = ItemColors.BirchBark };
        sheet.Box(default, new Vector3(0.54f, 0.006f, 0.36f));
        sheet.Color = ItemColors.BarkInside;
        foreach (var side in HumanBody.Sides)
            sheet.Post(new Vector3(side * 0.27f, 0, -0.19f), new Vector3(side * 0.27f, 0, 0.19f), 0.022f, 0.022f, 6);
        sheet.Color = Palette.Slate;
        foreach (var side in HumanBody.Sides)
        {
            // Centred at 0.003, half the sheet's thickness, so the drawn lines stand out of the
            // bark instead of flickering within it.
            sheet.Box(new Vector3(side * 0.14f, 0.003f, 0), new Vector3(0.012f, 0.004f, 0.2f));
            sheet.Box(new Vector3(0, 0.003f, side * 0.1f), new Vector3(0.29f, 0.004f, 0.012f));
        }
        return sheet.Build("building plan");
    }
}
