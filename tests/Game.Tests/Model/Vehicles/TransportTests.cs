/*
 * Checks vehicles and the battle actions around them: fuel, paint, grades, saving, collisions, the
 * driver and thrown weapons. The fixture supplies the game, the Hero and the means to start and
 * run actions; the constructor adds a fuel type and one vehicle, the bike. Tests set resources,
 * velocity or stats, run one action or call, and compare what it changed. Expected numbers come
 * from the vehicle definition in TestVehicles and the static data below.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Vehicles;
using Emberhold.Game.Tests.Model.Actions;
using Xunit;

namespace Emberhold.Game.Tests.Model.Vehicles;

public sealed class TransportTests : ActionFixture
{
    /// <summary>
    /// "crash" names two things: an amount of 40 times the energy of a hit, and a reward that gives
    /// nothing. "spear_projectile" has the "stack" component that TestVehicles.AddProjectile relies
    /// on.
    /// </summary>
    const string StaticData = """
        {
            "amounts": {"crash": {"type": "mult", "first": {"type": "argument", "argument": "energy"}, "second": 40} },
            "rewards": {"crash": {} },
            "location_actions": {"impale": {"type": "projectile_damage", "damage": 20} },
            "location_object_components": {"held": {"type": "temp_stack"} },
            "location_objects": {"spear_projectile": {"type": "lying", "components": {"stack": "held"} } }
        }
        """;

    /// <summary>
    /// At speed 10 a target 8 away is reached after 0.8 seconds.
    /// </summary>
    const string Flight = """{"type": "fly_projectile", "fly_speed": 10, "damage_action": "impale"}""";

    readonly TransportModel bike;

    public TransportTests()
        : base(StaticData)
    {
        // Must come before the vehicle is created, as its definition names the type "test_fuel".
        FactoryManager.Factory = FactoryManager.Factory.With(new FuelTypes());
        bike = TestVehicles.Create(Game.Context);
    }

    /// <summary>
    /// The exact fuel is kept apart from the saved amount, which follows only when the gap is large
    /// enough: from 10, a cached 7.5 leaves 10 saved, while 7 is written. Smaller gaps are written
    /// on reaching the full 20 or the ride minimum of 2, as 19 to 20 and 3 to 2 show. Below zero
    /// the saved amount stops at 0. A cached 1 over a saved 0 is not written, and HasFuel stays
    /// false.
    /// </summary>
    [Theory]
    [InlineData(10, 7.5, 10, true)]
    [InlineData(10, 7, 7, true)]
    [InlineData(1, -2, 0, false)]
    [InlineData(19, 20, 20, true)]
    [InlineData(3, 2, 2, true)]
    [InlineData(0, 1, 0, false)]
    public void SavedFuelFollowsInStepsAndLandsOnTheMarks(double before, double cached, double saved, bool hasFuel)
    {
        bike.Fuel.SetAmount(before);
        bike.FuelCached = cached;

        Assert.Equal((saved, hasFuel), (bike.Fuel.GetAmount(), bike.HasFuel()));
    }

    [Fact]
    public void RefuellingStartsFromTheExactFuelAndNeedsAFuelItem()
    {
        // The forward second takes 2 and the backward one 0.5, which leaves 7.5 exact while 10 is
        // still saved. One fuel item adds 3, so the result is 10.5; starting from the saved amount
        // would give 13.
        bike.Description.ConsumeFuel(bike, 1, 1);
        bike.Description.ConsumeFuel(bike, 1, 0);
        Put(1, "wood", 1);
        Assert.False(bike.CheckAvailableToFuel(Player));

        // The fuel slot is emptied first, as the wood put there to be refused would be in the way
        // of the fat.
        bike.Slots.Cells[1].Clear();
        Put(1, "fat", 3);
        bike.UseFuel(Player);

        Assert.Equal((10.5, 2), (bike.FuelCached, bike.Slots.StackAmount("fat")));
        bike.Slots.Cells[1].Clear();
        Assert.False(bike.CheckAvailableToFuel(Player));
    }

    /// <summary>
    /// The paint costs one dye and 5 donut. With 4 donut nothing is taken, neither the dye nor the
    /// money, and the default pattern stays.
    /// </summary>
    [Theory]
    [InlineData(3, 5, 2, "berry_dye")]
    [InlineData(1, 5, 0, "berry_dye")]
    [InlineData(3, 4, 3, "bare")]
    public void PaintingTakesOneItemAndThePriceOrNothing(int dye, int amber, int dyeLeft, string pattern)
    {
        Put(0, "berry_dye", dye);
        Player.Resources["donut"].SetAmount(amber);

        bike.ChangePaintPattern(Player);

        Assert.Equal((pattern, dyeLeft), (bike.PaintPattern, bike.Slots.Cells[0].Stack?.GetAmount() ?? 0));
        // A used up stack has to leave the cell empty, not holding a stack of zero.
        Assert.Equal(dyeLeft == 0, bike.Slots.Cells[0].IsEmpty);
        // The remainder by 5 covers both outcomes: 5 is spent to 0, and 4 is left as it was.
        Assert.Equal(amber % 5, Player.Resources["donut"].GetAmount());
    }

    /// <summary>
    /// The step from grade 0 needs 2.5, so 2 is short and 2.5 is just enough. Grade 1 is the last,
    /// so even 99 allows no upgrade, and the vehicle is no longer locked.
    /// </summary>
    [Theory]
    [InlineData(0, 2, true, false)]
    [InlineData(0, 2.5, true, true)]
    [InlineData(1, 99, false, false)]
    public void GradeGatesUnlockingAndUpgrading(int grade, double progress, bool isLocked, bool canUpgrade)
    {
        bike.Resources["grade"].SetAmount(grade);
        bike.Resources["progress"].SetAmount(progress);

        Assert.Equal((isLocked, canUpgrade), (bike.IsLocked(), bike.CanMakeUpgrade()));
    }

    /// <summary>
    /// The result is the square of the speed along the heading with its sign kept: 3 gives 9 and -2
    /// gives -4. Sideways movement counts as 0.
    /// </summary>
    [Theory]
    [InlineData(3, 0, 9)]
    [InlineData(-2, 0, -4)]
    [InlineData(0, 2, 0)]
    public void DriveMagnitudeIsSignedAlongTheHeading(float x, float z, float magnitude)
    {
        // Turned by 90 the vehicle faces along X, so x is forward and z is sideways. The small
        // tolerance in the assert absorbs the rounding of that rotation.
        bike.ResetPosition(default, 90);
        bike.SetVelocity(new Vector3(x, 0, z));

        Assert.Equal(magnitude, bike.DriveMagnitude, 0.0001);
    }

    [Fact]
    public void ReloadKeepsConditionCargoAndUnknownVehicles()
    {
        // "retired" has saved data but no definition; it must still be in the text after the
        // second save.
        var vehicles = TestVehicles.CreateBoth(Game.Context, """{"retired": {"id": "retired"} }""");
        var second = vehicles.Get<TransportModel>("second");
        second.Inventories.Give("wood", 7);
        second.Slots.Cells[1].Add(Game.References.InventoryStacks["fat"].CreateStack(1));
        second.FuelCached = 9;
        second.SetDirt(30);
        second.Ride();
        // Comes before the text is made, because the cached 9 is too close to the saved 10 to have
        // been written on its own.
        vehicles.StoreAll();

        var loaded = TestVehicles.CreateBoth(Game.Context, vehicles.ToSavedText());

        var ridden = loaded.GetGlobalMapTransport()!;
        Assert.Equal(
            ("second", 9, 30, 7),
            (ridden.Id, ridden.FuelCached, ridden.GetDirt(), ridden.Inventories.StackAmount("wood"))
        );
        // True only if the fat in the fuel slot was restored too.
        Assert.True(ridden.CheckAvailableToFuel(Player));
        Assert.Contains("retired", loaded.ToSavedText());
        loaded.ResetRide();
        Assert.Null(loaded.GetGlobalMapTransport());
    }

    [Fact]
    public void EmptySlotRequirementLooksAtTheSlotsAndNotAtTheCargo()
    {
        var requirement = new TransportEmptySlotRequirement(new DataNode { ["reward_stack"] = "spear" });
        Assert.True(requirement.Check(bike, Arguments.None));

        // Fills the slots and leaves the cargo empty, so the false below can come only from the
        // slots.
        for (var slot = 0; slot < bike.Slots.Cells.Count; slot++)
            Put(slot, "wood", 1);

        Assert.False(requirement.Check(bike, Arguments.None));
    }

    [Fact]
    public void CheckersFollowConditionDriverAndStun()
    {
        var wolf = AddNpc("wolf", 1, 0);
        // A function and not a list, so that the checks run again after the conditions have
        // changed.
        bool[] Results() =>
            [
                Check("transport_intact", Hero, bike),
                Check("transport_fuelled", Hero, bike),
                Check("driver_is_player_character", bike, wolf),
                Check("transport_to_character_push", bike, wolf),
            ];
        bike.Driver = Hero;
        Assert.Equal([true, true, true, true], Results());
        // The Hero is not a vehicle, so the push is refused even though the wolf could be pushed.
        Assert.False(Check("transport_to_character_push", Hero, wolf));

        // 90 damage leaves 10 health, which is exactly the broken limit and already counts as
        // broken.
        bike.HitTransport(90);
        (bike.FuelCached, bike.Driver) = (0, null);
        wolf.States.Activate(StateIds.Stun);

        Assert.Equal([false, false, false, false], Results());
    }

    /// <summary>
    /// Below the minimum speed of 2 there is no damage. Speed 7 does 10, a spin of 150 raises that
    /// to 13, and 50 armor cuts it to 2. Damage does not grow with speed without end: 99 does 24.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 0, 0)]
    [InlineData(7, 0, 0, 10)]
    [InlineData(7, 150, 0, 13)]
    [InlineData(99, 0, 0, 24)]
    [InlineData(7, 0, 50, 2)]
    public void RunningACharacterDownHurtsBySpeedAndArmor(float speed, float spin, int armor, int damage)
    {
        var wolf = AddNpc("wolf", 1, 0);
        var health = wolf.Stats["health"].GetAmount();
        wolf.Stats["armor"].SetAmount(armor);
        bike.SetVelocity(new Vector3(speed, 0, 0));
        bike.SetAngularVelocity(spin);

        Start("""{"type": "transport_to_character_impact", "min_damage_speed": 2}""", wolf, bike);

        Assert.Equal(damage, health - wolf.Stats["health"].GetAmount());
    }

    /// <summary>
    /// Against a static object, speed 7 costs 7 health, and a reaction modifier of 0.9 removes the
    /// damage altogether instead of reducing it a little. A character adds its own impact modifier,
    /// and health stops at 0.
    /// </summary>
    [Theory]
    [InlineData("static_object_to_transport_impact", 1, 93)]
    [InlineData("static_object_to_transport_impact", 0.9, 100)]
    [InlineData("character_to_transport_impact", 2, 44)]
    [InlineData("character_to_transport_impact", 3, 0)]
    public void CollisionDamagesTheVehicle(string type, double reaction, double health)
    {
        Hero.Stats["impact_attack_modifier"].SetAmount(2);
        bike.Resources["damage_reaction_modifier"].SetAmount(reaction);
        bike.SetVelocity(new Vector3(7, 0, 0));

        Start($$"""{"type": "{{type}}"}""", bike);

        Assert.Equal(health, bike.Health.GetAmount());
    }

    /// <summary>
    /// The rows fit an energy from 0 to 1, the place of the speed between the minimum and 12, the
    /// whole part of max_damage_speed. Speed 7 with minimum 2 gives 5 / 10 = 0.5, and 40 times that
    /// is 20. Speed 13 over a minimum of 12 gives the full 40. The vehicle has grade 0, so a wall
    /// of grade 1 takes nothing.
    /// </summary>
    [Theory]
    [InlineData(0, 7, 2, 20)]
    [InlineData(0, 99, 2, 40)]
    [InlineData(1, 99, 2, 0)]
    [InlineData(0, 12, 12, 0)]
    [InlineData(0, 13, 12, 40)]
    public void WallTakesDamageByEnergyUpToItsGrade(int grade, float speed, int minSpeed, int damage)
    {
        var wall = AddBaseWall(grade);
        var health = wall.Health;
        bike.SetVelocity(new Vector3(speed, 0, 0));

        Start(
            $$"""{"type": "transport_to_wall_impact", "min_damage_speed": {{minSpeed}}, "damage_amount_id": "crash", "location_reward_id": "crash"}""",
            wall,
            bike
        );

        Assert.Equal(damage, health - wall.Health);
    }

    [Fact]
    public void DriverActionRunsOnTheDriver()
    {
        var wolf = bike.Driver = AddNpc("wolf", 1, 0);
        var isCancelled = false;
        // The inner action works through this state, so its change on the wolf shows that the
        // action moved from the vehicle to the driver.
        wolf.States[StateIds.CancelAction].Changed += _ => isCancelled = true;

        Start($$"""{"type": "transport_driver", "inner_action_id": "{{BattleContext.CancelActionId}}"}""", owner: bike);

        Assert.True(isCancelled);
    }

    [Theory]
    [InlineData(false, 20)]
    [InlineData(true, 0)]
    public void FlyingWeaponHitsOnArrivalUnlessPickedUp(bool isPickedUp, int damage)
    {
        var (wolf, spear) = (AddNpc("wolf", 8, 0), TestVehicles.AddProjectile(Location));
        var health = wolf.Stats["health"].GetAmount();
        Start(Flight, wolf, spear);
        Run(0.4);
        // After 0.4 seconds the spear is about 4 along; the range leaves room for the size of the
        // time steps.
        Assert.InRange(spear.Position.X, 3, 5);
        Assert.Single(Location.LocationObjects["spear_projectile"]);

        // Taking the spear out of the location in mid-flight stands for a pickup. The action must
        // then end without damage.
        if (isPickedUp)
            Location.LocationObjects.RemoveItem(spear);
        RunUntil(() => IsIdle, 2);

        Assert.Equal(damage, health - wolf.Stats["health"].GetAmount());
        // Holds in both rows: a spear that hits is removed from the location as well.
        Assert.Empty(Location.LocationObjects["spear_projectile"]);
        Assert.Null(wolf.LastHitCharacter);
    }

    /// <summary>
    /// One text lists the same item twice, the other has no list; both must be refused by the
    /// constructor.
    /// </summary>
    [Theory]
    [InlineData("""{"repair_items": [{"stack_id": "iron"}, {"stack_id": "iron"}]}""")]
    [InlineData("{}")]
    public void RepairItemsMustBeListedAndUnique(string json) =>
        Assert.ThrowsAny<Exception>(() => new TransportRepairItemsViewDescription(JsonReader.ReadNode(json)));

    bool Check(string type, ILocationObject owner, ILocationObject target) =>
        Description
            .BuildTypedDescription<ILocationObjectChecker>("test", new DataNode { ["type"] = type })
            .Check(Context, owner, target, EmptyReasoner.Default);

    /// <summary>
    /// Slot 0 takes the dye and slot 1 the fuel, so the slot number decides what an item can do.
    /// </summary>
    void Put(int slot, string id, int amount) =>
        bike.Slots.Cells[slot].Add(Game.References.InventoryStacks[id].CreateStack(amount));

    /// <summary>
    /// A fuel that can be used while its stack has items. Use takes one item and adds to the saved
    /// fuel, 3 unless the definition gives an "amount", so the saved fuel must hold the exact value
    /// by then.
    /// </summary>
    sealed class TestFuel(DataNode node, IInventoryStack stack) : IFuelBehaviour
    {
        public bool Check(IEntity player, TransportModel transport) => !stack.IsEmpty;

        public void Use(IEntity player, TransportModel transport)
        {
            stack.ChangeAmount(-1);
            transport.Fuel.Add(node.GetInt("amount", 3));
        }
    }

    /// <summary>
    /// Registers the fuel under the name that the vehicle definition uses.
    /// </summary>
    sealed class FuelTypes : TypeTable<IFuelBehaviour>
    {
        public FuelTypes() => Add<TestFuel>("test_fuel");
    }
}
