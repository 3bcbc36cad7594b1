using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Rules;
using Xunit;

namespace Emberhold.Game.Tests.Model.Players;

public sealed class PlayerRuleTests : IDisposable
{
    readonly TestGame game = new();
    readonly Player player;

    public PlayerRuleTests()
    {
        // The clock is at 1000.
        player = new Player("0", game.Context, new DataNode { ["first_launch_ts"] = 900.0 });
        player.SetTransactions(2, 990);
        game.Context.Player = player;
    }

    public void Dispose() => game.Dispose();

    static T Rule<T>(string json)
        where T : class => Description.BuildTypedDescription<T>(JsonReader.ReadNode(json));

    [Theory]
    [InlineData("""{"type": "first_enter_elapsed_time", "time": 100}""", true)]
    [InlineData("""{"type": "first_enter_elapsed_time", "time": 101}""", false)]
    [InlineData("""{"type": "last_transaction_elapsed_time", "time": 10}""", true)]
    [InlineData("""{"type": "last_transaction_elapsed_time", "time": 11}""", false)]
    [InlineData("""{"type": "transactions"}""", true)]
    public void RequirementsCheckLaunchAndPurchaseHistory(string json, bool expected) =>
        Assert.Equal(expected, Rule<IRequirement>(json).Check(player));

    [Fact]
    public void NotifyRewardRaisesNotification()
    {
        var notifications = new List<(NotifyHudType, string)>();
        player.ShowNotification += (type, term) => notifications.Add((type, term));
        Rule<IReward>("""{"type": "show_follow_notify", "notify_term": "found"}""").Award(player);
        Rule<IReward>("""{"type": "show_follow_notify", "notify_type": "good", "notify_term": "won"}""").Award(player);
        Assert.Equal([(NotifyHudType.Neutral, "found"), (NotifyHudType.Good, "won")], notifications);
    }
}
