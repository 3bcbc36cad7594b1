/*
 * Tests scenery effects: footprints, timed effects, light baked into vertex colours, grass, fish
 * and the animation view. All objects hang below one root, which the constructor creates in a new
 * TestWorld for each test case, and Child adds further ones to it. Some effects move on only
 * through direct calls, others need frames, so the tests differ in whether they tick the world.
 * Numeric limits are loose where an effect picks its own positions.
 */
using System.Numerics;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Client.Unused;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Scene;

public sealed class SceneryEffectTests : IDisposable
{
    readonly TestWorld test = new();
    readonly SceneObject root;

    public SceneryEffectTests() => root = test.World.Scene.Create("root");

    public void Dispose() => test.Dispose();

    SceneObject Child(Vector3 position = default)
    {
        var child = new SceneObject("child", root);
        child.Transform.Position = position;
        return child;
    }

    [Fact]
    public void WalkerLeavesPrintsOnBothSidesButNoneWhereItIsMovedAtOnce()
    {
        var prints = root.AddComponent(new Footprints(Mesh.Square, new Material("lit")));
        var walker = Child(new Vector3(50, 0, 0));
        // The walk covers 6 units in steps of 0.1, and 8 to 11 prints mean that one is left only
        // after several steps. No frame is run, so the calls to Follow alone drive the effect.
        for (var z = 0f; z < 6; z += 0.1f)
        {
            walker.Transform.Position = new Vector3(50, 0, z);
            prints.Follow(walker.Transform);
        }
        var sides = prints
            .Object.GetComponentsInChildren<MeshRenderer>()
            .ConvertAll(print => print.Transform.Position.X > 50);

        Assert.InRange(prints.Count, 8, 11);
        // Each print is compared with the next one, so the sides have to alternate. This relies on
        // the renderers being returned in the order of the walk.
        Assert.All(sides.Zip(sides.Skip(1)), static pair => Assert.NotEqual(pair.First, pair.Second));

        // A jump of about 50 units in one call counts as being moved, not as walking, and leaves
        // no print.
        walker.Transform.Position = default;
        prints.Follow(walker.Transform);
        Assert.Equal(sides.Count, prints.Count);
    }

    [Fact]
    public void ReplayedEffectRunsItsFullTimeAgain()
    {
        var part = Child();
        var effect = root.AddComponent(
            new AutoDestruct
            {
                DestroyAuto = false,
                StopTime = 1,
                DeadTime = 1,
            }
        );
        // The full run takes 1 + 1 = 2 s. Replaying at 1.5 s restarts it, so the part is still
        // active 1.8 s later, though 3.3 s have passed in all, and is off at 2.2 s after the
        // replay.
        test.Run(1.5);
        effect.Play();
        test.Run(1.8);
        Assert.True(part.Active);
        test.Run(0.4);
        Assert.False(part.Active);
    }

    [Fact]
    public void BakedLightFallsOffStaysInItsRoomAndFollowsItsSwitch()
    {
        var floor = ProceduralMeshHelper.GeneratePlaneMesh(Child(), 2, 0.001f);
        // A new Color array is all zero, so any brightness read later comes from the bake.
        floor.SetColors(new Color[floor.VertexCount]);
        // The three floors share one mesh but end up with different colours, so the baker has to
        // give them meshes of their own. The second stands in the same place as the first but in
        // another room, and the third is 20 units away, beyond the lamp's range of 10.
        MeshRenderer[] floors = [Floor(0, 0), Floor(0, 1), Floor(20, 0)];
        var lamp = Child(new Vector3(0, 2, 0));
        lamp.AddComponent(
            new PointLight
            {
                Color = Color.White,
                Range = 10,
                Intensity = 1,
            }
        );
        var light = lamp.AddComponent<CustomPointLight>();
        var baker = root.AddComponent<BakeVertexLight>();

        // Init bakes before it returns, so the result can be read without a tick.
        baker.Init(root, null, useColorAlt: false, switchOffSun: true);
        Assert.Equal([0.5, 0, 0], Brightness());

        light.Switch(false);
        // Switching or moving the lamp shows in the colours only after another bake.
        Rebake();
        Assert.Equal([0, 0, 0], Brightness());

        lamp.Transform.Position = new Vector3(20, 4, 0);
        light.Switch(true);
        Rebake();
        // The lamp is now 4 units above the third floor instead of 2 above the first, so the light
        // is weaker: 0.2 against 0.5.
        Assert.Equal([0, 0, 0.2], Brightness());

        baker.Dispose();
        // Disposing hands the shared mesh back to every renderer.
        Assert.All(floors, renderer => Assert.Same(floor, renderer.Mesh));

        MeshRenderer Floor(float x, int room)
        {
            var renderer = Child(new Vector3(x, 0, 0)).AddComponent(new MeshRenderer { Mesh = floor });
            renderer.Object.AddComponent(new VertexBakeObject { MeshHolder = renderer, RoomIndex = room });
            return renderer;
        }

        IEnumerable<double> Brightness() => floors.Select(renderer => Math.Round(renderer.Mesh!.Colors[0].R, 2));

        void Rebake()
        {
            // Baking is a routine spread over frames, so the world is ticked until it reports its
            // end.
            for (var bake = baker.StartRoutine(baker.Bake()); !bake.HasEnded; )
                test.Tick();
        }
    }

    [Theory]
    [InlineData(1, 200)]
    [InlineData(0, 0)]
    public void GrassGrowsOnlyOverItsGroundAndGivesUpWhereNothingGrows(float fertility, int tufts)
    {
        // The ground is centred at x = 5 and 10 wide, so it covers x from 0 to 10.
        var ground = Child(new Vector3(5, 0, 0)).AddComponent(new BoxCollider { Size = new Vector3(10, 1, 20) });
        // Both ends of the curve have the same value, which makes the fertility constant whatever
        // the noise yields.
        var noise = new NoiseParam { RemapCurve = new Curve([new CurveKey(0, fertility), new CurveKey(1, fertility)]) };
        var grass = new GrassData { Amount = 200, GrassGrowthNoise = noise };

        var clusters = MeshGenerator.GenerateGrassMesh(new Vector2(20), default, grass, ground, clusterSize: 10);

        // Each tuft has 4 vertices, so 200 tufts give 800. With zero fertility the call must still
        // return, with no vertices at all.
        Assert.Equal(tufts * 4, clusters.Sum(cluster => cluster.Mesh.VertexCount));
        // A tuft rooted at the edge may reach up to 0.7 beyond it.
        Assert.All(clusters, cluster => Assert.InRange(cluster.Mesh.Bounds.Min.X, -0.7f, 10));
    }

    [Fact]
    public void FishStayNearTheirWaypointsAndComeToFeed()
    {
        var (body, feeder) = (Child(), new Vector3(12, 0, 0));
        var pond = root.AddComponent(
            new SfxFishController
            {
                FishContainers = [new(new SceneObject("model", body).Transform, body.Transform)],
                Waypoints =
                [
                    Waypoint(default),
                    Waypoint(new Vector3(0, 0, 4)),
                    Waypoint(feeder) with
                    {
                        IsFeeder = true,
                    },
                ],
            }
        );
        // The two ordinary waypoints are 12 units or more from the feeder, so a fish that has not
        // been called stays at least 6 away.
        Assert.InRange(ClosestToFeeder(30), 6, 20);
        pond.Feed();
        Assert.InRange(ClosestToFeeder(20), 0, 1.1f);

        SfxFishWaypoint Waypoint(Vector3 position) => new(Child(position).Transform, 1);

        // Runs the world from inside the Min selector, one tick per element, and so samples the
        // distance after each of seconds * 60 ticks.
        float ClosestToFeeder(int seconds) =>
            Enumerable
                .Range(0, seconds * 60)
                .Min(_ =>
                {
                    test.Tick();
                    return Vector3.Distance(body.Transform.Position, feeder);
                });
    }

    [Fact]
    public void AnimationViewReportsEachPlayOnceAndIsDiscardedOnce()
    {
        var view = root.AddComponent<AnimationView>();
        var events = new List<string>();
        view.OnFinished += _ => events.Add("finished");
        view.OnCallDestroy += _ => events.Add("discarded");

        // OnFinishing and Stop together give the first play a single "finished". The second play
        // is still running when DoDestroy comes, so it is reported as finished before "discarded".
        // The repeated DoDestroy and the Play after it have no effect.
        view.Play();
        view.OnFinishing();
        view.Stop();
        view.Play();
        view.DoDestroy();
        view.DoDestroy();
        view.Play();

        Assert.Equal(["finished", "finished", "discarded"], events);
        Assert.False(view.IsPlaying);
    }
}
