/*
 * Checks character states: when they raise events, how they change stats, what is saved and
 * loaded, and the rules that drive them. The hero is a bare entity with stats, registered as the
 * player's character so that requirements observed on the player can reach it. Restore then
 * attaches a States collection built from saved text, and tests change it through rewards or
 * directly. Events, stat amounts and the saved text are compared afterwards.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actors;

public sealed class StateTests : IDisposable
{
    /// <summary>
    /// Numb has the same type as cold but no modifier, so it shows that a missing value leaves
    /// attack speed alone. Lucky can change while busy is inactive.
    /// </summary>
    readonly TestGame game = new(
        """
        {
            "stats": {"attack_speed_modifier": {"type": "static_resource", "default": 2}, "luck": {"type": "static_resource"}},
            "states": {
                "busy": {"type": "simple"},
                "pressed": {"type": "simple", "serialized": false},
                "default": {"type": "simple", "activate_on_create": true},
                "cancel": {"type": "trigger"},
                "cold": {"type": "cold", "attack_speed_modifier": 0.5},
                "numb": {"type": "cold"},
                "lucky": {"type": "stat_modifier", "stat": "luck", "modifier": 5,
                    "requirement": {"type": "not", "requirement": {"type": "state", "state": "busy"} } }
            }
        }
        """
    );

    readonly TestEntity hero;

    public StateTests()
    {
        hero = game.Player.Add("character", new TestEntity("hero", game.Context));
        // The stats have to be on the hero before cold or lucky is activated, because those states
        // write to them.
        hero.Add("stats", new ResourceCollection(game.References.Stats, []));
    }

    public void Dispose() => game.Dispose();

    States Restore(string saved) =>
        hero.Add("states", new States(hero, game.References.States, JsonReader.ReadNode(saved)));

    static T Rule<T>(string json)
        where T : class => Description.BuildTypedDescription<T>(JsonReader.ReadNode(json));

    /// <param name="script">+ activates a state, - deactivates it.</param>
    /// <param name="events">States that raised Changed; * marks those the collection also raised it for.</param>
    [Theory]
    [InlineData("+busy +busy -busy -busy", "busy* busy*", 2, 0, """{"default":{"activated":true}}""")]
    [InlineData("+pressed", "pressed", 2, 0, """{"default":{"activated":true}}""")]
    [InlineData("+cancel +cancel -cancel", "cancel* cancel*", 2, 0, """{"default":{"activated":true}}""")]
    [InlineData(
        "+cold +numb -default",
        "cold* numb* default*",
        1,
        0,
        """{"cold":{"activated":true},"numb":{"activated":true}}"""
    )]
    [InlineData("+cold -cold +numb -numb", "cold* cold* numb* numb*", 2, 0, """{"default":{"activated":true}}""")]
    // The requirement gates deactivation as well as activation.
    [InlineData(
        "+lucky +busy -lucky",
        "lucky* busy*",
        2,
        5,
        """{"busy":{"activated":true},"default":{"activated":true},"lucky":{"activated":true}}"""
    )]
    [InlineData("+busy +lucky -default", "busy* default*", 2, 0, """{"busy":{"activated":true}}""")]
    public void StatesRaiseEventsAndModifyStats(
        string script,
        string events,
        double attackSpeed,
        double luck,
        string saved
    )
    {
        var states = Restore("{}");
        var log = new List<string>();
        var isShared = false;
        // The collection raises its event before the state raises its own, so the flag set here
        // marks the very next log entry. Resetting it there keeps the star from leaking into a
        // later one.
        states.Changed += _ => isShared = true;
        foreach (var id in game.References.States.Keys)
            states[id].Changed += state =>
            {
                log.Add(isShared ? $"{state.Description.Id}*" : state.Description.Id);
                isShared = false;
            };
        foreach (var step in script.Split(' '))
        {
            var type = step[0] == '+' ? "activate_state" : "deactivate_state";
            // The first character of a step picks the reward type and the rest is the state id.
            Rule<IReward>($$"""{"type": "{{type}}", "state": "{{step[1..]}}"}""").Award(hero);
        }
        // Repeating a change is silent for a simple state, while a trigger raises an event on each
        // activation and none on deactivation. Pressed is not serialized, and the collection stays
        // quiet about it.
        Assert.Equal(events, string.Join(' ', log));
        // Cold halves attack speed from 2 to 1 and gives it back when it ends. Lucky keeps its 5
        // when busy blocks its deactivation, and adds nothing when busy blocks its activation.
        Assert.Equal(
            (attackSpeed, luck),
            (hero.Stat("attack_speed_modifier").GetAmount(), hero.Stat("luck").GetAmount())
        );
        // Inactive states are left out of the save, as are the trigger and the state that is not
        // serialized.
        Assert.Equal(saved, states.ToSavedText());
    }

    [Fact]
    public void LoadedStateDoesNotReapplyModifiers()
    {
        // The unknown id must not break loading.
        var states = Restore(
            """{"default": {"activated": false}, "cold": {"activated": true}, "forgotten": {"activated": true}}"""
        );
        // The saved false for default does not win over activate_on_create.
        Assert.Equal((true, true), (states["cold"].Activated, states["default"].Activated));
        // Cold is loaded as active without touching the stat; applying its modifier again would
        // lower this to 1.
        Assert.Equal(2, hero.Stat("attack_speed_modifier").GetAmount());
    }

    [Fact]
    public void RulesAddCheckObserveAndRemoveStates()
    {
        var states = Restore("{}");
        Rule<IReward>(
                """{"type": "add_state", "state_id": "odd", "state_description": {"type": "simple"}, "state_init_node": {}}"""
            )
            .Award(hero);
        // Nested state requirements are observed on the player's character.
        var observer = Rule<IRequirement>(
                """
                {"type": "and", "requirements": [
                    {"type": "state", "state": "odd"}, {"type": "not", "requirement": {"type": "state", "state": "busy"} }
                ]}
                """
            )
            .Observe(game.Player);
        var events = "";
        observer.Completed += _ => events += '+';
        observer.Incompleted += _ => events += '-';
        observer.Attach();
        // The observer is attached by now, so this activation completes the requirement and gives
        // the plus.
        states.Activate("odd");
        var target = new Arguments { ["target"] = hero };
        Assert.True(Rule<IRequirement>("""{"type": "target_state", "state": "odd"}""").Check(game.Player, target));
        // Making busy active and odd inactive breaks both parts of the requirement but yields a
        // single minus. The text "True" is accepted as a boolean.
        Rule<IReward>("""{"type": "reset_player_character_default_states", "states": {"busy": "True", "odd": false}}""")
            .Award(hero);
        observer.Detach();
        states.Activate("odd");
        Assert.Equal(("+-", true), (events, states["busy"].Activated));

        var removal = Rule<IReward>("""{"type": "remove_state", "state_id": "odd"}""");
        removal.Award(hero);
        // Removing a state that is already gone must do nothing rather than throw.
        removal.Award(hero);
        Assert.False(Rule<IRequirement>("""{"type": "contain_state", "state": "odd"}""").Check(hero));
    }
}
