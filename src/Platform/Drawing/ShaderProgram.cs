/*
 * Compiles the vertex and fragment stages of one shader source for a set of keywords, links them
 * and feeds the program's uniforms. The constructor puts the program in use and lists its uniforms
 * once, giving each sampler a texture unit. Apply then walks that list, looks up each id in three
 * layers of values and sends the result to GL. GL uniform calls write to the program in use, so
 * this one must be in use whenever Apply is called.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Emberhold.Platform.Drawing;

/// <summary>A compiled and linked shader variant.</summary>
sealed unsafe class ShaderProgram
{
    /// <summary>Reserved texture units.</summary>
    public const int ShadowUnit = 0;
    public const int BonesUnit = 1;
    /// <summary>
    /// Units 0 and 1 are reserved, so the first Sampler2D gets unit 2, the second unit 3 and so on.
    /// </summary>
    const int FirstMaterialUnit = 2;

    readonly GraphicsDevice device;
    readonly List<Uniform> uniforms = [];

    sealed class Uniform
    {
        public required int Id;
        public required int Location;
        public required UniformType Type;
        public int Unit;

        /// <summary>Initial value declared in the shader.</summary>
        public Vector4 Default;
        /// <summary>
        /// The value the program holds now, which lets Set skip equal uploads. It stays valid while
        /// other programs are in use, because GL keeps uniforms per program.
        /// </summary>
        public Vector4 Current;
    }

    public ShaderProgram(GraphicsDevice device, ShaderSource source, Keywords keywords)
    {
        this.device = device;
        var gl = device.Gl;
        Name = gl.CreateProgram();
        var vertex = Compile(source, "VERTEX", ShaderType.VertexShader, keywords);
        var fragment = Compile(source, "FRAGMENT", ShaderType.FragmentShader, keywords);
        gl.AttachShader(Name, vertex);
        gl.AttachShader(Name, fragment);
        gl.LinkProgram(Name);
        var linked = 1;
        gl.GetProgram(Name, ProgramPropertyARB.LinkStatus, &linked);
        if (linked == 0)
            throw new InvalidDataException($"Shader {source.Name} does not link: {gl.GetProgramInfoLog(Name)}");
        // Deleting an attached shader only marks it; GL frees it once the program no longer holds
        // it.
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        // FindUniforms writes sampler units with Uniform1, which needs this program in use.
        device.Use(this);
        FindUniforms();
    }

    public uint Name { get; }

    /// <summary>
    /// Sets every uniform from the renderer's, the material's or the global values, in that priority.
    /// </summary>
    public void Apply(ShaderValues? renderer, ShaderValues? material, ShaderValues world)
    {
        foreach (var uniform in uniforms)
        {
            // The first layer with an entry wins even if the entry holds a null texture, so a null
            // set on the renderer hides the material's texture.
            var found =
                renderer is not null && renderer.TryGet(uniform.Id, out var vector, out var reference)
                || material is not null && material.TryGet(uniform.Id, out vector, out reference)
                || world.TryGet(uniform.Id, out vector, out reference);
            if (uniform.Type is UniformType.Sampler2D)
                device.BindTexture(uniform.Unit, TextureTarget.Texture2D, device.NameOf(reference as Texture));
            else if (uniform.Type is UniformType.FloatMat4)
            {
                // An unset matrix becomes identity. Matrices bypass Current and are sent on each
                // call. GL reads the row-major data by columns, which turns the row-vector matrix
                // into the column-vector form without a transpose.
                var matrix = reference is StrongBox<Matrix4x4> box ? box.Value : Matrix4x4.Identity;
                device.Gl.UniformMatrix4(uniform.Location, 1, false, (float*)&matrix);
            }
            else
                Set(uniform, found ? vector : uniform.Default);
        }
    }

    void Set(Uniform uniform, Vector4 value)
    {
        // Four components are compared even for smaller types. A float declared as 1 starts as (1,
        // 0, 0, 0), so setting it to 1, stored as (1, 1, 1, 1), still causes one upload.
        if (uniform.Current == value)
            return;
        uniform.Current = value;
        switch (uniform.Type)
        {
            case UniformType.Float:
                device.Gl.Uniform1(uniform.Location, value.X);
                break;
            case UniformType.FloatVec2:
                device.Gl.Uniform2(uniform.Location, value.X, value.Y);
                break;
            case UniformType.FloatVec3:
                device.Gl.Uniform3(uniform.Location, value.X, value.Y, value.Z);
                break;
            case UniformType.FloatVec4:
                device.Gl.Uniform4(uniform.Location, value.X, value.Y, value.Z, value.W);
                break;
        }
    }

    void FindUniforms()
    {
        var gl = device.Gl;
        var frame = gl.GetUniformBlockIndex(Name, "Frame");
        // GL returns this value when the program has no active block of that name.
        if (frame != uint.MaxValue)
            gl.UniformBlockBinding(Name, frame, 0);
        var count = 0;
        gl.GetProgram(Name, ProgramPropertyARB.ActiveUniforms, &count);
        var unit = FirstMaterialUnit;
        for (var i = 0u; i < count; i++)
        {
            var name = gl.GetActiveUniform(Name, i, out _, out var type);
            var location = gl.GetUniformLocation(Name, name);
            // Members of uniform blocks are listed as active too, but have location -1 because a
            // buffer supplies their values.
            if (location < 0)
                continue;
            if (type is UniformType.Sampler2DShadow)
                gl.Uniform1(location, ShadowUnit);
            else if (type is UniformType.SamplerBuffer)
                gl.Uniform1(location, BonesUnit);
            else
            {
                var uniform = new Uniform
                {
                    Id = ShaderValues.Id(name),
                    Location = location,
                    Type = type,
                };
                uniforms.Add(uniform);
                if (type is UniformType.Sampler2D)
                    gl.Uniform1(location, uniform.Unit = unit++);
                else if (type is not UniformType.FloatMat4)
                {
                    // GL fills only the components the type has, so a vec2 of (3, 4) is kept as
                    // (3, 4, 0, 0).
                    Vector4 initial = default;
                    gl.GetUniform(Name, location, (float*)&initial);
                    uniform.Default = uniform.Current = initial;
                }
            }
        }
    }

    uint Compile(ShaderSource source, string part, ShaderType type, Keywords keywords)
    {
        var gl = device.Gl;
        var shader = gl.CreateShader(type);
        // The part name becomes a #define ahead of the shared text, so one source yields either
        // stage.
        gl.ShaderSource(shader, source.Write(part, keywords));
        gl.CompileShader(shader);
        var compiled = 1;
        gl.GetShader(shader, ShaderParameterName.CompileStatus, &compiled);
        if (compiled == 0)
            throw new InvalidDataException($"Shader {source.Name} does not compile: {gl.GetShaderInfoLog(shader)}");
        return shader;
    }
}
