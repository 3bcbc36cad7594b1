using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene.Locations.Terrain;
using Emberhold.Client.Scene.Locations.Traps;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Scene.Targets;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Events;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>The shipped sieges, waves and traps in the real play scene.</summary>
[Collection(nameof(StageRun))]
public sealed class RaidTests : RaidFixture
{
    const string Miller = "wave_event_2_main_npc";

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void SnareHoldsABoarThatWalksInOrIsClubbedIn(bool isClubbed)
    {
        Enter("wolf_fell");
        Hero.Wear("club");
        var snare = Battle
            .LocationController.Object.GetComponentsInChildren<TriggerTrapController>()
            .First(static trap => trap.TrapId == "snare")
            .Transform.Position;
        Play.Teleport(snare - Vector3.UnitX * 2.3f);
        var boar = FightStages.Spawn(Battle, "boar", isClubbed ? snare - Vector3.UnitX * 1.1f : snare);
        if (isClubbed)
            Input.Press(Key.Space);
        Play.RunUntil(() => boar.Effects.EffectsData.Any(static effect => effect.Description.Id == "stun"));
        Input.Release(Key.Space);
        Play.Run(0.6);
        Assert.True(boar.States["stun"].Activated);
    }

    [Fact]
    public void GrassUnderAReadyMadeBaseSinksInsteadOfRising()
    {
        Enter("reaver_stockade");
        var heights = Battle
            .LocationController.Chunks.Cast<LocationControllerChunk>()
            .SelectMany(chunk => chunk.ChunkTerrain?.GrassMesh.Positions.ToArray() ?? [])
            .Select(vertex => vertex.Y)
            .ToList();
        Assert.InRange(heights.Max(), 0, 2);
        Assert.True(heights.Min() < -2);
    }

    [Fact]
    public void StockadeFallsToAxeAndChargeAndItsSafeHoldsTheCard()
    {
        Enter("reaver_stockade");
        // Charges do not damage the log gate.
        Give("c4_explosive");
        Give("c4_explosive");
        var gate = ApproachWall(27, 12);
        Press(Key.E, 2);
        Assert.Equal(gate.Description.Health, gate.Health);

        Give("iron_axe");
        Input.Press(Key.E);
        Play.RunUntil(() => gate.IsBroken, 12);
        // Holding the key does not damage the next wall.
        Play.Run(3);
        Input.Release(Key.E);
        Assert.DoesNotContain(
            Location.Builder.Walls,
            static wall => wall.Health < wall.Description.Health && !wall.IsBroken
        );

        // Here the wall beside the door is nearer than the door.
        var keep = ApproachWall(33, 34, aside: 0.8f);
        Press(Key.E, 2);
        Assert.True(keep.GetValue<bool>(PropertyKeys.IsBombed));
        Play.RunUntil(() => keep.IsBroken, 5);
        // Spatial, so that the blast is faint from afar.
        Assert.All(Playing("Sounds/explosion"), static blast => Assert.Equal(1, blast.SpatialBlend));
        Play.Run(0.5);
        Assert.Equal((1, 55), (Hero.OwnedAmount("c4_explosive"), Hero.Health()));

        var safe = Location.Builder.Furnitures.OfType<SafeContainerFurnitureBuilding>().Single();
        Give("pickaxe");
        Play.Teleport(Location.GetWorldPosition(safe) - Vector3.UnitZ * 1.1f);
        Press(Key.E);
        Play.RunUntil(() => Play.Game.ModelView.DialogsModel.Dialogs!.CurrentDialog is not null, 10);
        Assert.Equal((1, 1), (safe.Inventories.StackAmount("punched_card"), Resource("stockade_raids").GetAmount()));
    }

    [Theory]
    [InlineData(27, 12, true)] // The log gate
    [InlineData(33, 34, false)] // The stone keep
    public void MortarBreaksAReaversGateButNoStone(int x, int y, bool breaks)
    {
        Enter("reaver_stockade");
        Hero.Wear("mortar");
        var wall = ApproachWall(x, y);
        Play.Teleport(Hero.Position - Vector3.UnitZ * 2);
        Hero.Face(Location.GetWorldPosition(wall));
        Input.Press(Key.Space);
        Play.Run(5.5);
        Assert.Equal((breaks, breaks), (wall.IsBroken, wall.Health < wall.Description.Health));
        Assert.Equal(100, Hero.Health());
    }

    [Fact]
    public void ReaversChestsCanBeBrokenInto()
    {
        Enter("reaver_stockade");
        var chests = Location
            .Builder.Furnitures.OfType<ContainerFurnitureBuilding>()
            .Where(static chest => chest is not SafeContainerFurnitureBuilding)
            .ToList();
        Assert.Equal(3, chests.Count);
        foreach (var chest in chests)
        {
            Play.Teleport(Location.GetWorldPosition(chest) + Vector3.UnitX * 1.1f);
            Press(Key.E);
            Play.RunUntil(() => Battle.DialogsController.CurrentDialog is not null, 10);
            Press(Key.Escape);
            Play.RunUntil(() => Battle.DialogsController.CurrentDialog is null, 3);
        }
    }

    [Fact]
    public void LeversOpenTheGatesThatNoHandOpens()
    {
        Enter("reaver_stockade");
        var notice = Battle.BattleUiController.Container.FollowStats.Container.FollowNotifyController.NotifyItem1;
        foreach (
            var (trigger, gate, lever) in ((string, Vector3, Vector3)[])
                [
                    ("stores_gate_open", new(-17, 0, -6), new(6.4f, 0, -7.1f)),
                    ("inner_gate_open", new(-1, 0, -6), new(-16, 0, 12.9f)),
                    ("back_gate_open", new(-1, 0, 14), new(0.7f, 0, 12.9f)),
                ]
        )
        {
            Play.Teleport(gate - Vector3.UnitZ * 1.1f);
            Play.Run(3);
            Press(Key.E);
            Assert.Equal(("Barred. Some lever opens it", false), (notice.Label.Text, Location.CheckTrigger(trigger)));
            Assert.False(HasPath(gate - Vector3.UnitZ, gate + Vector3.UnitZ));

            Play.Teleport(lever - Vector3.UnitZ * 1.1f);
            Press(Key.E);
            Assert.True(Location.CheckTrigger(trigger));
            Assert.True(HasPath(gate - Vector3.UnitZ, gate + Vector3.UnitZ));
        }

        // From inside, the notice must not ask for the axe that opens the gate from outside.
        Play.Teleport(new Vector3(-1, 0, -15.1f));
        Play.Run(3);
        Press(Key.E);
        Assert.Equal("Spiked shut. The way out is at the back", notice.Label.Text);

        static bool HasPath(Vector3 from, Vector3 to) =>
            NavMeshHelper.FindPath(from, to, 0.3f) is { Length: >= 2 } path
            && path.Zip(path.Skip(1), Vector3.Distance).Sum() < 3;
    }

    [Fact]
    public void ReaversRecoverWhileThePlayerIsAwayButNotWhenStunned()
    {
        Enter();
        var reaver = FightStages.Spawn(Battle, "raider", Hero.Position + Vector3.UnitX * 30);
        Play.Run(0.5);
        reaver.Stats["health"].SetAmount(20);
        reaver.Behaviour.Reset();
        Play.Run(0.5);
        Assert.Equal(20, reaver.Health());

        ResetForNextVisit(reaver);
        Play.Run(0.5);
        Assert.Equal(80, reaver.Health());
    }

    [Fact]
    public void GarrisonStaysAtItsPostsWithTheGatesOpen()
    {
        Enter("reaver_stockade", keepCharacters: true);
        foreach (var trigger in (string[])["stores_gate_open", "inner_gate_open", "back_gate_open"])
            Location.SetTrigger(trigger, true);
        foreach (var door in Location.Builder.Walls.Where(static wall => wall.Id == GradeableBuilding.DoorId).ToList())
            door.DamageBuilding(Play.Game.Player!, Location, 5000, false);
        var captain = Living("raider_captain").Single();
        Play.Run(0.5);
        // The previous visit ended while the captain was away from his post.
        var post = captain.Position;
        captain.SetPosition(new Vector3(0, 0, -3), sendEvent: true, strictConfirm: true);
        ResetForNextVisit(captain);
        Play.Teleport(new Vector3(30, 0, -30));
        var posts = Living("raider").ToDictionary(static npc => npc, static npc => npc.Position);
        Play.Run(60);
        Assert.All(posts, static pair => Assert.InRange(pair.Key.Position.GroundDistance(pair.Value), 0, 16));
        Assert.InRange(captain.Position.GroundDistance(post), 0, 10);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    public void SomeReaversLeaveAfterThePlayersThirdDeathInARow(int deaths)
    {
        Enter(
            "reaver_stockade",
            keepCharacters: true,
            prepare: player => player.Resources["recent_deaths"].SetAmount(deaths)
        );
        var before = Living("raider").Count;
        Play.Run(2);
        Assert.Equal(deaths >= 3, Living("raider").Count < before);
        Assert.Single(Living("raider_captain"));
    }

    [Fact]
    public void ReaversGoRoundTheirOwnStakes()
    {
        Enter("reaver_stockade");
        Hero.States.Activate("block_hits");
        Play.Teleport(new Vector3(-20, 0, -17));
        var reaver = FightStages.Spawn(Battle, "raider", new Vector3(-9, 0, -17));
        Play.RunUntil(() => reaver.Position.GroundDistance(Hero.Position) < 2, 12);
        Assert.Equal(80, reaver.Health());
    }

    [Fact]
    public void ReaverHearsTheGateBeingChopped()
    {
        Enter("reaver_stockade", keepCharacters: true);
        Play.Run(1);
        Assert.False(IsAnyAlerted());
        RaidStages.ChopGate(Battle);
        Play.RunUntil(IsAnyAlerted, 4);

        bool IsAnyAlerted() => Living("raider").Exists(static reaver => reaver.TargetPlayer);
    }

    [Fact]
    public void OpenedSafeBringsTheHuntersBackOnce()
    {
        Enter("reaver_stockade");
        Location.SetTrigger("safe_open", true);
        Play.RunUntil(() => Living("raider").Count == 3, 5);
        // In the front yard, so that they do not attack at the entrance on the next visit.
        Assert.All(Living("raider"), static reaver => Assert.InRange(reaver.Position.Z, -15, -7));
        RestartEvents();
        Play.Run(4);
        Assert.Equal(3, Living("raider").Count);
    }

    [Theory]
    [InlineData(0, "club")] // Beside the reaver
    [InlineData(-20, "mortar")]
    public void MillerFiresNoBlastWeaponWhileThePlayerIsNearItsTarget(float playerOffset, string expected)
    {
        Enter("stranded_miller", keepCharacters: true);
        var miller = Living(Miller).Single();
        miller.Wear("mortar");
        Hero.States.Activate("block_hits");
        Location.SetTrigger("miller_ready", true);
        foreach (var wave in (int[])[1, 2, 3])
            Location.SetTrigger($"wave_{wave}", true);
        Location.SetTrigger("miller_saved", true);
        Play.Run(1);

        var goal = miller.Position + Vector3.UnitX * 9;
        var reaver = FightStages.Spawn(Battle, "raider", goal);
        reaver.SetBehaviour(Play.Game.References.Behaviours["keeper"]);
        Play.Teleport(goal + new Vector3(playerOffset, 0, 1.5f));

        Play.RunUntil(() => miller.Weapon.Id == "club" || reaver.Health() < 80, 12);
        Assert.Equal(expected, miller.Weapon.Id);
        reaver.Stats["health"].SetAmount(0);
        Play.RunUntil(() => miller.Weapon.Id == "mortar", 5);
    }

    [Fact]
    public void ReaversAreGoneWhenThePlayerComesBackToTheMiller()
    {
        Enter("stranded_miller", keepCharacters: true);
        Location.SetTrigger("miller_ready", true);
        Play.RunUntil(() => Living("raider").Count == 2, 6);
        Assert.All(Living("raider"), static reaver => Assert.True(reaver.Position.Z > 5, "Far from the way in."));
        Hero.States.Activate("block_hits");

        RestartEvents();
        Play.Run(6);
        Assert.Empty(Living("raider"));

        Play.Teleport(Living(Miller).Single().Position - Vector3.UnitZ * 4);
        Play.RunUntil(() => Living("raider").Count == 2, 40);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void OnlyTheAttackUnderWayBeginsAnewWhenThePlayerComesBackToTheMiller(bool isUnderWay, bool isKept)
    {
        Enter("stranded_miller", keepCharacters: true);
        foreach (var trigger in (string[])["miller_ready", "wave_1", "wave_2"])
            Location.SetTrigger(trigger, true);
        if (isUnderWay)
            FightStages.Spawn(Battle, "raider", new Vector3(12, 0, 12));

        RestartEvents();

        Assert.Equal((false, true, isKept), (IsSet("miller_ready"), IsSet("wave_1"), IsSet("wave_2")));
        Assert.Empty(Living("raider"));

        bool IsSet(string trigger) => Location.CheckTrigger(trigger);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void MillerCallsForHelpOnlyUntilHeIsSaved(bool isSaved)
    {
        Enter("stranded_miller", keepCharacters: true);
        Location.SetTrigger("miller_saved", isSaved);
        var lines = new List<string>();
        var miller = Living(Miller).Single();
        miller.Talk += (phrase, _, _) => lines.Add(phrase);
        Play.Teleport(miller.Position - Vector3.UnitZ * 3);
        Play.Run(1);
        Assert.Equal(isSaved ? [] : ["speech_miller_plead"], lines);
    }

    [Fact]
    public void MillersAttackersWaitUntilHisWindowIsClosed()
    {
        Enter("stranded_miller", keepCharacters: true);
        var miller = Battle.Characters[Living("wave_event_2_main_npc").Single()];
        Play.Game.ModelView.DialogsModel.Open(
            "equip_npc",
            new Dictionary<string, object?> { ["character_controller"] = miller }
        );
        Location.SetTrigger("miller_ready", true);
        Play.Run(9);
        Assert.Empty(Living("raider"));
        Battle.DialogsController.HideDialog();
        Play.RunUntil(() => Living("raider").Any(), 6);
    }

    [Theory]
    [InlineData(30, 65)]
    [InlineData(0, 0)]
    public void CaptainRecoversHalfOfHisLostHealthBetweenVisitsUnlessHeIsDead(int left, int expected)
    {
        Enter("reaver_stockade", keepCharacters: true);
        var captain = Location.Characters.Single(static npc => npc.AvatarDescription.Id == "raider_captain");
        captain.Stats["health"].SetAmount(left);

        ResetForNextVisit(captain);
        Play.Game.LocationsManager.SetAsCurrent(Location);
        Play.Run(0.5);

        Assert.Equal(expected, captain.Health());
    }

    [Fact]
    public void ReaverAtTheEntranceIsBackAtItsPostOnTheNextVisit()
    {
        Enter("reaver_stockade", keepCharacters: true);
        Play.Run(1);
        var reaver = Living("raider")[0];
        var post = reaver.Position;
        reaver.SetPosition(new Vector3(1, 0, -24), sendEvent: true, strictConfirm: true);
        Location.Leave();
        Play.Run(4);
        Assert.InRange(Vector3.Distance(post, reaver.Position), 0, 4);
    }

    [Theory]
    [InlineData(5, 9, true)] // The keep
    [InlineData(5, 9, false)]
    [InlineData(-10, -25, true)]
    public void BagInACampWaitsAtItsEntrance(float x, float z, bool isRebuilt)
    {
        Enter("reaver_stockade");
        var bag = Location.Characters.CreateDeadAvatar("player", new Vector3(x, 0, z), Play.Game.Player!)!;
        bag.Inventories.Give("punched_card", 1);
        if (isRebuilt)
            Play.Game.LocationsManager.GlobalMap.ReloadLocation(
                Play.Game.Player!,
                Location.Id,
                0,
                null,
                forceGenerate: false
            );
        Location.Leave();
        Play.Run(4);
        Assert.Equal(1, Assert.Single(Location.PlayerBags).Inventories.StackAmount("punched_card"));
        Assert.True(bag.Position.Z < -20);
        Play.Teleport(bag.Position - Vector3.UnitZ);
        Assert.Same(bag, Hero.UseTarget.Item);
    }

    [Theory]
    [InlineData("simple", false)]
    [InlineData("window", true)]
    public void WindowStopsWalkersButNoAttacks(string wall, bool passes)
    {
        Enter();
        var pen = FightStages.BuildPen(Battle, 18, 14, wall: wall);
        Play.Teleport(pen + new Vector3(1, 0, 1.4f));
        var boar = FightStages.Spawn(Battle, "boar", Hero.Position + Vector3.UnitZ * 1.5f);
        boar.IsAiDriven.Value = false;
        Play.Run(0.3);

        Battle.BattleContext.AddAction("simple_attack", boar, Hero);
        Play.Run(2.2);
        Assert.Equal(passes, Hero.Health() < 100);
        Hero.Wear("spear");
        Battle.BattleContext.AddAction("simple_attack", Hero, boar);
        Play.Run(1.2);
        Assert.Equal(passes, boar.Health() < 70);
        var health = boar.Health();
        Hero.TaggedEquip["quick"].Add(RaidStages.CreateStack(Battle, "pitch_pot"));
        Press(Key.Q);
        Play.Run(2.5);
        Assert.Equal(passes, boar.Health() < health);

        boar.SetPosition(Hero.Position + Vector3.UnitX * 30, sendEvent: true, strictConfirm: true);
        Play.Press(Key.W, 1);
        Assert.InRange(Hero.Position.Z, pen.Z - 2, pen.Z + 2);
        Assert.InRange(Hero.Position.X, pen.X - 2, pen.X + 2);
    }

    [Theory]
    [InlineData(0, 5, 40)]
    [InlineData(1, 55, 62)]
    [InlineData(2, 60, 62)]
    public void StampedeBreaksWattleButLeavesBeforeLogsFall(int grade, double earliest, double latest)
    {
        Enter();
        Play.Teleport(FightStages.BuildPen(Battle, 18, 14, grade));
        Play.Game.Player!.GlobalMapMovement.TrySpawnEvent("horde");
        Play.Run(4);
        Assert.Empty(Living("boar"));

        Resource("stampede_at").SetAmount(1);
        Play.RunUntil(() => Living("boar").Count == 6, 4);
        var start = Play.Game.TsNow.Now;
        Play.RunUntil(() => Hero.Health() < 100 || !Location.CheckTrigger("stampede"), 75);
        Assert.InRange(Play.Game.TsNow.Now - start, earliest, latest);
        if (Hero.Health() < 100)
            return;
        Assert.Equal((1, 1), (Resource("stampedes_survived").GetAmount(), Hero.OwnedAmount("boar_skull")));
        Play.RunUntil(() => IsShown("speech_stampede_over"), 3);
        var wall = Location.Builder.Walls.First(static wall => !wall.IsBroken);
        wall.DamageBuilding(Play.Game.Player, Location, 10, awardSiegeReward: false);
        Play.RunUntil(() => Living("boar").Count == 0, 12);
        Assert.Equal(wall.Description.Health, wall.Health);

        bool IsShown(string term) =>
            Battle
                .Object.GetComponentsInChildren<CustomText>()
                .Exists(label => label.Text == Play.World.Texts.Translate(term));
    }

    [Theory]
    [InlineData(false, 150)]
    [InlineData(true, 300)]
    [InlineData(true, 300, true)]
    public void StampedeComesBackSoonUnlessThePlayerDied(
        bool hasDied,
        int expectedSeconds,
        bool isStillOnTheMap = false
    )
    {
        Enter();
        Play.Game.Player!.Quests["quest_13"].Activate();
        if (isStillOnTheMap)
            Play.Game.Player.GlobalMapMovement.TrySpawnEvent("horde");
        Resource("stampede_at").SetAmount(1);
        Play.RunUntil(() => Living("boar").Count == 6, 4);
        var wall = Location.Builder.Walls.First(static wall => !wall.IsBroken);
        wall.DamageBuilding(Play.Game.Player, Location, 10, awardSiegeReward: false);
        if (hasDied)
            Hero.HarmSelf(1000);

        RestartEvents();

        Assert.Equal(wall.Description.Health, wall.Health);
        Assert.Empty(Living("boar"));
        Assert.True(Play.Game.Player!.GlobalMapMovement.Events["horde"].IsVisible);
        Assert.Equal(expectedSeconds, Resource("stampede_at").GetAmount() - Play.Game.TsNow.Now, tolerance: 1);
        Assert.Equal(0, Resource("stampedes_survived").GetAmount());
    }

    [Fact]
    public void LaterHerdThatKilledThePlayerDoesNotComeBackAtOnce()
    {
        Enter();
        Resource("stampede_at").SetAmount(1);
        Play.RunUntil(() => Living("boar").Count == 6, 4);
        Hero.HarmSelf(1000);

        RestartEvents();

        Assert.Empty(Living("boar"));
        Assert.Equal(0, Resource("stampede_at").GetAmount());
    }

    [Theory]
    [InlineData(-2, 150)]
    [InlineData(10, 150)]
    [InlineData(200, 200)]
    public void ArrivingAtHomeLeavesTimeToTakeCoverFromTheStampede(int secondsLeft, int expected)
    {
        Enter();
        Play.Run(4);
        Resource("stampede_at").SetAmount(Play.Game.TsNow.Now + secondsLeft);

        RestartEvents();

        Assert.Equal(expected, Resource("stampede_at").GetAmount() - Play.Game.TsNow.Now, 1.0);
    }

    [Fact]
    public void StampedeClockRunsUntilTheBoarsArriveAndStartsAgainForTheNext()
    {
        Enter();
        Play.Game.Engine.Add(new QuestProgressSystem(Play.Game.Player!, Play.Game.LocationsManager));
        var clock = Play.Game.Player!.Quests["stampede_clock"];
        foreach (var secondsLeft in (int[])[3, 200])
        {
            Assert.False(clock.Activated);
            Resource("stampede_at").SetAmount(Play.Game.TsNow.Now + secondsLeft);
            Play.Run(2);
            Assert.True(clock.IsInProgress);
            Assert.InRange(clock.Counter, 301 - secondsLeft, 302 - secondsLeft);
            Play.Run(5);
        }
    }

    [Fact]
    public void StampedeClockWaitsForThePlayerToComeHome()
    {
        Enter("old_quarry");
        Play.Game.Engine.Add(new QuestProgressSystem(Play.Game.Player!, Play.Game.LocationsManager));
        Resource("stampede_at").SetAmount(Play.Game.TsNow.Now + 2);
        Play.Run(5);
        Assert.Equal(150, Play.Game.Player!.Quests["stampede_clock"].Counter);
    }

    [Fact]
    public void AnyWolfOfTheHollowCountsForTheFirstHunt()
    {
        Enter("Trees_01_1");
        var task = Play.Game.Player!.Quests["quest_tutorial_step_08"];
        task.Activate();
        var wolves = new[] { 3, -3 }.Select(x => FightStages.Spawn(Battle, "wolf", new Vector3(x, 0, 9))).ToList();
        wolves[0].HarmSelf(1000);
        Play.RunUntil(() => task.Completed, 2);
        Assert.False(wolves[1].IsDead);
    }

    [Fact]
    public void QuarryTaskCountsEachDeadReaver()
    {
        Enter("old_quarry", keepCharacters: true);
        Play.Game.Engine.Add(new QuestProgressSystem(Play.Game.Player!, Play.Game.LocationsManager));
        var task = Play.Game.Player!.Quests["quest_15_quarry"];
        task.Activate();
        for (var dead = 0; dead < task.CurrentTask.CompleteAmount; dead++)
        {
            Play.Run(0.5);
            Assert.Equal((dead, false), (task.Counter, task.Completed));
            Living("raider")[0].Stats["health"].SetAmount(0);
        }
        Play.RunUntil(() => task.Completed, 1);
        Assert.Empty(Living("raider"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void SpendingACardCallsUpAStockadeThatWaits(bool isLastRaidStillOnTheMap)
    {
        Enter("seed_vault");
        var player = Play.Game.Player!;
        var stockade = player.GlobalMapMovement.Events["reaver_stockade"];
        if (isLastRaidStillOnTheMap)
        {
            player.GlobalMapMovement.TrySpawnEvent(stockade.Id);
            stockade.Resume();
        }
        Assert.False(stockade.IsPaused);
        Give("punched_card");

        player.References.Actions["feed_vault_computer"].Make(player, new Arguments { ["location"] = Location });

        Assert.True(stockade.IsPaused);
    }

    [Theory]
    [InlineData("raider_hunter")]
    [InlineData("raider_captain")]
    public void KegYieldsTheTargetWhileAReaverFights(string enemy)
    {
        Enter();
        Hero.Wear("bow");
        var keg = FightStages.Spawn(Battle, "powder_keg", Hero.Position + Vector3.UnitX * 4.5f);
        Play.RunUntil(() => Hero.EnemyTarget.Item == keg, 1);

        var reaver = FightStages.Spawn(Battle, enemy, Hero.Position - Vector3.UnitX * 5);
        Play.RunUntil(() => Hero.EnemyTarget.Item == reaver, 2);
        Assert.True(reaver.Position.GroundDistance(Hero.Position) > 2);

        reaver.Stats["health"].SetAmount(0);
        Play.RunUntil(() => Hero.EnemyTarget.Item == keg, 1);
    }

    [Fact]
    public void UnsuspectingReaverNeitherCoversKegsNorAlertsTheStealthIndicator()
    {
        Enter("old_quarry");
        var reaver = FightStages.Spawn(Battle, "raider", Hero.Position + Vector3.UnitX * 22);
        Hero.Wear("bow");
        Hero.States.Activate(StateIds.Stealth);
        var keg = FightStages.Spawn(Battle, "powder_keg", Hero.Position + Vector3.UnitX * 4.5f);
        Play.Run(1);
        var indicator = Battle.BattleUiController.Container.FollowStats.Container.StealthStatusController;
        Assert.Equal((keg, 1), (Hero.EnemyTarget.Item, indicator.Level));

        reaver.SetPosition(Hero.Position + Vector3.UnitX * 4, sendEvent: true, strictConfirm: true);
        Play.RunUntil(() => Hero.EnemyTarget.Item == reaver && indicator.Level == 5, 3);
    }

    [Fact]
    public void KegWhoseBlastReachesThePlayerIsNoTarget()
    {
        Enter();
        Hero.Wear("bow");
        var keg = FightStages.Spawn(Battle, "powder_keg", Hero.Position + Vector3.UnitX * 1.2f);
        Play.Run(0.5);
        Assert.Null(Hero.EnemyTarget.Item);

        keg.SetPosition(Hero.Position + Vector3.UnitX * 4.5f, sendEvent: true, strictConfirm: true);
        Play.RunUntil(() => Hero.EnemyTarget.Item == keg, 1);
    }

    [Fact]
    public void NightProwlerNeverAppearsInsideTheHut()
    {
        Enter();
        var hut = Location.GetWorldPosition(Location.Builder.Foundaments.First());
        Play.Teleport(hut + 20 * Vector3.UnitX);
        var place = new PlayerVisionSpawnPosition(JsonReader.ReadNode("""{"radius": 20}"""));
        for (var i = 0; i < 500; i++)
            Assert.False(Location.HasFloor(place.Generate(Play.Game.Player!, Location)));
    }

    [Fact]
    public void ProwlerComesAgainAlthoughTheLastOneStillLives()
    {
        Enter();
        var player = Play.Game.Player!;
        ((ExperienceResource)Resource("experience")).LevelUp(player, 4, Arguments.None);
        var last = Location.Characters.CreateAvatar("lone_wolf", Hero.Position + Vector3.UnitX * 30, player)!;
        Play.Game.DayNightTimeManager.SetDeviceTime(false, 23);
        Play.RunUntil(() => !Location.Characters.Contains(last), 45);
        Assert.Single(Location.Characters);
    }

    [Fact]
    public void LitWardTurnsTheStampedeAway()
    {
        Enter();
        Resource("ward_lit_until").SetAmount(Play.Game.TsNow.Now + 100);
        Resource("stampede_at").SetAmount(1);
        Play.RunUntil(() => Resource("stampede_at").GetAmount() == 0, 4);
        Assert.Empty(Living("boar"));
    }

    [Fact]
    public void PlayerBumpsIntoStakesUnhurtAndLootsABoarThatDiedInThem()
    {
        Enter();
        var stakes = Build("furniture_stakes", 16);
        var center = Location.GetWorldPosition(stakes);
        Play.Teleport(center - 2 * Angles.Direction(45));
        Press(Key.W, 2);
        Assert.InRange(Hero.Position.GroundDistance(center), 1, 2);

        var boar = FightStages.Spawn(Battle, "boar", center);
        boar.Stats["health"].SetAmount(0);
        Play.Teleport(center + new Vector3(-3, 0, 0.2f));
        Play.RunUntil(() => Hero.UseTarget.Item == boar, 4);
        Press(Key.E);
        Play.RunUntil(() => Battle.DialogsController.CurrentDialog is not null, 6);
        Assert.Equal(100, Hero.Health());
    }

    [Fact]
    public void StakesHurtUntilBrokenAndTheWireRings()
    {
        Enter();
        var (stakes, wire) = (Build("furniture_stakes", 16), Build("furniture_wiretrap", 19));
        var start = Hero.Position;
        Play.Tick(0.1f);
        Assert.False(LeadsOverStakes());
        Assert.All(
            FindPathAcross()[1..^1],
            corner => Assert.True(corner.GroundDistance(Location.GetWorldPosition(stakes)) > 1.7f)
        );
        var boar = Location.Characters.CreateAvatar("boar", start + Vector3.UnitX * 20, Play.Game.Player!)!;
        Play.Tick(0.1f);
        Assert.True(LeadsOverStakes());
        Location.Characters.RemoveItem(boar);
        foreach (var expected in (int[])[80, 60, 60])
        {
            Play.Teleport(Location.GetWorldPosition(stakes));
            Assert.Equal(expected, Hero.Health());
            Play.Teleport(start);
            if (expected == 60)
                stakes.DamageBuilding(Play.Game.Player!, Location, 1000, false);
        }
        Assert.Contains(
            Battle.Object.GetComponentsInChildren<FollowNotifyItemController>(),
            static notice => notice.Label.Text == "The stakes wound you"
        );

        var bells = Battle.BuilderController.GetBuildingController(wire)!.Object.Find("leaf")!.Transform;
        Play.Teleport(Location.GetWorldPosition(wire));
        Assert.NotEqual(Quaternion.Identity, bells.LocalRotation);

        bool LeadsOverStakes() => FindPathAcross().Length == 2;

        Vector3[] FindPathAcross()
        {
            var across = Location.GetWorldPosition(stakes) + new Vector3(1.5f, 0, 0.1f);
            return NavMeshHelper.FindPath(across - 3 * Vector3.UnitX, across, 0.5f)!;
        }
    }

    IBuilding Build(string id, int x) =>
        Location.Builder.BuildFurniture(
            Play.Game.Player!,
            Location,
            x,
            14,
            0,
            Play.Game.References.BuilderFurnitures[id],
            true
        );

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void MillersChestOpensOnlyIfMillerSurvivesThreeWaves(bool isGuarded)
    {
        Enter("stranded_miller", keepCharacters: true);
        var (miller, chest) = (Living(Miller).Single(), Location.LootObjects["miller_chest"].Single());
        Play.Teleport(miller.Position - Vector3.UnitZ * 1.2f);
        Press(Key.E);
        Play.RunUntil(() => Play.Game.ModelView.DialogsModel.Dialogs!.CurrentDialog is not null, 3);
        Press(Key.Escape);
        Hero.States.Activate("block_hits");
        Play.Teleport(new Vector3(15, 0, 15));
        var music = SoundRecorder.Attach(Play.Game).Music;

        foreach (var wave in isGuarded ? (int[])[1, 2, 3] : [1])
        {
            Play.RunUntil(() => Location.CheckTrigger($"wave_{wave}"), 35);
            // Moves the player away, because reavers attack the nearest.
            Play.Teleport(-Living("raider")[0].Position with { Y = 0 });
            var health = miller.Health();
            Play.RunUntil(() => miller.Health() < health, 30);
            if (isGuarded)
                Living("raider").ForEach(reaver => reaver.Stats["health"].SetAmount(0));
            else
                miller.Stats["health"].SetAmount(0);
        }
        Play.Run(6);
        Assert.Equal(
            (isGuarded, isGuarded ? 1 : 0),
            (chest.GetUnlock().IsUnlocked, Resource("millers_saved").GetAmount())
        );

        // Danger music plays while a reaver lives, even if the miller is dead.
        Assert.Equal(isGuarded ? "music_wild" : "music_danger", music[^1]);
        Living("raider").ForEach(reaver => reaver.Stats["health"].SetAmount(0));
        Play.RunUntil(() => music[^1] == "music_wild", 3);
    }

    [Theory]
    [InlineData(false, 420)]
    [InlineData(true, 5)]
    public void MillerAppearsForATiredPlayerAndWaitsUntilVisited(bool isVisited, int secondsLeft)
    {
        Enter();
        var (player, locations) = (Play.Game.Player!, Play.Game.LocationsManager);
        var miller = player.GlobalMapMovement.Events["stranded_miller"];
        for (var i = 0; i < 4; i++)
            player.References.Actions["buy_old_map"].Reward.Award(player);
        Resource("energy").SetAmount(0);
        player.Quests["quest_16"].Activate();
        locations.LeaveLocations();
        Assert.True(miller.IsVisible);

        if (isVisited)
            miller.MapLocation!.EnterReward.Award(player);
        miller.SetTs(5);
        locations.LeaveLocations();
        Assert.Equal(secondsLeft, miller.Ts - Play.Game.TsNow.Now, tolerance: 1);
    }

    [Theory]
    [InlineData(false, "sounds_steps_grass")]
    [InlineData(true, "sounds_steps_wood")]
    public void StepsSoundLikeTheGroundUnderfoot(bool isIndoors, string expected)
    {
        Enter();
        var floor = FightStages.BuildPen(Battle, 18, 14);
        if (isIndoors)
            Play.Teleport(floor);
        var sounds = SoundRecorder.Attach(Play.Game).Sounds;

        Press(Key.W, 0.8);
        var steps = sounds.Where(static id => id.StartsWith("sounds_steps")).ToList();
        Assert.NotEmpty(steps);
        Assert.All(steps, step => Assert.StartsWith(expected, step));
    }

    [Fact]
    public void ThiefFillsItsSackOnceAndStaysInTheLocation()
    {
        Enter("lost_sledge");
        string[] goods = ["wood", "stone", "flint", "rope", "cloth", "iron"];
        foreach (var item in goods)
            Give(item);
        var player = Play.Game.Player!;
        Play.Teleport(new Vector3(13, 0, 0));
        var thief = Location.SpawnNpcModel(
            "thief",
            new Vector3(16, 0, 0),
            0,
            player,
            behaviour: player.References.Behaviours["robbing_thief"],
            initPosition: true
        )!;
        Hero.Wear("cloth_cap");
        Battle.OpenDialog("craft");
        Play.Run(4);
        Assert.Equal(1, Hero.OwnedAmount("wood"));
        Battle.DialogsController.HideDialog();
        Play.RunUntil(() => thief.Inventories.FreeCellsCount() == 0, 10);
        Assert.Equal(0.8f, thief.GetMaximumMoveBlend());
        Assert.Equal(0, Resource("woke_hungry").GetAmount());
        Assert.Equal(1, Hero.Equip.StackAmount("cloth_cap"));
        Assert.Contains(thief, Location.PlayerBags);
        Assert.All(goods, item => Assert.Equal(1, Hero.OwnedAmount(item) + thief.OwnedAmount(item)));

        thief.Inventories.ClearCells();
        ResetForNextVisit(thief);
        var rest = Hero.Inventories.OccupiedCellsCount();
        for (var i = 0; i < 100; i++)
        {
            Play.Run(0.2);
            Assert.InRange(Math.Max(Math.Abs(thief.Position.X), Math.Abs(thief.Position.Z)), 0, 20);
            // Drives the thief towards the border.
            Play.Teleport(thief.Position * 0.7f);
        }
        Assert.Equal(rest, Hero.Inventories.OccupiedCellsCount());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ReaverKilledByAKegCountsForThePlayerWhoStruckIt(bool isStruckByPlayer)
    {
        Enter("old_quarry", keepCharacters: true);
        var (keg, experience) = (Living("powder_keg")[0], Resource("experience").GetAmount());
        var reaver = FightStages.Spawn(Battle, "raider", keg.Position - Vector3.UnitX * 2);
        reaver.SetBehaviour(Play.Game.References.Behaviours["keeper"]);
        reaver.Stats["health"].SetAmount(10);
        var striker = isStruckByPlayer ? Hero : FightStages.Spawn(Battle, "pedlar", keg.Position + Vector3.UnitX * 9);
        new WeaponStrike(Battle.BattleContext, striker, Play.Game.References.Weapons["club"], keg).Hit(
            keg,
            10,
            striker.Position,
            hitState: 0,
            isDirect: true
        );
        Play.RunUntil(() => reaver.IsDead, 5);
        Assert.Equal(isStruckByPlayer, Resource("experience").GetAmount() > experience);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void StruckKegBlowsUpThoseNearItWhereverThePlayerIs(bool isShotOnFromCover)
    {
        Enter("old_quarry", keepCharacters: true);
        var keg = Living("powder_keg")[0];
        var bystander = FightStages.Spawn(Battle, "pedlar", keg.Position - Vector3.UnitX * 2);
        Play.Run(0.5);
        keg.HarmSelf(10);
        // A lit keg gives up the target, so that a held attack does not keep the player beside it.
        Play.RunUntil(() => keg.Attitude == Attitude.Friendly, 0.5);
        Assert.True(IsZoneShown());
        if (isShotOnFromCover)
        {
            Play.Teleport(new Vector3(-7, 0, 26));
            Assert.True(WeaponStrike.IsBlocked(keg.Position, Hero.Position));
            keg.HarmSelf(1000);
        }
        Play.RunUntil(() => keg.IsDead, 4);
        Assert.Equal((30, 100), (bystander.Health(), Hero.Health()));
        Assert.False(IsZoneShown());
        Assert.Equal(0, Resource("quarry_cleared").GetAmount());

        Living("raider").ForEach(reaver => reaver.Stats["health"].SetAmount(0));
        Play.RunUntil(() => Resource("quarry_cleared").GetAmount() == 1, 2);

        bool IsZoneShown() =>
            Play
                .World.Scenes.SelectMany(static scene => scene.Objects)
                .Any(static root => root.GetComponentsInChildren<CircleAreaFieldController>().Any());
    }

    [Fact]
    public void OwnBagComesBeforeBodiesAndTheseBeforeTheLeverBesideThemUnlessTheBagIsFull()
    {
        Enter("reaver_stockade");
        var lever = Battle
            .Object.GetComponentsInChildren<UseLocationObjectController>()
            .First(static part => part.LocationObject is TriggerDoorObjectModel { Id: "stockade_lever" });
        var reaver = Location.SpawnNpcModel("raider", lever.Transform.Position - Vector3.UnitZ, 0, Play.Game.Player!)!;
        Play.Run(0.3);
        reaver.Stats["health"].SetAmount(0);
        Play.Run(3);
        Play.Teleport(lever.Transform.Position + Vector3.UnitX * 0.9f);
        Assert.Same(reaver, Hero.UseTarget.Item);

        var bag = Location.Characters.CreateDeadAvatar("player", reaver.Position + Vector3.UnitZ, Play.Game.Player!)!;
        bag.Inventories.Give("stone", 1);
        Play.Run(5);
        Assert.Same(bag, Hero.UseTarget.Item);

        while (Hero.Inventories.FreeCellsCount() > 0)
            Give("fur_cap");
        Play.Run(0.5);
        Assert.Same(lever.LocationObject, Hero.UseTarget.Item);
    }

    [Theory]
    [InlineData(10, -5, true)] // The watchtower
    [InlineData(8.6f, 3.6f, false)] // A barrel
    public void OnlyLargeSceneryGivesCover(float x, float z, bool isCover)
    {
        Enter("reaver_stockade");
        Assert.Equal(isCover, WeaponStrike.IsBlocked(new Vector3(x, 0, z - 1.8f), new Vector3(x, 0, z + 1.8f)));
    }

    /// <summary>Stands just south of a wall.</summary>
    GradeableBuilding ApproachWall(int x, int y, float aside = 0)
    {
        var wall = Location.Builder.Walls.Single(wall => (wall.X, wall.Y) == (x, y));
        Play.Teleport(Location.GetWorldPosition(wall) - new Vector3(aside, 0, 0.9f));
        Assert.Same(wall, Hero.UseTarget.Item);
        return wall;
    }
}
