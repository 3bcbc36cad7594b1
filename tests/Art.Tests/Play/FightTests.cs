using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>Animation, interruption and pace of fights with the shipped weapons and creatures.</summary>
public sealed class FightTests : RaidFixture
{
    [Theory]
    [InlineData("knife", 1)]
    [InlineData("hatchet", 1.7f)]
    [InlineData("club", 1.2f)]
    [InlineData("spear", 1.6f)]
    [InlineData("spear", 2.4f)]
    public void BlowEndsAtTheTarget(string weapon, float distance)
    {
        Enter();
        Hero.Wear(weapon);
        var target = Place("raider", distance);
        Play.Run(0.3);
        var isHit = false;
        target.OnHit += (_, _, _, _, _, _) => isHit = true;

        Battle.BattleContext.AddAction(Hero.Weapon.AttackActionDescriptionId, Hero, target);
        Play.RunUntil(() => isHit, 2);

        var tip = Battle.PlayerView.AnimatorController.WeaponContainer!.WeaponTrail!.Transform.Position;
        Assert.InRange(tip.GroundDistance(target.Position), 0, 0.6f);
        Assert.InRange(tip.Y, 0.5f, 1.5f);
    }

    /// <summary>The hound does not collide with enemies, so one can walk into it.</summary>
    [Theory]
    [InlineData("raider", 0.8f, 1.05f)]
    [InlineData("boar", 0.8f, 1.2f)]
    [InlineData("raider", 1.2f, 0.53f)] // Its back is to a wall.
    public void HoundInsideAnEnemyBacksOutWhileItBites(string avatar, float start, float distance)
    {
        Enter();
        var pen = FightStages.BuildPen(Battle, 18, 14);
        Play.Teleport(pen - 1.4f * Vector3.UnitZ);
        var enemy = Place(avatar, 1);
        var hound = Place("hound", start);
        var isHit = false;
        enemy.OnHit += (_, _, _, _, _, _) => isHit = true;

        Battle.BattleContext.AddAction(hound.Weapon.AttackActionDescriptionId, hound, enemy);
        Play.RunUntil(() => isHit, 1);

        Assert.Equal(distance, hound.Position.GroundDistance(enemy.Position), 0.03f);
    }

    [Fact]
    public void BoarThatTouchesThePlayerBacksOutWhileItGores()
    {
        Enter();
        var boar = Place("boar", 0.85f);
        var isHit = false;
        Hero.OnHit += (_, _, _, _, _, _) => isHit = true;

        Battle.BattleContext.AddAction(boar.Weapon.AttackActionDescriptionId, boar, Hero);
        Play.RunUntil(() => isHit, 1);

        Assert.Equal(1.25f, boar.Position.GroundDistance(Hero.Position), 0.03f);
    }

    [Fact]
    public void HitBodyJerksBackForAMoment()
    {
        Enter();
        var wolf = Place("wolf", 1.5f);
        Play.Run(0.3);
        var (hips, position) = (Battle.Characters[wolf].CharacterContainer.DeathTransfrom, wolf.Position);
        var before = hips.Position.X;

        Battle.BattleContext.AddAction("simple_attack", Hero, wolf);
        Play.RunUntil(() => hips.Position.X - before > 0.12f, 1);
        Play.RunUntil(() => hips.Position.X - before < 0.03f, 0.5);

        Assert.Equal(position, wolf.Position);
    }

    [Theory]
    [InlineData("club", "wolf", true)]
    [InlineData("club", "raider", true)]
    [InlineData("club", "bear", false)]
    [InlineData("spear", "wolf", false)]
    public void HeavyBlowThrowsBackAndInterrupts(string weapon, string avatar, bool givesWay)
    {
        Enter();
        Hero.Wear(weapon);
        var target = Place(avatar, 1.4f);
        var position = target.Position;
        var wasStunned = false;

        Battle.BattleContext.AddAction(Hero.Weapon.AttackActionDescriptionId, Hero, target);
        for (var i = 0; i < 40; i++)
        {
            Play.Tick(1 / 30.0);
            wasStunned |= target.States[StateIds.Stun].Activated;
        }

        Assert.Equal((givesWay, givesWay), (wasStunned, target.Position.GroundDistance(position) > 0.4f));
        Assert.False(target.States[StateIds.Stun].Activated);
    }

    /// <summary>The target stands close, because a masterwork bow hits harder at a distance.</summary>
    [Fact]
    public void EveryWeaponHitsAsHardAsItsCardSays()
    {
        Enter();
        // Bows shoot by themselves.
        Hero.States.Activate(StateIds.Auto);
        foreach (var item in Play.Game.References.Items.Values.OfType<WeaponItemDescription>())
        {
            Hero.Equip.ClearCells();
            Hero.Wear(item.Id);
            Hero.Stats["health"].SetAmount(100);
            var target = Place("wolf", 1.4f);
            target.Stat<LimitedResource>("health").BoostAmount = 500;
            target.Stats["health"].SetAmount(500);
            var (shown, hasMatched) = (ItemStats.Damage(Play.Game.References, item.WeaponDescription, null), false);
            target.OnHit += (_, damage, _, _, _, _) => hasMatched |= damage >= shown && damage < shown * 1.1f;
            // Some blows are critical.
            for (var blow = 0; blow < 4 && !hasMatched; blow++)
            {
                Battle.BattleContext.AddAction(Hero.Weapon.AttackActionDescriptionId, Hero, target);
                Play.Run(2.5);
            }
            Assert.True(hasMatched, item.Id);
            Location.Characters.RemoveItem(target);
        }
    }

    [Fact]
    public void OnlyAReaversHeavyBlowStaggersThePlayer()
    {
        Enter();
        var reaver = FightStages.Spawn(Battle, "raider", Hero.Position + Vector3.UnitX * 2);
        var blows = new Dictionary<string, bool>();
        Hero.OnHit += (_, _, _, _, _, _) => blows[reaver.Weapon.Id] = false;
        Hero.States[StateIds.Stun].Changed += stun =>
        {
            if (stun.Activated)
                blows[reaver.Weapon.Id] = true;
        };
        Play.RunUntil(() => blows.Count == 2, 30);
        Play.Run(0.2);
        Assert.Equal((true, false), (blows["reaver_heave"], blows["reaver_club"]));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void SneakKeyRollsWhileAnEnemyHuntsThePlayer(bool isHunted)
    {
        Enter();
        if (isHunted)
        {
            var reaver = FightStages.Spawn(Battle, "raider", Hero.Position + Vector3.UnitX * 6);
            Play.RunUntil(() => reaver.States["fighting"].Activated, 5);
        }
        var start = Hero.Position;
        Press(Key.LeftControl, 0.8f);
        if (isHunted)
            // Too soon for the next roll.
            Press(Key.LeftControl);
        Assert.Equal(
            (isHunted, !isHunted),
            (Hero.Position.GroundDistance(start) > 2, Hero.States[StateIds.Stealth].Activated)
        );
    }

    /// <summary>Another roll is possible 1.2 seconds after the first one has begun.</summary>
    [Theory]
    [InlineData(0.8, 0.6, true)]
    [InlineData(1.1, 0.05, true)]
    [InlineData(0.7, 0.05, false)]
    public void RollKeyPressedTooSoonRollsOnceThePlayerCan(double pause, double held, bool rollsAgain)
    {
        Enter();
        FightStages.Spawn(Battle, "raider", Hero.Position + Vector3.UnitX * 6).States.Activate(StateIds.Fighting);
        Hero.States.Activate("block_hits");
        var rolls = 0;
        Hero.States[StateIds.Rolling].Changed += rolling => rolls += rolling.Activated ? 1 : 0;
        Play.Press(Key.LeftControl, 0.1);
        Play.Run(pause - 0.1);
        Play.Press(Key.LeftControl, held);
        Play.Run(1);
        Assert.Equal(rollsAgain ? 2 : 1, rolls);
    }

    [Fact]
    public void RollKeySaysThatTheCrankGunIsTooHeavy()
    {
        Enter();
        Hero.Wear("crank_gun");
        FightStages.Spawn(Battle, "raider", Hero.Position + Vector3.UnitX * 6).States.Activate(StateIds.Fighting);
        Play.Run(0.1);
        Press(Key.LeftControl);
        Assert.False(Hero.States[StateIds.Rolling].Activated);
        Assert.True(IsShown("Your weapon is too heavy to roll with"));
    }

    [Theory]
    [InlineData(Key.W, true)] // At the enemy
    [InlineData(Key.S, false)] // Away from it
    public void HeldAttackKeyStrikesWhileThePlayerRunsAtAnEnemy(Key way, bool strikes)
    {
        Enter();
        Hero.Wear("spear");
        var reaver = FightStages.Spawn(Battle, "raider", Hero.Position + Angles.Direction(45) * 1.5f);
        reaver.IsAiDriven.Value = false;
        Play.Run(0.3);
        Input.Press(way);
        Play.Run(0.1);
        Press(Key.Space, 2);
        Assert.Equal(strikes, reaver.Health() < 95);
    }

    /// <summary>The player slides along the wall of a pen, past an enemy in front of it.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("wall")]
    [InlineData("cold")]
    [InlineData("hot gun")]
    public void HeldAttackKeyStopsAPlayerOnlyIfTheBlowCanHit(string obstacle)
    {
        Enter();
        Play.Teleport(FightStages.BuildPen(Battle, 18, 14) + new Vector3(-1.4f, 0, 1.2f));
        Hero.Wear("spear");
        if (obstacle == "cold")
            Hero.States.Activate(StateIds.Freezing);
        if (obstacle == "hot gun")
        {
            Hero.Wear("crank_gun");
            var gun = (OverheatInventoryStack)Hero.WeaponStack!;
            gun.Temperature = 5;
            gun.SetCurrentOverheatState(true);
        }
        var offset = obstacle == "wall" ? new Vector3(0.6f, 0, 2) : new Vector3(2, 0, 0.4f);
        var reaver = FightStages.Spawn(Battle, "raider", Hero.Position + offset);
        reaver.IsAiDriven.Value = false;
        Play.Run(0.3);
        Assert.Equal(reaver, Hero.EnemyTarget.Item);
        var start = Hero.Position;
        Input.Press(Key.W);
        Play.Run(0.05);
        Press(Key.Space, 0.6);
        Assert.Equal(obstacle != "", Hero.Position.GroundDistance(start) > 0.6f);
    }

    /// <summary>The bar is gone once the gun fires, and comes back while it is jammed.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void CrankGunShowsThatItSpinsUpOrCoolsDown(bool hasEnemy, bool isHot)
    {
        Enter();
        Hero.Wear("crank_gun");
        var gun = (OverheatInventoryStack)Hero.WeaponStack!;
        if (isHot)
        {
            gun.Temperature = 5;
            gun.SetCurrentOverheatState(true);
        }
        if (hasEnemy)
            FightStages.Spawn(Battle, "raider", Hero.Position + new Vector3(5, 0, 0)).IsAiDriven.Value = false;
        Play.Run(0.3);
        Input.Press(Key.Space);
        Play.Run(0.2);
        Assert.True(HasBar());
        Play.Run(0.6);
        Assert.Equal(isHot, HasBar());
        Play.Run(3);
        Assert.False(HasBar());
        for (var jam = 0; jam < 2 && !hasEnemy; jam++)
        {
            Play.RunUntil(HasBar, 6);
            Play.RunUntil(() => !HasBar(), 4);
        }

        bool HasBar() =>
            Battle.Object.GetComponentsInChildren<LootChestProgressBarController>().Any(static bar => bar.Root.Active);
    }

    [Theory]
    [InlineData("arbalest", 0.65)]
    [InlineData("bow", 0.35)]
    public void WeaponShowsHowFarItIsDrawnUntilTheShot(string weapon, double halfway)
    {
        Enter();
        Hero.Wear(weapon);
        FightStages.Spawn(Battle, "raider", Hero.Position + new Vector3(5, 0, 0)).IsAiDriven.Value = false;
        Play.Run(0.3);
        Input.Press(Key.Space);
        Play.Run(halfway);
        Assert.Equal(0.5f, GetFill(), 0.1f);
        Play.Run(1);
        Assert.Equal(1, GetFill());
        Input.Release(Key.Space);
        Play.Run(0.1);
        Assert.Equal(0, GetFill());

        float GetFill() =>
            Battle
                .Object.GetComponentsInChildren<LootChestProgressBarController>()
                .Where(static bar => bar.Root.Active)
                .Sum(static bar => bar.ProgressBarImage.FillAmount);
    }

    [Fact]
    public void HeldArbalestDoesNotRootAPlayerWhoWalksTowardsADistantEnemy()
    {
        Enter();
        Hero.Wear("arbalest");
        var reaver = FightStages.Spawn(Battle, "raider", Hero.Position + Angles.Direction(45) * 8);
        reaver.IsAiDriven.Value = false;
        Play.Run(0.3);
        var start = Hero.Position;
        Input.Press(Key.Space);
        Play.Run(0.5);
        Press(Key.W, 1);
        Assert.True(Hero.Position.GroundDistance(start) > 2);
    }

    [Theory]
    [InlineData("club", true)]
    [InlineData("spear", false)]
    public void HeavyBlowStopsAReaversHeave(string weapon, bool stops)
    {
        Enter();
        Hero.Wear(weapon);
        var reaver = FightStages.Spawn(Battle, "raider", Hero.Position + Vector3.UnitX * 4);
        Play.RunUntil(() => reaver.Weapon.Id == "reaver_heave" && !reaver.States[StateIds.Default].Activated, 10);
        Battle.BattleContext.AddAction(Hero.Weapon.AttackActionDescriptionId, Hero, reaver);
        Play.Run(1.5);
        Assert.Equal(stops, Hero.Health() > 80);
    }

    [Theory]
    [InlineData("raider_hunter", true)]
    [InlineData("boar", false)]
    public void CaptainsStrayBlowAngersAnimalsButNotHisOwnMen(string avatar, bool keepsFightingThePlayer)
    {
        Enter();
        Hero.States.Activate("block_hits");
        var captain = FightStages.Spawn(Battle, "raider_captain", Hero.Position + Vector3.UnitX);
        captain.IsAiDriven.Value = false;
        var victim = FightStages.Spawn(Battle, avatar, Hero.Position + Vector3.UnitX * 3);
        Play.RunUntil(() => victim.States[StateIds.Fighting].Activated, 3);
        Play.Run(0.5);

        captain.SwitchDefaultWeapon("captain_sweep", urgent: true);
        Battle.BattleContext.AddAction("captain_sweep", captain, Hero);
        Play.RunUntil(() => victim.LastHitCharacter == captain, 3);
        Play.Run(2);

        Assert.Equal(keepsFightingThePlayer, victim.TargetPlayer);
    }

    /// <summary>The wolves take turns. The median of three fights counts, because single ones vary.</summary>
    [Theory]
    [InlineData(1, 9, 40)]
    [InlineData(3, 5, 20)]
    public void StandingPlayerHasTimeToReactToWolves(int count, double atLeast, double atMost)
    {
        List<double> results = [];
        for (var seed = 1; seed <= 3; seed++)
        {
            if (seed > 1)
                Dispose();
            Enter();
            RandomSource.World.Seed(seed);
            for (var i = 0; i < count; i++)
                FightStages.Spawn(Battle, "wolf", Hero.Position + new Vector3(5, 0, 2 * i - 2));
            Play.RunUntil(() => Hero.Health() < 100, 8);
            var seconds = 0.0;
            for (; !Hero.IsDead && seconds < 60; seconds += 0.1)
                Play.Run(0.1);
            results.Add(seconds);
        }
        Assert.InRange(results.Order().ElementAt(1), atLeast, atMost);
    }

    /// <summary>A second lane would appear while the first leap still stuns the player, or lie across the way out of it.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(5)]
    public void WolvesLeapOneAtATime(int seed)
    {
        Enter();
        RandomSource.World.Seed(seed);
        for (var i = 0; i < 3; i++)
            FightStages.Spawn(Battle, "wolf", Hero.Position + Angles.Direction(135 + 40 * i) * 9);
        HashSet<ILocationAction> leaps = [];
        for (var frame = 0; frame < 300; frame++)
        {
            Hero.Stats["health"].SetAmount(100);
            Play.Tick(1 / 30.0);
            var current = Location.Actions.Current.OfType<ChargeWeaponAttackLocationAction>().ToList();
            leaps.UnionWith(current);
            Assert.InRange(current.Count, 0, 1);
        }
        Assert.InRange(leaps.Count, 3, 8);
    }

    [Fact]
    public void MarkedEnemyHasTheBrightestRingAndAPointer()
    {
        Enter();
        var (useRing, pointer) = (Battle.UseTargetController, Battle.BattleUiController.Container.EnemyFollowPointer);
        var wolf = Place("wolf", 2);
        Play.Run(0.2);
        Assert.Equal((true, false), (useRing.IsQuiet, pointer.PointerIcon.Enabled));

        Battle.Characters[wolf].Transform.Position += new Vector3(40, 0, 0);
        Play.Tick(0);
        Assert.True(pointer.PointerIcon.Enabled);

        Location.Characters.RemoveItem(wolf);
        Play.Run(0.2);
        Assert.Equal((false, false), (useRing.IsQuiet, pointer.PointerIcon.Enabled));
    }

    [Fact]
    public void DeadBodyIsDarkAndShowsNoSilhouetteThroughWalls()
    {
        Enter();
        var wolf = Place("wolf", 2);
        Play.Run(0.1);
        var body = Battle.Characters[wolf].CharacterContainer.MeshRenderer;
        Assert.NotNull(body.Material!.GetTag(XRayReplacement.Tag));
        // The blow makes it flash.
        new WeaponStrike(Battle.BattleContext, Hero, Hero.Weapon, wolf).Hit(
            wolf,
            999,
            Hero.Position,
            0,
            isDirect: true
        );
        Play.Run(0.5);
        Assert.Equal((null, true), (body.Material!.GetTag(XRayReplacement.Tag), body.Tint.G < 0.8f));
    }

    [Fact]
    public void HarmlessTargetHasARingOfItsOwnColour()
    {
        Enter();
        Color[] colors = [GetRingColor("wolf"), GetRingColor("hare"), GetRingColor("wolf")];
        Assert.Equal((true, false), (colors[0] == colors[2], colors[0] == colors[1]));

        Color GetRingColor(string avatar)
        {
            var creature = Place(avatar, 1);
            Play.Run(0.2);
            Assert.Same(creature, Hero.EnemyTarget.Item);
            Location.Characters.RemoveItem(creature);
            return Battle.EnemyTargetController.Root.GetComponentInChildren<MeshRenderer>(includeInactive: true)!.Tint;
        }
    }

    [Fact]
    public void BoarBattersTheWallFromItsOwnSideAndEachBlowShowsWhatIsLeft()
    {
        Enter();
        var before = Location.Builder.Walls.ToList();
        Play.Teleport(FightStages.BuildPen(Battle, 18, 14));
        var walls = Location.Builder.Walls.Except(before).ToList();
        var boar = FightStages.Spawn(Battle, "boar", Hero.Position + Vector3.UnitX * 5);
        boar.SetBehaviour(Play.Game.References.Behaviours["stampede_boar"]);
        Location.SetTrigger("stampede", true);
        Play.RunUntil(() => walls.Exists(static wall => wall.Health < 240), 10);
        Assert.Contains(Enumerable.Range(0, 3), variant => Playing($"Sounds/ram_wood_{variant}").Count > 0);
        var wall = walls.Single(static wall => wall.Health < 240);
        var number = Battle.Object.GetComponentsInChildren<UiHpHudController>().Single(static hud => hud.Root.Active);
        Assert.Equal($"{wall.Health}/240", number.Label.Text);

        var view = Battle.Characters[boar];
        var length = view.CharacterContainer.MeshRenderer.Mesh!.Bounds.Max.Z;
        for (var i = 0; i < 90; i++)
        {
            Play.Tick(1 / 30.0);
            // The neck is 0.4 m from the snout.
            var neck = view.Object.Find("Neck")!.Transform;
            Assert.True(
                wall.GetBounds().Nearest(neck.Position).GroundDistance(neck.Position) > length - 0.4f - 0.35f,
                $"Frame {i}: {neck.Position} in {wall.GetBounds()}"
            );
        }
    }

    [Fact]
    public void DeathPhraseStandsAlone()
    {
        Enter();
        Location.SetTrigger("danger", true);
        Play.Run(3);
        Assert.NotEmpty(Playing("Sounds/music_danger"));
        Hero.Stats["health"].SetAmount(0);
        Play.Run(1);
        Location.SetTrigger("boss_fight", true);
        Play.Run(1);
        Assert.NotEmpty(Playing("Sounds/death"));
        Assert.Empty(Playing("Sounds/music_danger"));
        Assert.Empty(Playing("Sounds/music_boss"));
    }

    [Fact]
    public void PlayerTalksToATraderFromAStepAway()
    {
        Enter("ferry_landing", keepCharacters: true);
        var pedlar = Living("pedlar").Single();
        Play.Game.References.Rewards["visitor_trades"].Award(Play.Game.Player!, Arguments.None);
        Play.Teleport(pedlar.Position + pedlar.Forward * 2.4f);
        Press(Key.E, 2);
        Assert.NotNull(Battle.DialogsController.CurrentDialog);
        Assert.InRange(Hero.Position.GroundDistance(pedlar.Position), 1.1f, 2.2f);
    }

    /// <summary>Credits the player for deaths by wounds from their weapons.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void KillIsRewardedAlsoIfTheWoundDoesIt(bool bleedsToDeath)
    {
        Enter();
        Hero.Wear("barbed_spear");
        var (wolf, experience) = (Place("wolf", 1.5f), Resource("experience"));
        var (health, before) = (wolf.Stats["health"], experience.GetAmount());
        health.SetAmount(bleedsToDeath ? health.GetAmount() : 1);
        Battle.BattleContext.AddAction(Hero.Weapon.AttackActionDescriptionId, Hero, wolf);
        if (bleedsToDeath)
        {
            Play.RunUntil(() => wolf.States["bleeding"].Activated);
            Assert.False(wolf.IsDead);
            health.SetAmount(1);
        }
        Play.RunUntil(() => wolf.IsDead);
        Assert.True(experience.GetAmount() > before, "The kill gave no experience.");
    }

    [Fact]
    public void CharacterThatIsRemovedDuringItsAttackCausesNoErrors()
    {
        Enter();
        var reaver = Place("raider", 3);
        reaver.SwitchDefaultWeapon("reaver_heave", urgent: true);
        Battle.BattleContext.AddAction(reaver.Weapon.AttackActionDescriptionId, reaver, Hero);
        Play.Run(0.2);
        Location.Characters.RemoveItem(reaver);
        Play.Run(2);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void AnyWolfOfTheHollowCountsForTheFirstHunt()
    {
        Enter("Trees_01_1");
        Play.Game.StartQuests();
        var task = Play.Game.Player!.Quests["quest_tutorial_step_08"];
        task.Activate();
        var wolves = new[] { 3, -3 }.Select(x => FightStages.Spawn(Battle, "wolf", new Vector3(x, 0, 9))).ToList();
        wolves[0].HarmSelf(1000);
        Play.RunUntil(() => task.Completed, 2);
        Assert.False(wolves[1].IsDead);
    }

    /// <summary>Places a creature that does nothing to the player's right.</summary>
    CharacterModel Place(string avatar, float distance)
    {
        var creature = FightStages.Spawn(Battle, avatar, Hero.Position + Vector3.UnitX * distance);
        creature.SetBehaviour(Play.Game.References.Behaviours["keeper"]);
        creature.SetPosition(Hero.Position + Vector3.UnitX * distance, sendEvent: true, strictConfirm: true);
        Hero.Face(creature.Position);
        Play.Run(0.1);
        return creature;
    }
}
