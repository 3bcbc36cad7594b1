using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Scenes;

public class LifeCycleTests
{
    readonly List<string> log = [];

    sealed class Witness(string name, List<string> log) : Component, IStart, IUpdate, ILateUpdate
    {
        public Action<string>? Then { get; set; }

        protected override void OnWake() => Say("wake");

        protected override void OnEnabled() => Say("on");

        protected override void OnDisabled() =>
            Say(Object.Parent is { ActiveInHierarchy: false } ? "off below off" : "off");

        protected override void OnDestroyed() => Say("destroyed");

        public void Start() => Say("start");

        public void Update() => Say("update");

        public void LateUpdate() => Say("late");

        void Say(string what)
        {
            log.Add($"{name} {what}");
            Then?.Invoke(what);
        }
    }

    string Log()
    {
        var all = string.Join(", ", log);
        log.Clear();
        return all;
    }

    [Fact]
    public void ATreeBuiltAsleepWakesParentsFirstWhenItIsHung()
    {
        using var test = new TestWorld();
        var top = new SceneObject("top");
        new SceneObject("child", top).AddComponent(new Witness("child", log));
        top.AddComponent(new Witness("top", log));
        Assert.Equal("", Log());

        top.MoveTo(test.World.Scene);
        Assert.Equal("top wake, top on, child wake, child on", Log());

        test.Tick();
        Assert.Equal("top start, child start, child update, top update, child late, top late", Log());

        top.Active = false;
        Assert.Equal("top off, child off below off", Log());
        test.Tick();
        Assert.Equal("", Log());

        top.Active = true;
        Assert.Equal("top on, child on", Log());
    }

    [Fact]
    public void AnInactiveObjectWakesAtItsFirstActivation()
    {
        using var test = new TestWorld();
        var thing = test.World.Scene.Create("thing");
        thing.Active = false;
        var witness = thing.AddComponent(new Witness("it", log));
        test.Tick();
        Assert.Equal("", Log());
        witness.Enabled = false;
        thing.Active = true;
        Assert.Equal("it wake", Log());
        test.Tick();
        Assert.Equal("", Log());
        witness.Enabled = true;
        test.Tick();
        Assert.Equal("it on, it start, it update, it late", Log());
    }

    [Fact]
    public void WhatIsDestroyedStaysWholeUntilTheEndOfTheFrameAndWhatIsMovedOutOfItSurvives()
    {
        using var test = new TestWorld();
        var top = test.World.Scene.Create("top");
        var saved = new SceneObject("saved", top);
        var lost = new SceneObject("lost", top);
        saved.AddComponent(new Witness("saved", log));
        var witness = lost.AddComponent(new Witness("lost", log));
        test.Tick();
        log.Clear();

        witness.Then = what =>
        {
            if (what != "update")
                return;
            top.Destroy();
            saved.MoveTo(test.World.Scene);
            Assert.True(top.Exists() && lost.Exists() && lost.ActiveInHierarchy);
        };
        test.Tick();
        Assert.Equal("saved update, lost update, saved late, lost off below off, lost destroyed", Log());
        Assert.False(top.Exists() || lost.Exists() || witness.Exists());
        Assert.True(saved.Exists());
        test.Tick();
        Assert.Equal("saved update, saved late", Log());
    }

    [Fact]
    public void HandlersMayChangeTheTreeWhileItIsSwitched()
    {
        using var test = new TestWorld();
        var top = test.World.Scene.Create("top");
        var first = new SceneObject("first", top);
        var second = new SceneObject("second", top);
        first.AddComponent(new Witness("first", log)).Then = what =>
        {
            if (what != "off")
                second.Active = false;
            if (what == "off below off")
                top.Active = true;
        };
        second.AddComponent(new Witness("second", log));
        log.Clear();

        top.Active = false;
        // Reactivated by its own child: each disabled component is enabled again exactly once.
        Assert.True(first.ActiveInHierarchy);
        Assert.Equal("first off below off, second off below off, first on", Log());
    }

    /// <summary>A clean-up hook may destroy siblings, children and its own object again.</summary>
    [Theory]
    [InlineData("off")]
    [InlineData("destroyed")]
    public void EverybodyIsToldOnceThatItIsDestroyedWhateverTheHooksDestroy(string when)
    {
        using var test = new TestWorld();
        var top = test.World.Scene.Create("top");
        var child = new SceneObject("child", top);
        var first = top.AddComponent(new Witness("first", log));
        var second = top.AddComponent(new Witness("second", log));
        var last = top.AddComponent(new Witness("last", log));
        child.AddComponent(new Witness("child", log)).Then = what =>
        {
            if (what.StartsWith(when))
                top.DestroyNow();
        };
        last.Then = what =>
        {
            if (what != when)
                return;
            child.DestroyNow();
            first.DestroyNow();
            second.DestroyNow();
            last.DestroyNow();
            top.DestroyNow();
        };
        log.Clear();

        top.Destroy();
        test.Tick();
        Assert.Equal(
            ["child destroyed", "first destroyed", "last destroyed", "second destroyed"],
            log.Where(line => line.EndsWith("destroyed")).Order()
        );
        Assert.False(top.Exists() || child.Exists() || first.Exists() || last.Exists());
        Assert.Empty(test.World.Scene.Objects);
    }

    [Fact]
    public void WhatIsHungBelowSomethingAsleepSleepsUntilThatWakes()
    {
        using var test = new TestWorld();
        var thing = test.World.Scene.Create("thing");
        thing.AddComponent(new Witness("it", log));
        test.Tick();
        log.Clear();

        var parent = new SceneObject("parent");
        thing.SetParent(parent);
        test.Tick();
        Assert.Equal("it off below off", Log());

        parent.MoveTo(test.World.Scene);
        test.Tick();
        Assert.Equal("it on, it update, it late", Log());
    }

    /// <summary>An async continuation may resume after its scene unloaded and must not leak objects into it.</summary>
    [Fact]
    public void AnUnloadedSceneTakesNothingIn()
    {
        using var test = new TestWorld();
        var scene = test.World.AddScene("camp");
        var witness = scene.Create("fire").AddComponent(new Witness("fire", log));
        test.World.Unload(scene);
        Assert.False(witness.Exists());
        Assert.Throws<InvalidOperationException>(() => scene.Create("tent"));
        Assert.Empty(scene.Objects);
    }

    [Fact]
    public void AFaultEndsOnlyTheHookItHappenedIn()
    {
        using var test = new TestWorld();
        var first = test.World.Scene.Create("first").AddComponent(new Witness("first", log));
        test.World.Scene.Create("second").AddComponent(new Witness("second", log));
        test.Tick();
        log.Clear();
        first.Then = what =>
        {
            if (what == "update")
                throw new InvalidOperationException("on purpose");
        };
        test.Tick();
        Assert.Equal("first update, second update, first late, second late", Log());
        Assert.Equal("on purpose", Assert.Single(test.TakeFaults()).Message);
    }

    [Fact]
    public void UpdatesRunByOrderThenAge()
    {
        using var test = new TestWorld();
        var scene = test.World.Scene;
        scene.Create("old").AddComponent(new Ordered("old", 0, log));
        scene.Create("manager").AddComponent(new Ordered("manager", -10, log));
        scene.Create("young").AddComponent(new Ordered("young", 0, log));
        test.Tick();
        Assert.Equal("manager, old, young", Log());
    }

    [Theory]
    [InlineData(60, 1)]
    [InlineData(30, 2)]
    public void FramesHaveTheirStepsThoughTheirLengthTrembles(int rate, int steps)
    {
        using var test = new TestWorld();
        var counter = test.World.Scene.Create("counter").AddComponent<Counter>();
        var random = new Random(1);
        var now = 0.0;
        for (var frame = 1; frame <= 600; frame++)
        {
            var end = (double)frame / rate + random.NextDouble() * 0.002;
            test.Tick(end - now);
            now = end;
            Assert.Equal(steps * frame, counter.Steps);
        }
    }

    sealed class Counter : Component, IFixedStep
    {
        public int Steps { get; private set; }

        public void FixedStep(float seconds) => Steps++;
    }

    sealed class Ordered(string name, int order, List<string> log) : Component, IUpdate
    {
        public int UpdateOrder => order;

        public void Update() => log.Add(name);
    }
}
