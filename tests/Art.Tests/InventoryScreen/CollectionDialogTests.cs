using Emberhold.Client.Ui.InventoryScreen.Collections;
using Emberhold.Client.Ui.Prices;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.InventoryScreen;

public sealed class CollectionDialogTests : ScreenFixture
{
    [Fact]
    public void ForgeTakesOnlyWhatItNeedsAndBecomesTheGunBench()
    {
        var (battle, references) = (Scene.Battle, Player.References);
        Fill(Bag, "furniture_forge_site:1");
        var site = (CollectionFurnitureBuilding)
            battle.Location.Builder.BuildFurniture(
                Player,
                battle.Location,
                3,
                3,
                0,
                references.BuilderFurnitures["furniture_forge_site"],
                sendEvent: true
            );
        Fill(Bag, "stone:8 stone:14 iron:4 leather:2 wood:4");
        battle.BattleContext.AddAction("use_collection", Player.Character, site);
        Run(0.2);
        var dialog = (CollectionDialog)Scene.Dialogs.CurrentDialog!;
        // No warning about goods that are in the bag.
        Assert.Equal("0/4", dialog.Items[1].CountLabel.Text);

        foreach (var (cell, slot) in ((int, int)[])[(4, 0), (2, 0), (0, 0), (1, 0), (1, 0), (2, 1)])
            Drag(PositionOf(Bag.Cells[cell]), PositionOf(dialog.Items[slot]));
        Assert.Equal("- stone:10 - leather:2 wood:4", Contents(Bag));
        Assert.False(dialog.FinalizeButton.Interactable);

        Drag(PositionOf(Bag.Cells[3]), PositionOf(dialog.Items[2]));
        Click(dialog.FinalizeButton.Button);

        Assert.Null(OpenDialog);
        Assert.Equal("- stone:10 - - wood:4", Contents(Bag));
        Assert.Equal("furniture_gun_bench", battle.Location.Builder.GetFurnitureModel(3, 3)!.Description.Id);
    }

    /// <summary>A save can hold more than a goal that has become smaller.</summary>
    [Fact]
    public void GoodsBeyondTheGoalReturnToTheBag()
    {
        var table = OpenLongTable("""{"plank": 24, "cloth": 4, "bread": 40, "cooked_meat": 6}""");
        Click(Scene.Dialogs.GetDialogController<CollectionDialog>("collection").FinalizeButton.Button);

        Assert.Equal((true, 12, 28), (table.IsCompleted, Bag.StackAmount("plank"), Bag.StackAmount("bread")));
    }

    [Fact]
    public void SubmitKeyFinishesInsteadOfEatingTheSelectedFood()
    {
        Fill(Bag, "cooked_meat:2");
        var table = OpenLongTable("""{"plank": 12, "cloth": 4, "bread": 12, "cooked_meat": 6}""");
        Click(Bag.Cells[0]);
        Press(Key.F);
        Assert.Equal((true, "cooked_meat:2"), (table.IsCompleted, Contents(Bag)));
    }

    [Fact]
    public void ClosingDuringTheAccessLightsKeepsTheDoorReady()
    {
        var door = Player.Collections["nursery_door"];
        var dialog = Scene.Dialogs.GetDialogController<BunkerDialog>("bunker");
        Fill(Bag, "fuse:2");
        Open("bunker", ("collection", door));
        Drag(PositionOf(Bag.Cells[0]), PositionOf(dialog.Items[0]));
        Assert.Equal([true, true, false], dialog.FittedItems.Select(static fuse => fuse.Active));
        Assert.Equal(ActionStackPayItemController.FormatProgress(2, 3), dialog.Items[0].CountLabel.Text);
        Fill(Bag, "fuse:2");
        Drag(PositionOf(Bag.Cells[0]), PositionOf(dialog.Items[0]));
        Assert.False(dialog.FinalizeButton.Interactable);
        Press(Key.Escape);

        Open("bunker", ("collection", door));
        Click(dialog.FinalizeButton.Button);

        Assert.Equal((true, "fuse:1"), (door.IsCompleted, Contents(Bag)));
    }

    /// <param name="goods">Goods that were handed in earlier.</param>
    BuildingCollection OpenLongTable(string goods)
    {
        var table = new BuildingCollection(
            Player.References.BuilderCollections["long_table"],
            new DataNode { ["collections"] = JsonReader.ReadNode(goods) }
        );
        Open("collection", ("collection", table));
        return table;
    }
}
