using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Interaction;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Campfires;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Tests.Model.Players;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actions;

/// <summary>The shipped data, a player and an empty running location on 60 m of walkable ground.</summary>
public abstract class ActionFixture : IDisposable
{
    protected const double Frame = 1.0 / 30;

    const string Meadow = """
        {"locations": {"meadow": {"chunk_scale": 10, "chunks_count_x": 6, "chunks_count_z": 6, "chunk_grid_size": 5} },
         "global_maps": {"0": {"min_speed": 1, "seconds_per_energy": 1, "events": {}, "event_groups": {}, "enter_map_reward": {},
            "code_locations": {}, "random": "map_events", "map_points": {"points": [[0, 0], [1, 0]], "groups": {} },
            "locations": {
                "home": {"type": "location", "point_id": 0, "levels": ["home"]},
                "meadow": {"type": "location", "point_id": 1, "levels": ["meadow"], "level_associations": {"meadow": 0} }
            } } } }
        """;

    /// <param name="extraData">Additional static-data records.</param>
    protected ActionFixture(string extraData = "{}")
    {
        Game = new TestGame(GameContent.With(Meadow, extraData));
        GameEventBus.Init();
        Player = Game.LoadPlayer();
        Hero.Inventories.ClearCells();
        Location = new LocationModel("meadow", Game.Context, []);
        Game.Location = Location;
        Context = new BattleContext(Player, Location);
        Context.DialogModelView.SetOverlayDialogs(Dialog);
        Location.Actions.Start();
        Location.ControlActions.Start();

        var ground = World.Scene.Create("ground");
        ground.Layer = Layers.Ground;
        var collider = ground.AddComponent(
            new BoxCollider { Center = new Vector3(0, -0.5f, 0), Size = new Vector3(60, 1, 60) }
        );
        ground.AddComponent<WalkableSurface>().Build(collider);
    }

    protected World World { get; } = new();

    protected TestGame Game { get; }

    protected Player Player { get; }

    protected CharacterModel Hero => Player.Character;

    protected LocationModel Location { get; }

    protected BattleContext Context { get; }

    protected FakeDialog Dialog { get; } = new();

    protected bool IsIdle => Location.Actions.Current.Count + Location.ControlActions.Current.Count == 0;

    public void Dispose()
    {
        var reports = Game.TakeReports();
        World.Dispose();
        Game.Dispose();
        Assert.Empty(reports);
    }

    protected static string ActiveStates(CharacterModel character) =>
        string.Join(' ', character.Context.References.States.Keys.Where(id => character.States[id].Activated));

    protected void Tick(double deltaTime = Frame)
    {
        Game.Clock.Update(deltaTime);
        Location.Actions.Update(deltaTime);
        Location.ControlActions.Update(deltaTime);
    }

    protected void Run(double seconds)
    {
        for (; seconds > 0; seconds -= Frame)
            Tick();
    }

    protected void RunUntil(Func<bool> condition, double maxSeconds = 60)
    {
        for (; maxSeconds > 0 && !condition(); maxSeconds -= Frame)
            Tick();
        Assert.True(
            condition(),
            $"Timed out with {string.Join(", ", Location.Actions.Current.Select(action => action.Type))}"
        );
    }

    /// <summary>Builds an action from a record in JSON without starting it.</summary>
    protected ILocationAction Build(string json, ILocationObject? target = null, ILocationObject? owner = null)
    {
        var description = Description.BuildTypedDescription<LocationActionDescriptionBase>(
            "test",
            JsonReader.ReadNode(json)
        );
        return FactoryManager.Factory.Build<ILocationAction>(
            description.Type,
            description,
            Context,
            owner ?? Hero,
            target
        );
    }

    protected ILocationAction Start(string json, ILocationObject? target = null, ILocationObject? owner = null)
    {
        var action = Build(json, target, owner);
        Location.Actions.AddAction(action);
        return action;
    }

    /// <summary>Runs the first passing resolver, as a HUD button does.</summary>
    protected void Press(string resolverId, ILocationObject? target = null) =>
        Context.FindResolver([resolverId], Hero, target, EmptyReasoner.Default)!.Resolve(Context, Hero, target);

    /// <summary>Clicks the use button on the target and returns the refusal reason, if there was one.</summary>
    protected string? Use(ILocationObject target, bool hold = false)
    {
        Press("use_target", target);
        var use = (ObjectLocationActionBase)Location.ControlActions.Current[^1];
        if (!hold)
            Press("release_use");
        RunUntil(() => IsIdle);
        return use.Reasoner.GetPriorityReason();
    }

    protected void LeaveHome()
    {
        var map = Player.GlobalMapMovement;
        map.SetLocation(map.GlobalMapDescription.Locations["meadow"], 0, "");
    }

    protected ResourceObjectModel AddResource(string id, float x, float z)
    {
        var resource = Location.ResourceObjects.GetItem(Location.ResourceObjects.AddItem(id)!)!;
        resource.SetPosition(new Vector3(x, 0, z));
        return Show(resource, resource.Position);
    }

    protected LootObjectModel AddChest(string id, float x, float z)
    {
        var chest = Location.LootObjects.Create(id);
        chest.Place(new Vector3(x, 0, z), default);
        return Show(chest, new Vector3(x, 0, z));
    }

    protected LocationCampfire AddCampfire(float x, float z)
    {
        var campfire = Location.Campfires.GetItem(Location.Campfires.AddItem("fire_ring")!)!;
        campfire.SetPosition(new Vector3(x, 0, z));
        return Show(campfire, new Vector3(x, 0, z));
    }

    protected CharacterModel AddNpc(string avatar, float x, float z)
    {
        var npc = Location.Characters.CreateAvatar(avatar, new Vector3(x, 0, z), Player)!;
        npc.OnChangePosition += (_, position, _, _) => npc.Bounds = npc.Bounds with { Center = position };
        return Show(npc, npc.Position);
    }

    protected GradeableBuilding AddBaseWall(int grade = 0)
    {
        var builder = Location.Builder;
        builder.BuildGradeWall(
            Player,
            1,
            2 * builder.Walls.Count,
            Game.References.BuilderWalls["simple"],
            grade,
            false
        );
        return builder.Walls.Last();
    }

    protected void AddWall(Vector3 center, Vector3 size, int layer = Layers.Obstacle)
    {
        var wall = World.Scene.Create("wall");
        wall.Layer = layer;
        wall.Transform.Position = center;
        wall.AddComponent(new BoxCollider { Size = size });
        wall.AddComponent(new NavigationObstacle { Size = size });
    }

    /// <summary>Gives an object bounds, as the scene does.</summary>
    static T Show<T>(T model, Vector3 position)
        where T : ILocationObject
    {
        model.GetProperty<IPrimitiveProperty<Bounds>>(PropertyKeys.Bounds).Value = new Bounds(
            position,
            new Vector3(0.4f, 1, 0.4f)
        );
        return model;
    }
}
