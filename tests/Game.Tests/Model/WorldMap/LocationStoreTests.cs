using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.WorldMap;
using Xunit;

namespace Emberhold.Game.Tests.Model.WorldMap;

public sealed class LocationStoreTests() : WorldFixture(Data)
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

    GlobalMapLocationDescription Woods => Game.References.GlobalMaps["0"].Locations["woods"];

    [Theory]
    [InlineData(2, true)]
    [InlineData(1, false)]
    public void SavedLocationIsRegeneratedOnlyForNewerVersion(int version, bool isKept)
    {
        Load($$$"""{"camp": {"version": {{{version}}}, "triggers": {"visited": true}} }""");
        Assert.Equal((isKept, 2), (Locations.Current!.CheckTrigger("visited"), Locations.Current.Version));
    }

    [Fact]
    public void LocationSavedBeforeItsFirstVisitStillSpawnsItsCharacters()
    {
        Load();
        Load(Locations.ToSavedText());
        Assert.Equal(2, Locations.Current!.PlannedInitialAvatarCount);
        Locations.Current.MarkInitialSpawnCompleted();
        Load(Locations.ToSavedText());
        Assert.False(Locations.Current.IsNewlyGenerated);
    }

    [Fact]
    public void UnknownIdsFallBackAndUnknownLocationIsWrittenBack()
    {
        Load(
            """{"removed": {"seed": 7}}""",
            """
            {
              "init_empty_character": true,
              "global_map": {"global_map_id": "gone", "global_map_location_id": "gone", "current_level": 5}
            }
            """
        );
        Assert.Equal("camp", Locations.Current!.Id);
        Assert.Equal(7, JsonReader.ReadNode(Locations.ToSavedText()).GetNode("removed").GetInt("seed"));
        Assert.Single(Game.TakeReports());
    }

    [Fact]
    public void VisitAwardsEnterLoadAndUnloadAndOnlySerializableLevelsSurviveIt()
    {
        Load();
        var points = Player.Resources["research_points"];
        points.SetAmount(0);
        var glade = Enter("woods");
        Locations.SetAsCurrent(glade);
        Locations.SetAsCurrent(null);
        Locations.SetAsCurrent(null);
        Assert.Equal((112, false), (points.GetAmount(), Player.GlobalMapMovement.IsInsideLocation));

        Locations.FreeMapLocation(Woods);
        Assert.Equal(["camp"], Locations.GlobalMap.GetAll().Select(static location => location.Id));
        Assert.Equal((false, "closed"), (Woods.Requirements.Check(Player, Arguments.None, out var reason), reason));
    }

    [Fact]
    public void EndOfAnEventFreesItsLevelsButNeverHome()
    {
        Load("""{"camp": {}, "home": {"triggers": {"visited": true}}, "glade": {}}""");
        Assert.Equal("camp", Locations.Current!.Id);
        Assert.True(Locations.GlobalMap.TryGetLoadedLocation("home")?.CheckTrigger("visited"));
        Assert.Null(Locations.GlobalMap.TryGetLoadedLocation("glade"));
    }

    [Fact]
    public void NewRunOfAnEventReplacesItsLevelsButNotTheOneBeingPlayed()
    {
        Load();
        var glade = Enter("woods");
        var map = Game.References.GlobalMaps["0"];
        Player.GlobalMapMovement.SpawnEventBehaviour(new(map.Events["siege"], map.Locations["horde"], 30, 0));
        Assert.Same(glade, Locations.GlobalMap.TryGetLoadedLocation("glade"));
    }

    [Fact]
    public void VisitBetweenTwoSavesIsInTheNextSave()
    {
        Load();
        var camp = Locations.Current!;
        Locations.GetLocation("woods", 0);
        Locations.SetAsCurrent(null);
        for (var save = 0; save < 3; save++)
            Locations.ToSavedText();
        Locations.SetAsCurrent(camp);
        camp.SetTrigger("last", true);
        Locations.SetAsCurrent(null);
        Assert.True(JsonReader.ReadNode(Locations.ToSavedText()).GetNode("camp").GetNode("triggers").GetBool("last"));
    }

    [Fact]
    public void SnaredAnimalStaysSnaredAfterAReload()
    {
        Load();
        Locations.Current!.Characters.CreateAvatar("hare", default, Player);
        Hare().AddEffect("snared", default);
        Load(Locations.ToSavedText());
        Assert.Equal((true, true, false), States());
        Hare().AddEffect("stun", default);
        Hare().Effects.Update(2);
        Assert.Equal((true, true, false), States());
        Hare().Effects.Update(43);
        Assert.Equal((false, false, true), States());

        CharacterModel Hare() => Locations.Current!.Characters.Single();

        (bool Stun, bool Busy, bool Default) States() =>
            (Hare().States["stun"].Activated, Hare().States["busy"].Activated, Hare().States["default"].Activated);
    }

    /// <summary>By such a variable, reavers know that they have rested since the last visit.</summary>
    [Fact]
    public void ReloadEndsTheVisitForTheCharactersThere()
    {
        Load();
        Locations.Current!.Characters.CreateAvatar("hare", default, Player)!.SetVar("is_rested", 1);
        Load(Locations.ToSavedText());
        Assert.Equal(0, Locations.Current!.Characters.Single().GetVar("is_rested"));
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
            Assert.Contains($"No furniture on home location! {details}", Assert.Single(Game.TakeReports()));
        Load(Locations.ToSavedText());
        Assert.Empty(Game.TakeReports());
    }

    [Theory]
    [InlineData(3599, false)]
    [InlineData(3600, true)]
    public void BaseWhosePeriodHasPassedIsRebuiltOnLoad(int age, bool isRebuilt)
    {
        var now = Game.Context.TsNow.Now;
        Load($$"""{"outpost": {"last_update": {{now - age}} } }""");
        Assert.Equal(isRebuilt ? now : now - age, Locations.GlobalMap.TryGetLoadedLocation("outpost")!.LastUpdate);
    }
}
