using System.Numerics;
using System.Runtime.CompilerServices;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Throwing;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Tests.Model.Vehicles;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actions;

/// <summary>
/// Runs every registered action type. A type that needs record keys or a special target has an entry in Cases/; its
/// "target" and "owner" keys name the objects to use.
/// </summary>
public sealed class EveryActionTests() : ActionFixture(StaticData)
{
    const string StaticData = """
        {
            "amounts": {"second": {"type": "single", "amount": 1} },
            "prices": {"toll": {} },
            "rewards": {"nothing": {} },
            "actions": {
                "free": {"requirement": {}, "price": {}, "reward": {} },
                "use_cleanliness": {"requirement": {}, "price": {}, "reward": {} },
                "bunker_a_hardmode_door": {"requirement": {}, "price": {}, "reward": {} }
            },
            "player_collections": {"winch": {"collections": {"wood": 1}, "reward": {} } },
            "builder_furnitures": {"heap": {"type": "junk", "size_x": 1, "size_z": 1, "foundament_checker": {"type": "any"} } },
            "location_object_components": {"latch": {"type": "location_object_trigger", "trigger_id": "open"}, "held": {"type": "temp_stack"} },
            "location_actions": {"impale": {"type": "projectile_damage"} },
            "location_objects": {"spear_projectile": {"type": "lying", "components": {"stack": "held"} },
                "gate": {"model_type": "locked_trigger_door", "components": {"latch": "latch"} } }
        }
        """;

    static readonly Dictionary<string, object?> Cases = Directory
        .GetFiles(Path.Combine(AppContext.BaseDirectory, "Model/Actions/Cases"))
        .SelectMany(file => JsonReader.ReadNode(File.ReadAllText(file)))
        .ToDictionary();

    public static TheoryData<string> Keys =>
        [
            .. from type in typeof(TypeTable).Assembly.GetTypes()
            where type.IsSubclassOf(typeof(TypeTable<ILocationAction>))
            from row in ((TypeTable)Activator.CreateInstance(type)!).Rows
            where row.Family == typeof(ILocationAction)
            select row.Key,
        ];

    [Theory]
    [MemberData(nameof(Keys))]
    public void ActionLeavesNothingBehindHoweverItEnds(string key)
    {
        Hero.Inventories.Give("hatchet", 1);
        LeaveHome();
        var statesBefore = ActiveStates(Hero);
        foreach (var ending in new[] { "dropped", "disposed", "completed" })
        {
            var action = RunToEnd(key, ending);
            Assert.Equal((ending, statesBefore), (ending, ActiveStates(Hero)));
            GC.Collect();
            Assert.False(action.IsAlive, $"Something still references the {ending} action.");
        }
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    WeakReference RunToEnd(string key, string ending)
    {
        var node = (Cases.GetValueOrDefault(key) as DataNode)?.Copy() ?? [];
        node["type"] = key;
        var description = Description.BuildTypedDescription<LocationActionDescriptionBase>(key, node);
        var owner = node.ContainsKey("owner") ? CreateObject(node.GetString("owner")) : Hero;
        var action = FactoryManager.Factory.Build<ILocationAction>(
            key,
            description,
            Context,
            owner,
            CreateObject(node.GetString("target"))
        );
        Location.Actions.DisposeActions();
        if (ending != "dropped")
            Location.Actions.Start();
        Location.Actions.AddAction(action);
        Tick(0);
        Tick();
        if (ending == "completed" && !node.GetBool("endless"))
        {
            if (Dialog.IsShow)
                Dialog.Answer(true);
            Run(10);
            Hero.States.Activate(StateIds.CancelAction);
            Assert.Equal(LocationActionStatus.Complete, action.CurrentStatus);
            Tick();
        }
        Location.Actions.DisposeActions();
        Location.ControlActions.DisposeActions();
        Dialog.Hide();
        if (node.GetString("toggles") is not "" and var state)
            Hero.States.Deactivate(state);
        return new WeakReference(action);
    }

    ILocationObject CreateObject(string kind) =>
        kind switch
        {
            "resource" => AddResource("spruce", 1, 0),
            "chest" => AddChest("old_chest", 1, 0),
            "burrow" => CreateBurrow(),
            "campfire" => AddCampfire(1, 0),
            "building" => Location.Builder.BuildFurniture(
                Player,
                Location,
                3,
                Location.Builder.Furnitures.Count,
                0,
                Game.References.BuilderFurnitures["heap"],
                false
            ),
            "wall" => AddBaseWall(),
            "stone" => new ThrowableItem("throwing_stone", Game.Context),
            "gate" => CreateGate(),
            "vehicle" => TestVehicles.Create(Game.Context),
            "projectile" => TestVehicles.AddProjectile(Location),
            _ => AddNpc("wolf", 1, 0),
        };

    LootObjectModel CreateBurrow()
    {
        var burrow = AddChest("old_chest", 1, 0);
        burrow.SetWaypoints([]);
        return burrow;
    }

    LocationObjectModel CreateGate()
    {
        var gate = Location.LocationObjects.GetItem(Location.LocationObjects.AddItem("gate")!)!;
        gate.SetProperty(PropertyKeys.PriceId, new StringProperty("toll"));
        gate.SetProperty(PropertyKeys.UsePoint, new Vector3Property(Vector3.UnitX));
        foreach (var key in new[] { PropertyKeys.LoadingComplete, PropertyKeys.DisableUse, PropertyKeys.Workbench })
            gate.SetProperty(key, new BoolProperty(true));
        return gate;
    }
}
