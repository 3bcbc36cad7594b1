/*
 * Keeps one GL texture in step with a CPU-side Texture. Update compares the texture's version and
 * sampling settings with those of the last full upload: a difference sends the whole image,
 * otherwise only the rows in ChangedRows go out. Both paths empty ChangedRows and upload through
 * unit 15, which leaves the reserved shadow and bone units bound as they were.
 */
using Silk.NET.OpenGL;

namespace Emberhold.Platform.Drawing;

/// <summary>GPU copy of a texture.</summary>
sealed unsafe class TextureBuffer(GraphicsDevice device)
{
    /// <summary>
    /// Texture versions count up from 0, so -1 forces a full upload on the first Update.
    /// </summary>
    int version = -1;
    (bool, bool, bool) sampling;

    /// <summary>
    /// Finalizers run on their own thread, where no GL context is current, so the delete call and
    /// the name are handed to the device instead of being run here.
    /// </summary>
    ~TextureBuffer() => Device.Release(Device.Gl.DeleteTexture, Name);

    public GraphicsDevice Device { get; } = device;

    public uint Name { get; } = device.Gl.GenTexture();

    public void Update(Texture texture)
    {
        var wanted = (texture.Smooth, texture.Repeats, texture.Mipmaps);
        // SetPixels raises the version, so a new size set there takes the full path, and the row
        // path can count on storage of the right size.
        if (version == texture.Version && sampling == wanted)
        {
            UpdateRows(texture);
            return;
        }
        (version, sampling) = (texture.Version, wanted);
        // The full upload includes these rows; left in place, they would be sent again by the next
        // Update.
        texture.ChangedRows = default;
        Device.BindTexture(15, TextureTarget.Texture2D, Name);
        var gl = Device.Gl;
        gl.ActiveTexture(TextureUnit.Texture15);
        // Pinning is needed only during the call, as GL copies the pixels before it returns.
        fixed (byte* pixels = texture.Pixels)
            gl.TexImage2D(
                TextureTarget.Texture2D,
                0,
                InternalFormat.Rgba8,
                (uint)texture.Width,
                (uint)texture.Height,
                0,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                pixels
            );
        if (texture.Mipmaps)
            gl.GenerateMipmap(TextureTarget.Texture2D);
        SetSampling(gl, texture.Smooth, texture.Repeats, texture.Mipmaps);
    }

    void UpdateRows(Texture texture)
    {
        // A default range is 0..0 and gives a count of 0. A range that reaches past the height
        // throws.
        var (first, count) = texture.ChangedRows.GetOffsetAndLength(texture.Height);
        if (count == 0)
            return;
        texture.ChangedRows = default;
        Device.BindTexture(15, TextureTarget.Texture2D, Name);
        Device.Gl.ActiveTexture(TextureUnit.Texture15);
        // Skips the rows before the first changed one at 4 bytes a pixel: with a width of 64 and
        // rows 10..14, the upload starts at byte 2560 and covers 4 rows.
        fixed (byte* pixels = texture.Pixels[(first * texture.Width * 4)..])
            Device.Gl.TexSubImage2D(
                TextureTarget.Texture2D,
                0,
                0,
                first,
                (uint)texture.Width,
                (uint)count,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                pixels
            );
    }

    /// <summary>Sets filtering and wrapping of the bound texture.</summary>
    public static void SetSampling(GL gl, bool smooth, bool repeats, bool mipmaps)
    {
        var magnified = smooth ? TextureMagFilter.Linear : TextureMagFilter.Nearest;
        // A mipmap filter is chosen only when mipmaps exist, because GL treats a texture with
        // missing levels as incomplete under such a filter.
        var reduced = (smooth, mipmaps) switch
        {
            (true, true) => TextureMinFilter.LinearMipmapLinear,
            (false, true) => TextureMinFilter.NearestMipmapNearest,
            (true, false) => TextureMinFilter.Linear,
            _ => TextureMinFilter.Nearest,
        };
        var wrap = (int)(repeats ? TextureWrapMode.Repeat : TextureWrapMode.ClampToEdge);
        // These calls affect the texture bound on the active unit, so callers must bind and
        // activate first.
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)magnified);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)reduced);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
    }
}
