using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Frames;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Languages;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Routines;
using Emberhold.Platform.Sound;

namespace Emberhold.Platform.Scenes;

/// <summary>
/// Everything that lives and moves, with or without a window. One call of <see cref="Tick"/> is one frame. A world
/// belongs to the thread that made it.
/// </summary>
public sealed class World : IDisposable
{
    [ThreadStatic]
    static World? current;

    readonly SynchronizationContext? contextBefore = SynchronizationContext.Current;
    readonly List<SceneThing> dying = [];
    readonly List<Scene> scenes = [];
    float stepsDue;

    public World(TimeProvider? time = null)
    {
        if (current is not null)
            throw new InvalidOperationException("This thread has a world already");
        current = this;
        Time = new FrameTime(time ?? TimeProvider.System);
        Waits = new FrameWaits(Time);
        Hooks = new FrameHooks(this);
        Routines = new RoutineRunner(this);
        Physics = new PhysicsSpace(this);
        Graphics = new Graphics(this);
        Interface = new UserInterface(this);
        MainThread = new MainThread(fault => Report(fault, null));
        SynchronizationContext.SetSynchronizationContext(MainThread);
        Permanent = new Scene("permanent", this);
        Scene = Permanent;
    }

    /// <summary>The one of this thread.</summary>
    public static World Current => current ?? throw new InvalidOperationException("No world lives on this thread");

    public FrameTime Time { get; }

    public FrameCosts Costs { get; } = new();

    /// <summary>What is found by path; filled before the first scene.</summary>
    public AssetLibrary Assets { get; } = new();

    /// <summary>Forgetful until the program gives it the user's own.</summary>
    public PreferenceStore Preferences { get; set; } = new();

    public TextService Texts { get; } = new();

    public Application Application { get; } = new();

    public Screen Screen { get; } = new();

    public Input Input { get; } = new();

    public SoundOutput Sound { get; } = new();

    /// <summary>Bodies: rays, sweeps, overlaps, and who touches whom.</summary>
    public PhysicsSpace Physics { get; }

    /// <summary>Where one can walk, and how to get there.</summary>
    public NavigationSpace Navigation { get; } = new();

    public Graphics Graphics { get; }

    public UserInterface Interface { get; }

    /// <summary>For what outlives every scene.</summary>
    public Scene Permanent { get; }

    /// <summary>Where new things go that are given no place.</summary>
    public Scene Scene { get; set; }

    public IReadOnlyList<Scene> Scenes => scenes;

    /// <summary>Every fault that was caught so that the frame could go on, with the component it came from.</summary>
    public event Action<Exception, Component?>? Faulted;

    internal FrameHooks Hooks { get; }

    internal MainThread MainThread { get; }

    internal FrameWaits Waits { get; }

    internal RoutineRunner Routines { get; }

    /// <summary>Forgets assets and sounds that nobody uses any more. It takes a moment.</summary>
    public void ReleaseUnused()
    {
        Sound.ReleaseUnused();
        Assets.ReleaseUnused();
    }

    /// <summary>One frame. The order of these lines is what everything in the game relies on.</summary>
    public void Tick()
    {
        Time.Advance();
        Costs.Begin();
        Input.BeginFrame();
        Interface.TakeInput();
        Costs.End(FramePhase.Input);

        // To the nearest whole step: frames are never quite as long as one, and things in flight would tremble.
        for (stepsDue += Time.Delta; stepsDue >= FrameTime.Step / 2; stepsDue -= FrameTime.Step)
        {
            Hooks.Step();
            Physics.Step();
        }
        Costs.End(FramePhase.Bodies);

        Hooks.Start();
        Hooks.Update();
        Costs.End(FramePhase.Updates);

        Routines.Run(endOfFrame: false);
        Waits.Next.Complete();
        MainThread.Drain();
        Costs.End(FramePhase.Routines);

        Hooks.Animate();
        Costs.End(FramePhase.Animation);

        Hooks.LateUpdate();
        Waits.Late.Complete();
        MainThread.Drain();
        Costs.End(FramePhase.LateUpdates);

        DestroyDying();

        // Minimised, the game goes on unheard and unseen.
        var isOpen = !Application.IsPaused;
        Sound.Update(isOpen);
        Costs.End(FramePhase.Sound);
        Interface.Arrange();
        Costs.End(FramePhase.Layout);
        if (isOpen)
            Graphics.Draw();
        Costs.End(FramePhase.Drawing);
        if (isOpen)
            Screen.Show?.Invoke();
        Costs.End(FramePhase.Showing);

        Routines.Run(endOfFrame: true);
        Waits.End.Complete();
        MainThread.Drain();
        DestroyDying();
        Input.EndFrame();
        Costs.End(FramePhase.EndOfFrame);
        Application.UpdateClosing(Time.RealNow);
    }

    /// <summary>An empty scene beside the others.</summary>
    public Scene AddScene(string name)
    {
        var scene = new Scene(name, this);
        scenes.Add(scene);
        return scene;
    }

    public void Unload(Scene scene)
    {
        scenes.Remove(scene);
        if (Scene == scene)
            Scene = Permanent;
        scene.Unload();
    }

    /// <summary>Logs a fault that ended one hook, routine or task, and lets the frame go on.</summary>
    public void Report(Exception fault, Component? component)
    {
        Log.Error(
            component is null
                ? "Fault outside of the scene"
                : $"Fault in {component.GetType().Name} of {component.Object.Path}",
            fault
        );
        Faulted?.Invoke(fault, component);
    }

    public void Report(string trouble, Component component) => Log.Warning($"{component.GetType().Name}: {trouble}");

    /// <summary>Ends all scenes at once. Whoever needs a last frame runs it before.</summary>
    public void Dispose()
    {
        if (current != this)
            return;
        foreach (var scene in scenes.ToArray())
            Unload(scene);
        Permanent.Unload();
        Interface.Dispose();
        Sound.Dispose();
        Physics.Dispose();
        SynchronizationContext.SetSynchronizationContext(contextBefore);
        current = null;
    }

    internal void DestroyLater(SceneThing thing) => dying.Add(thing);

    internal void Guard(Component component, Action<Component> call)
    {
        try
        {
            call(component);
        }
        catch (Exception fault)
        {
            Report(fault, component);
        }
    }

    void DestroyDying()
    {
        if (dying.Count > 0)
            Physics.ReleaseDying();
        // What a destroyed thing destroys in its last hook goes in the same sweep.
        for (var i = 0; i < dying.Count; i++)
            switch (dying[i])
            {
                case SceneObject thing:
                    thing.DestroyNow();
                    break;
                case Component component:
                    component.DestroyNow();
                    break;
            }
        dying.Clear();
    }
}
