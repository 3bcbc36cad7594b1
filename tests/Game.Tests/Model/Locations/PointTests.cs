/*
 * Checks points of interest, which turn a JSON description into a position, along with the rewards
 * and triggers that work on places and objects. The constructor sets up one field with a player,
 * three animals and two trees at known coordinates, and the expected numbers in the cases follow
 * from that layout. Evaluate builds a point and generates it with the first animal, the deer, as
 * owner. The trigger test builds a separate home location, so its objects do not mix with the
 * field. Disposing also asserts that the game reported no problem.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Points;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Tests.Model.Players;
using Xunit;

namespace Emberhold.Game.Tests.Model.Locations;

public sealed class PointTests : IDisposable
{
    /// <summary>
    /// Fragments for points that take other points as input. Here gives the owner's position, and
    /// Origin a fixed one.
    /// </summary>
    const string Here = """{"type": "owner"}""";
    const string Origin = """{"type": "point", "point": [0, 0, 0]}""";

    // 100 m of terrain, 80 m of it walkable.
    readonly TestGame game = new(
        GameContent.With(
            """
            {"locations": {"field": {"chunk_scale": 10, "chunks_count_x": 10, "chunks_count_z": 10, "chunk_border": 1} },
             "resource_objects": {"spruce": {"radius": 2, "health": 1,
                "tool_finder": {"type": "default"}, "inventory_requirement": {} } },
             "location_object_components": {"lid": {"type": "location_object_trigger", "trigger_id": "open"} },
             "location_objects": {"box": {"type": "lying", "components": {"top": "lid"} } } }
            """
        )
    );

    readonly Player player;
    readonly LocationModel field;

    /// <summary>
    /// Along X stand the deer at 10, a dead wolf at 7 and a living wolf at 20, and the player is at
    /// z = 3. The trees are at x = 10, with z = 5 and z = 20. The order of creation matters: the
    /// deer must come first to be the owner, and the dead wolf second, since tests fetch it by
    /// position.
    /// </summary>
    public PointTests()
    {
        player = game.LoadPlayer();
        player.Character.SetPosition(new Vector3(0, 0, 3), false, false);
        field = new LocationModel("field", game.Context, []);
        foreach (var (avatar, x) in new[] { ("deer", 10), ("wolf", 7), ("wolf", 20) })
            field.Characters.CreateAvatar(avatar, new Vector3(x, 0, 0), player);
        // Kills the nearer wolf, so that points which skip the dead give a different answer from
        // those that do not.
        field.Characters.ElementAt(1).Stats["health"].SetAmount(0);
        foreach (var z in new[] { 5, 20 })
        {
            field.ResourceObjects.AddItem("spruce");
            field.ResourceObjects["spruce"][^1].SetPosition(new Vector3(10, 0, z));
        }
    }

    /// <summary>
    /// A logged report fails the test here, so fallbacks such as an unknown avatar or resource must
    /// stay silent too.
    /// </summary>
    public void Dispose()
    {
        Assert.Empty(game.TakeReports());
        game.Dispose();
    }

    /// <summary>
    /// Resource points stop at the tree's edge: the near tree at z = 5 with radius 2 gives 3. A
    /// minimum distance of 6 leaves the far one, 20 - 2 = 18, and a minimum of 21 leaves none, so
    /// the owner's own position is returned. Continuing the line from 0 to 10 by 3 gives 13, but
    /// equal ends have no direction and give the end point. The arguments hold no "y", which
    /// therefore counts as 0.
    /// </summary>
    Vector3 Evaluate(string json) =>
        Description
            .BuildTypedDescription<IPointOfInterest>(JsonReader.ReadNode(json))
            .Generate(new(player, field, field.Characters.First(), new Arguments { ["x"] = 1.5 }));

    /// <summary>The owner is a deer at (10, 0, 0).</summary>
    [Theory]
    [InlineData("""{"type": "argument", "x_argument": "x", "y_argument": "y"}""", 1.5f, 0)]
    [InlineData("""{"type": "location_avatar", "avatar_id": "wolf"}""", 7, 0)]
    [InlineData("""{"type": "location_alive_avatar", "avatar_id": "wolf"}""", 20, 0)]
    [InlineData("""{"type": "location_avatar", "avatar_id": "bear"}""", 0, 0)]
    [InlineData("""{"type": "target"}""", 10, 0)]
    [InlineData("""{"type": "direction", "length": 5}""", 10, 5)]
    [InlineData($$"""{"type": "location_mirror", "point": {{Here}} }""", -10, 0)]
    [InlineData($$"""{"type": "location_far_edge", "point": {{Here}} }""", -40, 0)]
    [InlineData(
        $$"""{"type": "line_continuation", "start_point": {{Origin}}, "end_point": {{Here}}, "continuation_length": 3}""",
        13,
        0
    )]
    [InlineData(
        $$"""{"type": "line_continuation", "start_point": {{Here}}, "end_point": {{Here}}, "continuation_length": 3}""",
        10,
        0
    )]
    [InlineData("""{"type": "closest_resources", "resources": ["spruce"]}""", 10, 3)]
    [InlineData("""{"type": "closest_resources", "resources": ["birch"]}""", 0, 0)]
    [InlineData("""{"type": "random_distance_resources", "resources": ["spruce"], "min_distance": 6}""", 10, 18)]
    [InlineData("""{"type": "random_distance_resources", "resources": ["spruce"], "min_distance": 21}""", 10, 0)]
    // Flees from the living wolf, not the dead one.
    [InlineData("""{"type": "escape", "enemies": ["wolf"], "safe_distance": 5}""", 5, 0)]
    [InlineData("""{"type": "escape", "enemies": ["wolf"], "safe_distance": 60, "stays_inside": true}""", -30, 0)]
    [InlineData("""{"type": "escape", "enemies": ["wolf"]}""", -30, 0)]
    [InlineData("""{"type": "random_point_on_radius_player", "radius": 0}""", 0, 3)]
    [InlineData(
        $$"""
            {"type": "requirement_else", "requirement": {"type": "character_avatar", "avatar": "deer"},
             "requirement_point": {{Here}}, "requirement_else_point": {"type": "player"} }
            """,
        10,
        0
    )]
    public void PointEvaluatesToExpectedPosition(string json, float x, float z) =>
        Assert.Equal(0, Vector3.Distance(new Vector3(x, 0, z), Evaluate(json)), 4);

    /// <summary>
    /// The walkable part reaches 40 from the centre and the terrain 50. The escape point must lie
    /// exactly on the outer edge, hence equal limits, while the radii of 45 and 60 could leave the
    /// walkable part and must be held inside it.
    /// </summary>
    [Theory]
    [InlineData("""{"type": "random_escape"}""", 50, 50)]
    [InlineData("""{"type": "random_point_in_distantion"}""", 0, 40)]
    [InlineData("""{"type": "random_point_on_radius", "radius": 45}""", 0, 40)]
    [InlineData("""{"type": "random_point_on_radius_player", "radius": 60}""", 0, 40)]
    public void RandomPointStaysWithinLocation(string json, float min, float max)
    {
        // The points are random, so many draws are needed to make a stray one likely to show.
        for (var i = 0; i < 50; i++)
        {
            var found = Vector3.Abs(Evaluate(json));
            // The area is a square, so the larger of the two absolute coordinates is measured
            // instead of the distance from the centre. The small tolerance absorbs float rounding.
            Assert.InRange(Math.Max(found.X, found.Z), min - 0.001f, max + 0.001f);
        }
    }

    [Theory]
    [InlineData("player_set_position", "", 10, 7)]
    [InlineData("teleport_player", "\"is_dead\": false,", 10, 7)]
    [InlineData("teleport_player", "", 0, 10)]
    public void TeleportMovesCharacterOrCorpse(string type, string which, float living, float dead)
    {
        // In the first two cases the dead wolf serves as a bystander that must stay at 7. The last
        // case replaces it with a corpse of the player, also at 7, because without "is_dead":
        // false the teleport moves the corpse and leaves the living character at 0.
        var body = field.Characters.ElementAt(1);
        if (type == "teleport_player" && which == "")
            body = field.Characters.CreateDeadAvatar("player", new Vector3(7, 0, 0), player)!;
        // The extra fragment brings its own trailing comma, so leaving it empty still gives valid
        // JSON.
        Description
            .BuildTypedDescription<IReward>(
                JsonReader.ReadNode(
                    $$"""{"type": "{{type}}", {{which}} "point": {"type": "point", "point": [10, 0, 0]} }"""
                )
            )
            .Award(player, new Arguments { ["location"] = field });
        Assert.Equal((living, dead), (player.Character.Position.X, body.Position.X));
    }

    [Fact]
    public void ObjectTriggerIsPerInstanceAndRemovedWithIt()
    {
        var home = new LocationModel("home", game.Context, []);
        for (var i = 0; i < 2; i++)
            Award("""{"type": "create_lying_object", "object_id": "box", "set": {} }""", Arguments.None);
        var boxes = home.LocationObjects["box"].ToArray();
        var first = new Arguments { ["location_object"] = boxes[0] };

        Award("""{"type": "location_object_set_trigger", "component_id": "top", "value": true}""", first);
        // Opening the first box leaves the second closed. Arguments without an object make the
        // requirement fail rather than throw.
        Assert.Equal(
            (true, false, false),
            (IsOpen(first), IsOpen(new() { ["location_object"] = boxes[1] }), IsOpen(new()))
        );
        // The local functions below capture the variable home, so from here on they work on the
        // reloaded location. The arguments still hold the box from the old one, which shows that
        // the trigger is found by the object's identity in the data and not by its instance.
        home = new LocationModel("home", game.Context, JsonReader.ReadNode(home.ToSavedText()));
        Assert.True(IsOpen(first));
        home.LocationObjects.RemoveItem(home.LocationObjects["box"][0]);
        // The old box is still passed in, so a false result means that the stored trigger was
        // removed together with the object.
        Assert.False(IsOpen(first));

        void Award(string reward, IArguments arguments) =>
            Description.BuildTypedDescription<IReward>(JsonReader.ReadNode(reward)).Award(home, arguments);

        bool IsOpen(Arguments arguments) =>
            Description
                .BuildTypedDescription<IRequirement>(
                    new DataNode { ["type"] = "trigger_location_object", ["component_id"] = "top" }
                )
                .Check(home, arguments);
    }
}
