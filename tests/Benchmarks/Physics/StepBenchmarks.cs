using System.Numerics;
using BenchmarkDotNet.Attributes;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Microsoft.Extensions.Time.Testing;

namespace Emberhold.Benchmarks.Physics;

/// <summary>2,000 static colliders, 50 walking characters and 50 triggers.</summary>
[MemoryDiagnoser]
public class StepBenchmarks
{
    readonly FakeTimeProvider time = new();
    readonly List<CharacterMover> movers = [];
    World world = null!;
    float yaw;

    sealed class Listener : Component, ITriggerReceiver, ITriggerStay
    {
        public int Events { get; private set; }

        public void TriggerEntered(Collider trigger, Collider other) => Events++;

        public void TriggerExited(Collider trigger, Collider other) => Events++;

        public void TriggerStayed(Collider trigger, Collider other) => Events++;
    }

    [GlobalSetup]
    public void Setup()
    {
        var random = new Random(5);
        Vector3 Anywhere() => new((random.NextSingle() - 0.5f) * 100, 0, (random.NextSingle() - 0.5f) * 100);
        world = new World(time);
        SceneObject Add(Collider collider, int layer)
        {
            var obj = world.Scene.Create("thing");
            obj.Layer = layer;
            obj.Transform.Position = Anywhere();
            obj.AddComponent(collider);
            return obj;
        }
        var ground = Add(new BoxCollider { Size = new Vector3(200, 1, 200) }, Layers.Ground);
        ground.Transform.Position = new Vector3(0, -0.5f, 0);
        for (var i = 0; i < 2000; i++)
            Add(i % 2 == 0 ? new BoxCollider() : new CapsuleCollider { Radius = 0.3f }, Layers.Obstacle);
        for (var i = 0; i < 50; i++)
            Add(new BoxCollider { Size = new Vector3(4), IsTrigger = true }, Layers.Default).AddComponent<Listener>();
        for (var i = 0; i < 50; i++)
        {
            var mover = new CharacterMover
            {
                Center = Vector3.UnitY,
                Radius = 0.3f,
                Height = 2,
            };
            var walker = Add(mover, Layers.Character);
            // Each character carries a detection trigger.
            new SceneObject("mark", walker).AddComponent(new CapsuleCollider { IsTrigger = true });
            movers.Add(mover);
        }
    }

    [GlobalCleanup]
    public void Cleanup() => world.Dispose();

    [Benchmark]
    public void Frame()
    {
        yaw += 0.5f;
        for (var i = 0; i < movers.Count; i++)
            movers[i].Move(Angles.Direction(yaw + i * 7) * 0.07f);
        time.Advance(TimeSpan.FromSeconds(1.0 / 59));
        world.Tick();
    }
}
