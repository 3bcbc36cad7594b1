using System.Numerics;
using Emberhold.Platform.Scenes;
using Silk.NET.OpenGL;

namespace Emberhold.Platform.Drawing;

/// <summary>Renders a world. Without a window it only tracks renderers, cameras and lights.</summary>
public sealed class Graphics(World world)
{
    readonly List<Camera> cameras = [];
    readonly List<Camera> sortedCameras = [];
    readonly List<Renderer> renderers = [];
    readonly List<Renderer> moved = [];
    GraphicsDevice? device;
    Painter? painter;
    RenderSurface? screen;
    bool isScreenPainted;

    /// <summary>Global shader values.</summary>
    public ShaderValues Values { get; } = new();

    public Sky Sky { get; } = new();

    public Fog Fog { get; } = new();

    public Shadows Shadows { get; } = new();

    /// <summary>Wind direction and strength; length 1 is a breeze.</summary>
    public Vector3 Wind { get; set; } = new(0.7f, 0, 0.4f);

    /// <summary>A room that is shown without its roof. Weather particles in front of it are not drawn.</summary>
    public Bounds? ShelteredRoom { get; set; }

    /// <summary>
    /// MSAA sample count; 0 or 1 disables it. Starts disabled on software rasterisers, where it doubles the cost.
    /// </summary>
    public int MsaaSamples { get; set; } = 4;

    /// <summary>Render scale of the 3D view. The interface always uses full resolution.</summary>
    public float Resolution { get; set; } = 1;

    public FrameStatistics Statistics { get; } = new();

    /// <summary>Whether a graphics context is attached.</summary>
    public bool IsOpen => device is not null;

    /// <summary>True on a software rasteriser, which should start at the lowest quality.</summary>
    public bool IsSoftware => device?.IsSoftware == true;

    /// <summary>GPU name; empty without a window.</summary>
    public string DeviceName => device?.Name ?? "";

    /// <summary>Raised before a camera renders. Handlers may change the scene or render other cameras.</summary>
    public event Action<Camera>? CameraRendering;

    /// <summary>Draws the world canvases after a camera's own geometry.</summary>
    internal Action<Camera, GraphicsDevice>? DrawWorldCanvases { get; set; }

    /// <summary>Draws the screen canvases over the finished image.</summary>
    internal Action<GraphicsDevice>? DrawScreenCanvases { get; set; }

    internal List<SunLight> Suns { get; } = [];

    internal List<PointLight> PointLights { get; } = [];

    internal DrawList List { get; } = new();

    internal Keywords Keywords { get; private set; }

    internal float Time => (float)(world.Time.PlayNow % 3600);

    /// <summary>Starts rendering with the OpenGL 3.3 context current on this thread.</summary>
    public void Open(Func<string, nint> functions)
    {
        if (device is not null)
            throw new InvalidOperationException("Graphics are already open");
        device = new GraphicsDevice(functions);
        painter = new Painter(device, this);
        if (device.IsSoftware)
            (MsaaSamples, Shadows.Size) = (1, 1024);
        foreach (var renderer in renderers)
            List.Add(renderer);
    }

    /// <summary>Sets a global shader keyword.</summary>
    public void SetKeyword(string keyword, bool on) => Keywords = Keywords.With(keyword, on);

    public bool HasKeyword(string keyword) => Keywords.Has(keyword);

    /// <summary>Returns whether the line of sight through a point ends on the sheltered room's floor or walls.</summary>
    public bool IsSheltered(Vector3 eye, Vector3 point)
    {
        return ShelteredRoom is { } room && point.Y < eye.Y && (IsInside(room.Min.Y) || IsInside(room.Max.Y));

        bool IsInside(float height) =>
            room.Contains(Vector3.Lerp(eye, point, (eye.Y - height) / (eye.Y - point.Y)) with { Y = height });
    }

    /// <summary>Takes a screenshot, including the interface, at screen size and high quality. Needs a window.</summary>
    public Picture TakePicture()
    {
        var surface = new RenderSurface(Device, (int)world.Screen.Size.X, (int)world.Screen.Size.Y, 1);
        var before = (MsaaSamples, Shadows.Size);
        (MsaaSamples, Shadows.Size) = (Math.Max(MsaaSamples, 4), Math.Max(Shadows.Size, 2048));
        Draw(surface.Target);
        (MsaaSamples, Shadows.Size) = before;
        var picture = surface.Read();
        surface.Release();
        return picture;
    }

    /// <summary>Reads back a render texture. Needs a window.</summary>
    public Picture Read(RenderTexture texture) => texture.Surface(Device).Read();

    /// <summary>
    /// Blits through a material, which receives the source as _MainTex. Its shader must begin with "#include fullscreen".
    /// Does nothing without a window.
    /// </summary>
    public void Copy(Texture? from, RenderTexture to, Material material)
    {
        if (device is null || painter is null)
            return;
        var surface = to.Surface(device);
        painter.Copy(from, surface, material);
        surface.Finish();
    }

    /// <summary>
    /// Copies the screen as drawn by earlier cameras into a texture. Call it before the next camera renders. Does
    /// nothing without a window.
    /// </summary>
    public void CopyScreen(RenderTexture to)
    {
        if (device is null || screen is null || !isScreenPainted)
            return;
        screen.Finish();
        screen.CopyTo(to.Surface(device));
    }

    /// <summary>Skips screen cameras while a full-screen interface covers them.</summary>
    public bool IsCovered { get; set; }

    /// <summary>Skips rendering in the frame loop, to simulate at full speed. <see cref="TakePicture"/> still works.</summary>
    public bool IsSuspended { get; set; }

    /// <summary>The topmost camera that clears the screen; other cameras draw over it.</summary>
    internal Camera? OnScreen
    {
        get
        {
            Camera? top = null;
            foreach (var camera in cameras)
                if (
                    camera is { Target: null, Backdrop: Backdrop.Sky or Backdrop.Color }
                    && !IsCovered
                    && (top is null || camera.Order >= top.Order)
                )
                    top = camera;
            return top;
        }
    }

    /// <summary>Renders to the window if it is visible.</summary>
    internal void Draw()
    {
        if (device is not null && world.Screen.IsVisible && !IsSuspended)
            Draw(0);
    }

    internal void Add(Camera camera) => cameras.Add(camera);

    internal void Remove(Camera camera) => cameras.Remove(camera);

    internal void Add(Renderer renderer)
    {
        renderer.ListIndex = renderers.Count;
        renderers.Add(renderer);
        if (device is not null)
            List.Add(renderer);
    }

    internal void Remove(Renderer renderer)
    {
        renderers[^1].ListIndex = renderer.ListIndex;
        renderers[renderer.ListIndex] = renderers[^1];
        renderers.RemoveAt(renderers.Count - 1);
        renderer.ListIndex = -1;
        List.Remove(renderer);
    }

    internal void Rebatch(Renderer renderer)
    {
        if (device is null)
            return;
        List.Remove(renderer);
        List.Add(renderer);
    }

    internal void RefreshLater(Renderer renderer)
    {
        renderer.AwaitsRefresh = true;
        moved.Add(renderer);
    }

    internal void Draw(Camera camera)
    {
        if (device is null || painter is null || camera.PixelSize is not { X: >= 1, Y: >= 1 })
            return;
        CameraRendering?.Invoke(camera);
        Refresh();
        Statistics.EndPrepare();
        if (camera.Target is { } target)
        {
            var surface = target.Surface(device);
            Paint(painter, device, camera, surface.Target, surface.Width, surface.Height);
            surface.Finish();
        }
        else
        {
            var surface = ScreenSurface(device);
            Paint(painter, device, camera, surface.Target, surface.Width, surface.Height);
            isScreenPainted = true;
        }
    }

    void Paint(Painter painter, GraphicsDevice device, Camera camera, uint target, int width, int height)
    {
        painter.Paint(camera, target, width, height);
        DrawWorldCanvases?.Invoke(camera, device);
    }

    GraphicsDevice Device => device ?? throw new InvalidOperationException("There is no window to draw on");

    void Draw(uint window)
    {
        Statistics.Begin();
        Device.DeleteReleased();
        isScreenPainted = false;
        sortedCameras.AddRange(cameras);
        sortedCameras.Sort(
            static (a, b) => a.Order != b.Order ? a.Order.CompareTo(b.Order) : a.Created.CompareTo(b.Created)
        );
        foreach (var camera in sortedCameras)
            try
            {
                if (camera.IsOn && (camera.Target is not null || !IsCovered))
                    Draw(camera);
            }
            catch (Exception exception)
            {
                world.Report(exception, camera);
            }
        sortedCameras.Clear();

        var (width, height) = ((int)world.Screen.Size.X, (int)world.Screen.Size.Y);
        if (isScreenPainted && screen is not null)
        {
            screen.Finish();
            screen.ShowOn(window, width, height);
        }
        Device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, window);
        Device.Gl.Viewport(0, 0, (uint)width, (uint)height);
        if (!isScreenPainted)
        {
            Device.Gl.ClearColor(0, 0, 0, 1);
            Device.Gl.Clear(ClearBufferMask.ColorBufferBit);
        }
        Statistics.EndFinish();
        DrawScreenCanvases?.Invoke(Device);
        Statistics.EndInterface();
    }

    RenderSurface ScreenSurface(GraphicsDevice device)
    {
        var size = world.Screen.Size * Math.Clamp(Resolution, 0.1f, 1);
        var (width, height) = (Math.Max(1, (int)size.X), Math.Max(1, (int)size.Y));
        RenderSurface.Fit(ref screen, device, width, height, MsaaSamples);
        return screen;
    }

    void Refresh()
    {
        List.Frame = world.Time.Frame;
        foreach (var renderer in moved)
        {
            renderer.AwaitsRefresh = false;
            foreach (var (batch, index) in renderer.Slots)
                batch.Refresh(index);
        }
        moved.Clear();
        List.Prune();
    }
}
