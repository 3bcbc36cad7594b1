/*
 * Plays two chapters on what the player claims and buys. The first notes the balances, buys amber,
 * spends it and compares the results with those notes; the second checks after a restart that
 * claims were kept. Both act on a game that is already running and wait for its scene first.
 */
using Emberhold.Client.Ui.Shop;
using Emberhold.Client.Ui.Shop.Cards;
using Emberhold.Client.Ui.Shop.Inbox;
using Emberhold.Client.Ui.Shop.Packs;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>
/// Ferry Post: take the daily supply on coming home, order an Amber pouch from the store, spend it on bandages, take them from
/// the inbox.
/// </summary>
sealed class ShopChapter : IChapter
{
    public string Name => "shop";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        player.GoTo("ferry_landing");
        player.GoTo("home");
        Assert.NotEqual(0, player.Game.Player!.DailyLoginRewardTrack.TotalClaimed);
        // The bandages need a free cell when they leave the inbox.
        player.MakeRoom(1);
        var amber = player.Game.Player.Resource("donut");
        // Read after the daily supply is claimed, so its rewards do not disturb the sums below.
        var (before, bandages) = (amber.GetAmount(), player.Count("bandage"));
        var shop = player.Open<ShopDialogController>(Key.Z);

        Buy("money", "amber_pouch");
        Assert.Equal(
            (before + 10, 1),
            (amber.GetAmount(), player.Game.Player!.Resource("daily_purchase_progress").GetAmount())
        );
        Buy("food", "bandages");

        SelectTab("inbox_category");
        player.Screenshot("inbox");
        player.Click(
            player
                .FindAll<InboxItemController>()
                .Single(static row => row.Item?.Description.Id == "bandage")
                .Button.Button
        );
        // The pouch added 10 and the bandages cost 10, so the balance is back at its start. The
        // three bandages count only once they are taken from the inbox.
        Assert.Equal((before, bandages + 3), (amber.GetAmount(), player.Count("bandage")));
        player.CloseDialog();

        void SelectTab(string id) => player.Click(shop.Tabs.Single(tab => tab.Description.Id == id).Container.Button);

        void Buy(string tab, string pack)
        {
            SelectTab(tab);
            player.Click(player.FindAll<ShopPackController>().Single(card => card.Description.Id == pack).Button!);
            // The payment button is looked up after a pause, and Single requires that just one is
            // present by then.
            player.Wait(0.6);
            player.Click(player.FindAll<PaymentButton>().Single().Button.Button);
            var result = player.Overlays.Shop!.ShopResultDialog;
            player.WaitUntil(() => result.IsShow);
            player.Confirm(result);
        }
    }
}

/// <summary>Restart: what was already claimed is not offered again.</summary>
sealed class ClaimsKeptChapter : IChapter
{
    public string Name => "claims_kept";

    public void Play(ScriptedPlayer player)
    {
        player.WaitUntil(() => player.IsInScene, 120);
        Assert.False(player.Game.DailySupply.Prepare());
        // Nothing in this chapter claims the almanac reward, so an earlier one must have done so
        // on the same save.
        Assert.NotEqual(0, player.Game.Player!.Resources["almanac_free_claimed"].GetAmount());
    }
}
