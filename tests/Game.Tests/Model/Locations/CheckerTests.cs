using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Checkers;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Tests.Model.Actions;
using Xunit;

namespace Emberhold.Game.Tests.Model.Locations;

public sealed class CheckerTests() : ActionFixture(StaticData)
{
    const string StaticData = """
        {"location_object_checkers": {
            "always": {"type": "true"},
            "never": {"type": "false", "speech": "ui_locked"},
            "loop": {"type": "not", "checker": "loop"}
        }}
        """;

    readonly Reasoner reasoner = new();

    /// <summary>The owner is at the origin; the target is at (2, 0, 0) with bounds of ±0.4 m.</summary>
    [Theory]
    [InlineData("'and'", "", true)]
    [InlineData("'or'", "", true)]
    [InlineData("'and', 'checkers': ['always', 'never']", "", false, "simple_notify")]
    [InlineData("'or', 'checkers': ['never', 'always']", "", true, "simple_notify")]
    [InlineData("'true', 'speech': 'ui_locked'", "", true)]
    [InlineData("'coming_soon'", "", false, "simple_speech")]
    [InlineData("'requirement', 'requirement': {'type': 'current_location', 'location': 'meadow'}", "", true)]
    [InlineData("'check_target_to_use'", "spruce", false, "required_tool")]
    [InlineData("'check_target_to_use'", "pebbles", true)]
    [InlineData("'position_distance', 'sqr_distance': 4", "wolf", true)]
    [InlineData("'position_distance', 'sqr_distance': 3.9", "wolf", false)]
    [InlineData("'bounds_distance_checker', 'sqr_distance': 2.3", "wolf", true)]
    [InlineData("'bounds_distance_checker', 'sqr_distance': 2.2", "wolf", false)]
    [InlineData("'bounds_distance_checker'", "giant", true)]
    [InlineData("'on_bounds_edge'", "giant", false)]
    [InlineData("'attack_target'", "giant", true)]
    [InlineData("'follow_target_path'", "giant", false)]
    [InlineData("'follow_target_path'", "", false)]
    [InlineData("'avatar_is_near', 'avatars': ['wolf'], 'distance': 2.1", "corpse", true)]
    [InlineData("'avatar_is_near', 'avatars': ['wolf'], 'distance': 2", "wolf", false)]
    [InlineData("'wall_check', 'obstacle_layers': ['Obstacle'], 'speech': 'ui_locked'", "wolf", false, "simple_speech")]
    [InlineData("'wall_check', 'obstacle_layers': ['Character']", "wolf", true)]
    [InlineData("'character_use_default_selection'", "wolf", false)]
    [InlineData("'character_use_default_selection'", "corpse", true)]
    [InlineData("'use_trader_selection'", "wolf", false)]
    [InlineData("'target_is_alive'", "corpse", false)]
    [InlineData("'empty_inventory', 'inventory_ids': ['inventories']", "", true)]
    [InlineData("'empty_inventory', 'inventory_ids': ['inventories', 'equip']", "", false)]
    [InlineData("'quick_slot_empty', 'slot': 'quick'", "", true)]
    [InlineData("'quick_slot_empty', 'slot': 'crossbow'", "", false, "equip cell is empty")]
    [InlineData("'character_healing'", "", false)]
    [InlineData(
        "'character_roll', 'disabled_roll_weapons': ['knife'], 'speech': 'ui_locked'",
        "",
        false,
        "simple_notify"
    )]
    [InlineData("'unlock_chest'", "chest", true)]
    [InlineData("'open_unlocked_chest'", "chest", false)]
    [InlineData("'loot_object_empty'", "chest", false)]
    [InlineData("'open_safe'", "", false, "simple_notify")]
    [InlineData("'location_ban', 'location_ids': ['meadow']", "", false)]
    [InlineData("'location_trigger', 'trigger_id': 'power', 'notification': 'ui_locked'", "", false, "simple_notify")]
    [InlineData("'inverse_location_trigger', 'trigger_id': 'power', 'notification': 'ui_locked'", "", true)]
    public void CheckerGivesVerdictAndReason(string record, string target, bool passes, string? reason = null)
    {
        LeaveHome();
        AddWall(new Vector3(1, 1, 0), new Vector3(0.1f, 2, 2));
        var checker = Description.BuildTypedDescription<ILocationObjectChecker>(
            "test",
            JsonReader.ReadNode($"{{'type': {record}}}".Replace('\'', '"'))
        );
        Assert.Equal(
            (passes, reason),
            (checker.Check(Context, Hero, CreateTarget(target), reasoner), reasoner.GetPriorityReason())
        );
    }

    [Theory]
    [InlineData("cleanliness", false)]
    [InlineData("dialog_open", true)]
    public void OpenWashingPromptBlocksOnlyItsOwnChecker(string type, bool passesWhileOpen)
    {
        var checker = Description.BuildTypedDescription<ILocationObjectChecker>("test", new() { ["type"] = type });
        Assert.True(checker.Check(Context, Hero, null, reasoner));

        Dialog.Show();

        Assert.Equal(passesWhileOpen, checker.Check(Context, Hero, null, reasoner));
    }

    [Fact]
    public void CheckerCycleThrowsInsteadOfOverflowingTheStack() =>
        Assert.Throws<InsufficientExecutionStackException>(() =>
            Game.References.LocationObjectCheckers["loop"].Check(Context, Hero, null, reasoner)
        );

    [Fact]
    public void ShownReasonKeepsItsOwnMessage()
    {
        reasoner.AddNotification("ui_notify_inventory_is_full");
        reasoner.AddNotification("ui_locked", Reasons.LowPriority);
        Assert.Equal(
            World.Texts.Translate("ui_notify_inventory_is_full"),
            reasoner.GetReasonArguments(Reasons.SimpleNotify)!.GetString("message")
        );
    }

    [Theory]
    [InlineData("'multi_actions'", "deactivate_pressed_state")]
    [InlineData("'multi_actions', 'repeatable': true", "")]
    [InlineData(
        "'simple_cancelling', 'action': 'stop_moving', 'repeatable': true",
        "cancel_character_action stop_moving"
    )]
    [InlineData(
        "'use_target'",
        "deactivate_pressed_state cancel_character_action activate_pressed_state control:use_target"
    )]
    [InlineData(
        "'character_sneak', 'repeatable': true",
        "cancel_character_action use_right_slot character_sneak_activate"
    )]
    [InlineData("'quick_use_default', 'repeatable': true", "use_second_quick_slot")]
    [InlineData("'character_leave_location', 'repeatable': true", "player_leave_location")]
    public void ResolverStartsItsActionsInOrder(string record, string expected)
    {
        var started = new List<string>();
        Location.Actions.OnAddAction += action => started.Add(action.GetDescription().Id);
        Location.ControlActions.OnAddAction += action => started.Add($"control:{action.GetDescription().Id}");
        Description
            .BuildTypedDescription<ILocationActionResolver>(
                "test",
                JsonReader.ReadNode($"{{'type': {record}}}".Replace('\'', '"'))
            )
            .Resolve(Context, Hero, CreateTarget("pebbles"));
        Assert.Equal(expected, string.Join(' ', started));
    }

    [Fact]
    public void EveryShippedResourceAndContainerCanBeUsed()
    {
        var references = Game.References;
        Assert.All(
            references.ResourceObjects.Keys.Concat(references.LootObjects.Keys),
            id =>
            {
                Assert.NotEmpty(references.LocationObjectDescriptions[id].UseResolverIds);
                Assert.Contains(id, references.LocationObjectsViews.Keys);
            }
        );
    }

    ILocationObject? CreateTarget(string kind)
    {
        switch (kind)
        {
            case "":
                return null;
            case "chest":
                return AddChest("old_chest", 2, 0);
            case "spruce" or "pebbles":
                return AddResource(kind, 2, 0);
        }
        var wolf = AddNpc("wolf", 2, 0);
        if (kind == "giant")
            wolf.Bounds = wolf.Bounds.Expanded(3);
        if (kind == "corpse")
            wolf.Harm(1000, default);
        return wolf;
    }
}
