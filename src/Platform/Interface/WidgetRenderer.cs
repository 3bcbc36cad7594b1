/*
 * Replays a canvas's batches as indexed OpenGL draws. Draw walks the batches in order and recurses
 * where one holds a nested canvas, so inner widgets land between the outer ones. Each canvas keeps
 * its own CanvasBuffers, created on first draw or when the device differs, and refilled when its
 * version number differs from the canvas's.
 */
using System.Numerics;
using Emberhold.Platform.Drawing;
using Silk.NET.OpenGL;

namespace Emberhold.Platform.Interface;

/// <summary>Draws canvases, each from its own vertex buffer, which is uploaded only when the canvas changed.</summary>
sealed unsafe class WidgetRenderer(GraphicsDevice device, ShaderValues world)
{
    static readonly int TransformId = ShaderValues.Id("_Transform");
    static readonly int TextureId = ShaderValues.Id("_MainTex");

    readonly Material plain = new("interface");
    readonly ShaderValues drawValues = new();

    public GraphicsDevice Device => device;

    /// <param name="toView">Transform from canvas pixels to clip space.</param>
    public void Draw(Canvas canvas, in Matrix4x4 toView, bool depthTest)
    {
        if (canvas.Geometry is not { } geometry)
            return;
        if (canvas.Buffers is not { } buffers || buffers.Device != device)
            canvas.Buffers = buffers = new CanvasBuffers(device);
        if (buffers.Version != canvas.Version)
            buffers.Update(geometry, canvas.Version);
        // Nested canvases set this same matrix again, so outer batches that follow them still draw
        // correctly. Their vertices must therefore share the outer canvas's pixel space.
        drawValues.Set(TransformId, toView);
        foreach (var batch in geometry.Batches)
            if (batch.Inner is { } inner)
                Draw(inner, toView, depthTest);
            else
                Draw(batch, buffers, depthTest);
    }

    void Draw(in WidgetBatch batch, CanvasBuffers buffers, bool depthTest)
    {
        var material = batch.Material ?? plain;
        drawValues.Set(TextureId, batch.Texture);
        var program = device.Program(material, default);
        device.Use(program);
        program.Apply(drawValues, material.Values, world);
        // Widgets are always blended, whatever their material says.
        var blend = material.Blend == Blend.Additive ? Blend.Additive : Blend.Transparent;
        // Depth is tested but not written, so scene geometry can hide widgets while overlapping
        // widgets layer by draw order alone.
        device.SetSurface(blend, Sides.Both, tests: depthTest, writes: false);
        device.BindVertices(buffers.VertexArray);
        // The offset is in bytes while First counts indices: a batch starting at index 6 begins at
        // byte 24.
        device.Gl.DrawElements(
            PrimitiveType.Triangles,
            (uint)batch.Count,
            DrawElementsType.UnsignedInt,
            (void*)(batch.First * sizeof(uint))
        );
    }
}

/// <summary>A canvas's GPU buffers.</summary>
sealed unsafe class CanvasBuffers
{
    readonly uint vertices;
    readonly uint indices;

    public CanvasBuffers(GraphicsDevice device)
    {
        Device = device;
        var gl = device.Gl;
        (vertices, indices, VertexArray) = (gl.GenBuffer(), gl.GenBuffer(), gl.GenVertexArray());
        // Must be bound first, because the vertex array records the index buffer and attribute
        // bindings made below.
        device.BindVertices(VertexArray);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
        // Offsets run 0, 8, 16, 32, 48 and must follow WidgetVertex's field order; the clip's
        // corners go in Uv2 and its radius in Weights.
        var at = 0;
        Add(GraphicsDevice.Attribute.Position, 2, ref at);
        Add(GraphicsDevice.Attribute.Uv, 2, ref at);
        Add(GraphicsDevice.Attribute.Color, 4, ref at);
        Add(GraphicsDevice.Attribute.Uv2, 4, ref at);
        Add(GraphicsDevice.Attribute.Weights, 1, ref at);
    }

    /// <summary>
    /// Finalizers run on their own thread, which has no current GL context, so the deletes are
    /// handed to the device.
    /// </summary>
    ~CanvasBuffers()
    {
        Device.Release(Device.Gl.DeleteVertexArray, VertexArray);
        Device.Release(Device.Gl.DeleteBuffer, vertices);
        Device.Release(Device.Gl.DeleteBuffer, indices);
    }

    public GraphicsDevice Device { get; }

    public uint VertexArray { get; }

    /// <summary>
    /// Starts at 0, so new buffers are filled only for a canvas whose version is not 0.
    /// </summary>
    public int Version { get; private set; }

    public void Update(WidgetPainter geometry, int version)
    {
        Version = version;
        Device.BindVertices(VertexArray);
        Device.Fill(BufferTargetARB.ArrayBuffer, vertices, geometry.Vertices);
        Device.Fill(BufferTargetARB.ElementArrayBuffer, indices, geometry.Indices);
    }

    void Add(uint attribute, int components, ref int at)
    {
        var gl = Device.Gl;
        gl.EnableVertexAttribArray(attribute);
        gl.VertexAttribPointer(
            attribute,
            components,
            VertexAttribPointerType.Float,
            false,
            (uint)sizeof(WidgetVertex),
            (void*)at
        );
        at += components * sizeof(float);
    }
}
