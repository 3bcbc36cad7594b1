using Emberhold.Framework.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Systems;
using Emberhold.Game.Model.Locations;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actors;

public sealed class CharacterSystemTests : CharacterFixture
{
    static LocationDescription CreateLocation(string json) => new("place", JsonReader.ReadNode(json));

    void Run(System<CharacterModel> system, double seconds, CharacterModel? character = null)
    {
        system.Add(character ?? Hero);
        for (var time = 0.0; time < seconds; time += 0.25)
        {
            Game.Clock.Update(0.25);
            system.Update(0.25);
        }
    }

    [Theory]
    [InlineData("hunger", 100, true, 92)]
    [InlineData("thirst", 100, true, 92)]
    [InlineData("thirst", 100, false, 100)]
    [InlineData("hunger", 90, true, 100)]
    public void StarvationDamagesOnlyWhileNeedsAreRunning(string need, double amount, bool isRunning, double health)
    {
        Hero.SwitchConsumable(isRunning);
        Hero.Stats[need].SetAmount(amount);
        Run(new ConsumableSystem(4), 4.5);
        Assert.Equal(health, Hero.Stats["health"].GetAmount());
    }

    [Fact]
    public void StarvationDeathIsProcessedOnce()
    {
        Hero.SwitchConsumable(true);
        Hero.Stats["hunger"].SetAmount(100);
        Run(new ConsumableSystem(60), 20);
        Assert.True(Hero.IsDead);
        Assert.Equal("mourned", Game.Player.TakeNotes());
    }

    /// <param name="states">The cold states expected to be active.</param>
    [Theory]
    [InlineData("""{"cold": true, "cold_strength": 10}""", 0, 0, "", 40, "")]
    [InlineData("""{"cold": true, "cold_strength": 10}""", 0, 4, "", 24, "")]
    [InlineData("""{"cold": true, "cold_strength": 10}""", 55, 0, "", 95, "cold")]
    [InlineData("""{"cold": true, "cold_strength": 10}""", 60, 0, "warming", 40, "")]
    [InlineData("""{"cold_strength": 10, "cold_damage": 9}""", 100, 0, "", 80, "")]
    [InlineData("""{"cold": true, "cold_strength": 10, "cold_damage": 3}""", 90, 0, "", 100, "freezing")]
    public void TemperatureUpdatesColdStatAndStates(
        string locationJson,
        double before,
        double warmth,
        string active,
        double after,
        string states
    )
    {
        var wolf = Create("wolf");
        wolf.Stats["cold"].SetAmount(before);
        wolf.Stats["warm_modifier"].SetAmount(warmth);
        if (active != "")
            wolf.States.Activate(active);
        Run(new TemperatureSystem(CreateLocation(locationJson)), 4.5, wolf);
        Assert.Equal(after, wolf.Stats["cold"].GetAmount());
        string[] all = ["cold", "freezing"];
        Assert.Equal(states, string.Join(' ', all.Where(state => wolf.States[state].Activated)));
        // Two ticks of 3 damage per second over two seconds each.
        Assert.Equal(states == "freezing" ? 28 : 40, wolf.Stats["health"].GetAmount());
    }

    [Fact]
    public void TorchLosesDurabilityOnlyWhileHeld()
    {
        Wear(Hero, "weapon", "torch");
        Wear(Hero, "quick", "torch");
        var system = new UseDurabilitySystem(["weapon"]);
        // 20 durability at 3 per tick takes seven ticks.
        Run(system, 4 * 6 + 0.5);
        Assert.NotNull(Hero.TaggedEquip["weapon"].Stack);
        Run(system, 4);
        Assert.Null(Hero.TaggedEquip["weapon"].Stack);
        Assert.NotNull(Hero.TaggedEquip["quick"].Stack);
    }

    [Fact]
    public void BleedingKillIsCreditedToItsSource()
    {
        var wolf = Others.CreateAvatar("wolf", default, Game.Player)!;
        var bow = new DamageAttribution(
            Hero.UId,
            DamageCreditSide.Player,
            DamageActorKind.Player,
            DamageDeliveryKind.Weapon,
            "bow"
        );
        wolf.Effects.Add(new TickEffect(wolf, (TickEffectDescription)Game.References.Effects["wound"]), bow);
        Run(new EffectSystem(), 60, wolf);
        Assert.Equal((true, bow, "paid"), (wolf.IsDead, wolf.LastDamageAttribution, Game.Player.TakeNotes()));
    }
}
