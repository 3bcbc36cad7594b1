using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Pets;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Incubator;
using Emberhold.Client.Ui.Pets;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Pets;

public sealed class KennelTests : ScreenFixture
{
    readonly PetWorkbench kennel;

    public KennelTests() => kennel = PetStages.BuildKennel(Scene);

    IInventories Pets => kennel.OutputInventories;

    IInventories WithYou => Player.PlayerInventory("pets_with_you");

    PetInfoController Info => ((PetsDialog)Scene.Dialogs.CurrentDialog!).PetInfo;

    EggIncubatorTab EggTab => ((CompositeIncubatorDialog)Scene.Dialogs.CurrentDialog!).EggTab;

    IResource Amber => Player.Resources["donut"];

    [Fact]
    public void PuppiesGrowOnlyWhileFoodLastsAndTheStateSurvivesASave()
    {
        PetStages.AddPuppy(Scene, kennel, "pup_hound");
        PetStages.AddPuppy(Scene, kennel, "pup_spitz");
        AdvanceClock(50);
        Feed("raw_meat", 1);
        Assert.Equal(kennel.LastUpdateTs + 60, Player.Resources["pet_food_until"].GetAmount());

        // Moving a puppy replaces its stack, which must not stop its growth.
        Pets.DragItemTo(0, 1, Pets, 0, 3, create: false);
        var writer = new JsonWriter(new CustomStringBuilder(64));
        kennel.Serialize(writer);
        var loaded = new PetWorkbench(Player.Context, kennel.Description, JsonReader.ReadNode(writer.GetString()));
        AdvanceClock(100);

        foreach (var workbench in (PetWorkbench[])[kennel, loaded])
        {
            workbench.Update(Player);
            Assert.False(workbench.Working);
            var puppies = workbench.OutputInventories.GetStacksByTag<ChildPetInventoryStack>("child_pet", null);
            Assert.Equal([60.0, 60.0], puppies.Select(puppy => puppy.GrowthPoints.GetAmount()));
        }
    }

    [Theory]
    [InlineData(0, 100, 180, 380)]
    [InlineData(1, 100, 120, 440)]
    [InlineData(1, 5000, 120, 0)]
    [InlineData(4, 5000, 0, 480)]
    public void EggIncubatesWhileWarmAndSpoilsAfterwards(int wood, int seconds, double left, double durability)
    {
        StartEgg();
        kennel.FeedEggInventories.Give("wood", wood);
        kennel.EggFeed(Player);
        AdvanceClock(seconds);
        kennel.CalculateEggTime();
        Assert.Equal((left, durability), (kennel.EggTime, kennel.EggDurabilityTime));
    }

    [Fact]
    public void PenCatchesUpAfterAMoveInterruptedItsRedraw()
    {
        var pen = Scene
            .Battle.BuilderController.BuilderContainer.Structures.GetComponentsInChildren<PetEnclosureStructureController>()
            .Single();
        Run(0.1);
        PetStages.AddPuppy(Scene, kennel, "pup_hound");
        pen.Object.Active = false;
        PetStages.AddPuppy(Scene, kennel, "pup_spitz");
        pen.Object.Active = true;
        Run(0.1);
        Assert.Equal(2, pen.PetEnclosureViewController.Animals.Count);
    }

    [Fact]
    public void PuppyStopsRunningWhenThePenIsMoved()
    {
        PetStages.AddPuppy(Scene, kennel, "pup_hound");
        Run(0.1);
        var pen = Scene.Battle.Object.GetComponentsInChildren<PetEnclosureViewController>()[0];
        var puppy = pen.Animals.Single();
        Restart();
        pen.FeedPuppies();
        Restart();
        Assert.Equal(1, puppy.Animator.GetFloat(TextHash.Of("MoveSpeed")));

        Restart();
        Assert.Equal(0, puppy.Animator.GetFloat(TextHash.Of("MoveSpeed")));

        void Restart()
        {
            pen.Object.Active = false;
            pen.Object.Active = true;
            Run(0.5);
        }
    }

    [Fact]
    public void FullKennelTakesNothingAndTheBoxStaysInTheBag()
    {
        FillKennel();
        Assert.Null(kennel.AddPet(Player, "hound", 0, 0));
        Fill(Bag, "pup_hound:1");
        Open("stats");
        Click(Bag.Cells[0]);
        Click(Ui.UseButton.Button);
        Assert.Equal("not_enough_place_for_pet_notification", Ui.UseButton.ButtonLocalize!.Term);
        Assert.Equal("pup_hound:1", Contents(Bag));
        Assert.Equal(5, Player.Resources["pups_adopted"].GetAmount());
    }

    [Fact]
    public void AdoptingUsesUpTheBoxAndThePlayerPicksAParentsCoat()
    {
        var unlit = World.Interface.ModelLight.Intensity;
        Fill(Bag, "pup_hound:1");
        Open("stats");
        Click(Bag.Cells[0]);
        Click(Ui.UseButton.Button);
        Run(0.6);
        var (dialog, puppy) = (Scene.Overlays.NewPuppyDialog!, (ChildPetInventoryStack)Pets.Cells[0].Stack!);
        Assert.Null(Scene.Battle.Object.GetComponentInChildren<UiNotifyHudController>());
        Click(dialog.ColorItems[1].Button);
        Press(Key.Escape);
        Assert.True(dialog.IsShow);
        Assert.Equal(unlit + 0.3f, World.Interface.ModelLight.Intensity);
        Answer(dialog.ConfirmButton);

        Assert.Equal(unlit, World.Interface.ModelLight.Intensity);
        Assert.Equal(("", puppy.ParentColors[1]), (Contents(Bag), puppy.Color));
        Assert.NotEqual("", puppy.Name);
        var shown = Assert.Single(Scene.Battle.Object.GetComponentsInChildren<PetEnclosureViewController>()[0].Animals);
        Assert.Equal(int.Parse(puppy.Color), shown.Look.MaterialIndex);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void HatchedPupGoesToTheKennelOrElseToTheInbox(bool isFull)
    {
        if (isFull)
            FillKennel();
        Fill(Bag, "foundling:1 wood:3 stone:1");
        Open("composite_incubator", ("workbench", kennel), ("tab_id", "egg"));
        Drag(PositionOf(Bag.Cells[0]), PositionOf(EggTab.StackEgg));
        Drag(PositionOf(Bag.Cells[1]), PositionOf(EggTab.FoodSlots[0]));
        Drag(PositionOf(Bag.Cells[2]), PositionOf(EggTab.FoodSlots[0]));
        Assert.Equal("- - stone:1", Contents(Bag));
        AdvanceClock(181);
        Run(0.5);

        Assert.False(kennel.CheckEgg());
        Assert.Equal(isFull ? 5 : 1, Pets.OccupiedCellsCount());
        Assert.Equal(isFull, Player.ShopInbox.FindFirstAvailable("pup_spitz") is not null);
    }

    [Theory]
    [InlineData("stone:1", true, "ui_incubator_wrong_item")]
    [InlineData("pup_ember:1", true, "ui_incubator_pup")]
    [InlineData("stone:1", false, "ui_incubator_wrong_fuel")]
    public void BasketRefusesOtherItemsWithANotice(string item, bool isInPlaceOfThePup, string term)
    {
        Fill(Bag, item);
        Open("composite_incubator", ("workbench", kennel), ("tab_id", "egg"));
        Drag(PositionOf(Bag.Cells[0]), PositionOf(isInPlaceOfThePup ? EggTab.StackEgg : EggTab.FoodSlots[0]));
        Assert.Equal((item, World.Texts.Translate(term)), (Contents(Bag), Ui.Frame.Notice.Label.Text));
    }

    [Fact]
    public void EggHatchesOnceEvenIfTheNewPupCausesAnError()
    {
        StartEgg();
        Open("composite_incubator", ("workbench", kennel), ("tab_id", "egg"));
        kennel.ChildAdded += static _ => throw new InvalidOperationException();
        kennel.InnerEggUpdate(180, canSpoil: false, useFeed: false);
        Assert.Throws<InvalidOperationException>(EggTab.Redraw);
        EggTab.Redraw();
        Assert.Equal((false, 1), (kennel.CheckEgg(), Pets.OccupiedCellsCount()));
    }

    [Fact]
    public void EggThatHatchesWhileTheSkipIsBeingConfirmedCostsNothing()
    {
        Amber.SetAmount(10);
        StartEgg();
        Open("composite_incubator", ("workbench", kennel), ("tab_id", "egg"));
        Click(EggTab.DonateButton.Button);
        Run(0.6);
        var confirm = Scene.Overlays.ConfirmDonateDialog!.TakeOnOkClick()!;
        kennel.InnerEggUpdate(180, canSpoil: false, useFeed: false);
        Run(0.5);
        confirm(true);
        Assert.Equal((10, 1), (Amber.GetAmount(), Pets.OccupiedCellsCount()));
    }

    [Fact]
    public void DoubleClickOnSkipDoesNotBuyTheMateOfferedThen()
    {
        Amber.SetAmount(44);
        PetStages.AddPuppy(Scene, kennel, "pup_ember");
        Open("pets", ("workbench", kennel));
        Click(Info.SkipButton.Button);
        Run(1);
        var dialog = Scene.Overlays.PuppyGrownUpDialog!;
        Click(dialog.SkipRouletteButton);
        Click(dialog.SpecialOfferController.BuyButton.Button);
        Assert.Equal(40, Amber.GetAmount());
        Run(0.5);
        Click(dialog.SpecialOfferController.BuyButton.Button);
        Assert.Equal(0, Amber.GetAmount());
    }

    [Fact]
    public void PortraitShowsBreedAndCoat()
    {
        PetStages.AddPuppy(Scene, kennel, "pup_hound").Color = "1";
        PetStages.AddPuppy(Scene, kennel, "pup_spitz").Color = "1";
        PetStages.AddAdult(Scene, kennel, "pup_spitz").Color = "2";
        Open("pets", ("workbench", kennel));
        Assert.Equal(
            ["puppy_1", "spitz_puppy_1", "spitz_2"],
            ((PetsDialog)Scene.Dialogs.CurrentDialog!)
                .AllSlots.Cells.Take(3)
                .Select(cell => cell.Container.Icon.Sprite!.Name)
        );
    }

    [Theory]
    [InlineData("pets_with_you")]
    [InlineData("pets_walk_around")]
    public void OnlyAdultsLeaveTheKennelAndOnlyPetsInItCanBeDismissed(string inventoryId)
    {
        var outside = Player.PlayerInventory(inventoryId);
        PetStages.AddPuppy(Scene, kennel, "pup_hound");
        PetStages.AddAdult(Scene, kennel, "pup_spitz");
        Open("pets", ("workbench", kennel));
        Drag(SlotOf(Pets.Cells[0]), SlotOf(outside.Cells[0]));
        Assert.True(outside.IsEmpty);

        Drag(SlotOf(Pets.Cells[1]), SlotOf(outside.Cells[0]));
        Run(0.3);
        Assert.Equal("Bramble", Info.NameLabel.Text);
        Assert.False(Info.DismissButton.Root.Active || Info.SkipButton.Root.Active || Info.RaiseButton.Root.Active);
        Assert.Single(Scene.Battle.Location.Characters, character => character.Name == "Bramble");

        Click(SlotOf(Pets.Cells[0]));
        Click(Info.DismissButton.Button);
        Answer(Scene.Overlays.YesNoDialog!.ConfirmButton);
        Assert.Equal(("", "spitz:1"), (Contents(Pets), Contents(outside)));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    public void SkippingRaisesThePuppyAndABoughtMateWaitsForRoomWithANotice(int puppies)
    {
        Amber.SetAmount(44);
        var gender = Enumerable
            .Range(0, puppies)
            .Select(_ => PetStages.AddPuppy(Scene, kennel, "pup_ember").Gender)
            .ToList()[0];
        Open("pets", ("workbench", kennel));
        Click(Info.SkipButton.Button);
        var (dialog, adult) = (Scene.Overlays.PuppyGrownUpDialog!, (PetInventoryStack)Pets.Cells[0].Stack!);
        Assert.Equal(("Pip", "3"), (adult.Name, adult.Color));
        Assert.Equal(["bite", "endurance", "nose"], adult.Perks.Order());
        Assert.False(dialog.ShowsConfirmButton);
        Run(5);
        var offered = dialog.SpecialOfferController.Preview.Stack!;
        Click(dialog.SpecialOfferController.BuyButton.Button);
        Assert.Equal(0, Amber.GetAmount());

        if (puppies == 5)
        {
            Assert.False(dialog.IsShow);
            Assert.NotEqual("", ((PetsDialog)Scene.Dialogs.CurrentDialog!).Frame.Notice.Label.Text);
            kennel.RemovePet(Player, 0, 1);
            Press(Key.Escape);
            Open("pets", ("workbench", kennel));
        }
        Assert.True(dialog.IsShow);
        var mate = Assert.IsType<PetInventoryStack>(Pets.Cells[1].Stack);
        Assert.Equal((offered.Id, 1 - gender), (mate.Id, mate.Gender));
        Run(5);
        Assert.False(dialog.SpecialOfferController.BuyButton.Button.Object.ActiveInHierarchy);
    }

    [Fact]
    public void CompanionFollowsAndFightsUntilItIsTired()
    {
        var (battle, weariness) = (Scene.Battle, Player.Resources["pet_weariness"]);
        PetStages.AddAdult(Scene, kennel, "pup_hound");
        Pets.DragItemTo(0, 0, WithYou, 0, 0, create: false);
        Run(0.5);
        var hound = Assert.Single(battle.Location.Characters, IsHound);
        battle.Character.SetPosition(
            battle.Location.Description.GridPointToReal(22, 17),
            sendEvent: true,
            strictConfirm: true
        );
        Run(5);
        Assert.InRange(Vector3.Distance(hound.Position, battle.Character.Position), 0, 4);

        var wolf = FightStages.Spawn(battle, "wolf", battle.Character.Position - Vector3.UnitX * 4);
        var contract = Player.Quests["contract_wolves"];
        contract.Activate();
        Run(20);
        Assert.Equal((true, 1), (wolf.IsDead, contract.Counter));
        Assert.True(weariness.GetAmount() > 0);

        var paw = battle.BattleUiController.Container.FollowStats.Container.DogWearinessStatusController;
        weariness.SetAmount(69);
        Assert.False(paw.Root.Active);
        weariness.SetAmount(70);
        Assert.True(paw.Root.Active);

        weariness.SetAmount(90);
        Assert.Equal(paw.DamageColor, paw.Icon.Color);
        wolf = FightStages.Spawn(battle, "wolf", battle.Character.Position - Vector3.UnitX * 4);
        var health = wolf.Stats["health"].GetAmount();
        Run(3);
        Assert.Equal(health, wolf.Stats["health"].GetAmount());

        WithYou.DragItemTo(0, 0, Pets, 0, 0, create: false);
        Run(0.5);
        Assert.DoesNotContain(battle.Location.Characters, IsHound);

        static bool IsHound(CharacterModel character) => character.AvatarDescription.Id == "hound";
    }

    [Fact]
    public void CompanionShutInTheHouseCatchesUp()
    {
        var battle = Scene.Battle;
        PetStages.AddAdult(Scene, kennel, "pup_hound");
        HomeStages.BuildHouse(battle);
        Run(0.5);
        Pets.DragItemTo(0, 0, WithYou, 0, 0, create: false);
        Run(0.5);
        var hound = battle.Location.Characters.Single(static character => character.AvatarDescription.Id == "hound");

        battle.Character.SetPosition(hound.Position - Vector3.UnitZ * 12, sendEvent: true, strictConfirm: true);
        Run(6);

        Assert.InRange(Vector3.Distance(hound.Position, battle.Character.Position), 0, 4);
    }

    /// <summary>A visit home begins beside the bed.</summary>
    [Fact]
    public void PetInTheYardIsOutsideWhileThePlayerIsIndoors()
    {
        var location = Scene.Battle.Location;
        PetStages.AddAdult(Scene, kennel, "pup_hound");
        Scene.Battle.Character.SetPosition(location.Description.Hut, sendEvent: true, strictConfirm: true);
        Assert.True(location.HasFloor(Scene.Battle.Character.Position));
        Pets.DragItemTo(0, 0, Player.PlayerInventory("pets_walk_around"), 0, 0, create: false);
        Run(0.5);
        var pet = location.Characters.Single(static character => character.Name == "Bramble");
        Assert.False(location.HasFloor(pet.Position));
    }

    [Fact]
    public void CompanionPlaysWhileAskedTo()
    {
        var (battle, offered) = (Scene.Battle, Player.References.Requirements["pet_dog_emotions_available"]);
        PetStages.AddAdult(Scene, kennel, "pup_hound");
        Assert.False(offered.Check(Player, battle.BattleContext.CreateArguments()));
        Pets.DragItemTo(0, 0, WithYou, 0, 0, create: false);
        Run(4);
        Assert.True(offered.Check(Player, battle.BattleContext.CreateArguments()));
        var hound = battle.Location.Characters.Single(static character => character.AvatarDescription.Id == "hound");
        var animator = battle.Characters[hound].CharacterContainer.Animator;
        var sitting = animator.Current().Name;

        battle.BattleContext.AddAction("emotion_pet_play", battle.Character);
        Run(1.5);
        Assert.NotEqual(sitting, animator.Current().Name);
        Assert.Equal(1, animator.GetInt(TextHash.Of("ActionIndex")));
    }

    Vector2 SlotOf(IInventoryCell cell) =>
        PositionOf(
            ((PetsDialog)Scene.Dialogs.CurrentDialog!)
                .Frame.Root.GetComponentsInChildren<InventoryCellController>()
                .Single(view => view.CellModel == cell)
        );

    void Feed(string item, int amount)
    {
        kennel.InputInventories.Give(item, amount);
        kennel.Feed(Player);
    }

    void StartEgg()
    {
        kennel.EggInventories.Give("foundling", 1);
        kennel.Egg(Player);
    }

    void FillKennel()
    {
        for (var i = 0; i < 5; i++)
            PetStages.AddPuppy(Scene, kennel, "pup_hound");
    }
}
