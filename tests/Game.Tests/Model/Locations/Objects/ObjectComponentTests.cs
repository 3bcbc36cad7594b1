/*
 * Checks the components that give location objects their own values, triggers and behaviour. A
 * component belongs to a description shared by all objects of that kind, so its methods take the
 * location and the object, and the values are kept in the location's data items under keys built
 * from the object's id. Two doors, front and back, are added for each test, so that a change to
 * one can be checked against the other. The remaining tests cover fillers, random choice,
 * insertion and the search for a destruction tool.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Tests.Model.Players;
using Emberhold.Game.Unused;
using Xunit;

namespace Emberhold.Game.Tests.Model.Locations.Objects;

public sealed class ObjectComponentTests : IDisposable
{
    /// <summary>
    /// A door names its components by slot, such as "health", and each slot points to a component
    /// record, such as "life". Tests fetch components by slot, whereas saved keys use the record's
    /// id.
    /// </summary>
    readonly TestGame game = new(
        GameContent.With(
            """
            {
                "locations": {"shed": {} },
                "amounts": {"charges": {"type": "single", "amount": 3.9} },
                "requirements": {"always": {} },
                "rewards": {"nothing": {} },
                "location_object_components": {
                    "litter": {"type": "insert_location_objects", "location_object_id": "note", "requirement_id": "always",
                        "reward_id": "nothing"},
                    "coat": {"type": "random_id", "items": {"never": 0, "grey": 3} },
                    "life": {"type": "object_health", "item_id": "hp", "amount": 10},
                    "charges": {"type": "location_sbyte_amount", "item_id": "left", "amount_id": "charges"},
                    "aim": {"type": "location_vector", "item_id": "at", "amount": [1, 2, 3], "create_controller": false},
                    "alarm": {"type": "location_trigger", "trigger_id": "alarm"},
                    "latch": {"type": "location_object_trigger", "trigger_id": "open"}
                },
                "location_objects": {"note": {"model_type": "lying"},
                    "door": {"components": {"health": "life", "vector": "aim", "charges": "charges", "alarm": "alarm", "latch": "latch"} } }
            }
            """
        )
    );
    readonly LocationModel shed;
    readonly LocationObjectModel front;
    readonly LocationObjectModel back;

    /// <summary>
    /// The doors receive the ids 0 and 1, in this order; the saved texts expected below depend on
    /// it.
    /// </summary>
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
        var health = (ObjectHealthComponent)front.Description.GetComponent("health");
        var charges = (LocationSbyteObjectComponent)front.Description.GetComponent("charges");

        // Health starts at 10. Taking 99 from the front door stops at 0 rather than going
        // negative, and taking 4 from the back door leaves 6.
        Assert.Equal((0, 6), (health.Change(shed, front, -99), health.Change(shed, back, -4)));
        // The configured amount of 3.9 loses its fraction on becoming an sbyte, giving 3 and not
        // 4.
        Assert.Equal(3, charges.GetAmount(shed, front));
        shed.LocationObjects.RemoveItem(front);

        // The key 1_life_hp joins object id, component id and item id. The front door's 0_life_hp
        // has gone with the door, so a later object cannot inherit its value. No charges were read
        // or set for the back door, hence the empty second text.
        Assert.Equal(
            ("""{"1_life_hp":6}""", "{}"),
            (shed.IntDataItems.ToSavedText(), shed.SbyteDataItems.ToSavedText())
        );
    }

    [Fact]
    public void FillerSetsTheVectorOfOneObjectOnly()
    {
        var aim = (LocationVectorObjectComponent)front.Description.GetComponent("vector");

        // The filler's data names no component, just a type and a value, so the filler has to find
        // the object's vector component itself. The back door keeps the configured default of 1,
        // 2, 3.
        new VectorComponentFiller(JsonReader.ReadNode("""{"type": "vector", "amount": [4, 5, 6]}""")).FillFromData(
            shed,
            front
        );

        Assert.Equal(
            (new Vector3(4, 5, 6), new Vector3(1, 2, 3)),
            (aim.GetAmount(shed, front), aim.GetAmount(shed, back))
        );
    }

    [Theory]
    [InlineData("alarm", true)]
    [InlineData("latch", false)]
    public void TriggerIsSharedOrPerObject(string slot, bool isShared)
    {
        var trigger = (ITriggerComponent)front.Description.GetComponent(slot);

        // Set through the front door alone. The "location_trigger" kind then reads as set for the
        // back door too, while the "location_object_trigger" kind does not.
        trigger.SetTrigger(shed, front, true);

        Assert.Equal((true, isShared), (trigger.CheckTrigger(shed, front), trigger.CheckTrigger(shed, back)));
    }

    [Fact]
    public void InsertedObjectHasTheClassThatALoadWouldGiveIt()
    {
        var litter = game.References.LocationObjectComponents.Get<InsertLocationObjectsComponent>("litter");

        Assert.True(litter.TryPlaceLocationObject(new BattleContext(game.LoadPlayer(), shed), Vector3.UnitX, default));

        // IsType demands the exact class, so a plain LocationObjectModel would fail here. The
        // class follows from the "model_type" of the note's description, the same key that loading
        // relies on.
        Assert.IsType<LyingObjectModel>(Assert.Single(shed.LocationObjects["note"]));
    }

    [Fact]
    public void SbyteAmountReadsTheGivenObject()
    {
        var amount = Description.BuildTypedDescription<IAmount>(
            JsonReader.ReadNode("""{"type": "component_sbyte_amount", "component_id": "charges"}""")
        );
        game.LoadPlayer();
        ((LocationSbyteObjectComponent)back.Description.GetComponent("charges")).SetAmount(shed, back, -2);

        // The front door falls back to the configured 3, while the back door returns the value
        // just stored, which may be negative.
        Assert.Equal((3, -2), (Read(front), Read(back)));

        double Read(LocationObjectModel door) =>
            amount.Generate(shed, new Arguments { ["location"] = shed, ["location_object"] = door });
    }

    /// <summary>
    /// With weights 0 and 3, "grey" is the one allowed result, so a single draw gives a fixed
    /// expectation despite the randomness.
    /// </summary>
    [Fact]
    public void RandomIdSkipsZeroWeights() =>
        Assert.Equal(
            "grey",
            game.References.LocationObjectComponents.Get<RandomIdObjectComponent>("coat").GetRandomId()
        );

    [Fact]
    public void FillerSetsTheHealthOfACreatedObject()
    {
        const string Reward = """
            {"type": "create_lying_object", "object_id": "door", "set": {}, "fillers": [{"type": "health", "amount": 4}]}
            """;

        Description.BuildTypedDescription<IReward>(JsonReader.ReadNode(Reward)).Award(shed);

        // The created door is the third, so its id is 2, and the filler's 4 replaces the
        // configured 10. The exact text also shows that the first two doors store no health until
        // it is changed.
        Assert.Equal("""{"2_life_hp":4}""", shed.IntDataItems.ToSavedText());
    }

    [Fact]
    public void FirstListedDestructToolWinsWhereverItIsCarried()
    {
        var character = game.LoadPlayer().Character;
        character.Inventories.Give("hatchet", 1);
        var node = JsonReader.ReadNode("""{"destruct_tools": [["pickaxe", 1], ["knife", 1], ["hatchet", 1]]}""");

        var component = new ObjectDestructToolsComponent("tools", node);
        Assert.True(component.FindTool(character, out var tool, out _));
        // The pickaxe comes first in the list but is not carried. The knife is next and wins, even
        // though it is in the equipment and the hatchet is in the inventories: list order decides,
        // not the place.
        Assert.Same(Assert.Single(character.Equip.GetStacksById<IInventoryStack>("knife")), tool);

        ((IDurabilityInventoryStack)tool).AddDurability(-1000);
        // Once the knife's durability is used up it no longer counts, and the search goes on to
        // the hatchet.
        Assert.True(component.FindTool(character, out tool, out _));
        Assert.Equal("hatchet", tool.Id);
    }
}
