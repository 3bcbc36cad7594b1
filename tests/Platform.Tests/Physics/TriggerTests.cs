/*
 * Plays short scripts against a trigger zone and a walking capsule and compares the events they
 * cause, as text and in order, with an expected log. A Scenario owns the world, the zone, the
 * walker and the log; Listener and Reporter components turn callbacks into lines through
 * Scenario.Record, which also lets a script react in the middle of an event. Entering and staying
 * are noticed during a tick, whereas switching something off or destroying it immediately reports
 * the exit at once. The last test replaces scripts with random changes and checks that enters and
 * exits still pair up for each trigger.
 */
using System.Numerics;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Physics;

/// <summary>Order and pairing of trigger and contact events.</summary>
public sealed class TriggerTests
{
    /// <summary>A 4 m trigger at the origin and a capsule outside it.</summary>
    sealed class Scenario : IDisposable
    {
        public Scenario()
        {
            // A separate scene lets scripts unload it while the world goes on.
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

        /// <summary>
        /// Record calls this from inside the event being delivered, so a script can change the
        /// world before the remaining listeners are reached.
        /// </summary>
        public Action<string>? Then { get; set; }

        public T Add<T>(string name, T collider, Vector3 position)
            where T : Collider
        {
            var owner = Scene.Create(name);
            owner.Transform.Position = position;
            return owner.AddComponent(collider);
        }

        /// <summary>
        /// Sets the position directly and runs one tick, so only the end point counts and nothing
        /// on the way is touched.
        /// </summary>
        public void Go(Vector3 position)
        {
            Walker.Transform.Position = position;
            Test.Tick();
        }

        public void Record(string message)
        {
            Log.Add(message);
            Then?.Invoke(message);
        }

        public void Dispose() => Test.Dispose();
    }

    sealed class Listener(Scenario scenario) : Component, ITriggerReceiver, ITriggerStay
    {
        public void TriggerEntered(Collider trigger, Collider other) => Record("meets", other);

        public void TriggerExited(Collider trigger, Collider other) => Record("loses", other);

        public void TriggerStayed(Collider trigger, Collider other) => Record("has", other);

        void Record(string message, Collider other)
        {
            // Both sides must still exist during any event, also when the exit is caused by
            // destruction, so that receivers can use them without checking.
            Assert.True(Object.Exists() && other.Exists() && other.Object.Exists());
            scenario.Record($"{Object.Name} {message} {other.Object.Name}");
        }
    }

    sealed class Reporter(Scenario scenario) : Component, IContactReporter
    {
        public void ContactEntered(Collider own, Collider other) =>
            scenario.Record($"{own.Object.Name} touches {other.Object.Name}");

        public void ContactExited(Collider own, Collider other) =>
            scenario.Record($"{own.Object.Name} leaves {other.Object.Name}");
    }

    static readonly Dictionary<string, (Action<Scenario> Play, string Expected)> Scenarios = new()
    {
        ["walks through"] = (
            scenario =>
            {
                // The zone ends at x = 2 and the walker's radius is 0.5: at 2.4 it reaches 1.9 and
                // is inside, at 2.6 only 2.1 and is out. The steps that enter and leave report no
                // stay.
                scenario.Go(new Vector3(2.4f, 0, 0));
                scenario.Go(new Vector3(1, 0, 0));
                scenario.Go(new Vector3(2.6f, 0, 0));
            },
            "zone meets walker, zone has walker, zone loses walker"
        ),
        ["stands still inside"] = (
            scenario =>
            {
                scenario.Go(Vector3.Zero);
                scenario.Test.Tick();
                scenario.Test.Tick();
            },
            "zone meets walker, zone has walker, zone has walker"
        ),
        ["leaves and returns between steps"] = (
            scenario =>
            {
                scenario.Go(Vector3.Zero);
                // No tick sees the walker outside, so neither an exit nor a second enter follows.
                scenario.Walker.Transform.Position = Scenario.Away;
                scenario.Go(Vector3.Zero);
            },
            "zone meets walker, zone has walker"
        ),
        ["appears inside"] = (
            scenario =>
            {
                // The zone notices another trigger just as it does a solid collider. The ghost has
                // no listener, so only one line appears.
                scenario.Add("ghost", new SphereCollider { IsTrigger = true }, Vector3.Zero);
                scenario.Test.Tick();
            },
            "zone meets ghost"
        ),
        ["is switched off and on inside"] = (
            scenario =>
            {
                scenario.Go(Vector3.Zero);
                // The exit is sent within this assignment, which is why it stands before "off" in
                // the log. The following tick must not repeat it.
                scenario.Walker.Enabled = false;
                scenario.Record("off");
                scenario.Test.Tick();
                scenario.Walker.Enabled = true;
                scenario.Test.Tick();
                scenario.Walker.Object.Active = false;
                scenario.Record("off");
            },
            "zone meets walker, zone loses walker, off, zone meets walker, zone loses walker, off"
        ),
        ["the zone is switched off and on around it"] = (
            scenario =>
            {
                scenario.Go(Vector3.Zero);
                // Switching off the trigger's side also sends the exit at once, while its own
                // listener is going inactive.
                scenario.Zone.Object.Active = false;
                scenario.Record("off");
                scenario.Test.Tick();
                scenario.Zone.Object.Active = true;
                scenario.Test.Tick();
            },
            "zone meets walker, zone loses walker, off, zone meets walker"
        ),
        ["is switched off and on between two steps"] = (
            scenario =>
            {
                scenario.Go(Vector3.Zero);
                // Unlike moving away and back, this breaks the contact: the exit comes at once,
                // and the next tick reports a new enter instead of a stay.
                scenario.Walker.Enabled = false;
                scenario.Walker.Enabled = true;
                scenario.Test.Tick();
            },
            "zone meets walker, zone loses walker, zone meets walker"
        ),
        ["is destroyed inside, its other parts before it"] = (
            scenario =>
            {
                var part = scenario.Walker.Object.AddComponent(new Listener(scenario));
                scenario.Go(Vector3.Zero);
                // The part is destroyed before the walker, yet it must still exist when the exit
                // arrives, so exits have to go out before anything marked for destruction is
                // removed.
                scenario.Then = message => Assert.True(part.Exists());
                part.Destroy();
                // Destroy is deferred. The walker takes part in one more step, so a stay comes
                // before the exit, both after "destroyed".
                scenario.Walker.Object.Destroy();
                scenario.Record("destroyed");
                scenario.Test.Tick();
                scenario.Test.Tick();
            },
            "zone meets walker, destroyed, zone has walker, zone loses walker"
        ),
        ["is destroyed immediately"] = (
            scenario =>
            {
                scenario.Go(Vector3.Zero);
                // DestroyNow sends the exit before it returns, with no stay in between.
                scenario.Walker.Object.DestroyNow();
                scenario.Record("destroyed");
                scenario.Test.Tick();
            },
            "zone meets walker, zone loses walker, destroyed"
        ),
        ["only its collider is destroyed"] = (
            scenario =>
            {
                scenario.Go(Vector3.Zero);
                // Destroying the collider alone has the same timing as destroying its whole
                // object.
                scenario.Walker.Destroy();
                scenario.Test.Tick();
            },
            "zone meets walker, zone has walker, zone loses walker"
        ),
        ["is reparented out of a destroyed parent"] = (
            scenario =>
            {
                var tree = scenario.Scene.Create("tree");
                scenario.Walker.Object.SetParent(tree);
                scenario.Go(Vector3.Zero);
                tree.Destroy();
                // The walker leaves the tree before the deferred destruction is carried out, so it
                // survives and its contact goes on without a break.
                scenario.Walker.Object.MoveTo(scenario.Scene);
                scenario.Test.Tick();
            },
            "zone meets walker, zone has walker"
        ),
        ["the scene is unloaded"] = (
            scenario =>
            {
                scenario.Go(Vector3.Zero);
                // The zone and its listener go together with the walker, so no exit is sent to
                // anyone.
                scenario.Test.World.Unload(scenario.Scene);
                scenario.Test.Tick();
            },
            "zone meets walker"
        ),
        ["the scene is unloaded around a zone that stays"] = (
            scenario =>
            {
                // The zone now outlives the walker's scene and has to be told of the loss. Unlike
                // after Destroy, there is no further stay.
                scenario.Zone.Object.MoveTo(scenario.Test.World.Permanent);
                scenario.Go(Vector3.Zero);
                scenario.Test.World.Unload(scenario.Scene);
                scenario.Test.Tick();
            },
            "zone meets walker, zone loses walker"
        ),
        ["two zones notice each other, all enters come before all exits"] = (
            scenario =>
            {
                var other = scenario.Add("other", new SphereCollider { IsTrigger = true }, Vector3.UnitX);
                other.Object.AddComponent(new Listener(scenario));
                scenario.Test.Tick();
                // The move takes the other zone out of the first one and onto the walker in the
                // same tick. The new enter must be logged before both exits.
                other.Transform.Position = Scenario.Away;
                scenario.Test.Tick();
            },
            "other meets zone, zone meets other, other meets walker, other loses zone, zone loses other"
        ),
        ["first listener disables it before the second is called"] = (
            scenario =>
            {
                // Both listeners write the same text, so a second "meets" or "loses" would show
                // that the other one had been called too. One of each keeps the pairing intact
                // although the contact ended during delivery.
                scenario.Zone.Object.AddComponent(new Listener(scenario));
                scenario.Then = message =>
                {
                    if (message == "zone meets walker")
                        scenario.Walker.Enabled = false;
                };
                scenario.Go(Vector3.Zero);
                scenario.Test.Tick();
            },
            "zone meets walker, zone loses walker"
        ),
        ["events go to the receiver"] = (
            scenario =>
            {
                var house = scenario.Scene.Create("house");
                house.AddComponent(new Listener(scenario));
                // The house replaces the zone's own object as the target: the zone still has a
                // listener, but it logs nothing.
                scenario.Zone.Receiver = house;
                scenario.Go(Vector3.Zero);
                scenario.Go(Scenario.Away);
            },
            "house meets walker, house loses walker"
        ),
        ["solid bodies touch"] = (
            scenario =>
            {
                scenario.Zone.Object.Active = false;
                scenario.Walker.Object.AddComponent(new Reporter(scenario));
                // This capsule rests against the wall's side, but it has no reporter and no event
                // about it is expected, not even from the wall.
                scenario.Add("silent", new CapsuleCollider(), new Vector3(5, 0, 1));
                scenario
                    .Add("wall", new BoxCollider(), new Vector3(5, 0, 0))
                    .Object.AddComponent(new Reporter(scenario));
                // The wall's face is at x = 4.5 and the walker's radius is 0.5, so the gaps are
                // 0.06, 0.04 and 0. Contact begins at the second position, before the surfaces
                // meet, and the third adds no new event.
                scenario.Go(new Vector3(3.94f, 0, 0));
                scenario.Go(new Vector3(3.96f, 0, 0));
                scenario.Go(new Vector3(4, 0, 0));
                scenario.Go(Scenario.Away);
            },
            "walker touches wall, wall touches walker, walker leaves wall, wall leaves walker"
        ),
    };

    /// <summary>
    /// The names serve as test data because xunit can serialize strings but not the delegates, so
    /// each script shows up as a case of its own.
    /// </summary>
    public static TheoryData<string> Names => new(Scenarios.Keys);

    sealed class StartLogger(List<string> log) : Component, IStart, ITriggerReceiver
    {
        public void Start() => log.Add("start");

        public void TriggerEntered(Collider trigger, Collider other) => log.Add("entered");

        public void TriggerExited(Collider trigger, Collider other) => log.Add("exited");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void PassiveTriggerIsDetectedButDetectsNothing(bool passiveMoves)
    {
        using var story = new Scenario();
        // It starts on top of the walker. A trigger that was not passive would report it, so the
        // empty log shows that this one detects nothing.
        var passive = story.Add("passive", new SphereCollider { IsTrigger = true, IsPassive = true }, Scenario.Away);
        passive.Object.AddComponent(new Listener(story));
        story.Test.Run(0.1);
        Assert.Empty(story.Log);

        (passiveMoves ? passive : story.Zone).Transform.Position = passiveMoves ? Vector3.Zero : Scenario.Away;
        // With the walker off, the zone and the passive trigger are the only pair left, also when
        // the zone moves to where the walker stands.
        story.Walker.Enabled = false;
        story.Test.Run(0.1);
        Assert.Single(passive.Contacts);
        // The zone is the detecting side and therefore the contact's own collider, even in the
        // list of the passive one.
        Assert.Same(story.Zone, passive.Contacts[0].Own);
    }

    [Fact]
    public void StartRunsBeforeFirstTriggerEvent()
    {
        using var scenario = new Scenario();
        // This tick lets the walker settle first, so the door is the only newcomer and overlaps it
        // from its first step on.
        scenario.Go(Scenario.Away);
        var door = scenario.Add("door", new BoxCollider { IsTrigger = true }, Scenario.Away);
        door.Object.AddComponent(new StartLogger(scenario.Log));
        scenario.Test.Tick();
        Assert.Equal(["start", "entered"], scenario.Log);
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void EveryEnterHasItsExit(string name)
    {
        using var scenario = new Scenario();
        // The zone and walker go through a first tick apart from each other, so scripts begin from
        // a settled world.
        scenario.Test.Tick();
        Scenarios[name].Play(scenario);
        // The whole log is compared, so a missing, additional or reordered event fails the test.
        Assert.Equal(Scenarios[name].Expected, string.Join(", ", scenario.Log));
    }

    sealed class Counter : Component, ITriggerReceiver
    {
        public HashSet<Collider> Inside { get; } = [];

        public int Events { get; private set; }

        public void TriggerEntered(Collider trigger, Collider other)
        {
            Events++;
            // Add returns false for a collider already in the set, and Remove below returns false
            // for one that is not, so each call checks the pairing.
            Assert.True(Inside.Add(other), "entered twice");
        }

        public void TriggerExited(Collider trigger, Collider other)
        {
            Events++;
            Assert.True(Inside.Remove(other), "left without having entered");
        }
    }

    [Fact]
    public void RandomChurnKeepsEntersAndExitsPaired()
    {
        using var test = new TestWorld();
        var random = new Random(11);
        Vector3 Anywhere() => new(random.NextSingle() * 40, 0, random.NextSingle() * 40);
        // Indices below 50 become triggers with a Counter, boxes for even and capsules for odd
        // ones; the rest are solid balls of radius 0.5.
        Collider Make(int i)
        {
            var owner = test.World.Scene.Create($"thing {i}");
            owner.Transform.Position = Anywhere();
            owner.Transform.Yaw = random.Next(360);
            var isTrigger = i < 50;
            if (isTrigger)
                owner.AddComponent<Counter>();
            if (!isTrigger)
                return owner.AddComponent(new SphereCollider { Radius = 0.5f });
            return owner.AddComponent(
                i % 2 == 0
                    ? (Collider)new BoxCollider { Size = new Vector3(4, 2, 3), IsTrigger = true }
                    : new CapsuleCollider { Radius = 2, IsTrigger = true }
            );
        }
        // ToList matters: Make has side effects, and enumerating the query again would create
        // another 250 objects.
        var all = Enumerable.Range(0, 250).Select(Make).ToList();
        var counters = all.Take(50).Select(trigger => trigger.GetComponent<Counter>()!).ToList();
        for (var frame = 0; frame < 400; frame++)
        {
            foreach (var owner in all)
                if (random.Next(3) == 0)
                    owner.Transform.Position += (Anywhere() - new Vector3(20, 0, 20)) * 0.05f;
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
            // The expected balls are found without events: one is inside if its centre is within
            // its radius of the trigger's nearest point and both are on. A destroyed ball is no
            // longer in the list, so a missed exit would show up as a difference.
            var inside = all.Skip(50)
                .Where(ball => trigger.IsOn && ball.IsOn)
                .Where(ball => Vector3.Distance(trigger.ClosestPoint(ball.Bounds.Center), ball.Bounds.Center) <= 0.5f);
            // Triggers also record each other, so they are filtered out before the comparison with
            // the balls.
            Assert.True(inside.ToHashSet().SetEquals(counter.Inside.Where(one => !one.IsTrigger)));
        }
        foreach (var owner in all.Skip(50))
            owner.Object.Destroy();
        // Destroy is deferred, so the balls' exits need this tick.
        test.Tick();
        foreach (var trigger in all.Take(50))
            trigger.Enabled = false;
        Assert.All(counters, counter => Assert.Empty(counter.Inside));
        // Guards against an empty success: with few or no events the pairing checks would prove
        // little.
        Assert.True(counters.Sum(counter => counter.Events) > 5000);
    }
}
