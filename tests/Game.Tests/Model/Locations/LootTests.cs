/*
 * Checks how loot containers are created, filled, saved and migrated. The first two tests drive
 * the model through rewards built from JSON by Award, using the location and hero that the fixture
 * supplies, and then read the resulting containers back. The third works on a raw data node
 * instead, because the migration rewrites saved data before any model is built from it.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Tests.Model.Actions;
using Xunit;

namespace Emberhold.Game.Tests.Model.Locations;

public sealed class LootTests : ActionFixture
{
    [Fact]
    public void ContainerIsFilledOnceAndSurvivesARoundTrip()
    {
        // The same reward runs twice. With "unique" set, the second run must neither add a second
        // crate nor refill the first.
        for (var i = 0; i < 2; i++)
            Award(
                """{"type": "create_loot_object", "loot_object": "hut_crate", "unique": true, "init_data": {"position": [1, 0, 2]} }"""
            );
        var crate = Assert.Single(Location.LootObjects);
        // Changes both the contents and the lock, so the reload has to restore state that differs
        // from a fresh crate. Three berries are expected later, so one filling gives 5; a second
        // filling would show up as a larger number.
        crate.Inventories.RemoveStackAmount("berries", 2);
        crate.UnlockModel.SetState(true);

        var saved = Location.ToSavedText();
        var reloaded = new LocationModel("meadow", Game.Context, JsonReader.ReadNode(saved));
        Assert.Equal(saved, reloaded.ToSavedText());
        var again = reloaded.LootObjects.Single();
        Assert.Equal(
            ("loot_0", new Vector3(1, 0, 2), true, 3),
            (again.UId, again.GetPosition(), again.UnlockModel.IsUnlocked, again.Inventories.StackAmount("berries"))
        );
    }

    [Fact]
    public void BelongingsArePouredIntoAContainer()
    {
        var sack = AddChest("sack", 0, 0);
        Hero.Inventories.Give("wood", 7);
        Award("""{"type": "put_inventory_to_loot_object", "loot_object": "sack"}""");
        // The knife is not given in this test; it belongs to what the fixture's hero already
        // carries. That is why equipment must be empty afterwards as well as the inventories.
        Assert.Equal((7, 1), (sack.Inventories.StackAmount("wood"), sack.Inventories.StackAmount("knife")));
        Assert.True(Hero.Inventories.IsEmpty && Hero.Equip.IsEmpty);
    }

    [Theory]
    [InlineData("{}", "3 7", 8)]
    [InlineData("""{"index": 12, "items": {"3": {"description_id": "sack"} } }""", "3 7", 12)]
    [InlineData("""{"index": 4, "items": {"3": {"description_id": "barrel"} } }""", "3 4 7", 8)]
    public void LegacyContainersMoveWithoutOverwritingOthers(string lootObjects, string uids, int index)
    {
        var location = JsonReader.ReadNode(
            $$"""
            {"loot_objects": {{lootObjects}}, "location_objects": {"items": {
                "loot_3": {"description_id": "sack"}, "5": {"description_id": "gate"}, "loot_7": {"description_id": "sack"} } } }
            """
        );
        // Two sacks move in each case and the gate stays, since the predicate accepts just "sack".
        // The "loot_" prefix is dropped, so loot_3 becomes 3. If 3 already holds a sack, that
        // entry is kept and still counted; if it holds a barrel, the sack takes the free index 4.
        // The index ends above the highest key, 7 + 1 = 8, unless it was already higher, as with
        // 12.
        Assert.Equal(2, LegacyLootMirrorReconciler.Reconcile(location, id => id == "sack"));
        var moved = location.GetNode("loot_objects");
        Assert.Equal((uids, index), (string.Join(' ', moved.GetNode("items").Keys), moved.GetInt("index")));
        Assert.Equal(["5"], location.GetNode("location_objects").GetNode("items").Keys);
    }

    void Award(string json) =>
        Description
            .BuildTypedDescription<IReward>(JsonReader.ReadNode(json))
            .Award(Location, new Arguments { ["location"] = Location, ["character"] = Hero });
}
