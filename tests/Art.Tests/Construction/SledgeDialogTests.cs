using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.Ui.InventoryScreen.Collections;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Construction;

public sealed class SledgeDialogTests : ScreenFixture
{
    [Fact]
    public void SledgeIsFinishedWithKeysAndPointerAndKeepsTheSurplus()
    {
        var home = Scene.Battle.Location;
        home.Builder.GetBuildings().ForEach(home.Builder.Demolish);
        var site = home.AddFurniture(Player, "furniture_sledge_frame", BuildingFixture.X, BuildingFixture.Y);
        Fill(Bag, "plank:10 steel:2 rope:4 leather:3");
        Player.Character.SetPosition(
            home.GetWorldPosition(site) - Vector3.UnitZ * 1.4f,
            sendEvent: true,
            strictConfirm: true
        );
        Run(0.3);
        Press(Key.E);
        Run(1);
        var dialog = Assert.IsType<CollectionDialog>(Scene.Dialogs.CurrentDialog);

        foreach (var cell in Bag.Cells.Take(4))
            Drag(PositionOf(cell), PositionOf(dialog.Items.First(item => item.ItemId == cell.Stack!.Id)));
        Click(dialog.FinalizeButton.Button);
        Answer(Scene.Overlays.CustomNotifyDialog!.ConfirmButton);

        Assert.Equal(("plank:2", 1, null), (Contents(Bag), Player.Resources["sledge"].GetAmount(), OpenDialog));
        Assert.Empty(home.Builder.Furnitures.Values);
        Assert.True(Scene.Overlays.CustomNotifyDialog.CanBeUsed);
    }
}
