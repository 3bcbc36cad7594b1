using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>The attack key with the shipped data.</summary>
public sealed class AttackKeyTests : RaidFixture
{
    public AttackKeyTests()
    {
        Enter();
        Hero.States.Activate("block_hits");
        Arm("spear");
    }

    [Theory]
    [InlineData("standing")]
    [InlineData("walking")]
    [InlineData("busy")]
    public void HeldKeyStrikesAnEnemyThatComesIntoReachLater(string since)
    {
        if (since == "walking")
            Input.Press(Key.W);
        if (since == "busy")
            Hero.States.Activate(StateIds.Busy);
        Play.Run(0.3);
        Input.Press(Key.Space);
        Play.Run(3);
        Hero.States.Deactivate(StateIds.Busy);
        var wolf = Place("wolf", 1.8f);
        Play.Run(0.3);
        if (since == "walking")
        {
            Assert.Equal(90, wolf.Health());
            Input.Release(Key.W);
            Play.Run(0.3);
            wolf.SetPosition(Hero.Position + Vector3.UnitX * 1.8f, true, true);
        }
        Play.Run(2.5);
        Assert.True(wolf.Health() < 90);

        Input.Release(Key.Space);
        Play.Run(1.2);
        var rest = wolf.Health();
        Play.Run(2);
        Assert.Equal(rest, wolf.Health());
    }

    /// <summary>With a belt crossbow, the sensor finds targets beyond the edge of the screen.</summary>
    [Theory]
    [InlineData("wolf", 4.5f, "", true, false)]
    [InlineData("wolf", 8, "bolt", false, true)]
    [InlineData("hare", 4, "", false, false)]
    [InlineData("deer", 4, "bolt", false, true)]
    [InlineData("powder_keg", 4, "", false, false)]
    public void OnlyAnEnemyInThePictureIsApproached(
        string avatar,
        float distance,
        string bolt,
        bool approaches,
        bool refuses
    )
    {
        if (bolt != "")
            Hero.TaggedEquip["crossbow"].Add(RaidStages.CreateStack(Battle, bolt, 1));
        var (start, target) = (Hero.Position, Place(avatar, distance));
        target.IsAiDriven.Value = false;
        Play.Run(0.2);
        Input.Press(Key.Space);
        Play.Run(0.5);
        Assert.Equal(refuses, IsShown("Too far away"));
        Play.Run(1.5);
        Assert.Equal(approaches, Hero.Position.GroundDistance(start) > 1);
    }

    [Fact]
    public void HeldKeyDoesNotGoOnToHarmlessAnimalsAfterAKill()
    {
        var (wolf, hare) = (Place("wolf", 1.8f), Place("hare", 4.5f));
        hare.IsAiDriven.Value = false;
        wolf.Stats["health"].SetAmount(1);
        Input.Press(Key.Space);
        Play.Run(2);
        Assert.True(wolf.IsDead);
        var position = Hero.Position;
        Play.Run(2);
        Assert.Equal((position, 12), (Hero.Position, hare.Health()));

        Play.Teleport(hare.Position - Vector3.UnitX * 1.8f);
        Play.Run(2);
        Assert.True(hare.Health() < 12);
    }

    /// <summary>The belt crossbow could reach the deer.</summary>
    [Fact]
    public void HeldKeySaysNothingAboutTheNextAnimalAfterAKill()
    {
        Hero.TaggedEquip["crossbow"].Add(RaidStages.CreateStack(Battle, "bolt", 1));
        var (wolf, deer) = (Place("wolf", 1.8f), Place("deer", 4));
        deer.SetBehaviour(Play.Game.References.Behaviours["keeper"]);
        wolf.Stats["health"].SetAmount(1);
        Input.Press(Key.Space);
        Play.RunUntil(() => Hero.EnemyTarget.Item == deer, 3);
        Play.Run(2);
        Assert.False(IsShown("Too far away"));
    }

    [Fact]
    public void ApproachWaitsAtADangerZoneUntilTheBlowHasLanded()
    {
        var (captain, sweep) = StartSweep();
        Input.Press(Key.Space);
        for (; !sweep.CastCompleted; Play.Run(0.1))
            Assert.False(sweep.Endangers(Hero.Position, margin: 0));
        Play.RunUntil(() => Hero.Position.GroundDistance(captain.Position) < 2.5f, 2);
    }

    [Fact]
    public void HeroDoesNotRunOnTheSpotAtADangerZone()
    {
        var (_, sweep) = StartSweep();
        Input.Press(Key.Space);
        var (standing, running) = (0, 0);
        while (!sweep.CastCompleted)
        {
            var before = Hero.Position;
            Play.Run(1.0 / 30);
            if (before.GroundDistance(Hero.Position) >= 0.001f)
                continue;
            standing++;
            if (Battle.PlayerView.CurrentSpeed > 0.5f)
                running++;
        }
        Assert.True(running <= 5, $"{running} of {standing} frames without movement show a running hero");
    }

    [Fact]
    public void PowderKegNeedsAPressOfItsOwn()
    {
        Arm("scattergun");
        var (wolf, keg) = (Place("wolf", 1.6f), Place("powder_keg", -4.6f));
        wolf.Stats["health"].SetAmount(1);
        Input.Press(Key.Space);
        Play.Run(5);
        Assert.True(wolf.IsDead);
        Assert.Equal(500, keg.Health());

        Input.Release(Key.Space);
        Hero.Face(keg.Position);
        Play.Run(0.3);
        Input.Press(Key.Space);
        Play.RunUntil(() => keg.Health() < 500, 2);

        // A lit keg cannot be hit any more.
        Play.Run(0.5);
        Assert.Equal((false, null), (keg.IsDead, Hero.EnemyTarget.Item));
    }

    [Fact]
    public void BlowAtAnEnemyBehindAWallSaysWhyItDoesNothing()
    {
        var pen = FightStages.BuildPen(Battle, 18, 14);
        Play.Teleport(pen + new Vector3(0, 0, 1.2f));
        var boar = FightStages.Spawn(Battle, "boar", pen + new Vector3(0, 0, 3.2f));
        boar.IsAiDriven.Value = false;
        Input.Press(Key.Space);
        Play.RunUntil(() => IsShown("Something is in the way"), 3);
        Assert.Equal(70, boar.Health());
    }

    [Fact]
    public void EnemyInTheOpenIsMarkedBeforeANearerOneBehindAWall()
    {
        var pen = FightStages.BuildPen(Battle, 18, 14);
        Play.Teleport(pen + new Vector3(0, 0, 3.8f));
        var (penned, free) = (Spawn(0.6f), Spawn(7.8f));
        Play.Run(0.5);
        Assert.Equal(free, Hero.EnemyTarget.Item);
        Assert.True(penned.Position.GroundDistance(Hero.Position) < free.Position.GroundDistance(Hero.Position));

        CharacterModel Spawn(float distance)
        {
            var wolf = FightStages.Spawn(Battle, "wolf", pen + new Vector3(0, 0, distance));
            wolf.IsAiDriven.Value = false;
            return wolf;
        }
    }

    /// <summary>The boar behind the wall is nearer and fights, and the other stands in front of the window.</summary>
    [Theory]
    [InlineData("bow", false)]
    [InlineData("bow", true)]
    [InlineData("scattergun", false)]
    [InlineData("mortar", false)]
    public void ShotFromAHutHitsTheBoarInFrontOfTheWindow(string weapon, bool isAimedBeforeTheOtherHides)
    {
        Arm(weapon);
        var hut = BuildHut("window", out _);
        Play.Teleport(hut + new Vector3(-1, 0, 0.5f));
        var hidden = Spawn("boar", hut + new Vector3(1.2f, 0, 2.7f), fights: true);
        var visible = Spawn("boar", hut + new Vector3(-1, 0, 4.4f), fights: false);
        if (isAimedBeforeTheOtherHides)
            hidden.SetPosition(hut + new Vector3(-1, 0, 2.7f), true, true);
        Play.Run(0.5);
        Assert.Equal(isAimedBeforeTheOtherHides ? hidden : visible, Hero.EnemyTarget.Item);

        Input.Press(Key.Space);
        Play.Run(0.3);
        hidden.SetPosition(hut + new Vector3(1.2f, 0, 2.7f), true, true);
        Play.Run(1);
        Input.Release(Key.Space);
        Play.RunUntil(() => visible.Health() < 70, 1);
        Assert.Equal(70, hidden.Health());
    }

    [Fact]
    public void BlowStrikesTheOtherBoarInTheWindowWhenTheFirstHidesBehindTheWall()
    {
        var hut = BuildHut("window", out _);
        Play.Teleport(hut + new Vector3(-1, 0, 1.4f));
        var hidden = Spawn("boar", hut + new Vector3(-0.5f, 0, 2.8f), fights: true);
        var visible = Spawn("boar", hut + new Vector3(-1.5f, 0, 2.8f), fights: false);
        Play.Run(0.5);
        Assert.Equal(hidden, Hero.EnemyTarget.Item);
        Input.Press(Key.Space);
        Play.Run(0.1);
        hidden.SetPosition(hut + new Vector3(1.2f, 0, 2.8f), true, true);
        Play.Run(0.1);
        Assert.Equal(visible, Hero.EnemyTarget.Item);
        Input.Release(Key.Space);
        Play.RunUntil(() => visible.Health() < 70, 1);
        Assert.Equal(visible, Battle.PlayerView.Target.Item?.Model);
    }

    [Fact]
    public void ShellFallsOnNobodyOutsideItsMarkedZoneWhenTheTargetHides()
    {
        Arm("mortar");
        var hut = BuildHut("window", out _);
        Play.Teleport(hut + new Vector3(-1, 0, 0.5f));
        var hidden = Spawn("boar", hut + new Vector3(-1, 0, 4), fights: true);
        var visible = Spawn("boar", hut + new Vector3(-1, 0, 8), fights: false);
        Play.Run(0.5);
        Assert.Equal(hidden, Hero.EnemyTarget.Item);
        Press(Key.Space);
        hidden.SetPosition(hut + new Vector3(1.2f, 0, 2.7f), true, true);
        Play.Run(0.1);
        Assert.Equal(visible, Hero.EnemyTarget.Item);
        Play.Run(2);
        Assert.Equal((70, 70), (hidden.Health(), visible.Health()));
    }

    /// <summary>A wolf in a pen, a keg, and another wolf in the open, the farthest, unless it is null.</summary>
    [Theory]
    [InlineData(false, false, "free")]
    [InlineData(true, null, "penned")]
    [InlineData(true, false, "free")]
    [InlineData(false, true, "free")]
    [InlineData(true, true, "free")]
    public void AttackerComesBeforeNearerTargetsAndOneInTheOpenFirst(
        bool pennedFights,
        bool? freeFights,
        string expected
    )
    {
        Arm("bow");
        var pen = FightStages.BuildPen(Battle, 18, 14);
        Play.Teleport(pen + new Vector3(0, 0, 3.8f));
        var targets = new Dictionary<string, CharacterModel>
        {
            ["penned"] = Spawn("wolf", pen + new Vector3(0, 0, 0.6f), pennedFights),
            ["keg"] = Spawn("powder_keg", pen + new Vector3(0, 0, 8.4f), fights: false),
        };
        if (freeFights is { } fights)
            targets["free"] = Spawn("wolf", pen + new Vector3(6, 0, 6), fights);
        Play.Run(0.5);
        Assert.Equal(targets[expected], Hero.EnemyTarget.Item);
    }

    /// <summary>The player faces east, with a wolf in front or behind, and a harmless target at an angle from there.</summary>
    [Theory]
    [InlineData("powder_keg", 180, 7, false, "wolf")]
    [InlineData("powder_keg", 180, 20, false, "")]
    [InlineData("powder_keg", 0, 7, false, "powder_keg")] // The blast would hit the wolf.
    [InlineData("powder_keg", 0, -7, false, "wolf")]
    [InlineData("powder_keg", 0, 11, false, "")]
    [InlineData("powder_keg", 0, 20, true, "powder_keg")]
    [InlineData("deer", 0, 11, true, "")]
    [InlineData("deer", 90, 11, true, "")]
    [InlineData("deer", 90, 11, false, "deer")]
    [InlineData("deer", 90, 7, false, "wolf")]
    public void HarmlessTargetIsSkippedWhileAShotIsProbablyMeantForAnEnemy(
        string avatar,
        float angle,
        float distance,
        bool fights,
        string expected
    )
    {
        Arm("bow");
        var place = Hero.Position + Angles.Direction(90 + angle) * 5;
        FightStages.Spawn(Battle, avatar, place).IsAiDriven.Value = false;
        SetFighting(Place("wolf", distance), fights);
        Hero.Face(Hero.Position + Vector3.UnitX);
        Play.Run(0.7);
        Assert.Equal(expected, (Hero.EnemyTarget.Item as CharacterModel)?.AvatarDescription.Id ?? "");
    }

    [Fact]
    public void DeerInFrontIsATargetWhileAnAttackerIsShutInFarAway()
    {
        var pen = FightStages.BuildPen(Battle, 18, 14);
        Play.Teleport(pen + new Vector3(0, 0, 9));
        Spawn("wolf", pen, fights: true);
        var deer = Spawn("deer", Hero.Position + Vector3.UnitX * 1.6f, fights: false);
        Hero.Face(deer.Position);
        Play.Run(0.7);
        Assert.Equal(deer, Hero.EnemyTarget.Item);
    }

    /// <summary>The keg is nearer and in the open.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ShotAtAReaverBehindAWallLightsNoKeg(bool isFighting)
    {
        Arm("bow");
        var pen = FightStages.BuildPen(Battle, 18, 14);
        Play.Teleport(pen + new Vector3(0, 0, 3.8f));
        var keg = FightStages.Spawn(Battle, "powder_keg", pen + new Vector3(0, 0, 8.4f));
        var reaver = Spawn("raider", pen, isFighting);
        Hero.Face(keg.Position);
        Play.Run(0.7);
        Assert.Equal(reaver, Hero.EnemyTarget.Item);

        Input.Press(Key.Space);
        Play.Run(2);
        Input.Release(Key.Space);
        Play.RunUntil(() => IsShown("No clear shot"), 1);
        Assert.Equal(500, keg.Health());
    }

    /// <summary>The reaver behind the wall is in range, and the archer in the open is not.</summary>
    [Theory]
    [InlineData("spear", 8, true, false)]
    [InlineData("bow", 11, true, false)]
    [InlineData("spear", 8, false, true)]
    [InlineData("spear", 20, true, true)]
    public void EnemyBehindAWallIsNoTargetWhileAnAttackerIsInPlainView(
        string weapon,
        float distance,
        bool fights,
        bool isChosen
    )
    {
        Arm(weapon);
        var pen = FightStages.BuildPen(Battle, 18, 14);
        Play.Teleport(pen + new Vector3(0, 0, 3.8f));
        var penned = Spawn("raider", pen + new Vector3(0, 0, 0.6f), fights: true);
        SetFighting(Place("raider_archer", distance), fights);
        Play.Run(0.7);
        Assert.Equal(isChosen ? penned : null, Hero.EnemyTarget.Item);

        Press(Key.Space);
        Play.Run(0.5);
        Assert.Equal(!isChosen, IsShown("Too far away"));
    }

    [Theory]
    [InlineData(2, 1, true)]
    [InlineData(2, -1, false)]
    [InlineData(7, 1, false)]
    public void BlowBesideAKegSaysThatItIsTooClose(float distance, int facing, bool isSaid)
    {
        var keg = Place("powder_keg", distance);
        Hero.Face(Hero.Position + Vector3.UnitX * facing);
        Play.Run(0.5);
        Press(Key.Space);
        Play.Run(0.5);
        Assert.Equal((isSaid, 500), (IsShown("Shoot the keg from further away"), keg.Health()));
    }

    [Fact]
    public void SurplusTapAfterAKillSparesTheKegBesideTheEnemy()
    {
        Arm("arbalest");
        var (raider, keg) = (Place("raider", 4.4f), Place("powder_keg", 5));
        SetFighting(raider, true);
        raider.Stats["health"].SetAmount(1);
        Hero.Face(raider.Position);
        Play.Run(0.5);
        Press(Key.Space);
        Play.RunUntil(() => raider.IsDead, 3);
        Play.Run(0.3);
        Press(Key.Space);
        Play.Run(2);
        Assert.Equal((500, keg), (keg.Health(), Hero.EnemyTarget.Item));
    }

    [Fact]
    public void AimStaysOnOneOfTwoAttackersAtTheSameDistance()
    {
        var (left, right) = (Place("wolf", 2), Place("boar", -2));
        SetFighting(left, true);
        SetFighting(right, true);
        Play.Run(0.5);
        var (target, origin) = (Hero.EnemyTarget.Item, Hero.Position);
        for (var i = 0; i < 10; i++)
        {
            Play.Teleport(origin + Vector3.UnitX * (i % 2 == 0 ? 0.2f : -0.2f));
            Assert.Equal(target, Hero.EnemyTarget.Item);
        }
    }

    [Fact]
    public void ApproachEndsWhenTheEnemyGetsBehindAWall()
    {
        var pen = FightStages.BuildPen(Battle, 18, 14);
        Play.Teleport(pen + new Vector3(-1, 0, 4));
        var reaver = FightStages.Spawn(Battle, "raider", pen + new Vector3(3.5f, 0, 4));
        reaver.IsAiDriven.Value = false;
        Play.Run(0.4);
        Input.Press(Key.Space);
        Play.Run(0.3);
        reaver.SetPosition(pen + new Vector3(-0.5f, 0, -4), true, true);
        var position = Hero.Position;
        Play.Run(2);
        Assert.InRange(Hero.Position.GroundDistance(position), 0, 0.6f);
    }

    [Theory]
    [InlineData("simple", false)]
    [InlineData("window", true)]
    public void PowderKegBehindAWallIsATargetOnlyThroughAWindow(string wall, bool isTarget)
    {
        Arm("bow");
        var pen = FightStages.BuildPen(Battle, 18, 14, wall: wall);
        Play.Teleport(pen + new Vector3(1, 0, 1.2f));
        var keg = FightStages.Spawn(Battle, "powder_keg", pen + new Vector3(1, 0, 5.6f));
        Hero.Face(keg.Position);
        Play.Run(0.5);
        Assert.Equal(isTarget ? keg : null, Hero.EnemyTarget.Item);

        Play.Teleport(keg.Position + Vector3.UnitZ * 4.4f);
        Hero.Face(keg.Position);
        Play.Run(0.5);
        Assert.Equal(keg, Hero.EnemyTarget.Item);
    }

    [Theory]
    [InlineData("bow")]
    [InlineData("arbalest")]
    public void HeldShotSaysThatItLeavesOnRelease(string weapon)
    {
        Arm(weapon);
        Place("deer", 4).IsAiDriven.Value = false;
        Play.Run(0.3);
        Input.Press(Key.Space);
        Play.Run(2);
        Assert.False(IsShown("Let go of the key to shoot"));
        Play.RunUntil(() => IsShown("Let go of the key to shoot"), 2);
    }

    /// <summary>The dog or a trap kills the first reaver.</summary>
    [Theory]
    [InlineData("bow", 0.5, 0.4)]
    [InlineData("arbalest", 1, 0.6)]
    public void DrawGoesOnWithTheNextEnemyWhenAnotherKillsTheTarget(string weapon, double before, double after)
    {
        Arm(weapon);
        var (first, second) = (Place("raider", 4), Place("raider", 6));
        first.IsAiDriven.Value = second.IsAiDriven.Value = false;
        Play.Run(0.5);
        var health = second.Health();
        Input.Press(Key.Space);
        Play.Run(before);
        first.Stats["health"].SetAmount(0);
        Play.Run(after);
        Input.Release(Key.Space);
        Play.Run(0.5);
        Assert.True(second.Health() < health);
    }

    [Theory]
    [InlineData(0.1, "", true)]
    [InlineData(0.4, "", true)]
    [InlineData(0.8, "", false)]
    [InlineData(0.4, "stun", false)]
    [InlineData(0.4, "window", false)]
    public void BowReleasedBeforeItIsDrawnSaysThatTheKeyMustBeHeld(double held, string interruption, bool isSaid)
    {
        Arm("bow");
        Place("deer", 4).IsAiDriven.Value = false;
        Play.Run(0.3);
        Input.Press(Key.Space);
        Play.Run(held);
        if (interruption == "stun")
            Hero.States.Activate(StateIds.Stun);
        if (interruption == "window")
            Battle.OpenDialog("stats");
        Play.Run(0.1);
        Input.Release(Key.Space);
        Play.Run(0.3);
        Assert.Equal(isSaid, IsShown("Hold the key longer to draw the bow"));
    }

    [Theory]
    [InlineData("arbalest", 1.7, 0)]
    [InlineData("bow", 0.8, 0)]
    [InlineData("arbalest", 1.2, 0.03)] // Released before it is spanned.
    [InlineData("arbalest", 0.5, 0.9)]
    public void EveryPullShootsHoweverSoonTheKeyIsPressedAgain(string weapon, double held, double pause)
    {
        Arm(weapon);
        var raider = Place("raider", 4);
        SetFighting(raider, true);
        raider.States.Activate("block_hits");
        Play.Run(0.3);
        var durability = Hero.WeaponStack!.Durability;
        for (var i = 0; i < 3; i++)
        {
            Input.Press(Key.Space);
            Play.Run(held);
            Input.Release(Key.Space);
            if (pause > 0)
                Play.Run(pause);
        }
        Play.Run(1.4);
        Assert.Equal(3, durability - Hero.WeaponStack!.Durability);
    }

    [Fact]
    public void DialogEndsAHeldAttack()
    {
        Input.Press(Key.Space);
        Play.Run(0.3);
        Play.Game.ModelView.DialogsModel.Open("stats");
        Play.Run(0.3);
        Input.Release(Key.Space);
        Play.Run(0.3);
        Battle.DialogsController.HideDialog();
        var wolf = Place("wolf", 1.8f);
        Play.Run(3);
        Assert.Equal(90, wolf.Health());
    }

    /// <summary>A reaver captain within reach of the approach begins its area attack.</summary>
    (CharacterModel Captain, IWeaponAttackLocationAction Sweep) StartSweep()
    {
        var captain = Place("raider_captain", 4.2f);
        captain.SetBehaviour(Play.Game.References.Behaviours["keeper"]);
        captain.SwitchDefaultWeapon("captain_sweep", urgent: true);
        Play.Run(0.2);
        Battle.BattleContext.AddAction("captain_sweep", captain, Hero);
        return (captain, Location.Actions.Current.OfType<IWeaponAttackLocationAction>().Single());
    }

    CharacterModel Spawn(string avatar, Vector3 position, bool fights)
    {
        var character = FightStages.Spawn(Battle, avatar, position);
        SetFighting(character, fights);
        return character;
    }

    /// <summary>Sets the state of a character that stands still.</summary>
    void SetFighting(CharacterModel character, bool fights)
    {
        character.SetBehaviour(Play.Game.References.Behaviours["keeper"]);
        character.States.Deactivate(StateIds.Fighting);
        if (fights)
            character.States.Activate(StateIds.Fighting);
    }

    CharacterModel Place(string avatar, float distance) =>
        FightStages.Spawn(Battle, avatar, Hero.Position + Vector3.UnitX * distance);

    void Arm(string weapon)
    {
        Hero.Equip.ClearCells();
        Hero.Wear(weapon);
    }
}
