using System.Diagnostics.CodeAnalysis;
using Silk.NET.OpenGL;

namespace Emberhold.Platform.Drawing;

/// <summary>A texture that cameras draw to.</summary>
public sealed class RenderTexture : Texture
{
    RenderSurface? surface;

    /// <param name="samples">MSAA sample count; 1 disables it.</param>
    public RenderTexture(string name, int width, int height, int samples = 1)
        : base(name, 1, 1)
    {
        Samples = samples;
        Repeats = false;
        Mipmaps = false;
        Resize(width, height);
    }

    public int Samples { get; set; }

    /// <summary>Discards the contents. The minimum size is one pixel.</summary>
    public void Resize(int width, int height) => (Width, Height) = (Math.Max(1, width), Math.Max(1, height));

    /// <summary>Frees the GPU memory without waiting for the finalizer. It is reallocated on the next use.</summary>
    public void Release()
    {
        surface?.Release();
        surface = null;
    }

    internal RenderSurface Surface(GraphicsDevice device)
    {
        // A surface of a closed window was destroyed with its context.
        if (surface is not null && surface.Device != device)
            surface = null;
        RenderSurface.Fit(ref surface, device, Width, Height, Samples);
        surface.SetSampling(Smooth, Repeats);
        return surface;
    }
}

/// <summary>Framebuffer with colour and depth attachments and optional MSAA.</summary>
sealed unsafe class RenderSurface
{
    readonly int samples;
    readonly uint framebuffer;
    readonly uint depth;
    readonly uint sampledFramebuffer;
    readonly uint sampledColor;
    (bool Smooth, bool Repeats) sampling = (true, false);

    public RenderSurface(GraphicsDevice device, int width, int height, int samples)
    {
        (Device, Width, Height, this.samples) = (device, width, height, samples);
        var gl = device.Gl;
        // It may be created in the middle of another render pass.
        var before = (uint)gl.GetInteger(GetPName.DrawFramebufferBinding);
        ColorName = gl.GenTexture();
        device.BindTexture(15, TextureTarget.Texture2D, ColorName);
        gl.ActiveTexture(TextureUnit.Texture15);
        gl.TexImage2D(
            TextureTarget.Texture2D,
            0,
            InternalFormat.Rgba8,
            (uint)width,
            (uint)height,
            0,
            PixelFormat.Rgba,
            PixelType.UnsignedByte,
            null
        );
        TextureBuffer.SetSampling(gl, sampling.Smooth, sampling.Repeats, mipmaps: false);
        framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.ColorAttachment0,
            TextureTarget.Texture2D,
            ColorName,
            0
        );
        if (samples > 1)
        {
            sampledFramebuffer = gl.GenFramebuffer();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, sampledFramebuffer);
            sampledColor = Attach(FramebufferAttachment.ColorAttachment0, InternalFormat.Rgba8);
        }
        depth = Attach(FramebufferAttachment.DepthAttachment, InternalFormat.DepthComponent24);
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        Finish();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, before);
    }

    /// <summary>Queues the GL objects for deletion.</summary>
    ~RenderSurface()
    {
        var gl = Device.Gl;
        Device.Release(gl.DeleteTexture, ColorName);
        Device.Release(gl.DeleteFramebuffer, framebuffer);
        Device.Release(gl.DeleteRenderbuffer, depth);
        Device.Release(gl.DeleteFramebuffer, sampledFramebuffer);
        Device.Release(gl.DeleteRenderbuffer, sampledColor);
    }

    public GraphicsDevice Device { get; }

    public int Width { get; }

    public int Height { get; }

    public uint ColorName { get; }

    /// <summary>The framebuffer to render to.</summary>
    public uint Target => samples > 1 ? sampledFramebuffer : framebuffer;

    /// <summary>Reuses the surface if size and sample count match, otherwise recreates it.</summary>
    public static void Fit(
        [NotNull] ref RenderSurface? surface,
        GraphicsDevice device,
        int width,
        int height,
        int samples
    )
    {
        samples = Math.Min(samples, device.MaxSamples);
        if (surface is not null && (width, height, samples) == (surface.Width, surface.Height, surface.samples))
            return;
        surface?.Release();
        surface = new RenderSurface(device, width, height, samples);
    }

    /// <summary>Sets filtering and wrapping.</summary>
    public void SetSampling(bool smooth, bool repeats)
    {
        if (sampling == (smooth, repeats))
            return;
        sampling = (smooth, repeats);
        Device.BindTexture(15, TextureTarget.Texture2D, ColorName);
        Device.Gl.ActiveTexture(TextureUnit.Texture15);
        TextureBuffer.SetSampling(Device.Gl, smooth, repeats, mipmaps: false);
    }

    /// <summary>Resolves MSAA.</summary>
    public void Finish()
    {
        if (samples > 1)
            Copy(sampledFramebuffer, framebuffer, Width, Height, BlitFramebufferFilter.Nearest);
    }

    /// <summary>Blits the resolved image to the window, scaling as needed.</summary>
    public void ShowOn(uint window, int width, int height) =>
        Copy(
            framebuffer,
            window,
            width,
            height,
            (width, height) == (Width, Height) ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear
        );

    /// <summary>Blits the resolved image to another surface, scaling as needed.</summary>
    public void CopyTo(RenderSurface other) =>
        Copy(framebuffer, other.framebuffer, other.Width, other.Height, BlitFramebufferFilter.Linear);

    public Picture Read()
    {
        Device.Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer);
        return Picture.Read(Device.Gl, Width, Height);
    }

    /// <summary>Deletes the GL objects immediately.</summary>
    public void Release()
    {
        GC.SuppressFinalize(this);
        var gl = Device.Gl;
        gl.DeleteTexture(ColorName);
        gl.DeleteFramebuffer(framebuffer);
        gl.DeleteRenderbuffer(depth);
        if (samples > 1)
        {
            gl.DeleteFramebuffer(sampledFramebuffer);
            gl.DeleteRenderbuffer(sampledColor);
        }
        Device.InvalidateState();
    }

    uint Attach(FramebufferAttachment attachment, InternalFormat format)
    {
        var gl = Device.Gl;
        var buffer = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
        gl.RenderbufferStorageMultisample(
            RenderbufferTarget.Renderbuffer,
            samples > 1 ? (uint)samples : 0,
            format,
            (uint)Width,
            (uint)Height
        );
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, attachment, RenderbufferTarget.Renderbuffer, buffer);
        return buffer;
    }

    void Copy(uint from, uint to, int width, int height, BlitFramebufferFilter filter)
    {
        var gl = Device.Gl;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        gl.BlitFramebuffer(0, 0, Width, Height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, filter);
    }
}
