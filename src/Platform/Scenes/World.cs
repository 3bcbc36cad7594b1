using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Languages;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Sound;
using SkiaSharp;

namespace Emberhold.Platform.Scenes;

/// <summary>
/// The engine root: owns scenes and subsystems, with or without a window. Each <see cref="Tick"/> runs one frame. A
/// world is bound to the thread that created it.
/// </summary>
public sealed class World : IDisposable
{
    [ThreadStatic]
    static World? current;

    readonly SynchronizationContext? previousContext = SynchronizationContext.Current;
    readonly List<Destroyable> pendingDestroy = [];
    readonly List<Scene> scenes = [];
    float stepsDue;

    public World(TimeProvider? time = null)
    {
        if (current is not null)
            throw new InvalidOperationException("This thread already has a world");
        current = this;
        Time = new FrameTime(time ?? TimeProvider.System);
        Waits = new FrameWaits(Time);
        Hooks = new FrameHooks(this);
        Routines = new RoutineRunner(this);
        Physics = new PhysicsSpace(this);
        Graphics = new Graphics(this);
        Interface = new UserInterface(this);
        MainThread = new MainThread(exception => Report(exception, null));
        SynchronizationContext.SetSynchronizationContext(MainThread);
        Permanent = new Scene("permanent", this);
        Scene = Permanent;
    }

    /// <summary>The calling thread's world.</summary>
    public static World Current => current ?? throw new InvalidOperationException("This thread has no world");

    public FrameTime Time { get; }

    public FrameCosts Costs { get; } = new();

    /// <summary>Assets by path; registered before the first scene loads.</summary>
    public AssetLibrary Assets { get; } = new();

    /// <summary>In-memory until the program assigns the user's store.</summary>
    public PreferenceStore Preferences { get; set; } = new();

    public TextService Texts { get; } = new();

    public Application Application { get; } = new();

    public Screen Screen { get; } = new();

    public Input Input { get; } = new();

    public SoundOutput Sound { get; } = new();

    /// <summary>Raycasts, sweeps, overlaps and contacts.</summary>
    public PhysicsSpace Physics { get; }

    /// <summary>Walkable surface and pathfinding.</summary>
    public NavigationSpace Navigation { get; } = new();

    public Graphics Graphics { get; }

    public UserInterface Interface { get; }

    /// <summary>Holds objects that survive scene changes.</summary>
    public Scene Permanent { get; }

    /// <summary>The active scene, which receives new root objects.</summary>
    public Scene Scene { get; set; }

    public IReadOnlyList<Scene> Scenes => scenes;

    /// <summary>False where several worlds share the process: releasing the assets of one stops them all.</summary>
    public bool ReleasesAssets { get; set; } = true;

    /// <summary>Raised for every exception caught to keep the frame running, with the component that threw.</summary>
    public event Action<Exception, Component?>? ExceptionReported;

    /// <summary>Receives each rectangle whose anchors or size changed, or (true) whose children did.</summary>
    internal Action<RectTransform, bool>? RectChanged { get; set; }

    internal FrameHooks Hooks { get; }

    internal MainThread MainThread { get; }

    internal FrameWaits Waits { get; }

    internal RoutineRunner Routines { get; }

    /// <summary>Releases unreferenced assets and sounds. Slow.</summary>
    public void ReleaseUnused()
    {
        if (!ReleasesAssets)
            return;
        Sound.ReleaseUnused();
        // The raster cache holds on to every sprite that was ever drawn.
        Interface.InvalidateAll();
        Assets.ReleaseUnused();
        SKGraphics.PurgeResourceCache();
        NativeHeap.Trim();
    }

    /// <summary>Runs one frame. The whole game relies on the order of these phases.</summary>
    public void Tick()
    {
        Time.Advance();
        Costs.Begin();
        Input.BeginFrame();
        Interface.DispatchInput();
        Costs.End(FramePhase.Input);

        // Round to the nearest step count: frame times vary around the step length, which would make bodies jitter.
        for (stepsDue += Time.IsPaused ? 0 : Time.Delta; stepsDue >= FrameTime.Step / 2; stepsDue -= FrameTime.Step)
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
        MainThread.Drain();
        Costs.End(FramePhase.LateUpdates);

        DestroyPending();

        // While minimised, frames go on without sound or drawing.
        var isOpen = !Application.IsPaused;
        Sound.Update(Time.RealNow, isOpen, Time.IsPaused || Time.IsStopped);
        Costs.End(FramePhase.Sound);
        Interface.Arrange();
        Costs.End(FramePhase.Layout);
        if (isOpen)
            Graphics.Draw();
        Costs.End(FramePhase.Drawing);
        if (isOpen)
            Screen.Present?.Invoke();
        Costs.End(FramePhase.Showing);

        Routines.Run(endOfFrame: true);
        Waits.End.Complete();
        MainThread.Drain();
        DestroyPending();
        Input.EndFrame();
        Costs.End(FramePhase.EndOfFrame);
        Application.UpdateClosing(Time.RealNow);
    }

    /// <summary>Adds an empty scene alongside the loaded ones.</summary>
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

    /// <summary>Logs an exception from a hook, routine or task without interrupting the frame.</summary>
    public void Report(Exception exception, Component? component)
    {
        Log.Error(
            component is null
                ? "Exception outside the scene"
                : $"Exception in {component.GetType().Name} of {component.Object.Path}",
            exception
        );
        ExceptionReported?.Invoke(exception, component);
    }

    public void Report(string message, Component component) => Log.Warning($"{component.GetType().Name}: {message}");

    /// <summary>Unloads all scenes immediately, without a final frame.</summary>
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
        SynchronizationContext.SetSynchronizationContext(previousContext);
        current = null;
    }

    internal void DestroyLater(Destroyable target) => pendingDestroy.Add(target);

    internal void Guard(Component component, Action<Component> call)
    {
        try
        {
            call(component);
        }
        catch (Exception exception)
        {
            Report(exception, component);
        }
    }

    void DestroyPending()
    {
        if (pendingDestroy.Count > 0)
            Physics.ReleaseDying();
        // Objects queued by destroyed hooks are handled in the same pass.
        for (var i = 0; i < pendingDestroy.Count; i++)
            switch (pendingDestroy[i])
            {
                case SceneObject target:
                    target.DestroyNow();
                    break;
                case Component component:
                    component.DestroyNow();
                    break;
            }
        pendingDestroy.Clear();
    }
}
