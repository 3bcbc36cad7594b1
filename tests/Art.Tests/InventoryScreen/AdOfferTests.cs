using Emberhold.Art.Dialogs;
using Emberhold.Art.InventoryScreen;
using Emberhold.Client.Ui.InventoryScreen.Stations;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Shop;
using Xunit;

namespace Emberhold.Art.Tests.InventoryScreen;

/// <summary>The shipped game has no video service, so these offers run against a fake one and data of their own.</summary>
public sealed class AdOfferTests() : ScreenFixture(Data), IRewardedVideos
{
    const string Data = """
        {
            "workbench_reduce_timers": {"ad": {"type": "fixed_seconds", "seconds": 600}},
            "workbenches": {"sawhorse": {"reduce_timer": "ad"}},
            "content_view": {"reset_energy_dialog": {"params": {"energy_ads_reward": 7}}},
            "actions": {
                "workbench_ads_start": {"requirement": {}, "price": {}, "reward": {}},
                "workbench_ads_reduce": {"requirement": {}, "price": {}, "reward": {"type": "reduce_workbench"}},
                "energy_ads_start": {"requirement": {}, "price": {}, "reward": {}},
                "energy_ads_reward": {"requirement": {}, "price": {}, "reward": {"type": "resource", "resource": "energy", "amount": 7}}
            }
        }
        """;

    public bool IsAvailable => true;

    public Task<VideoEnd> Show(string placementId) => Task.FromResult(VideoEnd.Completed);

    [Fact]
    public void WatchedVideoShortensAStationsWork()
    {
        EnableAds();
        var sawhorse = StationStages.CreateFurniture<WorkbenchFurnitureBuilding>(Scene, "sawhorse").Workbench;
        Fill(sawhorse.InputInventories, "wood:1");
        Open("conversion", ("workbench", sawhorse));
        Run(0.2);

        Click(((WorkbenchDialog)Scene.Dialogs.CurrentDialog!).Panel.ReduceButton!.Button);
        Run(0.2);

        Assert.Equal("plank:2", Contents(sawhorse.OutputInventories));
    }

    [Fact]
    public void WatchedVideoGivesEnergyAndDeclinesThePurchase()
    {
        EnableAds();
        var (dialog, energy) = (ItemDialogs.ResetEnergy(), Player.Resources["energy"]);
        dialog.Object.SetParent(Scene.Overlays.Object);
        dialog.Init(Scene.Game);
        bool? answer = null;
        energy.SetAmount(0);
        dialog.AddOnConfirm(isConfirmed => answer = isConfirmed);
        dialog.Show();
        Run(0.6);

        dialog.AdsButton.Click();
        Run(0.6);

        Assert.Equal(("7", false, 7), (dialog.AdsButtonAmount.Text, answer, energy.GetAmount()));
    }

    void EnableAds() => Scene.Game.AdsManager = new(Scene.Game, Scene.Game.AnalyticsManager, this) { IsEnabled = true };
}
