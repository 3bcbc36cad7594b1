using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Progression.Contracts;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Persistence;
using Emberhold.Game.Unused;
using Xunit;

namespace Emberhold.Game.Tests.Model.Progression.Contracts;

public sealed class ContractBoardTests : IDisposable
{
    TestGame game = null!;

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("a b c", "{}", "a b c")]
    [InlineData("a - b", "{}", "a b")]
    [InlineData("a a b", "{}", "a b")]
    [InlineData(
        "a b c",
        """{"using_contracts_and_pools": {"c": 2, "gone": 0}, "active_contracts": {"c": {}, "gone": {}}}""",
        "c a b"
    )]
    // Contract d has moved to another pool since the save.
    [InlineData("a b c d", """{"using_contracts_and_pools": {"d": 0}, "active_contracts": {"d": {}}}""", "d b c")]
    [InlineData("a b", """{"using_contracts_and_pools": {"c": 9}, "active_contracts": {"c": {}}}""", "c a b")]
    public void FillingEndsWhateverThePoolsAndTheSaveHold(string pools, string saved, string expected)
    {
        var board = Load(pools, saved);

        Assert.Equal(expected, Fill(board));
    }

    [Fact]
    public void FreedPoolGoesToTheBackOfTheQueueAfterAReload()
    {
        var board = Load(
            "a b c d",
            """{"using_contracts_and_pools": {"a": 0, "c": 2}, "active_contracts": {"a": {}, "c": {}}}"""
        );
        board = new ContractBoardModel(game.Context, board.Description, JsonReader.ReadNode(board.ToSavedText()));

        CryptoManager.Dirty = false;
        board.RemoveContract(board.ContractsCollection[0]);

        Assert.True(CryptoManager.Dirty);
        Assert.Equal("c b d a", Fill(board));
    }

    [Fact]
    public void CancellingResetsQuestsAndFreesEveryPool()
    {
        var board = Load("a b", "{}");
        Fill(board);
        board.ContractsCollection[0].Activate(game.Player);
        List<bool> pending = [];
        board.OnBeforeRemoveContract += contract => pending.Add(contract.IsPendingCancellation);

        new CancelBoardContractsReward(new DataNode { ["board_id"] = "board" }).Award(game.Player, Arguments.None);

        Assert.Equal([true, true], pending);
        Assert.True(game.Player.Quests()["task"].CheckActivate());
        Assert.Equal("a b", Fill(board));
    }

    static string Fill(ContractBoardModel board)
    {
        for (var draws = 0; board.CheckAddContract(); draws++)
        {
            Assert.InRange(draws, 0, 4);
            board.InstantiateContract();
        }
        return string.Join(' ', board.ContractsCollection.Select(contract => contract.Id));
    }

    /// <param name="pools">The contract of each pool; "-" yields none.</param>
    ContractBoardModel Load(string pools, string saved)
    {
        const string Contract = """
            {"type": "default", "quests": ["task"], "accept_player_reward": {"type": "empty"}, "board_reward": {"type": "empty"} }
            """;
        var poolNodes = pools
            .Split(' ')
            .Select(
                (id, index) =>
                    $$"""
                        "{{index}}": {"rewards": [{"weight": 1, "reward": {"type": "{{(
                            id == "-" ? "empty" : "contract_reward"
                        )}}", "contract_id": "{{id}}"} }]}
                        """
            );
        game = new TestGame(
            $$"""
            {
                "quests": {"task": {"task": {"complete_amount": 1} } },
                "contracts": {"a": {{Contract}}, "b": {{Contract}}, "c": {{Contract}}, "d": {{Contract}} },
                "contract_boards": {"board": {
                    "type": "default", "resources": {}, "contracts_pool": { {{string.Join(',', poolNodes)}} },
                    "num_contracts": {"type": "single", "amount": 5}, "level_amount": {"type": "single"}
                } }
            }
            """
        );
        game.Player.Add("quests", new Quests(game.References.Quests, EmptyRaw.Default));
        var boards = new ContractBoardModels(game.Context, new DataNode { ["board"] = JsonReader.ReadNode(saved) });
        return game.Player.Add("contract_boards", boards)["board"];
    }
}
