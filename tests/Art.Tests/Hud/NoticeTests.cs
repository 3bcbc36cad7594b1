using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Play;
using Emberhold.Client.Scene.Reasons;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Hud;

public sealed class NoticeTests : HudFixture
{
    SpeechHudController Bubble => Battle.Object.GetComponentsInChildren<SpeechHudController>().Single();

    NotifyHudController ScreenNotice => Battle.Object.GetComponentsInChildren<NotifyHudController>().Single();

    [Theory]
    [InlineData("rope", 1, "+ 1 Rope")]
    [InlineData("rope", 3, "+ 3 Ropes")]
    [InlineData("wood", 3, "+ 3 Wood")]
    public void RewardThatGoesIntoTheBagIsAnnounced(string item, int amount, string notice)
    {
        Hero.Inventories.ClearCells();
        Player.ShopInbox.Deliver(item, amount);
        Run(0.1);
        Assert.Contains(notice, FollowNotices());
    }

    [Fact]
    public void RewardsWithoutRoomInTheBagAreSaidOnceToBeInTheInbox()
    {
        Hero.Inventories.ClearCells();
        while (Hero.Inventories.FreeCellsCount() > 0)
            Hero.Inventories.Give("spear", 1);
        Player.ShopInbox.Deliver("rope", 3);
        Player.ShopInbox.Deliver("wood", 3);
        Run(0.5);
        Assert.Empty(FollowNotices());
        Assert.Equal(["Your bag is full. The rest is in your inbox (Z)"], Shown<NotifyHudController>());
        Run(4);
        Assert.Empty(Shown<NotifyHudController>());

        // However long it has to wait.
        foreach (var news in (string[])["a", "b", "c"])
            Hud.Notify(news, NotifyHudType.Good, isLimited: false);
        Player.ShopInbox.Deliver("rope", 3);
        Assert.EndsWith("inbox (Z)", Record(Shown<NotifyHudController>, seconds: 9), StringComparison.Ordinal);
    }

    [Fact]
    public void FollowNoticesUseTwoSlotsAndQueueTheRest()
    {
        foreach (var text in (string[])["a", "b", "c"])
            Hud.FollowNotify(text, NotifyHudType.Neutral, isLimited: false);
        Run(0.1);
        Assert.Equal(["a"], FollowNotices());
        Run(1.6);
        Assert.Equal(["a", "b"], FollowNotices());
        Run(0.5);
        Assert.Equal(["c", "b"], FollowNotices());
        Run(2);
        Assert.Empty(FollowNotices());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void FollowNoticesMoveToTheScreenWhileTheHudIsOffOrUnderAWindow(bool isUnderWindow)
    {
        if (isUnderWindow)
            Hud.Container.OverlayDialogsController.ShowMessageNotifyDialog!.ShowWhenFree("ending", false);
        else
            Hud.EnableUi(false);
        Run(1);
        Hud.FollowNotify("a", NotifyHudType.Bad, isLimited: false);
        Run(0.5);
        Assert.Equal(["a"], Shown<NotifyHudController>());
        Assert.Empty(FollowNotices());
    }

    [Fact]
    public void NewsWaitsUntilAWarningHasBeenRead()
    {
        var warning = World.Texts.Translate("notify_hunters_return");
        foreach (var text in (string[])["+ 1 Wood", "+ 2 Wood", "+ 3 Wood"])
            Hud.FollowNotify(text, NotifyHudType.Neutral, isLimited: false);
        Hud.Notify("Task done", NotifyHudType.Good, isLimited: false);
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 1, Arguments.None);
        Player.ShowNotificationMessage(NotifyHudType.Bad, "notify_hunters_return");
        Run(0.1);
        Assert.Equal([warning], FollowNotices());
        Run(3.4);
        Assert.Contains(warning, FollowNotices());
        Assert.Empty(Shown<NotifyHudController>());
        Assert.Empty(Shown<UiNotifyHudController>());
        Run(1);
        Assert.DoesNotContain(warning, FollowNotices());
        Assert.Equal(["Task done"], Shown<NotifyHudController>());
        Assert.Equal(["Level 2"], Shown<UiNotifyHudController>());
    }

    [Fact]
    public void NewLevelMakesWayForAWarningAndComesAgain()
    {
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 1, Arguments.None);
        Run(0.1);
        Assert.Equal(["Level 2"], Shown<UiNotifyHudController>());
        Player.ShowNotificationMessage(NotifyHudType.Bad, "notify_hunters_return");
        Run(0.1);
        Assert.Empty(Shown<UiNotifyHudController>());
        Run(3);
        Assert.Empty(Shown<UiNotifyHudController>());
        Run(1.5);
        Assert.Equal(["Level 2"], Shown<UiNotifyHudController>());
    }

    [Fact]
    public void NewLevelThatAWarningInterruptsInAFightComesAgainAfterIt()
    {
        var boar = FightStages.Spawn(Battle, "boar", Hero.Position + 3 * Vector3.UnitX);
        boar.SetBehaviour(Game.References.Behaviours["keeper"]);
        Run(0.5);
        Assert.Equal(boar, Hero.EnemyTarget.Item);
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 1, Arguments.None);
        Run(0.1);
        Assert.Equal(["Level 2"], Shown<UiNotifyHudController>());
        Player.ShowNotificationMessage(NotifyHudType.Bad, "notify_blow_is_blocked");
        for (var i = 0; i < 80; i++)
        {
            Run(0.1);
            Assert.Empty(Shown<UiNotifyHudController>());
        }
        Battle.Location.Characters.RemoveItem(boar);
        Run(0.1);
        Assert.Equal(["Level 2"], Shown<UiNotifyHudController>());
    }

    [Fact]
    public void WarningThatStillWaitsIsNotQueuedAgain()
    {
        Hud.FollowNotify(
            "The cold creeps into your clothes. Warm up at a fire soon.",
            NotifyHudType.Bad,
            isLimited: false
        );
        Hud.FollowNotify("Hunters have found your trail and come back with dogs.", NotifyHudType.Bad, isLimited: false);
        Run(1);
        for (var i = 0; i < 2; i++)
            Hud.FollowNotify("Too far away", NotifyHudType.Bad, isLimited: false);
        Play.RunUntil(() => FollowNotices().Contains("Too far away"), 6);
        Run(0.8);
        Assert.Equal(["Too far away"], FollowNotices());
    }

    [Fact]
    public void NewsThatComesAgainDuringAWarningIsShownAgain()
    {
        Hud.Notify("Task done", NotifyHudType.Good, isLimited: false);
        Run(1);
        Hud.FollowNotify("A horn! Hunters come up the trail to your home.", NotifyHudType.Bad, isLimited: false);
        Run(2.5);
        Hud.Notify("Task done", NotifyHudType.Good, isLimited: false);
        Assert.Equal("Task done", Record(Shown<NotifyHudController>, seconds: 4));
    }

    [Fact]
    public void NewsWaitsUntilAStoryHasBeenRead()
    {
        var story = Hud.Container.OverlayDialogsController.ShowMessageNotifyDialog!;
        story.ShowWhenFree("ferry_mended", false);
        Hud.Notify("Task done", NotifyHudType.Good, isLimited: false);
        Assert.Equal("", Record(Shown<NotifyHudController>, seconds: 6));
        story.Hide();
        Assert.Equal("Task done", Record(Shown<NotifyHudController>, seconds: 2));
    }

    [Fact]
    public void WarningMovesAboveAWindowThatOpensOverIt()
    {
        Hud.Notify("Task done", NotifyHudType.Good, isLimited: false);
        Hud.Notify("Received: Rope", NotifyHudType.Good, isLimited: false);
        Run(0.5);
        Hud.FollowNotify("A horn!", NotifyHudType.Bad, isLimited: false);
        Run(0.5);
        Battle.OpenDialog("stats");
        Assert.Equal("Task done A horn! Received: Rope", Record(Shown<NotifyHudController>, seconds: 8));
    }

    [Fact]
    public void DuskAnnouncesTheColdNightOnceAnEvening()
    {
        const double secondsPerEvening = 180;
        var dusk = World.Texts.Translate("notify_dusk");
        Game.DayNightTimeManager.SetDeviceTime(false, 19);
        Play.RunUntil(() => FollowNotices().Contains(dusk), 5);
        Play.RunUntil(() => !FollowNotices().Contains(dusk), 5);
        Game.Context.TsNow!.Update(secondsPerEvening);
        Assert.DoesNotContain(dusk, Record(FollowNotices, seconds: 5));
    }

    [Fact]
    public void LimitedNoticesAreDroppedForTwoSeconds()
    {
        var seen = new SortedSet<string>();
        foreach (var text in (string[])["first", "second", "third"])
        {
            Hud.FollowNotify(text, NotifyHudType.Bad, isLimited: true);
            Run(1.05);
            seen.UnionWith(FollowNotices());
        }
        Assert.Equal(["first", "third"], seen);
    }

    [Fact]
    public void RefusalIsNotRepeatedWhileItCanStillBeRead()
    {
        Hud.FollowNotify("Too far away", NotifyHudType.Bad, isLimited: true);
        Run(1.8);
        Hud.FollowNotify("Too far away", NotifyHudType.Bad, isLimited: false);
        Run(0.05);
        Assert.Equal(["Too far away"], FollowNotices());
        Run(0.5);
        Hud.FollowNotify("Too far away", NotifyHudType.Bad, isLimited: true);
        Run(0.05);
        Assert.Equal(["Too far away"], FollowNotices());
    }

    [Fact]
    public void NewsOfAnAttackIsShownInTheMiddleOfRefusals()
    {
        var news = World.Texts.Translate("notify_wave_2");
        Hud.FollowNotify("Out of reach", NotifyHudType.Bad, isLimited: true);
        Player.ShowNotificationMessage(NotifyHudType.Bad, "notify_wave_2");
        Play.RunUntil(() => FollowNotices().Contains(news), 3);
    }

    [Fact]
    public void ScreenNoticesSkipImmediateRepeats()
    {
        foreach (var text in (string[])["a", "a", "b", "a"])
            Hud.Notify(text, NotifyHudType.Good, isLimited: false);
        Assert.Equal("a b a", Record(Shown<NotifyHudController>, seconds: 12));
    }

    [Fact]
    public void EqualRewardsOfTwoTasksAreBothAnnounced()
    {
        foreach (var id in (string[])["quest_tutorial_step_03", "quest_tutorial_step_04"])
        {
            Player.Quests[id].Activate();
            Player.Quests[id].IncCounter(Player, 99);
        }
        Run(0.5);
        var notice = Assert.Single(Shown<NotifyHudController>());
        Run(NotifyHudController.ShortestStay + 1);
        Assert.Equal([notice], Shown<NotifyHudController>());
    }

    /// <summary>At the top of the screen and over the player.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void GainsAreNotAnnouncedLongAfterwards(bool isUnderWindow)
    {
        if (isUnderWindow)
            Battle.OpenDialog("stats");
        Run(1);
        for (var i = 1; i <= 20; i++)
            Hud.FollowNotify($"+ {i} Yarrow", NotifyHudType.Neutral, isLimited: false);
        Hud.FollowNotify("Task done", NotifyHudType.Good, isLimited: false);
        Hud.FollowNotify("Level up", NotifyHudType.Good, isLimited: false);
        Func<string[]> read = isUnderWindow ? Shown<NotifyHudController> : FollowNotices;
        var seen = Record(read, seconds: 13);
        Assert.StartsWith("+ 1 Yarrow", seen, StringComparison.Ordinal);
        Assert.EndsWith("Task done Level up", seen, StringComparison.Ordinal);
    }

    [Fact]
    public void ClothesThatWearOutAreNamed()
    {
        var shirt = (IDurabilityInventoryStack)Hero.TaggedEquip["chest"].Stack!;
        WeaponStrike.Wear(Hero, shirt, shirt.Durability);
        Run(0.1);
        var name = World.Texts.Translate(Game.References.InventoryStackViews[shirt.Id].Name);
        Assert.Equal([$"Worn out: {name}"], FollowNotices());
    }

    [Fact]
    public void TaskWhoseRewardIsAMessageHasNoNoticeAboveIt()
    {
        var quest = Player.Quests["quest_19_hearth"];
        quest.Activate();
        quest.IncCounter(Player, 1);
        Assert.Equal("", Record(Shown<NotifyHudController>, seconds: 1));
        Assert.True(Hud.Container.OverlayDialogsController.ShowMessageNotifyDialog!.IsShow);
    }

    [Fact]
    public void CrateWonByATaskIsSaidToBeInTheInbox()
    {
        var quest = Player.Quests["quest_10"];
        quest.Activate();
        quest.IncCounter(Player, 1);
        Run(0.5);
        Assert.Equal(
            ["Task done. You get: Experience ×20, Flotsam Crate ×1 (in the inbox)"],
            Shown<NotifyHudController>()
        );
    }

    [Fact]
    public void ContractThatRunsOutIsAnnouncedOnce()
    {
        var contract = Player.ContractBoardModels["ferry_landing"].InstantiateContract()!;
        contract.Activate(Player);
        Game.Context.TsNow!.Update(contract.GetTimeLeft() + 1);
        Run(0.5);
        Assert.StartsWith("A contract has run out: ", Assert.Single(Shown<NotifyHudController>()));
        // The task list of the next place leaves it out.
        Assert.True(contract.IsPendingCancellation);
    }

    [Fact]
    public void PausedContractKeepsItsTime()
    {
        var contract = Player.ContractBoardModels["ferry_landing"].InstantiateContract()!;
        contract.Activate(Player);
        Run(0.5);
        var pause = Game.PauseService.Acquire();
        Game.Context.TsNow!.Update(1900, Game.Engine.InPause);
        Run(0.5);
        Game.PauseService.Release(pause);
        Run(0.5);
        Assert.InRange(contract.GetTimeLeft(), 1790, 1800);
        Game.Context.TsNow!.Update(150);
        Run(0.5);
        Assert.Equal((true, false), (contract.GetTimeLeft() > 1600, contract.IsPendingCancellation));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ScreenNoticeLeavesAnOpenScreenReadableFromItsFirstFrame(bool isScreenFirst)
    {
        if (isScreenFirst)
            Battle.OpenDialog("stats");
        Run(0.3);
        Hud.Notify("Received: Research points ×2. New recipes to learn: 4", NotifyHudType.Good, isLimited: false);
        Play.RunUntil(() => Shown<NotifyHudController>() is not []);
        if (!isScreenFirst)
        {
            Battle.OpenDialog("stats");
            Run(0.3);
        }
        var notice = ScreenNotice.Root;
        var frame = ((FramedDialog)Battle.DialogsController.CurrentDialog!).Frame;
        var labels = frame
            .Root.GetComponentsInChildren<CustomText>()
            .Where(static label => label.Object.ActiveInHierarchy && label.Text != "");
        Assert.True(notice.ActiveInHierarchy);
        Assert.All(labels, label => Assert.False(AreaOf(label.Object).Intersects(AreaOf(notice)), label.Text));
    }

    /// <summary>Only the painted parts count, because the line box of the title ends in an empty descender.</summary>
    [Fact]
    public void NoticeOfTheGainsDoesNotCoverTheLevelTitle()
    {
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 1, Arguments.None);
        Run(0.3);
        var notice = ScreenNotice.Root;
        var title = Battle.Object.GetComponentsInChildren<UiNotifyHudController>().Single().Root;
        Assert.True(title.ActiveInHierarchy && notice.ActiveInHierarchy);
        Assert.All(
            title.GetComponentsInChildren<Image>(),
            image => Assert.False(AreaOf(image.Object).Intersects(AreaOf(notice)), image.Object.Name)
        );
    }

    /// <param name="x">Place of the speaker, in widths of the screen from its middle.</param>
    [Theory]
    [InlineData(0.49f, 0)]
    [InlineData(-0.49f, 0)]
    [InlineData(0, 0.49f)]
    [InlineData(-0.4f, 0.33f)]
    [InlineData(-0.3f, 0.1f)]
    [InlineData(0.42f, 0.35f)]
    [InlineData(-0.05f, -0.45f)]
    [InlineData(0.05f, -0.49f)]
    [InlineData(0.4f, -0.49f)]
    public void BubbleOfAVisibleSpeakerIsNotHidden(float x, float y)
    {
        Player.Quests["long_table"].Activate();
        Run(2);
        Hud.Notify("Received: Research points ×2. New recipes to learn: 4", NotifyHudType.Good, isLimited: false);
        Say(PlaceSpeaker(x, y), "That cart is ours, and whoever touches it will be sorry!");
        Run(0.4);
        AssertReadable($"Speaker at {x}, {y}");
        Assert.False(AreaOf(Bubble.Root).Intersects(AreaOf(ScreenNotice.Root)));
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1920, 1080)]
    [InlineData(1024, 768)]
    public void BubbleOfASpeakerOutsideTheScreenIsWholeOrHidden(int width, int height)
    {
        World.Screen.Resize(new Vector2(width, height));
        Player.Quests["long_table"].Activate();
        Run(2);
        var speaker = PlaceSpeaker(0, 0);
        Hud.Speech(speaker, NotifyHudType.Bad, default, "Take what you like. It’s only us here.", 99, 2, false);
        foreach (var side in (Vector2[])[new(-1, 0.7f), new(-1, 0), new(1, 0.7f), new(1, -0.9f), new(0, 1), new(0, -1)])
        {
            var shown = "";
            foreach (var distance in (float[])[0.02f, 0.1f, 0.15f, 0.2f, 0.3f, 0.02f])
            {
                var place = side * (0.5f + distance);
                speaker.Position = PlaceSpeaker(place.X, place.Y).Position;
                Run(0.4);
                var isShown = Shown<SpeechHudController>().Length > 0;
                shown += isShown ? '1' : '0';
                if (isShown)
                    AssertReadable($"Speaker at {place}");
            }
            Assert.Matches("^11*0+1$", shown);
        }
    }

    [Fact]
    public void BubbleCoversNeitherTheLevelTitleNorNoticesInAnyFrame()
    {
        Player.Resources.Get<ExperienceResource>("experience").LevelUp(Player, 1, Arguments.None);
        Run(0.1);
        Say(PlaceSpeaker(0, 0.3f), "Take what you like from the chest. You have earned it.");
        for (var frame = 0; frame < 60; frame++)
        {
            Run();
            var bubble = AreaOf(Bubble.Root);
            var notices = Battle
                .Object.GetComponentsInChildren<PooledTextController>()
                .Where(static notice => notice is NotifyHudController or UiNotifyHudController && notice.Root.Active)
                .ToList();
            Assert.NotEmpty(notices);
            Assert.All(
                notices,
                notice => Assert.False(AreaOf(notice.Root).Intersects(bubble), $"Frame {frame}: {notice.Label.Text}")
            );
        }
    }

    [Fact]
    public void BubbleMakesWayForStatusIconsOnlyWhileThereAreSome()
    {
        var bleeding = Game.References.Effects["bleeding"];
        Run(2);
        Say(PlaceSpeaker(-0.45f, 0.33f), "That cart is ours!");
        Run(0.3);
        var bubble = Bubble.Root;
        var before = AreaOf(bubble);

        Hero.Effects.Add(FactoryManager.Factory.Build<IEffect>(bleeding.Type, Hero, bleeding), default);
        Run(0.3);

        var icons = AreaOf(Panel.HealthController.Container.EffectStatusRow!.Root);
        Assert.Equal((true, false), (icons.Intersects(before), icons.Intersects(AreaOf(bubble))));
    }

    /// <summary>Phrases are named by priority (Low, Normal, Great) and arrive in the order given.</summary>
    [Theory]
    [InlineData("L1 N1", "N1")]
    [InlineData("N1 N2", "N1 N2")]
    [InlineData("G1 L1 N1 G2", "G1 N1 G2 L1")]
    [InlineData("N1 L1 N2 G1", "N2 G1 L1")]
    public void SpeechIsOrderedByPriority(string phrases, string expected)
    {
        foreach (var phrase in phrases.Split(' '))
            Say(Battle.PlayerView.Transform, phrase, (NotifyHudPriority)"LNG".IndexOf(phrase[0]));
        Assert.Equal(expected, Record(Shown<SpeechHudController>, seconds: 6));
    }

    [Fact]
    public void BubblesOfNeighboursDifferAndCoverNeitherEachOtherNorTheNotices()
    {
        var player = Battle.PlayerView.Transform;
        Say(player, "That cart is ours!");
        foreach (var (i, phrase) in ((string[])["Get him!", "Get the miller!", "Get him!", "Get the cart!"]).Index())
        {
            var speaker = World.Scene.Create("speaker").Transform;
            speaker.Position = player.Position + new Vector3(0.3f * i, 0, 0);
            Say(speaker, phrase);
        }
        Hud.FollowNotify("Reavers! First wave", NotifyHudType.Bad, isLimited: false);
        Run(0.4);

        var areas = Battle
            .Object.GetComponentsInChildren<SpeechHudController>()
            .Where(static bubble => bubble.IsShow)
            .Select(static bubble => bubble.Root)
            .Append(Hud.FollowNotices.NotifyItem1.Object)
            .Select(AreaOf)
            .ToList();

        Assert.Equal(5, areas.Count);
        Assert.All(areas, area => Assert.Single(areas, area.Intersects));
    }

    [Fact]
    public void BubbleLeavesTheSpeakerBehindItVisible()
    {
        var (front, back) = (World.Scene.Create("front").Transform, World.Scene.Create("back").Transform);
        front.Position = Battle.PlayerView.Transform.Position + new Vector3(3, 0, -3);
        back.Position = front.Position + Angles.Direction(CameraSystemController.Yaw) * 2;
        Say(front, "That cart is ours!");
        Say(back, "Get the miller!");
        Run(0.4);
        var chest = World.Interface.FromScene(Hud.MainCamera, back.Position + new Vector3(0, 1.2f, 0));
        var bubbles = Battle.Object.GetComponentsInChildren<SpeechHudController>();
        Assert.Equal(2, bubbles.Count);
        Assert.All(
            bubbles.Select(static bubble => AreaOf(bubble.Root)),
            area =>
                Assert.False(
                    area.Min.X < chest.X && chest.X < area.Max.X && area.Min.Y < chest.Y && chest.Y < area.Max.Y
                )
        );
    }

    /// <param name="distance">From the speaker to the listener behind it, in metres.</param>
    [Theory]
    [InlineData(1.4f)]
    [InlineData(2.2f)]
    [InlineData(3)]
    public void BubbleLeavesASilentVillagerBehindTheSpeakerVisible(float distance)
    {
        var (front, away) = (Hero.Position + new Vector3(3, 0, -3), Angles.Direction(CameraSystemController.Yaw));
        var speaker = Battle.Characters[FightStages.Spawn(Battle, "pedlar", front)];
        var listener = Battle.Characters[FightStages.Spawn(Battle, "tinker", front + away * distance)];
        Say(speaker.Transform, "Barley. I had forgotten how it smells.");
        Run(0.4);
        var bubble = AreaOf(Bubble.Root);
        foreach (var height in (float[])[0.2f, 0.7f, 1.2f, 1.6f])
        {
            var point = World.Interface.FromScene(Hud.MainCamera, listener.Transform.Position + Vector3.UnitY * height);
            Assert.False(bubble.Contains(point), $"Height {height}");
        }
    }

    [Fact]
    public void BubbleStaysNearItsSpeakerBesideTheNamesBehindIt()
    {
        var (front, away) = (Hero.Position + new Vector3(3, 0, -3), Angles.Direction(CameraSystemController.Yaw));
        var villagers = ((string[])["pedlar", "tinker", "herbwife"])
            .Select((id, row) => Battle.Characters[FightStages.Spawn(Battle, id, front + away * (1.4f * row))])
            .ToList();
        foreach (var (row, villager) in villagers.Index())
            Say(villager.Transform, $"We saw your smoke from the ferry, {row}.");
        Run(0.4);

        var bubbles = Battle.Object.GetComponentsInChildren<SpeechHudController>();
        Assert.Equal(
            ["Pedlar: ", "Tinker: ", "Herbwife: "],
            bubbles.Select(static bubble => bubble.Label.Text.Split("We saw")[0])
        );
        foreach (var bubble in bubbles)
        {
            var area = AreaOf(bubble.Root);
            Assert.InRange(
                Vector3.Distance(area.Nearest(bubble.Transform.Position), bubble.Transform.Position),
                0,
                160
            );
            foreach (var villager in villagers)
            {
                var name = villager.CharacterContainer.TextName!.Transform.Position;
                Assert.False(area.Contains(World.Interface.FromScene(Hud.MainCamera, name)), villager.DisplayName);
            }
        }
    }

    [Fact]
    public void NamesStepAsideFromAPanelAndAreHiddenBehindIt()
    {
        var (away, left) = (
            Angles.Direction(CameraSystemController.Yaw),
            Angles.Direction(CameraSystemController.Yaw - 90)
        );
        var start = Hero.Position + away * 5;
        var villager = FightStages.Spawn(Battle, "herbwife", start);
        var name = Battle.Characters[villager].CharacterContainer.TextName!;
        var panel = WidgetBox.Of(Hud.Container.MainUiController.Container.HealthController.Container.RootGo.Rect);
        var (moved, hidden) = (0, 0);

        for (var metres = 3f; metres < 11; metres += 0.25f)
        {
            villager.SetPosition(start + left * metres, sendEvent: true, strictConfirm: true);
            Run(0.2);
            if (name.Object.GetComponent<Group>()!.Alpha == 0)
                hidden++;
            else
                Assert.False(panel.Overlaps(NameLabelController.AreaOf(name, Hud.MainCamera)), $"{metres} m");
            moved += name.Rect.AnchoredPosition.X > 0 ? 1 : 0;
        }

        Assert.True(moved > 0 && hidden > 0, $"{moved} moved, {hidden} hidden");
    }

    [Fact]
    public void NameIsHiddenWhileANoticeCoversIt()
    {
        var head = PlaceSpeaker(0, 0.32f).Position;
        var villager = Battle.Characters[FightStages.Spawn(Battle, "herbwife", head)];
        villager.Model.IsAiDriven.Value = false;
        var name = villager.CharacterContainer.TextName!;
        Run(0.3);
        Assert.Equal(1, name.Object.GetComponent<Group>()!.Alpha);

        Hud.Notify("Received: Research points ×2. New recipes to learn: 4", NotifyHudType.Good, isLimited: false);
        Run(0.3);
        var notice = WidgetBox.Of(ScreenNotice.Root.Rect);
        Assert.True(notice.Overlaps(NameLabelController.AreaOf(name, Hud.MainCamera)));
        Assert.Equal(0, name.Object.GetComponent<Group>()!.Alpha);
    }

    [Fact]
    public void CancelledDestroyedOrDeadSpeakersFallSilent()
    {
        var (player, other) = (Battle.PlayerView.Transform, World.Scene.Create("speaker").Transform);
        Say(player, "one");
        Say(player, "two");
        Say(other, "three");
        Run(0.3);
        Hud.CancelSpeech(player);
        other.Object.Destroy();
        Run(0.3);
        Game.Player!.Character.Stats["health"].SetAmount(0);
        Say(player, "four");
        Assert.Equal("", Record(Shown<SpeechHudController>, seconds: 2));
    }

    [Fact]
    public void DeathEndsWhatACreatureSaysAndItsCorpseSaysNothing()
    {
        var reaver = Battle.Characters[FightStages.Spawn(Battle, "raider", Battle.Character.Position + Vector3.UnitX)];
        reaver.Model.IsAiDriven.Value = false;
        Say(reaver.Transform, "one");
        Say(reaver.Transform, "two");
        Run(0.3);
        Assert.Single(Shown<SpeechHudController>());
        reaver.Model.Stats["health"].SetAmount(0);
        Run(0.5);
        Assert.Empty(Shown<SpeechHudController>());
        reaver.Model.CallPhrase("speech_reaver_taunt_2", NotifyHudType.Bad, 2);
        Assert.Equal("", Record(Shown<SpeechHudController>, seconds: 2));
    }

    [Fact]
    public void OverlaysReturnToTheirPoolsWhenFinishedOrDisposed()
    {
        var overlays = new UiHpHudManager(Game);
        overlays.ShowHud("7", HpHudType.Damage, Battle.PlayerView.Transform, Hud.MainCamera);
        var notice = Game.CacheManager.Take<UiNotifyHudController>(CacheType.Object, UiNotifyHudController.PoolKey);
        notice.Show("no room", 24, delay: 0.5f, speed: 0.5f, NotifyHudType.Bad);
        Run(0.3);
        Assert.Equal(["7"], Shown<UiHpHudController>());
        Assert.Empty(Shown<UiNotifyHudController>());
        Run(0.3);
        Assert.Equal(["no room"], Shown<UiNotifyHudController>());
        Run(1);
        Assert.Same(
            notice,
            Game.CacheManager.Take<UiNotifyHudController>(CacheType.Object, UiNotifyHudController.PoolKey)
        );

        overlays.ShowHud("8", HpHudType.Heal, Battle.PlayerView.Transform, Hud.MainCamera);
        Run(0.1);
        overlays.Dispose();
        Assert.False(Assert.Single(Battle.Object.GetComponentsInChildren<UiHpHudController>()).Root.Active);
    }

    [Fact]
    public void NumbersOfOneFigureDoNotRunTogether()
    {
        var numbers = new UiHpHudManager(Game);
        for (var round = 0; round < 20; round++)
        {
            numbers.ShowHud("174", HpHudType.Damage, Battle.PlayerView.Transform, Hud.MainCamera);
            numbers.ShowHud("132", HpHudType.Damage, Battle.PlayerView.Transform, Hud.MainCamera);
            var places = Battle
                .Object.GetComponentsInChildren<UiHpHudController>()
                .Where(static hud => hud.Root.Active)
                .Select(static hud => hud.Root.Rect.AnchoredPosition)
                .ToList();
            var gap = Vector2.Abs(places[0] - places[1]);
            Assert.True(gap.X > 40 || gap.Y > 24, $"{gap}");
            numbers.Dispose();
        }
    }

    [Theory]
    [InlineData(30.4, "30")]
    [InlineData(0.4, "1")]
    public void DamageNumberIsWholeAfterAFractionOfHealth(double health, string number)
    {
        var wolf = Spawn("wolf");
        wolf.Stats["health"].SetAmount(health);
        Run(2);
        wolf.Stats["health"].SetAmount(0);
        Run(0.1);
        Assert.Equal([number], Shown<UiHpHudController>());
    }

    [Fact]
    public void NoticeThatOutlivesItsPoolEndsQuietly()
    {
        var notice = Game.CacheManager.Take<UiNotifyHudController>(CacheType.Object, UiNotifyHudController.PoolKey);
        notice.Show("no room", 24, delay: 0, speed: 0.1f, NotifyHudType.Bad);
        Game.GameSceneManager.Dispose();
        Run(0.3);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void NoticeOverThePlayerIsDrawnAboveTheDogsPaw()
    {
        var status = Hud.Container.FollowStats.Container;
        var widgets = status.Object.GetComponentsInChildren<ControllerBase>(includeInactive: true);
        var paw = widgets.IndexOf(status.DogWearinessStatusController);
        Assert.InRange(widgets.IndexOf(status.FollowNotifyController.NotifyItem1), paw + 1, widgets.Count);
    }

    [Fact]
    public void NeedSpeaksAfterStartDelayThenAtMostEveryThirtySeconds()
    {
        Hero.SwitchConsumable(false);
        var (hunger, row) = (Hero.Stats["hunger"], Hud.Container.FollowStats.Container.HungerStatusController);
        Assert.False(row.Root.Active);
        hunger.SetAmount(85);
        Assert.Equal((true, row.NormalColor), (row.Root.Active, row.Icon.Color));
        Assert.Equal("", Record(Shown<SpeechHudController>, 8.5));
        Assert.Equal("I’m hungry.", Record(Shown<SpeechHudController>, 5));

        hunger.SetAmount(90);
        Assert.Equal("", Record(Shown<SpeechHudController>, 2));
        hunger.SetAmount(100);
        Assert.Equal("I’m starving!", Record(Shown<SpeechHudController>, 0.5));
        Assert.Equal(row.DamageColor, row.Icon.Color);
        hunger.SetAmount(10);
        Assert.False(row.Root.Active);
    }

    [Fact]
    public void NobodyComplainsOfANeedThatEases()
    {
        Hero.SwitchConsumable(false);
        var hunger = Hero.Stats["hunger"];
        hunger.SetAmount(90);
        Run(5);
        hunger.SetAmount(85);
        Assert.Equal("", Record(Shown<SpeechHudController>, 6));
        hunger.SetAmount(86);
        Assert.Equal("I’m hungry.", Record(Shown<SpeechHudController>, 10));
    }

    [Fact]
    public void FreezingPlayerIsToldWhatHelps()
    {
        // By day, the clothes alone would stop the freezing.
        Hero.Stats["warm_modifier"].SetAmount(0);
        Hero.Stats["cold"].SetAmount(100);
        Assert.Contains("You’re freezing! Get to a fire", Record(FollowNotices, 12), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData(0.9, 0)]
    [InlineData(2.7, 2)]
    [InlineData(9, 5)]
    public void StealthIndicatorShowsClampedAlertnessOfLivingCharacters(double alertness, int level)
    {
        var indicator = Hud.Container.FollowStats.Container.StealthStatusController;
        Game.References.Amounts["alertness"] = new DataNode { ["value"] = alertness }.GetAmount("value");
        indicator.Locations[Battle.Location.Description.Id] = "alertness";
        indicator.Init(Game, Battle.Location.Characters, Hero);
        Spawn("wolf");
        Run();
        Assert.Equal((level, level > 0), (indicator.Level, indicator.Root.Active));
        foreach (var character in Battle.Location.Characters.Values.ToList())
            character.Stats["health"].SetAmount(0);
        Run();
        Assert.False(indicator.Root.Active);
    }

    static Bounds AreaOf(SceneObject widget)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        widget.Rect.GetWorldCorners(corners);
        return Bounds.Of(corners);
    }

    /// <summary>Checks that the only bubble is inside the screen and clear of the HUD's panels.</summary>
    void AssertReadable(string message)
    {
        var area = AreaOf(Bubble.Root);
        var edge = World.Interface.ScreenToWorld(World.Screen.Size);
        Assert.True(
            area.Min.X >= 0 && area.Min.Y >= 0 && area.Max.X <= edge.X && area.Max.Y <= edge.Y,
            $"{message}: {area}"
        );
        Assert.All(
            [
                Panel.HealthController.Object,
                Hud.Container.QuestPanelView.QuestListRoot,
                Panel.Minimap,
                Panel.UseController.Object,
                Panel.AttackController.Object,
                Panel.SettingsController.Container.Root,
                ((UseContainer)Panel.UseController.Container).TargetLabel.Object.Parent!,
            ],
            panel => Assert.False(area.Intersects(AreaOf(panel)), $"{message}: {panel.Name}")
        );
    }

    /// <summary>Places a speaker whose head appears at a point of the screen, in widths and heights from its middle.</summary>
    Transform PlaceSpeaker(float x, float y)
    {
        var (origin, direction) = Hud.MainCamera.ScreenToRay(
            (new Vector2(x, y) + new Vector2(0.5f)) * World.Screen.Size
        );
        var speaker = World.Scene.Create("speaker").Transform;
        speaker.Position = origin - direction * ((origin.Y - 2) / direction.Y) - new Vector3(0, 2, 0);
        return speaker;
    }

    void Say(Transform speaker, string text, NotifyHudPriority priority = NotifyHudPriority.Normal) =>
        Hud.Speech(speaker, NotifyHudType.Neutral, priority, text, 1, 2, isTermTranslate: false);

    /// <summary>Runs the game and lists the texts in the order they appeared.</summary>
    string Record(Func<string[]> read, double seconds)
    {
        var (seen, before) = (new List<string>(), Array.Empty<string>());
        for (var time = 0.0; time < seconds; time += 0.1)
        {
            Run(0.1);
            var now = read();
            seen.AddRange(now.Except(before));
            before = now;
        }
        return string.Join(' ', seen);
    }

    [Fact]
    public void ReasonWithoutAViewIsShownIfItIsATerm()
    {
        var reasoner = new Reasoner();
        reasoner.AddReason(1, "internal_reason");
        reasoner.AddReason(100, "ui_notify_locked");
        ReasonView.ShowPriorityReason(reasoner, Battle.BattleContext, Battle);
        Run(0.1);
        Assert.Equal([World.Texts.Translate("ui_notify_locked")], FollowNotices());
    }
}
