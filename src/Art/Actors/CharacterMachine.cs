using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Platform.Animation;

namespace Emberhold.Art.Actors;

/// <summary>The clips of one action: <c>Ready</c> starts on the trigger, one of <c>Variants</c> on "ActionProcess".</summary>
/// <param name="Variants">Indexed by "ActionIndex"; any other index plays the first.</param>
sealed record ActionClips(string Trigger, AnimationClip Ready, params AnimationClip[] Variants)
{
    /// <summary>The normalized time at which the clips strike. They are then timed to <see cref="CharacterAnimatorController.ImpactSeconds"/>.</summary>
    public float? Impact { get; init; }

    /// <summary>A blend tree that is played in place of the clips.</summary>
    public Motion? Blend { get; init; }
}

/// <summary>Standing and moving in some values of "MoveMode", such as sneaking or carrying a gun.</summary>
sealed record Locomotion(string Name, AnimationClip Idle, Motion Move, params int[] Modes);

/// <summary>Locomotion and reaction clips that every character has.</summary>
sealed record BodyClips(AnimationClip Idle, AnimationClip Walk, AnimationClip Run, AnimationClip Hit, AnimationClip Die)
{
    /// <summary>Walk speed as a fraction of run speed ("MoveSpeed" 1).</summary>
    public required float WalkFraction { get; init; }

    /// <summary>Replace the plain idle, walk and run in their modes.</summary>
    public Locomotion[] Styles { get; init; } = [];

    /// <summary>Played over the base layer.</summary>
    public AnimatorLayer[] Overlays { get; init; } = [];
}

/// <summary>
/// Builds the state machine shared by all characters. The game starts an action with its trigger plus "ActionProcess", polls the
/// tags "ActionIdle" and "ActionProcess", and ends it with "ActionStop".
/// </summary>
static class CharacterMachine
{
    const string Stand = "stand";
    const string Move = "move";
    const string Die = "die";
    const float Standing = 0.04f;

    static readonly AnimatorParameters Parameters = new()
    {
        Floats =
        [
            "MoveSpeed",
            "BootsSpeed",
            "Rotation",
            "ActionSpeed",
            "AimAngle",
            "ThrowDistance",
            "LeftHand0WeightIK",
            "LeftHand1WeightIK",
            "RightHand0WeightIK",
            "RightHand1WeightIK",
        ],
        Ints = ["MoveMode", "ActionIndex"],
        Bools = ["ThrowStartedOrCancelled", "isFemale"],
        Triggers =
        [
            "ActionProcess",
            "ActionProcessStop",
            "ActionStop",
            "AttackSpecial",
            "ActionAttackMeleeFists",
            "ActionAttackMeleeOneHand",
            "ActionAttackMeleeTwoHands",
            "ActionAttackRangePistol",
            "ActionAttackRangeRifle",
            "ActionAttackRangeShotgun",
            "ActionAttackRangeWinchester",
            "ActionAttackRangeDual",
            "ActionAttackHeavy",
            "ActionAttackMinigun",
            "ActionAttackBowStart",
            "ActionAttackBowFire",
            "ActionAttackBowOvercharged",
            "ActionGatherHands",
            "ActionGatherHatchet",
            "ActionGatherPickaxe",
            "ActionPlantC4",
            "ActionDrill",
            "ActionDig",
            "ActionUseScheme",
            "ActionUseContainer",
            "ActionHordeHeart",
            "ActionPiss",
            "ActionTakeShower",
            "ActionTerminal",
            "ActionArbalet",
            "ActionRoll",
            "ActionEmotion",
            "PrepareToThrowItem",
            "ReadyToThrowItem",
            "ThrowItem",
            "SneakThrowItem",
            "CancelThrowItem",
            "Stagger",
            "Stun",
            "Death",
        ],
    };

    public static AnimatorMachine Make(BodyClips clips, params ReadOnlySpan<ActionClips> actions)
    {
        List<AnimatorState> states = [];
        List<AnimatorTransition> transitions = [];
        AddLocomotion(
            Stand,
            Move,
            clips.Idle,
            new Motion("MoveSpeed", (clips.WalkFraction, clips.Walk), (1, clips.Run))
        );
        foreach (var style in clips.Styles)
            AddStyle(style);
        foreach (var action in (ReadOnlySpan<ActionClips>)[.. actions, new("Stagger", clips.Idle, clips.Hit)])
            AddAction(action);
        // Added last, so that no action's transition leads out of it.
        var living = states.ConvertAll(static state => state.Name);
        states.Add(new AnimatorState(Die, clips.Die));
        var fromAny = transitions.FindAll(static transition => transition.From == AnimatorTransition.Any);
        AnimatorTransition[] table =
        [
            new(AnimatorTransition.Any, Die, 0.1f, Condition.Is("Death")),
            .. living.SelectMany(name => fromAny.Select(transition => transition with { From = name })),
            .. transitions.Except(fromAny),
        ];
        return new AnimatorMachine(Parameters, [new AnimatorLayer("Base", [.. states], table), .. clips.Overlays]);

        void AddLocomotion(string stand, string move, AnimationClip idle, Motion motion)
        {
            states.AddRange([new(stand, idle), new(move, motion) { SpeedParameter = "BootsSpeed" }]);
            transitions.AddRange([
                new(stand, move, 0.16f, Condition.Above("MoveSpeed", Standing)),
                new(move, stand, 0.22f, Condition.Below("MoveSpeed", Standing)),
            ]);
        }

        void AddStyle(Locomotion style)
        {
            var (stand, move) = ($"{style.Name} {Stand}", $"{style.Name} {Move}");
            AddLocomotion(stand, move, style.Idle, style.Move);
            var otherMode = Array.ConvertAll(
                style.Modes,
                static mode => new Condition("MoveMode", Comparison.Not, mode)
            );
            foreach (var (plain, styled) in (ReadOnlySpan<(string, string)>)[(Stand, stand), (Move, move)])
            {
                transitions.AddRange(
                    style.Modes.Select(mode => new AnimatorTransition(
                        plain,
                        styled,
                        0.25f,
                        Condition.Equal("MoveMode", mode)
                    ))
                );
                transitions.Add(new AnimatorTransition(styled, plain, 0.25f, otherMode));
            }
        }

        void AddAction(ActionClips action)
        {
            var ready = $"{action.Trigger} ready";
            states.Add(new AnimatorState(ready, action.Blend ?? action.Ready) { Tag = "ActionIdle" });
            transitions.AddRange([
                new(AnimatorTransition.Any, ready, 0.12f, Condition.Is(action.Trigger)),
                // Consumed here too, or it would abort the swing that follows.
                new(ready, ready, 0.08f, Condition.Is("ActionProcessStop")),
            ]);
            foreach (var (index, clip) in action.Variants.Index().Reverse())
            {
                var process = index == 0 ? action.Trigger : $"{action.Trigger} {index}";
                var speed = action.Impact * clip.Length / CharacterAnimatorController.ImpactSeconds ?? 1;
                states.Add(
                    new AnimatorState(process, action.Blend ?? clip)
                    {
                        Tag = "ActionProcess",
                        Speed = speed,
                        SpeedParameter = "ActionSpeed",
                    }
                );
                Condition[] variant = index == 0 ? [] : [Condition.Equal("ActionIndex", index)];
                transitions.AddRange([
                    new(ready, process, 0.12f, [Condition.Is("ActionProcess"), .. variant]),
                    new(process, ready, 0.08f, Condition.Is("ActionProcessStop")),
                    new(process, Stand, 0.2f, Condition.Is("ActionStop")),
                ]);
                if (!clip.Loops)
                    transitions.Add(new AnimatorTransition(process, ready, 0.12f) { ExitTime = 0.97f });
            }
            transitions.AddRange([
                new(ready, Stand, 0.2f, Condition.Is("ActionStop")),
                new(ready, Move, 0.16f, Condition.Above("MoveSpeed", Standing)),
            ]);
        }
    }
}
