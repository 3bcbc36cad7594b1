using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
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
    public void ContractAcceptedAfterAnAbsenceHasTheTimeThatWasOffered()
    {
        Load();
        Game.Clock.Sync(Game.Clock.Now + 36_000);
        var contract = Player.ContractBoardModels["ferry_landing"].InstantiateContract()!;
        var offered = contract.GetTimeLeft();
        contract.Activate(Player);
        Assert.Equal(offered, contract.GetTimeLeft());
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
        AddFurniture("furniture_kennel", 2);
        AddFurniture("furniture_ward", 8);
        Kennel.EggInventories.Give("foundling", 1);
        Kennel.Egg(Player);
        Kennel.AddPet(Player, "hound", 0, 0);
        Kennel.InputInventories.Give("cooked_meat", 1);
        Kennel.Feed(Player);
        Ward.FuelInventories.Give("fat", 1);
        Player.Resource("stampede_rest_until").SetAmount(Game.Clock.Now + 600);
        Player.Healer.Generate();
        Player.Offers.GrantOffer("half_price_kit");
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

    [Fact]
    public void PuppyGrowsUpWhileTheGameIsClosedAndLeavesTheRestOfTheFood()
    {
        Load();
        AddFurniture("furniture_kennel", 2);
        Kennel.AddChildPet(Player, (PetBoxInventoryStack)Game.References.InventoryStacks["pup_hound"].CreateStack());
        Kennel.InputInventories.Give("cooked_meat", 2);
        Kennel.Feed(Player);

        Game.Clock.Sync(Game.Clock.Now + 36_000);
        Kennel.Update(Player);

        var puppy = (ChildPetInventoryStack)Kennel.OutputInventories.Cells[0].Stack!;
        Assert.Equal((true, 160), (puppy.CheckGrown(), Kennel.GetFeedEndTs() - Game.Clock.Now));
    }

    public enum Absence
    {
        Pause,
        Minimised,
        Closed,

        /// <summary>One without a play clock.</summary>
        ClosedByAnOlderVersion,
    }

    PetWorkbench Kennel => Workbench<PetWorkbench>("furniture_kennel");

    TotemWorkbench Ward => Workbench<TotemWorkbench>("furniture_ward");

    T Workbench<T>(string furniture) =>
        (T)Enter("home").Builder.Furnitures.OfKind(furniture).Single().Get<IWorkbench>(PropertyKeys.Workbench);

    double[] Countdowns()
    {
        Kennel.CalculateEggTime();
        Kennel.Update(Player);
        Ward.Update(Player);
        return
        [
            Kennel.EggDurabilityTime,
            Kennel.GetFeedEndTs() - Game.Clock.Now,
            Ward.Fuel + Ward.GetFuelTs(),
            .. from id in (string[])["pet_food_until", "ward_lit_until", "stampede_rest_until"]
            select Player.Resource(id).GetAmount() - Game.Clock.Now,
            Player.Healer.LastTs - Game.Clock.Now,
            Player.Offers.GetActiveOffers().Single().OfferExpireTime - Game.Clock.PlayClock.Now,
            Player.ContractBoardModels["ferry_landing"].ContractsCollection.Single().GetTimeLeft(),
            Player.GlobalMapMovement.Events["lost_sledge"].SecondsLeft,
            Player.GlobalMapMovement.CodeLocationsCollection["seed_vault"].SecondsLeft,
            Player.GlobalMapMovement.Events["horde"].SecondsLeft,
        ];
    }
}
