/*
 * Builds a stove in a home location, fills it with meat and wood, and checks which notifications
 * are due and after how many seconds. It uses the local reference data, so the expected delays
 * depend on the burning and cooking times given there.
 */
using Emberhold.Client.App;
using Emberhold.Client.App.Notifications;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.App;

public sealed class WorkbenchNotificationTests : IDisposable
{
    readonly TestWorld test = new();

    public void Dispose() => test.Dispose();

    [Theory]
    [InlineData(10, 1, "workbench_fuel 30")]
    [InlineData(2, 5, "workbench_finish 20")]
    [InlineData(2, 0, "")]
    public void AnnouncesWhyAndWhenAStoveStops(int meat, int wood, string expected)
    {
        FactoryManager.Init(typeof(GameManager).Assembly);
        var game = GameManager.Create(test.World, new GameBuild([]));
        // The game and the entity context must share one set of references, hence the double
        // assignment.
        var references = game.Context.References = References.LoadLocally();
        // Fixes the current time, so that the delays come out as exact seconds.
        game.Context.TsNow = new TsNow(1000, int.MaxValue);
        var context = new EntityContext(references, game.ModelView, game.TsNow);
        game.PlayersManager.Init(context, references.NewPlayerNode.Copy().GetNode("player"), "");
        var home = new LocationModel("home", context, []);
        var kind = references.BuilderFurnitures["furniture_stove"];
        var stove = home
            .Builder.BuildFurniture(context.Player, home, 0, 0, 0, kind, false)
            .Get<FuelWorkbench>("workbench");
        // One wood lasts 30 seconds, which is too short for ten meat, so the fuel is announced.
        // Two meat take 20 seconds and five wood outlast them, so the finish is announced. Without
        // wood the stove does not run and nothing is due.
        stove.InputInventories.Give("raw_meat", meat);
        stove.FuelInventories.Give("wood", wood);

        // The query is lazy: Check runs while the text below is joined, right before GetDelay of
        // the same notice.
        var due = WorkbenchNotification.CreateAll(references.Notifications, () => home).Where(notice => notice.Check());

        Assert.Equal(
            expected,
            string.Join(',', due.Select(notice => $"{notice.Category} {notice.GetDelay().TotalSeconds}"))
        );
    }
}
