using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Client.Scene.Locations.Terrain;
using Emberhold.Client.Scene.Locations.Traps;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Scene.Targets;
using Emberhold.Client.Ui.Hud.Buttons;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Ui.InventoryScreen.Loot;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>The shipped sieges and traps in the real play scene.</summary>
[Collection(nameof(StageRun))]
public sealed class RaidTests : RaidFixture
{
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

        // The task is about the card, not the safe.
        Play.StartQuests("quest_17");
        Play.Run(1);
        Assert.Equal((false, "punched_card"), (Play.Game.Player!.Quests["quest_17"].Completed, Play.MarkedWidget));
    }

    /// <summary>A chest stands in the hut.</summary>
    /// <param name="isHeldOnArrival">Whether the key goes down before the door is in reach and stays down until its fall.</param>
    [Theory]
    [InlineData(0.1, false)]
    [InlineData(1.3, false)]
    [InlineData(0.1, true)]
    public void SurplusBlowsAtAFallenDoorDoNotLeadThePlayerInside(double held, bool isHeldOnArrival)
    {
        Enter("reaver_stockade");
        Give("iron_axe");
        if (isHeldOnArrival)
            Play.World.Input.Press(Key.E);
        var door = ApproachWall(23, 34);
        var start = Hero.Position;
        if (isHeldOnArrival)
        {
            Play.RunUntil(() => door.IsBroken, 60);
            Play.World.Input.Release(Key.E);
            Play.Run(0.15);
        }
        while (!door.IsBroken)
            Blow();
        for (var time = 0.0; time < 1; time += held + 0.2)
            Blow();
        Play.Run(0.5);
        Assert.InRange(Hero.Position.GroundDistance(start), 0, 0.3f);

        Press(Key.E);
        Play.RunUntil(() => Hero.Position.GroundDistance(start) > 1, 2);

        void Blow()
        {
            Press(Key.E, held);
            Play.Run(0.15);
        }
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
        var raider = FightStages.Spawn(Battle, "raider", Location.GetWorldPosition(wall) + Vector3.UnitZ * 3);
        raider.SetBehaviour(Play.Game.References.Behaviours["keeper"]);
        Play.Run(0.5);
        Input.Press(Key.Space);
        var isRefused = false;
        for (var time = 0.0; time < 5.5; time += 0.1)
        {
            Play.Run(0.1);
            isRefused |= IsShown("Something is in the way");
        }
        Assert.Equal((breaks, breaks), (wall.IsBroken, wall.Health < wall.Description.Health));
        Assert.Equal(breaks, !isRefused);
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

    [Theory]
    [InlineData("furniture_tanning_frame")]
    [InlineData("furniture_sawhorse")]
    [InlineData("furniture_bloomery")]
    [InlineData("furniture_stool")]
    public void UseKeySkipsReaversFurnitureThatDoesNothing(string id)
    {
        Enter("reaver_stockade");
        var piece = Location.Builder.Furnitures.Single(piece => piece.Id == id);
        Play.Teleport(Location.GetWorldPosition(piece) + Vector3.UnitX * 1.1f);
        Hero.Face(Location.GetWorldPosition(piece));
        Play.Run(0.5);
        Assert.NotSame(piece, Hero.UseTarget.Item);
    }

    [Theory]
    [InlineData(-11.2f, 7, 90)] // Beside the tanning frame
    [InlineData(-20, -8, 0)] // Something stands before the middle of the wall.
    public void UseKeyChopsTheWallThatThePlayerFaces(float x, float z, float yaw)
    {
        Enter("reaver_stockade");
        Give("iron_axe");
        Play.Teleport(new Vector3(x, 0, z));
        Hero.Face(Hero.Position + Angles.Direction(yaw));
        Play.Run(0.5);
        Input.Press(Key.E);
        Play.RunUntil(() => Location.Builder.Walls.Any(static wall => wall.Health < wall.Description.Health), 4);
        Input.Release(Key.E);
    }

    [Theory]
    [InlineData(0.8f, 40)]
    [InlineData(2, 40)]
    [InlineData(3, 100)]
    public void ShellThatBurstsAtAWallHurtsThoseInFrontOfIt(float distance, int expected)
    {
        Enter("reaver_stockade");
        Hero.Wear("mortar");
        var wall = Location.Builder.Walls.Single(static wall => (wall.X, wall.Y) == (25, 12));
        var center = Location.GetWorldPosition(wall);
        Play.Teleport(center - Vector3.UnitZ * distance);
        Hero.Face(center);
        var (inFront, behind) = (Stand(-0.6f), Stand(0.6f));
        Play.Run(0.5);
        Press(Key.Space);
        Play.RunUntil(() => wall.Health < wall.Description.Health, 3);
        Assert.Equal((expected, 40, 100), (Hero.Health(), inFront.Health(), behind.Health()));

        CharacterModel Stand(float z) =>
            Location.SpawnNpcModel("pedlar", center + new Vector3(1.2f, 0, z), 0, Play.Game.Player!)!;
    }

    [Fact]
    public void LeversOpenTheGatesThatNoHandOpens()
    {
        Enter("reaver_stockade");
        var notice = Battle.BattleUiController.FollowNotices.NotifyItem1;
        foreach (
            var (trigger, gate, lever) in ((string, Vector3, Vector3)[])
                [
                    ("stores_gate_open", new(-17, 0, -6), new(6.4f, 0, -7.1f)),
                    ("inner_gate_open", new(-1, 0, -6), new(-16, 0, 12.9f)),
                    ("back_gate_open", new(-1, 0, 14), new(0.7f, 0, 13.4f)),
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

        reaver.EndVisit();
        Play.Run(0.5);
        Assert.Equal(95, reaver.Health());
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
        // Start the next visit with the captain away from his post.
        var post = captain.Position;
        captain.SetPosition(new Vector3(0, 0, -3), sendEvent: true, strictConfirm: true);
        captain.EndVisit();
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
        Assert.Equal(95, reaver.Health());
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

    /// <summary>By the later time the reavers stroll about, and none is near enough to hear the axe.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(30)]
    public void FallOfTheGateBringsTheReaversOfTheFrontYard(double time)
    {
        Enter("reaver_stockade", keepCharacters: true);
        Hero.States.Activate("block_hits");
        Give("iron_axe");
        Play.Run(time);
        var gate = ApproachWall(27, 12);
        Input.Press(Key.E);
        Play.RunUntil(() => gate.IsBroken, 12);
        Input.Release(Key.E);
        Play.Run(5);
        Assert.InRange(Living("raider").Count(static reaver => reaver.TargetPlayer), 2, 3);
    }

    [Fact]
    public void NoiseBringsNoMoreThanThreeReaversAtOnce()
    {
        Enter();
        Hero.States.Activate("block_hits");
        for (var i = 0; i < 5; i++)
            FightStages.Spawn(Battle, "raider", Hero.Position + Angles.Direction(72 * i) * 13);
        Play.Run(0.5);
        Location.MakePlayerNoise(Hero.Position, PlayerNoise.Crash);
        Play.Run(0.6);
        Assert.Equal(3, Living("raider").Count(static reaver => reaver.TargetPlayer));
    }

    [Fact]
    public void ReaverThatComesLaterDoesNotHearAnOldNoise()
    {
        Enter();
        Hero.States.Activate("block_hits");
        Location.MakePlayerNoise(Hero.Position, PlayerNoise.Crash);
        Play.Run(2);
        var reaver = FightStages.Spawn(Battle, "raider", Hero.Position + new Vector3(0, 0, 13));
        Play.Run(1);
        Assert.False(reaver.TargetPlayer);
    }

    [Fact]
    public void HoundThatFollowsThePlayerIsNoAttackerOfANoise()
    {
        Enter();
        Hero.States.Activate("block_hits");
        for (var i = 0; i < 3; i++)
        {
            var hound = FightStages.Spawn(Battle, "hound", Hero.Position + Angles.Direction(120 * i) * 8);
            Play.RunUntil(() => hound.TargetPlayer, 20);
        }
        for (var i = 0; i < 5; i++)
            FightStages.Spawn(Battle, "raider", Hero.Position + Angles.Direction(72 * i) * 13);
        Location.MakePlayerNoise(Hero.Position, PlayerNoise.Crash);
        Play.Run(0.6);
        Assert.Equal(3, Living("raider").Count(static reaver => reaver.TargetPlayer));
    }

    [Fact]
    public void KegBlownUpBesideAYardBringsItsReaversThroughTheOpenGate()
    {
        Enter("reaver_stockade", keepCharacters: true);
        Hero.States.Activate("block_hits");
        foreach (var reaver in Living("raider").Where(static reaver => reaver.Position.Z < -6))
            Location.Characters.RemoveItem(reaver);
        Location.SetTrigger("stores_gate_open", true);
        Play.Teleport(new Vector3(-11, 0, -8));
        Strike(Living("powder_keg").Single(static keg => keg.Position.X is > -9 and < -7), Hero);
        Play.RunUntil(() => Living("raider").Count(static reaver => reaver.Position.Z < -6) == 2, 9);
    }

    [Fact]
    public void ChargeAtTheKeepAlertsOnlyTheReaversInside()
    {
        Enter("reaver_stockade", keepCharacters: true);
        Hero.States.Activate("block_hits");
        Give("c4_explosive");
        var keep = ApproachWall(33, 34, aside: 0.8f);
        // Ends before the first reaver leaves its post to wander.
        Press(Key.E, 2);
        Assert.True(keep.GetValue<bool>(PropertyKeys.IsBombed));
        var alerted = Living("raider").Concat(Living("raider_captain")).Where(static npc => npc.TargetPlayer).ToList();
        Assert.Equal(2, alerted.Count);
        Assert.All(alerted, static npc => Assert.True(npc.Position is { X: > 2 and < 8, Z: > 6 and < 12 }));
    }

    [Theory]
    [InlineData(2.5f)]
    [InlineData(-2.5f)]
    public void ReaversComeThroughAnOpenGateToAPlayerBehindTheWall(float aside)
    {
        Enter("reaver_stockade");
        Hero.States.Activate("block_hits");
        Location.SetTrigger("stores_gate_open", true);
        var gate = new Vector3(-17, 0, -6);
        Play.Teleport(gate + new Vector3(aside, 0, -0.8f));
        CharacterModel[] reavers = [SpawnBehindWall(0), SpawnBehindWall(1)];
        Play.RunUntil(() => Array.TrueForAll(reavers, reaver => reaver.Position.Z < gate.Z), 6);

        CharacterModel SpawnBehindWall(float x)
        {
            var reaver = FightStages.Spawn(Battle, "raider", gate + new Vector3(aside + x, 0, 4));
            reaver.SetPlayerTarget();
            return reaver;
        }
    }

    [Theory]
    [InlineData("raider", false)]
    [InlineData("raider", true)]
    [InlineData("raider_captain", false)]
    public void ReaverHurtOverThePalisadeLeavesThrowingRangeUnlessItCanReachThePlayer(string avatar, bool isGateBroken)
    {
        const float ThrowingRange = 10;
        Enter("reaver_stockade");
        Hero.States.Activate("block_hits");
        var gate = ApproachWall(27, 12);
        Play.Teleport(Hero.Position - Vector3.UnitZ * 2);
        if (isGateBroken)
            gate.DamageBuilding(Play.Game.Player!, Location, 5000, false);
        var reaver = FightStages.Spawn(Battle, avatar, Location.GetWorldPosition(gate) + new Vector3(4, 0, 3));
        Play.Run(0.5);
        Strike(reaver, Hero);
        Play.RunUntil(() => isGateBroken ? DistanceToHero() < 2 : DistanceToHero() > ThrowingRange, 5);

        float DistanceToHero() => reaver.Position.GroundDistance(Hero.Position);
    }

    [Theory]
    [InlineData("raider", false)]
    [InlineData("raider", true)]
    [InlineData("raider_captain", true)]
    [InlineData("wolf", true)]
    [InlineData("boar", true)]
    public void EnemyThatGaveUpBehindAWindowFightsAgainOnceTheWindowIsBroken(string avatar, bool isBroken)
    {
        Enter();
        Hero.States.Activate("block_hits");
        var hut = BuildHut("window", out var window);
        Play.Teleport(hut + new Vector3(-1, 0, 7));
        var enemy = FightStages.Spawn(Battle, avatar, hut + new Vector3(-1, 0, 0));
        Play.RunUntil(() => enemy.IsAttacking, 3);
        Play.RunUntil(() => !enemy.IsAttacking, 8);
        if (isBroken)
            window.DamageBuilding(Play.Game.Player!, Location, 5000, false);
        for (var time = 0.0; time < 2.5 && !enemy.IsAttacking; time += 0.1)
            Play.Run(0.1);
        Assert.Equal(isBroken, enemy.IsAttacking);
    }

    [Fact]
    public void SpearmanInTheHutStrikesAPlayerBesideItsBrokenDoor()
    {
        var door = EnterAtTheHut();
        Play.Teleport(door + new Vector3(-1.2f, 0, -0.5f));
        FightStages.Spawn(Battle, "raider_hunter", door + new Vector3(-0.6f, 0, 1.6f)).SetPlayerTarget();
        Play.RunUntil(() => Hero.Health() < 100, 5);
    }

    [Fact]
    public void CompanionThatSeesOnlyTheWallJoinsThePlayersFight()
    {
        var door = EnterAtTheHut();
        Hero.States.Activate("block_hits");
        Play.Teleport(door + new Vector3(-0.7f, 0, -0.4f));
        FightStages.Spawn(Battle, "hound", door + new Vector3(-2.6f, 0, -2.7f));
        var reaver = FightStages.Spawn(Battle, "raider_hunter", door + new Vector3(-0.6f, 0, 1.6f));
        reaver.SetPlayerTarget();
        Play.RunUntil(() => reaver.Health() < 95, 5);
    }

    /// <summary>Walls hide the player from the reaver, which also faces away.</summary>
    [Theory]
    [InlineData("shell at the gate", 8, true)]
    [InlineData("shell through the gate", 8, true)]
    [InlineData("charge", 8, true)]
    [InlineData("keg", 8, true)]
    [InlineData("keg", -18, false)] // Too far away
    [InlineData("keg of a stranger", 8, false)]
    public void ReaverWhoHearsABlastOfThePlayerSeeksThem(string blast, float x, bool seeks)
    {
        Enter("reaver_stockade");
        var gate = blast == "charge" ? ApproachWall(33, 34) : ApproachWall(27, 12);
        var center = Location.GetWorldPosition(gate);
        var reaver = FightStages.Spawn(Battle, "raider", center + new Vector3(x, 0, 5));
        reaver.Face(reaver.Position + Vector3.UnitZ);
        if (blast == "charge")
        {
            Give("c4_explosive");
            Press(Key.E, 2);
        }
        Play.Teleport(Hero.Position - Vector3.UnitZ * 6);
        Hero.Face(center);
        if (blast == "shell through the gate")
            gate.DamageBuilding(Play.Game.Player!, Location, 5000, false);
        if (blast.StartsWith("shell"))
        {
            Hero.Wear("mortar");
            Play.Run(0.2);
            Press(Key.Space);
        }
        else if (blast.StartsWith("keg"))
        {
            var keg = FightStages.Spawn(Battle, "powder_keg", center + Vector3.UnitZ * 3);
            Strike(keg, blast == "keg" ? Hero : FightStages.Spawn(Battle, "pedlar", keg.Position + Vector3.UnitX * 9));
        }
        Assert.False(reaver.TargetPlayer);
        for (var time = 0.0; time < 5 && !reaver.TargetPlayer; time += 0.1)
            Play.Run(0.1);
        Assert.Equal(seeks, reaver.TargetPlayer);
    }

    [Theory]
    [InlineData("iron_axe", 27, 12, "Axe")]
    [InlineData("c4_explosive", 33, 34, "Explosive")]
    public void UseButtonShowsHowTheDoorWouldBeBroken(string tool, int x, int y, string icon)
    {
        Enter("reaver_stockade");
        Give(tool);
        ApproachWall(x, y);
        Play.Run(0.1);
        var panel = Battle.BattleUiController.Container.MainUiController.Container;
        Assert.Equal(icon, panel.UseController.Container.Icon.Sprite!.Name);
    }

    [Fact]
    public void OpenedSafeBringsTheHuntersBackOnceItsWindowIsClosed()
    {
        Enter("reaver_stockade");
        Play.Game.ModelView.DialogsModel.Open("stats");
        Location.SetTrigger("safe_open", true);
        Play.Run(5);
        Assert.Empty(Living("raider"));
        Battle.DialogsController.HideDialog();
        Play.RunUntil(() => Living("raider").Count == 3, 5);
        // In the front yard, so that the player has time to leave.
        Assert.All(Living("raider"), static reaver => Assert.InRange(reaver.Position.Z, -15, -7));
        RestartEvents();
        Play.Run(4);
        Assert.Equal(3, Living("raider").Count);
    }

    [Fact]
    public void HuntersWhoComeBackFindAPlayerWhoStaysAtTheSafe()
    {
        Enter("reaver_stockade");
        Hero.States.Activate("block_hits");
        foreach (
            var wall in Location.Builder.Walls.Where(static wall => (wall.X, wall.Y) is (27, 12) or (33, 34)).ToList()
        )
            wall.DamageBuilding(Play.Game.Player!, Location, 5000, false);
        Location.SetTrigger("inner_gate_open", true);
        Play.Teleport(new Vector3(5, 0, 7.9f));
        Location.SetTrigger("safe_open", true);
        Play.RunUntil(() => Living("raider").Count == 3, 5);
        // Time to leave by the back gate.
        Play.Run(10);
        Assert.DoesNotContain(Living("raider"), static reaver => reaver.TargetPlayer);
        Play.RunUntil(() => Living("raider").Exists(reaver => reaver.Position.GroundDistance(Hero.Position) < 3), 15);
    }

    [Fact]
    public void HornIsReadBeforeTheLevelThatTheSafeBrought()
    {
        Enter("reaver_stockade");
        Play.Game.ModelView.DialogsModel.Open("stats");
        Location.SetTrigger("safe_open", true);
        Play.Game.Player!.Resources.Get<ExperienceResource>("experience").LevelUp(Play.Game.Player, 1, Arguments.None);
        Play.Run(5);
        // The key closes the window after the location's events in the same frame.
        Input.Press(Key.Escape);
        Play.Tick(1 / 30.0);
        Input.Release(Key.Escape);
        for (var frame = 0; frame < 90; frame++)
        {
            Play.Tick(1 / 30.0);
            Assert.False(HasTitle(), $"The title appears in frame {frame}.");
        }
        Play.RunUntil(HasTitle, 5);

        bool HasTitle() => Battle.Object.GetComponentInChildren<UiNotifyHudController>() is { Root.Active: true };
    }

    [Theory]
    [InlineData(30, 95)]
    [InlineData(0, 0)]
    public void CaptainRecoversHalfOfHisLostHealthBetweenVisitsUnlessHeIsDead(int left, int expected)
    {
        Enter("reaver_stockade", keepCharacters: true);
        var captain = Location.Characters.Single(static npc => npc.AvatarDescription.Id == "raider_captain");
        captain.Stats["health"].SetAmount(left);

        captain.EndVisit();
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
        Hero.Face(keg.Position);
        Play.RunUntil(() => Hero.EnemyTarget.Item == keg, 1);

        var reaver = FightStages.Spawn(Battle, enemy, Hero.Position - Vector3.UnitX * 5);
        Play.RunUntil(() => Hero.EnemyTarget.Item == reaver, 2);
        Assert.True(reaver.Position.GroundDistance(Hero.Position) > 2);

        reaver.Stats["health"].SetAmount(0);
        Play.RunUntil(() => Hero.EnemyTarget.Item == keg, 2);
    }

    [Fact]
    public void UnsuspectingReaverNeitherCoversKegsNorAlertsTheStealthIndicator()
    {
        Enter("old_quarry");
        var reaver = FightStages.Spawn(Battle, "raider", Hero.Position + Vector3.UnitX * 22);
        Hero.Wear("bow");
        Hero.States.Activate(StateIds.Stealth);
        var keg = FightStages.Spawn(Battle, "powder_keg", Hero.Position + Vector3.UnitX * 4.5f);
        Hero.Face(keg.Position);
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
        Hero.Face(keg.Position);
        Play.Run(0.5);
        Assert.Null(Hero.EnemyTarget.Item);

        keg.SetPosition(Hero.Position + Vector3.UnitX * 4.5f, sendEvent: true, strictConfirm: true);
        Play.RunUntil(() => Hero.EnemyTarget.Item == keg, 1);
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
    public void ArrowLeadsToTheHealer()
    {
        Enter("herbwife_tent", keepCharacters: true);
        Assert.True(Battle.BattleUiController.Container.HealerFollowPointer.PointerIcon.Enabled);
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
        thief.EndVisit();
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
        Strike(keg, striker);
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
    [InlineData("reaver_stockade", 10, -5, true)] // The watchtower
    [InlineData("reaver_stockade", 8.6f, 3.6f, false)] // A barrel
    [InlineData("old_quarry", -2, 11.5f, false)] // The legs of the derrick
    public void OnlyLargeSceneryGivesCover(string place, float x, float z, bool isCover)
    {
        Enter(place);
        Assert.Equal(isCover, WeaponStrike.IsBlocked(new Vector3(x, 0, z - 1.8f), new Vector3(x, 0, z + 1.8f)));
    }

    /// <summary>Three bodies lie within a metre, so the nearest changes with every step.</summary>
    [Theory]
    [InlineData(60)]
    [InlineData(10)]
    public void UseKeyOpensTheBodyThatTheButtonNames(int frameRate)
    {
        Enter();
        var center = Hero.Position;
        var button = Battle.Object.GetComponentsInChildren<UseContainer>().First();
        foreach (var offset in (Vector3[])[new(0, 0, 0), new(0.8f, 0, 0.3f), new(0.2f, 0, 0.9f)])
        {
            var reaver = Location.SpawnNpcModel("raider", center + offset, 0, Play.Game.Player!)!;
            reaver.Inventories.Give("stone", 1);
            Play.Run(0.1);
            reaver.Stats["health"].SetAmount(0);
        }
        Play.Run(3);
        var opened = new HashSet<string>();
        for (var start = 1; start <= 5; start++)
        {
            Play.Teleport(center - new Vector3(2 - start * 0.4f, 0, start * 0.4f));
            Input.Press(Key.W);
            Tick(frameRate * 3 / 10);
            Input.Release(Key.W);
            Tick(1);
            var name = button.TargetLabel.Text;
            Input.Press(Key.E);
            Tick(1);
            Input.Release(Key.E);
            Play.RunUntil(() => Battle.DialogsController.CurrentDialog is LootDialog, 3);
            var title = new PlayScreens(Battle).InventoryUi.LootTitleLabel.Text;
            Assert.Equal(name, title);
            opened.Add(title);
            Play.Run(1);
            Press(Key.Escape);
            Play.RunUntil(() => Battle.DialogsController.CurrentDialog is null, 3);
        }
        Assert.True(opened.Count > 1);

        void Tick(int frames)
        {
            for (; frames > 0; frames--)
                Play.Tick(1.0 / frameRate);
        }
    }

    /// <summary>The water is opaque, and its surface is at 0.</summary>
    [Fact]
    public void HareFloatsWhereABearWades()
    {
        Enter("black_mire");
        var noise = Battle.LocationController.GeneratorNoise;
        var lake = (
            from x in Enumerable.Range(-25, 51)
            from z in Enumerable.Range(-25, 51)
            select new Vector3(x, 0, z)
        ).MinBy(noise.GetSwampValue);
        var (hare, bear) = (Spawn("hare"), Spawn("bear"));
        Play.Run(0.5);
        Assert.InRange(hare.Position.Y, -0.11f, 0);
        Assert.InRange(bear.Position.Y, -0.5f, -0.3f);

        CharacterModel Spawn(string avatar) => Location.SpawnNpcModel(avatar, lake, 0, Play.Game.Player!)!;
    }

    void Strike(CharacterModel target, CharacterModel striker) =>
        new WeaponStrike(Battle.BattleContext, striker, Play.Game.References.Weapons["club"], target).Hit(
            target,
            10,
            striker.Position,
            hitState: 0,
            isDirect: true
        );

    /// <summary>Enters the Stockade, breaks the door of the log hut and returns its position. The hut lies towards +Z.</summary>
    Vector3 EnterAtTheHut()
    {
        Enter("reaver_stockade");
        var door = Location.Builder.Walls.Single(static wall => (wall.X, wall.Y) == (23, 34));
        door.DamageBuilding(Play.Game.Player!, Location, 5000, false);
        return Location.GetWorldPosition(door);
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
