/*
 * Wires the human clips into three animator machines built by CharacterMachine.Make. Clips holds
 * the shared movement, hit and death clips plus a style for special movement modes, and Actions
 * maps trigger names to action clips. Survivor, Rider and Raider each copy Clips with a few
 * members replaced, so a change to Clips reaches them wherever they do not override it. The fields
 * are initialized in textual order and must stay above the machines that use them.
 */
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Platform.Animation;
using static Emberhold.Art.Actors.HumanWeaponClips;
using Mode = Emberhold.Client.Scene.Equipment.WeaponMovementAnimation;

namespace Emberhold.Art.Actors;

/// <summary>The state machines of humans: which clip each movement mode and action trigger plays.</summary>
static class HumanMachines
{
    /// <summary>Normalized time of the shot in the recoil clips.</summary>
    const float ShotTime = 0.4f;

    /// <summary>
    /// Each row names a trigger, then a holding clip such as a guard or an aim, then one or more
    /// clips for the action itself. Continuous work such as digging or washing gives the same clip
    /// for both. Impact is the normalized moment of the blow or shot within the action clip and has
    /// to follow that clip's keys: retiming Slash, for example, means changing its 0.46 too. The
    /// trigger strings must match the names used by the code that fires them.
    /// </summary>
    static readonly ActionClips[] Actions =
    [
        new("ActionAttackMeleeFists", HumanAttacks.Guarding, HumanAttacks.Punch, HumanAttacks.Jab) { Impact = 0.42f },
        new("ActionAttackMeleeOneHand", HumanWork.Waiting, HumanAttacks.Slash) { Impact = 0.46f },
        new("ActionAttackMeleeTwoHands", SpearGuard, Thrust) { Impact = 0.46f },
        new("AttackSpecial", HumanWork.Waiting, HumanWork.Pick, HumanAttacks.Throw) { Impact = 0.54f },
        new("ActionAttackRangePistol", PistolAim, PistolShot) { Impact = ShotTime },
        new("ActionAttackRangeDual", PistolAim, PistolShot) { Impact = ShotTime },
        new("ActionArbalet", PistolAim, PistolShot),
        new("ActionAttackRangeRifle", RifleAim, RifleShot) { Impact = ShotTime },
        new("ActionAttackRangeWinchester", RifleAim, RifleShot) { Impact = ShotTime },
        new("ActionAttackRangeShotgun", RifleAim, RifleShot) { Impact = ShotTime },
        new("ActionAttackHeavy", HipAim, HipShot) { Impact = ShotTime },
        new("ActionAttackMinigun", HipAim, HipBurst),
        new("ActionAttackBowStart", BowLowered, BowDraw),
        new("ActionAttackBowOvercharged", BowStrain, BowStrain),
        new("ActionAttackBowFire", BowLowered, BowRelease),
        new("PrepareToThrowItem", ThrowAim, ThrowAim) { Blend = ThrowTurning },
        new("ReadyToThrowItem", ThrowAim, ThrowAim) { Blend = ThrowTurning },
        new("ThrowItem", HumanWork.Waiting, HumanAttacks.Throw),
        new("SneakThrowItem", HumanWork.Waiting, HumanAttacks.Throw),
        new("CancelThrowItem", HumanGaits.Idle, HumanGaits.Idle),
        new("ActionGatherHands", HumanWork.Gather, HumanWork.Gather),
        new("ActionGatherHatchet", HumanWork.Waiting, HumanWork.Chop) { Impact = 0.47f },
        new("ActionGatherPickaxe", HumanWork.Waiting, HumanWork.Pick) { Impact = 0.54f },
        new("ActionDig", Dig, Dig),
        new("ActionDrill", HipAim, HipBurst),
        new("ActionPlantC4", HumanWork.Gather, HumanWork.Gather),
        new("ActionHordeHeart", HumanWork.Gather, HumanWork.Gather),
        new("ActionUseContainer", HumanWork.Use, HumanWork.Use),
        new("ActionTerminal", HumanWork.Use, HumanWork.Use),
        new("ActionUseScheme", HumanGestures.ReadPlan, HumanGestures.ReadPlan),
        new("ActionPiss", HumanGestures.Relieve, HumanGestures.Relieve),
        new("ActionTakeShower", HumanGestures.Wash, HumanGestures.Wash),
        new("ActionRoll", HumanWork.Waiting, HumanFalls.Roll),
        new("Stun", HumanGestures.Dazed, HumanGestures.Dazed),
        new(
            "ActionEmotion",
            HumanGaits.Idle,
            HumanGestures.Wave,
            HumanGestures.Cheer,
            HumanGestures.Sit,
            HumanGestures.Dance,
            HumanGestures.LookOut,
            HumanGestures.Strum,
            HumanGestures.Taunt,
            HumanGestures.Bandage,
            HumanGestures.SitOnSeat
        ),
    ];

    /// <summary>
    /// WalkFraction is the same ratio that Holding uses for its walk, about 0.36, so plain and
    /// styled walks sit at the same MoveSpeed. Each style lists the movement modes it serves. The
    /// hunch given to Holding bends the idle and the walk but not the run: 18 for "urgent" makes
    /// the walk lean 4 + 18 = 22 degrees.
    /// </summary>
    static readonly BodyClips Clips = new(
        HumanGaits.Idle,
        HumanGaits.Walk,
        HumanGaits.Run,
        HumanFalls.Hit,
        HumanFalls.Die
    )
    {
        WalkFraction = HumanGaits.WalkSpeed / HumanGaits.RunSpeed,
        Styles =
        [
            new Locomotion("sneak", HumanGaits.Lurk, HumanGaits.Sneaking, (int)Mode.SneakFree, (int)Mode.SneakRifle),
            HumanGaits.Holding("armed", HumanGestures.Porting, 0, (int)Mode.Rifle, (int)Mode.Heavy, (int)Mode.Minigun),
            HumanGaits.Holding("urgent", HumanGestures.Urgent, 18, (int)Mode.Piss),
            HumanGaits.Holding("cold", HumanGestures.Hugging, 16, CharacterAnimatorController.ColdMoveMode),
            HumanGaits.Holding("ember", HumanGestures.Cradling, 0, CharacterAnimatorController.EmberMoveMode),
        ],
    };

    /// <summary>
    /// Torso, head and right arm. The legs are left out so that the layers below can pose the upper
    /// body while the base clip keeps moving the legs. Throwing spreads this array, so it must be
    /// declared first.
    /// </summary>
    static readonly string[] AimingBones = ["Spine", "Chest", "Neck", "Head", "RightArm", "RightForearm", "RightHand"];

    /// <summary>
    /// Two states driven by one flag: setting it leaves the wind-up, clearing it goes back, ready
    /// for the next throw. The released state has no clip of its own.
    /// </summary>
    static readonly AnimatorLayer Throwing = new(
        "Throwing",
        [new AnimatorState("wind-up", ThrowWindUp), new AnimatorState("released")],
        [
            new AnimatorTransition("wind-up", "released", 0.25f, Condition.Is("ThrowStartedOrCancelled")),
            new AnimatorTransition("released", "wind-up", 0, Condition.IsNot("ThrowStartedOrCancelled")),
        ]
    )
    {
        // At weight 0 the layer does not affect the pose until its weight is raised.
        Weight = 0,
        Parts = [.. AimingBones, "LeftArm", "LeftForearm", "LeftHand"],
    };

    /// <summary>
    /// The one machine here with the Throwing layer, together with the full action table.
    /// </summary>
    public static AnimatorMachine Survivor { get; } =
        CharacterMachine.Make(Clips with { Overlays = [Throwing] }, Actions);

    /// <summary>Seated on a vehicle, where only the upper body aims.</summary>
    public static AnimatorMachine Rider { get; } =
        CharacterMachine.Make(
            Clips with
            {
                Idle = HumanGestures.Sit,
                Walk = HumanGestures.Sit,
                Run = HumanGestures.Sit,
                Hit = HumanGestures.Sit,
                Styles = [],
                Overlays =
                [
                    new AnimatorLayer("WeaponAiming", [new AnimatorState("aim", TwistedAim)], [])
                    {
                        // Starts without influence, so the seated pose shows unchanged until the
                        // weight is raised.
                        Weight = 0,
                        Parts = AimingBones,
                    },
                ],
            }
        );

    /// <summary>
    /// Replaces just the idle and the walk; run, hit, death, styles and actions are those of the
    /// shared set. Stalk is made for WalkSpeed, so the shared WalkFraction still fits it.
    /// </summary>
    public static AnimatorMachine Raider { get; } =
        CharacterMachine.Make(Clips with { Idle = HumanGaits.Threaten, Walk = HumanGaits.Stalk }, Actions);
}
