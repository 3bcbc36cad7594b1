using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Scenes;

public class LifeCycleTests
{
    readonly List<string> log = [];

    sealed class HookRecorder(string name, List<string> log) : Component, IStart, IUpdate, ILateUpdate
    {
        public Action<string>? Then { get; set; }

        protected override void OnAwake() => Record("wake");

        protected override void OnEnabled() => Record("on");

        protected override void OnDisabled() =>
            Record(Object.Parent is { ActiveInHierarchy: false } ? "off below off" : "off");

        protected override void OnDestroyed() => Record("destroyed");

        public void Start() => Record("start");

        public void Update() => Record("update");

        public void LateUpdate() => Record("late");

        void Record(string hook)
        {
            log.Add($"{name} {hook}");
            Then?.Invoke(hook);
        }
    }

    string Log()
    {
        var all = string.Join(", ", log);
        log.Clear();
        return all;
    }

    [Fact]
    public void DormantTreeAwakesParentsFirstWhenAttached()
    {
        using var test = new TestWorld();
        var top = new SceneObject("top");
        new SceneObject("child", top).AddComponent(new HookRecorder("child", log));
        top.AddComponent(new HookRecorder("top", log));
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
    public void InactiveObjectAwakesOnFirstActivation()
    {
        using var test = new TestWorld();
        var target = test.World.Scene.Create("thing");
        target.Active = false;
        var recorder = target.AddComponent(new HookRecorder("it", log));
        test.Tick();
        Assert.Equal("", Log());
        recorder.Enabled = false;
        target.Active = true;
        Assert.Equal("it wake", Log());
        test.Tick();
        Assert.Equal("", Log());
        recorder.Enabled = true;
        test.Tick();
        Assert.Equal("it on, it start, it update, it late", Log());
    }

    [Fact]
    public void DestroyIsDeferredAndReparentedChildrenSurvive()
    {
        using var test = new TestWorld();
        var top = test.World.Scene.Create("top");
        var saved = new SceneObject("saved", top);
        var lost = new SceneObject("lost", top);
        saved.AddComponent(new HookRecorder("saved", log));
        var recorder = lost.AddComponent(new HookRecorder("lost", log));
        test.Tick();
        log.Clear();

        recorder.Then = hook =>
        {
            if (hook != "update")
                return;
            top.Destroy();
            saved.MoveTo(test.World.Scene);
            Assert.True(top.Exists() && lost.Exists() && lost.ActiveInHierarchy);
        };
        test.Tick();
        Assert.Equal("saved update, lost update, saved late, lost off below off, lost destroyed", Log());
        Assert.False(top.Exists() || lost.Exists() || recorder.Exists());
        Assert.True(saved.Exists());
        test.Tick();
        Assert.Equal("saved update, saved late", Log());
    }

    [Fact]
    public void HooksMayToggleObjectsDuringDeactivation()
    {
        using var test = new TestWorld();
        var top = test.World.Scene.Create("top");
        var first = new SceneObject("first", top);
        var second = new SceneObject("second", top);
        first.AddComponent(new HookRecorder("first", log)).Then = hook =>
        {
            if (hook != "off")
                second.Active = false;
            if (hook == "off below off")
                top.Active = true;
        };
        second.AddComponent(new HookRecorder("second", log));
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
    public void DestroyedHookRunsOnceUnderReentrantDestroy(string when)
    {
        using var test = new TestWorld();
        var top = test.World.Scene.Create("top");
        var child = new SceneObject("child", top);
        var first = top.AddComponent(new HookRecorder("first", log));
        var second = top.AddComponent(new HookRecorder("second", log));
        var last = top.AddComponent(new HookRecorder("last", log));
        child.AddComponent(new HookRecorder("child", log)).Then = hook =>
        {
            if (hook.StartsWith(when))
                top.DestroyNow();
        };
        last.Then = hook =>
        {
            if (hook != when)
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
    public void ChildOfDormantParentIsInactiveUntilParentAwakes()
    {
        using var test = new TestWorld();
        var target = test.World.Scene.Create("thing");
        target.AddComponent(new HookRecorder("it", log));
        test.Tick();
        log.Clear();

        var parent = new SceneObject("parent");
        target.SetParent(parent);
        test.Tick();
        Assert.Equal("it off below off", Log());

        parent.MoveTo(test.World.Scene);
        test.Tick();
        Assert.Equal("it on, it update, it late", Log());
    }

    /// <summary>An async continuation may resume after its scene unloaded and must not leak objects into it.</summary>
    [Fact]
    public void UnloadedSceneRejectsNewObjects()
    {
        using var test = new TestWorld();
        var scene = test.World.AddScene("camp");
        var recorder = scene.Create("fire").AddComponent(new HookRecorder("fire", log));
        test.World.Unload(scene);
        Assert.False(recorder.Exists());
        Assert.Throws<InvalidOperationException>(() => scene.Create("tent"));
        Assert.Empty(scene.Objects);
    }

    [Fact]
    public void ThrowingHookDoesNotStopOtherHooks()
    {
        using var test = new TestWorld();
        var first = test.World.Scene.Create("first").AddComponent(new HookRecorder("first", log));
        test.World.Scene.Create("second").AddComponent(new HookRecorder("second", log));
        test.Tick();
        log.Clear();
        first.Then = hook =>
        {
            if (hook == "update")
                throw new InvalidOperationException("on purpose");
        };
        test.Tick();
        Assert.Equal("first update, second update, first late, second late", Log());
        Assert.Equal("on purpose", Assert.Single(test.TakeExceptions()).Message);
    }

    [Fact]
    public void UpdatesRunByOrderThenCreation()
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
    public void FixedStepCountIsStableUnderFrameJitter(int rate, int steps)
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
