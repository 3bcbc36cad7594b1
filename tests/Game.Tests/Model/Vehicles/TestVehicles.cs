/*
 * Supplies vehicles and a thrown weapon for tests. One JSON definition is used for two vehicles,
 * which are built in a given context together with their saved data. The weapon is an object
 * placed in a location and then given a spear. Tests work out their expected results from the
 * numbers in the definition, so changing one here can break tests elsewhere.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Vehicles;

namespace Emberhold.Game.Tests.Model.Vehicles;

static class TestVehicles
{
    /// <summary>
    /// The values are chosen to tell rules apart. Fuel starts at 10 of 20, with 2 as the least for
    /// a ride. One second forward costs 1 times the modifier 2, so 2 fuel, and one second backward
    /// costs 0.5. Progress of 2.5 is needed to leave grade 0, and grade 1 is the last. The fuel
    /// type "test_fuel" must be registered before a vehicle is built from this.
    /// </summary>
    const string Kind = """
        {
            "requirement": {}, "unlock": {}, "slots": "bag", "inventories": "bag", "default_paint_pattern": "bare",
            "ride_reward": {"type": "transport_resource", "resource": "motorcycle_ride", "amount": 1},
            "home_reward": {"type": "transport_resource_clear", "resource": "motorcycle_ride"},
            "paint_patterns": {"berry_dye": {"price": {"type": "static_resource", "resource": "donut", "amount": 5} } },
            "fuel_behaviors": {"fat": {"type": "test_fuel"} },
            "seconds_per_fuel": 3, "ride_speed": 10, "ride_fuel_min": 2, "dirt_per_second": 0.5,
            "grade_resource_id": "grade", "progress_resource_id": "progress",
            "grades": [{"grade": 0, "required_resource_amount": 2.5}, {"grade": 1}],
            "resources": {
                "motorcycle_fuel": {"type": "limited_resource", "max_amount": 20, "default": 10},
                "dirt": {"type": "limited_resource", "max_amount": 100},
                "health": {"type": "static_resource", "default": 100},
                "hp_broken_limit": {"type": "static_resource", "default": 10},
                "damage_reaction_modifier": {"type": "static_resource", "default": 1},
                "forward_fuel_per_second": {"type": "static_resource", "default": 1},
                "backward_fuel_per_second": {"type": "static_resource", "default": 0.25},
                "fuel_consumption_modifier": {"type": "static_resource", "default": 2},
                "forward_speed": {"type": "static_resource", "default": 8},
                "impact_attack_modifier": {"type": "static_resource", "default": 2},
                "max_damage_speed": {"type": "static_resource", "default": 12.9},
                "current_selected": {"type": "static_resource"},
                "motorcycle_ride": {"type": "static_resource"},
                "grade": {"type": "static_resource"},
                "progress": {"type": "static_resource"}
            }
        }
        """;

    /// <summary>Two vehicles of the same make, "first" and "second".</summary>
    public static TransportModels CreateBoth(EntityContext context, string saved = "{}") =>
        new(
            context,
            Description.CreateDescriptions<TransportDescription>(
                JsonReader.ReadNode($$"""{"first": {{Kind}}, "second": {{Kind}} }""")
            ),
            JsonReader.ReadNode(saved)
        );

    /// <summary>
    /// Builds both vehicles and hands out only the first, for tests that need neither the
    /// collection nor saved data.
    /// </summary>
    public static TransportModel Create(EntityContext context) => CreateBoth(context).Get<TransportModel>("first");

    /// <summary>Lays a spear down. The static data needs a "spear_projectile" object with a "stack" component.</summary>
    public static LyingObjectModel AddProjectile(LocationModel location)
    {
        // AddItem returns an id and not the object, so the object is looked up again. It has to be
        // in the location first, as the stack is set on the component of that placed object.
        var projectile = (LyingObjectModel)
            location.LocationObjects.GetItem(location.LocationObjects.AddItem("spear_projectile")!)!;
        // The stack definition comes from the context of the location, so the static data must
        // know "spear".
        var spear = location.Context.References.InventoryStacks["spear"].CreateStack(1);
        ((StackComponent)projectile.Description.GetComponent("stack")).SetStack(spear);
        return projectile;
    }
}
