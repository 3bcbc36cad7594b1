using Emberhold.Framework.Data;
using Emberhold.Game.Model.Progression.Contracts;
using Emberhold.Game.Model.Progression.Questing;
using Xunit;

namespace Emberhold.Game.Tests.Model.Progression.Contracts;

public sealed class ContractTests : IDisposable
{
    readonly TestGame game = new(
        """
        {
            "rewards": {"choice": {"type": "composite", "rewards": [
                {"type": "note", "text": "bread"}, {"type": "note", "text": "salt"}, {"type": "note", "text": "wool"}
            ]} },
            "quests": {"hunt": {"task": {"autocomplete": true, "complete_amount": 1} } },
            "contracts": {"wolves": {
                "type": "default", "time": 600, "quests": ["hunt"],
                "accept_player_reward": {"type": "note", "text": "good luck"},
                "complete_player_reward": [{"id": "choice"}, {"id": "choice"}],
                "board_reward": {"type": "note", "text": "done"}
            } }
        }
        """
    );

    public void Dispose() => game.Dispose();

    [Fact]
    public void ContractSurvivesReloadAndPaysOnce()
    {
        var quests = game.Player.Add("quests", new Quests(game.References.Quests, EmptyRaw.Default));
        var board = new TestEntity("board", game.Context);
        var contracts = new ContractsCollection(game.References.ContractDescriptions, EmptyRaw.Default, game.Clock)
        {
            "wolves",
        };
        var contract = contracts[0];
        Assert.Equal(600, contract.GetTimeLeft());
        Assert.False(contract.CheckAward(game.Player));

        contract.Activate(game.Player);
        game.Clock.Update(60);
        contracts = new ContractsCollection(
            game.References.ContractDescriptions,
            JsonReader.ReadNode(contracts.ToSavedText()),
            game.Clock
        );
        var reloaded = contracts[0];

        Assert.Equal("good luck", game.Player.TakeNotes());
        Assert.Equal(
            (540, false, false),
            (reloaded.GetTimeLeft(), reloaded.CheckActivate(), reloaded.CheckAward(game.Player))
        );
        Assert.Equal(contract.Rewards, reloaded.Rewards);
        quests["hunt"].IncCounter(game.Player, 1);
        Assert.True(reloaded.CheckAward(game.Player));
        reloaded.Award(game.Player, board);
        Assert.False(reloaded.CheckAward(game.Player));
        Assert.Equal("done", board.TakeNotes());
        Assert.Equal(2, game.Player.TakeNotes().Split(' ').Length);
    }

    [Fact]
    public void LoadRerollsInvalidRewardsAndPreservesUnknownContracts()
    {
        const string Saved =
            """{"bears":{"activated":true},"wolves":{"activation_time":1000,"reward_indexes":[7,-1]} }""";

        var contracts = new ContractsCollection(
            game.References.ContractDescriptions,
            JsonReader.ReadNode(Saved),
            game.Clock
        );

        Assert.Equal(2, Assert.Single(contracts).Rewards.Count);
        Assert.Contains("\"bears\":{\"activated\":true}", contracts.ToSavedText());
    }
}
