using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Tests.Model.Players;
using Xunit;

namespace Emberhold.Game.Tests.Model.Progression.Crafting;

public sealed class CraftingTests : IDisposable
{
    readonly TestGame game = new(GameContent.With());
    readonly Player player;

    public CraftingTests() => player = game.LoadPlayer();

    IInventories Bag => player.Character.Inventories;

    public void Dispose()
    {
        Assert.Empty(game.TakeReports());
        game.Dispose();
    }

    [Fact]
    public void EveryRecipeConsumesItsPriceAndYieldsOneStack()
    {
        player.Character.States.Activate("warming");
        foreach (var recipe in game.References.Recipes.Values)
        {
            Bag.ClearCells();
            var price = (InventoryStacksPrice)recipe.Price;
            foreach (var (id, amount) in price.Stacks)
                Bag.Give(id, amount);
            Assert.True(recipe.Check(player, Arguments.None), recipe.Id);

            recipe.Make(player, null);

            var batch = recipe.Id switch
            {
                "bolt" or "barbed_bolt" => 8,
                "throwing_stone" => 3,
                _ => 1,
            };
            Assert.Equal(
                (recipe.Id, batch),
                (recipe.Id, Bag.StackAmount(game.References.RecipesView[recipe.Id].StackViewDescription.Id))
            );
            Assert.Equal((recipe.Id, 1), (recipe.Id, Bag.OccupiedCellsCount()));
            Assert.False(recipe.Check(player, Arguments.None), recipe.Id);
        }
    }

    [Fact]
    public void FullBagBlocksCrafting()
    {
        Bag.Give("wood", 20 * Bag.CellsCount());

        Assert.False(game.References.Recipes["arrow"].Check(player, Arguments.None));
        Assert.False(player.Researches.IsCraftRequirementMet("arrow"));
    }

    /// <summary>The recipe yields three.</summary>
    [Theory]
    [InlineData(17, true)]
    [InlineData(18, false)]
    public void ThrowingStonesAreMadeOnlyIfAllFit(int carried, bool isAllowed)
    {
        Bag.Give("throwing_stone", carried);
        Bag.Give("stone", 20 * (Bag.CellsCount() - 1));

        Assert.Equal(isAllowed, game.References.Recipes["throwing_stone"].Check(player, Arguments.None));
    }

    [Fact]
    public void ResetRefundsPointsAndKeepsStartingResearches()
    {
        var researches = player.Researches;
        var points = player.Resources["research_points"];
        Assert.True(researches.IsRecipeBought("hatchet"));
        Assert.False(researches.IsRecipeLearnable("spear"));
        Assert.False(researches.CheckClear());

        points.SetAmount(3);
        Assert.False(researches.IsRecipeLearnable("spear"));
        player.Resource<ExperienceResource>("experience").LevelUp(player, 4, Arguments.None);
        points.SetAmount(3);
        Assert.True(researches.IsRecipeLearnable("spear"));
        Assert.False(researches.IsRecipeLearnable("bow"));
        researches.ResearchDictionary["hunting"].Buy(player);
        Assert.True(researches.IsRecipeLearnable("bow"));
        researches.ResearchDictionary["bowmaking"].Buy(player);
        Assert.Equal(0, points.GetAmount());

        var reloaded = game.LoadPlayer(player.ToSavedText());
        Assert.True(reloaded.Researches.IsRecipeBought("bow"));
        reloaded.Researches.ClearAll();

        Assert.Equal(3, reloaded.Resource("research_points").GetAmount());
        Assert.False(reloaded.Researches.IsRecipeBought("spear"));
        Assert.True(reloaded.Researches.IsRecipeBought("hatchet"));
    }

    [Fact]
    public void LevelsGiveResearchPointsUntilEverySkillWithAPriceIsKnown()
    {
        var points = player.Resources["research_points"];
        var skills = player
            .Researches.ResearchDictionary.Values.Where(static skill => skill.Description.Price is ResourcePrice)
            .ToList();
        skills.ForEach(skill => skill.Buy(player));
        foreach (var last in skills)
        {
            last.Clear(player);
            points.SetAmount(0);
            game.References.Rewards["level_up"].Award(player, Arguments.None);
            Assert.Equal((last.Description.Id, 1), (last.Description.Id, points.GetAmount()));
            last.Buy(player);
        }
    }

    [Fact]
    public void SkillsThatTasksNeedAreFreeAndStayAfterAReset()
    {
        var researches = player.Researches;
        player.Resource<ExperienceResource>("experience").LevelUp(player, 20, Arguments.None);
        player.Resources["research_points"].SetAmount(0);
        var goods = game
            .References.Quests.Values.Where(static quest => quest.IsGuided)
            .SelectMany(quest => FindGoods(quest.Task.QuestAssistDescription))
            .ToList();
        while (FindSkills(goods).Find(id => researches.ResearchDictionary[id].Check(player)) is { } next)
            researches.ResearchDictionary[next].Buy(player);
        Assert.Empty(FindSkills(goods));

        // A reset costs amber, and would give nothing back for them.
        Assert.False(researches.CheckClear());
    }

    /// <summary>Returns what a task's guidance leads to, without materials.</summary>
    IEnumerable<string> FindGoods(QuestAssistDescription? guidance) =>
        guidance switch
        {
            AssistSequenceDescription sequence => sequence.Steps.SelectMany(step => step.Assists.SelectMany(FindGoods)),
            ErrandAssistDescription errand =>
            [
                .. errand.Items.Keys,
                .. errand.Named,
                errand.Make,
                errand.Furniture,
                errand.WallGrade > 0 ? "plank" : "",
                .. FindSiteGoods(errand.Furniture),
            ],
            _ => [],
        };

    IEnumerable<string> FindSiteGoods(string furniture) =>
        game.References.BuilderFurnitures.GetValueOrDefault(furniture) is CollectionFurnitureBuildingDescription site
            ? game.References.BuilderCollections[site.CollectionId].Collections.Keys
            : [];

    /// <summary>Returns the skills by which the goods are made from raw materials, except those that every player has.</summary>
    List<string> FindSkills(IEnumerable<string> goods)
    {
        var (skills, open, seen) = (new List<string>(), new Stack<string>(goods), new HashSet<string> { "" });
        while (open.TryPop(out var id))
        {
            if (!seen.Add(id) || game.References.ItemSources.ContainsKey(id))
                continue;
            // Guidance leads to the first station that makes it.
            var work = game
                .References.Workbenches.Values.SelectMany(
                    static station => station.Recipes.Keys,
                    static (station, recipe) => (station, recipe)
                )
                .FirstOrDefault(way => game.References.WorkbenchRecipes[way.recipe].RewardStack.StackId == id);
            if (work.station is not null)
            {
                open.Push(game.References.WorkbenchesView[work.station.Id].FurnitureId);
                game.References.WorkbenchRecipes[work.recipe].Price.ForEach(price => open.Push(price.StackId));
            }
            if (
                game.References.RecipesView.Values.FirstOrDefault(view => view.StackViewDescription.Id == id)
                is not { } recipe
            )
                continue;
            skills.Add(recipe.Research);
            foreach (var material in ((InventoryStacksPrice)game.References.Recipes[recipe.Id].Price).Stacks.Keys)
                open.Push(material);
        }
        return skills.FindAll(id => !player.Researches.ResearchDictionary[id].IsBought);
    }

    [Theory]
    [InlineData("no such recipe")]
    [InlineData("")]
    public void UnknownRecipeQueriesReturnFalse(string recipe)
    {
        var researches = player.Researches;

        Assert.False(researches.IsRecipeVisible(recipe) || researches.IsRecipeLearnable(recipe));
        Assert.False(researches.IsCraftPriceMet(recipe) || researches.IsCraftRequirementMet(recipe));
    }

    [Fact]
    public void SavePreservesUnknownResearches()
    {
        const string Known = "\"falconry\":{\"is_bought\":true}";

        var reloaded = game.LoadPlayer("{\"researches\": {\"researches\": {" + Known + "}}}");

        Assert.Contains(Known, reloaded.ToSavedText());
    }
}
