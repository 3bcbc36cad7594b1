using System.Numerics;
using Emberhold.Platform.Animation;

namespace Emberhold.Art.Actors;

/// <summary>Facial expressions. Add one to the poses of a clip; without one the face is calm.</summary>
static class HumanFaces
{
    public static readonly KeyPose Determined = Make(raise: -0.004f, frown: 15);

    public static readonly KeyPose Joyful = Make(raise: 0.007f, frown: -4)
        .With(new KeyPose { { "Mouth", Sized(1.4f, 2) } });

    public static readonly KeyPose Pained = Make(raise: -0.002f, frown: -14)
        .With(new KeyPose { { "Mouth", Sized(0.8f, 2.4f) }, { "Eyes", Sized(1, 0.3f) } });

    /// <summary>Closes the eyes briefly at some normalized times.</summary>
    public static ClipBuilder Blink(this ClipBuilder clip, params ReadOnlySpan<float> moments)
    {
        const float half = 0.01f;
        foreach (var moment in moments)
            clip.Pose(moment - half, Eyes(1)).Pose(moment, Eyes(0.1f)).Pose(moment + half, Eyes(1));
        return clip;

        static KeyPose Eyes(float open) => new() { { "Eyes", Sized(1, open) } };
    }

    /// <param name="raise">In metres.</param>
    /// <param name="frown">Degrees by which the inner ends of the brows are lowered.</param>
    static KeyPose Make(float raise, float frown) =>
        new()
        {
            { "LeftBrow", new Vector3(0, 0, -frown), new Vector3(0, raise, 0) },
            { "RightBrow", new Vector3(0, 0, frown), new Vector3(0, raise, 0) },
        };

    static PartPose Sized(float width, float height) => PartPose.Rest with { Scale = new Vector3(width, height, 1) };
}
