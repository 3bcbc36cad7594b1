using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Combat.Weapons;
using Xunit;

namespace Emberhold.Game.Tests.Model.Combat.Weapons;

public sealed class WeaponTests : IDisposable
{
    readonly TestGame game = new(
        """{"inventory_stacks": {"gun": {"type": "overheat_durability", "max_durability": 50}}}"""
    );

    public void Dispose() => game.Dispose();

    [Fact]
    public void OverheatWeaponCoolsWithElapsedTime()
    {
        const string saved =
            """{"durability":30,"last_shooting_ts":995,"last_rotation_ts":999.5,"rotation":2,"temperature":4,"overheat":true}""";
        var gun = (OverheatInventoryStack)
            game.References.InventoryStacks["gun"].CreateStack(JsonReader.ReadNode(saved)).Clone();
        Assert.Equal(saved, gun.ToSavedText());

        // The clock is at 1000.
        gun.UpdateCurrentRotation(game.Clock, 3);
        gun.UpdateCurrentTemperature(game.Clock, 5);
        gun.UpdateCurrentTemperature(game.Clock, 5);
        Assert.Equal((1.5, 0, false), (gun.Rotation, gun.Temperature, gun.CurrentOverheatState));
        Assert.True(gun.CheckTemperatureMin());

        gun.AddHeat(4.995, 5);
        Assert.True(gun.CheckTemperatureMax(5));
        gun.AddHeat(3, 5);
        Assert.Equal(5, gun.Temperature);
        gun.AddHeat(-0.02, 5);
        Assert.False(gun.CheckTemperatureMax(5));
    }

    [Fact]
    public void SerialSelectorCyclesHitStates()
    {
        var selector = Description.BuildTypedDescription<WeaponHitStateSelector>(
            JsonReader.ReadNode("""{"type": "serial", "states_count": [7, 8, 9]}""")
        );
        Assert.Equal([1, 2, 0, 1], Enumerable.Range(0, 4).Select(_ => selector.GetCurrentHitState()));
    }
}
