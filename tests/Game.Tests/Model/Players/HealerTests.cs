using Emberhold.Framework.Data;
using Emberhold.Game.Model.Players.Healing;
using Xunit;

namespace Emberhold.Game.Tests.Model.Players;

public sealed class HealerTests : IDisposable
{
    readonly TestGame game = new(
        """{"healers": {"0": {"items": [{"actionId": "a"}, {"actionId": "b"}, {"actionId": "c"}]} } }"""
    );

    public void Dispose() => game.Dispose();

    [Fact]
    public void OfferHoldsEachItemOnceAndOnlyTheFirstChoiceCounts()
    {
        var healer = new PlayerHealerModel(game.Context, EmptyRaw.Default);
        healer.Generate();
        Assert.Equal([2, 1, 0], healer.Indices);
        Assert.Null(healer.GetActionId());

        healer.SelectItem(2);
        healer.SelectItem(0);

        Assert.Equal("a", healer.GetActionId());
    }

    [Fact]
    public void RestartKeepsTheOfferButNotTheChoice()
    {
        var healer = new PlayerHealerModel(game.Context, EmptyRaw.Default);
        healer.Generate();
        healer.SelectItem(1);

        var loaded = new PlayerHealerModel(game.Context, JsonReader.ReadNode(healer.ToSavedText()));

        Assert.Equal(healer.Indices, loaded.Indices);
        Assert.Equal((1000, -1, false), (loaded.LastTs, loaded.SelectedItem, loaded.Completed));
    }
}
