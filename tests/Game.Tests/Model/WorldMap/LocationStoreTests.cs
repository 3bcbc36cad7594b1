using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.WorldMap;
using Xunit;

namespace Emberhold.Game.Tests.Model.WorldMap;

public sealed class LocationStoreTests : IDisposable
{
    const string Data = """
        {
          "locations": {
            "camp": {"serializable": true, "version": 2, "avatars": {"hare": [{"amount": 2}]}},
            "home": {},
            "outpost": {"builder_update_period": 3600},
            "glade": {
              "load_location_reward": {"type": "static_resource", "resource": "research_points", "amount": 1},
              "unload_location_reward": {"type": "static_resource", "resource": "research_points", "amount": 100}
            }
          },
          "global_maps": {"0": {
            "seconds_per_energy": 1, "event_groups": {},
            "events": {"siege": {"type": "regular_time", "event_time": 30, "locations": ["horde"]} }, "code_locations": {}, "map_points": {"groups": {}},
            "enter_map_reward": {"type": "empty"},
            "locations": {
              "home": {"levels": ["camp"]},
              "horde": {"type": "event", "levels": ["home", "glade"]},
              "woods": {
                "levels": ["glade", "camp"],
                "requirements": {"open": {}, "closed": {"type": "false"}},
                "enter_reward": {"type": "static_resource", "resource": "research_points", "amount": 10}
              }
            }
          }}
        }
        """;

    readonly TestGame game = new(GameContent.With(Data));
    readonly PlayersManager players = new();
    readonly LocationsManager locations = new();

    Player Player => players.Self!;

    GlobalMapLocationDescription Woods => game.References.GlobalMaps["0"].Locations["woods"];

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(2, true)]
    [InlineData(1, false)]
    public void SavedLocationIsRegeneratedOnlyForNewerVersion(int version, bool isKept)
    {
        Load($$$"""{"camp": {"version": {{{version}}}, "triggers": {"visited": true}} }""");
        Assert.Equal((isKept, 2), (locations.Current!.CheckTrigger("visited"), locations.Current.Version));
    }

    [Fact]
    public void LocationSavedBeforeItsFirstVisitStillSpawnsItsCharacters()
    {
        Load("{}");
        Load(locations.ToSavedText());
        Assert.Equal(2, locations.Current!.PlannedInitialAvatarCount);
        locations.Current.MarkInitialSpawnCompleted();
        Load(locations.ToSavedText());
        Assert.False(locations.Current.IsNewlyGenerated);
    }

    [Fact]
    public void UnknownIdsFallBackAndUnknownLocationIsWrittenBack()
    {
        Load(
            """{"removed": {"seed": 7}}""",
            """{"global_map_id": "gone", "global_map_location_id": "gone", "current_level": 5}"""
        );
        Assert.Equal("camp", locations.Current!.Id);
        Assert.Equal(7, JsonReader.ReadNode(locations.ToSavedText()).GetNode("removed").GetInt("seed"));
        Assert.Single(game.TakeReports());
    }

    [Fact]
    public void VisitAwardsEnterLoadAndUnloadAndOnlySerializableLevelsSurviveIt()
    {
        Load("{}");
        var points = Player.Resources["research_points"];
        points.SetAmount(0);
        locations.SetAsCurrent(null);
        locations.SetLocation(Woods, 0, "");
        var glade = locations.GetPlayerLocation();
        locations.SetAsCurrent(glade);
        locations.SetAsCurrent(glade);
        locations.SetAsCurrent(null);
        locations.SetAsCurrent(null);
        Assert.Equal((112, false), (points.GetAmount(), Player.GlobalMapMovement.IsInsideLocation));

        locations.FreeMapLocation(Woods);
        Assert.Equal(["camp"], locations.GlobalMap.GetAll().Select(static location => location.Id));
        Assert.Equal((false, "closed"), (Woods.Requirements.Check(Player, Arguments.None, out var reason), reason));
    }

    [Fact]
    public void EndOfAnEventFreesItsLevelsButNeverHome()
    {
        Load("""{"camp": {}, "home": {"triggers": {"visited": true}}, "glade": {}}""");
        Assert.Equal("camp", locations.Current!.Id);
        Assert.True(locations.GlobalMap.TryGetLoadedLocation("home")?.CheckTrigger("visited"));
        Assert.Null(locations.GlobalMap.TryGetLoadedLocation("glade"));
    }

    [Fact]
    public void NewRunOfAnEventReplacesItsLevelsButNotTheOneBeingPlayed()
    {
        Load("{}");
        locations.SetLocation(Woods, 0, "");
        var glade = locations.GetPlayerLocation();
        locations.SetAsCurrent(glade);
        var map = game.References.GlobalMaps["0"];
        Player.GlobalMapMovement.SpawnEventBehaviour(new(map.Events["siege"], map.Locations["horde"], 30, 0));
        Assert.Same(glade, locations.GlobalMap.TryGetLoadedLocation("glade"));
    }

    [Fact]
    public void VisitBetweenTwoSavesIsInTheNextSave()
    {
        Load("{}");
        var camp = locations.Current!;
        locations.GetLocation("woods", 0);
        locations.SetAsCurrent(null);
        for (var save = 0; save < 3; save++)
            locations.ToSavedText();
        locations.SetAsCurrent(camp);
        camp.SetTrigger("last", true);
        locations.SetAsCurrent(null);
        Assert.True(JsonReader.ReadNode(locations.ToSavedText()).GetNode("camp").GetNode("triggers").GetBool("last"));
    }

    [Fact]
    public void SnaredAnimalStaysSnaredAfterAReload()
    {
        Load("{}");
        locations.Current!.Characters.CreateAvatar("hare", default, Player);
        Hare().AddEffect("snared", default);
        Load(locations.ToSavedText());
        Assert.Equal((true, true, false), States());
        Hare().AddEffect("stun", default);
        Hare().Effects.Update(2);
        Assert.Equal((true, true, false), States());
        Hare().Effects.Update(43);
        Assert.Equal((false, false, true), States());

        CharacterModel Hare() => locations.Current!.Characters.Single();

        (bool Stun, bool Busy, bool Default) States() =>
            (Hare().States["stun"].Activated, Hare().States["busy"].Activated, Hare().States["default"].Activated);
    }

    [Theory]
    [InlineData("{}", null)]
    [InlineData("""{"last_update": 1, "builder": {"furnitures": {"items": {}}}}""", null)]
    [InlineData("""{"last_update": 1, "builder": {"walls": {}}}""", "(False, False, 0)")]
    [InlineData("""{"last_update": 1}""", "(True, False, 0)")]
    public void HomeIsReportedOnlyIfItsSaveLostTheFurnitureList(string saved, string? details)
    {
        Load($$"""{"home": {{saved}} }""");
        if (details is not null)
            Assert.Contains($"No furniture on home location! {details}", Assert.Single(game.TakeReports()));
        Load(locations.ToSavedText());
        Assert.Empty(game.TakeReports());
    }

    [Theory]
    [InlineData(3599, false)]
    [InlineData(3600, true)]
    public void BaseWhosePeriodHasPassedIsRebuiltOnLoad(int age, bool isRebuilt)
    {
        var now = game.Context.TsNow.Now;
        Load($$"""{"outpost": {"last_update": {{now - age}} } }""");
        Assert.Equal(isRebuilt ? now : now - age, locations.GlobalMap.TryGetLoadedLocation("outpost")!.LastUpdate);
    }

    void Load(string saved, string movement = "{}")
    {
        players.Init(
            game.Context,
            JsonReader.ReadNode($$"""{"init_empty_character": true, "global_map": {{movement}} }"""),
            ""
        );
        locations.Init(Player, JsonReader.ReadNode(saved));
    }
}
