/*
 * Draws a camera's view in one Paint call: it builds the per-frame uniform block, gathers shadow
 * casters and visible draws into one instance stream, uploads the buffers, then runs the shadow
 * and world passes. The upload must follow both gathering steps, since draw calls address
 * instances by their place in that stream. Run issues one instanced draw and derives its shader
 * keywords; RunCaster enters it for shadow casters. Copy and the sky share a full-screen path.
 * Paint refills the same lists and GPU buffers each time, so calls must not overlap.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;
using Silk.NET.OpenGL;

namespace Emberhold.Platform.Drawing;

/// <summary>Renders one camera: culling, shadow pass, then opaque geometry, sky and transparent geometry.</summary>
sealed unsafe class Painter
{
    static readonly Keywords FogSwitch = Keywords.Of("FOG");
    static readonly Keywords ShadowsSwitch = Keywords.Of("SHADOWS");
    static readonly Keywords SoftShadowsSwitch = Keywords.Of("SOFT_SHADOWS");
    static readonly Keywords SkinnedSwitch = Keywords.Of("SKINNED");
    static readonly Keywords RibbonSwitch = Keywords.Of("RIBBON");
    static readonly Keywords TexturedSwitch = Keywords.Of("TEXTURED");
    static readonly Keywords CasterSwitch = Keywords.Of("CASTER");
    static readonly Keywords TwoLights = Keywords.Of("LIGHTS_2");
    static readonly Keywords FourLights = Keywords.Of("LIGHTS_4");
    static readonly Keywords EightLights = Keywords.Of("LIGHTS_8");
    static readonly int MainTextureId = ShaderValues.Id("_MainTex");

    readonly GraphicsDevice device;
    readonly Graphics graphics;
    readonly SunShadows shadows;
    readonly InstanceStream stream = new();
    readonly List<DrawCall> opaque = [];
    readonly List<DrawCall> transparent = [];
    readonly List<(PointLight Light, float Weight)> lights = [];
    readonly Material sky = new("sky");
    readonly ShaderValues copied = new();
    /// <summary>
    /// Has no attributes set up here; it is bound for full-screen draws, whose three vertices need
    /// no buffer.
    /// </summary>
    readonly uint emptyArray;
    readonly uint instances;
    readonly uint bones;
    readonly uint boneTexture;
    readonly uint frame;

    public Painter(GraphicsDevice device, Graphics graphics)
    {
        (this.device, this.graphics, shadows) = (device, graphics, new SunShadows(device, graphics));
        var gl = device.Gl;
        emptyArray = gl.GenVertexArray();
        instances = gl.GenBuffer();
        bones = gl.GenBuffer();
        boneTexture = gl.GenTexture();
        frame = gl.GenBuffer();
    }

    public void Paint(Camera camera, uint target, int width, int height)
    {
        var (statistics, list, gl) = (graphics.Statistics, graphics.List, device.Gl);
        stream.Begin(camera.Transform.Position, camera.Transform.Rotation);
        opaque.Clear();
        transparent.Clear();

        var block = BuildFrameBlock(camera);
        var view = new Frustum(block.ViewProjection);
        // SelectLights and Collect write into block by reference, so both must run before the
        // block is uploaded.
        var keywords = graphics.Keywords | SelectLights(view, camera.Transform.Position, ref block);
        // A camera with its own lighting is drawn without fog.
        if (graphics.Fog.Enabled && camera.Light is null)
            keywords |= FogSwitch;
        if (shadows.Collect(camera, view, stream, ref block))
            keywords |= graphics.Shadows.Soft ? ShadowsSwitch | SoftShadowsSwitch : ShadowsSwitch;
        list.Cull(view, camera.Transform.Position, camera.Mask, camera.OnlyTag, stream, opaque, transparent);
        device.Fill(BufferTargetARB.ArrayBuffer, instances, stream.Instances);
        FillBones();
        device.Fill(BufferTargetARB.UniformBuffer, frame, new ReadOnlySpan<FrameBlock>(in block));
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, frame);
        statistics.EndCulling();

        shadows.Draw(this);
        statistics.EndShadows();

        // The shadow pass runs first and may bind a target of its own, so the camera's target and
        // viewport are set here.
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        gl.Viewport(0, 0, (uint)width, (uint)height);
        // A negative determinant means the view mirrors the scene and reverses the apparent
        // winding of triangles. The flag is reset at the end so that later drawing starts
        // unmirrored.
        device.SetMirrored(camera.View.GetDeterminant() < 0);
        Clear(camera);
        foreach (var call in opaque)
            Run(call, keywords, camera.Replacement);
        // Following the opaque geometry lets the depth test reject covered sky pixels; transparent
        // draws come last because they blend with what is behind them.
        if (camera.Backdrop == Backdrop.Sky)
            PaintSky();
        foreach (var call in transparent)
            Run(call, keywords, camera.Replacement);
        device.SetMirrored(false);
        statistics.EndWorld();
    }

    /// <summary>Full-screen blit through a material.</summary>
    public void Copy(Texture? from, RenderSurface to, Material material)
    {
        var gl = device.Gl;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, to.Target);
        gl.Viewport(0, 0, (uint)to.Width, (uint)to.Height);
        copied.Set(MainTextureId, from);
        DrawFullScreen(material, copied, tests: false);
    }

    void Clear(Camera camera)
    {
        if (camera.Backdrop == Backdrop.Nothing)
            return;
        // OpenGL clears depth only while depth writes are on, and full-screen draws switch them
        // off, so the surface state is set before clearing.
        device.SetSurface(Blend.Opaque, Sides.Front, tests: true, writes: true);
        var buffers = ClearBufferMask.DepthBufferBit;
        // With a sky backdrop only depth is cleared; PaintSky supplies the colour.
        if (camera.Backdrop == Backdrop.Color)
        {
            var color = camera.Background;
            device.Gl.ClearColor(color.R, color.G, color.B, color.A);
            buffers |= ClearBufferMask.ColorBufferBit;
        }
        device.Gl.Clear(buffers);
    }

    void PaintSky()
    {
        DrawFullScreen(sky, null, tests: true);
    }

    /// <summary>Draws a full-screen triangle.</summary>
    void DrawFullScreen(Material material, ShaderValues? values, bool tests)
    {
        var program = device.Program(material, graphics.Keywords);
        device.Use(program);
        program.Apply(values, material.Values, graphics.Values);
        device.SetSurface(material.Blend, Sides.Both, tests, writes: false);
        device.BindVertices(emptyArray);
        device.Gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        graphics.Statistics.DrawCalls++;
    }

    void FillBones()
    {
        if (stream.BoneRows == 0)
            return;
        device.Fill(BufferTargetARB.TextureBuffer, bones, stream.Bones);
        device.BindTexture(ShaderProgram.BonesUnit, TextureTarget.TextureBuffer, boneTexture);
        // TexBuffer acts on the texture bound to the active unit, so the unit is selected first.
        // Each texel reads four floats of the bones buffer.
        device.Gl.ActiveTexture(TextureUnit.Texture0 + ShaderProgram.BonesUnit);
        device.Gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, bones);
    }

    /// <summary>
    /// Run recognises a caster by keywords equal to this one alone, so adding another here would
    /// give it the ordinary surface state.
    /// </summary>
    public void RunCaster(in DrawCall call) => Run(call, CasterSwitch, null);

    void Run(in DrawCall call, Keywords keywords, Material? replacement)
    {
        var key = call.Batch.BatchKey;
        var buffers = device.BuffersOf(key.Mesh);
        var (first, count) = buffers.Part(key.SubMesh);
        if (count == 0)
            return;
        var isCaster = keywords == CasterSwitch;
        if (key.Streams && buffers.HasBones)
            keywords |= SkinnedSwitch;
        if (key.Mesh.IsRibbon)
            keywords |= RibbonSwitch;
        // An override texture wins over the material's own; either is enough to switch texturing
        // on.
        if ((key.Overrides?.GetTexture(MainTextureId) ?? key.Material.Texture) is not null)
            keywords |= TexturedSwitch;
        if (!key.ReceivesShadow)
            keywords = new Keywords(keywords.Bits & ~ShadowsSwitch.Bits);

        // A replacement supplies the program and surface state, while the values still come from
        // the batch's own material and overrides.
        var material = replacement ?? key.Material;
        var program = device.Program(material, keywords);
        device.Use(program);
        program.Apply(key.Overrides, key.Material.Values, graphics.Values);
        // Casters write depth even when their material blends. Otherwise only opaque materials
        // that are not outlines do.
        if (isCaster)
            device.SetSurface(Blend.Opaque, material.VisibleSides, tests: true, writes: true);
        else
            device.SetSurface(
                material.Blend,
                material.VisibleSides,
                material.TestsDepth,
                writes: material.Blend == Blend.Opaque && !material.IsOutline,
                behind: material.IsOutline
            );

        device.BindVertices(buffers.VertexArray);
        var gl = device.Gl;
        // VertexAttribPointer records the buffer bound at that moment, so this binding must come
        // first.
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, instances);
        // Points the four instance rows at this call's first instance, so the draw can count from
        // zero. Rows are 16 bytes apart: row 2 starts 32 bytes into the instance.
        for (var row = 0u; row < 4; row++)
            gl.VertexAttribPointer(
                GraphicsDevice.Attribute.Instance + row,
                4,
                VertexAttribPointerType.Float,
                false,
                (uint)sizeof(Instance),
                (void*)(call.First * sizeof(Instance) + row * sizeof(Vector4))
            );
        gl.DrawElementsInstanced(
            PrimitiveType.Triangles,
            (uint)count,
            DrawElementsType.UnsignedInt,
            (void*)(first * sizeof(int)),
            (uint)call.Count
        );
        var statistics = graphics.Statistics;
        statistics.DrawCalls++;
        statistics.Instances += call.Count;
        // 36 indices drawn for 10 instances count as 120 triangles.
        statistics.Triangles += count / 3 * call.Count;
    }

    FrameBlock BuildFrameBlock(Camera camera)
    {
        var (air, fog, projection) = (graphics.Sky, graphics.Fog, camera.View * camera.Projection);
        Matrix4x4.Invert(projection, out var unproject);
        var eye = camera.Transform.Position;
        // Fog holds slope and offset pairs: slope * distance + offset is 1 at Start and 0 at End.
        // For 10 and 50 they are -0.025 and 1.25, giving 0.5 at 30. The second pair does the same
        // from Floor to Ceiling, and the 0.01 minimum prevents division by zero. Spare W
        // components carry time, stars and wind strength.
        var block = new FrameBlock
        {
            ViewProjection = projection,
            Unproject = unproject,
            Eye = new Vector4(eye, graphics.Time),
            AmbientAbove = ToLinear(air.LightFromAbove),
            AmbientBelow = ToLinear(air.LightFromBelow),
            SkyHigh = ToLinear(air.High),
            SkyLow = ToLinear(air.Low) with { W = air.Stars },
            SunGlow = ToLinear(air.SunGlow),
            FogColor = ToLinear(fog.Color),
            Fog = new Vector4(
                -1 / Math.Max(fog.End - fog.Start, 0.01f),
                fog.End / Math.Max(fog.End - fog.Start, 0.01f),
                -1 / Math.Max(fog.Ceiling - fog.Floor, 0.01f),
                fog.Ceiling / Math.Max(fog.Ceiling - fog.Floor, 0.01f)
            ),
            Wind = new Vector4(graphics.Wind, graphics.Wind.Length()),
        };
        block.Parameters.X = fog.Mist;
        // A camera's own light replaces both the ambient colours and the sun.
        if (camera.Light is { } studio)
        {
            block.AmbientAbove = ToLinear(studio.FromAbove);
            block.AmbientBelow = ToLinear(studio.FromBelow);
            block.SunDirection = new Vector4(-Vector3.Transform(Vector3.UnitZ, studio.Rotation), 0);
            block.SunColor = ToLinear(studio.Color) * studio.Intensity;
        }
        else if (graphics.Suns.Count > 0)
        {
            // Only the first sun is used. The direction points back towards the light, hence the
            // minus sign, and W falls from 1 to 0 as shadow opacity rises from 0 to 1.
            var sun = graphics.Suns[0];
            block.SunDirection = new Vector4(-sun.Transform.Forward, 1 - graphics.Shadows.Opacity);
            block.SunColor = ToLinear(sun.Color) * sun.Intensity;
        }
        else
            block.SunDirection = new Vector4(Vector3.UnitY, 1);
        return block;
    }

    /// <summary>Gamma to linear, approximated with a gamma of 2.</summary>
    static Vector4 ToLinear(Color color) => new(color.R * color.R, color.G * color.G, color.B * color.B, color.A);

    /// <summary>Selects the most significant point lights that reach the frustum.</summary>
    Keywords SelectLights(in Frustum view, Vector3 eye, ref FrameBlock block)
    {
        lights.Clear();
        foreach (var light in graphics.PointLights)
        {
            var position = light.Transform.Position;
            // The checks above zero also protect the divisions by Range and Intensity here and
            // below.
            if (
                light.Intensity > 0
                && light.Range > 0
                && view.Intersects(new Bounds(position, new Vector3(light.Range)))
            )
                lights.Add((light, Vector3.Distance(eye, position) / (light.Range * light.Intensity)));
        }
        // Smaller weights come first: distance 10 with range 5 and intensity 2 weighs 1, ahead of
        // distance 4 with range 2 and intensity 1, which weighs 2.
        lights.Sort(static (a, b) => a.Weight.CompareTo(b.Weight));
        var count = Math.Min(lights.Count, FrameBlock.MaxLights);
        for (var i = 0; i < count; i++)
        {
            var light = lights[i].Light;
            block.LightPositions[i] = new Vector4(light.Transform.Position, 1 / (light.Range * light.Range));
            block.LightColors[i] = ToLinear(light.Color) * light.StrengthAt(graphics.Time);
        }
        // Keywords accumulate: 3 lights switch on LIGHTS_2 and LIGHTS_4 together.
        return count switch
        {
            0 => default,
            <= 2 => TwoLights,
            <= 4 => TwoLights | FourLights,
            _ => TwoLights | FourLights | EightLights,
        };
    }
}
