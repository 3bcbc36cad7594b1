using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Events;
using Emberhold.Game.Tests.Model.Actions;
using Xunit;

namespace Emberhold.Game.Tests.Model.Locations;

public sealed class LocationEventTests() : ActionFixture(StaticData)
{
    const string Count =
        """{"type": "player_reward", "reward": {"type": "resource", "resource": "fired", "amount": 1} }""";

    const string StaticData = $$"""
        {
          "resources": {"fired": {"type": "static_resource"}, "seconds": {"type": "static_resource"} },
          "location_event_actions": {"count": {{Count}} },
          "location_events": {"shared": {"type": "single", "delay": 2.5, "action": {"type": "external", "id": "count"} } }
        }
        """;

    /// <summary>Six ticks of one second; the requirement holds from the fourth. Each digit is the total after a tick.</summary>
    [Theory]
    [InlineData("single", "", "000111")]
    [InlineData("single", "\"probability\": -1,", "000000")]
    [InlineData("single_requirement", "\"delay\": 1,", "000111")]
    [InlineData("once_single_requirement", "\"delay\": 1,", "000000")]
    [InlineData("once_single_requirement", "\"delay\": 3,", "000111")]
    [InlineData("period", "\"period\": 2,", "000011")]
    [InlineData("period", "\"period\": 0.25,", "000123")]
    [InlineData("period_requirement", "\"period\": 2,", "000011")]
    [InlineData("period_requirement_count", "\"count\": 2,", "000122")]
    [InlineData("repeat_amount", """ "delay": 5, "amount": {"type": "resource", "resource": "seconds"}, """, "000001")]
    [InlineData("requirement", "", "000123")]
    [InlineData("requirement_else", $"\"else_action\": {Count},", "123456")]
    [InlineData("external", "\"id\": \"shared\",", "001111")]
    public void EventFiresOnItsSchedule(string type, string keys, string expected)
    {
        var node = JsonReader.ReadNode(
            $$"""
            { {{keys}} "type": "{{type}}", "action": {{Count}}, "location_requirement": {},
              "player_requirement": {"type": "resource", "resource": "seconds", "amount": 4} }
            """
        );
        var locationEvent = LocationEvent.Create(
            Description.BuildTypedDescription<LocationEventDescription>("test", node)
        );
        var totals = "";
        for (var second = 1; second <= 6; second++)
        {
            Player.Resources["seconds"].SetAmount(second);
            locationEvent.Update(Player, Location, 1);
            totals += Player.Resources["fired"].GetAmount();
        }
        Assert.Equal(expected, totals);
    }

    [Theory]
    [InlineData($$"""{"type": "probability", "random": "loot", "probability": 0, "action": {{Count}} }""", 0, 0)]
    [InlineData($$"""{"type": "probability", "random": "loot", "probability": 0.5, "action": {{Count}} }""", 160, 240)]
    [InlineData(
        $$"""{"type": "random_composite", "actions": [{"weight": 1, "action": {{Count}} }, {"weight": 3, "action": {} }]}""",
        70,
        130
    )]
    [InlineData($$"""{"type": "random_composite", "actions": [{"action": {} }, {"action": {{Count}} }]}""", 400, 400)]
    [InlineData($$"""{"type": "requirement_action", "action": {{Count}} }""", 400, 400)]
    [InlineData(
        $$"""{"type": "requirement_action", "location_requirement": {"type": "false"}, "action": {{Count}} }""",
        0,
        0
    )]
    public void ActionRunsAsOftenAsConfigured(string json, int min, int max)
    {
        RandomSource.World.Seed(1);
        var action = Read<LocationEventActionDescription>(json);
        for (var i = 0; i < 400; i++)
            action.Make(Player, Location, Arguments.None);
        Assert.InRange(Player.Resources["fired"].GetAmount(), min, max);
    }

    [Theory]
    [InlineData(2.9, 2)]
    [InlineData(0.5, 0)]
    public void SpawnTruncatesItsAmount(double amount, int expected)
    {
        Read<LocationEventActionDescription>(
                $$"""{"type": "spawn_avatar", "avatar": "wolf", "amount": {{amount}}, "parties": ["pack"], "position": {"type": "edge", "border": 2} }"""
            )
            .Make(Player, Location, Arguments.None);
        Assert.Equal(expected, Location.Characters.Count(wolf => wolf.Parties.Contains("pack")));
    }

    /// <summary>The player stands at (10, 0), and a wolf at (-5, 5).</summary>
    [Theory]
    [InlineData("""{"type": "near_player", "radius": 4}""", 10, 0, 4, 4)]
    [InlineData("""{"type": "player_vision", "radius": 9}""", 10, 0, 9, 9)]
    [InlineData("""{"type": "player_vision", "radius": 200}""", 0, 0, 30, 42.43)]
    [InlineData("""{"type": "player_vision", "radius": 9, "sector": [170, 190]}""", 10, -9, 0, 1.57)]
    [InlineData("""{"type": "out_of_player_vision", "radius": 25}""", 10, 0, 25, 50)]
    [InlineData("""{"type": "edge", "border": 3}""", 0, 0, 27, 41)]
    [InlineData("""{"type": "target_mirror_edge", "avatar_id": "wolf", "border": 3, "radius": 2}""", 30, -27, 0, 2.83)]
    [InlineData("""{"type": "target_mirror_edge", "avatar_id": "bear", "border": 3}""", 0, 0, 27, 41)]
    public void PositionLiesAtItsDistanceFrom(string json, float x, float z, float min, float max)
    {
        Hero.Move(new Vector3(10, 0, 0), default);
        AddNpc("wolf", -5, 5);
        var position = Read<LocationSpawnPosition>(json);
        for (var i = 0; i < 50; i++)
            Assert.InRange(
                Vector3.Distance(position.Generate(Player, Location), new Vector3(x, 0, z)),
                min - 0.01f,
                max + 0.01f
            );
    }

    static T Read<T>(string json)
        where T : class => Description.BuildTypedDescription<T>(JsonReader.ReadNode(json));
}
