using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>The clear mode of a camera's target.</summary>
public enum Backdrop
{
    Sky,
    Color,

    /// <summary>Keeps the colour buffer and clears depth.</summary>
    Picture,

    /// <summary>Keeps both colour and depth.</summary>
    Nothing,
}

/// <summary>
/// Looks along its object's +z. Enabled cameras render every frame, sorted by order; <see cref="Draw"/> renders on
/// demand. Screen points are pixels from the lower left corner.
/// </summary>
public sealed class Camera : Component
{
    static readonly int AllButInterface = ~Layers.Mask(Layers.Interface, Layers.ScreenOverlay);

    /// <summary>Lower values render first.</summary>
    public int Order { get; set; }

    /// <summary>Culling mask of layers.</summary>
    public int Mask { get; set; } = AllButInterface;

    public Backdrop Backdrop { get; set; }

    public Color Background { get; set; } = Color.Black;

    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView { get; set; } = 40;

    public bool IsOrthographic { get; set; }

    /// <summary>Half the view height in orthographic mode.</summary>
    public float OrthographicSize { get; set; } = 5;

    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 300;

    /// <summary>Null renders to the screen.</summary>
    public RenderTexture? Target { get; set; }

    public bool ShowsShadows { get; set; } = true;

    /// <summary>Replaces the world's sun, shadows, ambient light and fog.</summary>
    public StudioLight? Light { get; set; }

    /// <summary>
    /// When set, only materials with this tag are drawn, using the shader of <see cref="Replacement"/> with their own
    /// values.
    /// </summary>
    public string? OnlyTag { get; set; }

    public Material? Replacement { get; set; }

    /// <summary>Overrides the computed projection matrix.</summary>
    public Matrix4x4? ProjectionOverride { get; set; }

    /// <summary>Overrides the view matrix derived from the transform.</summary>
    public Matrix4x4? ViewOverride { get; set; }

    public Vector2 PixelSize => Target is { } target ? new Vector2(target.Width, target.Height) : World.Screen.Size;

    public float Aspect => PixelSize is { Y: > 0 } size ? size.X / size.Y : 1;

    /// <summary>World to view space.</summary>
    public Matrix4x4 View =>
        ViewOverride ?? Matrix4x4.CreateLookToLeftHanded(Transform.Position, Transform.Forward, Transform.Up);

    public Matrix4x4 Projection =>
        ProjectionOverride
        ?? (
            IsOrthographic
                ? Orthographic(OrthographicSize * 2 * Aspect, OrthographicSize * 2, Near, Far)
                : Perspective(FieldOfView, Aspect, Near, Far)
        );

    /// <summary>Clip depth runs from -1 to 1.</summary>
    public static Matrix4x4 Perspective(float fieldOfView, float aspect, float near, float far)
    {
        var height = 1 / MathF.Tan(fieldOfView * MathF.PI / 360);
        return new Matrix4x4(
            height / aspect,
            0,
            0,
            0,
            0,
            height,
            0,
            0,
            0,
            0,
            (far + near) / (far - near),
            1,
            0,
            0,
            -2 * far * near / (far - near),
            0
        );
    }

    /// <summary>Clip depth runs from -1 to 1.</summary>
    public static Matrix4x4 Orthographic(float width, float height, float near, float far) =>
        new(2 / width, 0, 0, 0, 0, 2 / height, 0, 0, 0, 0, 2 / (far - near), 0, 0, 0, -(far + near) / (far - near), 1);

    /// <summary>
    /// Oblique near-plane clipping, for mirrors. The plane is in view space with its normal pointing away from the
    /// camera.
    /// </summary>
    public static Matrix4x4 ObliqueProjection(Plane plane, Matrix4x4 projection)
    {
        var cut = new Vector4(plane.Normal, plane.D);
        Matrix4x4.Invert(projection, out var inverse);
        var farthest = Vector4.Transform(new Vector4(MathF.Sign(cut.X), MathF.Sign(cut.Y), 1, 1), inverse);
        var w = new Vector4(projection.M14, projection.M24, projection.M34, projection.M44);
        var depth = cut * (2 * Vector4.Dot(w, farthest) / Vector4.Dot(cut, farthest)) - w;
        (projection.M13, projection.M23, projection.M33, projection.M43) = (depth.X, depth.Y, depth.Z, depth.W);
        return projection;
    }

    /// <summary>
    /// Renders immediately. When called from another camera's pre-render event, renders before that camera.
    /// </summary>
    public void Draw() => World.Graphics.Draw(this);

    /// <summary>Renders to a picture of any size. Needs a window.</summary>
    public Picture Capture(int width, int height, int samples = 4)
    {
        var (before, texture) = (Target, new RenderTexture("photograph", width, height, samples));
        Target = texture;
        try
        {
            Draw();
            return World.Graphics.Read(texture);
        }
        finally
        {
            Target = before;
            texture.Release();
        }
    }

    /// <summary>Returns pixels, with the view depth in z (negative behind the camera).</summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        var view = View;
        var seen = Vector4.Transform(new Vector4(point, 1), view * Projection);
        var (size, ahead) = (PixelSize, Vector3.Transform(point, view).Z);
        var depth = seen.W == 0 ? 1e-6f : seen.W;
        return new Vector3((seen.X / depth + 1) / 2 * size.X, (seen.Y / depth + 1) / 2 * size.Y, ahead);
    }

    /// <summary>Unprojects a pixel at view depth z.</summary>
    public Vector3 ScreenToWorld(Vector3 point)
    {
        var (origin, direction) = ScreenToRay(new Vector2(point.X, point.Y));
        var view = View;
        var (start, slope) = (Vector3.Transform(origin, view).Z, Vector3.TransformNormal(direction, view).Z);
        return origin + direction * ((point.Z - start) / slope);
    }

    /// <summary>Ray from the near plane through a pixel.</summary>
    public (Vector3 Origin, Vector3 Direction) ScreenToRay(Vector2 point)
    {
        var size = Vector2.Max(PixelSize, Vector2.One);
        var at = point / size * 2 - Vector2.One;
        Matrix4x4.Invert(View * Projection, out var inverse);
        var near = Vector4.Transform(new Vector4(at, -1, 1), inverse);
        var far = Vector4.Transform(new Vector4(at, 1, 1), inverse);
        var origin = near.AsVector3() / near.W;
        return (origin, Vector3.Normalize(far.AsVector3() / far.W - origin));
    }

    /// <summary>Returns the point at height 0 that a pixel shows.</summary>
    public Vector3 ScreenToGround(Vector2 point)
    {
        var (origin, direction) = ScreenToRay(point);
        var distance = MathF.Abs(direction.Y) < 1e-6f ? 0 : -origin.Y / direction.Y;
        return (origin + direction * distance) with { Y = 0 };
    }

    /// <summary>Whether the object's layer is in the culling mask.</summary>
    public bool Shows(SceneObject obj) => (Mask >> obj.Layer & 1) != 0;

    /// <summary>Frustum test.</summary>
    public bool Sees(in Bounds box) => new Frustum(View * Projection).Intersects(box);

    protected override void OnEnabled() => World.Graphics.Add(this);

    protected override void OnDisabled() => World.Graphics.Remove(this);
}
