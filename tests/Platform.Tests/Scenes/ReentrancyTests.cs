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
    sealed class Story(int seed, World world)
    {
        readonly Random random = new(seed);
        int depth;

        public List<Thing> Things { get; } = [];

        public bool IsOver { get; set; }

        public bool Chance(int of) => random.Next(of) == 0;

        Thing? Any() =>
            Things.Where(static thing => thing.Object.Exists()).ToList() is { Count: > 0 } living
                ? living[random.Next(living.Count)]
                : null;

        public void GoOn()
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

        void Add(Thing? parent)
        {
            var made = new SceneObject($"thing {Things.Count}", parent?.Object);
            Things.Add(made.AddComponent(new Thing(this)));
            if (Chance(2))
                made.AddComponent(new BoxCollider { IsTrigger = Chance(2) });
            if (parent is null)
                made.MoveTo(world.Scene);
        }

        void Change(Thing thing, Thing other)
        {
            try
            {
                Action[] changes =
                [
                    () => thing.Object.Active = !thing.Object.Active,
                    () => thing.Enabled = !thing.Enabled,
                    thing.Object.Destroy,
                    thing.Object.DestroyNow,
                    thing.Destroy,
                    thing.DestroyNow,
                    () => thing.Object.SetParent(other.Object),
                    () => thing.Object.MoveTo(world.Scene),
                    () => thing.Transform.LocalPosition = new Vector3(random.Next(-3, 4), 0, 0),
                ];
                changes[random.Next(changes.Length)]();
            }
            catch (InvalidOperationException)
            {
                // Expected when parenting to a descendant or to a destroyed object.
            }
        }
    }

    sealed class Thing(Story story) : Component, IStart, IUpdate, ITriggerReceiver
    {
        readonly HashSet<Collider> visitors = [];
        bool hasWoken;
        bool hasStarted;
        bool hasEnded;

        public bool WasToldOn { get; private set; }

        public bool WasToldAll => !hasWoken || hasEnded;

        protected override void OnWake() => Hear(ref hasWoken, !hasWoken);

        protected override void OnEnabled()
        {
            Assert.False(WasToldOn || hasEnded);
            WasToldOn = true;
            GoOn();
        }

        protected override void OnDisabled()
        {
            Assert.True(WasToldOn);
            WasToldOn = false;
            GoOn();
        }

        protected override void OnDestroyed() => Hear(ref hasEnded, !hasEnded && !WasToldOn);

        public void Start() => Hear(ref hasStarted, !hasStarted && WasToldOn);

        public void Update() => Hear(ref hasStarted, hasStarted && WasToldOn);

        public void TriggerEntered(Collider trigger, Collider other)
        {
            Assert.True(visitors.Add(other));
            GoOn();
        }

        public void TriggerExited(Collider trigger, Collider other)
        {
            Assert.True(visitors.Remove(other));
            GoOn();
        }

        void Hear(ref bool known, bool isRight)
        {
            Assert.True(isRight);
            known = true;
            GoOn();
        }

        void GoOn()
        {
            if (story.Chance(4))
                story.GoOn();
        }
    }

    [Fact]
    public void EverybodyIsToldTheTruthWhateverHappensMeanwhile()
    {
        for (var seed = 0; seed < 200; seed++)
        {
            using var test = new TestWorld();
            var story = new Story(seed, test.World);
            for (var frame = 0; frame < 40; frame++)
            {
                for (var i = 0; i < 4; i++)
                    story.GoOn();
                test.Tick();
                foreach (var thing in story.Things)
                {
                    Assert.Equal(thing.Exists() && thing.IsOn, thing.WasToldOn);
                    Assert.True(thing.Exists() || thing.WasToldAll);
                    Assert.True(thing.Object.Exists() || !thing.Exists());
                }
            }
            story.IsOver = true;
        }
    }
}
