using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Persistence;
using Emberhold.Game.Tests.Model.Players;
using Xunit;

namespace Emberhold.Game.Tests.Model.Locations;

public sealed class LocationTests : IDisposable
{
    readonly TestGame game = new(
        GameContent.With(
            """
            {"location_objects": {"letter": {"type": "lying"}}, "locations": {"graves": {"seed": 7, "always_show_corpse": {"wolf": 2, "deer": -1}, "save_with_loot": true,
                "reset_avatar_positions": {"bear": [1, 0, 2]}, "renewable_resource_objects": ["spruce"],
                "avatars": {"wolf": [{"amount": 1.2}, {"amount": 0}], "hare": [{"amount": 2}]},
                "unique_avatars": {"raider": [{"position": [0, 0, 0], "rotation": [0, 90, 0]}]} } } }
            """
        )
    );

    readonly Player player;

    public LocationTests() => player = game.LoadPlayer();

    public void Dispose()
    {
        Assert.Empty(game.TakeReports());
        game.Dispose();
    }

    [Fact]
    public void NewHomeSurvivesSaveRoundTrip()
    {
        var home = new LocationModel("home", game.Context, []);
        home.Init(player);
        home.Characters.CreateAvatar("wolf", new Vector3(1, 0, 2), player);
        home.AddToParty("pack", home.Characters.Single());
        home.MarkInitialSpawnCompleted();
        home.SetTrigger("gate", true);
        home.AddPointOfInterest("well", new Vector3(3, 0, 4));
        home.IntDataItems.GetItem("door", 5);
        home.ResourceObjects["spruce"][0].Amount--;

        var text = home.ToSavedText();
        var later = new LocationModel("home", game.Context, JsonReader.ReadNode(text));

        Assert.Equal(text, later.ToSavedText());
        Assert.Equal(home.ResourceObjects["spruce"].Count, later.ResourceObjects["spruce"].Count);
        Assert.Equal(home.ResourceObjects["spruce"][0].Amount, later.ResourceObjects["spruce"][0].Amount);
        Assert.Equal(new Vector3(3, 0, 4), later.GetPointOfInterest("well"));
        Assert.Equal(5, later.IntDataItems.GetItem("door", 0).Value);
        Assert.True(later.CheckTrigger("gate"));
        Assert.Same(later.Characters.Single(), Assert.Single(later.GetParty("pack")));
    }

    [Fact]
    public void OpenedGateMarksTheSaveDirty()
    {
        var home = new LocationModel("home", game.Context, []);
        CryptoManager.Dirty = false;
        home.SetTrigger("gate", true);
        Assert.True(CryptoManager.Dirty);
    }

    [Fact]
    public void UnknownEntriesArePreservedInSave()
    {
        const string Saved =
            """{"resource_objects":{"index":1,"items":{"0":{"description_id":"palm","item":{"amount":2}}}}}""";

        var saved = new LocationModel("home", game.Context, JsonReader.ReadNode(Saved)).ToSavedText();

        Assert.Contains("""{"0":{"description_id":"palm","item":{"amount":2}}}""", saved);
        Assert.Contains("'palm'", Assert.Single(game.TakeReports()));
    }

    [Fact]
    public void RewardsCreateAndRemoveLyingObjects()
    {
        var home = new LocationModel("home", game.Context, []);
        void Award(string reward) =>
            Description.BuildTypedDescription<IReward>(JsonReader.ReadNode(reward)).Award(home);

        for (var x = 1; x < 4; x++)
            Award($$"""{"type": "create_lying_object", "object_id": "letter", "set": {"position": [{{x}}, 0, 0]} }""");
        Award("""{"type": "remove_lying_object", "object_id": "letter"}""");

        home = new LocationModel("home", game.Context, JsonReader.ReadNode(home.ToSavedText()));
        Assert.Equal([2, 3], home.LocationObjects.Cast<LyingObjectModel>().Select(item => item.Position.X));
        Award("""{"type": "create_lying_object", "object_id": "letter", "set": {}, "unique": true}""");
        Assert.Equal(2, home.LocationObjects.Count);
        Assert.Single(game.TakeReports());
    }

    [Fact]
    public void FindsNearestGatherableResource()
    {
        var home = new LocationModel("home", game.Context, []);
        var trees = new List<ResourceObjectModel>();
        foreach (var x in new[] { 5, 2, 1, 3 })
        {
            home.ResourceObjects.AddItem("spruce");
            trees.Add(home.ResourceObjects["spruce"][^1]);
            trees[^1].SetPosition(new Vector3(x, 12.5f, 0));
        }
        trees[2].Amount = 0;

        Assert.Equal(ResourceSearch.NothingThere, Find("birch"));
        Assert.Equal(ResourceSearch.NoTool, Find("birch", "spruce"));
        player.Character.Inventories.Give("hatchet", 1);
        Assert.Equal(ResourceSearch.Found, Find("birch", "spruce"));
        while (player.Character.Inventories.FreeCellsCount() > 0)
            player.Character.Inventories.Give("stone", 20);
        Assert.Equal(ResourceSearch.NotAllowed, Find("spruce"));

        ResourceSearch Find(params string[] kinds)
        {
            var result = home.FindNearResource(out var found, kinds, Vector3.Zero, player.Character, [trees[1]]);
            Assert.Equal(result == ResourceSearch.Found ? trees[3] : null, found);
            return result;
        }
    }

    [Fact]
    public void CleanupKeepsMostRecentCorpses()
    {
        var graves = new LocationModel("graves", game.Context, []);
        var avatars = new[] { "wolf", "wolf", "wolf", "wolf", "deer", "hare", "raider", "bear" };
        foreach (var avatar in avatars)
        {
            var character = graves.Characters.CreateAvatar(avatar, Vector3.Zero, player)!;
            character.Inventories.ClearCells();
            if (avatar == "raider")
                character.Inventories.Give("stone", 1);
            if (avatar != "bear")
                character.Stats["health"].SetAmount(0);
            game.Clock.Update(1);
        }

        graves.ClearDeadCharacters();

        Assert.Equal(
            ["2 wolf", "3 wolf", "4 deer", "6 raider", "7 bear"],
            graves.Characters.Select(one => $"{graves.Characters.GetIndex(one)} {one.AvatarDescription.Id}")
        );
        Assert.Equal(new Vector3(1, 0, 2), graves.Characters.Last().Position);
    }

    [Fact]
    public void SpawnNpcAppliesPositionPartiesAndReward()
    {
        var graves = new LocationModel("graves", game.Context, []);
        var reward = """{"type": "set_stat", "resource": "health", "amount": 7}""";

        var guard = graves.SpawnNpcModel(
            "wolf",
            new Vector3(1, 0, 2),
            90,
            player,
            parties: ["pack", "guards"],
            triggerAssociations: new() { ["door"] = "gate" },
            reward: Description.BuildTypedDescription<IReward>(JsonReader.ReadNode(reward)),
            initPosition: true
        )!;

        Assert.Equal((new Vector3(1, 0, 2), 90, true), (guard.Position, guard.Rotation.Y, guard.InitedPosition));
        Assert.Equal((7, "gate"), (guard.Stats["health"].GetAmount(), guard.GetTrigger("door")));
        Assert.Same(guard, Assert.Single(graves.GetParty("guards")));
        Assert.Null(graves.SpawnNpcModel("nobody", Vector3.Zero, 0, player));
    }

    [Fact]
    public void InitPlansInitialSpawns()
    {
        var graves = new LocationModel("graves", game.Context, []);
        graves.Init(player);

        Assert.Equal(
            ["wolf 2", "hare 2"],
            graves.InitialAvatarSpawnData!.Entries.Select(entry => $"{entry.Description.Id} {entry.Count}")
        );
        Assert.Equal(5, graves.PlannedInitialAvatarCount);
        graves.MarkInitialSpawnCompleted();
        Assert.Equal(0, graves.PlannedInitialAvatarCount);
    }
}
