using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Abilities;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Model.Combat;

public sealed class MeleeTests : CombatFixture
{
    [Theory]
    [InlineData("club", "open", 0, 20, 2, "hit")]
    [InlineData("club", "open", 10, 12, 2, "hit")] // 12.5 rounds to even.
    [InlineData("knife", "open", 10, 25, 2, "critical")]
    [InlineData("spear", "open", 0, 0, 2, "miss blank")]
    [InlineData("club", "wall", 0, 0, 0, "blank")]
    [InlineData("club", "no target", 0, 0, 0, "blank")]
    [InlineData("club", "cancelled", 0, 0, 0, "cancelled")]
    [InlineData("club", "switched", 0, 0, 0, "")]
    public void BlowOutcome(string weapon, string situation, int armor, int damage, int wear, string events)
    {
        var stack = Hold(weapon);
        var target = AddTarget(0, 2, armor);
        if (situation == "wall")
            AddWall(new Vector3(0, 1, 1), new Vector3(2, 2, 0.2f), Layers.AttackCollider);
        var attack = (IWeaponAttackLocationAction)Start(Swing, situation == "no target" ? null : target);
        List<string> seen = [];
        attack.OnHit += (critical, blank) =>
            seen.Add(
                blank ? "blank"
                : critical ? "critical"
                : "hit"
            );
        attack.OnMissRound += () => seen.Add("miss");
        attack.OnCancelled += () => seen.Add("cancelled");
        Run(0.3);
        Assert.Empty(seen);
        if (situation == "cancelled")
            Context.CancelActions(Hero);
        if (situation == "switched")
            Hold("knife");
        Finish();
        Assert.Equal((damage, wear, events), (DamageTo(target), WearOf(stack), string.Join(' ', seen)));
    }

    [Theory]
    [InlineData(1, 1 / 60.0, 6)]
    [InlineData(1, 1 / 31.0, 6)]
    [InlineData(1.5, 1 / 31.0, 9)]
    [InlineData(0, 1 / 60.0, 6)]
    public void HeldButtonAttacksAtTheWeaponsRate(double speed, double frame, int blows)
    {
        Hold("club");
        Hero.Stats["attack_speed_modifier"].SetAmount(speed);
        var target = AddTarget(0, 2);
        Hero.EnemyTarget.Item = target;
        Press("attack_button", target);
        for (var time = 0.0; time < 6; time += frame)
            Tick(frame);
        Assert.Equal(blows * 20, DamageTo(target));
    }

    [Fact]
    public void TapWalksToANearEnemyAndStrikesOnce()
    {
        Hold("torch");
        var (target, hits) = (AddTarget(0, 5), 0);
        target.OnHit += (_, _, _, _, _, _) => hits++;
        Hero.EnemyTarget.Item = target;
        Press("attack_button", target);
        Press("release_attack");
        // The view moves the player's character.
        RunUntil(() => !Hero.States[StateIds.Default].Activated);
        Hero.SetPosition(new Vector3(0, 0, 4), true, false);
        Finish();
        Assert.Equal(1, hits);
    }

    [Fact]
    public void HeldButtonDoesNotChaseAFleeingEnemyFarAway()
    {
        Hold("torch");
        var target = AddTarget(0, 5);
        Hero.EnemyTarget.Item = target;
        Press("attack_button", target);
        RunUntil(() => !Hero.States[StateIds.Default].Activated);
        target.SetPosition(new Vector3(0, 0, 13), true, false);
        Hero.SetPosition(new Vector3(0, 0, 9), true, false);
        Run(1);
        Assert.True(Hero.States[StateIds.Default].Activated);
        Assert.False(Hero.States["attacking"].Activated);
    }

    [Fact]
    public void KillIsCreditedOnceAndALastBlowBreaksTheWeaponWithoutCuttingTheSwingShort()
    {
        var club = Hold("club");
        club.AddDurability(1 - club.Durability);
        var target = AddTarget(0, 2);
        target.Stats["health"].SetAmount(15);
        List<string> seen = [];
        GameEventBus.Instance!.Subscribe<DealDamageEvent>(dealt => seen.Add($"{dealt.Amount} {dealt.WeaponType}"));
        GameEventBus.Instance.Subscribe<KillEvent>(kill => seen.Add($"{kill.AvatarId} by {kill.WeaponId}"));
        var attack = (IWeaponAttackLocationAction)Start(Swing, target);
        attack.OnBreakWeapon += () => seen.Add("broken");
        Run(0.8);
        Assert.Equal(LocationActionStatus.Running, attack.CurrentStatus);
        Finish();
        Assert.True(target.DropMade && Hero.WeaponCell!.IsEmpty);
        // An arrow that arrives later.
        new WeaponStrike(Context, Hero, Game.References.Weapons["club"], target).ResolveKill(target);
        Assert.Equal(["15 melee", "broken", "bear by club"], seen);
        Assert.Equal(60, Player.Resources["experience"].GetAmount());
    }

    // The targets stand 2 m ahead, 3 m away at 37 degrees, 3 m behind and 4 m ahead.
    [Theory]
    [InlineData("""{"type": "radius_attack", "radius": 3}""", "20 20 20 0")]
    [InlineData("""{"type": "cone_attack", "radius": 5, "angle": 80}""", "20 20 0 20")]
    [InlineData("""{"type": "cone_attack", "radius": 5, "angle": 70}""", "20 0 0 20")]
    [InlineData("""{"type": "cone_attack", "radius": 5, "angle": 80, "all_character": false}""", "0 0 0 0")]
    [InlineData("""{"type": "cone_attack_perk", "radius": 2, "angle": 9, "damage_modifier": 0.33}""", "26 0 0 0")]
    [InlineData("""{"type": "self_radius_attack", "radius": 9}""", "0 0 0 0")]
    [InlineData("""{"type": "grenade_launcher_attack", "radius": 1.9}""", "20 20 0 0")]
    [InlineData("""{"type": "grenade_launcher_attack_perk", "radius": 1, "damage": 50}""", "50 0 0 0")]
    [InlineData(
        """{"type": "bombardier_attack", "amount": 4, "distance_range": [0.5, 0.5], "shell_radius": 1.4}""",
        "80 20 0 0"
    )]
    [InlineData("""{"type": "attack_effect", "effect_id": "warmed", "damage_modifier": -0.5}""", "10 0 0 0")]
    public void AreaOfEachKind(string json, string expected)
    {
        Hold("club");
        CharacterModel[] targets = [AddTarget(0, 2), AddTarget(1.79f, 2.4f), AddTarget(0, -3), AddTarget(0, 4)];
        Start(json, targets[0]);
        Finish();
        Assert.Equal(expected, string.Join(' ', targets.Select(DamageTo)));
        Assert.Equal(100, Hero.Stats["health"].GetAmount());
    }

    /// <summary>The second target stands behind a wall, within the reach of each attack.</summary>
    [Theory]
    [InlineData("""{"type": "cone_attack", "radius": 6, "angle": 120}""")]
    [InlineData("""{"type": "cone_attack_perk", "radius": 6, "angle": 120}""")]
    [InlineData("""{"type": "radius_attack", "radius": 6}""")]
    [InlineData("""{"type": "grenade_launcher_attack", "radius": 6}""")]
    [InlineData(
        """
            {"type": "charge_attack", "radius": 3, "speed": 8, "acceleration": 20, "distance": 1,
             "bounds": [-9, -9, 18, 18], "avatars": ["bear"]}
            """
    )]
    public void WallShieldsBystandersOfAnAttack(string json)
    {
        Hold("club");
        var (target, shielded) = (AddTarget(0, 2), AddTarget(2, 2));
        AddWall(new Vector3(1, 1, 2), new Vector3(0.2f, 2, 6), Layers.AttackCollider);
        Start(json, target);
        Finish();
        Assert.Equal((true, 0), (DamageTo(target) > 0, DamageTo(shielded)));
    }

    [Fact]
    public void PerkEffectBlowWaitsForItsDelayTwice()
    {
        Hold("club");
        var target = AddTarget(0, 1);
        var node = JsonReader.ReadNode("""{"effect_id": "warmed", "delay": 0.5, "create_view": false}""");
        var attack = new PerkAttackEffectLocationAction(new("perk", node), Context, Hero, target);
        Location.Actions.AddAction(attack);
        Assert.Equal(Hero.Weapon.AttackDamageTime / attack.GetAttackSpeedModifier() + 1, attack.AttackDamageSpeed, 3);
        Finish();
        Assert.Contains(target.Effects.EffectsData, effect => effect.Description.Id == "warmed");
    }

    [Fact]
    public void CharacterAttackCompletesAsItStarts()
    {
        var attack = new CharacterAttackLocationAction(new("attack", new DataNode { ["create_view"] = false }));
        Location.Actions.AddAction(attack);
        Assert.True(attack.IsComplete);
    }

    [Theory]
    [InlineData(20, false, 8, true)]
    [InlineData(6, false, 6, true)]
    [InlineData(20, true, 1.4, false)]
    public void ChargeStopsAtItsDistanceTheArenaOrAWallAndHitsOnce(int arenaEnd, bool wall, float end, bool hits)
    {
        var boar = AddNpc("deer", 0, 0);
        var target = AddTarget(0, 4);
        var bystander = AddNpc("wolf", 0, 3);
        var hitCount = 0;
        target.OnHit += (_, _, _, _, _, _) => hitCount++;
        bystander.OnHit += (_, _, _, _, _, _) => hitCount += 100;
        if (wall)
            AddWall(new Vector3(0, 1, 2), new Vector3(2, 2, 0.2f));
        Start(
            $$"""
            {"type": "charge_attack", "radius": 1, "speed": 8, "acceleration": 20, "distance": 8,
             "bounds": [-5, -5, 10, {{arenaEnd + 5}}], "avatars": ["bear"]}
            """,
            target,
            boar
        );
        Finish();
        Assert.Equal(end, boar.Position.Z, 0.05);
        Assert.Equal(hits ? 1 : 0, hitCount);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2.5f)]
    [InlineData(4)]
    public void ChargeHitsATargetInItsWayAtThreeFramesASecond(float distance)
    {
        var (deer, target) = (AddNpc("deer", 0, 0), AddTarget(0, distance));
        Start(
            """
            {"type": "charge_attack", "radius": 0.6, "speed": 9, "acceleration": 60, "distance": 5,
             "bounds": [-20, -20, 40, 40], "avatars": ["bear"]}
            """,
            target,
            deer
        );
        for (var frame = 0; frame < 12; frame++)
            Tick(0.33);
        Assert.True(IsIdle);
        Assert.NotEqual(0, DamageTo(target));
    }

    [Fact]
    public void BearBlowInterruptsStunsAndPushesAndWearsArmour()
    {
        var club = Hold("club");
        var coat = Hold("fur_coat", "chest");
        var cap = Hold("fur_cap", "head");
        cap.AddDurability(4 - cap.Durability);
        var bear = AddTarget(0, 1);
        Context.AddAction("bear_attack", bear, Hero);
        Run(0.5);
        Start(Swing, bear);
        RunUntil(() => Hero.States[StateIds.Stun].Activated);
        var push = Location.Actions.Current.OfType<PushCharacterLocationAction>().Single();
        Finish();
        Assert.Equal(-2, push.Shift.Z, 0.01);
        Assert.Equal((0, 0, 4), (DamageTo(bear), WearOf(club), WearOf(coat)));
        Assert.True(Hero.TaggedEquip["head"].IsEmpty);
        Assert.True(Hero.States[StateIds.Default].Activated && !Hero.States[StateIds.Busy].Activated);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(2, false)]
    public void WallAttackBreaksAllButTheBestGrade(int grade, bool breaks)
    {
        var wall = AddBaseWall(grade);
        Start("""{"type": "attack_wall"}""", wall, AddTarget(0, 1));
        Run(90);
        Assert.Equal((breaks, breaks), (wall.IsBroken, IsIdle));
    }

    [Theory]
    [InlineData("player_damage_area", 2, "[]", 85, 0)]
    [InlineData("player_damage_area", 2.1, "[]", 100, 0)]
    [InlineData("player_damage_area", 2, """["club"]""", 100, 3)]
    [InlineData("player_damage_area_static", 2, """["club"]""", 85, 0)]
    public void DamageAreaHurtsThePlayerOrWearsTheirProtection(
        string type,
        float distance,
        string saves,
        int health,
        int wear
    )
    {
        var club = Hold("club");
        Start(
            $$"""{"type": "{{type}}", "time": 3.5, "tick_time": 1, "distance": 2, "damage": 5, "save_equips": {{saves}} }""",
            owner: AddTarget(distance, 0)
        );
        Finish();
        Assert.Equal((health, wear), (Hero.Stats["health"].GetAmount(), WearOf(club)));
    }
}
