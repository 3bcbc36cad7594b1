using System.Collections.Concurrent;
using Emberhold.Framework.Diagnostics;
using Silk.NET.OpenGL;

namespace Emberhold.Platform.Drawing;

/// <summary>The graphics card: what it keeps for us, and its switches, set only when they change.</summary>
sealed unsafe class GraphicsDevice
{
    readonly Dictionary<(ShaderSource Source, Keywords Keywords), ShaderProgram> programs = [];
    readonly ConcurrentQueue<(Action<uint> Delete, uint Name)> dead = new();
    readonly Texture white = new("white", 1, 1);
    readonly uint[] boundTextures = new uint[16];
    uint program;
    uint vertexArray;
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
        IsSoftware = Name.Contains("llvmpipe") || Name.Contains("softpipe") || Name.Contains("Software");
        MostSamples = Gl.GetInteger((GetPName)GLEnum.MaxSamples);
        Gl.FrontFace(FrontFaceDirection.CW);
        Gl.DepthFunc(DepthFunction.Lequal);
        Gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        Gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        // What a mesh does not bring: up is its normal, white its colour.
        Gl.VertexAttrib4(Attribute.Normal, 0, 1, 0, 0f);
        Gl.VertexAttrib4(Attribute.Color, 1, 1, 1, 1f);
    }

    /// <summary>Where the shaders find the parts of a vertex and of an instance.</summary>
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

    /// <summary>As its driver calls it.</summary>
    public string Name { get; }

    public bool IsSoftware { get; }

    /// <summary>That a pixel can have.</summary>
    public int MostSamples { get; }

    public ShaderProgram Program(Material material, Keywords extra)
    {
        var source = material.Source ??= ShaderSource.Load(material.Shader);
        var keywords = (material.Keywords | extra) & source.Keywords;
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

    /// <param name="behind">Only what is hidden is drawn.</param>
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
            Switch(EnableCap.Blend, nextBlend != Blend.Solid);
            // The opacity of the picture itself adds up, so that what is drawn to a texture can be laid over other things.
            if (nextBlend == Blend.Clear)
                Gl.BlendFuncSeparate(
                    BlendingFactor.SrcAlpha,
                    BlendingFactor.OneMinusSrcAlpha,
                    BlendingFactor.One,
                    BlendingFactor.OneMinusSrcAlpha
                );
            else if (nextBlend == Blend.Glow)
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

    /// <summary>What a mirror shows has its fronts the other way round.</summary>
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
        Gl.ActiveTexture(TextureUnit.Texture0 + unit);
        Gl.BindTexture(target, name);
    }

    /// <summary>The card's copy, brought up to date; white stands in for none.</summary>
    public uint NameOf(Texture? texture)
    {
        texture ??= white;
        if (texture is RenderTexture target)
            return target.Surface(this).ColorName;
        if (texture.Buffer is not { } buffer || buffer.Device != this)
            texture.Buffer = buffer = new TextureBuffer(this);
        buffer.Update(texture);
        return buffer.Name;
    }

    public MeshBuffers BuffersOf(Mesh mesh)
    {
        if (mesh.Buffers is not { } buffers || buffers.Device != this)
            mesh.Buffers = buffers = new MeshBuffers(this);
        buffers.Update(mesh);
        return buffers;
    }

    /// <summary>Callable from any thread, finalizers too.</summary>
    public void Release(Action<uint> delete, uint name)
    {
        if (name != 0)
            dead.Enqueue((delete, name));
    }

    /// <summary>Gives back what nobody holds any more.</summary>
    public void Sweep()
    {
        while (dead.TryDequeue(out var thing))
        {
            thing.Delete(thing.Name);
            // Its name may be given to something new.
            vertexArray = 0;
            Array.Clear(boundTextures);
        }
    }

    /// <summary>Forgets what is set, after others have drawn.</summary>
    public void Forget()
    {
        program = vertexArray = 0;
        (blend, sides, testsDepth, writesDepth) = (null, null, null, null);
        Array.Clear(boundTextures);
    }

    /// <summary>New data in the same buffer; what is still being drawn from keeps the old.</summary>
    public void Fill<T>(BufferTargetARB target, uint buffer, ReadOnlySpan<T> data)
        where T : unmanaged
    {
        Gl.BindBuffer(target, buffer);
        fixed (T* start = data)
            Gl.BufferData(target, (nuint)(data.Length * sizeof(T)), start, BufferUsageARB.StreamDraw);
    }

    ShaderProgram Build(ShaderSource source, Keywords keywords)
    {
        try
        {
            return new ShaderProgram(this, source, keywords);
        }
        catch (InvalidDataException trouble) when (source.Name != ShaderSource.Missing)
        {
            Log.Error($"{trouble.Message} (with {string.Join(' ', keywords.Names())})");
            return Build(ShaderSource.Load(ShaderSource.Missing), default);
        }
    }

    void Switch(EnableCap what, bool on)
    {
        if (on)
            Gl.Enable(what);
        else
            Gl.Disable(what);
    }
}
