using System.Numerics;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Model.Combat;

public sealed class RangedTests : CombatFixture
{
    const string Charge = """
        "arrow_speed": 20, "min_charge_time": 1, "miss_overcharge_time": 2, "max_charge_damage_multiplier": 3
        """;

    [Theory]
    [InlineData("bow_attack", 0.5, 4, 0, 0, 0)] // Released too early.
    [InlineData("bow_attack", 1, 4, 0, 20, 2)]
    [InlineData("bow_attack", 2, 4, 0, 40, 2)]
    [InlineData("bow_attack", 2, 4, 50, 2, 2)] // Armour applies at launch and on arrival.
    [InlineData("bow_attack", 3, 4, 0, 0, 0)] // Overcharged.
    [InlineData("bow_attack", 2, 5.6, 0, 0, 0)] // Out of range.
    [InlineData("crossbow_attack", 0.5, 4, 0, 20, 2)]
    [InlineData("crossbow_attack", 9, 4, 0, 60, 2)]
    public void ShotDependsOnTheCharge(string type, double held, float distance, int armor, int damage, int wear)
    {
        var weapon = Hold("club");
        var target = AddTarget(0, distance, armor);
        Hero.States.Activate(StateIds.AttackPressed);
        Start($$"""{"type": "{{type}}", {{Charge}} }""", target);
        Tick(held);
        Hero.States.Deactivate(StateIds.AttackPressed);
        Tick(0.5);
        Finish();
        Assert.Equal((damage, wear), (DamageTo(target), WearOf(weapon)));
    }

    /// <summary>The first target blocks half the damage. A critical hit deals more.</summary>
    [Fact]
    public void ArrowThatChangesItsTargetDealsTheDamageForTheNewOne()
    {
        Hold("bow");
        var (hidden, visible) = (AddTarget(0, 4), AddTarget(4, 0));
        hidden.States.Activate("block_hits");
        Hero.States.Activate(StateIds.AttackPressed);
        Start($$"""{"type": "bow_attack", {{Charge}} }""", hidden);
        AddWall(new Vector3(0, 1, 2), new Vector3(2, 2, 0.2f), Layers.AttackCollider);
        Hero.EnemyTarget.Item = visible;
        Tick(1);
        Hero.States.Deactivate(StateIds.AttackPressed);
        Finish();
        Assert.True(DamageTo(visible) >= 22, $"{DamageTo(visible)} damage");
    }

    [Theory]
    [InlineData("\"bow_attack\"", 20)]
    [InlineData("\"crossbow_attack\"", 20)]
    [InlineData("\"bow_attack_perk\", \"multiplier\": 0.5, \"distance_multiplier\": 0.1", 38)]
    public void AutoModeShootsWithoutTheButton(string type, int damage)
    {
        Hold("club");
        var target = AddTarget(0, 4);
        Hero.States.Activate(StateIds.Auto);
        Start($$"""{"type": {{type}}, {{Charge}} }""", target);
        Tick(1.001);
        Finish();
        Assert.Equal(damage, DamageTo(target));
    }

    [Theory]
    [InlineData(20, true)]
    [InlineData(21, false)]
    public void OnlyAKillingArrowKeepsTheShooterHidden(int health, bool hidden)
    {
        Hold("club");
        var target = AddTarget(0, 4);
        target.Stats["health"].SetAmount(health);
        Hero.States.Activate(StateIds.Stealth);
        Start($$"""{"type": "crossbow_attack", {{Charge}} }""", target);
        Tick(1);
        Finish();
        Assert.Equal((hidden, hidden), (Hero.States[StateIds.Stealth].Activated, target.DropMade));
    }

    [Fact]
    public void BeltCrossbowUsesABoltPerHitAndRespectsItsCooldown()
    {
        Player.BoolFlags["mechanic_quest_end"].SetActive(true);
        Hero.Equip.Give("barbed_bolt", 2);
        var target = AddTarget(0, 4);
        void Shoot(CharacterModel? aim, double wait)
        {
            Context.AddAction("use_crossbow_slot", Hero, aim);
            Run(wait);
        }
        Shoot(null, 1);
        Shoot(target, 0.5);
        Shoot(target, 1);
        Assert.Equal(1, Hero.Equip.StackAmount("barbed_bolt"));
        Shoot(target, 1);
        Shoot(target, 1);
        Assert.Equal(48, DamageTo(target));
        Assert.True(Hero.TaggedEquip["crossbow"].IsEmpty && target.States["bleeding"].Activated);
    }

    [Theory]
    [InlineData(true, 20 + 5 * 8, 2)]
    [InlineData(false, 0, 0)]
    public void FlareHitsAndThenBurns(bool aimed, int damage, int wear)
    {
        var pistol = Hold("club");
        var target = AddTarget(0, 4);
        Context.AddAction("signal_pistol_attack", Hero, aimed ? target : null);
        Finish();
        Assert.Equal((damage, wear), (DamageTo(target), WearOf(pistol)));
    }

    [Theory]
    [InlineData(2, "shot shot shot shot misfire shot")] // Spin-up 1 s, fire 4.5 s, cool 2 s, fire again.
    [InlineData(0, "shot shot shot shot misfire shot shot shot")]
    public void CrankGunSpinsUpOverheatsAndCoolsDown(int cooldown, string expected)
    {
        var gun = (OverheatInventoryStack)Hold("crank_gun");
        Hero.States.Activate(StateIds.AttackPressed);
        var attack = (MinigunAttackLocationAction)Start(
            $$"""{"type": "minigun_attack", "rotor_start_time": 1, "overheat_time": 4.5, "cooldown_time": {{cooldown}} }""",
            AddTarget(0, 4)
        );
        List<string> seen = [];
        attack.OnShooting += () => seen.Add("shot");
        attack.OnMisfire += () => seen.Add("misfire");
        Run(8.8);
        Hero.States.Deactivate(StateIds.AttackPressed);
        Finish();
        Assert.Equal(expected, string.Join(' ', seen));
        Assert.True(gun is { AttackActionActive: false, Temperature: > 0 });
    }
}
