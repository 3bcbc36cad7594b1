using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>
/// The UI system: canvases, layout, pointer routing and drawing. Screen canvases share one space that is 1080 units
/// high with its origin at the bottom left.
/// </summary>
public sealed class UserInterface
{
    const float Height = 1080;

    readonly World world;
    readonly List<Canvas> canvases = [];
    readonly List<SceneObject> found = [];
    readonly List<(Canvas Canvas, float Distance)> worldCanvases = [];
    readonly LayoutQueue layouts;
    readonly PointerRouter pointers;
    readonly WorldPointer worldPointer;
    WidgetRenderer? renderer;
    RasterCache? rasterCache;

    internal UserInterface(World world)
    {
        this.world = world;
        layouts = new LayoutQueue(world);
        pointers = new PointerRouter(world, this);
        worldPointer = new WorldPointer(world, canvases);
        world.Screen.Resized += Fit;
        world.RectChanged = OnRectChanged;
        (world.Graphics.DrawWorldCanvases, world.Graphics.DrawScreenCanvases) = (DrawIn, DrawOnScreen);
    }

    /// <summary>Lighting used by every <see cref="ModelView"/>.</summary>
    public StudioLight ModelLight { get; } = new() { Rotation = Angles.ToRotation(22, 14, 0) };

    /// <summary>Screen pixels per unit of the shared UI space.</summary>
    public float PixelsPerUnit => world.Screen.Size.Y > 0 ? world.Screen.Size.Y / Height : 1;

    public Vector3 ScreenToWorld(Vector2 point) => new(point / PixelsPerUnit, 0);

    /// <summary>Converts a point in the scene to UI space.</summary>
    public Vector3 FromScene(Camera camera, Vector3 point) => ScreenToWorld(camera.WorldToScreen(point).AsVector2());

    public Vector2 WorldToScreen(Vector3 point) => new Vector2(point.X, point.Y) * PixelsPerUnit;

    /// <summary>
    /// Converts a screen point to a rectangle's local units, relative to its pivot. Works for world canvases too.
    /// </summary>
    public Vector2 PointOn(RectTransform rect, Vector2 point)
    {
        var worldPoint =
            Canvas.Above(rect.Object)?.Outermost.Kind == CanvasKind.World && world.Graphics.OnScreen is { } camera
                ? WorldPointer.ProjectOnto(rect, camera, point)
                : ScreenToWorld(point);
        var local = rect.PointToLocal(worldPoint);
        return new Vector2(local.X, local.Y);
    }

    /// <summary>Schedules a rebuild of the layouts around a rectangle before the next draw.</summary>
    public void MarkLayout(RectTransform rect) => layouts.Mark(rect);

    /// <summary>Rebuilds layouts immediately, for callers that need the resulting sizes.</summary>
    public void ArrangeNow(RectTransform rect)
    {
        layouts.Mark(rect);
        layouts.Run();
    }

    /// <summary>The dropdown whose list is open. The back key closes it first.</summary>
    public Dropdown? OpenDropdown
    {
        get => field is { IsOpen: true } ? field : null;
        internal set;
    }

    /// <summary>The widget with keyboard focus.</summary>
    public SceneObject? Selected
    {
        get => field.Exists() ? field : null;
        private set;
    }

    /// <summary>Moves keyboard focus, notifying the old widget and then the new one.</summary>
    public void Select(SceneObject? widget)
    {
        var before = Selected;
        if (before == widget)
            return;
        Selected = widget;
        Send<IDeselect>(before, static handler => handler.Deselect());
        if (Selected == widget)
            Send<ISelect>(widget, static handler => handler.Select());
    }

    /// <summary>
    /// True if the UI owns this pointer. Latched at the press and held through the release frame, even if the click
    /// closed the widget.
    /// </summary>
    public bool IsPointerOver(int pointer) => pointers.IsOverInterface(pointer);

    /// <summary>Collects all widgets under a screen point, topmost first.</summary>
    public void FindAt(Vector2 point, List<SceneObject> found) => FindAt(point, found, onlyTop: false);

    /// <summary>Returns the object or its nearest ancestor with an enabled handler of this type.</summary>
    public static SceneObject? FindHandler<T>(SceneObject? from)
        where T : class
    {
        for (var at = from; at.Exists(); at = at.Parent)
            if (HasHandler<T>(at))
                return at;
        return null;
    }

    internal static bool HasHandler<T>(SceneObject target)
        where T : class
    {
        for (var i = 0; i < target.Components.Count; i++)
            if (target.Components[i] is { IsOn: true } and T)
                return true;
        return false;
    }

    /// <summary>
    /// Invokes an event on an object's handlers and returns whether it had any. A handler's exception is reported and
    /// does not stop the others.
    /// </summary>
    public bool Send<T>(SceneObject? to, PointerEvent e, Action<T, PointerEvent> call)
        where T : class => Send(to, e, call, always: false);

    public bool Send<T>(SceneObject? to, Action<T> call)
        where T : class => Send<T, Action<T>>(to, call, static (handler, call) => call(handler), always: false);

    internal bool Send<T, TWith>(SceneObject? to, TWith with, Action<T, TWith> call, bool always)
        where T : class
    {
        if (!to.Exists())
            return false;
        var handled = false;
        // A handler may add or remove components.
        for (var i = 0; i < to.Components.Count; i++)
        {
            var component = to.Components[i];
            if (component is not T handler || component.IsDestroyed || !component.IsOn && !always)
                continue;
            handled = true;
            try
            {
                call(handler, with);
            }
            catch (Exception exception)
            {
                world.Report(exception, component);
            }
        }
        return handled;
    }

    /// <summary>Returns the topmost widget, else the world object with a pointer handler at this point.</summary>
    internal SceneObject? FindTop(Vector2 point)
    {
        found.Clear();
        FindAt(point, found, onlyTop: true);
        return found.Count > 0 ? found[0] : worldPointer.Find(point);
    }

    /// <summary>Dispatches this frame's pointer input.</summary>
    internal void DispatchInput() => pointers.Run();

    /// <summary>Rebuilds dirty layouts. Also runs headless.</summary>
    internal void Arrange()
    {
        layouts.Run();
        if (rasterCache is { IsFull: true })
            InvalidateAll();
    }

    internal void CheckSize(LayoutGroup group) => layouts.Check(group);

    internal void Add(Canvas canvas) => canvases.Add(canvas);

    internal void Remove(Canvas canvas) => canvases.Remove(canvas);

    /// <summary>Draws the screen canvases over the bound render target.</summary>
    void DrawOnScreen(GraphicsDevice device)
    {
        Sort();
        var size = world.Screen.Size;
        var toView = Matrix4x4.CreateScale(2 / size.X, 2 / size.Y, 1) * Matrix4x4.CreateTranslation(-1, -1, 0);
        foreach (var canvas in canvases)
            if (canvas is { Kind: not CanvasKind.World, Outer: null })
                Draw(canvas, device, toView, depthTest: false);
    }

    /// <summary>Draws world canvases back to front, after the camera's other geometry.</summary>
    void DrawIn(Camera camera, GraphicsDevice device)
    {
        if (camera.OnlyTag is not null)
            return;
        var eye = camera.Transform.Position;
        foreach (var canvas in canvases)
            if (canvas is { Kind: CanvasKind.World, Outer: null } && camera.Shows(canvas.Object))
                if (Vector3.Distance(eye, canvas.Rect.Position) is var distance && distance < 2 * camera.Far)
                    worldCanvases.Add((canvas, distance));
        worldCanvases.Sort(
            static (a, b) =>
                a.Canvas.Order != b.Canvas.Order
                    ? a.Canvas.Order.CompareTo(b.Canvas.Order)
                    : b.Distance.CompareTo(a.Distance)
        );
        var view = camera.View * camera.Projection;
        foreach (var (canvas, _) in worldCanvases)
        {
            var toWorld = Matrix4x4.CreateScale(1 / canvas.ScaleFactor) * canvas.Rect.LocalToWorld;
            Draw(canvas, device, toWorld * view, depthTest: true);
        }
        worldCanvases.Clear();
    }

    void Draw(Canvas canvas, GraphicsDevice device, in Matrix4x4 toView, bool depthTest)
    {
        if (renderer is null || renderer.Device != device)
            renderer = new WidgetRenderer(device, world.Graphics.Values);
        canvas.Refresh(rasterCache ??= new RasterCache());
        renderer.Draw(canvas, toView, depthTest);
    }

    void FindAt(Vector2 point, List<SceneObject> found, bool onlyTop)
    {
        Sort();
        var worldPoint = ScreenToWorld(point);
        for (var i = canvases.Count - 1; i >= 0 && !(onlyTop && found.Count > 0); i--)
            if (canvases[i] is { Outer: null, Kind: not CanvasKind.World } canvas)
                canvas.FindAt(worldPoint, found, onlyTop);
    }

    /// <summary>Sorts canvases into draw order.</summary>
    void Sort()
    {
        canvases.Sort(
            static (a, b) =>
                a.Kind != b.Kind ? a.Kind - b.Kind
                : a.Order != b.Order ? a.Order.CompareTo(b.Order)
                : a.Created.CompareTo(b.Created)
        );
    }

    internal void Dispose() => rasterCache?.Dispose();

    void OnRectChanged(RectTransform rect, bool haveChildrenChanged)
    {
        layouts.Mark(rect);
        if (haveChildrenChanged)
            Canvas.Above(rect.Object)?.MarkChanged();
    }

    void Fit()
    {
        foreach (var canvas in canvases)
            canvas.Fit();
        InvalidateAll();
    }

    /// <summary>Clears the raster cache and marks every canvas dirty.</summary>
    internal void InvalidateAll()
    {
        rasterCache?.Clear();
        foreach (var canvas in canvases)
            canvas.MarkChanged();
    }
}
