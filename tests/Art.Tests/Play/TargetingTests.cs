using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Tests.Actors;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Model.Actions.Interaction;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Play;

public sealed class TargetingTests : IDisposable
{
    readonly PlayFixture play = new();
    readonly MarckController sensor;
    readonly TargetCheckerController<IUseTargetController> finder;

    public TargetingTests()
    {
        // High above the location, where no other target is in range.
        var marker = play.World.Scene.Create("sensor");
        marker.Transform.Position = new Vector3(0, 100, 0);
        var trigger = marker.AddComponent(new CapsuleCollider { Radius = 3, IsTrigger = true });
        sensor = marker.AddComponent(
            new MarckController { Container = new TargetCheckerContainer { Collider = trigger } }
        );
        sensor.Init();
        finder = new(play.Game, Ring, play.Battle.Character, sensor)
        {
            GetLead = static target => target is Target { IsPreferred: true } ? 0.8f : 0,
            FacingLead = 0.5f,
        };
    }

    TargetController Ring => play.Battle.EnemyTargetController;

    public void Dispose() => play.Dispose();

    /// <summary>The second target is behind the character and nearer than the first.</summary>
    [Theory]
    [InlineData(0, 0, 0.45f, 0)]
    [InlineData(355, 5, 0.45f, 0)]
    [InlineData(0, 60, 0.45f, 1)]
    [InlineData(0, 40, 0.65f, 0)]
    [InlineData(0, 0, 0.75f, 1)]
    public void TargetAheadWinsUnlessItIsMuchFartherAway(float facing, float heading, float distance, int expected)
    {
        play.Battle.Character.SetRotation(new Vector3(0, facing, 0), sendEvent: false);
        Target[] targets = [Add(heading, distance), Add(facing + 180, 0.2f)];
        Update();
        Assert.Same(targets[expected], finder.CurrentTarget);
    }

    [Fact]
    public void RingFollowsUsableTargetsAndHidesWhileDisabled()
    {
        var (near, far) = (Add(90, 1), Add(90, 2));
        near.CheckUse = false;
        Update();
        Assert.Equal(far.Transform.Position, Ring.Root.Transform.Position);

        near.CheckUse = true;
        Update();
        Assert.Same(near, finder.CurrentTarget);
        near.Dispose();
        Update();
        Assert.Same(far, finder.CurrentTarget);

        finder.SetEnabled(false);
        Assert.Equal((null, false), (finder.CurrentTarget, Ring.Root.Active));
        finder.SetEnabled(true);
        finder.SetActiveVisual(false);
        near.Object.Active = false;
        Update();
        Assert.Equal((far, false), (finder.CurrentTarget, Ring.Root.Active));
    }

    [Theory]
    [InlineData("wolf", true, true)]
    [InlineData("deer", true, false)]
    [InlineData("hound", false, false)]
    public void EnemiesAreTargetsWhileTheyLiveAndOthersOnlyWithoutAutoMode(
        string avatar,
        bool isTarget,
        bool inAutoMode
    )
    {
        var character = play.Spawn(avatar, distance: 1);
        var target = character.CharacterContainer.EnemyMarckController;
        Assert.Equal(isTarget, target.CheckUse);
        play.Battle.Character.States.Activate("auto");
        Assert.Equal(inAutoMode, target.CheckUse);
        play.Battle.Character.States.Deactivate("auto");
        character.Model.Stats["health"].SetAmount(0);
        Assert.False(target.CheckUse);
    }

    [Fact]
    public void TargetThatIsNotReadyComesLast()
    {
        var (near, far) = (Add(90, 1), Add(90, 2));
        near.IsReady = false;
        Update();
        Assert.Same(far, finder.CurrentTarget);
        far.Dispose();
        Update();
        Assert.Same(near, finder.CurrentTarget);
    }

    /// <summary>A plant stands between the player and a body.</summary>
    [Theory]
    [InlineData(90)]
    [InlineData(0)]
    public void PreferredTargetWinsUnlessItIsMuchFartherAway(float heading)
    {
        var body = Add(heading, 1, isPreferred: true);
        var plant = Add(heading, 0.3f);
        Update();
        Assert.Same(body, finder.CurrentTarget);
        plant.Transform.Position = sensor.Transform.Position + Angles.Direction(heading) * 0.1f;
        Update();
        Assert.Same(plant, finder.CurrentTarget);
    }

    [Fact]
    public void StoveBehindTheHutsWallIsNotMarked()
    {
        var (game, location, hero) = (play.Game, play.Battle.Location, play.Battle.Character);
        var (builder, references) = (location.Builder, game.References);
        foreach (var wreck in builder.Walls.Where(static wall => wall.IsBroken).ToList())
        {
            builder.RemoveWall(wreck, sendEvent: true, useFx: false);
            builder.BuildGradeWall(game.Player!, wreck.X, wreck.Y, references.BuilderWalls["simple"], 0, true);
        }
        var stove = location.AddFurniture(game.Player!, "furniture_stove", 16, 21);
        play.Teleport(new Vector3(-2.9f, 0, 5));
        hero.Face(location.GetWorldPosition(stove));
        play.Run(1);
        Assert.NotSame(stove, hero.UseTarget.Item);

        builder.RemoveWall(34, 43, sendEvent: true, useFx: false);
        play.Run(1);
        Assert.Same(stove, hero.UseTarget.Item);
    }

    [Fact]
    public void StationThatTheGuidePointsAtComesBeforeTheOneThatThePlayerFaces()
    {
        var (game, location, hero) = (play.Game, play.Battle.Location, play.Battle.Character);
        var (frame, bloomery) = (Build("furniture_tanning_frame", 15), Build("furniture_bloomery", 16));
        foreach (var (guided, faced) in ((IBuilding, IBuilding)[])[(frame, bloomery), (bloomery, frame)])
        {
            play.Teleport(Vector3.Lerp(Place(guided), Place(faced), 0.75f) - Vector3.UnitZ * 1.3f);
            var yaw = Angles.YawOf(Place(faced) - hero.Position);
            hero.SetRotation(new Vector3(0, yaw, 0), true);
            play.Battle.QuestAssistView.SetMarkerPosition(Place(guided), isVisible: true);
            play.Run(0.5);
            Assert.Same(guided, hero.UseTarget.Item);
        }

        Vector3 Place(IBuilding building) => location.GetWorldPosition(building);

        IBuilding Build(string id, int x) => location.AddFurniture(game.Player!, id, x, 14);
    }

    [Theory]
    [InlineData("furniture_chest_small", true)]
    [InlineData("furniture_sawhorse", true)]
    [InlineData("furniture_stool", false)]
    public void ContainerOrStationInFrontOfThePlayerComesBeforeTheGuidedChestBehind(string id, bool isTarget)
    {
        var (player, location, hero) = (play.Game.Player!, play.Battle.Location, play.Battle.Character);
        var guided = location.AddFurniture(player, "furniture_chest_small", 15, 14);
        var other = location.AddFurniture(player, id, 15, 15);
        var (mark, place) = (location.GetWorldPosition(guided), location.GetWorldPosition(other));
        play.Teleport(Vector3.Lerp(mark, place, 0.5f));
        play.Battle.QuestAssistView.SetMarkerPosition(mark, isVisible: true);
        Walk(Key.W, Key.A);
        Assert.Same(isTarget ? other : guided, hero.UseTarget.Item);
        Walk(Key.S, Key.D);
        Assert.Same(guided, hero.UseTarget.Item);

        void Walk(params Key[] keys)
        {
            Array.ForEach(keys, play.World.Input.Press);
            play.Run(0.5);
            Array.ForEach(keys, play.World.Input.Release);
            play.Run(0.3);
        }
    }

    [Fact]
    public void AutoModeMarksTheResourceThatItWalksTo()
    {
        var (battle, ring) = (play.Battle, play.Battle.UseTargetController);
        battle.BattleContext.AddAction("character_auto", battle.Character);
        play.Run(0.5);

        var resource = battle.Location.Actions.Current.OfType<CharacterAutoLocationAction>().Single().ResourceModel!;
        var view = battle.LocationController.ObjectsCollection.LocationResources[resource];
        Assert.Equal((true, view.Transform.Position), (ring.Root.Active, ring.Root.Transform.Position));
    }

    [Fact]
    public void ResourceWithoutAViewCannotBeGathered()
    {
        var (objects, hero) = (play.Battle.LocationController.ObjectsCollection, play.Battle.Character);
        string[] kinds = [.. play.Game.References.ResourceObjectViews.Keys];
        var nearest = objects.FindNearResource(out var result, kinds, default, hero, []);
        Assert.Equal((true, ResourceSearch.Found), (nearest is not null, result));

        var views = objects.LocationResources.ToList();
        objects.LocationResources.Clear();
        Assert.Null(objects.FindNearResource(out result, kinds, default, hero, []));
        Assert.Equal(ResourceSearch.NotAllowed, result);
        views.ForEach(view => objects.LocationResources.Add(view.Key, view.Value));
    }

    void Update()
    {
        play.Run(0.05);
        finder.Update();
    }

    Target Add(float heading, float distance, bool isPreferred = false)
    {
        var target = play.World.Scene.Create("target");
        target.Transform.Position = sensor.Transform.Position + Angles.Direction(heading) * distance;
        return target.AddComponent(
            new Target(target.AddComponent(new SphereCollider { Radius = 0.01f })) { IsPreferred = isPreferred }
        );
    }

    sealed class Target(Collider collider) : Component, IUseTargetController
    {
        public event Action<ITargetController>? OnDestroyObject;

        public bool CheckUse { get; set; } = true;

        public bool IsReady { get; set; } = true;

        public bool IsPreferred { get; init; }

        public float Radius => 1;

        public string ControllerTag => "";

        public bool IsInitialized => true;

        public Collider Collider => collider;

        public ILocationObject? LocationObject => null;

        public void Dispose() => OnDestroyObject?.Invoke(this);
    }
}
