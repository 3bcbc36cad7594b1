using System.Numerics;
using Emberhold.Art.InventoryScreen;
using Emberhold.Art.Stages;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Client.Unused;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.ModelViews.Buttons;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Hud;

public sealed class ButtonTests : HudFixture
{
    [Fact]
    public void EveryButtonHasATooltip() =>
        Assert.All(
            Hud.Object.GetComponentsInChildren<UiButtonControllerBase>(includeInactive: true),
            button => Assert.DoesNotContain("ui_", World.Texts.Translate($"ui_action_{button.KeyId}"))
        );

    [Fact]
    public void KeysAndClicksSwitchThePerks()
    {
        Tap(Key.LeftControl);
        Assert.True(Hero.States[StateIds.Stealth].Activated);
        Assert.Equal("SneakingOff", Panel.SneakController.Container.Icon.Sprite!.Name);
        Run(1.3);
        Click(Panel.SneakController.Object);
        Assert.False(Hero.States[StateIds.Stealth].Activated);

        var auto = (PerkButtonContainer)Panel.AutoUseContoller.Container;
        Tap(Key.P);
        Run(0.1);
        Assert.True(Hero.States[StateIds.Auto].Activated && auto.RotateAnimation.IsPlaying);
        Assert.Equal(0.5f, auto.Cooldown.FillAmount, 0.15f);
        Run(0.2);
        Tap(Key.P);
        Assert.False(Hero.States[StateIds.Auto].Activated || auto.RotateAnimation.IsPlaying);
    }

    [Fact]
    public void NameOfAButtonGoesAwayWithItsPress()
    {
        var tooltip = Hud.Container.TooltipManager.TooltipController;
        var button = Panel.AutoUseContoller.Object;
        Hover(button);
        Run(0.3);
        Assert.True(tooltip.Root.Active);
        Click(button);
        Run(1);
        Assert.False(tooltip.Root.Active);
    }

    [Fact]
    public void ButtonUnderAFadedDialogTakesAClick()
    {
        Hud.Container.OverlayDialogsController.CampfireDialog!.Show();
        Run(0.6);
        Tap(Key.Escape);
        Run(0.3);
        Click(Panel.SneakController.Object);
        Assert.True(Hero.States[StateIds.Stealth].Activated);
    }

    [Fact]
    public void AutoModeSaysOnceThatTheBagIsFull()
    {
        Hero.Inventories.ClearCells();
        foreach (var cell in Hero.Inventories.Cells)
            cell.Add(Game.References.InventoryStacks["satchel"].CreateStack());
        Tap(Key.P);
        Run(0.5);
        Assert.Equal(["Your bag is full"], FollowNotices());
        Run(3);
        Assert.Empty(FollowNotices());
    }

    [Theory]
    [InlineData("quick", Key.Q)]
    [InlineData("second_quick", Key.T)]
    public void QuickButtonFollowsItsSlot(string slot, Key key)
    {
        Player.Resources["energy_subscription"].SetAmount(1);
        var controller = slot == "quick" ? Panel.QuickButtonController : Panel.SecondQuickButtonController;
        var button = (QuickButtonContainer)controller.Container;
        Equip(slot, "berries", 2);
        Assert.Equal((true, "2"), (button.Root.Active, button.CountLabel.Text));
        Tap(key);
        Run(3);
        Assert.Equal("1", button.CountLabel.Text);
        Tap(key);
        Run(3);
        Assert.False(button.Root.Active);
        Assert.False(controller.IsPressed);
    }

    [Theory]
    [InlineData(0, "Lingonberries: none left")]
    [InlineData(3, "Lingonberries: 3 more in your bag (Tab)")]
    public void LastItemOfAQuickSlotSaysWhatIsLeft(int inBag, string notice)
    {
        Hero.Inventories.ClearCells();
        Hero.Inventories.Give("berries", inBag);
        Equip("quick", "berries");
        Tap(Key.Q);
        Run(0.2);
        Assert.Contains(notice, FollowNotices());
    }

    [Fact]
    public void BandageHealsAStaggeredPlayerAndTheNextOneWaits()
    {
        Equip("quick", "bandage", 3);
        Hero.Stats["health"].SetAmount(10);
        Hero.States.Activate("stun");
        Run(0.1);
        Tap(Key.Q);
        Run(5);
        Tap(Key.Q);
        Assert.Contains("The last remedy is still working", FollowNotices());
        Run(8);
        Assert.InRange(Hero.Stats["health"].GetAmount(), 35, 36);
        Assert.Equal(2, Hero.TaggedEquip["quick"].Stack!.GetAmount());
        Tap(Key.Q);
        Run(1);
        Assert.Equal(1, Hero.TaggedEquip["quick"].Stack!.GetAmount());
    }

    [Fact]
    public void BandageAtFullHealthIsKeptWithANotice()
    {
        Equip("quick", "bandage");
        Tap(Key.Q);
        Run(0.2);
        Assert.Contains("You don’t need that now", FollowNotices());
        Assert.False(Hero.TaggedEquip["quick"].IsEmpty);
    }

    [Fact]
    public void BeltCrossbowDoesNotShootThroughAWallAndSaysSo()
    {
        Play.Teleport(FightStages.BuildPen(Battle, 18, 14));
        var wolf = Spawn("wolf", distance: 6);
        Equip("crossbow", "bolt", 5);
        Run(0.1);
        Hero.EnemyTarget.Item = wolf;
        Click(Panel.CrossbowArrowButtonController.Container.Root);
        Run(0.6);
        Assert.Equal(5, Hero.TaggedEquip["crossbow"].Stack!.GetAmount());
        Assert.Contains("No clear shot", FollowNotices());
    }

    [Fact]
    public void BeltCrossbowWithoutATargetSaysSo()
    {
        Equip("crossbow", "bolt", 5);
        Run(0.1);
        Hero.EnemyTarget.Item = null;
        Click(Panel.CrossbowArrowButtonController.Container.Root);
        Assert.Contains("Nothing in range", FollowNotices());
    }

    [Theory]
    [InlineData("mortar", 0.4, false)]
    [InlineData("scattergun", 0.1, false)]
    [InlineData("spear", 0.4, true)]
    public void BeltCrossbowPressedDuringAnAttackShootsOnceAfterIt(string weapon, double delay, bool attacksOn)
    {
        var wolf = Spawn("wolf", distance: 1.5f);
        wolf.SetBehaviour(Game.References.Behaviours["keeper"]);
        wolf.Stats["health"].SetAmount(100000);
        Equip("weapon", weapon);
        Equip("crossbow", "bolt", 5);
        Run(0.5);
        World.Input.Press(Key.Space);
        Run(delay);
        if (!attacksOn)
            World.Input.Release(Key.Space);
        Tap(Key.R);
        Run(0.1);
        Assert.Equal(5, Hero.TaggedEquip["crossbow"].Stack!.GetAmount());
        Run(4);
        Assert.Equal(4, Hero.TaggedEquip["crossbow"].Stack!.GetAmount());
        Assert.Equal(attacksOn, Hero.States[StateIds.Attacking].Activated);
    }

    /// <summary>The key goes down with nothing in reach, and the player then walks up to a bush.</summary>
    [Fact]
    public void HeldUseKeyWaitsUntilThePlayerStandsAtATarget()
    {
        var finder = Battle.PlayerView.UseTargetChecker;
        var bush = Battle.Location.ResourceObjects.Values.First(static resource =>
            resource.LocationObjectId == "berry_bush"
        );
        finder.SetEnabled(false);
        World.Input.Press(Key.E);
        Run(0.5);
        Hero.States.Activate(StateIds.ManualMove);
        Play.Teleport(bush.Position + Vector3.UnitX);
        finder.SetEnabled(true);
        Run(0.5);
        Assert.Equal((bush, false), (Hero.UseTarget.Item, Hero.States[StateIds.Using].Activated));
        Hero.States.Deactivate(StateIds.ManualMove);
        Run(0.1);
        Assert.True(Hero.States[StateIds.Using].Activated);
    }

    /// <summary>Pebbles are picked up by one tap, a boulder takes five blows.</summary>
    [Theory]
    [InlineData("pebbles", 0.1, 0)]
    [InlineData("boulder", 0.1, 1)]
    [InlineData("boulder", 3, 0)]
    public void TapAtAResourceThatTakesSeveralBlowsSaysOnceThatTheKeyIsHeld(string kind, double seconds, int notices)
    {
        Hero.Inventories.Give("pickaxe", 1);
        foreach (var resource in Battle.Location.ResourceObjects.Values.Where(r => r.LocationObjectId == kind).Take(2))
        {
            Play.Teleport(resource.Position + 1.2f * Vector3.UnitX);
            Hero.UseTarget.Item = resource;
            Play.Press(Key.E, seconds);
            Run(2.5);
            Assert.True(resource.Amount < resource.Description.Health);
            Assert.Equal(notices, FollowNotices().Count(static text => text == "Hold the key until the work is done"));
            Run(3);
            notices = 0;
        }
    }

    [Theory]
    [InlineData("deadwood", "deadwood", true)]
    [InlineData("nettles", "nettles", true)]
    [InlineData("deadwood", "spruce", false)]
    public void HeldUseKeyGoesOnToTheNextResourceOfItsKind(string first, string second, bool goesOn)
    {
        var resources = Battle.Location.ResourceObjects.Values;
        var (heap, next) = resources
            .Where(resource => resource.LocationObjectId == first)
            .SelectMany(_ => resources, static (heap, next) => (heap, next))
            .Where(pair => pair.next.LocationObjectId == second && pair.next != pair.heap)
            .MinBy(static pair => pair.heap.Position.GroundDistance(pair.next.Position));
        foreach (var other in resources.Where(other => other != heap && other != next))
            other.Amount = 0;
        Play.Teleport(heap.Position + Vector3.Normalize(heap.Position - next.Position) * 0.8f);
        Assert.Equal(heap, Hero.UseTarget.Item);
        var amount = next.Amount;
        World.Input.Press(Key.E);
        Run(6);
        Assert.Equal((0, goesOn), (heap.Amount, next.Amount < amount));
        World.Input.Release(Key.E);
    }

    /// <summary>The player stands between two heaps and is nearer to a bush, to which the guidance can lead.</summary>
    [Theory]
    [InlineData(true, false, true)]
    [InlineData(false, false, false)]
    [InlineData(true, true, false)]
    public void HeldUseKeyGoesOnPastANearerThingOfAnotherKind(bool isHeld, bool isGuided, bool goesOn)
    {
        var resources = Battle.Location.ResourceObjects.Values;
        var heaps = resources.Where(static resource => resource.LocationObjectId == "deadwood").Take(2).ToArray();
        var bush = resources.First(static resource => resource.LocationObjectId == "berry_bush");
        foreach (var other in resources.Except([.. heaps, bush]))
            other.Amount = 0;
        var origin = Hero.Position;
        Place(heaps[0], new Vector3(0, 0, 0.6f));
        Place(heaps[1], new Vector3(0, 0, -1.9f));
        Place(bush, new Vector3(1, 0, 0.2f));
        Play.Teleport(origin);
        Assert.Equal(heaps[0], Hero.UseTarget.Item);
        World.Input.Press(Key.E);
        Run(0.5);
        if (!isHeld)
            World.Input.Release(Key.E);
        if (isGuided)
            Battle.QuestAssistView.SetMarkerPosition(bush.Position, isVisible: true);
        for (var time = 0.0; time < 7; time += 0.1)
        {
            Run(0.1);
            Assert.False(
                goesOn && heaps[1].CanUse && Hero.UseTarget.Item == bush,
                $"The ring is at the bush at {time:0.0} s"
            );
        }
        Assert.Equal((false, !goesOn, true), (heaps[0].CanUse, heaps[1].CanUse, bush.CanUse));
        Assert.Equal(bush, Hero.UseTarget.Item);

        void Place(ResourceObjectModel resource, Vector3 offset) =>
            Battle
                .LocationController.ObjectsCollection.LocationResources[resource]
                .SetPosition(origin + offset, Quaternion.Identity, Vector3.One);
    }

    [Fact]
    public void UseButtonShowsIconOfTargetOrUrgentNeed()
    {
        var button = Panel.UseController.Container;
        var tree = Battle.Location.ResourceObjects.Values.First(static resource =>
            resource.LocationObjectId == "spruce"
        );
        Hero.UseTarget.Item = null;
        Assert.Equal(("Use", "Hide"), Look());
        Hero.Stats["defecate"].SetAmount(80);
        Assert.Equal(("Toilet", "Show"), Look());
        Hero.UseTarget.Item = tree;
        Assert.Equal(("Axe", "Show"), Look());
        Hero.Stats["defecate"].SetAmount(100);
        Assert.Equal(("Toilet", "ShowRed"), Look());
        Hero.Stats["defecate"].SetAmount(0);
        Assert.Equal(("Axe", "Show"), Look());

        (string, string) Look() => (button.Icon.Sprite!.Name, button.Highlight.StateName);
    }

    [Fact]
    public void UseButtonOffersToRepairWhatBreaksInReach()
    {
        var stove = StationStages.CreateFurniture<IFurnitureBuilding>(new PlayScreens(Battle), "stove");
        Battle.Location.Builder.AddExistingFurnitureBuilding(stove, 1, 1, sendEvent: true);
        Hero.UseTarget.Item = stove;
        stove.DamageBuilding(Player, Battle.Location, stove.Health, awardSiegeReward: false);
        Assert.Equal("Repair", Panel.UseController.Container.Icon.Sprite!.Name);
    }

    [Theory]
    [InlineData(true, "down up down ")]
    [InlineData(false, "down up ")]
    public void AttackResumesAfterAStunWhileItsKeyIsHeld(bool isHeld, string expected)
    {
        var events = "";
        Panel.AttackController.ViewModel.OnDown += () => events += "down ";
        Panel.AttackController.ViewModel.OnUp += () => events += "up ";
        World.Input.Press(Key.Space);
        Run();
        Hero.States.Activate(StateIds.Stun);
        Run();
        if (!isHeld)
            World.Input.Release(Key.Space);
        Run();
        Hero.States.Deactivate(StateIds.Stun);
        Run();
        Assert.Equal(expected, events);
    }

    [Theory]
    [InlineData("released")]
    [InlineData("stunned")]
    [InlineData("hidden")]
    [InlineData("disposed")]
    public void HeldUseButtonIsReleasedExactlyOnce(string how)
    {
        var events = "";
        Panel.UseController.ViewModel.OnDown += () => events += "down ";
        Panel.UseController.ViewModel.OnUp += () => events += "up ";
        World.Input.Press(Key.E);
        Run();
        if (how == "stunned")
            Hero.States.Activate(StateIds.Stun);
        else if (how == "hidden")
            Hud.EnableUi(false);
        else if (how == "disposed")
            Hud.Container.MainUiController.Dispose();
        else
            World.Input.Release(Key.E);
        Run();
        Assert.Equal("down up ", events);

        World.Input.Release(Key.E);
        Run();
        Tap(Key.E);
        Assert.Equal(how == "released" ? "down up down up " : "down up ", events);
        Assert.Equal(Vector3.One, Panel.UseController.Container.RootTransform.LocalScale);
    }

    [Fact]
    public void StateElementAndKeyboardModeGateInputAndTips()
    {
        var button = Panel.SneakController;
        var gate = new StateUiButton { Target = button, States = [new() { Interactable = false }] };
        gate.State = 0;
        Tap(Key.LeftControl);
        Assert.False(Hero.States[StateIds.Stealth].Activated);

        Assert.Equal((true, "Ctrl"), (button.Container.KeyboardTip.Active, button.Container.KeyboardTipText.Text));
        Assert.False(Panel.SettingsController.Container.KeyboardTip.Active);
        Game.InputController.SetKeyboardEnable(false);
        Assert.False(button.Container.KeyboardTip.Active);
    }

    [Fact]
    public void KeyTipsFollowTheKeyboardLayout()
    {
        World.Input.NameOf = key => key == Key.Z ? "W" : key.ToString();
        World.Texts.Language = "German";
        Assert.Equal(
            ("W", "B", "Strg"),
            (
                Panel.StoreButtonController.Container.KeyboardTipText.Text,
                Panel.BuilderButtonController.Container.KeyboardTipText.Text,
                Panel.SneakController.Container.KeyboardTipText.Text
            )
        );
        // Screens are built with the scene.
        Play.Revisit();
        new PlayScreens(Battle).Open("settings");
        Assert.DoesNotContain(
            World.Scenes.SelectMany(static scene => scene.Objects),
            static root => root.GetComponentsInChildren<Label>().Exists(static label => label.Text == "Z")
        );
    }

    [Fact]
    public void MenuButtonWithoutItsScreenIsHiddenAndLeavesHudOn()
    {
        Game.ModelView.DialogsModel.ClearDialogs();
        Run();
        Tap(Key.V);
        Assert.False(Panel.CraftButtonContoller.Container.Root.Active);
        Assert.True(Hud.IsUiEnabled);
    }

    [Fact]
    public void MenuKeyOpensNoScreenUnderAModalDialog()
    {
        Tap(Key.Escape);
        Assert.Single(Game.ModelView.DialogsModel.CurrentOverlayDialogs);
        Tap(Key.V);
        Assert.Null(Battle.DialogsController.CurrentDialog);
    }

    [Fact]
    public void CraftButtonStandsOutFromLevelUpUntilPressed()
    {
        var button = (CraftButtonContainer)Panel.CraftButtonContoller.Container;
        Player.Resources["research_points"].SetAmount(0);
        Assert.False(button.PointsGo.Active);
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 1, Arguments.None);
        Assert.Equal(
            (true, "1", "Show"),
            (button.PointsGo.Active, button.PointsCountLabel.Text, button.Highlight.StateName)
        );

        Tap(Key.V);
        Assert.Equal(("craft", false), (Battle.DialogsController.CurrentDialog?.DialogId, Hud.IsUiEnabled));
        Tap(Key.Escape);
        Assert.Equal((true, "Hide"), (Hud.IsUiEnabled, button.Highlight.StateName));
    }

    [Theory]
    [InlineData(0.3, false, false)]
    [InlineData(0.7, false, true)]
    [InlineData(0.7, true, false)]
    public void EmotionPlaysWhenReleasedOverTheOpenWheel(double held, bool isInterrupted, bool plays)
    {
        var wheel = Hud.Container.EmotionsController.Container.Button;
        Hover(wheel.Object);
        World.Input.Press(PointerButton.Primary);
        Run(held);
        Hover(wheel.Buttons[0].Object);
        if (isInterrupted)
            Hero.States.Activate(StateIds.Pressed);
        World.Input.Release(PointerButton.Primary);
        Run(0.1);
        Assert.Equal((plays, false), (Hero.States["emoting"].Activated, wheel.EmotionButtonsRoot.Active));
    }

    [Fact]
    public void AimingStickIsOpenOnlyWhileHeldAndUndisturbed()
    {
        var button = (QuickButtonContainer)Panel.SecondQuickButtonController.Container;
        var state = new QuickUseDpadButtonModelState(
            "aim",
            new DataNode { ["type"] = "second_quick_use_dpad", ["slot"] = "quick" }
        );
        using var controller = new QuickUseDpadButtonStateController(new ButtonBinding(state, button, Battle));
        controller.Init();
        Action[] endings =
        [
            controller.Up,
            Game.ModelView.SystemEventsModelView.ApplicationPaused,
            () => Hero.Stats["defecate"].SetAmount(100),
            () => Hero.States.Activate(StateIds.Stun),
        ];
        var pressedScale = button.RootTransform.LocalScale = new Vector3(0.9f);
        foreach (var end in endings)
        {
            controller.Push();
            Assert.Equal((true, pressedScale), (button.DpadController.Object.Active, button.RootTransform.LocalScale));
            end();
            Assert.False(button.DpadController.Object.Active);
        }
        Hero.States.Activate("using_quick_dpad");
        controller.Push();
        Assert.Equal((false, Vector3.One), (button.DpadController.Object.Active, button.RootTransform.LocalScale));
    }

    [Fact]
    public void AttackButtonShowsWeaponWearAndMirrorsTarget()
    {
        var button = (AttackContainer)Panel.AttackController.Container;
        using var controller = new AttackButtonStateController(
            new ButtonBinding(new AttackButtonModelState("attack", []), button, Battle)
        );
        controller.Init();
        Equip("weapon", "spear");
        var spear = (IDurabilityInventoryStack)Hero.WeaponCell!.Stack!;
        spear.ReduceDurabilityByFractionOfMax(0.5);
        Assert.Equal("spear", button.Icon.Sprite!.Name);
        Assert.Equal(0.5f, button.DurabilitySprite.FillAmount, 0.03f);
        spear.AddDurability(-spear.Durability);
        Assert.Equal((button.DefaultIconSprite, 0), (button.Icon.Sprite, button.DurabilitySprite.FillAmount));

        Hero.EnemyTarget.Item = Spawn("wolf");
        Assert.Equal(("Show", true), (button.Highlight.StateName, Hero.States[StateIds.HasTarget].Activated));
        Hero.EnemyTarget.Item = null;
        Assert.Equal(("Hide", false), (button.Highlight.StateName, Hero.States[StateIds.HasTarget].Activated));
    }

    [Fact]
    public void SettingsButtonPollsForUnreadMessages()
    {
        var marker = ((SettingsContainer)Panel.SettingsController.Container).NotifyGo;
        Game.AnalyticsManager.SetUnreadMessagesCount(2);
        Run(5);
        Assert.False(marker.Active);
        Run(1.5);
        Assert.True(marker.Active);
        Game.AnalyticsManager.ClearMessageCount();
        Run(16);
        Assert.False(marker.Active);
    }
}
