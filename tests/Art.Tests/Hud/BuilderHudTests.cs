using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene.Construction;
using Emberhold.Client.Ui.Hud.Builder;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Hud;

public sealed class BuilderHudTests : HudFixture
{
    BuilderController Builder => Battle.BuilderController;

    BuilderModel Base => Battle.Location.Builder;

    BuilderUiController BuilderUi => Hud.Container.BuilderUiController;

    BuilderPanelController Palette => BuilderUi.Container.BuildTab.Panel;

    BuilderPanelController Furniture => BuilderUi.Container.InventoryTab.Panel;

    BuildButtonsController Buttons => Hud.Container.BuildButtonsController;

    string Offered =>
        string.Join(
            ' ',
            Buttons.Buttons.Where(static button => button.IsOn).Select(static button => button.Object.Name)
        );

    string? Guided => Game.UiAssistHighlighter.ActiveTarget?.Id;

    string? Tooltip => Buttons.TooltipGo.ActiveInHierarchy ? Buttons.TooltipLabel.Text : null;

    [Theory]
    [InlineData(Key.Escape)]
    [InlineData(Key.F)]
    [InlineData(null)]
    public void BuildModeReplacesTheHudUntilItIsClosed(Key? key)
    {
        Hero.States.Activate(StateIds.Stealth);
        Tap(Key.B);
        Assert.Equal((true, true, false), (Builder.BuilderMode, BuilderUi.Container.RootGo.Active, Hud.IsUiEnabled));
        Assert.False(Hero.States[StateIds.Stealth].Activated);

        var sounds = SoundRecorder.Attach(Game).Sounds;
        Tap(Key.Tab);
        Assert.Equal((false, true), (Palette.RootGo.Active, Furniture.RootGo.Active));
        Assert.Equal([UiSounds.Click], sounds);
        Assert.Null(Battle.DialogsController.CurrentDialog);
        if (key is null)
            Click(BuilderUi.Container.CloseButton.Object);
        else
            Tap(key.Value);
        Assert.Equal((false, false, true), (Builder.BuilderMode, BuilderUi.Container.RootGo.Active, Hud.IsUiEnabled));

        Run(2);
        Tap(Key.B);
        Assert.Equal((true, false), (Palette.RootGo.Active, Furniture.RootGo.Active));
    }

    [Fact]
    public void RoofChoiceAppliesInBuildModeOnlyAndIsRemembered()
    {
        var roof = Builder.BuilderContainer.Roof;
        BuilderUi.Open();
        Assert.False(roof.Active);
        Click(BuilderUi.Container.RoofButtonController.Button.Object);
        Assert.True(roof.Active);
        BuilderUi.Close();
        Assert.False(roof.Active);
        BuilderUi.Open();
        Assert.True(roof.Active);
    }

    [Fact]
    public void PaletteBuildsUntilTheMaterialsRunOut()
    {
        Tap(Key.B);
        var (floor, floors) = (Palette.Items.Shown.First(), Base.Foundaments.Count);
        var cost = floor.Price.Shown.Single();
        Click(floor.Object);
        Assert.False(Builder.Tool.HasDraft);
        Assert.Equal(
            ("Not enough materials", cost.UnavailableColor),
            (BuilderUi.Container.Notify.Text, cost.Amount.Color)
        );

        Hero.Inventories.Give("wood", 2);
        Assert.Equal(cost.AvailableColor, cost.Amount.Color);
        Click(floor.Object);
        Assert.Equal("Close Confirm", Offered);
        MoveDraft(Builder.BuilderGridFoundation, 17, 19);
        Press<OkBuildButton>();
        Assert.Equal((floors + 1, true, null), (Base.Foundaments.Count, Builder.Tool.HasDraft, Tooltip));

        Hero.Inventories.Cells.Single(static cell => cell.Stack?.Id == "wood").Clear();
        MoveDraft(Builder.BuilderGridFoundation, 18, 19);
        Press<OkBuildButton>();
        Assert.Equal((floors + 1, "Not enough materials"), (Base.Foundaments.Count, Tooltip));
        Press<CancelBuildButton>();
        Assert.Equal((false, "", null), (Builder.Tool.HasDraft, Offered, Palette.SelectedItem));
    }

    [Fact]
    public void SubmitKeyConfirmsDraftsAndClosesTheBuilderOnlyWithoutDraftOrSelection()
    {
        Hero.Inventories.Give("wood", 4);
        Tap(Key.B);
        Click(Palette.Items.Shown.First().Object);
        var floors = Base.Foundaments.Count;
        for (var x = 17; x <= 18; x++)
        {
            MoveDraft(Builder.BuilderGridFoundation, x, 19);
            Tap(Key.F);
            Assert.Equal((x - 16, true), (Base.Foundaments.Count - floors, Builder.BuilderMode));
        }
        Hero.Inventories.Cells.Single(static cell => cell.Stack?.Id == "wood").Clear();
        Tap(Key.F);
        Assert.Equal(("Not enough materials", true), (Tooltip, Builder.BuilderMode));
        Tap(Key.Backspace);
        Assert.Equal((false, true), (Builder.Tool.HasDraft, Builder.BuilderMode));
        Select(Builder.BuilderGridFoundation, 17, 19);
        Tap(Key.F);
        Assert.Equal((null, true), (Builder.Tool.SelectedStructure, Builder.BuilderMode));
        Tap(Key.F);
        Assert.False(Builder.BuilderMode);
    }

    [Fact]
    public void KeysTurnMoveAndPickUpFurniture()
    {
        Hero.Inventories.Give("furniture_stool", 1);
        BuilderUi.Open();
        BuilderUi.SetEnableInventory(Hero.Inventories.Cells.First(static cell => cell.Stack?.Id == "furniture_stool"));
        MoveDraft(Builder.BuilderGridFurniture, 17, 20);
        Tap(Key.F);
        var stool = Base.GetFurnitureModel(17, 20)!;
        Select(Builder.BuilderGridFurniture, 17, 20);
        Tap(Key.R);
        Tap(Key.T);
        MoveDraft(Builder.BuilderGridFurniture, 17, 21);
        Tap(Key.F);
        Assert.Equal((17, 21, 1, true), (stool.X, stool.Y, stool.Rotation, Builder.BuilderMode));
        Tap(Key.Delete);
        Assert.Equal((false, 1), (Base.Contains(stool), Hero.OwnedAmount("furniture_stool")));
    }

    [Theory]
    [InlineData(39, 40, true)]
    [InlineData(37, 42, false)]
    public void TutorialAsksForAndCountsWallsInTheHutsGapsOnly(int x, int y, bool isGap)
    {
        StartLesson("06_walls");
        Hero.Inventories.Give("wood", 4);
        Run(1);
        var quest = Player.Quests["quest_tutorial_step_06_walls"];
        Tap(Key.B);
        Click(Palette.Items.Shown.ElementAt(1).Object);
        MoveDraft(Builder.BuilderGridWall, x, y);
        Run(0.5);
        Assert.Equal(isGap, Game.UiAssistHighlighter.ActiveTarget is not null);

        Press<OkBuildButton>();
        Run(1);
        Assert.NotNull(Base.GetWallModel(x, y));
        Assert.Equal(isGap ? 1 : 0, quest.Counter);
    }

    [Theory]
    [InlineData(-3, 6)]
    [InlineData(2, 3)]
    [InlineData(3, -2)]
    [InlineData(-20, 20)]
    public void WallLessonTakesTwoClicksAndThenEndsTheRun(float x, float z)
    {
        StartLesson("06_walls");
        Play.Teleport(new Vector3(x, 0, z));
        Hero.Inventories.Give("wood", 8);
        Run(1);
        Tap(Key.B);
        Run(0.5);
        Click(Palette.Items.Shown.ElementAt(1).Object);
        Press<OkBuildButton>();
        Press<OkBuildButton>();
        Assert.True(Player.Quests["quest_tutorial_step_06_walls"].Completed);
        Assert.Equal((4, false), (Hero.Inventories.StackAmount("wood"), Builder.Tool.HasDraft));

        Run(0.5);
        Assert.Equal("ui_builder_close_button", Guided);
    }

    /// <summary>Huts in older saves have four gaps.</summary>
    [Fact]
    public void WallLessonOfAnOldSaveAsksForAllFourGaps()
    {
        foreach (var (x, y) in ((int, int)[])[(34, 43), (42, 41)])
            Base.RemoveWall(Base.GetWallModel(x, y)!, sendEvent: true, useFx: false);
        StartLesson("06_walls");
        Hero.Inventories.Give("wood", 8);
        Tap(Key.B);
        Click(Palette.Items.Shown.ElementAt(1).Object);
        foreach (var (x, y) in ((int, int)[])[(34, 43), (42, 41), (41, 40), (39, 40)])
        {
            Assert.False(Player.Quests["quest_tutorial_step_06_walls"].Completed);
            MoveDraft(Builder.BuilderGridWall, x, y);
            Run(0.5);
            Assert.Equal($"ui_builder_confirm_wall_{x}_{y}", Guided);
            Press<OkBuildButton>();
        }
        Assert.True(Player.Quests["quest_tutorial_step_06_walls"].Completed);
    }

    [Theory]
    [InlineData("06", "quest_tutorial_step_06", "furniture_bed")]
    [InlineData("08", "quest_09_stove", "furniture_stove")]
    public void FurnitureLessonLeadsToAFreeFloorCellBeforeItAsksForConfirmation(string step, string id, string item)
    {
        StartLesson(step);
        if (step == "08")
        {
            Player.Quests["quest_tutorial_step_08"].IncCounter(Player, 1);
            Battle.Location.AddFurniture(Player, "furniture_bed", 18, 21);
            Run(1);
        }
        Hero.Inventories.Give(item, 1);
        Hero.Inventories.Give("wood", 4);
        BuilderUi.Open();
        Click(Palette.Items.Shown.First().Object);
        Run(0.5);
        Assert.Equal((true, "ui_builder_furniture_tab"), (Builder.Tool.HasDraft, Guided));
        BuilderUi.SetEnableInventory(Hero.Inventories.Cells.First(cell => cell.Stack?.Id == item));
        MoveDraft(Builder.BuilderGridFurniture, 17, 17);
        Run(0.5);
        Assert.Null(Guided);

        var marker = Battle.QuestAssistView.TargetMarker;
        Assert.True(marker.Object.Active);
        Builder.Tool.MoveDraft(Builder.BuilderGridFurniture.GetGridCellCoords(marker.Transform.Position));
        Run(0.5);
        Assert.Equal("ui_builder_confirm_on_floor", Guided);
        Press<OkBuildButton>();
        Run(0.5);
        Assert.True(Player.Quests[id].Completed);
    }

    [Theory]
    [InlineData(35, 46, 0.2f)]
    [InlineData(35, 46, 1.9f)]
    [InlineData(34, 41, 1.2f)]
    [InlineData(38, 41, 1.2f)]
    public void ClickSelectsTheWallUnderThePointerAndNamesIt(int x, int y, float height)
    {
        if (Base.GetWallModel(x, y) is null)
        {
            Hero.Inventories.Give("wood", 2);
            Base.BuildGradeWall(Player, x, y, Game.References.BuilderWalls["simple"], 0, sendEvent: true);
        }
        BuilderUi.Open();
        Run(1);
        var wall = Battle.Location.GetWallWorldPosition(x, y) + Vector3.UnitY * height;
        World.Input.Move(Battle.LocationCamera.WorldToScreen(wall).AsVector2());
        Run();
        World.Input.Press(PointerButton.Primary);
        Run();
        World.Input.Release(PointerButton.Primary);
        Run(0.5);
        Assert.Same(Base.GetWallModel(x, y), Builder.Tool.SelectedStructure?.Building);
        Assert.StartsWith("Wattle Wall", Tooltip);
    }

    /// <summary>An upgrade would cost its price and leave the wall in ruins.</summary>
    [Fact]
    public void SelectedWallThatBreaksOffersNoUpgrade()
    {
        BuilderUi.Open();
        var wall = Base.Walls.First(static wall => !wall.IsBroken);
        Select(Builder.BuilderGridWall, wall.X, wall.Y);
        Assert.Equal("Destroy Upgrade", Offered);
        wall.DamageBuilding(Player, Battle.Location, wall.Health, awardSiegeReward: false);
        Assert.Equal("", Offered);
    }

    [Theory]
    [InlineData(0, true, false)]
    [InlineData(8, false, false)]
    [InlineData(9, false, true)]
    public void FurnitureListShowsFurnitureOnly(int stacks, bool prompts, bool scrolls)
    {
        foreach (var cell in Hero.Inventories.Cells.Where(static cell => !cell.IsEmpty))
            cell.Clear();
        Hero.Inventories.Give("wood", 1);
        foreach (var cell in Hero.Inventories.Cells.Where(static cell => cell.IsEmpty).Take(stacks))
            cell.Add(Game.References.InventoryStacks["furniture_stool"].CreateStack(1));
        Tap(Key.B);
        Click(BuilderUi.Container.InventoryTab.Object);
        Assert.Equal(
            (stacks, prompts, scrolls),
            (Furniture.Items.Count, Furniture.PromptLabel.Enabled, Furniture.Scroll.Enabled)
        );
    }

    [Fact]
    public void FurnitureIsPlacedFromTheBagThenMovedAndPickedUp()
    {
        Hero.Inventories.Give("furniture_stool", 2);
        Tap(Key.Tab);
        Run(0.5);
        Game.InventoryViewModel.CurrentSelected.Item = Hero.Inventories.Cells.First(static cell =>
            cell.Stack?.Id == "furniture_stool"
        );
        Tap(Key.F);
        Run(0.5);
        Assert.Null(Battle.DialogsController.CurrentDialog);
        Assert.Equal(("Close Rotate Confirm", false), (Offered, Hud.IsUiEnabled));

        foreach (var x in (int[])[17, 18])
        {
            MoveDraft(Builder.BuilderGridFurniture, x, 20);
            Press<OkBuildButton>();
        }
        Assert.Equal((false, 0, true), (Builder.Tool.HasDraft, Furniture.Items.Count, Furniture.PromptLabel.Enabled));

        var stool = Base.GetFurnitureModel(17, 20)!;
        Select(Builder.BuilderGridFurniture, 17, 20);
        Assert.Equal("Bag Rotate Move", Offered);
        Press<RotateBuildButton>();
        Press<ReplaceBuildButton>();
        MoveDraft(Builder.BuilderGridFurniture, 17, 21);
        Press<OkBuildButton>();
        Assert.Equal((17, 21, 1), (stool.X, stool.Y, stool.Rotation));

        Press<PickUpBuildButton>();
        Assert.Equal((false, 1, ""), (Base.Contains(stool), Furniture.Items.Count, Offered));
    }

    [Fact]
    public void RefusalsAreExplainedInTheTooltip()
    {
        Hero.Inventories.Give("furniture_bed", 2);
        BuilderUi.Open();
        BuilderUi.SetEnableInventory(Hero.Inventories.Cells.First(static cell => cell.Stack?.Id == "furniture_bed"));
        foreach (var x in (int[])[17, 18])
        {
            MoveDraft(Builder.BuilderGridFurniture, x, 20);
            Assert.Equal(x == 17 ? null : World.Texts.Translate("ui_builder_limit_reached"), Tooltip);
            Press<OkBuildButton>();
        }
        Assert.Equal(World.Texts.Translate("ui_builder_limit_reached"), Tooltip);

        Select(Builder.BuilderGridFoundation, 17, 20);
        Press<DestroyBuildButton>();
        Assert.Equal("Something still stands on it", Tooltip);
        Assert.Empty(Game.ModelView.DialogsModel.CurrentOverlayDialogs);
    }

    [Fact]
    public void UpgradeShowsItsPriceAndEndsAtTheLastGrade()
    {
        var upgrade = Buttons.Buttons.OfType<UpgradeBuildButton>().Single();
        BuilderUi.Open();
        Select(Builder.BuilderGridWall, 41, 40);
        Assert.Equal("Destroy", Offered);

        Select(Builder.BuilderGridFoundation, 18, 21);
        Assert.Equal(("0/1", upgrade.InactiveColor), (upgrade.Price.Shown.Single().Amount.Text, upgrade.Icon.Color));
        Press<UpgradeBuildButton>();
        Assert.Equal("Still missing: Plank ×1", Tooltip);

        Hero.Inventories.Give("plank", 1);
        Hero.Inventories.Give("stone", 4);
        Select(Builder.BuilderGridFoundation, 18, 21);
        Assert.True(Game.UiAssistRegistry.HasUiTarget("ui_builder_upgrade_to_1"));
        Press<UpgradeBuildButton>();
        Assert.Equal(("4/4", upgrade.ActiveColor), (upgrade.Price.Shown.Single().Amount.Text, upgrade.Icon.Color));
        Press<UpgradeBuildButton>();
        Assert.Equal((3, "Destroy"), (Base.FoundamentLevel(18, 21), Offered));
    }

    [Fact]
    public void DamagedWallSaysWhatIsLeftAndIsWholeAfterAnUpgrade()
    {
        var wall = Base.GetWallModel(34, 41)!;
        wall.DamageBuilding(Game.Player!, Battle.Location, 20, awardSiegeReward: false);
        BuilderUi.Open();
        Select(Builder.BuilderGridWall, 34, 41);
        Assert.Contains($"{wall.Health} of {wall.Description.Health}", Tooltip);

        wall.Grade(Game.Player!);
        Assert.Equal(wall.Description.Health, wall.Health);
    }

    [Theory]
    [InlineData(Key.F, true)]
    [InlineData(Key.Escape, false)]
    public void DestroyAsksFirstAndItsAnswerKeepsBuildModeOpen(Key answer, bool destroys)
    {
        BuilderUi.Open();
        Select(Builder.BuilderGridWall, 34, 41);
        Press<DestroyBuildButton>();
        Run(0.6);
        Assert.NotNull(Base.GetWallModel(34, 41));
        Tap(answer);
        Run(0.6);
        Assert.Equal((destroys, true), (Base.GetWallModel(34, 41) is null, Builder.BuilderMode));
        Assert.Empty(Game.ModelView.DialogsModel.CurrentOverlayDialogs);
    }

    [Theory]
    [InlineData(1280, 720, 0)]
    [InlineData(1280, 720, 10)]
    [InlineData(1024, 768, -10)]
    [InlineData(2560, 1080, 10)]
    public void ButtonsStayBetweenThePanelsWhereverTheStructureIs(int width, int height, int zoom)
    {
        World.Screen.Resize(new Vector2(width, height));
        Hero.Inventories.Give("furniture_bed", 1);
        BuilderUi.Open();
        BuilderUi.SetEnableInventory(Hero.Inventories.Cells.First(static cell => cell.Stack?.Id == "furniture_bed"));
        Run(1);
        World.Input.Scroll(new Vector2(0, zoom));
        Run(1);
        var palette = WidgetBox.Of(BuilderUi.Container.BuildTab.Object.Rect);
        var screen = new WidgetBox(default, World.Interface.ScreenToWorld(World.Screen.Size).AsVector2());
        foreach (var (x, y) in ((int, int)[])[(17, 17), (10, 10), (24, 24), (10, 24), (24, 10)])
        {
            MoveDraft(Builder.BuilderGridFurniture, x, y);
            Run(0.5);
            var area = WidgetBox.Of(Buttons.Area);
            Assert.True(screen.Contains(area) && area.Min.Y > palette.Max.Y, $"{x} {y}: {area}");
        }
    }

    /// <summary>Starts the tutorial at a step, with the hut's broken walls taken down.</summary>
    void StartLesson(string step)
    {
        foreach (var wreck in Base.Walls.Where(static wall => wall.IsBroken).ToList())
            Base.RemoveWall(wreck, sendEvent: true, useFx: false);
        Play.StartTutorialAt(step);
    }

    void MoveDraft(BuilderGrid grid, int x, int y) => Builder.Tool.MoveDraft(grid.FromModel(x, y));

    void Select(BuilderGrid grid, int x, int y) => Builder.Tool.SelectStructure(grid.FromModel(x, y), grid);

    void Press<T>()
        where T : BuildButtonController
    {
        // The buttons move with the camera, so let it come to rest.
        Run(1);
        Click(Buttons.Buttons.OfType<T>().Single().Object);
    }
}
