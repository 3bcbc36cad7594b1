using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.InventoryScreen;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Ui.InventoryScreen.Outfits;
using Emberhold.Client.Ui.InventoryScreen.Stations;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.InventoryScreen;

public sealed class StationDialogTests : ScreenFixture
{
    ConversionContainer Panel => ((WorkbenchDialog)Scene.Dialogs.CurrentDialog!).Panel;

    [Fact]
    public void StoveCooksWhatIsDraggedInAndSaysWhatItLacks()
    {
        var stove = (FuelWorkbench)OpenStation("stove");
        Fill(Bag, "bone:1 raw_meat:2 wood:1");
        AssertStatus("ui_conversion_needs_materials");
        Drag(Bag.Cells[0], stove.InputInventories.Cells[0]);
        AssertStatus("ui_conversion_needs_more_materials");
        Drag(Bag.Cells[1], stove.InputInventories.Cells[1]);
        AssertStatus("ui_conversion_needs_fuel");
        Assert.Equal("cooked_meat", Panel.ResultInfo!.ItemId);

        Drag(Bag.Cells[2], stove.OutputInventories.Cells[0]);
        Assert.Equal("- - wood:1", Contents(Bag));
        Drag(Bag.Cells[2], stove.FuelInventories.Cells[0]);
        AssertStatus("ui_conversion_working");
        Scene.Game.Context.TsNow!.Update(21);
        Run(0.2);
        Assert.Null(Panel.ResultInfo.ItemId);
        Drag(stove.OutputInventories.Cells[0], Bag.Cells[0]);
        Assert.Equal("cooked_meat:2", Contents(Bag));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DoubleClickSaysThatItemsAreDragged(bool isSlow)
    {
        OpenStation("sawhorse");
        Fill(Bag, "wood:1");
        Click(Bag.Cells[0], times: isSlow ? 1 : 2);
        if (isSlow)
            Click(Bag.Cells[0]);
        var hint = Scene.Battle.Object.GetComponentInChildren<UiNotifyHudController>()!;
        Assert.Equal(("wood:1", World.Texts.Translate("notify_drag_items")), (Contents(Bag), hint.Label.Text));

        Assert.True(hint.Root.Active);
        Press(Key.Escape);
        Assert.Equal((null, false), (OpenDialog, hint.Root.Active));
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(2560, 1080)]
    public void HintOverTheFirstRowLeavesTheTitleOfTheBagReadable(int width, int height)
    {
        World.Screen.Resize(new Vector2(width, height));
        OpenStation("sawhorse");
        Fill(Bag, "wood:1");
        Click(Bag.Cells[0], times: 2);
        var hint = Scene.Battle.Object.GetComponentInChildren<UiNotifyHudController>()!;
        var title = Ui.Frame.Root.GetComponentsInChildren<CustomText>().Single(static text => text.Text == "Bag");
        for (; hint.Root.Active; Tick())
            Assert.False(WidgetBox.Of(hint.Root.Rect).Overlaps(WidgetBox.Of(title.Rect)));
    }

    [Theory]
    [InlineData(0, "")]
    [InlineData(1, "plank:2")]
    public void SkippingCostsCurrency(int currency, string output)
    {
        var sawhorse = OpenStation("sawhorse");
        Player.Resources["donut"].SetAmount(currency);
        Fill(sawhorse.InputInventories, "wood:1");
        Run(0.2);
        Click(Panel.SkipButton!.Button);
        Assert.Equal((output, 0), (Contents(sawhorse.OutputInventories), Player.Resources["donut"].GetAmount()));
    }

    [Fact]
    public void SkipButtonDoesNotAppearInThePlaceOfTheRecipesButton()
    {
        var sawhorse = OpenStation("sawhorse");
        var recipes = WidgetBox.Of(Panel.RecipesButton!.Root.Rect);
        Fill(sawhorse.InputInventories, "wood:1");
        Run(0.2);
        Assert.True(Panel.SkipButton!.Root.Active);
        Assert.False(WidgetBox.Of(Panel.SkipButton.Root.Rect).Overlaps(recipes));
    }

    [Fact]
    public void EveryStationOpensWithASlotForEachCellAndKeepsWorkingAfterwards()
    {
        var slots = ViewModel.Slots.Count;
        foreach (var id in (string[])["stove", "bloomery", "sawhorse", "oiling_rack", "tanning_frame", "herb_bed"])
        {
            var workbench = OpenStation(id);
            var cells = workbench.InputInventories.CellsCount() + (workbench is FuelWorkbench ? 2 : 1);
            Assert.Equal(slots + cells, ViewModel.Slots.Count);
            Click(Panel.RecipesButton!.Button);
            Answer(Scene.Overlays.ConversionRecipesDialog!.ConfirmButton);
            Press(Key.Escape);
            Assert.Equal((null, slots), (OpenDialog, ViewModel.Slots.Count));
        }
        var sawhorse = OpenStation("sawhorse");
        Press(Key.Escape);
        Fill(sawhorse.InputInventories, "wood:1");
        Assert.True(sawhorse.Working);
    }

    [Theory]
    [InlineData(0, "")]
    [InlineData(30, "00:30")]
    [InlineData(1800, "30:00")]
    [InlineData(4200, "1h 10m")]
    public void FormatsFuelTime(double seconds, string text) =>
        Assert.Equal(text, WorkbenchDialog.FormatFuelTime(seconds));

    [Fact]
    public void TrophyWearsOutAndClosesWhenItIsRemoved()
    {
        var (ward, other) = (Place<ShredderBuilding>("ward", 0), Place<ShredderBuilding>("ward", 2));
        ward.Attach();
        Fill(ward.Workbench.FuelInventories, "fat:20");
        Open("trophy", ("building", ward));
        Scene.Game.Context.TsNow!.Update(3600);
        Run(0.2);
        Assert.Equal(0.75, ((TrophyDialog)Scene.Dialogs.CurrentDialog!).ExpiringTime.FillAmount, 2);
        Scene.Battle.Location.Builder.UnsetFurniture(other, sendEvent: true, useFx: false);
        Assert.Equal("trophy", OpenDialog);
        Scene.Battle.Location.Builder.UnsetFurniture(ward, sendEvent: true, useFx: false);
        Assert.Null(OpenDialog);
    }

    [Theory]
    [InlineData("spear", true)]
    [InlineData("crank_gun", false)]
    public void AllyTakesOnlyWeaponsThatItCanHold(string weapon, bool isTaken)
    {
        Fill(Bag, $"{weapon}:1");
        var ally = OpenAlly();
        ally.Equip.ClearCells();
        Drag(Bag.Cells[0], ally.TaggedEquip["weapon"]);
        Assert.Equal((isTaken, isTaken), (Bag.IsEmpty, ally.Equip.StackAmount(weapon) == 1));
    }

    [Fact]
    public void EverythingThatAnAllyIsGivenCanBeSeen()
    {
        var ally = OpenAlly("wave_event_2_main_npc");
        Assert.All([.. ally.Equip.Cells, .. ally.Inventories.Cells], cell => Assert.Contains(cell, ViewModel.Slots));
    }

    [Fact]
    public void EquipButtonArmsTheAlly()
    {
        Fill(Bag, "spear:1");
        var ally = OpenAlly();
        ally.Equip.ClearCells();
        Click(Bag.Cells[0]);
        Click(Ui.UseButton.Button);
        Assert.Equal(("", "spear:1"), (Contents(Bag), Contents(ally.Equip)));
    }

    /// <summary>The body has copies of the ally's things.</summary>
    [Fact]
    public void ScreenOfAnAllyClosesAtHisDeath()
    {
        OpenAlly().HarmSelf(1000);
        Assert.Null(OpenDialog);
    }

    [Fact]
    public void ChestIsEnlargedOnlyWhenConfirmed()
    {
        var chest = OpenChest();
        foreach (
            var (id, amount) in (
                (InventoryStacksPrice)((GradableContainerFurnitureBuilding)chest).GetGradeUpPrice()
            ).Stacks
        )
            Bag.Give(id, amount);
        var (dialog, cells) = (Scene.Overlays.ActionStacksPayDialog!, chest.Inventories.CellsCount());
        Click(Ui.ChestGradeUpButton.Button);
        Answer(dialog.CancelButton);
        Assert.Equal("furniture_chest_small", chest.Description.Id);
        Click(Ui.ChestGradeUpButton.Button);
        Answer(dialog.ConfirmButton);
        Assert.Equal(("furniture_chest_medium", ""), (chest.Description.Id, Contents(Bag)));
        Assert.Equal(World.Texts.Translate("ui_item_furniture_chest_medium"), Ui.LootTitleLabel.Text);
        Assert.True(chest.Inventories.CellsCount() > cells && chest.Inventories.Cells.All(ViewModel.Slots.ContainsKey));
    }

    [Fact]
    public void PaintIsBoughtOnlyForTheColourOnDisplay()
    {
        var (chest, dialog) = (OpenChest(), Scene.Overlays.ChestRecoloringDialog!);
        Fill(Bag, "berry_dye:2");
        Click(Ui.ChestPaintButton.Button);
        Run(0.6);
        Assert.Equal([false, true], ((string[])["green", "red"]).Select(Choose));
        Answer(dialog.CancelButton);

        // The colour chosen before cancelling must not be bought by the submit key.
        Click(Ui.ChestPaintButton.Button);
        Run(0.6);
        Press(Key.F);
        Assert.Equal(("plain", false), (chest.ColorId, dialog.ConfirmButton!.Interactable));
        Choose("red");
        Answer(dialog.ConfirmButton);
        Assert.Equal(("red", "berry_dye:1"), (chest.ColorId, Contents(Bag)));

        bool Choose(string id)
        {
            Click(dialog.Colors.First(button => button.Id == id));
            return dialog.ConfirmButton!.Interactable;
        }
    }

    [Fact]
    public void MannequinIsDressedAndPosed()
    {
        var dummy = Place<DummyBuilding>("coat_stand", 0);
        Fill(Bag, "fur_cap:1 wood:3");
        Open("equip_dummy", ("building", dummy));
        var dialog = (EquipDummyDialog)Scene.Dialogs.CurrentDialog!;
        Click(Bag.Cells[0], times: 2);
        Click(Bag.Cells[1], times: 2);
        Click(dialog.FemaleButton.Button);
        Click(dialog.PrevPoseButton);
        Assert.Equal(
            ("fur_cap:1", "- wood:3", 1, 3),
            (Contents(dummy.Inventories), Contents(Bag), dummy.Gender, dummy.Pose)
        );
        Click(dialog.NextPoseButton);
        Assert.Equal((1, true, false), (dummy.Pose, dialog.MaleButton.Interactable, dialog.FemaleButton.Interactable));
    }

    T Place<T>(string id, int x)
        where T : IFurnitureBuilding
    {
        var piece = StationStages.CreateFurniture<T>(Scene, id);
        Scene.Battle.Location.Builder.AddExistingFurnitureBuilding(piece, 1 + x, 1, sendEvent: true);
        return piece;
    }

    ContainerFurnitureBuilding OpenChest()
    {
        HomeStages.BuildHouse(Scene.Battle);
        Bag.ClearCells();
        var chest = (ContainerFurnitureBuilding)
            Scene.Battle.Location.Builder.Furnitures.OfKind("furniture_chest_small").First();
        Open("loot", ("inventories", chest.Inventories), ("building", chest), ("gradable", true));
        return chest;
    }

    IWorkbench OpenStation(string id)
    {
        var station = StationStages.CreateFurniture<WorkbenchFurnitureBuilding>(Scene, id);
        Open(station is WeaponStandFurnitureBuilding ? "weapon_stand" : "conversion", ("workbench", station.Workbench));
        return station.Workbench;
    }

    CharacterModel OpenAlly(string avatar = "raider")
    {
        var position = Player.Character.Position + Vector3.UnitZ * 30;
        var ally = Scene.Battle.Location.SpawnNpcModel(avatar, position, 0, Player)!;
        Open("equip_npc", ("character_controller", Scene.Battle.Characters[ally]));
        return ally;
    }

    void AssertStatus(string term)
    {
        Run(0.2);
        Assert.Equal(World.Texts.Translate(term), Panel.StatusLabel.Text);
    }
}
