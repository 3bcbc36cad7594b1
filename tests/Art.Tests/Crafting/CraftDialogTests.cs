using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Crafting;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Crafting;

public sealed class CraftDialogTests : ScreenFixture
{
    CraftDialog Dialog => Scene.Dialogs.GetDialogController<CraftDialog>("craft");

    ButtonContainer Craft => Dialog.DescriptionPanelController.CraftButtonController.Button;

    DescriptionLearnButtonController Learn => Dialog.DescriptionPanelController.LearnButtonController;

    [Fact]
    public void CraftPaysOnceAndAnnouncesTheProduct()
    {
        Open("craft", ("recipe_id", "hatchet"));
        Assert.Equal((false, "Not enough materials"), (Craft.Interactable, Craft.ButtonLabel!.Text));
        GivePrice("hatchet", times: 2);
        Click(Craft.Button);
        Click(Craft.Button);
        Press(Key.F);
        Assert.Equal(1, Bag.StackAmount("hatchet"));
        Run(1);
        Assert.Contains("added to your bag", Dialog.Frame.Notice.Label.Text);
        Press(Key.F);
        Assert.Equal((2, 2), (Bag.StackAmount("hatchet"), Bag.OccupiedCellsCount()));

        // Reopening during the animation starts unblocked.
        Open("craft");
        Assert.False(Dialog.CraftProgressBarGo.Active);
    }

    [Fact]
    public void AnotherRecipeCanBeChosenAndCraftedDuringTheCraftAnimation()
    {
        GivePrice("hatchet", times: 1);
        GivePrice("knife", times: 1);
        Open("craft", ("recipe_id", "hatchet"));
        Click(Craft.Button);
        Run(0.2);
        Click(Dialog.ResearchItemsController.Items[Player.References.Recipes["knife"]].Button);
        Run(0.1);
        Assert.Equal(("knife", false), (Dialog.SelectedId, Dialog.CraftProgressBarGo.Active));
        Assert.Equal("Stone Hatchet added to your bag", Dialog.Frame.Notice.Label.Text);
        Click(Craft.Button);
        Assert.Equal((1, 1), (Bag.StackAmount("hatchet"), Bag.StackAmount("knife")));
    }

    [Theory]
    [InlineData("stats", Key.V, "craft")]
    [InlineData("craft", Key.Tab, "stats")]
    [InlineData("craft", Key.V, null)]
    public void MenuKeySwitchesToItsTabOrClosesIt(string open, Key key, string? expected)
    {
        Open(open);
        Press(key);
        Run(0.2);
        Assert.Equal(expected, OpenDialog);
    }

    [Theory]
    [InlineData("full_waterskin", "Water +50")]
    [InlineData("cloth_shirt", "Armour +1   Cold protection +14")]
    [InlineData("wood", "")]
    public void ItemStatsBeginWithWhatTheItemIsGoodFor(string item, string expected) =>
        Assert.Equal(expected, ItemStats.Describe(Player, item, null).Split('\n')[0].Replace('\u00A0', ' '));

    [Fact]
    public void CardIsMarkedUntilItsMaterialsAreSpent()
    {
        GivePrice("hatchet", times: 1);
        Open("craft", ("recipe_id", "hatchet"));
        var card = Dialog.ResearchItemsController.Items[Player.References.Recipes["hatchet"]];
        Assert.True(card.AffordableGo.Active);
        Click(Craft.Button);
        Assert.False(card.AffordableGo.Active);
    }

    [Theory]
    [InlineData("hatchet", false, "Your bag is full")]
    [InlineData("charcoal", true, "You need a fire beside you")]
    public void RefusedCraftNamesTheReasonAndPaysNothing(string recipe, bool hasRoom, string reason)
    {
        GivePrice(recipe, times: 2);
        if (!hasRoom)
            Bag.Give("knife", Bag.FreeCellsCount());
        var before = Contents(Bag);
        Player.Researches.ResearchDictionary["hearth"].Buy(Player);
        Open("craft", ("recipe_id", recipe));
        Assert.Equal((reason, true, 2), (Craft.ButtonLabel!.Text, Craft.Interactable, Craft.States!.State));
        Click(Craft.Button);
        Assert.Equal((before, reason), (Contents(Bag), Dialog.Frame.Notice.Label.Text));
    }

    [Fact]
    public void LockedRecipeNamesTheOneToLearnFirst()
    {
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 20, Arguments.None);
        Open("craft", ("recipe_id", "bow"));
        Assert.Equal("Learn this first: Spear", Learn.RequirementLabel.Text);
    }

    [Fact]
    public void LearningPaysOnceAndResetRefundsIt()
    {
        var (points, amber) = (Player.Resources["research_points"], Player.Resources["donut"]);
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 20, Arguments.None);
        points.SetAmount(5);
        Open("craft", ("recipe_id", "furniture_trappers_post"));
        Assert.False(Craft.Root.Active);
        Learn.Button.Button.Click();
        Learn.Button.Button.Click();
        Assert.Equal((4, true, false), (points.GetAmount(), Craft.Root.Active, Learn.Button.Root.Active));
        Assert.DoesNotContain('\n', Scene.Overlays.ConfirmRecipeLearnedDialog!.ItemDescription.Text);
        Answer(Scene.Overlays.ConfirmRecipeLearnedDialog.ConfirmButton);

        foreach (var (balance, isLearned) in new[] { (19, true), (20, false) })
        {
            // Too little amber leads to the shop, so each attempt opens the dialog anew.
            Open("craft");
            amber.SetAmount(balance);
            Click(Dialog.ResetButtonController.ResetButton.Button);
            Answer(Scene.Overlays.ConfirmResetDialog!.ConfirmButton);
            Assert.Equal(isLearned, Player.Researches.IsRecipeBought("furniture_trappers_post"));
        }
        Assert.Equal((5, 0), (points.GetAmount(), amber.GetAmount()));
        Assert.False(Dialog.ResetButtonController.ResetButton.Interactable);
    }

    /// <param name="gap">Seconds between the presses: one to learn, one for the message, and the third crafts unless hammered.</param>
    [Theory]
    [InlineData(0.2, 0)]
    [InlineData(0.6, 1)]
    public void HammeringTheKeyThatLearnsDoesNotCraftButThreeCalmPressesDo(double gap, int crafted)
    {
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 20, Arguments.None);
        GivePrice("pickaxe", times: 3);
        Open("craft", ("recipe_id", "pickaxe"));
        Run(0.2);
        for (var time = 0.0; time < 1.5; time += gap)
        {
            Press(Key.F);
            Run(gap);
        }
        Assert.Equal((true, crafted), (Player.Researches.IsRecipeBought("pickaxe"), Bag.StackAmount("pickaxe")));
        Run(1);
        Press(Key.F);
        Assert.Equal(crafted + 1, Bag.StackAmount("pickaxe"));
    }

    [Fact]
    public void KeyCraftsTheLearnedRecipeAsSoonAsTheMessageHasFadedOut()
    {
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 20, Arguments.None);
        GivePrice("pickaxe", times: 1);
        Open("craft", ("recipe_id", "pickaxe"));
        Press(Key.F);
        Run(0.8);
        Assert.Equal((2, true), (Craft.States!.State, Craft.GetComponent<KeyTip>()!.IsSuppressed));
        Press(Key.F);
        Run(0.4);
        Assert.Equal((0, false), (Craft.States.State, Craft.GetComponent<KeyTip>()!.IsSuppressed));
        Press(Key.F);
        Assert.Equal(1, Bag.StackAmount("pickaxe"));
    }

    [Fact]
    public void OpensOnceOnRecipesThatHaveComeWithinReachAndKeepsTheSelection()
    {
        var (list, recipes) = (Dialog.ResearchItemsController, Player.References.Recipes);
        var (last, pickaxe) = (recipes["iron_axe"], recipes["pickaxe"]);
        Open("craft", ("recipe_id", last.Id));
        Scene.Dialogs.HideDialog();
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 2, Arguments.None);
        Open("craft");
        Assert.Equal((last.Id, true), (Dialog.SelectedId, IsInSight(pickaxe)));
        list.ScrollToRecipe(last);
        Scene.Dialogs.HideDialog();
        Open("craft");
        Assert.True(IsInSight(last));
    }

    [Theory]
    [InlineData("request")]
    [InlineData("click")]
    [InlineData("learn")]
    public void GuidanceDoesNotScrollTheChosenRecipeOutOfSight(string choice)
    {
        const string guided = "furniture_sawhorse";
        var (list, guidance) = (Dialog.ResearchItemsController, Scene.Game.CraftAssistRegistry);
        var pickaxe = Player.References.Recipes["pickaxe"];
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 20, Arguments.None);
        guidance.SetActive(choice == "learn" ? "pickaxe" : guided);
        Open("craft", choice == "request" ? [("recipe_id", "pickaxe")] : []);
        Run(0.2);
        if (choice == "click")
        {
            list.ScrollToRecipe(pickaxe);
            Click(list.Items[pickaxe].Button);
        }
        if (choice == "learn")
            Click(Learn.Button.Button);
        guidance.SetActive(null);
        guidance.SetActive(guided);
        Run(0.2);
        Assert.Equal(("pickaxe", true), (Dialog.SelectedId, IsInSight(pickaxe)));
    }

    [Fact]
    public void KeyCraftsTheSelectedRecipeWhereverTheListIsScrolled()
    {
        var list = Dialog.ResearchItemsController;
        GivePrice("hatchet", times: 1);
        Open("craft", ("recipe_id", "hatchet"));
        list.ScrollToRecipe(Player.References.Recipes["iron_axe"]);
        Run(0.2);
        var position = list.ScrollRect.Position;
        Press(Key.F);
        Assert.Equal((1, position), (Bag.StackAmount("hatchet"), list.ScrollRect.Position));
    }

    [Fact]
    public void LearningOneRecipeNamesTheOthersThatComeWithIt()
    {
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 5, Arguments.None);
        Open("craft", ("recipe_id", "cloth_mittens"));
        Click(Learn.Button.Button);
        Assert.Equal(
            "You can now craft: Cloth Mittens\nIt also teaches you: Cloth, Cloth Cap, Nettle Shirt, Nettle Trousers",
            Scene.Overlays.ConfirmRecipeLearnedDialog!.ItemDescription.Text
        );
    }

    [Fact]
    public void RecipeComesWithinReachAndIsMarkedAsNewUntilSelected()
    {
        var recipe = Player.References.Recipes["bow"];
        var card = Dialog.ResearchItemsController.Items[recipe];
        Open("craft", ("recipe_id", "bow"));
        Assert.Equal((true, true), (card.Unavailable.Active, Learn.RequirementGo.Active));
        Open("craft", ("recipe_id", "hatchet"));
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 20, Arguments.None);
        Player.Researches.ResearchDictionary["hunting"].Buy(Player);
        Assert.Equal((false, true), (card.Unavailable.Active, card.NewRecipeGo.Active));
        Assert.Equal("Bow", card.NewRecipeName.GetComponent<CustomText>()?.Text);
        Dialog.ResearchItemsController.ScrollToRecipe(recipe);
        Click(card.Button);
        Assert.Equal(("bow", false, true), (Dialog.SelectedId, card.NewRecipeGo.Active, Learn.Button.Root.Active));
    }

    [Fact]
    public void EveryRecipeCanBeShownAndAnUnknownOneIsReported()
    {
        foreach (var id in Player.References.Recipes.Keys)
            Scene.Open("craft", ("recipe_id", id));
        Assert.Empty(Errors);
        Open("craft", ("recipe_id", "nothing"));
        Assert.Equal(("craft", Player.References.Recipes.Keys.Last()), (OpenDialog, Dialog.SelectedId));
        Assert.Single(Errors);
        Errors.Clear();
    }

    [Fact]
    public void SelectionRequirementFollowsTheOpenDialog()
    {
        var node = JsonReader.ReadNode("""{"type": "ui_craft_recipe_selected", "recipe_id": "knife"}""");
        var observer = new UiCraftRecipeSelectedRequirement(node).Observe(Player);
        var events = new List<bool>();
        observer.Completed += _ => events.Add(true);
        observer.Incompleted += _ => events.Add(false);
        observer.Attach();
        Open("craft");
        Click(Dialog.ResearchItemsController.Items[Player.References.Recipes["knife"]].Button);
        Click(Dialog.Frame.Root.GetComponentInChildren<DialogTabBar>()!.Tabs[0]);
        Assert.Equal([true, false], events);
        Assert.Equal("stats", OpenDialog);
    }

    bool IsInSight(RecipeDescription recipe)
    {
        var list = Dialog.ResearchItemsController;
        return WidgetBox
            .Of(list.ScrollRect.Content.Object.Parent!.Rect)
            .Overlaps(WidgetBox.Of(list.Items[recipe].Object.Rect));
    }

    void GivePrice(string recipeId, int times)
    {
        foreach (var (id, amount) in ((InventoryStacksPrice)Player.References.Recipes[recipeId].Price).Stacks)
            Bag.Give(id, amount * times);
    }
}
