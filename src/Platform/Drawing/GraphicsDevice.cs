/*
 * Wraps the OpenGL context for the drawing code: it builds shader programs on demand, uploads
 * textures and meshes when they are asked for, and sets render state. The setters remember the
 * last value and skip the GL call when it is unchanged, so state changed elsewhere must be
 * followed by InvalidateState. GL objects are not deleted directly but queued by Release from any
 * thread, then deleted by DeleteReleased on the thread that owns the context.
 */
using System.Collections.Concurrent;
using Emberhold.Framework.Diagnostics;
using Silk.NET.OpenGL;

namespace Emberhold.Platform.Drawing;

/// <summary>OpenGL wrapper: owns GPU resources and caches render state to skip redundant calls.</summary>
sealed unsafe class GraphicsDevice
{
    /// <summary>
    /// Keyed by the keywords the shader actually declares, so materials that differ only in others
    /// share a program.
    /// </summary>
    readonly Dictionary<(ShaderSource Source, Keywords Keywords), ShaderProgram> programs = [];
    readonly ConcurrentQueue<(Action<uint> Delete, uint Name)> released = new();
    readonly Texture white = new("white", 1, 1);
    /// <summary>
    /// Texture name last bound to each unit; 0 means unknown or none.
    /// </summary>
    readonly uint[] boundTextures = new uint[16];
    uint program;
    uint vertexArray;
    /// <summary>
    /// Null means the GL state is unknown, so the next SetSurface sets it whatever value is asked
    /// for.
    /// </summary>
    Blend? blend;
    Sides? sides;
    bool? testsDepth;
    bool? writesDepth;
    bool isMirrored;
    bool isBehind;

    public GraphicsDevice(Func<string, nint> functions)
    {
        Gl = GL.GetApi(functions);
        Name = Gl.GetStringS(StringName.Renderer) ?? "";
        // Recognises software rasterisers by their renderer string; Graphics lowers its quality
        // settings for them.
        IsSoftware = Name.Contains("llvmpipe") || Name.Contains("softpipe") || Name.Contains("Software");
        MaxSamples = Gl.GetInteger((GetPName)GLEnum.MaxSamples);
        Gl.FrontFace(FrontFaceDirection.CW);
        Gl.DepthFunc(DepthFunction.Lequal);
        // Rows are tightly packed. Under GL's default alignment of 4, a row of 9 bytes would be
        // read as 12 and the image would shear.
        Gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        Gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        // Defaults for missing vertex attributes: normal up, colour white.
        Gl.VertexAttrib4(Attribute.Normal, 0, 1, 0, 0f);
        Gl.VertexAttrib4(Attribute.Color, 1, 1, 1, 1f);
    }

    /// <summary>Vertex and instance attribute locations.</summary>
    public static class Attribute
    {
        public const uint Position = 0;
        public const uint Normal = 1;
        public const uint Color = 2;
        public const uint Uv = 3;
        public const uint Uv2 = 4;
        public const uint Weights = 5;
        public const uint Bones = 6;
        public const uint Instance = 7;
        public const uint Swelling = 11;
    }

    public GL Gl { get; }

    /// <summary>Renderer string reported by the driver.</summary>
    public string Name { get; }

    public bool IsSoftware { get; }

    /// <summary>Maximum MSAA sample count.</summary>
    public int MaxSamples { get; }

    public ShaderProgram Program(Material material, Keywords extra)
    {
        var source = material.Source ??= ShaderSource.Load(material.Shader);
        // Drops keywords the shader does not declare, which would otherwise cause identical
        // programs to be built again.
        var keywords = (material.Keywords | extra) & source.Keywords;
        // If the build fails, the fallback program is stored under this key, so the error is not
        // logged again on every draw.
        if (!programs.TryGetValue((source, keywords), out var found))
            programs[(source, keywords)] = found = Build(source, keywords);
        return found;
    }

    public void Use(ShaderProgram next)
    {
        if (program == next.Name)
            return;
        program = next.Name;
        Gl.UseProgram(program);
    }

    public void BindVertices(uint array)
    {
        if (vertexArray == array)
            return;
        vertexArray = array;
        Gl.BindVertexArray(array);
    }

    /// <param name="behind">Draws only occluded fragments.</param>
    public void SetSurface(Blend nextBlend, Sides nextSides, bool tests, bool writes, bool behind = false)
    {
        if (isBehind != behind)
        {
            isBehind = behind;
            Gl.DepthFunc(behind ? DepthFunction.Greater : DepthFunction.Lequal);
        }
        if (blend != nextBlend)
        {
            blend = nextBlend;
            // Opaque only switches blending off and leaves the blend function alone, since it has
            // no effect then. Going back to another mode sets it again.
            Switch(EnableCap.Blend, nextBlend != Blend.Opaque);
            // Accumulate alpha separately, so that render textures can be composited.
            if (nextBlend == Blend.Transparent)
                Gl.BlendFuncSeparate(
                    BlendingFactor.SrcAlpha,
                    BlendingFactor.OneMinusSrcAlpha,
                    BlendingFactor.One,
                    BlendingFactor.OneMinusSrcAlpha
                );
            else if (nextBlend == Blend.Additive)
                Gl.BlendFuncSeparate(
                    BlendingFactor.SrcAlpha,
                    BlendingFactor.One,
                    BlendingFactor.One,
                    BlendingFactor.One
                );
        }
        if (sides != nextSides)
        {
            sides = nextSides;
            Switch(EnableCap.CullFace, nextSides != Sides.Both);
            // The enum names the side to show, while GL wants the side to discard, hence the
            // reversal.
            if (nextSides != Sides.Both)
                Gl.CullFace(nextSides == Sides.Front ? TriangleFace.Back : TriangleFace.Front);
        }
        if (testsDepth != tests)
        {
            testsDepth = tests;
            Switch(EnableCap.DepthTest, tests);
        }
        if (writesDepth != writes)
        {
            writesDepth = writes;
            Gl.DepthMask(writes);
        }
    }

    /// <summary>Flips the winding order for mirrored views.</summary>
    public void SetMirrored(bool mirrored)
    {
        if (isMirrored == mirrored)
            return;
        isMirrored = mirrored;
        Gl.FrontFace(mirrored ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
    }

    public void BindTexture(int unit, TextureTarget target, uint name)
    {
        if (boundTextures[unit] == name)
            return;
        boundTextures[unit] = name;
        // The active unit is changed only along with a binding, so code that binds textures
        // directly must select its unit itself.
        Gl.ActiveTexture(TextureUnit.Texture0 + unit);
        Gl.BindTexture(target, name);
    }

    /// <summary>Returns the GL name of the texture, uploading changes first. Null gives a white texture.</summary>
    public uint NameOf(Texture? texture)
    {
        texture ??= white;
        // Render textures have no upload buffer; their name comes from the surface that cameras
        // draw into.
        if (texture is RenderTexture target)
            return target.Surface(this).ColorName;
        // A buffer made by another device belongs to a different context, so a new one replaces
        // it.
        if (texture.Buffer is not { } buffer || buffer.Device != this)
            texture.Buffer = buffer = new TextureBuffer(this);
        buffer.Update(texture);
        return buffer.Name;
    }

    public MeshBuffers BuffersOf(Mesh mesh)
    {
        if (mesh.Buffers is not { } buffers || buffers.Device != this)
            mesh.Buffers = buffers = new MeshBuffers(this);
        // Brings the buffers up to date on each request, so callers need not track mesh changes.
        buffers.Update(mesh);
        return buffers;
    }

    /// <summary>Queues a GL object for deletion. Thread-safe, and callable from finalizers.</summary>
    public void Release(Action<uint> delete, uint name)
    {
        // Name 0 is no GL object, so owners can release resources they never created.
        if (name != 0)
            released.Enqueue((delete, name));
    }

    /// <summary>Deletes the queued GL objects.</summary>
    public void DeleteReleased()
    {
        while (released.TryDequeue(out var resource))
        {
            resource.Delete(resource.Name);
            // GL may reuse the name.
            vertexArray = 0;
            // If texture 7 is deleted and a new texture receives the name 7, a stale entry would
            // make BindTexture skip the bind.
            Array.Clear(boundTextures);
        }
    }

    /// <summary>Invalidates the state cache after other code has used the context.</summary>
    public void InvalidateState()
    {
        // GL does not hand out 0 as an object name, so the next real program or vertex array is
        // bound again.
        program = vertexArray = 0;
        (blend, sides, testsDepth, writesDepth) = (null, null, null, null);
        Array.Clear(boundTextures);
    }

    /// <summary>Uploads with buffer orphaning, so pending draws keep the old data.</summary>
    public void Fill<T>(BufferTargetARB target, uint buffer, ReadOnlySpan<T> data)
        where T : unmanaged
    {
        Gl.BindBuffer(target, buffer);
        // Pinning an empty span gives a null pointer, which leaves the buffer with size 0.
        fixed (T* start = data)
            Gl.BufferData(target, (nuint)(data.Length * sizeof(T)), start, BufferUsageARB.StreamDraw);
    }

    ShaderProgram Build(ShaderSource source, Keywords keywords)
    {
        try
        {
            return new ShaderProgram(this, source, keywords);
        }
        catch (InvalidDataException exception) when (source.Name != ShaderSource.Missing)
        {
            Log.Error($"{exception.Message} (with {string.Join(' ', keywords.Names())})");
            // The fallback is built without keywords. The filter above excludes the fallback
            // shader itself, so its failure reaches the caller instead of recursing forever.
            return Build(ShaderSource.Load(ShaderSource.Missing), default);
        }
    }

    void Switch(EnableCap capability, bool on)
    {
        if (on)
            Gl.Enable(capability);
        else
            Gl.Disable(capability);
    }
}
