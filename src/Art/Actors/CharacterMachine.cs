using Emberhold.Platform.Animation;

namespace Emberhold.Art.Actors;

/// <summary>The clips of one action: <c>Ready</c> starts on the trigger, <c>Process</c> on "ActionProcess".</summary>
sealed record ActionClips(string Trigger, AnimationClip Ready, AnimationClip Process);

/// <summary>Locomotion and reaction clips that every character has.</summary>
sealed record BodyClips(AnimationClip Idle, AnimationClip Walk, AnimationClip Run, AnimationClip Hit, AnimationClip Die)
{
    /// <summary>Walk speed as a fraction of run speed ("MoveSpeed" 1).</summary>
    public required float WalkFraction { get; init; }

    /// <summary>Optional crouched idle, used together with <see cref="Sneak"/>.</summary>
    public AnimationClip? Lurk { get; init; }

    public AnimationClip? Sneak { get; init; }
}

/// <summary>
/// Builds the state machine shared by all characters. The game starts an action with its trigger plus "ActionProcess",
/// polls the tags "ActionIdle" and "ActionProcess", and ends it with "ActionStop".
/// </summary>
static class CharacterMachine
{
    const string Stand = "stand";
    const string Move = "move";
    const float Standing = 0.04f;

    /// <summary>"MoveMode" values for sneaking.</summary>
    const int SneakFree = 4;
    const int SneakRifle = 5;

    static readonly AnimatorParameters Parameters = new()
    {
        Floats = ["MoveSpeed", "BootsSpeed", "Rotation", "ActionSpeed", "AimAngle", "ThrowDistance"],
        Ints = ["MoveMode", "ActionIndex"],
        Bools = ["ThrowStartedOrCancelled"],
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
        ],
    };

    public static AnimatorMachine Make(BodyClips clips, params ReadOnlySpan<ActionClips> actions)
    {
        List<AnimatorState> states =
        [
            new(Stand, clips.Idle),
            new(Move, new Motion("MoveSpeed", (clips.WalkFraction, clips.Walk), (1, clips.Run)))
            {
                SpeedParameter = "BootsSpeed",
            },
            new("hit", clips.Hit),
            new("die", clips.Die),
        ];
        List<AnimatorTransition> transitions =
        [
            new(Stand, Move, 0.16f, Condition.Above("MoveSpeed", Standing)),
            new(Move, Stand, 0.22f, Condition.Below("MoveSpeed", Standing)),
            new("hit", Stand, 0.15f) { ExitTime = 0.9f },
        ];
        if (clips is { Lurk: { } lurk, Sneak: { } sneak })
        {
            states.AddRange([new("lurk", lurk), new("sneak", sneak) { SpeedParameter = "BootsSpeed" }]);
            foreach (var mode in (ReadOnlySpan<int>)[SneakFree, SneakRifle])
                transitions.AddRange([
                    new(Stand, "lurk", 0.25f, Condition.Equal("MoveMode", mode)),
                    new(Move, "sneak", 0.25f, Condition.Equal("MoveMode", mode)),
                ]);
            // The two sneak modes are adjacent values.
            foreach (var (low, high) in (ReadOnlySpan<(string, string)>)[("lurk", Stand), ("sneak", Move)])
                transitions.AddRange([
                    new(low, high, 0.25f, Condition.Below("MoveMode", SneakFree)),
                    new(low, high, 0.25f, Condition.Above("MoveMode", SneakRifle)),
                ]);
            transitions.AddRange([
                new("lurk", "sneak", 0.2f, Condition.Above("MoveSpeed", Standing)),
                new("sneak", "lurk", 0.25f, Condition.Below("MoveSpeed", Standing)),
            ]);
        }
        foreach (var (trigger, ready, process) in actions)
        {
            var waiting = $"{trigger} ready";
            states.Add(new AnimatorState(waiting, ready) { Tag = "ActionIdle" });
            states.Add(new AnimatorState(trigger, process) { Tag = "ActionProcess", SpeedParameter = "ActionSpeed" });
            transitions.AddRange([
                new AnimatorTransition(AnimatorTransition.Any, waiting, 0.12f, Condition.Is(trigger)),
                new AnimatorTransition(waiting, trigger, 0.1f, Condition.Is("ActionProcess")),
                new AnimatorTransition(trigger, waiting, 0.08f, Condition.Is("ActionProcessStop")),
                new AnimatorTransition(trigger, Stand, 0.2f, Condition.Is("ActionStop")),
                new AnimatorTransition(waiting, Stand, 0.2f, Condition.Is("ActionStop")),
                new AnimatorTransition(waiting, Move, 0.16f, Condition.Above("MoveSpeed", Standing)),
            ]);
            if (!process.Loops)
                transitions.Add(new AnimatorTransition(trigger, waiting, 0.12f) { ExitTime = 0.97f });
        }
        return new AnimatorMachine(Parameters, new AnimatorLayer("Base", [.. states], [.. transitions]));
    }
}
