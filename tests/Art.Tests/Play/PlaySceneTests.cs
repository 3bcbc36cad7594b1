using System.Numerics;
using System.Runtime.CompilerServices;
using Emberhold.Art.Stages;
using Emberhold.Client.App.Boot;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Scene.Play;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Play;

public sealed class PlaySceneTests
{
    [Fact]
    public void CameraFollowsZoomsWithinLimitsAndRestsBehindFullScreenDialogs()
    {
        using var play = new PlayFixture();
        var (camera, modelView) = (play.Battle.CameraSystemController, play.Game.ModelView);
        var start = camera.Transform.Position;
        play.World.Input.Press(Key.S);
        modelView.CameraModelView.SetCameraDistance(100);
        camera.Shake(0.5f, 0.15f, 10);
        play.Run(1);
        Assert.True(Vector3.Distance(start, camera.Transform.Position) > 2);
        Assert.Equal(play.Battle.PlayerView.Transform.Position with { Y = 0.75f }, camera.Transform.Position);
        Assert.Equal(0, Vector3.Distance(new Vector3(0, 0, -80), camera.CameraTransform.LocalPosition), 0.001f);
        modelView.CameraModelView.AddCameraDistance(-100);
        Assert.Equal(20, camera.TargetCameraDistance);

        modelView.UiFrameModelView.SetFrameMode(drawOnlyUpperUi: true, setUiLightMode: false);
        Assert.False(camera.LocationCamera.Enabled);
        modelView.UiFrameModelView.ResetFrameMode();
        Assert.True(camera.LocationCamera.Enabled);
    }

    [Theory]
    [InlineData("E")]
    [InlineData("push")]
    public void OnlyTheMovementKeysLeaveThePlace(string cause)
    {
        using var play = new PlayFixture();
        var (hero, place) = (play.Battle.Character, play.Battle.Location.Description);
        var border = place.MaxBorderX + place.LeaveBorder;
        play.Teleport(new Vector3(border - 1.5f, 0, 0));
        if (cause == "push")
            hero.SetPosition(new Vector3(border + 0.2f, 0, 0), sendEvent: true, strictConfirm: false);
        else
        {
            var deer = FightStages.Spawn(play.Battle, "deer", new Vector3(border + 1.2f, 0, 0));
            deer.HarmSelf(1000);
            play.Run(0.5);
            play.Press(Key.E, 1.5);
            play.Battle.DialogsController.HideDialog();
        }
        Assert.True(hero.Position.X >= border);
        play.Press(Key.A, 0.1);
        Assert.False(play.Game.Player!.GlobalMapMovement.ToGlobalMap);

        play.World.Input.Press(Key.D);
        play.RunUntil(() => play.Game.Player.GlobalMapMovement.ToGlobalMap, 2);
    }

    [Fact]
    public void ArrivalGrantsTheDailyReward()
    {
        using var play = new PlayFixture(static game => game.Context.TsNow!.Update(100_000));
        Assert.Equal(2, play.Game.Player!.Resources["donut"].GetAmount());
    }

    [Fact]
    public void HudStaysOffInBuildModeAndOnWhenNoDialogOpened()
    {
        using var play = new PlayFixture();
        var hud = play.Battle.BattleUiController;
        hud.DisableUiTillInventoryHide();
        Assert.True(hud.IsUiEnabled);
        play.Battle.BattleUiModelView.UiSelection.Item = UiState.Builder;
        hud.EnableUi(true);
        Assert.False(hud.IsUiEnabled);
    }

    [Theory]
    [InlineData(30, 25, true, false)]
    [InlineData(21, 19, true, true)]
    [InlineData(90, 89, false, true)]
    [InlineData(5, 10, false, false)]
    public void VignetteShowsForDamageAtLowHealthOrWithoutHud(int from, int to, bool isHudOn, bool expected)
    {
        using var play = new PlayFixture(game => game.Player!.Character.Stats["health"].SetAmount(from));
        play.Battle.BattleUiController.EnableUi(isHudOn);
        play.Battle.Character.Stats["health"].SetAmount(to);
        play.Run(0.1);
        Assert.Equal(expected, play.Battle.BattleUiController.DamageVignet.Group.Alpha > 0);
    }

    [Fact]
    public void PlayersBodyIsNamedAsTheBagItIs()
    {
        using var play = new PlayFixture(static game => game.Player!.Character.Name = "Aila");
        Assert.Equal("Aila", play.Battle.PlayerView.DisplayName);
        play.Battle.Character.Stats["health"].SetAmount(0);
        Assert.Equal("Your bag", play.Battle.PlayerView.DisplayName);
    }

    [Fact]
    public void SubmitRevivesOnlyIfPressedAfterTheDeathScreenHasFadedIn()
    {
        using var play = new PlayFixture();
        var button = play.Battle.BattleUiController.Container.DeathScreenController.Container.ReviveButton;
        play.Battle.Character.Stats["health"].SetAmount(0);
        Hold(Key.Space, 3);
        play.Run(1.5);
        Hold(Key.Space, 0.1);
        Assert.True(button.Interactable);
        Hold(Key.F, 0.1);
        play.Run(4);
        Assert.False(play.Battle.Character.IsDead);

        void Hold(Key key, double seconds)
        {
            play.Press(key, seconds);
            play.Run(0.1);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void EscapeRightAfterDeathAsksToQuitUnlessAWindowWasOpen(bool wasOpen)
    {
        using var play = new PlayFixture();
        if (wasOpen)
            play.Game.ModelView.DialogsModel.Open("stats");
        play.Run(0.1);
        play.Battle.Character.Stats["health"].SetAmount(0);
        play.Run(0.1);
        play.Press(Key.Escape, 0.1);
        play.Run(0.1);
        Assert.Equal(!wasOpen, play.Game.ModalDialogsManager!.CloseAppDialog.IsShow);
    }

    [Fact]
    public void DeathScreenStaysRedAndNoWindowCoversIt()
    {
        using var play = new PlayFixture();
        var views = play.Game.ModelView;
        views.DialogsModel.Open("stats");
        views.ModalDialogModelView.Open("customization");
        play.Battle.Character.Stats["health"].SetAmount(0);
        play.Run(3);
        Assert.False(views.IsAnyDialogOpen);
        Assert.Equal(1, play.Battle.BattleUiController.DamageVignet.Group.Alpha);
    }

    [Theory]
    [InlineData("hare", "Killed by: Hare")]
    [InlineData("hare", "Killed by: Unna (Hare)", "Unna")]
    [InlineData("own pitch", "Killed by your own weapon")]
    [InlineData("frost", "Frozen to death")]
    [InlineData("bleeding", "Bled to death")]
    [InlineData("raw_meat", "Killed by bad food")]
    public void DeathScreenNamesWhatKilledThePlayer(string killer, string cause, string name = "")
    {
        using var play = new PlayFixture();
        var (battle, hero) = (play.Battle, play.Battle.Character);
        hero.Stats["health"].SetAmount(2);
        // The first bite must not be blamed for what follows.
        var hare = battle.Location.Characters.CreateAvatar("hare", hero.Position, play.Game.Player!)!;
        hare.Name = name;
        Hit(hare);
        if (killer == "hare")
            Hit(hare);
        else if (killer == "own pitch")
            Hit(hero);
        else if (killer == "frost")
        {
            hero.Stats["warm_modifier"].SetAmount(0);
            hero.Stats["cold"].SetAmount(100);
        }
        else if (killer == "bleeding")
            hero.Effects.Add(
                new TickEffect(hero, (TickEffectDescription)play.Game.References.Effects[killer]),
                hero.LastDamageAttribution
            );
        else
        {
            var food = play.Game.References.InventoryStacks[killer].CreateStack(1);
            hero.Inventories.Add(food);
            food.GetDescription()
                .UseBehaviour.Use(new ItemUse(play.Game.Player!, battle.Location, hero, hero.Inventories, food));
        }
        play.RunUntil(() => hero.IsDead);
        Assert.Equal(cause, battle.BattleUiController.Container.DeathScreenController.Container.ReasonLabel.Text);

        void Hit(CharacterModel attacker) =>
            hero.Harm(
                1,
                CharacterDamageHit.FromCharacter(attacker, hero, DamageDeliveryKind.Ability, null, default, null, 0)
            );
    }

    [Fact]
    public void DeathByThirstEndsInAHungryRevivalByABurningFire()
    {
        using var play = new PlayFixture();
        play.Run(2);
        // The place's events still run in the tick in which thirst kills.
        play.Battle.Character.Stats["thirst"].SetAmount(100);
        play.Battle.Character.Stats["health"].SetAmount(1);
        play.RunUntil(() => play.Battle.Character.IsDead);
        play.Battle.BattleUiController.Container.DeathScreenController.Container.ReviveButton.Click();
        play.RunUntil(() => play.Battle is { IsSystemsWorking: true, Character.IsDead: false });
        Assert.InRange(play.Battle.Character.Stats["hunger"].GetAmount(), 50, 79);
        play.RunUntil(() => play.Battle.Location.Campfires.All(static fire => fire.Check()));
    }

    [Fact]
    public void EachDeathLeavesItsOwnBagAndRevivesAtHome()
    {
        using var play = new PlayFixture();
        for (var death = 1; death <= 2; death++)
        {
            var (battle, dead) = (play.Battle, play.Battle.Character);
            dead.Inventories.Add(play.Game.References.InventoryStacks["stone"].CreateStack(1));
            var screen = battle.BattleUiController.Container.DeathScreenController.Container;
            dead.Stats["thirst"].SetAmount(100);
            dead.Stats["health"].SetAmount(0);
            Assert.Equal("Died of thirst", screen.ReasonLabel.Text);
            Assert.False(battle.BattleUiController.IsUiEnabled);

            var switches = 0;
            play.Game.GameSceneManager.OnSceneLoaded += () => switches++;
            screen.ReviveButton.Click();
            play.Run(0.1);
            screen.ReviveButton.Click();
            play.Run(4);
            Assert.Equal((1, death), (switches, play.World.Preferences.GetInt("death_count")));
            Assert.False(play.Battle.Character.IsDead);
            var bags = play.Battle.Location.PlayerBags.ToList();
            Assert.Equal(death, bags.Count);
            Assert.Same(dead, bags[^1]);
            Assert.All(bags, static bag => Assert.Equal(1, bag.Inventories.StackAmount("stone")));
            Assert.Contains(dead, play.Battle.Characters.Keys);
        }
    }

    [Fact]
    public void SecondDeathInARowCallsTheLandingToMind()
    {
        using var play = new PlayFixture();
        var player = play.Game.Player!;
        player.Quests["quest_10"].Activate();
        player.Quests["quest_10"].IncCounter(player, 1);
        foreach (var isSecond in (bool[])[false, true])
        {
            play.Battle.Character.HarmSelf(1000);
            play.Battle.BattleUiController.Container.DeathScreenController.Container.ReviveButton.Click();
            play.Run(6);
            var remarks = play.Battle.Object.GetComponentsInChildren<SpeechHudController>();
            Assert.Equal(isSecond, remarks.Any(static remark => remark.Label.Text.Contains("the Landing has work")));
        }

        // Coming home alive resets the count, but starting the game there does not.
        player.GlobalMapMovement.MarkInside();
        player.GlobalMapMovement.EnterCurrentLocation();
        Assert.Equal(2, player.Resources["recent_deaths"].GetAmount());
        player.GlobalMapMovement.LeaveCurrentLocation();
        player.GlobalMapMovement.EnterCurrentLocation();
        Assert.Equal(0, player.Resources["recent_deaths"].GetAmount());
    }

    [Theory]
    [InlineData("knife", true)]
    [InlineData("club", false)]
    public void GiftAfterDeathsIsASpearOnlyForTheUnarmed(string weapon, bool isGiven)
    {
        using var play = new PlayFixture();
        var hand = play.Battle.Character.TaggedEquip["weapon"];
        hand.Clear();
        hand.Add(RaidStages.CreateStack(play.Battle, weapon));
        Assert.Equal(isGiven, play.Game.References.Actions["gift_enemy"].Check(play.Game.Player!, Arguments.None));
    }

    [Fact]
    public void RestartOnTheDeathScreenAwardsWhatRevivingDoes()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "Trees_01_1"));
        var player = play.Game.Player!;
        player.SetServerId("global_server");
        play.World.Preferences.SetInt("death_count", 1);
        play.Battle.Character.HarmSelf(1000);
        // Loads the hollow without its deer.
        play.Game.LocationsManager.Init(player, EmptyRaw.Default);

        new StartSceneInitializationStep(play.Game).ExecuteAsync(default).Forget();
        play.Run(6);

        // The deer are due at once instead of eight minutes after the first visit.
        Assert.Equal(1, player.Resources["birch_hollow_resets"].GetAmount());
        Assert.Equal("spear", Assert.Single(player.ShopInbox.Items).Description.Id);
    }

    [Fact]
    public void RestartInAWildPlaceLeavesItForTheMap()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "Trees_01_1"));
        var player = play.Game.Player!;
        player.SetServerId("global_server");
        // The second restart is on the map.
        for (var restart = 0; restart < 2; restart++)
        {
            new StartSceneInitializationStep(play.Game).ExecuteAsync(default).Forget();
            play.Run(6);
            Assert.Equal(1, player.Resources["map_visits"].GetAmount());
        }
    }

    [Fact]
    public void DyingWithAnEmptyBagKeepsTheEarlierOne()
    {
        using var play = new PlayFixture();
        var bag = Die("your bag waits in this place, under the star on the minimap.");
        play.Battle.Character.Inventories.ClearCells();
        var empty = Die("your bag was empty, so nothing is lost.");
        Assert.Same(bag, Assert.Single(play.Battle.Location.PlayerBags));
        play.Battle.Character.Inventories.ClearCells();
        Die("your bag was empty, so nothing is lost.");
        Assert.DoesNotContain(empty, play.Battle.Location.Characters);

        CharacterModel Die(string consequence)
        {
            var dead = play.Battle.Character;
            dead.Stats["health"].SetAmount(0);
            var screen = play.Battle.BattleUiController.Container.DeathScreenController.Container;
            Assert.EndsWith(consequence, screen.StatusSubtitle.Text);
            screen.ReviveButton.Click();
            play.Run(4);
            return dead;
        }
    }

    [Fact]
    public void LeavingReleasesTheScene()
    {
        using var play = new PlayFixture();
        var scene = Reenter(play);
        GC.Collect();
        Assert.False(scene.IsAlive, "Something that outlives the scene still references it");

        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference Reenter(PlayFixture play)
        {
            var scene = new WeakReference(play.Battle);
            play.World.Input.Press(Key.W);
            play.Run(0.5);
            play.Battle.Location.Leave();
            play.Run(4);
            Assert.True(play.Battle.IsSystemsWorking);
            return scene;
        }
    }

    [Fact]
    public void LeavingDuringALevelUpTitleIsNoError()
    {
        using var play = new PlayFixture();
        var player = play.Game.Player!;
        player.Resource<ExperienceResource>("experience").LevelUp(player, 1, Arguments.None);
        play.Run(0.1);
        play.Battle.Location.Leave();
        play.Run(4);
    }

    [Fact]
    public void CharacterWithoutTemplateIsReportedAndLeftOut()
    {
        using var play = new PlayFixture(static game =>
            game.References.AvatarsView["hare"] = new AvatarViewDescription(
                "hare",
                JsonReader.ReadNode("""{"prefab": {"man": "missing"}}""")
            )
        );
        play.Errors.Clear();
        var hare = play.Battle.Location.SpawnNpcModel("hare", Vector3.Zero, 0, play.Game.Player!)!;
        Assert.Contains("error_id_57_reason_null_prefab_missing", Assert.Single(play.Errors));
        Assert.DoesNotContain(hare, play.Battle.Characters.Keys);
        Assert.True(play.Battle.IsSystemsWorking);
        play.Errors.Clear();
    }

    [Fact]
    public void ProgressBarFillsByGameClockAndZeroDurationEndsAtOnce()
    {
        using var play = new PlayFixture();
        var (slow, instant) = (Show(2), Show(0));
        play.Run(1);
        Assert.Equal(0.5f, slow.ProgressBarImage.FillAmount, 0.02f);
        Assert.Equal((true, false), (slow.IsPlaing, instant.IsPlaing));

        LootChestProgressBarController Show(double duration)
        {
            var bar = play.Game.CacheManager.Take<LootChestProgressBarController>(
                CacheType.Object,
                LootChestProgressBarController.PoolKey
            );
            bar.Init(play.Game.TsNow, play.Battle.LocationCamera);
            bar.Show(play.Battle.PlayerView.Transform, duration, 1, Vector3.Zero);
            return bar;
        }
    }
}
