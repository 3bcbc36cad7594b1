using Emberhold.Client.Ui.Hud.Bars;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Hud;

public sealed class BarTests : HudFixture
{
    [Fact]
    public void LossDropsFrontLayerAndGainRaisesBackLayerFirst()
    {
        var bar = Panel.HealthController.Container.BarAnimation;
        Hero.Stats["health"].SetAmount(30);
        Run();
        Assert.Equal((0.3f, "30"), (bar.Bar.FillAmount, Panel.HealthController.Container.HealthAmountLabel.Text));
        Assert.Equal(1 - 2f / 60, bar.BarBack.FillAmount, 0.001f);

        Hero.Stats["health"].SetAmount(80);
        Run();
        Assert.Equal(0.8f, bar.BarBack.FillAmount);
        Assert.Equal(0.3f + 1.5f / 60, bar.Bar.FillAmount, 0.001f);
        Run(2);
        Assert.Equal(0.8f, bar.Bar.FillAmount);

        Hero.Stats.Get<LimitedResource>("health").BoostAmount = 60;
        Run(2);
        Assert.Equal((0.5f, 0.5f), (bar.Bar.FillAmount, bar.BarBack.FillAmount));
    }

    [Fact]
    public void EnemyBarPrefersAttackedCharacterAndHidesAtDeath()
    {
        var bar = Panel.EnemyHealthController;
        var (near, far) = (Spawn("wolf", 1.5f), Spawn("bear"));
        Run(0.2);
        Assert.Same(near, bar.Character);

        Battle.PlayerView.SetTarget(Battle.Characters[far]);
        Assert.Equal("Bear", bar.Container.CharacterNameLabel!.Text);
        World.Texts.Language = "German";
        Assert.Equal("Bär", bar.Container.CharacterNameLabel.Text);
        near.Name = "ui_avatar_bear";
        Battle.PlayerView.SetTarget(Battle.Characters[near]);
        Assert.Equal(
            (near.Name, near.Name),
            (bar.Container.CharacterNameLabel.Text, Battle.Characters[near].DisplayName)
        );
        Battle.PlayerView.Target.Item = null;
        Assert.Same(near, bar.Character);

        near.Stats["health"].SetAmount(0);
        Run(0.2);
        Assert.False(bar.Container.RootGo.Active);
    }

    [Fact]
    public void OwnBarFollowsRenameLiterally()
    {
        Player.SetPlayerName("ui_avatar_wolf");
        Assert.Equal("ui_avatar_wolf", Panel.HealthController.Container.CharacterNameLabel!.Text);
    }

    [Fact]
    public void EffectRowShowsRemainingTimeAndSleepsWhenEmpty()
    {
        var row = Panel.HealthController.Container.EffectStatusRow!;
        var bleeding = Game.References.Effects["bleeding"];
        var effect = FactoryManager.Factory.Build<IEffect>(bleeding.Type, Hero, bleeding);
        Assert.False(row.Enabled);
        Hero.Effects.Add(effect, default);
        Run();
        Assert.Equal(0.8f, row.Slots[0].Root.Transform.LocalScale.X, 0.001f);

        var total = ((IEffectProgress)effect).TotalSeconds;
        Run(total / 2);
        Assert.Equal(0.5f, row.Slots[0].Arc.FillAmount, 0.05f);
        Assert.Single(row.Slots, static slot => slot.Root.Active);
        Run(total);
        Assert.Equal((false, false), (row.Slots[0].Root.Active, row.Enabled));
    }

    [Theory]
    [InlineData(9, 1)]
    [InlineData(1.5, 1)]
    [InlineData(1.5 - 1 / 6.0, 1.12f)]
    public void EffectPulsesOnlyNearItsEnd(double remaining, float scale) =>
        Assert.Equal(scale, new EffectStatusRowSettings([]).PulseScale(remaining), 0.001f);

    [Fact]
    public void ExperienceShowsGainProgressAndLevelUp()
    {
        var view = Panel.ExperienceController.Container;
        var experience = Player.Resources.Get<ExperienceResource>("experience");
        var (first, second) = (experience.Levels[0].ExperienceAmount, experience.Levels[1].ExperienceAmount);
        experience.SetAmount(0.1);
        experience.SetAmount(12.6);
        Assert.Equal("+12.5xp", view.ExpLabel.Text);

        experience.SetAmount((first + second) / 2.0);
        experience.LevelUp(Player, 1, Arguments.None);
        Run();
        Assert.Equal(("2", 0.5f), (view.LevelLabel.Text, view.BarAnimation.Bar.FillAmount));
        Assert.Equal(["You are a little wiser"], FollowNotices());
        Assert.Equal("Level 2", Battle.Object.GetComponentInChildren<UiNotifyHudController>()?.Label.Text);
        Assert.True(view.LevelUpSfx.IsPlaying);

        experience.LevelUp(Player, experience.Levels.Count - 1, Arguments.None);
        Assert.Equal(1, view.BarAnimation.Bar.FillAmount);
    }

    [Fact]
    public void LevelTitleDoesNotStayOverScreensThatCoverTheHud()
    {
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 1, Arguments.None);
        Run();
        var title = Battle.Object.GetComponentInChildren<UiNotifyHudController>()!;
        Assert.True(title.Root.Active);
        Panel.ExperienceController.Object.Active = false;
        Run();
        Assert.False(title.Root.Active);
    }

    [Fact]
    public void LevelReachedBehindAScreenIsCelebratedAfterwards()
    {
        Panel.ExperienceController.Object.Active = false;
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 1, Arguments.None);
        Run();
        Assert.Null(Battle.Object.GetComponentInChildren<UiNotifyHudController>());
        Panel.ExperienceController.Object.Active = true;
        Run(0.1);
        Assert.Equal("Level 2", Battle.Object.GetComponentInChildren<UiNotifyHudController>()?.Label.Text);
    }

    [Theory]
    [InlineData(0.3, true)]
    [InlineData(0.7, false)]
    public void LevelTitleMakesWayForAWindowAndReturnsIfItWasBarelySeen(double seconds, bool returns)
    {
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 1, Arguments.None);
        Run(seconds);
        var message = Battle.BattleUiController.Container.OverlayDialogsController.ShowMessageNotifyDialog!;
        message.Setup("ferry_mended", pauseGame: false);
        message.Show();
        Run();
        Assert.False(HasTitle());
        message.Hide();
        Run(0.5);
        Assert.Equal(returns, HasTitle());

        bool HasTitle() => Battle.Object.GetComponentInChildren<UiNotifyHudController>() is { Root.Active: true };
    }

    [Theory]
    [InlineData(1.0005, null)]
    [InlineData(1.125, "+12%")]
    [InlineData(1.375, "+38%")]
    public void BoostIndicatorShowsRoundedPercentage(double multiplier, string? expected)
    {
        var levels = JsonReader.ReadNode(
            """{"type": "experience", "levels": [{"experience": 9}, {"experience": 99}]}"""
        );
        levels["modifier"] = multiplier;
        Player.Resources["experience"] = new ExperienceResource(
            "experience",
            new("experience", levels),
            new DataNode()
        );
        var controller = Panel.ExperienceController;
        controller.Dispose();
        controller.Init(Battle);
        Assert.Equal(
            expected,
            controller.Container.ExpBoostGo.Active ? controller.Container.BoostAmountLabel.Text : null
        );
    }

    [Fact]
    public void DurabilityPanelShowsOnlyWhileWornPartIsBelowAQuarter()
    {
        var panel = Panel.DurabilityController;
        var shirt = (IDurabilityInventoryStack)Hero.TaggedEquip["chest"].Stack!;
        shirt.AddDurability((int)Math.Ceiling(shirt.GetMaximumDurability() / 4.0) - shirt.Durability);
        Assert.False(panel.CheckAvailable());
        shirt.AddDurability(-1);
        Assert.True(panel.CheckAvailable());
        Assert.Equal(panel.Container.BrokenColor, panel.Container.Parts["chest"].Color);
        Assert.Same(panel.Container.SteelarmWeapon, panel.Container.Parts["weapon"].Sprite);
        Equip("chest", null);
        Assert.False(panel.CheckAvailable());
    }

    [Fact]
    public void VignetteFadesAfterFlashButStaysWhenShownInstantly()
    {
        var vignette = Hud.DamageVignet;
        vignette.Show();
        Run(3);
        Assert.Equal(0.5f, vignette.Group.Alpha, 0.02f);
        Run(3.1);
        Assert.Equal(0, vignette.Group.Alpha);
        vignette.Show();
        vignette.ShowInstant();
        Run(3);
        Assert.Equal(1, vignette.Group.Alpha);
    }

    [Fact]
    public void BannerWarnsOfHitsAndSteadyLossBehindWindows()
    {
        var warning = Hud.Container.DamageWarning;
        var wolf = Spawn("wolf", 60);
        var bite = CharacterDamageHit.FromCharacter(wolf, Hero, DamageDeliveryKind.Ability, "bite", default, null, 0);
        Hero.Harm(10, bite);
        Assert.False(warning.Root.Active);

        Game.ModelView.DialogsModel.Open("stats");
        Run();
        for (var i = 0; i < 10; i++)
        {
            Assert.False(warning.Root.Active);
            Hero.Harm(
                1,
                CharacterDamageHit.Unowned(DamageDeliveryKind.Ability, null, default) with
                {
                    Ailment = "bleeding",
                }
            );
        }
        Assert.Equal((true, "You’re losing health! 80 left"), (warning.Root.Active, warning.Label.Text));

        Hero.Harm(2, bite);
        Assert.Equal("You’re under attack! Health: 78", warning.Label.Text);
        Tap(Key.Escape);
        Assert.False(warning.Root.Active);

        Hud.Container.OverlayDialogsController.CampfireDialog!.Show();
        Hero.Harm(2, bite);
        Assert.True(warning.Root.Active);
        Run(4.1);
        Assert.False(warning.Root.Active);
        Hero.Harm(100, bite);
        Assert.False(warning.Root.Active);
    }

    [Fact]
    public void BannerIgnoresThePlayersOwnBlast()
    {
        Hud.Container.OverlayDialogsController.CampfireDialog!.Show();
        Hero.Harm(
            42,
            CharacterDamageHit.FromCharacter(Hero, Hero, DamageDeliveryKind.Ability, "blast", default, null, 0)
        );
        Run();
        Assert.False(Hud.Container.DamageWarning.Root.Active);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void BannerIgnoresTheBlastOfAKegOnlyIfThePlayerLitIt(bool isLitByPlayer)
    {
        var keg = Spawn("powder_keg", 2);
        var striker = isLitByPlayer ? Hero : Spawn("raider", 60);
        Hud.Container.OverlayDialogsController.CampfireDialog!.Show();
        Run();
        keg.Harm(
            10,
            CharacterDamageHit.FromCharacter(striker, Hero, DamageDeliveryKind.Ability, "blow", default, null, 0)
        );
        Run(3);
        Assert.InRange(Hero.Stats["health"].GetAmount(), 1, 99);
        Assert.Equal(!isLitByPlayer, Hud.Container.DamageWarning.Root.Active);
    }

    [Theory]
    [InlineData("wolf", false)]
    [InlineData("boar", true)]
    public void BannerStaysWhileAnEnemyFightsBehindAWindow(string avatar, bool isStampede)
    {
        var warning = Hud.Container.DamageWarning;
        var enemy = Spawn(avatar, 8);
        Hud.Container.OverlayDialogsController.CampfireDialog!.Show();
        Run();
        Assert.False(warning.Root.Active);

        Battle.Location.SetTrigger("stampede", isStampede);
        if (isStampede)
            enemy.SetBehaviour(Player.References.Behaviours["stampede_boar"]);
        else
            enemy.States.Activate(StateIds.Fighting);
        Run();
        Assert.Equal((true, "You’re under attack! Health: 100"), (warning.Root.Active, warning.Label.Text));
        Run(8);
        Assert.True(warning.Root.Active);

        Battle.Location.Characters.RemoveItem(enemy);
        Hero.States.Deactivate("bleeding");
        Run(4.1);
        Assert.False(warning.Root.Active);
    }
}
