using System.Numerics;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Scenes;

/// <summary>
/// Fuzz test: hooks randomly create, toggle, reparent and destroy objects. Each component must awake once, alternate
/// enabled and disabled, start before its first update and be destroyed once.
/// </summary>
public sealed class ReentrancyTests
{
    sealed class Fuzzer(int seed, World world)
    {
        readonly Random random = new(seed);
        int depth;

        public List<Probe> Probes { get; } = [];

        public bool IsOver { get; set; }

        public bool Chance(int of) => random.Next(of) == 0;

        Probe? Any() =>
            Probes.Where(static probe => probe.Object.Exists()).ToList() is { Count: > 0 } living
                ? living[random.Next(living.Count)]
                : null;

        public void Mutate()
        {
            if (IsOver || depth > 4)
                return;
            depth++;
            var (any, other) = (Any(), Any());
            if (any is null || other is null || Chance(6))
                Add(Chance(2) ? other : null);
            else
                Change(any, other);
            depth--;
        }

        void Add(Probe? parent)
        {
            var created = new SceneObject($"thing {Probes.Count}", parent?.Object);
            Probes.Add(created.AddComponent(new Probe(this)));
            if (Chance(2))
                created.AddComponent(new BoxCollider { IsTrigger = Chance(2) });
            if (parent is null)
                created.MoveTo(world.Scene);
        }

        void Change(Probe probe, Probe other)
        {
            try
            {
                Action[] changes =
                [
                    () => probe.Object.Active = !probe.Object.Active,
                    () => probe.Enabled = !probe.Enabled,
                    probe.Object.Destroy,
                    probe.Object.DestroyNow,
                    probe.Destroy,
                    probe.DestroyNow,
                    () => probe.Object.SetParent(other.Object),
                    () => probe.Object.MoveTo(world.Scene),
                    () => probe.Transform.LocalPosition = new Vector3(random.Next(-3, 4), 0, 0),
                ];
                changes[random.Next(changes.Length)]();
            }
            catch (InvalidOperationException)
            {
                // Expected when parenting to a descendant or to a destroyed object.
            }
        }
    }

    sealed class Probe(Fuzzer fuzzer) : Component, IStart, IUpdate, ITriggerReceiver
    {
        readonly HashSet<Collider> visitors = [];
        bool hasWoken;
        bool hasStarted;
        bool hasEnded;

        public bool SawEnabled { get; private set; }

        public bool SawAllHooks => !hasWoken || hasEnded;

        protected override void OnAwake() => Check(ref hasWoken, !hasWoken);

        protected override void OnEnabled()
        {
            Assert.False(SawEnabled || hasEnded);
            SawEnabled = true;
            Mutate();
        }

        protected override void OnDisabled()
        {
            Assert.True(SawEnabled);
            SawEnabled = false;
            Mutate();
        }

        protected override void OnDestroyed() => Check(ref hasEnded, !hasEnded && !SawEnabled);

        public void Start() => Check(ref hasStarted, !hasStarted && SawEnabled);

        public void Update() => Check(ref hasStarted, hasStarted && SawEnabled);

        public void TriggerEntered(Collider trigger, Collider other)
        {
            Assert.True(visitors.Add(other));
            Mutate();
        }

        public void TriggerExited(Collider trigger, Collider other)
        {
            Assert.True(visitors.Remove(other));
            Mutate();
        }

        void Check(ref bool known, bool isValid)
        {
            Assert.True(isValid);
            known = true;
            Mutate();
        }

        void Mutate()
        {
            if (fuzzer.Chance(4))
                fuzzer.Mutate();
        }
    }

    [Fact]
    public void LifecycleHooksStayConsistentUnderReentrancy()
    {
        for (var seed = 0; seed < 200; seed++)
        {
            using var test = new TestWorld();
            var fuzzer = new Fuzzer(seed, test.World);
            for (var frame = 0; frame < 40; frame++)
            {
                for (var i = 0; i < 4; i++)
                    fuzzer.Mutate();
                test.Tick();
                foreach (var probe in fuzzer.Probes)
                {
                    Assert.Equal(probe.Exists() && probe.IsOn, probe.SawEnabled);
                    Assert.True(probe.Exists() || probe.SawAllHooks);
                    Assert.True(probe.Object.Exists() || !probe.Exists());
                }
            }
            fuzzer.IsOver = true;
        }
    }
}
