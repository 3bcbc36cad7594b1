using System.Numerics;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Physics;

/// <summary>Order and pairing of trigger and contact events.</summary>
public sealed class TriggerTests
{
    /// <summary>A 4 m trigger at the origin and a capsule outside it.</summary>
    sealed class Story : IDisposable
    {
        public Story()
        {
            Scene = Test.World.AddScene("story");
            Zone = Add("zone", new BoxCollider { Size = new Vector3(4), IsTrigger = true }, Vector3.Zero);
            Zone.Object.AddComponent(new Listener(this));
            Walker = Add("walker", new CapsuleCollider(), Away);
        }

        public static Vector3 Away => new(20, 0, 0);

        public TestWorld Test { get; } = new();

        public Scene Scene { get; }

        public Collider Zone { get; }

        public Collider Walker { get; }

        public List<string> Log { get; } = [];

        public Action<string>? Then { get; set; }

        public T Add<T>(string name, T collider, Vector3 position)
            where T : Collider
        {
            var thing = Scene.Create(name);
            thing.Transform.Position = position;
            return thing.AddComponent(collider);
        }

        public void Go(Vector3 position)
        {
            Walker.Transform.Position = position;
            Test.Tick();
        }

        public void Say(string what)
        {
            Log.Add(what);
            Then?.Invoke(what);
        }

        public void Dispose() => Test.Dispose();
    }

    sealed class Listener(Story story) : Component, ITriggerReceiver, ITriggerStay
    {
        public void TriggerEntered(Collider trigger, Collider other) => Say("meets", other);

        public void TriggerExited(Collider trigger, Collider other) => Say("loses", other);

        public void TriggerStayed(Collider trigger, Collider other) => Say("has", other);

        void Say(string what, Collider other)
        {
            Assert.True(Object.Exists() && other.Exists() && other.Object.Exists());
            story.Say($"{Object.Name} {what} {other.Object.Name}");
        }
    }

    sealed class Reporter(Story story) : Component, IContactReporter
    {
        public void ContactEntered(Collider own, Collider other) =>
            story.Say($"{own.Object.Name} touches {other.Object.Name}");

        public void ContactExited(Collider own, Collider other) =>
            story.Say($"{own.Object.Name} leaves {other.Object.Name}");
    }

    static readonly Dictionary<string, (Action<Story> Play, string Expected)> Stories = new()
    {
        ["walks through"] = (
            story =>
            {
                story.Go(new Vector3(2.4f, 0, 0));
                story.Go(new Vector3(1, 0, 0));
                story.Go(new Vector3(2.6f, 0, 0));
            },
            "zone meets walker, zone has walker, zone loses walker"
        ),
        ["stands still inside"] = (
            story =>
            {
                story.Go(Vector3.Zero);
                story.Test.Tick();
                story.Test.Tick();
            },
            "zone meets walker, zone has walker, zone has walker"
        ),
        ["leaves and returns between steps"] = (
            story =>
            {
                story.Go(Vector3.Zero);
                story.Walker.Transform.Position = Story.Away;
                story.Go(Vector3.Zero);
            },
            "zone meets walker, zone has walker"
        ),
        ["appears inside"] = (
            story =>
            {
                story.Add("ghost", new SphereCollider { IsTrigger = true }, Vector3.Zero);
                story.Test.Tick();
            },
            "zone meets ghost"
        ),
        ["is switched off and on inside"] = (
            story =>
            {
                story.Go(Vector3.Zero);
                story.Walker.Enabled = false;
                story.Say("off");
                story.Test.Tick();
                story.Walker.Enabled = true;
                story.Test.Tick();
                story.Walker.Object.Active = false;
                story.Say("off");
            },
            "zone meets walker, zone loses walker, off, zone meets walker, zone loses walker, off"
        ),
        ["the zone is switched off and on around it"] = (
            story =>
            {
                story.Go(Vector3.Zero);
                story.Zone.Object.Active = false;
                story.Say("off");
                story.Test.Tick();
                story.Zone.Object.Active = true;
                story.Test.Tick();
            },
            "zone meets walker, zone loses walker, off, zone meets walker"
        ),
        ["is switched off and on between two steps"] = (
            story =>
            {
                story.Go(Vector3.Zero);
                story.Walker.Enabled = false;
                story.Walker.Enabled = true;
                story.Test.Tick();
            },
            "zone meets walker, zone loses walker, zone meets walker"
        ),
        ["is destroyed inside, its other parts before it"] = (
            story =>
            {
                var part = story.Walker.Object.AddComponent(new Listener(story));
                story.Go(Vector3.Zero);
                story.Then = what => Assert.True(part.Exists());
                part.Destroy();
                story.Walker.Object.Destroy();
                story.Say("destroyed");
                story.Test.Tick();
                story.Test.Tick();
            },
            "zone meets walker, destroyed, zone has walker, zone loses walker"
        ),
        ["is destroyed immediately"] = (
            story =>
            {
                story.Go(Vector3.Zero);
                story.Walker.Object.DestroyNow();
                story.Say("destroyed");
                story.Test.Tick();
            },
            "zone meets walker, zone loses walker, destroyed"
        ),
        ["only its collider is destroyed"] = (
            story =>
            {
                story.Go(Vector3.Zero);
                story.Walker.Destroy();
                story.Test.Tick();
            },
            "zone meets walker, zone has walker, zone loses walker"
        ),
        ["is reparented out of a destroyed parent"] = (
            story =>
            {
                var tree = story.Scene.Create("tree");
                story.Walker.Object.SetParent(tree);
                story.Go(Vector3.Zero);
                tree.Destroy();
                story.Walker.Object.MoveTo(story.Scene);
                story.Test.Tick();
            },
            "zone meets walker, zone has walker"
        ),
        ["the scene is unloaded"] = (
            story =>
            {
                story.Go(Vector3.Zero);
                story.Test.World.Unload(story.Scene);
                story.Test.Tick();
            },
            "zone meets walker"
        ),
        ["the scene is unloaded around a zone that stays"] = (
            story =>
            {
                story.Zone.Object.MoveTo(story.Test.World.Permanent);
                story.Go(Vector3.Zero);
                story.Test.World.Unload(story.Scene);
                story.Test.Tick();
            },
            "zone meets walker, zone loses walker"
        ),
        ["two zones notice each other, all enters come before all exits"] = (
            story =>
            {
                var other = story.Add("other", new SphereCollider { IsTrigger = true }, Vector3.UnitX);
                other.Object.AddComponent(new Listener(story));
                story.Test.Tick();
                other.Transform.Position = Story.Away;
                story.Test.Tick();
            },
            "other meets zone, zone meets other, other meets walker, other loses zone, zone loses other"
        ),
        ["first listener disables it before the second is called"] = (
            story =>
            {
                story.Zone.Object.AddComponent(new Listener(story));
                story.Then = what =>
                {
                    if (what == "zone meets walker")
                        story.Walker.Enabled = false;
                };
                story.Go(Vector3.Zero);
                story.Test.Tick();
            },
            "zone meets walker, zone loses walker"
        ),
        ["events go to the receiver"] = (
            story =>
            {
                var house = story.Scene.Create("house");
                house.AddComponent(new Listener(story));
                story.Zone.Receiver = house;
                story.Go(Vector3.Zero);
                story.Go(Story.Away);
            },
            "house meets walker, house loses walker"
        ),
        ["solid bodies touch"] = (
            story =>
            {
                story.Zone.Object.Active = false;
                story.Walker.Object.AddComponent(new Reporter(story));
                story.Add("silent", new CapsuleCollider(), new Vector3(5, 0, 1));
                story.Add("wall", new BoxCollider(), new Vector3(5, 0, 0)).Object.AddComponent(new Reporter(story));
                story.Go(new Vector3(3.94f, 0, 0));
                story.Go(new Vector3(3.96f, 0, 0));
                story.Go(new Vector3(4, 0, 0));
                story.Go(Story.Away);
            },
            "walker touches wall, wall touches walker, walker leaves wall, wall leaves walker"
        ),
    };

    public static TheoryData<string> Names => new(Stories.Keys);

    sealed class Doorman(List<string> log) : Component, IStart, ITriggerReceiver
    {
        public void Start() => log.Add("start");

        public void TriggerEntered(Collider trigger, Collider other) => log.Add("entered");

        public void TriggerExited(Collider trigger, Collider other) => log.Add("exited");
    }

    [Fact]
    public void WhoIsNewHasStartedBeforeTheFirstVisitorComes()
    {
        using var story = new Story();
        story.Go(Story.Away);
        var door = story.Add("door", new BoxCollider { IsTrigger = true }, Story.Away);
        door.Object.AddComponent(new Doorman(story.Log));
        story.Test.Tick();
        Assert.Equal(["start", "entered"], story.Log);
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void EveryEnterHasItsExit(string name)
    {
        using var story = new Story();
        story.Test.Tick();
        Stories[name].Play(story);
        Assert.Equal(Stories[name].Expected, string.Join(", ", story.Log));
    }

    sealed class Counter : Component, ITriggerReceiver
    {
        public HashSet<Collider> Inside { get; } = [];

        public int Events { get; private set; }

        public void TriggerEntered(Collider trigger, Collider other)
        {
            Events++;
            Assert.True(Inside.Add(other), "entered twice");
        }

        public void TriggerExited(Collider trigger, Collider other)
        {
            Events++;
            Assert.True(Inside.Remove(other), "left without having entered");
        }
    }

    [Fact]
    public void ACrowdThatMovesComesAndGoesLeavesNobodyBehind()
    {
        using var test = new TestWorld();
        var random = new Random(11);
        Vector3 Anywhere() => new(random.NextSingle() * 40, 0, random.NextSingle() * 40);
        Collider Make(int i)
        {
            var thing = test.World.Scene.Create($"thing {i}");
            thing.Transform.Position = Anywhere();
            thing.Transform.Yaw = random.Next(360);
            var isTrigger = i < 50;
            if (isTrigger)
                thing.AddComponent<Counter>();
            if (!isTrigger)
                return thing.AddComponent(new SphereCollider { Radius = 0.5f });
            return thing.AddComponent(
                i % 2 == 0
                    ? (Collider)new BoxCollider { Size = new Vector3(4, 2, 3), IsTrigger = true }
                    : new CapsuleCollider { Radius = 2, IsTrigger = true }
            );
        }
        var all = Enumerable.Range(0, 250).Select(Make).ToList();
        var counters = all.Take(50).Select(trigger => trigger.GetComponent<Counter>()!).ToList();
        for (var frame = 0; frame < 400; frame++)
        {
            foreach (var thing in all)
                if (random.Next(3) == 0)
                    thing.Transform.Position += (Anywhere() - new Vector3(20, 0, 20)) * 0.05f;
            var chosen = all[random.Next(all.Count)];
            if (frame % 3 == 0)
                chosen.Enabled = !chosen.Enabled;
            else if (frame % 3 == 1)
                chosen.Object.Active = !chosen.Object.Active;
            else if (all.IndexOf(chosen) is var i and >= 50)
            {
                chosen.Object.Destroy();
                all[i] = Make(i);
            }
            test.Tick();
        }
        foreach (var counter in counters)
        {
            var trigger = counter.GetComponent<Collider>()!;
            var inside = all.Skip(50)
                .Where(ball => trigger.IsOn && ball.IsOn)
                .Where(ball => Vector3.Distance(trigger.ClosestPoint(ball.Bounds.Center), ball.Bounds.Center) <= 0.5f);
            Assert.True(inside.ToHashSet().SetEquals(counter.Inside.Where(one => !one.IsTrigger)));
        }
        foreach (var thing in all.Skip(50))
            thing.Object.Destroy();
        test.Tick();
        foreach (var trigger in all.Take(50))
            trigger.Enabled = false;
        Assert.All(counters, counter => Assert.Empty(counter.Inside));
        Assert.True(counters.Sum(counter => counter.Events) > 5000);
    }
}
