using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Client.App.Play;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Ai;
using Emberhold.Game.Model.Ai.Behaviours;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Events;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>Stampedes and night prowlers at home, and the defences against them.</summary>
[Collection(nameof(StageRun))]
public sealed class HomeDefenceTests : RaidFixture
{
    [Fact]
    public void ProwlerIsNotInTheHutWhenThePlayerComesHome()
    {
        Enter();
        var hut = FightStages.BuildPen(Battle, 18, 14);
        var outside = hut + new Vector3(0, 0, 6);
        var wolf = FightStages.Spawn(Battle, "wolf", outside);
        wolf.SetPointOfInterest("home", hut);
        Battle.Location.MarkInitialSpawnCompleted();
        CharacterPlacement.Populate(Battle.BattleContext.Player, Battle.LocationController, static _ => { });
        Assert.Equal(outside, wolf.Position);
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
    [InlineData(1, 55, 60)]
    [InlineData(2, 58, 60)]
    public void StampedeBreaksWattleButLeavesBeforeLogsFall(int grade, double earliest, double latest)
    {
        Enter();
        Play.Teleport(FightStages.BuildPen(Battle, 18, 14, grade));
        Play.Game.Player!.GlobalMapMovement.TrySpawnEvent("horde");
        Play.Run(4);
        Assert.Empty(Living("boar"));

        Announce(0);
        Play.RunUntil(() => Living("boar").Count == 6, 4);
        var start = Play.Game.TsNow.Now;
        Play.RunUntil(() => Hero.Health() < 100 || !Location.CheckTrigger("stampede"), 75);
        Assert.InRange(Play.Game.TsNow.Now - start, earliest, latest);
        if (Hero.Health() < 100)
            return;
        Assert.Equal((1, 1), (Resource("stampedes_survived").GetAmount(), Hero.OwnedAmount("boar_skull")));
        Play.RunUntil(() => IsShown(Play.World.Texts.Translate("speech_stampede_over")), 3);
        var wall = Location.Builder.Walls.First(static wall => !wall.IsBroken);
        wall.DamageBuilding(Play.Game.Player, Location, 10, awardSiegeReward: false);
        Play.RunUntil(() => Living("boar").Count == 0, 12);
        Assert.Equal(wall.Description.Health, wall.Health);
    }

    [Fact]
    public void BoarOnItsWayHomeLeavesAWallThatItTouches()
    {
        Enter();
        var pen = FightStages.BuildPen(Battle, 18, 14);
        var boar = FightStages.Spawn(Battle, "boar", pen + new Vector3(1, 0, 4));
        boar.SetBehaviour(Play.Game.References.Behaviours["keeper"]);
        new Agent(Battle.BattleContext, boar).Walk([boar.Position, pen + Vector3.UnitX], 1);
        Play.RunUntil(() => boar.Position.GroundDistance(pen) < 3, 3);
        Play.Run(0.5);
        Assert.Empty(Location.Actions.Current.OfType<AttackWallLocationAction>());
    }

    /// <summary>One of them has run into the wall on its way round.</summary>
    [Fact]
    public void BoarsLeaveTheWallsOnceTheStampedeIsOver()
    {
        Enter();
        Play.Teleport(FightStages.BuildPen(Battle, 18, 14, 2));
        Play.Game.Player!.GlobalMapMovement.TrySpawnEvent("horde");
        Announce(0);
        Play.RunUntil(() => Battering().Any(static boar => CurrentNode(boar) == "sidestep"), 60);
        Location.SetTrigger("stampede", false);
        Play.Run(0.5);
        Assert.Empty(Battering());

        IEnumerable<CharacterModel> Battering() =>
            Location.Actions.Current.OfType<AttackWallLocationAction>().Select(static action => action.Character);

        static string CurrentNode(CharacterModel boar) => ((StateMachineBehaviour)boar.Behaviour).CurrentNode;
    }

    [Fact]
    public void CompanionOutsideFightsTheStampedeUntilItIsBeatenAndThenShelters()
    {
        Enter();
        var pen = FightStages.BuildPen(Battle, 18, 14, 2);
        Play.Teleport(pen);
        var hound = FightStages.Spawn(Battle, "hound", pen - 3.2f * Vector3.UnitZ);
        Announce(0);
        Play.RunUntil(() => Living("boar").Count == 6, 4);
        Play.RunUntil(() => Living("boar").Count == 5, 20);
        Assert.InRange(hound.Health(), 1, 119);

        Play.RunUntil(() => hound.Position.GroundDistance(pen) < 1.5f, 30);
        Play.RunUntil(() => !Location.CheckTrigger("stampede"), 60);
        Assert.InRange(Living("boar").Count, 4, 5);

        Play.RunUntil(() => hound.Health() == 120, 15);
    }

    [Fact]
    public void CompanionInTheHutOnlyGrowlsAtBoarsOutside()
    {
        Enter();
        var (pen, hound) = LetHoundGrowl();
        Play.Run(10);
        Assert.InRange(hound.Position.GroundDistance(pen), 0, 1.5f);
        Assert.Equal((6, 0), (Living("boar").Count, Resource("pet_weariness").GetAmount()));
    }

    [Fact]
    public void CompanionShutInTheHutJoinsAFightRightOutsideItsWall()
    {
        Enter();
        var hut = FightStages.BuildPen(Battle, 18, 14);
        Play.Teleport(hut + 3.2f * Vector3.UnitX);
        FightStages.Spawn(Battle, "hound", hut + Vector3.UnitX);
        var wolf = FightStages.Spawn(Battle, "wolf", hut + 7 * Vector3.UnitX);
        var health = wolf.Health();
        Play.RunUntil(() => wolf.Health() < health, 15);
    }

    [Fact]
    public void GrowlingCompanionDoesATrickAtOnce()
    {
        Enter();
        LetHoundGrowl();
        Hero.States.Activate("asking_pet_to_sit");
        Play.RunUntil(() => Playing("Sounds/puppy_0").Count > 0, 1);
    }

    [Fact]
    public void BoarLeavesTheWallItBattersOnceThePlayerHasMovedOn()
    {
        Enter();
        var (pen, boar) = LetBoarBatterAWall();
        var position = boar.Position;
        Play.Run(15);
        Assert.Equal(position, boar.Position);
        Play.Teleport(pen + new Vector3(-1.2f, 0, 0.8f));
        Play.RunUntil(() => boar.Position != position, 10);
    }

    [Fact]
    public void BoarThatTurnsAwayFromAWallWalksOn()
    {
        Enter();
        var boar = LetBoarBatterAWall().Boar;
        boar.SetBehaviour(Play.Game.References.Behaviours["keeper"]);
        Battle.BattleContext.CancelActions(boar);
        Play.Run(0.2);
        var goal = boar.Position + 2 * Vector3.UnitZ;
        new Agent(Battle.BattleContext, boar).Walk([boar.Position, goal], 1);
        Play.RunUntil(() => boar.Position.GroundDistance(goal) < 0.3f, 3);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DoorStaysShutForAPlayerWhoPassesItWhileABoarIsOutside(bool hasBoar)
    {
        Enter();
        var (hut, hatch) = BuildHutWithDoor(hasBoar);
        Play.Teleport(hut + new Vector3(0.8f, 0, 1.3f));
        Input.Press(Key.A);
        Input.Press(Key.S);
        Play.RunUntil(() => Hero.Position.X < hut.X - 0.8f, 2);
        Assert.Equal(!hasBoar, hatch.IsOpen);
    }

    [Theory]
    [InlineData(Key.S)]
    [InlineData(Key.D)]
    [InlineData(Key.S, Key.D)]
    public void OneDirectionKeyOpensTheDoorToFleeHomeFromABoar(params Key[] keys)
    {
        Enter();
        var (hut, hatch) = BuildHutWithDoor(hasBoar: true);
        Play.Teleport(hut + new Vector3(-1, 0, 2.8f));
        Assert.False(hatch.IsOpen);
        foreach (var key in keys)
            Input.Press(key);
        Play.RunUntil(() => hatch.IsOpen, 0.5);
    }

    [Theory]
    [InlineData(Key.A, Key.W)]
    [InlineData(Key.W, Key.A)]
    public void OnlyTwoDirectionKeysOpenTheDoorFromInsideToABoar(Key first, Key second)
    {
        Enter();
        var (hut, hatch) = BuildHutWithDoor(hasBoar: true);
        Play.Teleport(hut + new Vector3(-1, 0, 1.3f));
        Input.Press(first);
        Play.Run(0.25);
        Assert.False(hatch.IsOpen);
        Input.Press(second);
        Play.RunUntil(() => hatch.IsOpen, 0.5);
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
        Announce(0);
        Play.RunUntil(() => Living("boar").Count == 6, 4);
        var wall = Location.Builder.Walls.First(static wall => !wall.IsBroken);
        wall.DamageBuilding(Play.Game.Player, Location, 10, awardSiegeReward: false);
        if (hasDied)
            Hero.HarmSelf(1000);

        RestartEvents();

        Assert.Equal(wall.Description.Health, wall.Health);
        Assert.Empty(Living("boar"));
        Assert.True(Play.Game.Player!.GlobalMapMovement.Events["horde"].IsVisible);
        Assert.Equal(expectedSeconds, SecondsLeft!.Value, tolerance: 1);
        Assert.Equal(0, Resource("stampedes_survived").GetAmount());
    }

    [Fact]
    public void LaterHerdThatKilledThePlayerDoesNotComeBackAtOnce()
    {
        Enter();
        Announce(0);
        Play.RunUntil(() => Living("boar").Count == 6, 4);
        Hero.HarmSelf(1000);

        RestartEvents();

        Assert.Empty(Living("boar"));
        Assert.Null(SecondsLeft);
    }

    [Theory]
    [InlineData(-2, 150)]
    [InlineData(10, 150)]
    [InlineData(200, 200)]
    public void ArrivingAtHomeLeavesTimeToTakeCoverFromTheStampede(int secondsLeft, int expected)
    {
        Enter();
        Play.Run(4);
        Announce(secondsLeft);

        RestartEvents();

        Assert.Equal(expected, SecondsLeft!.Value, 1.0);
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
            Announce(secondsLeft);
            Play.Run(2);
            Assert.True(clock.IsInProgress);
            Assert.InRange(clock.Counter, 301 - secondsLeft, 302 - secondsLeft);
            Play.Run(5);
        }
    }

    [Fact]
    public void StampedeArrivesOnceNoWindowIsOpen()
    {
        Enter();
        Play.Game.Player!.GlobalMapMovement.TrySpawnEvent("horde");
        Play.Game.ModelView.DialogsModel.Open("stats");
        Announce(0);
        Play.Run(4);
        Assert.Empty(Living("boar"));
        Battle.DialogsController.HideDialog();
        Play.RunUntil(() => Living("boar").Count == 6, 4);
    }

    [Fact]
    public void HomeKeepsOnlyTheLastHerdsBodiesThatHoldSomething()
    {
        Enter();
        for (var herd = 0; herd < 2; herd++)
        {
            Announce(0);
            Play.RunUntil(() => Living("boar").Count > 0, 4);
            Assert.DoesNotContain(Location.Characters, static boar => boar.IsDead);
            Living("boar").ForEach(static boar => boar.Stats["health"].SetAmount(0));
            Play.RunUntil(() => !Location.CheckTrigger("stampede"), 4);
        }
        var (bodies, searched) = (Location.Characters.Count, Location.Characters.First());
        searched.Inventories.ClearCells();

        Play.Revisit();

        Assert.Equal((bodies - 1, false), (Location.Characters.Count, Location.Characters.Contains(searched)));
    }

    [Theory]
    [InlineData("steel", 1)]
    [InlineData("hide", 3)]
    public void HerdLeavesTheBodyInWhichThePlayerHasPutSomething(string item, int amount)
    {
        Enter();
        var place = Hero.Position + 9 * Vector3.UnitX;
        var (chest, other) = (FightStages.Spawn(Battle, "boar", place), FightStages.Spawn(Battle, "boar", place));
        Living("boar").ForEach(static boar => boar.Stats["health"].SetAmount(0));
        chest.Inventories.Give(item, amount);

        Announce(0);
        Play.RunUntil(() => Living("boar").Count > 0, 4);

        Assert.Equal((true, false), (Location.Characters.Contains(chest), Location.Characters.Contains(other)));
    }

    [Fact]
    public void StampedeClockWaitsForThePlayerToComeHome()
    {
        Enter("old_quarry");
        Play.Game.Engine.Add(new QuestProgressSystem(Play.Game.Player!, Play.Game.LocationsManager));
        Announce(2);
        Play.Run(5);
        Assert.Equal(150, Play.Game.Player!.Quests["stampede_clock"].Counter);
        Assert.True(Play.Game.Player.GlobalMapMovement.Events["horde"].IsVisible);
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

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ProwlerTakesThePlaceOfTheLastOne(bool isDead)
    {
        Enter();
        var player = Play.Game.Player!;
        ((ExperienceResource)Resource("experience")).LevelUp(player, 4, Arguments.None);
        var last = Location.Characters.CreateAvatar("lone_wolf", Hero.Position + Vector3.UnitX * 30, player)!;
        if (isDead)
            last.Stats["health"].SetAmount(0);
        Play.Game.DayNightTimeManager.SetDeviceTime(false, 23);
        Play.RunUntil(() => !Location.Characters.Contains(last), 45);
        Assert.Single(Location.Characters);
    }

    [Fact]
    public void LitWardTurnsTheStampedeAway()
    {
        Enter();
        Resource("ward_lit_until").SetAmount(Play.Game.TsNow.Now + 100);
        Announce(0);
        Play.RunUntil(() => SecondsLeft is null, 4);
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
        Assert.True(IsShown("The stakes wound you"));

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

    /// <param name="hasBoar">Whether a boar stands outside the door.</param>
    (Vector3 Hut, BuilderHatchController Hatch) BuildHutWithDoor(bool hasBoar)
    {
        var hut = BuildHut("door", out var door);
        if (hasBoar)
            FightStages.Spawn(Battle, "boar", hut + new Vector3(-1, 0, 4)).IsAiDriven.Value = false;
        return (hut, ((WallStructureController)Battle.BuilderController.GetBuildingController(door)!).Hatch!);
    }

    /// <summary>The player and the hound are in a pen with windows, and the herd is outside.</summary>
    (Vector3 Pen, CharacterModel Hound) LetHoundGrowl()
    {
        var pen = FightStages.BuildPen(Battle, 18, 14, 2, "window");
        Play.Teleport(pen);
        var hound = FightStages.Spawn(Battle, "hound", pen + Vector3.UnitZ);
        Announce(0);
        Play.RunUntil(() => Living("boar").Count == 6, 4);
        Play.RunUntil(() => Playing("Sounds/snarl_0").Count > 0, 20);
        return (pen, hound);
    }

    /// <summary>The player is in a pen of logs, and a boar of the herd at the wall nearest to them.</summary>
    (Vector3 Pen, CharacterModel Boar) LetBoarBatterAWall()
    {
        var pen = FightStages.BuildPen(Battle, 18, 14);
        Play.Teleport(pen + new Vector3(1.3f, 0, 0.8f));
        Location.SetTrigger("stampede", true);
        var boar = FightStages.Spawn(Battle, "boar", pen + new Vector3(1, 0, 5));
        boar.SetBehaviour(Play.Game.References.Behaviours["stampede_boar"]);
        Play.RunUntil(() => Location.Builder.Walls.Any(static wall => wall.Health < wall.Description.Health), 8);
        return (pen, boar);
    }

    double? SecondsLeft => Stampede.GetSecondsLeft(Play.Game.Player!);

    void Announce(double secondsLeft) => Play.Game.Player!.GlobalMapMovement.Events["horde"].SetTs(secondsLeft);

    IBuilding Build(string id, int x) => Location.AddFurniture(Play.Game.Player!, id, x, 14);
}
