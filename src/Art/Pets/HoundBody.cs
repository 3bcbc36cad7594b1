/*
 * Assembles a hound mesh from balls, posts and tubes in one MeshBuilder and binds it to the wolf's
 * bones. The builder keeps a current bone, submesh and colour that apply to the shapes added next,
 * so each part sets them through Coat, Detail or directly before it draws. Build runs trunk, tail,
 * legs, chest, head and collar in turn. Without baked colours, submesh 0 is the coat, 1 the
 * details and 2 the collar; with them, everything goes into submesh 0.
 */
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
    /// <summary>
    /// Origin of the head's own coordinates and the point from which the head is enlarged.
    /// </summary>
    static readonly Vector3 Skull = new(0, 0.98f, 0.63f);

    static Skeleton Skeleton => WolfBody.Skeleton;

    /// <summary>Colours to bake into a single submesh; null leaves the coat and the collar to their materials.</summary>
    public (Color Coat, Color Collar)? Baked { get; init; }

    /// <summary>
    /// Thickens trunk, legs, paws and collar without lengthening them. Girth adds the fur on top: a
    /// young spitz gets 1.45 * 1.2 = 1.74, a grown hound 1.1.
    /// </summary>
    float Stoutness => isYoung ? 1.45f : 1.1f;

    /// <summary>A spitz is mostly fur.</summary>
    float Girth => Stoutness * (isSpitz ? 1.2f : 1);

    public Mesh Build()
    {
        var body = new MeshBuilder();
        Coat(body);
        AnimalParts.Trunk(
            body,
            Skeleton,
            0.86f,
            (new Vector3(0, 0.73f, -0.54f), 0.08f * Girth),
            (new Vector3(0, 0.72f, -0.42f), 0.145f * Girth),
            (new Vector3(0, 0.7f, -0.16f), 0.145f * Girth),
            (new Vector3(0, 0.69f, 0.08f), 0.17f * Girth),
            (new Vector3(0, 0.73f, 0.25f), 0.18f * Girth),
            (new Vector3(0, 0.82f, 0.42f), 0.135f * Girth),
            (new Vector3(0, 0.93f, 0.56f), 0.11f * Girth)
        );
        Tail(body);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Needed on each pass, because the cream of the first side's feet would otherwise
            // colour the second side's legs.
            Coat(body, 0.94f);
            AnimalParts.HindLeg(body, Skeleton, side, 0.105f * Girth, 0.046f * Girth, 0.04f * Girth);
            AnimalParts.ForeLeg(body, Skeleton, side, 0.072f * Girth, 0.048f * Girth, 0.042f * Girth);
            Detail(body, Cream);
            AnimalParts.Feet(body, Skeleton, side, new Vector3(0.1f, 0.07f, 0.135f) * Stoutness);
        }
        // Both chest variants hang on this bone. The plain ball sets no colour and takes the
        // current one, last set here to cream for the feet, so this step has to follow the legs.
        body.Bone = Skeleton["Chest"];
        if (isSpitz)
            Bib(body);
        else
            body.Ball(new Vector3(0, 0.68f, 0.3f + 0.04f * Stoutness), new Vector3(0.2f, 0.28f, 0.22f) * Stoutness);
        Head(body);
        Collar(body);
        return AnimalParts.Finish(body, Skeleton, isYoung ? "puppy" : "hound");
    }

    /// <summary>
    /// Sets bone, submesh and colour itself, so it does not depend on the parts drawn before it.
    /// </summary>
    public void Head(MeshBuilder body)
    {
        // Stays in force until the method returns, so the coordinates below, including those in
        // Ear, are relative to the skull. A puppy's head is enlarged 2.05 times against 1.25 and
        // sits 0.07 higher to suit.
        using var _ = body.At(Skull + Vector3.UnitY * (isYoung ? 0.07f : 0), scale: isYoung ? 2.05f : 1.25f);
        // Muzzle, nose, jaw and tongue are all placed from this length, so they move together. The
        // nose lies at 1.5 * snout - 0.03, which is 0.21 for a grown dog and 0.1575 for a puppy
        // before scaling.
        var snout = isYoung ? 0.125f : 0.16f;
        body.Bone = Skeleton["Head"];
        Coat(body);
        body.Ball(default, new Vector3(0.26f, 0.235f, 0.25f));
        Detail(body, Cream);
        if (isSpitz)
            body.Post(new Vector3(0, -0.035f, 0.06f), new Vector3(0, -0.03f, snout * 1.5f - 0.03f), 0.085f, 0.03f, 6);
        else
            body.Ball(new Vector3(0, -0.035f, snout - 0.035f), new Vector3(0.135f, 0.1f, snout + 0.03f));
        Detail(body, Dark);
        body.Ball(new Vector3(0, -0.01f, snout * 1.5f - 0.03f), new Vector3(0.054f, 0.04f, 0.04f));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            var eye = new Vector3(side * 0.058f, 0.034f, 0.097f);
            Detail(body, Dark);
            body.Ball(eye, new Vector3(isYoung ? 0.048f : 0.042f));
            Detail(body, Color.White);
            // The highlight shifts the same way on both eyes, as if from one light, whereas the
            // brow below is mirrored by side.
            body.Ball(eye + new Vector3(0.007f, 0.01f, 0.018f), new Vector3(0.017f), 0);
            Detail(body, Cream);
            body.Ball(eye + new Vector3(-side * 0.006f, 0.043f, -0.014f), new Vector3(0.036f, 0.02f, 0.024f), 0);
            Ear(body, side);
        }
        // A puppy's head is too far from the jaw's pivot to open its mouth.
        body.Bone = Skeleton[isYoung ? "Head" : "Jaw"];
        Detail(body, Cream * 0.9f);
        body.Ball(new Vector3(0, -0.088f, snout - 0.06f), new Vector3(isSpitz ? 0.07f : 0.09f, 0.045f, snout));
        Detail(body, Tongue);
        using (body.At(new Vector3(0.008f, -0.094f, snout * 1.5f - 0.06f), new Vector3(50, 0, 0)))
            body.Ball(default, new Vector3(0.048f, 0.014f, 0.08f));
    }

    /// <summary>
    /// Draws one ear, mirrored by side (-1 or 1). For a spitz it also adds the fur of that cheek; a
    /// hound returns early. It leaves its last colour set, so the caller must choose a new one.
    /// </summary>
    void Ear(MeshBuilder body, float side)
    {
        if (!isSpitz)
        {
            // Rises from the top of the skull, folds and hangs.
            Coat(body, 0.66f);
            body.Tube(
                [
                    new(side * 0.07f, 0.08f, -0.02f),
                    new(side * 0.135f, 0.075f, -0.01f),
                    new(side * 0.168f, -0.015f, 0),
                    new(side * 0.156f, -0.125f, 0.015f),
                ],
                [0.03f, 0.045f, 0.058f, 0.022f],
                5
            );
            return;
        }
        Coat(body, 0.85f);
        var (root, tip) = (new Vector3(side * 0.075f, 0.07f, -0.02f), new Vector3(side * 0.1f, 0.18f, -0.01f));
        body.Post(root, tip, 0.062f, 0.006f, 4);
        Detail(body, Tongue * 0.9f);
        // Starts ahead of the outer ear and ends lower and narrower, so that a rim of coat remains
        // around the pink.
        body.Post(root + Vector3.UnitZ * 0.026f, tip + new Vector3(0, -0.025f, 0.012f), 0.036f, 0, 4);
        // Cheek ruff.
        Detail(body, Cream);
        body.Post(
            new Vector3(side * 0.055f, -0.045f, 0.05f),
            new Vector3(side * 0.165f, -0.085f, -0.05f),
            0.07f,
            0.006f,
            5
        );
        Coat(body, 0.94f);
        body.Post(
            new Vector3(side * 0.07f, 0.01f, 0.02f),
            new Vector3(side * 0.17f, -0.015f, -0.07f),
            0.07f,
            0.006f,
            5
        );
    }

    /// <summary>Two rows of pale tufts down the chest.</summary>
    void Bib(MeshBuilder body)
    {
        // Tufts are 0.19 long, so the upper row, starting at 0.77, reaches down to 0.58 and covers
        // the roots of the lower row at 0.66.
        foreach (var (height, ahead) in (ReadOnlySpan<(float, float)>)[(0.66f, 0.47f), (0.77f, 0.57f)])
            for (var i = -1; i <= 1; i++)
            {
                Detail(body, Cream * (i == 0 ? 1 : 0.93f));
                // The outer tufts sit 0.03 further back, following the curve of the chest, and
                // their tips spread sideways.
                var root = new Vector3(i * 0.08f, height, ahead - 0.03f * Math.Abs(i));
                body.Post(root, root + new Vector3(i * 0.035f, -0.19f, 0.01f), 0.09f, 0.008f, 5);
            }
    }

    void Tail(MeshBuilder body)
    {
        // Remembers where the tail begins, so that the weighting at the end leaves earlier
        // vertices alone.
        var first = body.VertexCount;
        Vector3[] points = isSpitz
            ? [new(0, 0.78f, -0.5f), new(0, 0.9f, -0.64f), new(0, 1.03f, -0.6f), new(0, 1.05f, -0.44f)]
            : [new(0, 0.78f, -0.48f), new(0, 0.75f, -0.6f), new(0, 0.73f, -0.72f), new(0, 0.76f, -0.85f)];
        var thickness = isSpitz ? 0.1f : 0.042f * Stoutness;
        Coat(body, 0.9f);
        body.Tube(points, [0.05f, thickness, thickness, thickness * 0.8f], 6);
        Detail(body, Cream);
        // Continues the last segment by 0.7 of its length. For a hound, y goes from 0.76 to 0.76 +
        // 0.7 * 0.03 = 0.781 and z from -0.85 to -0.941.
        body.Post(points[^1], points[^1] * 1.7f - points[^2] * 0.7f, thickness * 0.8f, 0.008f, 6);
        body.Weigh(static _ => BoneWeights.Rigid(Skeleton["Tail"]), first);
    }

    void Collar(MeshBuilder body)
    {
        (body.Bone, body.SubMesh, body.Color) = (Skeleton["Neck"], Baked is null ? 2 : 0, Baked?.Collar ?? Color.White);
        // Slightly more than the trunk's 0.135 * Girth at the same point, so the collar lies
        // outside the neck at any girth.
        var radius = 0.142f * Girth;
        body.Post(new Vector3(0, 0.82f, 0.42f), new Vector3(0, 0.858f, 0.468f), radius, radius * 0.95f, 10);
        Detail(body, Palette.Amber);
        body.Ball(
            new Vector3(0, 0.81f - radius * 0.85f, 0.46f + radius * 0.62f + (isSpitz ? 0.09f : 0)),
            new Vector3(0.07f, 0.07f, 0.04f)
        );
    }

    /// <summary>
    /// White leaves the coat material's colour unchanged, and shade darkens single parts. Call it
    /// again after any Detail.
    /// </summary>
    void Coat(MeshBuilder body, float shade = 1) =>
        (body.SubMesh, body.Color) = (0, (Baked?.Coat ?? Color.White) * shade);

    void Detail(MeshBuilder body, Color color) => (body.SubMesh, body.Color) = (Baked is null ? 1 : 0, color);
}
