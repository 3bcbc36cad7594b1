using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>Billboard glow around the point light on the same object; flickers with it.</summary>
public sealed class Halo : Renderer
{
    static readonly Material Glow = MakeGlow();

    public Halo()
    {
        Material = Glow;
        CastsShadow = ReceivesShadow = false;
    }

    /// <summary>Diameter in metres.</summary>
    public float Size { get; set; } = 4;

    /// <summary>Fraction of the light's intensity, at night.</summary>
    public float Strength { get; set; } = 0.16f;

    public override Bounds Bounds => new(Transform.Position, new Vector3(Size / 2));

    internal override Mesh Shape => Mesh.Square;

    internal override bool Streams => true;

    internal override void Write(InstanceStream stream)
    {
        if (GetComponent<PointLight>() is not { IsOn: true } light)
            return;
        // Move it towards the camera and shrink it to match, so nearby geometry does not clip it.
        var toCamera = stream.Eye - Transform.Position;
        var nearer = Math.Min(Size / Math.Max(toCamera.Length(), 0.01f), 0.5f);
        var matrix =
            Matrix4x4.CreateScale(Size * (1 - nearer))
            * Matrix4x4.CreateFromQuaternion(stream.Facing)
            * Matrix4x4.CreateTranslation(Transform.Position + toCamera * nearer);
        // Fade out in daylight.
        var strength = light.StrengthAt(World.Graphics.Time) * Strength * World.Graphics.Sky.Darkness;
        stream.Add(new Instance(matrix, light.Color.WithAlpha(strength)));
    }

    static Material MakeGlow()
    {
        var material = new Material("unlit", "halo") { Blend = Blend.Additive };
        material.SetKeyword("ROUND", true);
        return material;
    }
}
