/*
 * Owns a square depth texture and the framebuffer that renders into it. A pass calls Begin, draws
 * its casters and calls End, after which Bind makes the result available to shaders on the shadow
 * unit. SunShadows keeps two maps: it draws static casters into one, copies that to the other with
 * CopyFrom and adds dynamic casters with Begin(true). The owner must call Release, since there is
 * no finalizer.
 */
using Silk.NET.OpenGL;

namespace Emberhold.Platform.Drawing;

/// <summary>Depth texture of the shadow casters, seen from the sun.</summary>
sealed unsafe class ShadowMap
{
    readonly GraphicsDevice device;
    readonly uint texture;
    readonly uint framebuffer;

    public ShadowMap(GraphicsDevice device, int size)
    {
        (this.device, Size) = (device, size);
        var gl = device.Gl;
        texture = gl.GenTexture();
        Bind();
        // The texture calls below act on the active unit, so it has to be the one the texture is
        // bound to.
        gl.ActiveTexture(TextureUnit.Texture0 + ShaderProgram.ShadowUnit);
        gl.TexImage2D(
            TextureTarget.Texture2D,
            0,
            InternalFormat.DepthComponent24,
            (uint)size,
            (uint)size,
            0,
            PixelFormat.DepthComponent,
            PixelType.UnsignedInt,
            null
        );
        TextureBuffer.SetSampling(gl, smooth: true, repeats: false, mipmaps: false);
        // Everything outside the map is lit.
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToBorder);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToBorder);
        // A depth of 1 is the farthest possible, so under GL's default comparison a lookup outside
        // the map passes.
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBorderColor, [1f, 1, 1, 1]);
        // Makes lookups return the result of a depth comparison, as a Sampler2DShadow uniform
        // expects, instead of the stored depth.
        gl.TexParameter(
            TextureTarget.Texture2D,
            TextureParameterName.TextureCompareMode,
            (int)TextureCompareMode.CompareRefToTexture
        );
        framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.DepthAttachment,
            TextureTarget.Texture2D,
            texture,
            0
        );
        // There is no colour attachment, so colour output and reads are turned off. GL stores this
        // in the framebuffer, so once is enough.
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
    }

    public int Size { get; }

    public void Bind() => device.BindTexture(ShaderProgram.ShadowUnit, TextureTarget.Texture2D, texture);

    /// <summary>Copies another map of the same size.</summary>
    public void CopyFrom(ShadowMap other)
    {
        var gl = device.Gl;
        // Leaves the read and draw targets on different framebuffers; Begin binds both to this map
        // again. GL accepts depth blits only with Nearest filtering.
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, other.framebuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, framebuffer);
        gl.BlitFramebuffer(
            0,
            0,
            Size,
            Size,
            0,
            0,
            Size,
            Size,
            ClearBufferMask.DepthBufferBit,
            BlitFramebufferFilter.Nearest
        );
    }

    /// <param name="keeps">Skips the clear.</param>
    public void Begin(bool keeps)
    {
        var gl = device.Gl;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.Viewport(0, 0, (uint)Size, (uint)Size);
        // Depth writes must be on before the clear, because GL applies the depth mask to clears as
        // well.
        device.SetSurface(Blend.Opaque, Sides.Both, tests: true, writes: true);
        if (!keeps)
            gl.Clear(ClearBufferMask.DepthBufferBit);
        // Depth bias against shadow acne.
        gl.Enable(EnableCap.PolygonOffsetFill);
        // The first number scales with the polygon's slope and the second is a constant in
        // smallest depth steps: a slope of 0 adds 2 steps, a slope of 2 adds 3 plus 2 steps.
        gl.PolygonOffset(1.5f, 2);
    }

    /// <summary>
    /// Without this, the depth offset would carry over to later passes. The framebuffer stays
    /// bound.
    /// </summary>
    public void End() => device.Gl.Disable(EnableCap.PolygonOffsetFill);

    public void Release()
    {
        device.Gl.DeleteTexture(texture);
        device.Gl.DeleteFramebuffer(framebuffer);
        // GL may hand out the deleted names again, so the device's state is invalidated after the
        // deletes.
        device.InvalidateState();
    }
}
