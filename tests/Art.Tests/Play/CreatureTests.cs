using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Ai;
using Emberhold.Game.Model.Ai.Behaviours;
using Emberhold.Game.Model.Ai.Graphs;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>The shipped behaviours in the real play scene.</summary>
public sealed class CreatureTests : IDisposable
{
    readonly PlayFixture play = new();

    public CreatureTests()
    {
        play.RemoveCharacters();
        Hero.SwitchConsumable(false);
        Hero.Equip.ClearCells();
    }

    CharacterModel Hero => play.Battle.Character;

    public void Dispose() => play.Dispose();

    [Fact]
    public void EveryBehaviourCanBeBuilt()
    {
        var references = play.Game.References;
        foreach (
            var description in references
                .Avatars.Values.Concat(references.AvatarExtensions.Values)
                .Select(avatar => avatar.BehaviourDescription)
                .Concat(references.Behaviours.Values)
        )
            description.Build();
    }

    [Fact]
    public void BearGrowlsOnceBeforeItHasNoticedThePlayer()
    {
        var bear = Spawn("bear", 25);
        play.RunUntil(() => bear.GetVar("has_warned") == 1);
        Assert.False(bear.States["fighting"].Activated);
    }

    [Theory]
    [InlineData("wolf")]
    [InlineData("bear")]
    [InlineData("raider")]
    [InlineData("raider_archer")]
    [InlineData("boar")]
    [InlineData("puffball")]
    [InlineData("spitcap")]
    [InlineData("mother_stump")]
    public void HunterFindsAndHurtsThePlayer(string avatar)
    {
        Spawn(avatar, 9);
        play.RunUntil(() => Hero.Health() < 100, 20);
    }

    [Theory]
    [InlineData("hare")]
    [InlineData("deer")]
    [InlineData("thief")]
    public void PreyFlees(string avatar)
    {
        var prey = Spawn(avatar, 3.5f);
        play.RunUntil(() => prey.Position.GroundDistance(Hero.Position) > 7, 8);
    }

    /// <summary>The player stands in the only way out.</summary>
    [Fact]
    public void PreyWhoseWayThePlayerBlocksIsCornered()
    {
        play.AddObstacle(Hero.Position + new Vector3(-0.7f, 0, 2), new Vector3(0.5f, 2, 4));
        play.AddObstacle(Hero.Position + new Vector3(0.7f, 0, 2), new Vector3(0.5f, 2, 4));
        play.AddObstacle(Hero.Position + new Vector3(0, 0, 4), new Vector3(2, 2, 0.5f));
        play.Run(0.1);
        var deer = Spawn("deer", 0);
        deer.SetPosition(Hero.Position + 1.2f * Vector3.UnitZ, sendEvent: true, strictConfirm: true);
        var nodes = new List<string>();
        ((StateMachineBehaviour)((ExternalBehaviour)deer.Behaviour).Behaviour).NodeChanged += nodes.Add;
        play.RunUntil(() => nodes.Contains("cornered"), 10);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void WolfHearsOnlyAPlayerWhoIsNotSneaking(bool sneaks, bool noticed)
    {
        if (sneaks)
            Hero.States.Activate(StateIds.Stealth);
        var wolf = Spawn("wolf", 4);
        wolf.Face(wolf.Position * 2 - Hero.Position);
        play.Run(2);
        Assert.Equal(noticed, wolf.TargetPlayer);
    }

    [Theory]
    [InlineData("wolf", 79, false)]
    [InlineData("wolf", 80, true)]
    [InlineData("bear", 80, true)]
    [InlineData("raider", 80, false)]
    public void BeastsSmellAnUnwashedPlayerFromAfar(string avatar, int dirt, bool noticed)
    {
        Hero.Stats["cleanliness"].SetAmount(dirt);
        var creature = Spawn(avatar, 14);
        play.Run(2);
        Assert.Equal(noticed, creature.TargetPlayer);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ReaverBehindAWallHearsOnlyAPlayerWhoWorks(bool works)
    {
        var pen = FightStages.BuildPen(play.Battle, 18, 14);
        var reaver = FightStages.Spawn(play.Battle, "raider", pen);
        play.Teleport(pen + new Vector3(0, 0, 4));
        if (works)
        {
            var resources = play.Battle.Location.ResourceObjects;
            var pebbles = resources.GetItem(resources.AddItem("pebbles")!)!;
            pebbles.SetPosition(Hero.Position + Vector3.UnitZ);
            play.Battle.BattleContext.AddAction("gather", Hero, pebbles);
        }
        for (var time = 0.0; time < 4 && !reaver.TargetPlayer; time += 0.1)
            play.Run(0.1);
        Assert.Equal(works, reaver.TargetPlayer);
    }

    [Fact]
    public void ReaverJoinsAMateWhoFightsCloseBy()
    {
        Hero.States.Activate("block_hits");
        var idle = Spawn("raider", 14);
        idle.Face(idle.Position * 2 - Hero.Position);
        play.Run(2);
        Assert.False(idle.TargetPlayer);
        Spawn("raider", 6);
        play.RunUntil(() => idle.TargetPlayer, 12);
    }

    [Theory]
    [InlineData("hound", 0)]
    [InlineData("hound", 5)]
    [InlineData("yard_hound_0", 0)]
    [InlineData("yard_hound_0", 8)]
    public void PetDoesNotStayInsideThePlayersBody(string avatar, double idleSeconds)
    {
        var pet = FightStages.Spawn(play.Battle, avatar, Hero.Position + 2 * Vector3.UnitX);
        play.Run(idleSeconds);
        play.Teleport(pet.Position + 0.1f * Vector3.UnitX);
        play.RunUntil(() => pet.Position.GroundDistance(Hero.Position) > 0.7f, 2);
    }

    [Fact]
    public void WolfThatWakesAwayFromHomeWalksBack()
    {
        var home = Hero.Position + Vector3.UnitX * 34;
        var wolf = Spawn("wolf", 20);
        wolf.SetPointOfInterest("home", home);
        wolf.SetVar("has_home", 1);
        play.RunUntil(() => wolf.Position.GroundDistance(home) < 3, 8);
    }

    [Fact]
    public void PackSharesItsTargetAndJoinsThePartyOnce()
    {
        var far = Spawn("wolf", 15);
        var near = Spawn("wolf", 5);
        play.RunUntil(() => far.TargetPlayer, 1);
        near.Behaviour.Reset();
        play.Run(0.3);
        Assert.Equal(["wolves"], near.Parties);
        Assert.Equal([far, near], play.Battle.Location.GetParty("wolves"));
    }

    [Fact]
    public void HunterGoesRoundAWall()
    {
        var pen = FightStages.BuildPen(play.Battle, 18, 14);
        play.Teleport(pen + new Vector3(0, 0, 3));
        var wolf = FightStages.Spawn(play.Battle, "wolf", pen + new Vector3(0, 0, -3));
        play.Run(1);
        Assert.False(wolf.TargetPlayer);
        wolf.SetPlayerTarget();
        play.RunUntil(() => Hero.Health() < 100, 8);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void HunterGivesUpOnWallsBetween(bool isShutIn)
    {
        var inside = FightStages.BuildPen(play.Battle, 18, 14);
        var outside = inside + new Vector3(0, 0, 5);
        play.Teleport(isShutIn ? outside : inside);
        var wolf = FightStages.Spawn(play.Battle, "wolf", isShutIn ? inside : outside);
        play.Run(0.3);
        wolf.SetPlayerTarget();
        play.RunUntil(() => !wolf.TargetPlayer, 4);
        Assert.Equal(100, Hero.Health());
    }

    [Theory]
    [InlineData("wolf", 6)]
    [InlineData("wolf", 3)]
    [InlineData("bear", 6)]
    [InlineData("bear", 3)]
    [InlineData("boar", 6)]
    [InlineData("boar", 3)]
    [InlineData("raider", 6)]
    [InlineData("raider", 3)]
    public void HunterShotFromAClosedHutRunsAway(string avatar, float distance)
    {
        var hut = FightStages.BuildPen(play.Battle, 18, 14, wall: "window");
        play.Teleport(hut);
        var hunter = FightStages.Spawn(play.Battle, avatar, hut + distance * Vector3.UnitZ);
        hunter.SetPlayerTarget();
        play.Run(3);
        hunter.Harm(
            5,
            CharacterDamageHit.FromCharacter(Hero, Hero, DamageDeliveryKind.Ability, null, Hero.Position, null, 0)
        );
        play.RunUntil(() => hunter.Position.GroundDistance(hut) > distance + 1.5f, 4);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void HunterLosesOnlyAPlayerWhoStaysOutOfSight(bool hides)
    {
        Hero.States.Activate("block_hits");
        var pen = FightStages.BuildPen(play.Battle, 18, 14);
        var wolf = FightStages.Spawn(play.Battle, "wolf", pen + new Vector3(0, 0, -3));
        play.Teleport(pen + new Vector3(0, 0, -6));
        wolf.SetPlayerTarget();
        var seconds = 0.0;
        for (; seconds < 12 && wolf.TargetPlayer; seconds += 0.1)
        {
            if (hides)
                Hero.SetPosition(pen + (pen - wolf.Position).Normalized() * 4, true, true);
            play.Run(0.1);
        }
        Assert.Equal(hides, !wolf.TargetPlayer);
        Assert.True(seconds > 3, $"Gave up after {seconds:F1} s");
    }

    [Theory]
    [InlineData("knife", 0.5, 2.4)]
    [InlineData("torch", 2.6, 6)]
    public void WolvesHesitateBeforeATorch(string weapon, double shortest, double longest)
    {
        FightStages.Equip(play.Battle, weapon);
        var wolf = Spawn("wolf", 2);
        play.RunUntil(() => wolf.States["striking"].Activated, 10);
        play.RunUntil(() => !wolf.States["striking"].Activated, 10);
        var pause = 0.0;
        for (; pause < 10 && !wolf.States["striking"].Activated; pause += 0.1)
            play.Run(0.1);
        Assert.InRange(pause, shortest, longest);
    }

    [Fact]
    public void HareCanBeRunDownWithAKnife()
    {
        const float walkSpeed = 4.2f;
        Hero.Wear("knife");
        var hare = Spawn("hare", 6);
        for (var seconds = 0.0; seconds < 20 && !hare.IsDead; seconds += 0.1)
        {
            var offset = hare.Position - Hero.Position;
            if (offset.Length() > 1.3f)
                Hero.SetPosition(Hero.Position + offset.Normalized() * walkSpeed * 0.1f, true, true);
            else
                play.World.Input.Press(Key.Space);
            play.Run(0.05);
            play.World.Input.Release(Key.Space);
            play.Run(0.05);
        }
        Assert.True(hare.IsDead);
    }

    [Fact]
    public void SnareFromTheQuickSlotLuresAHareAndHoldsIt()
    {
        Hero.TaggedEquip["quick"].Add(RaidStages.CreateStack(play.Battle, "snare", 2));
        play.Run(0.1);
        play.Press(Key.Q);
        play.Run(1.5);
        var snare = Assert.Single(play.Battle.Location.Characters);
        Assert.Equal(1, Hero.OwnedAmount("snare"));
        Assert.Null(Hero.EnemyTarget.Item);

        var hare = Spawn("hare", 7);
        play.Teleport(Hero.Position - Vector3.UnitX * 9);
        play.RunUntil(() => snare.IsDead, 20);
        play.Teleport(hare.Position - Vector3.UnitX * 1.5f);
        play.Run(10);
        Assert.InRange(hare.Position.GroundDistance(snare.Position), 0, 1.2f);
    }

    [Fact]
    public void ReaverShootsThenClubsThenBandages()
    {
        Hero.States.Activate("block_hits");
        var reaver = Spawn("raider_archer", 10);
        play.RunUntil(() => reaver.Weapon.Id == "reaver_bow", 4);
        play.Teleport(reaver.Position + (Hero.Position - reaver.Position).Normalized() * 2);
        play.RunUntil(() => reaver.Weapon.Id == "reaver_club", 6);
        Assert.Single(reaver.Inventories.GetStacksById<IInventoryStack>("bow"));
        reaver.Stats["health"].SetAmount(20);
        play.RunUntil(() => reaver.Health() > 20, 4);
        Assert.Equal(0, reaver.Inventories.StackAmount("bandage"));
    }

    [Theory]
    [InlineData("raider")]
    [InlineData("raider_captain")]
    public void ReaverThatRestsAfterABlowKeepsFacingThePlayer(string avatar)
    {
        Hero.States.Activate("block_hits");
        var reaver = Spawn(avatar, 3);
        play.RunUntil(() => reaver.States["striking"].Activated, 8);
        play.RunUntil(() => !reaver.States["striking"].Activated, 8);
        var position = reaver.Position;
        play.Teleport(position * 2 - Hero.Position);
        Assert.InRange(reaver.GetAngleTo(Hero.Position - position), 0, 5);
        Assert.Equal(position, reaver.Position);

        reaver.SetTarget("gone");
        play.Run(0.3);
        Assert.InRange(reaver.GetAngleTo(Hero.Position - position), 0, 5);
    }

    [Theory]
    [InlineData(1.5f, true, 3.1, 4.2)]
    [InlineData(1.5f, false, 2.1, 3.1)]
    [InlineData(7, true, 0.6, 1.6)]
    [InlineData(7, false, 0.6, 1.6)]
    public void OnlyAPlayerWhoStrikesFromCloseByIsGivenTheReaversWholeRest(
        float distance,
        bool strikes,
        double shortest,
        double longest
    )
    {
        Hero.States.Activate("block_hits");
        var reaver = Spawn("raider", 3);
        reaver.TakeHit(Hero);
        play.RunUntil(() => reaver.States["striking"].Activated, 8);
        play.RunUntil(() => !reaver.States["striking"].Activated, 8);
        var position = reaver.Position;
        Hero.SetPosition(position - Vector3.UnitX * distance, true, true);
        if (strikes)
            reaver.TakeHit(Hero);

        var rest = 0.0;
        for (; rest < 6 && reaver.Position == position && !reaver.States["striking"].Activated; rest += 0.1)
            play.Run(0.1);
        Assert.InRange(rest, shortest, longest);
    }

    [Theory]
    [InlineData("raider")]
    [InlineData("raider_hunter")]
    [InlineData("raider_archer", 8.6f)]
    [InlineData("raider", 5, "wave_reaver")]
    [InlineData("raider_hunter", 5, "wave_reaver")]
    [InlineData("wolf")]
    [InlineData("bear")]
    [InlineData("boar")]
    public void EnemyThatCannotCatchThePlayerStrikesTheCompanionThatBitesIt(
        string avatar,
        float distance = 5,
        string? behaviour = null
    )
    {
        Hero.States.Activate("block_hits");
        var hound = Spawn("hound", 1);
        var enemy = Spawn(avatar, distance);
        if (behaviour is not null)
            enemy.SetBehaviour(play.Game.References.Behaviours[behaviour]);
        play.RunUntil(
            () =>
            {
                Hero.SetPosition(enemy.Position - distance * Vector3.UnitX, true, true);
                return hound.Health() < 120;
            },
            12
        );
        play.RunUntil(() => enemy.TargetPlayer, 5);
    }

    [Fact]
    public void WoodcutterFellsTrees()
    {
        var trees = play.Battle.Location.ResourceObjects.Where(tree => tree.Description.Id == "spruce").ToList();
        var standing = trees.Sum(tree => tree.Amount);
        FightStages.Spawn(
            play.Battle,
            "raider_woodcutter",
            trees.First(tree => tree.Position.GroundDistance(Hero.Position) is > 25 and < 32).Position
                + Vector3.UnitX * 3
        );
        play.RunUntil(() => trees.Sum(tree => tree.Amount) < standing, 120);
    }

    [Fact]
    public void MotherStumpBreedsOncePerThirdAndSavesItsBlackboard()
    {
        Hero.States.Activate("block_hits");
        var stump = Spawn("mother_stump", 12);
        stump.Stats["health"].SetAmount(700);
        play.RunUntil(() => play.Battle.Location.Characters.Count == 4, 8);
        Assert.True(play.Battle.Location.CheckTrigger("stump_arm_1_cut"));
        Assert.False(play.Battle.Location.CheckTrigger("stump_arm_2_cut"));

        Volleys(stump).Value = 3;
        var writer = new JsonWriter(new CustomStringBuilder(1024));
        stump.Serialize(writer);
        var restored = new CharacterModel(
            "9",
            stump.AvatarDescription,
            stump.Context,
            JsonReader.ReadNode(writer.GetString())
        );
        Assert.Equal(3, Volleys(restored).Value);

        static BlackboardVariable Volleys(CharacterModel character) =>
            ((BtBehaviour)((ExternalBehaviour)character.Behaviour).Behaviour).Graph!.Blackboard["volleys"];
    }

    [Fact]
    public void WolfWithoutAiStandsStill()
    {
        var wolf = Spawn("wolf", 5);
        wolf.IsAiDriven.Value = false;
        var start = wolf.Position;
        play.Run(3);
        Assert.Equal(start, wolf.Position);
    }

    [Fact]
    public void FailingBehaviourIsReportedOnceAndCostsOnlyItsOwner()
    {
        const string broken = """
            {"type": "state_machine", "start_node": "a", "nodes": {"a": {"transitions": {}, "behaviour_tree": {"type": "activate_state", "state": "missing"}}}}
            """;
        Spawn("hare", 12)
            .SetBehaviour(
                Description.BuildTypedDescription<IBehaviourDescription>("broken", JsonReader.ReadNode(broken))
            );
        Spawn("wolf", 5);
        play.RunUntil(() => Hero.Health() < 100, 6);
        Assert.Single(play.Errors, error => error.Contains("\"hare\""));
        play.Errors.Clear();
    }

    /// <summary>The player stands and holds the attack key, without healing or dodging.</summary>
    [Theory]
    [InlineData("lone_wolf", 1, "hatchet", "", true)]
    [InlineData("wolf", 1, "spear", "fur_cap fur_coat fur_boots", true)]
    [InlineData("wolf", 2, "", "", false)]
    [InlineData("raider", 1, "spear", "cloth_shirt cloth_trousers", true)]
    [InlineData("raider", 2, "", "", false)]
    [InlineData("raider", 3, "spear", "cloth_shirt cloth_trousers", false)]
    [InlineData("boar", 1, "spear", "", true)]
    [InlineData("boar", 1, "", "", false)]
    [InlineData("bear", 1, "barbed_spear", "fur_cap fur_coat fur_trousers fur_boots", true)]
    [InlineData("bear", 1, "", "", false)]
    public void GearDecidesFights(string avatar, int count, string weapon, string clothes, bool wins)
    {
        FightStages.Equip(play.Battle, $"{weapon} {clothes}".Split(' ', StringSplitOptions.RemoveEmptyEntries));
        var enemies = Enumerable.Range(0, count).Select(i => Spawn(avatar, 9 + i)).ToList();
        for (var round = 0; round < 60 && !Hero.IsDead && !enemies.TrueForAll(enemy => enemy.IsDead); round++)
        {
            play.Press(Key.Space, 1.45);
            play.Run(0.05);
        }
        Assert.True(
            wins ? !Hero.IsDead && enemies.TrueForAll(enemy => enemy.IsDead) : Hero.IsDead,
            $"Player {Hero.Health()}, enemies {enemies.Sum(enemy => enemy.Health())}"
        );
    }

    [Fact]
    public void LeavingEndsTheFight()
    {
        var wolf = Spawn("wolf", 9);
        play.RunUntil(() => wolf.States["fighting"].Activated);
        var visit = play.Battle;
        visit.Location.Leave();
        play.RunUntil(() => !visit.IsSystemsWorking);
        Assert.False(play.Game.References.Requirements["is_hunted"].Check(visit.Location));
    }

    [Fact]
    public void OneWolfANightProwlsToThePlayerAtHome()
    {
        play.Game.Player!.Resource<ExperienceResource>("experience").LevelUp(play.Game.Player!, 3, Arguments.None);
        play.Game.DayNightTimeManager.SetDeviceTime(false, 22);
        Hero.States.Activate("block_hits");
        play.RunUntil(() => Wolves.Any(static wolf => wolf.TargetPlayer), 75);
        foreach (var wolf in Wolves.ToList())
            play.Battle.Location.Characters.RemoveItem(wolf);
        play.Run(45);
        Assert.Empty(Wolves);
    }

    IEnumerable<CharacterModel> Wolves =>
        play.Battle.Location.Characters.Where(static character => character.AvatarDescription.Id == "wolf");

    CharacterModel Spawn(string avatar, float distance) =>
        FightStages.Spawn(play.Battle, avatar, Hero.Position + Vector3.UnitX * distance);
}
