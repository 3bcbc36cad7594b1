/*
 * Registers a template for each walking body and assembles it when its builder runs. Build makes
 * the object, its bones, animator, skinned mesh and footsteps; BuildHuman calls it and adds the
 * arm, neck and head bones that aiming needs. The animator machines are static and shared by the
 * bodies of a kind. They are made from body clips and from tables that tie an action trigger to a
 * ready clip and a process clip, and static initializers run from top to bottom, so those tables
 * must stay above the machines that read them.
 */
using Emberhold.Platform.Animation;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Characters;

/// <summary>Everybody that walks. Their animators lie on the top object of each template.</summary>
public static class AllCharacters
{
    static readonly Material Material = new("lit", "characters");

    /// <summary>
    /// Each entry holds a trigger name, the clip for being ready and the clip for the act itself.
    /// The two should start from the same pose, as Guarding and Punch do, or the body jumps between
    /// them. Triggers that share a pair of clips go through SameFor.
    /// </summary>
    static readonly ActionClips[] HumanActionClips =
    [
        new ActionClips("ActionAttackMeleeFists", HumanActions.Guarding, HumanActions.Punch),
        new ActionClips("ActionAttackMeleeOneHand", HumanActions.Waiting, HumanActions.Slash),
        new ActionClips("ActionAttackMeleeTwoHands", HumanActions.Waiting, HumanActions.Pick),
        new ActionClips("ActionGatherHands", HumanActions.Gather, HumanActions.Gather),
        new ActionClips("ActionGatherHatchet", HumanActions.Waiting, HumanActions.Chop),
        new ActionClips("ActionGatherPickaxe", HumanActions.Waiting, HumanActions.Pick),
        new ActionClips("ActionDig", HumanActions.Waiting, HumanActions.Pick),
        new ActionClips("ActionRoll", HumanActions.Waiting, HumanActions.Roll),
        new ActionClips("ThrowItem", HumanActions.Waiting, HumanActions.Throw),
        .. SameFor(
            HumanActions.Aiming,
            HumanActions.Shoot,
            "ActionAttackRangePistol",
            "ActionAttackRangeRifle",
            "ActionAttackRangeShotgun",
            "ActionAttackRangeWinchester",
            "ActionAttackRangeDual",
            "ActionAttackHeavy",
            "ActionAttackMinigun",
            "ActionAttackBowFire",
            "ActionArbalet"
        ),
        .. SameFor(
            HumanActions.Use,
            HumanActions.Use,
            "ActionUseContainer",
            "ActionUseScheme",
            "ActionTerminal",
            "ActionPlantC4",
            "ActionHordeHeart"
        ),
    ];

    /// <summary>
    /// WalkShare is the walking speed as a part of the running speed, taken from the constants that
    /// belong to the clips, so it follows when a gait is retimed.
    /// </summary>
    static readonly BodyClips SurvivorClips = new(
        HumanGaits.Idle,
        HumanGaits.Walk,
        HumanGaits.Run,
        HumanActions.Hit,
        HumanActions.Die
    )
    {
        WalkShare = HumanGaits.WalkSpeed / HumanGaits.RunSpeed,
        Lurk = HumanGaits.Lurk,
        Sneak = HumanGaits.Sneak,
    };

    /// <summary>
    /// Reads SurvivorClips and HumanActionClips, which would still be null if this field stood
    /// above them.
    /// </summary>
    static readonly AnimatorMachine SurvivorMachine = CharacterMachine.Make(SurvivorClips, HumanActionClips);

    /// <summary>
    /// The with expression copies the survivor's clips and swaps two of them, so running, being
    /// hit, dying, Lurk, Sneak and WalkShare stay shared, and the survivor's own set is untouched.
    /// </summary>
    static readonly AnimatorMachine RaiderMachine = CharacterMachine.Make(
        SurvivorClips with
        {
            Idle = HumanGaits.Threaten,
            Walk = HumanGaits.Stalk,
        },
        HumanActionClips
    );

    /// <summary>
    /// WalkShare comes to 1.1 / 6.4, about 0.17.
    /// </summary>
    static readonly AnimatorMachine WolfMachine = CharacterMachine.Make(
        new BodyClips(Wolf.Idle, Wolf.Walk, Wolf.Run, Wolf.Hit, Wolf.Die)
        {
            WalkShare = Wolf.WalkSpeed / Wolf.RunSpeed,
        },
        new ActionClips("ActionAttackMeleeFists", Wolf.Idle, Wolf.Bite)
    );

    /// <summary>
    /// Grazing takes the place of the idle clip, and no action clips are passed, since the deer has
    /// no attack here.
    /// </summary>
    static readonly AnimatorMachine DeerMachine = CharacterMachine.Make(
        new BodyClips(Deer.Graze, Deer.Walk, Deer.Run, Deer.Hit, Deer.Die)
        {
            WalkShare = Deer.WalkSpeed / Deer.RunSpeed,
        }
    );

    static readonly AnimatorMachine BearMachine = CharacterMachine.Make(
        new BodyClips(Bear.Idle, Bear.Walk, Bear.Run, Bear.Hit, Bear.Die)
        {
            WalkShare = Bear.WalkSpeed / Bear.RunSpeed,
        },
        new ActionClips("ActionAttackMeleeFists", Bear.Idle, Bear.Swipe)
    );

    static readonly AnimatorMachine HareMachine = CharacterMachine.Make(
        new BodyClips(Hare.Idle, Hare.Walk, Hare.Run, Hare.Startle, Hare.Die)
        {
            WalkShare = Hare.WalkSpeed / Hare.RunSpeed,
        },
        new ActionClips("ActionEmotion", Hare.Freeze, Hare.Startle)
    );

    /// <summary>
    /// Hands builders to the library instead of finished objects, so each run of a builder gives a
    /// new body with its own bones, while mesh and machine are shared.
    /// </summary>
    public static void Register(AssetLibrary assets)
    {
        assets.AddTemplate(
            "Characters/survivor",
            static () => BuildHuman("survivor", SurvivorBody.Dressed, SurvivorMachine)
        );
        assets.AddTemplate("Characters/raider", static () => BuildHuman("raider", RaiderBody.Dressed, RaiderMachine));
        Add("wolf", WolfBody.Skeleton, () => WolfBody.Dressed, () => WolfMachine);
        Add("deer", DeerBody.Skeleton, () => DeerBody.Dressed, () => DeerMachine);
        Add("bear", BearBody.Skeleton, () => BearBody.Dressed, () => BearMachine);
        Add("hare", HareBody.Skeleton, () => HareBody.Dressed, () => HareMachine);

        // Takes the skeleton at once, but asks for mesh and machine inside the builder. The bones
        // that Build also returns are dropped, because only humans set an aim.
        void Add(string name, Skeleton skeleton, Func<Mesh> mesh, Func<AnimatorMachine> machine) =>
            assets.AddTemplate($"Characters/{name}", () => Build(name, skeleton, mesh(), machine()).Body);
    }

    /// <summary>
    /// Gives one entry per trigger name, all with the same two clips; the spread in
    /// HumanActionClips runs the query and stores the results.
    /// </summary>
    static IEnumerable<ActionClips> SameFor(AnimationClip ready, AnimationClip process, params string[] triggers) =>
        triggers.Select(trigger => new ActionClips(trigger, ready, process));

    static SceneObject BuildHuman(string name, Mesh mesh, AnimatorMachine machine)
    {
        var (body, bones) = Build(name, HumanBody.Skeleton, mesh, machine);
        // Turns a bone name into its place in the array. This holds because Build was given the
        // same HumanBody.Skeleton.
        Transform Bone(string bone) => bones[HumanBody.Skeleton[bone]];
        // Relies on Build having added the Animator to this very object; without it this line
        // would throw.
        body.GetComponent<Animator>()!.Aim = new BodyAim(
            new Arm(Bone("LeftArm"), Bone("LeftForearm"), Bone("LeftHand")),
            new Arm(Bone("RightArm"), Bone("RightForearm"), Bone("RightHand")),
            Bone("Neck"),
            Bone("Head")
        );
        return body;
    }

    static (SceneObject Body, Transform[] Bones) Build(
        string name,
        Skeleton skeleton,
        Mesh mesh,
        AnimatorMachine machine
    )
    {
        var body = new SceneObject(name);
        // ConvertAll keeps the order of the skeleton, on which the lookup by index in BuildHuman
        // depends.
        var bones = Array.ConvertAll(skeleton.Build(body), static bone => bone.Transform);
        body.AddComponent(new Animator(machine));
        body.AddComponent(new SkinnedRenderer(mesh, bones, Material));
        // Sits on the same object as the Animator, whose clips tell it when a foot comes down.
        body.AddComponent(new Footsteps());
        return (body, bones);
    }
}
