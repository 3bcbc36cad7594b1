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

    /// <summary>Countdowns that wait for the player lose only the seconds played.</summary>
    [Theory]
    [InlineData(Absence.Pause)]
    [InlineData(Absence.Minimised)]
    [InlineData(Absence.Closed)]
    [InlineData(Absence.ClosedByAnOlderVersion)]
    public void TenHoursAwayCostNoCountdown(Absence absence)
    {
        Load();
        var (home, kind) = (Enter("home"), Game.References.BuilderFurnitures["furniture_kennel"]);
        home.Builder.BuildFurniture(Player, home, 2, 2, 0, kind, sendEvent: false, isFree: true);
        Kennel.EggInventories.Give("foundling", 1);
        Kennel.Egg(Player);
        Player.ContractBoardModels["ferry_landing"].InstantiateContract()!.Activate(Player);
        var map = Player.GlobalMapMovement.GlobalMapDescription;
        Player.GlobalMapMovement.SpawnEventBehaviour(
            new(map.Events["lost_sledge"], map.Locations["lost_sledge"], Time: 100, Point: 8)
        );
        Player.GlobalMapMovement.CodeLocationsCollection["seed_vault"].SetLastEnterTs(Game.Clock.Now - 100);
        Player.GlobalMapMovement.Events["horde"].SetTs(300);
        var before = Countdowns();

        switch (absence)
        {
            case Absence.Pause:
                Game.Clock.Update(36_000, isPaused: true);
                break;
            case Absence.Minimised:
                Game.Clock.Sync(Game.Clock.Now + 36_000);
                break;
            default:
                var (player, locations) = (Player.ToSavedText(), Locations.ToSavedText());
                if (absence == Absence.ClosedByAnOlderVersion)
                    (player, locations) = (
                        player.Replace("play_ts", "unknown"),
                        locations.Replace("egg_play_ts", "unknown")
                    );
                Game.Clock.Sync(Game.Clock.Now + 36_000);
                Load(locations, player);
                break;
        }
        Player.UpdateTime();
        Assert.Equal(before, Countdowns());
        Game.Clock.Update(60);
        Assert.Equal(before.Select(static seconds => seconds - 60), Countdowns());
    }

    public enum Absence
    {
        Pause,
        Minimised,
        Closed,

        /// <summary>One without a play clock.</summary>
        ClosedByAnOlderVersion,
    }

    PetWorkbench Kennel =>
        (PetWorkbench)
            (
                (WorkbenchFurnitureBuilding)Enter("home").Builder.Furnitures.OfKind("furniture_kennel").Single()
            ).Workbench;

    double[] Countdowns()
    {
        Kennel.CalculateEggTime();
        return
        [
            Kennel.EggDurabilityTime,
            Player.ContractBoardModels["ferry_landing"].ContractsCollection.Single().GetTimeLeft(),
            Player.GlobalMapMovement.Events["lost_sledge"].SecondsLeft,
            Player.GlobalMapMovement.CodeLocationsCollection["seed_vault"].SecondsLeft,
            Player.GlobalMapMovement.Events["horde"].SecondsLeft,
        ];
    }
}
