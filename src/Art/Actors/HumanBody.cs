/*
 * Supplies the human skeleton and a set of functions that each add one piece of body or clothing
 * to a MeshBuilder. Build runs the chosen pieces on one builder, shades the result and attaches
 * the bind poses. Rigid pieces set the builder's current bone, while soft ones remember the vertex
 * count, add their surface and then weigh just the new vertices between bones. The arm and hand
 * functions use whatever color the builder holds, so the caller has to set it first.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Actors;

/// <summary>
/// Skeleton and mesh parts shared by all humans: 1.8 m tall, with oversized hands, boots and head so that the figure
/// reads from the distant camera.
/// </summary>
static class HumanBody
{
    /// <summary>
    /// Positions are in model space, not relative to the parent: the head at 1.58 hangs on a neck
    /// at 1.5. Only left limbs are listed; the right ones, such as "RightThigh", are looked up by
    /// name below and mirror them.
    /// </summary>
    public static readonly Skeleton Skeleton = new(
        new Bone("Hips", null, new Vector3(0, 0.96f, 0)),
        new Bone("Spine", "Hips", new Vector3(0, 1.1f, 0)),
        new Bone("Chest", "Spine", new Vector3(0, 1.28f, 0)),
        new Bone("Neck", "Chest", new Vector3(0, 1.5f, 0.005f)),
        new Bone("Head", "Neck", new Vector3(0, 1.58f, 0.015f)),
        new Bone("LeftArm", "Chest", new Vector3(-0.205f, 1.43f, 0)),
        new Bone("LeftForearm", "LeftArm", new Vector3(-0.24f, 1.16f, 0)),
        new Bone("LeftHand", "LeftForearm", new Vector3(-0.26f, 0.91f, 0.01f)),
        new Bone("LeftThigh", "Hips", new Vector3(-0.1f, 0.92f, 0)),
        new Bone("LeftShin", "LeftThigh", new Vector3(-0.105f, 0.5f, 0.005f)),
        new Bone("LeftFoot", "LeftShin", new Vector3(-0.11f, 0.1f, -0.015f)),
        new Bone("LeftFingers", "LeftHand", new Vector3(-0.264f, 0.852f, 0.01f)),
        new Bone("Eyes", "Head", new Vector3(0, 1.697f, 0.12f)),
        new Bone("Mouth", "Head", new Vector3(0, 1.621f, 0.12f)),
        new Bone("LeftBrow", "Head", new Vector3(-0.043f, 1.728f, 0.12f))
    );

    /// <summary>
    /// The sides of sleeves, legs and what is worn over them. A tube's corners turn by 90 degrees with its direction, so only
    /// a multiple of 4 keeps the inner corners behind the outer faces.
    /// </summary>
    public const int LimbSides = 8;

    /// <summary>The x sign of the left and the right side.</summary>
    public static readonly float[] Sides = [-1, 1];

    /// <summary>
    /// Jacket and Bust both depend on this: one side spans 36 degrees, which is the step between
    /// the columns in Bust.
    /// </summary>
    const int TorsoSides = 10;

    /// <summary>Relative to its width.</summary>
    const float TorsoDepth = 0.72f;

    public static readonly Color Skin = Color.FromHex("#C4906C");
    public static readonly Color Leather = Color.FromHex("#5B3B2A");

    /// <summary>
    /// Pieces run in the order given, and the color one leaves behind is what the next one starts
    /// with.
    /// </summary>
    public static Mesh Build(string name, params ReadOnlySpan<Action<MeshBuilder>> pieces)
    {
        var builder = new MeshBuilder();
        foreach (var piece in pieces)
            piece(builder);
        // Runs after the last piece so that it reaches all of them. The factor is 1 for faces
        // pointing up, 0.86 for upright ones and 0.72 for those pointing down.
        builder.Paint(Shade);
        var mesh = builder.Build(name);
        mesh.BindPoses = Skeleton.BindPoses;
        return mesh;
    }

    /// <summary>Darkens downward-facing surfaces (baked sky occlusion).</summary>
    static Color Shade(Vector3 at, Vector3 normal, Color color) => color * (0.86f + 0.14f * normal.Y);

    /// <summary>A jacket down to the thighs, with a belt.</summary>
    public static void Jacket(MeshBuilder body, Color cloth, Color belt, bool isWoman = false)
    {
        // Marks where this garment begins, so that Weigh at the end covers jacket, bust and belt
        // but leaves earlier pieces alone.
        var first = body.VertexCount;
        var (waist, chest) = isWoman ? (0.162f, 0.196f) : (0.186f, 0.216f);
        body.Color = cloth;
        ReadOnlySpan<Vector2> profile =
        [
            new(0.25f, 0.77f),
            new(0.222f, 0.88f),
            new(waist, 1.0f),
            new(waist + 0.006f, 1.12f),
            new(chest, 1.28f),
            new(chest - 0.02f, 1.4f),
            new(0.11f, 1.49f),
        ];
        // The lathe makes a round body, and the scale flattens it front to back: a waist of 0.186
        // becomes about 0.134 deep.
        using (body.Within(Matrix4x4.CreateScale(1, 1, TorsoDepth)))
            body.Lathe(profile, TorsoSides);
        // Passes the rings at heights 1.12, 1.28 and 1.4. It has to come before the belt color is
        // set, because the bust takes the cloth's color.
        if (isWoman)
            Bust(body, profile[3..6]);
        body.Color = belt;
        // Slightly deeper than the jacket's 0.72, and up to 0.02 wider than the waist, so the belt
        // stands out from the cloth. Its 10 sides match TorsoSides, which lines up the corners.
        using (body.Within(Matrix4x4.CreateScale(1, 1, 0.74f)))
            body.Lathe(
                [
                    new(waist + 0.004f, 0.975f),
                    new(waist + 0.02f, 0.98f),
                    new(waist + 0.013f, 1.03f),
                    new(waist, 1.035f),
                ],
                10
            );
        body.Weigh(TorsoWeights, first);
    }

    /// <summary>Pulls the front of the chest forward; all other corners are the jacket's own.</summary>
    static void Bust(MeshBuilder body, ReadOnlySpan<Vector2> rings)
    {
        var corners = new Vector3[rings.Length, 5];
        for (var ring = 0; ring < rings.Length; ring++)
        for (var column = 0; column < 5; column++)
        {
            // The five columns lie at -72, -36, 0, 36 and 72 degrees, with 0 straight ahead.
            var (sin, cos) = MathF.SinCos((column - 2) * MathF.Tau / TorsoSides);
            // Moves only the three inner corners of the middle ring, 0.032 forward and 0.0128
            // down. The rim keeps the jacket's corners, so the patch closes without a gap.
            var forward = ring == 1 && column is > 0 and < 4 ? 0.032f : 0;
            corners[ring, column] = new Vector3(
                rings[ring].X * sin,
                rings[ring].Y - forward * 0.4f,
                rings[ring].X * cos * TorsoDepth + forward
            );
        }
        for (var ring = 0; ring < rings.Length - 1; ring++)
        for (var column = 0; column < 4; column++)
            body.Quad(
                corners[ring, column],
                corners[ring, column + 1],
                corners[ring + 1, column + 1],
                corners[ring + 1, column]
            );
    }

    /// <param name="side">-1 left, 1 right.</param>
    /// <param name="girth">Scales the radius.</param>
    public static void UpperArm(MeshBuilder body, float side, float girth = 1) =>
        ArmSection(
            body,
            side,
            girth,
            (0.14f, 1.445f, 0.06f),
            (0.198f, 1.432f, 0.078f),
            (0.222f, 1.36f, 0.076f),
            (0.238f, 1.2f, 0.066f),
            (0.243f, 1.12f, 0.064f)
        );

    /// <summary>
    /// Starts with the same ring that ends UpperArm, so sleeve and forearm meet at the elbow;
    /// change both together.
    /// </summary>
    public static void Forearm(MeshBuilder body, float side, float girth = 1) =>
        ArmSection(body, side, girth, (0.243f, 1.12f, 0.064f), (0.259f, 0.92f, 0.05f));

    public static void Cuff(MeshBuilder body, float side, float height, float girth = 1)
    {
        // Follows the slant of the forearm between its two rings: a height of 1.02 is halfway and
        // gives 0.251. Heights outside 0.92 to 1.12 continue the same line.
        var x = float.Lerp(0.259f, 0.243f, (height - 0.92f) / 0.2f);
        ArmSection(body, side, girth, (x, height + 0.028f, 0.075f), (x, height - 0.028f, 0.072f));
    }

    /// <summary>A loosely closed fist: thumb and two groups of fingers around the place of a held item.</summary>
    public static void Hand(MeshBuilder body, float side, float size = 1)
    {
        var bone = AnimalParts.Side(side) + "Hand";
        // Kept because the second pair of fingers is darkened, and put back at the end for the
        // pieces that follow.
        var color = body.Color;
        body.Bone = Skeleton[bone];
        // Scales first and moves to the bone second, so the hand grows around the wrist. The other
        // order would scale the wrist's position too.
        using (body.Within(Matrix4x4.CreateScale(size) * Matrix4x4.CreateTranslation(Skeleton.PositionOf(bone))))
        {
            body.Box(
                new Vector3(side * 0.004f, -0.026f, 0),
                new Vector3(0.066f, 0.092f, 0.1f),
                new Vector2(0.86f, 0.8f)
            );
            body.Tube(
                [
                    new Vector3(side * 0.006f, -0.012f, 0.044f),
                    new Vector3(side * -0.014f, -0.052f, 0.066f),
                    new Vector3(side * -0.034f, -0.086f, 0.05f),
                ],
                [0.02f, 0.02f, 0.013f],
                5
            );
            // The fingers get their own bone and can move separately from palm and thumb, which
            // stay with the hand.
            body.Bone = Skeleton[AnimalParts.Side(side) + "Fingers"];
            Fingers(body, side, new Vector3(0, -0.064f, 0.026f), 0.05f, 1);
            body.Color = color * 0.93f;
            Fingers(body, side, new Vector3(side * -0.002f, -0.062f, -0.025f), 0.046f, 0.9f);
        }
        body.Color = color;
    }

    /// <summary>Two fingers side by side, curled towards the palm.</summary>
    static void Fingers(MeshBuilder body, float side, Vector3 knuckles, float width, float size)
    {
        // Dividing the width by the size cancels the scale: 0.046 / 0.9 comes out as 0.046 again,
        // so a smaller size shrinks only the outline.
        using (body.At(knuckles, scale: size))
            body.Extrude(
                [
                    new(side * 0.038f, 0.01f),
                    new(side * 0.04f, -0.034f),
                    new(side * 0.018f, -0.064f),
                    new(side * -0.02f, -0.06f),
                    new(side * -0.042f, -0.034f),
                    new(side * -0.036f, 0.004f),
                ],
                width / size
            );
    }

    /// <summary>
    /// Rings are given for the right side from the shoulder down, and the side's sign mirrors x.
    /// Girth changes the radius but not the path of the arm.
    /// </summary>
    static void ArmSection(MeshBuilder body, float side, float girth, params (float X, float Y, float Radius)[] rings)
    {
        var (arm, forearm) = (Skeleton[AnimalParts.Side(side) + "Arm"], Skeleton[AnimalParts.Side(side) + "Forearm"]);
        var first = body.VertexCount;
        body.Tube(
            Array.ConvertAll(rings, ring => new Vector3(side * ring.X, ring.Y, 0)),
            Array.ConvertAll(rings, ring => ring.Radius * girth),
            LimbSides
        );
        // Above 1.2 the sleeve follows the upper arm, below 1.12 the forearm, and at the joint's
        // height of 1.16 both equally. As both arm pieces use this rule, they bend alike where
        // they meet.
        body.Weigh(at => BoneWeights.Blend(arm, forearm, SmoothStep(1.2f, 1.12f, at.Y)), first);
    }

    public static void Legs(MeshBuilder body, Color trousers)
    {
        foreach (var (side, name) in (ReadOnlySpan<(float, string)>)[(-1, "Left"), (1, "Right")])
        {
            var (thigh, shin) = (Skeleton[name + "Thigh"], Skeleton[name + "Shin"]);
            var first = body.VertexCount;
            body.Color = trousers;
            body.Tube(
                [
                    new Vector3(side * 0.09f, 0.95f, 0),
                    new Vector3(side * 0.1f, 0.8f, 0),
                    new Vector3(side * 0.104f, 0.56f, 0.005f),
                    new Vector3(side * 0.105f, 0.45f, 0.005f),
                    new Vector3(side * 0.11f, 0.26f, -0.01f),
                ],
                [0.08f, 0.092f, 0.08f, 0.075f, 0.066f],
                LimbSides
            );
            // Blends around the knee at 0.5: only thigh from 0.56 up, only shin from 0.45 down.
            // The rings at exactly these heights confine the bend to the stretch between them.
            body.Weigh(at => BoneWeights.Blend(thigh, shin, SmoothStep(0.56f, 0.45f, at.Y)), first);
        }
    }

    /// <summary>
    /// Boots are rigid, with shaft and fur on the shin and the rest on the foot, so they bend at
    /// the ankle only. The shaft reaches from 0.09 to 0.31 and hides the end of the trousers at
    /// 0.26.
    /// </summary>
    public static void Boots(MeshBuilder body, Color leather, Color fur)
    {
        foreach (var (side, name) in (ReadOnlySpan<(float, string)>)[(-1, "Left"), (1, "Right")])
        {
            var x = side * 0.11f;
            body.Bone = Skeleton[name + "Shin"];
            body.Color = leather;
            body.Post(new Vector3(x, 0.09f, -0.015f), new Vector3(x, 0.31f, -0.01f), 0.068f, 0.083f, LimbSides);
            body.Color = fur;
            body.Post(new Vector3(x, 0.3f, -0.01f), new Vector3(x, 0.345f, -0.01f), 0.095f, 0.09f, LimbSides);

            body.Bone = Skeleton[name + "Foot"];
            body.Color = leather;
            body.Box(new Vector3(x, 0.075f, 0.035f), new Vector3(0.115f, 0.1f, 0.26f), new Vector2(0.85f, 0.62f));
            body.Color = Palette.Slate;
            body.Box(new Vector3(x, 0.0125f, 0.04f), new Vector3(0.125f, 0.03f, 0.285f), 0.97f);
        }
    }

    /// <summary>Skin weights for torso clothing. The hem partly follows the thighs to avoid clipping.</summary>
    public static BoneWeights TorsoWeights(Vector3 at)
    {
        // Upper part: the spine alone at 1.12, the chest alone from 1.3. The next range also ends
        // with the spine alone at 1.12, so the cloth does not tear there.
        if (at.Y > 1.12f)
            return BoneWeights.Blend(Skeleton["Spine"], Skeleton["Chest"], SmoothStep(1.12f, 1.3f, at.Y));
        // Only the hips up to 1.0, then a gradual change to the spine.
        if (at.Y > 0.9f)
            return BoneWeights.Blend(Skeleton["Hips"], Skeleton["Spine"], SmoothStep(1f, 1.12f, at.Y));
        // The share of the thighs grows downward to 0.9 at 0.77, where the jacket ends; the hips
        // keep the rest.
        var legs = 0.9f * SmoothStep(0.92f, 0.77f, at.Y);
        // Divides that share between the legs across the middle 0.14 of the width. At the center
        // of the hem this gives hips 0.1 and each thigh 0.45.
        var right = SmoothStep(-0.07f, 0.07f, at.X);
        // The weights add up to 1 by construction. The fourth has weight 0, so its bone index does
        // not matter.
        return new BoneWeights(
            new Vector4(1 - legs, legs * (1 - right), legs * right, 0),
            new Vector4(Skeleton["Hips"], Skeleton["LeftThigh"], Skeleton["RightThigh"], 0)
        );
    }

    /// <summary>
    /// Returns 0 at from, 1 at to and an eased value between, clamped outside. From may be the
    /// larger one, which callers use for weights that grow downward: from 1.2 to 1.12, 1.16 gives
    /// 0.5. The two must differ, since their difference is the divisor.
    /// </summary>
    static float SmoothStep(float from, float to, float at)
    {
        var t = Math.Clamp((at - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }
}
