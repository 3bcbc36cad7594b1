using Emberhold.Framework.Data;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Tests.Model.WorldMap;
using Xunit;

namespace Emberhold.Game.Tests.Model.Players;

/// <summary>Countdowns in a save that is loaded ten hours after the game was closed.</summary>
public sealed class AbsenceTests : WorldFixture
{
    readonly double closed;

    public AbsenceTests()
    {
        closed = Game.Clock.Now;
        Game.Clock.Sync(closed + 36_000);
    }

    [Theory]
    [InlineData(100, true)]
    [InlineData(-100, false)]
    public void MapEventKeepsTheTimeThatWasLeft(int secondsLeft, bool isVisible)
    {
        Load(
            player: $$$"""
            {
              "init_empty_character": true,
              "last_save_ts": {{{closed}}},
              "global_map": {
                "map_points": {"location_associations": {"lost_sledge": 8}},
                "events": {"lost_sledge": {"ts": {{{closed + secondsLeft}}}, "map_location_id": "lost_sledge"}}
              }
            }
            """
        );
        Assert.Equal(isVisible, Player.GlobalMapMovement.Events["lost_sledge"].IsVisible);
    }

    [Theory]
    [InlineData("true", true)]
    [InlineData("false", false)]
    public void ContractExpiresOnlyIfItWasNotAccepted(string isAccepted, bool hasTimeLeft)
    {
        Load(
            player: $$$"""
            {
              "init_empty_character": true,
              "last_save_ts": {{{closed}}},
              "global_map": {},
              "_contract_boards": {
                "ferry_landing": {
                  "using_contracts_and_pools": {"contract_hares": 0},
                  "active_contracts": {
                    "contract_hares": {"activation_time": {{{closed - 60}}}, "activated": {{{isAccepted}}}}
                  }
                }
              }
            }
            """
        );
        var contract = Player.ContractBoardModels["ferry_landing"].ContractsCollection.Single();
        Assert.Equal(hasTimeLeft, contract.GetTimeLeft() > 0);
    }

    [Fact]
    public void FoundlingWithoutWoodGetsColdOnlyWhileTheGameRuns()
    {
        Load();
        var (home, kind) = (Enter("home"), Game.References.BuilderFurnitures["furniture_kennel"]);
        var building = home.Builder.BuildFurniture(Player, home, 2, 2, 0, kind, sendEvent: false, isFree: true);
        var kennel = (PetWorkbench)((WorkbenchFurnitureBuilding)building).Workbench;
        kennel.EggInventories.Give("foundling", 1);
        kennel.Egg(Player);
        var loaded = new PetWorkbench(Game.Context, kennel.Description, JsonReader.ReadNode(kennel.ToSavedText()));

        Game.Clock.Sync(Game.Clock.Now + 36_000);
        kennel.CalculateEggTime();
        loaded.CalculateEggTime();

        Assert.Equal((0, 480), (kennel.EggDurabilityTime, loaded.EggDurabilityTime));
        Game.Clock.Sync(Game.Clock.Now + 80);
        loaded.CalculateEggTime();
        Assert.Equal(400, loaded.EggDurabilityTime);
    }
}
