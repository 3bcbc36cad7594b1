using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Xunit;

namespace Emberhold.Game.Tests.Model.Locations;

public sealed class LocationGeneratorTests
{
    const string Places =
        """ "places": [[1, 90, 2], [3, 0, 4], [5, 0, 6], [7, 0, 8]], "reward": {"type": "note", "text": "r"} """;

    [Theory]
    [InlineData(0, 0)]
    [InlineData(2.5, 3)]
    [InlineData(10, 4)]
    public void DefaultGeneratorRoundsUpAndStopsAtTheLastPlace(double amount, int expected)
    {
        using var game = Load($$""" "rock": {"amount": {{amount}}, {{Places}} } """, out var objects);

        Assert.Equal(expected, objects.Count);
        Assert.Equal(string.Join(' ', Enumerable.Repeat("r", expected)), game.Player.TakeNotes());
        foreach (var rock in objects.Take(1).Cast<LyingObjectModel>())
            Assert.Equal((new Vector3(1, 0, 2), new Vector3(0, 90, 0)), (rock.Position, rock.Rotation));
    }

    [Fact]
    public void DoorsAndTrapsGetTheirItemsProperties()
    {
        using var game = Load(
            """
            "door": {"type": "locked_trigger_door_generator", "items": [{"trigger_id": "a", "roof_id": "b", "price_id": "c"}]},
            "jet": {"type": "trap_lo_generator", "items": [{"trap_id": "steam", "collider": [1, 2, 3], "effect": [4, 5]}]}
            """,
            out var objects
        );

        var door = Assert.IsType<LockedTriggerDoorObjectModel>(objects["door"][0]);
        Assert.Equal(("a", "b", "c"), (door.TriggerId, door.RoofId, door.PriceId));
        var trap = Assert.IsType<TrapLocationObjectModel>(objects["jet"][0]);
        Assert.Equal(
            ("steam", Vector2.Zero, new Vector2(4, 5)),
            (trap.TrapId, trap.ColliderSize, trap.EffectShapeSize)
        );
    }

    [Fact]
    public void WrongModelTypeStopsOnlyItsOwnGenerator()
    {
        using var game = Load(
            """ "rock": {"type": "trigger_door", "items": [{}, {}]}, "door": {"type": "trigger_door", "items": [{}, {}]} """,
            out var objects
        );

        Assert.Equal((1, 2), (objects["rock"].Count, objects["door"].Count));
    }

    [Fact]
    public void ViewReadsListsLenientlyOnlyWhereItMay()
    {
        using var game = new TestGame();
        var node = JsonReader.ReadNode(
            """
            {"layer_0_scale": [1, 1], "layer_1_scale": [1, 1], "layer_2_scale": [1, 1], "layer_wet_scale": [1, 1],
             "layer_mix_scale": [1, 1], "grass_scale": [1, 1], "border_color": [255, 128, 0], "custom_time": 0,
             "foundament_tutorial_start_position": [1, 2], "foundament_tutorial_start_rotation": [1, 2, 3, 4],
             "loot_zones": [[1, 2, 3, 4, 5]]}
            """
        );
        var view = new LocationViewDescription("glade", node);

        Assert.Equal(new Color32(255, 128, 0), view.BorderColor);
        Assert.True(view.HasCustomTime);
        Assert.Equal(Vector3.Zero, view.FoundamentTutorialStartPosition);
        Assert.Equal(new Vector3(1, 2, 3), view.FoundamentTutorialStartRotation);
        Assert.Equal([new Vector4(1, 2, 3, 4)], view.LootZones);

        node["loot_zones"] = JsonReader.Read("[[1, 2, 3]]");
        Assert.ThrowsAny<Exception>(() => new LocationViewDescription("glade", node));
    }

    static TestGame Load(string generators, out LocationObjects objects)
    {
        var game = new TestGame(
            $$"""
            {
              "location_objects": {
                "rock": {"model_type": "lying"}, "door": {"model_type": "locked_trigger_door"}, "jet": {"model_type": "trap_model"}
              },
              "locations": {"glade": {"location_objects": { {{generators}} } } }
            }
            """
        );
        var location = new LocationModel("glade", game.Context, []);
        location.Init(game.Player);
        objects = location.LocationObjects;
        return game;
    }
}
