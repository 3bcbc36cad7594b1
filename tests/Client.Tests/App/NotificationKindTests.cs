/*
 * Puts a real game model into a chosen state and asks notifications whether they are due and how
 * long to wait. Check decides whether there is anything to announce, and GetDelay gives the time
 * until the event. The cases cover a stove that runs dry or finishes, a vault that closes and an
 * approaching horde.
 */
using Emberhold.Client.App;
using Emberhold.Client.App.Notifications;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.App;

public sealed class NotificationKindTests : IDisposable
{
    readonly TestWorld test = new();
    readonly GameManager game;

    public NotificationKindTests() => game = TestGame.CreateWithPlayer(test.World);

    public void Dispose() => test.Dispose();

    /// <summary>
    /// Two pieces of meat take 20 seconds, a rate at which 15 would need 150. One wood burns for
    /// 120, so the fuel ends first and is what gets announced. Without wood nothing cooks, and
    /// neither notice is due.
    /// </summary>
    [Theory]
    [InlineData(15, 1, "workbench_fuel 120")]
    [InlineData(2, 5, "workbench_finish 20")]
    [InlineData(2, 0, "")]
    public void AnnouncesWhyAndWhenAStoveStops(int meat, int wood, string expected)
    {
        var (context, references) = (game.Player!.Context, game.References);
        var home = new LocationModel("home", context, []);
        var kind = references.BuilderFurnitures["furniture_stove"];
        var stove = home
            .Builder.BuildFurniture(context.Player, home, 0, 0, 0, kind, false)
            .Get<FuelWorkbench>("workbench");
        stove.InputInventories.Give("raw_meat", meat);
        stove.FuelInventories.Give("wood", wood);

        // The query is lazy: Check runs while the text below is joined, just before the delay of
        // the same notice is read. Two notices due at once would appear with a comma and fail.
        var due = WorkbenchNotification.CreateAll(references.Notifications, () => home).Where(notice => notice.Check());

        Assert.Equal(
            expected,
            string.Join(',', due.Select(notice => $"{notice.Category} {notice.GetDelay().TotalSeconds}"))
        );
    }

    [Fact]
    public void AnnouncesWhenTheOpenVaultCloses()
    {
        var notification = new BunkerResetNotification(game);
        var vault = game.Player!.GlobalMapMovement.CodeLocationsCollection["seed_vault"];
        // With the last entry exactly one period ago the time is up, so there is no closing left
        // to announce. Moving the entry 90 seconds later leaves 90 seconds.
        vault.SetLastEnterTs(game.TsNow.Now - vault.Description.Period);
        Assert.False(notification.Check());

        vault.SetLastEnterTs(game.TsNow.Now - vault.Description.Period + 90);

        Assert.Equal((true, 90), (notification.Check(), notification.GetDelay().TotalSeconds));
    }

    [Theory]
    [InlineData(true, 70, true)]
    [InlineData(true, 0, false)]
    [InlineData(false, 70, false)]
    public void AnnouncesAComingHordeOnlyToAHomeWithABellWire(bool hasWire, double seconds, bool isDue)
    {
        var (player, notification) = (game.Player!, new HordeNotification(game));
        // The home location is fetched from this manager, so it has to be initialised for the
        // player first.
        game.LocationsManager.Init(player, []);
        var home = game.LocationsManager.GetPlayerLocation();
        if (hasWire)
            home.Builder.BuildFurniture(
                player,
                home,
                0,
                0,
                0,
                game.References.BuilderFurnitures["furniture_wiretrap"],
                false
            );
        Assert.False(notification.Check());

        // GetDelay answers even if Check is false: the row without a wire still expects 70
        // seconds. A horde at second 0 is no longer coming and isn't due.
        player.GlobalMapMovement.Events["horde"].SetTs(seconds);

        Assert.Equal((isDue, seconds), (notification.Check(), notification.GetDelay().TotalSeconds));
    }
}
