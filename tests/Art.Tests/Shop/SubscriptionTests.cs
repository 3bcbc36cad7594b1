using Emberhold.Art.Tests.Play;
using Emberhold.Client.App;
using Emberhold.Game.Shop.Payments;
using Xunit;

namespace Emberhold.Art.Tests.Shop;

public sealed class SubscriptionTests
{
    // The store's state, the saved expiry and second quick slot, then what both become.
    [Theory]
    [InlineData(true, 0, 0, 500, 1)]
    [InlineData(true, 200, 1, 500, 1)]
    [InlineData(true, 900, 0, 900, 1)]
    [InlineData(false, 200, 1, 200, 0)]
    [InlineData(false, 0, 1, 0, 1)]
    public void SceneCopiesTheStoresSubscriptionOnceTheStoreIsReady(
        bool isActive,
        int expiry,
        int slot,
        int newExpiry,
        int newSlot
    )
    {
        using var play = new PlayFixture(game =>
        {
            (game.PaymentsManager.ActiveSubscription, game.PaymentsManager.SubscriptionExpireTime) = (isActive, 500);
            game.Player!.Resources["energy_subscription_expire_time"].SetAmount(expiry);
            game.Player.Resources["energy_subscription"].SetAmount(slot);
        });
        Assert.Equal((expiry, slot), Read(play.Game));
        InitStore(play.Game);
        Assert.Equal((newExpiry, newSlot), Read(play.Game));
    }

    [Fact]
    public void MapSceneChecksToo()
    {
        using var play = new PlayFixture(InitStore);
        play.Game.PaymentsManager.ActiveSubscription = true;
        play.Game.GameSceneManager.SwitchLevel(GameSceneManager.MapScene);
        for (var waited = 0; waited < 20 && Read(play.Game).Slot == 0; waited++)
            play.Run(0.5);
        Assert.Equal(1, Read(play.Game).Slot);
    }

    static void InitStore(GameManager game) =>
        game.PaymentsManager.Init(new LocalStore(game, game.TransactionManager, game.World.Preferences));

    static (double Expiry, double Slot) Read(GameManager game) =>
        (
            game.Player!.Resources["energy_subscription_expire_time"].GetAmount(),
            game.Player.Resources["energy_subscription"].GetAmount()
        );
}
