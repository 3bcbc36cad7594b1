/*
 * Turns the names used by the character state machines into integers once, when the class is
 * initialised, so that callers pass and compare numbers instead of strings. Most entries hash
 * their own field name through nameof, which makes the identifier itself part of the data:
 * renaming a field changes its hash and breaks the match with the state machine. A name that the
 * state machine lacks still compiles and yields a valid number, so nothing here reveals a
 * mismatch.
 */
using Emberhold.Framework.Numbers;

namespace Emberhold.Client.Scene.Actors.Animation;

/// <summary>Hashes of the parameters and state tags that every character's state machine has.</summary>
public static class CharacterParameters
{
    /// <summary>
    /// These values come from a method call and are not constants, so they cannot serve as case
    /// labels or constant patterns; compare them with ==.
    /// </summary>
    public static readonly int MoveSpeed = TextHash.Of(nameof(MoveSpeed));
    public static readonly int MoveMode = TextHash.Of(nameof(MoveMode));
    public static readonly int BootsSpeed = TextHash.Of(nameof(BootsSpeed));
    public static readonly int Rotation = TextHash.Of(nameof(Rotation));
    public static readonly int ActionSpeed = TextHash.Of(nameof(ActionSpeed));
    public static readonly int ActionIndex = TextHash.Of(nameof(ActionIndex));
    public static readonly int AimAngle = TextHash.Of(nameof(AimAngle));
    public static readonly int ThrowDistance = TextHash.Of(nameof(ThrowDistance));
    public static readonly int ThrowStartedOrCancelled = TextHash.Of(nameof(ThrowStartedOrCancelled));

    /// <summary>
    /// The Action prefix belongs to the hashed text here and in the groups below, so it cannot be
    /// shortened for readability.
    /// </summary>
    public static readonly int ActionIdle = TextHash.Of(nameof(ActionIdle));
    public static readonly int ActionProcess = TextHash.Of(nameof(ActionProcess));
    public static readonly int ActionProcessStop = TextHash.Of(nameof(ActionProcessStop));
    public static readonly int ActionStop = TextHash.Of(nameof(ActionStop));

    public static readonly int ActionAttackMeleeFists = TextHash.Of(nameof(ActionAttackMeleeFists));
    public static readonly int ActionAttackMeleeOneHand = TextHash.Of(nameof(ActionAttackMeleeOneHand));
    public static readonly int ActionAttackMeleeTwoHands = TextHash.Of(nameof(ActionAttackMeleeTwoHands));
    public static readonly int ActionAttackRangePistol = TextHash.Of(nameof(ActionAttackRangePistol));
    public static readonly int ActionAttackRangeRifle = TextHash.Of(nameof(ActionAttackRangeRifle));
    public static readonly int ActionAttackRangeShotgun = TextHash.Of(nameof(ActionAttackRangeShotgun));
    public static readonly int ActionAttackRangeWinchester = TextHash.Of(nameof(ActionAttackRangeWinchester));
    public static readonly int ActionAttackRangeDual = TextHash.Of(nameof(ActionAttackRangeDual));
    public static readonly int ActionAttackHeavy = TextHash.Of(nameof(ActionAttackHeavy));
    public static readonly int ActionAttackMinigun = TextHash.Of(nameof(ActionAttackMinigun));
    /// <summary>
    /// The bow has separate entries for start, fire and overcharge, where the other ranged weapons
    /// have one each.
    /// </summary>
    public static readonly int ActionAttackBowStart = TextHash.Of(nameof(ActionAttackBowStart));
    public static readonly int ActionAttackBowFire = TextHash.Of(nameof(ActionAttackBowFire));
    public static readonly int ActionAttackBowOvercharged = TextHash.Of(nameof(ActionAttackBowOvercharged));
    /// <summary>
    /// Hashed without the Action prefix of its neighbours; adding it for symmetry would give a
    /// different number.
    /// </summary>
    public static readonly int AttackSpecial = TextHash.Of(nameof(AttackSpecial));

    public static readonly int ActionGatherHands = TextHash.Of(nameof(ActionGatherHands));
    public static readonly int ActionGatherHatchet = TextHash.Of(nameof(ActionGatherHatchet));
    public static readonly int ActionGatherPickaxe = TextHash.Of(nameof(ActionGatherPickaxe));
    public static readonly int ActionPlantC4 = TextHash.Of(nameof(ActionPlantC4));
    public static readonly int ActionDrill = TextHash.Of(nameof(ActionDrill));
    public static readonly int ActionDig = TextHash.Of(nameof(ActionDig));
    public static readonly int ActionUseScheme = TextHash.Of(nameof(ActionUseScheme));
    public static readonly int ActionUseContainer = TextHash.Of(nameof(ActionUseContainer));
    public static readonly int ActionHordeHeart = TextHash.Of(nameof(ActionHordeHeart));
    public static readonly int ActionPiss = TextHash.Of(nameof(ActionPiss));
    public static readonly int ActionTakeShower = TextHash.Of(nameof(ActionTakeShower));
    public static readonly int ActionTerminal = TextHash.Of(nameof(ActionTerminal));
    public static readonly int ActionArbalet = TextHash.Of(nameof(ActionArbalet));
    public static readonly int ActionRoll = TextHash.Of(nameof(ActionRoll));
    public static readonly int ActionEmotion = TextHash.Of(nameof(ActionEmotion));

    /// <summary>
    /// The throwing names carry no common prefix, so each must be matched to the state machine by
    /// its full spelling.
    /// </summary>
    public static readonly int PrepareToThrowItem = TextHash.Of(nameof(PrepareToThrowItem));
    public static readonly int ReadyToThrowItem = TextHash.Of(nameof(ReadyToThrowItem));
    public static readonly int ThrowItem = TextHash.Of(nameof(ThrowItem));
    public static readonly int SneakThrowItem = TextHash.Of(nameof(SneakThrowItem));
    public static readonly int CancelThrowItem = TextHash.Of(nameof(CancelThrowItem));

    /// <summary>
    /// The digits 0 and 1 are part of the hashed names. On the left hand they parallel the two
    /// targets, LeftHand0TargetIK and LeftHand1TargetIK, that CharacterHands hands to the aim.
    /// </summary>
    public static readonly int LeftHand0WeightIK = TextHash.Of(nameof(LeftHand0WeightIK));
    public static readonly int LeftHand1WeightIK = TextHash.Of(nameof(LeftHand1WeightIK));
    public static readonly int RightHand0WeightIK = TextHash.Of(nameof(RightHand0WeightIK));
    public static readonly int RightHand1WeightIK = TextHash.Of(nameof(RightHand1WeightIK));

    /// <summary>The idle state.</summary>
    public static readonly int Stand = TextHash.Of("stand");
    /// <summary>
    /// Given as a literal because the hashed text is lower case; nameof would supply "Die" instead.
    /// The field can therefore be renamed without changing the hash, but the literal cannot be
    /// edited freely.
    /// </summary>
    public static readonly int Die = TextHash.Of("die");
}
