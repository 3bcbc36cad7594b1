using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Xunit;

namespace Emberhold.Game.Tests.Model.Locations.Objects;

public sealed class ObjectComponentTests : IDisposable
{
    readonly TestGame game = new(
        """
        {
            "locations": {"shed": {} },
            "amounts": {"charges": {"type": "single", "amount": 3.9} },
            "location_object_components": {
                "life": {"type": "object_health", "item_id": "hp", "amount": 10},
                "charges": {"type": "location_sbyte_amount", "item_id": "left", "amount_id": "charges"},
                "alarm": {"type": "location_trigger", "trigger_id": "alarm"},
                "latch": {"type": "location_object_trigger", "trigger_id": "open"}
            },
            "location_objects": {"door": {"components": {"life": "life", "charges": "charges", "alarm": "alarm", "latch": "latch"} } }
        }
        """
    );
    readonly LocationModel shed;
    readonly LocationObjectModel front;
    readonly LocationObjectModel back;

    public ObjectComponentTests()
    {
        shed = new LocationModel("shed", game.Context, []);
        shed.LocationObjects.AddItem("door");
        shed.LocationObjects.AddItem("door");
        (front, back) = (shed.LocationObjects["door"][0], shed.LocationObjects["door"][1]);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void ValuesArePerObjectAndGoWithIt()
    {
        var health = (ObjectHealthComponent)front.Description.GetComponent("life");
        var charges = (LocationSbyteObjectComponent)front.Description.GetComponent("charges");

        Assert.Equal((0, 6), (health.Change(shed, front, -99), health.Change(shed, back, -4)));
        Assert.Equal(3, charges.GetAmount(shed, front));
        shed.LocationObjects.RemoveItem(front);

        Assert.Equal(
            ("""{"1_life_hp":6}""", "{}"),
            (shed.IntDataItems.ToSavedText(), shed.SbyteDataItems.ToSavedText())
        );
    }

    [Theory]
    [InlineData("alarm", true)]
    [InlineData("latch", false)]
    public void TriggerIsSharedOrPerObject(string slot, bool isShared)
    {
        var trigger = (ITriggerComponent)front.Description.GetComponent(slot);

        trigger.SetTrigger(shed, front, true);

        Assert.Equal((true, isShared), (trigger.CheckTrigger(shed, front), trigger.CheckTrigger(shed, back)));
    }
}
