using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Pets;

/// <summary>
/// Meshes of hounds on the wolf's skeleton. The hound has long ears and the spitz pointed ones and a curled tail; a puppy is
/// the same body with a large head and paws, scaled down by its template.
/// </summary>
sealed class HoundBody(bool isSpitz, bool isYoung)
{
    static readonly Color Cream = Color.FromHex("#F3E7CF");
    static readonly Color Dark = Color.FromHex("#1D1A1A");
    static readonly Color Tongue = Color.FromHex("#E2707A");
    static readonly Vector3 Skull = new(0, 0.98f, 0.63f);

    static Skeleton Skeleton => WolfBody.Skeleton;

    /// <summary>Colours to bake into a single submesh; null leaves the coat and the collar to their materials.</summary>
    public (Color Coat, Color Collar)? Baked { get; init; }

    float Stoutness => isYoung ? 1.45f : 1.1f;

    public Mesh Build()
    {
        var body = new MeshBuilder();
        Coat(body);
        AnimalParts.Trunk(
            body,
            Skeleton,
            0.86f,
            (new Vector3(0, 0.73f, -0.54f), 0.08f * Stoutness),
            (new Vector3(0, 0.72f, -0.42f), 0.145f * Stoutness),
            (new Vector3(0, 0.7f, -0.16f), 0.145f * Stoutness),
            (new Vector3(0, 0.69f, 0.08f), 0.17f * Stoutness),
            (new Vector3(0, 0.73f, 0.25f), 0.18f * Stoutness),
            (new Vector3(0, 0.82f, 0.42f), 0.135f * Stoutness),
            (new Vector3(0, 0.93f, 0.56f), 0.11f * Stoutness)
        );
        Tail(body);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            Coat(body, 0.94f);
            AnimalParts.HindLeg(body, Skeleton, side, 0.105f * Stoutness, 0.046f * Stoutness, 0.04f * Stoutness);
            AnimalParts.ForeLeg(body, Skeleton, side, 0.072f * Stoutness, 0.048f * Stoutness, 0.042f * Stoutness);
            Detail(body, Cream);
            AnimalParts.Feet(body, Skeleton, side, new Vector3(0.1f, 0.07f, 0.135f) * Stoutness);
        }
        body.Bone = Skeleton["Chest"];
        body.Ball(new Vector3(0, 0.68f, 0.3f + 0.04f * Stoutness), new Vector3(0.2f, 0.28f, 0.22f) * Stoutness);
        Head(body);
        Collar(body);
        return AnimalParts.Finish(body, Skeleton, isYoung ? "puppy" : "hound");
    }

    public void Head(MeshBuilder body)
    {
        using var _ = body.At(Skull + Vector3.UnitY * (isYoung ? 0.07f : 0), scale: isYoung ? 2.05f : 1.25f);
        var snout = isYoung ? 0.125f : 0.16f;
        body.Bone = Skeleton["Head"];
        Coat(body);
        body.Ball(default, new Vector3(0.26f, 0.235f, 0.25f));
        Detail(body, Cream);
        body.Ball(new Vector3(0, -0.035f, snout - 0.035f), new Vector3(0.135f, 0.1f, snout + 0.03f));
        Detail(body, Dark);
        body.Ball(new Vector3(0, -0.01f, snout * 1.5f - 0.03f), new Vector3(0.054f, 0.04f, 0.04f));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            var eye = new Vector3(side * 0.058f, 0.034f, 0.097f);
            Detail(body, Dark);
            body.Ball(eye, new Vector3(isYoung ? 0.052f : 0.044f));
            Detail(body, Color.White);
            body.Ball(eye + new Vector3(0.007f, 0.01f, 0.019f), new Vector3(0.015f), 0);
            Detail(body, Cream);
            body.Ball(eye + new Vector3(-side * 0.006f, 0.043f, -0.014f), new Vector3(0.036f, 0.02f, 0.024f), 0);
            Ear(body, side);
        }
        // A puppy's head is too far from the jaw's pivot to open its mouth.
        body.Bone = Skeleton[isYoung ? "Head" : "Jaw"];
        Detail(body, Cream * 0.9f);
        body.Ball(new Vector3(0, -0.088f, snout - 0.06f), new Vector3(0.09f, 0.045f, snout));
        Detail(body, Tongue);
        using (body.At(new Vector3(0.008f, -0.094f, snout * 1.5f - 0.06f), new Vector3(50, 0, 0)))
            body.Ball(default, new Vector3(0.048f, 0.014f, 0.08f));
    }

    void Ear(MeshBuilder body, float side)
    {
        Coat(body, isSpitz ? 0.85f : 0.66f);
        if (!isSpitz)
        {
            using (body.At(new Vector3(side * 0.135f, -0.005f, -0.005f), new Vector3(0, 0, side * 16)))
                body.Ball(default, new Vector3(0.06f, 0.22f, 0.135f));
            return;
        }
        var (root, tip) = (new Vector3(side * 0.07f, 0.075f, -0.02f), new Vector3(side * 0.105f, 0.2f, -0.015f));
        body.Post(root, tip, 0.06f, 0.004f, 4);
        Detail(body, Tongue * 0.9f);
        body.Post(root + Vector3.UnitZ * 0.026f, tip + new Vector3(0, -0.025f, 0.012f), 0.036f, 0, 4);
        Detail(body, Cream);
        body.Ball(new Vector3(side * 0.085f, -0.055f, 0.035f), new Vector3(0.13f, 0.11f, 0.13f));
    }

    void Tail(MeshBuilder body)
    {
        var first = body.VertexCount;
        Vector3[] points = isSpitz
            ? [new(0, 0.78f, -0.48f), new(0, 0.8f, -0.62f), new(0, 0.88f, -0.72f), new(0, 1, -0.72f)]
            : [new(0, 0.78f, -0.48f), new(0, 0.75f, -0.6f), new(0, 0.73f, -0.72f), new(0, 0.76f, -0.85f)];
        var thickness = isSpitz ? 0.085f : 0.042f * Stoutness;
        Coat(body, 0.9f);
        body.Tube(points, [0.05f, thickness, thickness, thickness * 0.8f], 6);
        Detail(body, Cream);
        body.Ball(points[^1], new Vector3(thickness * 2.1f));
        body.Weigh(static _ => BoneWeights.Rigid(Skeleton["Tail"]), first);
    }

    void Collar(MeshBuilder body)
    {
        (body.Bone, body.SubMesh, body.Color) = (Skeleton["Neck"], Baked is null ? 2 : 0, Baked?.Collar ?? Color.White);
        var radius = 0.142f * Stoutness;
        body.Post(new Vector3(0, 0.82f, 0.42f), new Vector3(0, 0.858f, 0.468f), radius, radius * 0.95f, 10);
        Detail(body, Palette.Amber);
        body.Ball(new Vector3(0, 0.81f - radius * 0.85f, 0.46f + radius * 0.62f), new Vector3(0.07f, 0.07f, 0.04f));
    }

    void Coat(MeshBuilder body, float shade = 1) =>
        (body.SubMesh, body.Color) = (0, (Baked?.Coat ?? Color.White) * shade);

    void Detail(MeshBuilder body, Color color) => (body.SubMesh, body.Color) = (Baked is null ? 1 : 0, color);
}
