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
}
