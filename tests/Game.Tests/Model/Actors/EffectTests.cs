/*
 * Runs timed effects in a small test game and compares the notes their rewards leave on the
 * player. A test loads an Effects collection with Restore, adds effects through an effect reward
 * in ApplyEffect, moves time on with Update and then drains the notes. Restore has to come before
 * ApplyEffect, because the collection it returns is the one the test advances and inspects. A
 * States collection on the same player feeds the one effect that depends on a state.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Rules;
using Emberhold.Game.Model.Rules;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actors;

public sealed class EffectTests : IDisposable
{
    /// <summary>
    /// Each stage writes a different word, so the order and number of rewards can be compared as
    /// one string.
    /// </summary>
    const string Rewards = """
        "start_reward": {"type": "note", "text": "begins"},
        "tick_reward": {"type": "note", "text": "hurts"},
        "stop_reward": {"type": "note", "text": "ends"}
        """;

    /// <summary>
    /// An effect ends once ticks_inc, summed over its ticks, reaches ticks: poison counts 2, 4, 6
    /// against 5 and so ticks three times. Itch sets neither value and runs until its requirement
    /// fails. Closing braces are kept apart by spaces because a doubled brace would be read as the
    /// end of an interpolation in this raw string.
    /// </summary>
    readonly TestGame game = new(
        $$"""
        {
            "states": {"cold": {"type": "simple"}, "hurt": {"type": "simple", "activate_on_create": true} },
            "effects": {
                "bleeding": {"type": "tick", "time": 2, "ticks": 3, "ticks_inc": 1, {{Rewards}} },
                "poison": {"type": "tick", "time": 2, "ticks": 5, "ticks_inc": 2, "stacking": "ignore",
                    "stack_group": "ills", {{Rewards}} },
                "itch": {"type": "tick", "time": 2, {{Rewards}},
                    "continue_requirement": {"type": "state", "state": "hurt"} },
                "flash": {"type": "tick", {{Rewards}} },
                "burst": {"type": "tick", "ticks": 3, "ticks_inc": 1, {{Rewards}} },
                "bite": {"type": "tick", "time": 1, "ticks_inc": 1, "tick_reward": {"type": "effect", "effect": "bleeding"} },
                "curse": {"type": "tick", "time": 2, "ticks": 2, "ticks_inc": 1,
                    "tick_reward": {"type": "note"}, "stop_reward": {"type": "note"} },
                "shiver": {"type": "state", "state_id": "cold", "time": 1, "ticks": 9, {{Rewards}} }
            }
        }
        """
    );

    readonly States states;

    /// <summary>
    /// The hurt state starts active through activate_on_create, so itch can run until a script
    /// switches it off.
    /// </summary>
    public EffectTests() => states = game.Player.Add("states", new States(game.Player, game.References.States, []));

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Exchange replaces the stored collection, which lets a test load a save over an earlier one.
    /// </summary>
    Effects Restore(string saved) =>
        game.Player.Exchange("effects", new Effects(game.Player, game.References.Effects, JsonReader.ReadNode(saved)));

    EffectRewardResult ApplyEffect(string id, Arguments? arguments = null) =>
        (EffectRewardResult)
            Description
                .BuildTypedDescription<IReward>(JsonReader.ReadNode($$"""{"type": "effect", "effect": "{{id}}"}"""))
                .Award(game.Player, arguments ?? Arguments.None);

    /// <param name="script">Steps: seconds to advance, or a state to deactivate.</param>
    [Theory]
    [InlineData("bleeding", "1.5 0.5 2 1.9", "begins hurts hurts")]
    [InlineData("bleeding", "1.5 0.5 2 1.9 0.1 9", "begins hurts hurts hurts ends")]
    [InlineData("bleeding", "5", "begins hurts hurts")]
    [InlineData("poison", "60", "begins hurts hurts hurts ends")]
    [InlineData("itch", "8 hurt 1 1 9", "begins hurts hurts hurts hurts ends")]
    [InlineData("itch", "1 hurt 0.1", "begins ends")]
    [InlineData("flash", "0.1 0.1", "begins hurts hurts")]
    [InlineData("burst", "0.1", "begins hurts hurts hurts ends")]
    // An effect added by another effect is not updated in the same frame.
    [InlineData("bite", "2", "begins")]
    [InlineData("shiver", "1", "begins hurts ends")]
    public void EffectTicksUntilItEnds(string id, string script, string notes)
    {
        var effects = Restore("{}");
        ApplyEffect(id);
        // A step that parses as a number is seconds, and anything else is a state id. One long
        // step runs the ticks it covers: 5 seconds of bleeding gives two. Without a time, flash
        // ticks once per update, while burst does its three ticks and ends in one.
        foreach (var step in script.Split(' '))
            if (double.TryParse(step, out var seconds))
                effects.Update(seconds);
            else
                states.Deactivate(step);
        Assert.Equal(notes, game.Player.TakeNotes());
        // Bite writes no notes itself. It ends after its first tick, and the bleeding it added is
        // the one effect left.
        Assert.Equal(!notes.EndsWith("ends"), effects.EffectsData.Count == 1);
    }

    [Fact]
    public void ThrowingRewardsEndTheirEffectOnTimeAndStopNoOther()
    {
        var effects = Restore("{}");
        ApplyEffect("curse");
        ApplyEffect("bleeding");
        // The curse rewards have no text and throw: two ticks and one stop make the three reports,
        // while bleeding runs its full course beside it.
        for (var i = 0; i < 3; i++)
            effects.Update(2);
        Assert.Equal("begins hurts hurts hurts ends", game.Player.TakeNotes());
        Assert.Equal((0, 3), (effects.EffectsData.Count, game.TakeReports().Count));
    }

    [Fact]
    public void IgnoreStackingRejectsSameGroup()
    {
        var effects = Restore("{}");
        Assert.NotNull(ApplyEffect("poison").Effect);
        Assert.Null(ApplyEffect("poison").Effect);
        ApplyEffect("bleeding");
        ApplyEffect("bleeding");
        // One poison was refused and both bleedings were accepted, so 1 + 2 effects remain.
        Assert.Equal(3, effects.EffectsData.Count);
        Assert.Equal("begins begins begins", game.Player.TakeNotes());

        var progress = (IEffectProgress)effects.EffectsData[0];
        effects.Update(0.5);
        // The remaining time matches three whole ticks of 2 seconds less the 0.5 elapsed, while
        // the total matches 5 / 2 * 2 without rounding up, so remaining can exceed total.
        Assert.Equal((5.5, 5), (progress.RemainingSeconds, progress.TotalSeconds));
    }

    [Fact]
    public void LoadedEffectKeepsProgressAndAttribution()
    {
        var bite = new DamageAttribution(
            "character_4",
            DamageCreditSide.Mob,
            DamageActorKind.Npc,
            DamageDeliveryKind.Weapon,
            "fangs"
        );
        Restore("{}");
        ApplyEffect("bleeding", new Arguments { ["damage_attribution"] = bite });
        // Three seconds give one tick and leave one second towards the next, which the save has to
        // carry.
        game.Player.Get<Effects>("effects").Update(3);
        var saved = game.Player.Get<Effects>("effects").ToSavedText();
        game.Player.TakeNotes();

        // Unknown effects are preserved in the save.
        saved = saved.Replace("]", """,{"id":"forgotten"}]""");
        var effects = Restore(saved);
        effects.Init();
        Assert.Equal(saved, effects.ToSavedText());
        Assert.Equal(bite, effects.EffectsData[0].Attribution);
        // With the carried second, the ticks due at 4 and 6 seconds both fall in this step and end
        // the effect. Had it been lost, there would be one tick and no end.
        effects.Update(3);
        Assert.Equal("hurts hurts ends", game.Player.TakeNotes());
    }
}
