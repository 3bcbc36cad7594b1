using Emberhold.Client.Ui.Hud.Builder;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Build mode: clear the old hut, close its walls, add a porch with a bed.</summary>
sealed class BuildingChapter : IChapter
{
    public string Name => "building";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        var (home, builder) = (player.Battle.Location, player.Battle.BuilderController);
        var model = home.Builder;
        foreach (
            var wreck in model.GetBuildings().Where(static building => building.IsBroken || building.Id == "junk_beams")
        )
        {
            player.Approach(wreck, home.GetWorldPosition(wreck));
            player.HoldUntil(Key.E, () => !model.Contains(wreck));
        }
        player.Gather("spruce", "wood", 14);
        player.Gather("nettles", "fibre", 4);
        player.Craft("furniture_bed");
        player.WalkTo(home.Description.GridPointToReal(19, 19));

        player.Press(Key.B);
        player.Wait(1);
        Assert.Empty(builder.Roof.Covered);
        player.Choose("wall_wattle");
        player.Screenshot("wall draft");
        // The two gaps adjoin, so the draft follows them by itself.
        player.Press<OkBuildButton>();
        player.Press<OkBuildButton>();
        var hud = player.FindAll<BuilderUiController>().Single().Container;
        player.Click(hud.RoofButtonController.Button);
        player.WaitUntil(() => builder.Roof.Covered.Count == model.Foundaments.Count);
        player.Screenshot("roof");
        player.Click(hud.RoofButtonController.Button);

        player.Choose("floor_wattle");
        player.ClickAt(home.Description.GridPointToReal(17, 19));
        player.Press<OkBuildButton>();
        Assert.NotNull(model.GetFoundamentModel(17, 19));

        player.Click(hud.InventoryTab.Button);
        player.Choose("furniture_bed");
        player.ClickAt(home.Description.GridPointToReal(17, 19));
        player.Press<RotateBuildButton>();
        player.Screenshot("bed draft");
        player.Press<OkBuildButton>();
        Assert.True(model.GetFurnitureModel(17, 19) is { Id: "furniture_bed", Rotation: 1 });

        player.Press(Key.Escape);
        Assert.False(builder.BuilderMode);
        player.Wait(1);
        player.WalkTo(home.Description.GridPointToReal(18, 19));
    }
}
