using Emberhold.Platform.Animation;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>Registers the character templates. Each has its animator on the root object.</summary>
public static class AllCharacters
{
    static readonly Material Material = new("lit", "characters");

    static readonly ActionClips[] HumanActionClips =
    [
        new ActionClips("ActionAttackMeleeFists", HumanAttacks.Guarding, HumanAttacks.Punch),
        new ActionClips("ActionAttackMeleeOneHand", HumanWork.Waiting, HumanAttacks.Slash),
        new ActionClips("ActionAttackMeleeTwoHands", HumanWork.Waiting, HumanWork.Pick),
        new ActionClips("ActionGatherHands", HumanWork.Gather, HumanWork.Gather),
        new ActionClips("ActionGatherHatchet", HumanWork.Waiting, HumanWork.Chop),
        new ActionClips("ActionGatherPickaxe", HumanWork.Waiting, HumanWork.Pick),
        new ActionClips("ActionDig", HumanWork.Waiting, HumanWork.Pick),
        new ActionClips("ActionRoll", HumanWork.Waiting, HumanFalls.Roll),
        new ActionClips("ThrowItem", HumanWork.Waiting, HumanAttacks.Throw),
        .. SameFor(
            HumanAttacks.Aiming,
            HumanAttacks.Shoot,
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
            HumanWork.Use,
            HumanWork.Use,
            "ActionUseContainer",
            "ActionUseScheme",
            "ActionTerminal",
            "ActionPlantC4",
            "ActionHordeHeart"
        ),
    ];

    static readonly BodyClips SurvivorClips = new(
        HumanGaits.Idle,
        HumanGaits.Walk,
        HumanGaits.Run,
        HumanFalls.Hit,
        HumanFalls.Die
    )
    {
        WalkFraction = HumanGaits.WalkSpeed / HumanGaits.RunSpeed,
        Lurk = HumanGaits.Lurk,
        Sneak = HumanGaits.Sneak,
    };

    static readonly AnimatorMachine SurvivorMachine = CharacterMachine.Make(SurvivorClips, HumanActionClips);

    static readonly AnimatorMachine RaiderMachine = CharacterMachine.Make(
        SurvivorClips with
        {
            Idle = HumanGaits.Threaten,
            Walk = HumanGaits.Stalk,
        },
        HumanActionClips
    );

    static readonly AnimatorMachine WolfMachine = CharacterMachine.Make(
        new BodyClips(Wolf.Idle, Wolf.Walk, Wolf.Run, Wolf.Hit, Wolf.Die)
        {
            WalkFraction = Wolf.WalkSpeed / Wolf.RunSpeed,
        },
        new ActionClips("ActionAttackMeleeFists", Wolf.Idle, Wolf.Bite)
    );

    static readonly AnimatorMachine DeerMachine = CharacterMachine.Make(
        new BodyClips(Deer.Graze, Deer.Walk, Deer.Run, Deer.Hit, Deer.Die)
        {
            WalkFraction = Deer.WalkSpeed / Deer.RunSpeed,
        },
        new ActionClips("ActionAttackMeleeFists", Deer.Idle, Deer.Butt)
    );

    static readonly AnimatorMachine BearMachine = CharacterMachine.Make(
        new BodyClips(Bear.Idle, Bear.Walk, Bear.Run, Bear.Hit, Bear.Die)
        {
            WalkFraction = Bear.WalkSpeed / Bear.RunSpeed,
        },
        new ActionClips("ActionAttackMeleeFists", Bear.Idle, Bear.Swipe)
    );

    static readonly AnimatorMachine HareMachine = CharacterMachine.Make(
        new BodyClips(Hare.Idle, Hare.Walk, Hare.Run, Hare.Startle, Hare.Die)
        {
            WalkFraction = Hare.WalkSpeed / Hare.RunSpeed,
        },
        new ActionClips("ActionEmotion", Hare.Freeze, Hare.Startle)
    );

    public static void Register(AssetLibrary assets)
    {
        assets.AddTemplate(
            "Characters/survivor",
            static () => BuildHuman("survivor", SurvivorBody.Dressed, SurvivorMachine)
        );
        assets.AddTemplate("Characters/raider", static () => BuildHuman("raider", RaiderBody.Dressed, RaiderMachine));
        Add("wolf", () => (WolfBody.Skeleton, WolfBody.Dressed, WolfMachine));
        Add("deer", () => (DeerBody.Skeleton, DeerBody.Dressed, DeerMachine));
        Add("bear", () => (BearBody.Skeleton, BearBody.Dressed, BearMachine));
        Add("hare", () => (HareBody.Skeleton, HareBody.Dressed, HareMachine));

        void Add(string name, Func<(Skeleton, Mesh, AnimatorMachine)> parts) =>
            assets.AddTemplate(
                $"Characters/{name}",
                () =>
                {
                    var (skeleton, mesh, machine) = parts();
                    return Build(name, skeleton, mesh, machine).Body;
                }
            );
    }

    static IEnumerable<ActionClips> SameFor(AnimationClip ready, AnimationClip process, params string[] triggers) =>
        triggers.Select(trigger => new ActionClips(trigger, ready, process));

    static SceneObject BuildHuman(string name, Mesh mesh, AnimatorMachine machine)
    {
        var (body, bones) = Build(name, HumanBody.Skeleton, mesh, machine);
        Transform Bone(string bone) => bones[HumanBody.Skeleton[bone]];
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
        var bones = Array.ConvertAll(skeleton.Build(body), static bone => bone.Transform);
        body.AddComponent(new Animator(machine));
        body.AddComponent(new SkinnedRenderer(mesh, bones, Material));
        body.AddComponent(new Footsteps());
        return (body, bones);
    }
}
