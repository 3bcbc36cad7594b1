using Emberhold.Framework.Data;
using Emberhold.Game.Model.Locations.Events;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Game.Persistence.Migrations;
using Xunit;

namespace Emberhold.Game.Tests.Model.WorldMap;

/// <summary>Saves in which the Stampede's time of arrival is still a resource go on where they were.</summary>
public sealed class StampedeSaveTests : WorldFixture
{
    const int Closed = 1000;

    /// <param name="secondsLeft">0 if no herd is announced.</param>
    /// <param name="onLoading">Seconds left then; 0 for no herd.</param>
    /// <param name="atHome">Seconds left once the player is at home.</param>
    [Theory]
    [InlineData("home", 0, "false", 0, 0, 0)]
    [InlineData("home", 199, "false", 0, 199, 199)]
    [InlineData("home", 12, "false", 0, 12, 150)]
    [InlineData("old_quarry", 199, "false", 0, 199, 199)]
    [InlineData("old_quarry", -50, "false", 0, 150, 150)]
    [InlineData("home", 0, "true", 0, 0, 150)]
    [InlineData("home", 0, "true", 1, 0, 0)]
    public void HerdOfAnOlderSaveGoesOn(
        string place,
        int secondsLeft,
        string isHere,
        int deaths,
        int onLoading,
        int atHome
    )
    {
        var arrival = secondsLeft == 0 ? 0 : Closed + secondsLeft;
        var (isAnnounced, counter) = arrival > 0 ? ("true", 101) : ("false", 0);
        var save = JsonReader.ReadNode(
            $$$"""
            {
              "player": {
                "init_empty_character": true,
                "last_save_ts": {{{Closed}}},
                "resources": {
                  "stampede_at": {"amount": {{{arrival}}} },
                  "died_in_stampede": {"amount": {{{deaths}}} }
                },
                "global_map": {"global_map_location_id": "{{{place}}}", "events": {"horde": {"ts": -1}} },
                "quests": {"stampede_clock": {"activated": {{{isAnnounced}}}, "counter": {{{counter}}} } }
              },
              "locations": {
                "home": {
                  "version": 1,
                  "last_update": {{{Closed}}},
                  "triggers": {"stampede": {{{isHere}}} },
                  "builder": {"furnitures": {"items": {} } },
                  "characters": {
                    "items": {"1": {"description_id": "boar", "item": {"stats": {"health": {"amount": 70}} } } }
                  }
                }
              }
            }
            """
        );
        Assert.True(new PlayerMigrationManager(Game.References, Game.Clock).Migrate(save));
        Load(ToText("locations"), ToText("player"));
        Player.UpdateTime();
        AssertHerd(onLoading);

        var home = Enter("home");
        new LocationEventSystem(home.BattleContext).Update(0.1);
        AssertHerd(atHome);
        Assert.False(home.CheckTrigger("stampede"));
        Assert.Empty(home.Characters);

        new QuestProgressSystem(Player, Locations).Count();
        var clock = Player.Quests["stampede_clock"];
        Assert.Equal((atHome > 0, atHome > 0 ? 300 - atHome : 0), (clock.IsInProgress, clock.Counter));

        string ToText(string section)
        {
            var writer = new JsonWriter(new CustomStringBuilder(64));
            writer.WriteDict(save.GetNode(section));
            return writer.GetString();
        }

        void AssertHerd(int expected)
        {
            var sign = Player.GlobalMapMovement.Events["horde"];
            Assert.Equal(expected, Stampede.GetSecondsLeft(Player) ?? 0, 1.0);
            Assert.Equal(expected > 0, sign is { IsVisible: true, MapLocation: not null });
        }
    }
}
