using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>What a camera paints over the picture before it draws.</summary>
public enum Backdrop
{
    Sky,
    Color,

    /// <summary>The picture stays; everything drawn now stands before it.</summary>
    Picture,

    /// <summary>The picture stays, and hides what stands behind it.</summary>
    Nothing,
}

/// <summary>
/// Looks along its object's +z. Those that are switched on draw in every frame, in their order; any one draws when told
/// to with <see cref="Draw"/>. Points on the screen are pixels from the lower left corner.
/// </summary>
public sealed class Camera : Component
{
    static readonly int AllButInterface = ~Layers.Mask(Layers.Interface);

    /// <summary>Lower ones first.</summary>
    public int Order { get; set; }

    /// <summary>The layers that it shows.</summary>
    public int Mask { get; set; } = AllButInterface;

    public Backdrop Backdrop { get; set; }

    public Color Background { get; set; } = Color.Black;

    /// <summary>From its lower to its upper edge, in degrees.</summary>
    public float FieldOfView { get; set; } = 40;

    public bool IsOrthographic { get; set; }

    /// <summary>Half the height of what an orthographic one sees.</summary>
    public float OrthographicSize { get; set; } = 5;

    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 300;

    /// <summary>None for the screen.</summary>
    public RenderTexture? Target { get; set; }

    public bool ShowsShadows { get; set; } = true;

    /// <summary>In place of sun, shadows, sky light and fog of the world.</summary>
    public StudioLight? Light { get; set; }

    /// <summary>Only materials with this tag are drawn, with the shader of <see cref="Replacement"/> and their own values.</summary>
    public string? OnlyTag { get; set; }

    public Material? Replacement { get; set; }

    /// <summary>In place of the one made from the fields above.</summary>
    public Matrix4x4? OwnProjection { get; set; }

    /// <summary>In place of the one made from where the object stands.</summary>
    public Matrix4x4? OwnView { get; set; }

    public Vector2 PixelSize => Target is { } target ? new Vector2(target.Width, target.Height) : World.Screen.Size;

    public float Aspect => PixelSize is { Y: > 0 } size ? size.X / size.Y : 1;

    /// <summary>From the world to what lies right, up and ahead of it.</summary>
    public Matrix4x4 View =>
        OwnView ?? Matrix4x4.CreateLookToLeftHanded(Transform.Position, Transform.Forward, Transform.Up);

    public Matrix4x4 Projection =>
        OwnProjection
        ?? (
            IsOrthographic
                ? Orthographic(OrthographicSize * 2 * Aspect, OrthographicSize * 2, Near, Far)
                : Perspective(FieldOfView, Aspect, Near, Far)
        );

    /// <summary>Depth goes from -1 to 1.</summary>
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

    /// <summary>Depth goes from -1 to 1.</summary>
    public static Matrix4x4 Orthographic(float width, float height, float near, float far) =>
        new(2 / width, 0, 0, 0, 0, 2 / height, 0, 0, 0, 0, 2 / (far - near), 0, 0, 0, -(far + near) / (far - near), 1);

    /// <summary>
    /// A projection that sees nothing on this side of a plane, as mirrors need it. The plane is given as the camera sees
    /// it, its normal away from the eye.
    /// </summary>
    public static Matrix4x4 CutBefore(Plane plane, Matrix4x4 projection)
    {
        var cut = new Vector4(plane.Normal, plane.D);
        Matrix4x4.Invert(projection, out var back);
        var farthest = Vector4.Transform(new Vector4(MathF.Sign(cut.X), MathF.Sign(cut.Y), 1, 1), back);
        var w = new Vector4(projection.M14, projection.M24, projection.M34, projection.M44);
        var depth = cut * (2 * Vector4.Dot(w, farthest) / Vector4.Dot(cut, farthest)) - w;
        (projection.M13, projection.M23, projection.M33, projection.M43) = (depth.X, depth.Y, depth.Z, depth.W);
        return projection;
    }

    /// <summary>Draws at once, wherever the frame stands; inside another camera's turn, before that one's picture.</summary>
    public void Draw() => World.Graphics.Draw(this);

    /// <summary>What it sees, as a picture of any size. Needs a window.</summary>
    public Picture Photograph(int width, int height, int samples = 4)
    {
        var (before, film) = (Target, new RenderTexture("photograph", width, height, samples));
        Target = film;
        try
        {
            Draw();
            return World.Graphics.Read(film);
        }
        finally
        {
            Target = before;
            film.Release();
        }
    }

    /// <summary>Pixels, and how far ahead of the camera the point lies: below 0 it is behind.</summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        var view = View;
        var seen = Vector4.Transform(new Vector4(point, 1), view * Projection);
        var (size, ahead) = (PixelSize, Vector3.Transform(point, view).Z);
        var depth = seen.W == 0 ? 1e-6f : seen.W;
        return new Vector3((seen.X / depth + 1) / 2 * size.X, (seen.Y / depth + 1) / 2 * size.Y, ahead);
    }

    /// <summary>The point below these pixels, z ahead of the camera.</summary>
    public Vector3 ScreenToWorld(Vector3 point)
    {
        var (origin, way) = ScreenToRay(new Vector2(point.X, point.Y));
        var view = View;
        var (start, slope) = (Vector3.Transform(origin, view).Z, Vector3.TransformNormal(way, view).Z);
        return origin + way * ((point.Z - start) / slope);
    }

    /// <summary>From the near plane into the world below these pixels.</summary>
    public (Vector3 Origin, Vector3 Direction) ScreenToRay(Vector2 point)
    {
        var size = Vector2.Max(PixelSize, Vector2.One);
        var at = point / size * 2 - Vector2.One;
        Matrix4x4.Invert(View * Projection, out var back);
        var near = Vector4.Transform(new Vector4(at, -1, 1), back);
        var far = Vector4.Transform(new Vector4(at, 1, 1), back);
        var origin = near.AsVector3() / near.W;
        return (origin, Vector3.Normalize(far.AsVector3() / far.W - origin));
    }

    /// <summary>Whether it shows the layer of this object.</summary>
    public bool Shows(SceneObject thing) => (Mask >> thing.Layer & 1) != 0;

    /// <summary>Whether any of the box is in the picture.</summary>
    public bool Sees(in Bounds box) => new Frustum(View * Projection).Sees(box);

    protected override void OnEnabled() => World.Graphics.Add(this);

    protected override void OnDisabled() => World.Graphics.Remove(this);
}
