using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Persistence;
using Xunit;

namespace Emberhold.Game.Tests.Model.Construction;

public sealed class FurnitureTests : BaseFixture
{
    [Theory]
    [InlineData("crate", "inventories")]
    [InlineData("stand", "inventories")]
    [InlineData("saw", "input_inventories")]
    [InlineData("stove", "fuel_inventories")]
    [InlineData("ward", "fuel_inventories")]
    public void FurnitureWithItemsSavesThemAndCannotBePickedUp(string id, string part)
    {
        Build(id);
        Assert.Equal(ECheckRemoveFurnitureState.OK, Builder.CheckRemoveFurniture(Player, 0, 0));
        Reload();
        var furniture = Builder.GetFurnitureModel(0, 0)!;
        CryptoManager.Dirty = false;

        (furniture.TryGet<IEntity>("workbench") ?? furniture).Get<IInventories>(part).Give("fat", 1);

        Assert.True(CryptoManager.Dirty);
        Reload();
        Assert.Equal(ECheckRemoveFurnitureState.ERROR_SOMETHING_INSIDE, Builder.CheckRemoveFurniture(Player, 0, 0));
    }

    [Fact]
    public void PieceWhosePriceThrowsIsNotBuilt()
    {
        Assert.ThrowsAny<Exception>(() => Build("idol"));
        Assert.Null(Builder.GetFurnitureModel(0, 0));
    }

    [Fact]
    public void UpgradedChestKeepsItsItemsAndPaintAndLoadsAsTheNewKind()
    {
        var chest = (GradableContainerFurnitureBuilding)Build("crate");
        chest.Inventories.Give("wood", 7);
        chest.BuyColor(Player, "red");

        chest.GradeUp(Game.Context.Arguments);
        chest.GradeUp(Game.Context.Arguments);
        Reload();

        var trunk = Assert.IsType<ContainerFurnitureBuilding>(Builder.GetFurnitureModel(1, 0));
        Assert.Equal(("trunk", "red", 989), (trunk.Id, trunk.ColorId, Coins.GetAmount()));
        Assert.Equal((3, 7), (trunk.Inventories.CellsCount(), trunk.Inventories.StackAmount("wood")));
    }

    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(5, 0, false)] // past the edge
    [InlineData(0, 1, false)] // into the stool
    [InlineData(0, 2, false)] // through the wall
    public void ChestGrowsOnlyIntoFreeCells(int x, int y, bool expected)
    {
        Build("stool", 1, 1);
        Builder.SetWall(2, 5, Wall, 0, false);

        var chest = (GradableContainerFurnitureBuilding)Build("crate", x, y);

        Assert.Equal(expected, chest.CheckGradeUp(Builder, Game.Context.Arguments));
    }

    [Fact]
    public void DummyPoseAndGenderMarkTheSaveDirty()
    {
        var dummy = (DummyBuilding)Build("stand");
        foreach (var change in new[] { dummy.SetPose, dummy.SetGender })
        {
            CryptoManager.Dirty = false;
            change(3);
            Assert.True(CryptoManager.Dirty);
        }
    }

    [Fact]
    public void CollectionTakesOnlyWhatItNeedsAndCompletesOnce()
    {
        var bag = Build("crate", 1, 1).Bag();
        bag.Give("wood", 8);
        bag.Give("axe", 1);
        var collection = ((CollectionFurnitureBuilding)Build("site")).Collection;
        var built = 0;
        collection.Built += _ => built++;

        collection.Collect(bag, bag.GetStacksById<IInventoryStack>("wood"), 2);
        collection.Collect(bag, bag.Cells[0].Stack!);
        Assert.False(collection.CheckComplete(Player));
        collection.Collect(bag, bag.Cells[1].Stack!);
        collection.Collect(bag, bag.Cells[0].Stack!);

        Assert.Equal((3, 0, 1), (bag.StackAmount("wood"), bag.StackAmount("axe"), built));
        Assert.True(collection.CheckComplete(Player));
        collection.Complete(Player, Arguments.None);
        Reload();
        Assert.Equal("built", Player.TakeNotes());
        Assert.False(((CollectionFurnitureBuilding)Builder.GetFurnitureModel(0, 0)!).Collection.CheckComplete(Player));
    }

    [Fact]
    public void ReplaceRewardSwapsOnlyThePiecesThatMeetItsRequirement()
    {
        Build("stool");
        var broken = Build("stool", 2, 2);
        broken.Rotation = 3;
        broken.DamageBuilding(Player, Home, 5, false);
        const string Reward = """
            {"type": "replace_totem_building", "furniture_id": "stool", "replace_furniture_id": "table",
                "requirement": {"type": "building_broken"} }
            """;

        Description.BuildTypedDescription<IReward>(JsonReader.ReadNode(Reward)).Award(Home, Game.Context.Arguments);

        Assert.Equal(["stool 0", "table 3"], Builder.Furnitures.Select(piece => $"{piece.Id} {piece.Rotation}"));
        Assert.Equal(997, Coins.GetAmount());
    }
}
