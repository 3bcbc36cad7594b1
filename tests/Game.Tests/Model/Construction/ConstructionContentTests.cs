using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Tests.Model.Players;
using Xunit;

namespace Emberhold.Game.Tests.Model.Construction;

/// <summary>Tests of the shipped structures and stations.</summary>
public sealed class ConstructionContentTests : IDisposable
{
    readonly TestGame game = new(GameContent.With());
    readonly Player player;
    readonly LocationModel home;

    public ConstructionContentTests()
    {
        player = game.LoadPlayer();
        home = new LocationModel("home", game.Context, []);
        home.Init(player);
        home.Attach();
    }

    References References => game.References;

    BuilderModel Builder => home.Builder;

    IInventories Bag => player.Character.Inventories;

    public void Dispose()
    {
        Assert.Empty(game.TakeReports());
        game.Dispose();
    }

    [Fact]
    public void EveryStructureHasAViewThatLeadsBackToIt()
    {
        foreach (var kind in References.BuilderFoundaments.Values.Concat(References.BuilderWalls.Values))
            Assert.All(kind.Grades, grade => Assert.Equal(kind.Id, References.GradesViews[grade.Id].BaseStucture));
        Assert.All(
            References.BuilderFurnitures.Keys,
            id => Assert.Equal(id, References.FurnitureViews[id].BaseStucture)
        );
        Assert.Equal(References.Workbenches.Keys, References.WorkbenchesView.Keys);
    }

    [Fact]
    public void EveryFurnitureItemCanBePlacedAndPickedUpAgain()
    {
        Builder.SetFoundament(0, 0, References.BuilderFoundaments["default"], 2);
        foreach (var item in References.InventoryStacks.Values.Where(item => item.Tags.Contains("furniture")))
        {
            var kind = References.BuilderFurnitures[item.Id];
            var x = kind.FoundamentChecker.Check(null) ? 2 : 0;
            Bag.ClearCells();
            Bag.Give(item.Id, 1);
            Assert.Equal(ECheckPlaceFurnitureState.OK, Builder.CheckBuildFurniture(player, x, 0, kind));

            Builder.BuildFurniture(player, home, x, 0, 0, kind, false);
            Assert.True(Bag.IsEmpty);
            if (kind is CollectionFurnitureBuildingDescription)
            {
                // Picking up a construction site would destroy the materials in it.
                Assert.NotEqual(ECheckRemoveFurnitureState.OK, Builder.CheckRemoveFurniture(player, x, 0));
                Builder.UnsetFurniture(x, 0, false, false);
                continue;
            }
            Assert.Equal(ECheckRemoveFurnitureState.OK, Builder.CheckRemoveFurniture(player, x, 0));
            Builder.RemoveFurniture(player, home, x, 0, false);

            Assert.Equal(1, Bag.StackAmount(item.Id));
        }
    }

    /// <summary>A kennel that is placed again starts empty, so whatever is in it would be lost.</summary>
    [Theory]
    [InlineData("pet")]
    [InlineData("foundling")]
    [InlineData("food")]
    public void KennelStaysInPlaceWhileItHoldsSomething(string content)
    {
        var kennel = (PetWorkbench)((WorkbenchFurnitureBuilding)Build("furniture_kennel")).Workbench;
        Assert.Equal(ECheckRemoveFurnitureState.OK, Builder.CheckRemoveFurniture(player, 0, 0));
        switch (content)
        {
            case "pet":
                kennel.AddPet(player, "hound", 0, 0);
                break;
            case "foundling":
                kennel.EggInventories.Give("foundling", 1);
                kennel.Egg(player);
                break;
            case "food":
                kennel.InputInventories.Give("raw_meat", 5);
                kennel.Feed(player);
                break;
        }
        Assert.Equal((content == "food", content == "foundling"), (kennel.Working, kennel.CheckEgg()));

        Assert.Equal(ECheckRemoveFurnitureState.ERROR_SOMETHING_INSIDE, Builder.CheckRemoveFurniture(player, 0, 0));
    }

    [Fact]
    public void EveryStationAcceptsItsIngredientsAndMakesEachRecipe()
    {
        foreach (var kind in References.BuilderFurnitures.Values.OfType<WorkbenchFurnitureBuildingDescription>())
        foreach (var (id, seconds) in References.Workbenches[kind.Workbench].Recipes)
        {
            var workbench = Build(kind.Id).Get<Workbench>("workbench");
            var recipe = References.WorkbenchRecipes[id];
            recipe.Price.ForEach(ingredient => workbench.InputInventories.Give(ingredient.StackId, ingredient.Amount));
            (workbench as FuelWorkbench)?.FuelInventories.Give("fat", 1);
            Assert.Equal((id, true), (workbench.Recipe?.Id, workbench.Working));

            game.Clock.Update(seconds.Generate(player));
            workbench.Update(player);

            Assert.Equal(
                recipe.RewardStack.Amount,
                workbench.OutputInventories.StackAmount(recipe.RewardStack.StackId)
            );
        }
    }

    [Fact]
    public void UpgradedChestHasAsManyCellsAsANewOneOfItsKind()
    {
        var chest = (GradableContainerFurnitureBuilding)Build("furniture_chest_small");
        while (chest.IsGradable)
        {
            chest.GradeUp(game.Context.Arguments);
            Assert.Equal(
                References.Inventories[chest.Description.Inventory].Cells.Count,
                chest.Inventories.CellsCount()
            );
        }
        Assert.Equal("furniture_chest_large", chest.Description.Id);
    }

    [Fact]
    public void WornWardIsReplacedOnlyOnceItsFatIsGone()
    {
        var ward = (ShredderBuilding)Build("furniture_ward");
        ward.Workbench.FuelInventories.Give("fat", 1);
        Assert.Equal(game.Clock.Now + 480, player.Resource("ward_lit_until").GetAmount());
        game.Clock.Update(20000);
        Assert.Equal("furniture_ward", ArriveHome());
        for (var refill = 0; refill < 30; refill++)
        {
            ward.Workbench.FuelInventories.Give("fat", 1);
            game.Clock.Update(480);
            ward.Workbench.Update(player);
        }
        ward.Workbench.FuelInventories.Give("fat", 1);

        Assert.Equal("furniture_ward", ArriveHome());
        ward.Workbench.FuelInventories.ClearCells();
        Assert.Equal("junk_ward", ArriveHome());

        string ArriveHome()
        {
            home.Description.LoadLocationReward.Award(
                player,
                new Arguments
                {
                    ["player"] = player,
                    ["location"] = home,
                    ["character"] = player.Character,
                }
            );
            return Builder.GetFurnitureModel(0, 0)!.Id;
        }
    }

    IFurnitureBuilding Build(string id) =>
        Builder.BuildFurniture(player, home, 0, 0, 0, References.BuilderFurnitures[id], false);
}
