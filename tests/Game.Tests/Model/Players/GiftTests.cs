using Emberhold.Framework.Data;
using Emberhold.Game.Model;
using Xunit;

namespace Emberhold.Game.Tests.Model.Players;

public sealed class GiftTests
{
    const string Coins = """{"type": "static_resource", "resource": "donut", "amount": 5}""";

    /// <summary>Each launch loads the save of the previous one.</summary>
    [Fact]
    public void GiftIsGrantedOnceWhenRequirementIsMet()
    {
        var save = """{"gifts": ["gone"], "resources": {"donut": {"amount": 1} } }""";
        Assert.Equal(6, Start("false"));
        Assert.Equal(6, Start("false"));
        Assert.Equal(11, Start("true"));
        Assert.Equal(11, Start("true"));
        Assert.Equal(["gone", "early", "late"], JsonReader.ReadNode(save).GetStringList("gifts"));

        double Start(string isLateOneDue)
        {
            using var game = new TestGame(
                GameContent.With(
                    $$"""
                    {"gifts": {
                        "broken": {"requirement": {}, "price": {}, "reward": {"type": "note", "text": "fails"} },
                        "early": {"requirement": {}, "price": {}, "reward": {{Coins}} },
                        "late": {"requirement": {"type": "{{isLateOneDue}}"}, "price": {}, "reward": {{Coins}} }
                    } }
                    """
                )
            );
            var players = new PlayersManager();
            players.Init(game.Context, JsonReader.ReadNode(save), "1");
            var player = players.Self!;
            save = player.ToSavedText();
            Assert.Contains(game.TakeReports(), report => report.Contains("'broken'"));
            return player.Resources["donut"].GetAmount();
        }
    }
}
