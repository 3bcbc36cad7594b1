/*
 * Draws the face and all that is worn or grows on the head. Garments calls Face for each torso,
 * while the catalogue bakes haircuts, beards and headgear as parts of their own, so their shapes
 * must fit the same skull without sharing state. Haircuts start with Scalp and beards with
 * Moustache, which select the Head bone and the hair tint for the shapes that follow. Headgear
 * goes through Hat, which moves the origin to the hairline and selects an untinted colour.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Vault;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors.Wardrobe;

/// <summary>Faces, haircuts, beards and headgear.</summary>
static class Heads
{
    /// <summary>
    /// The axis of the head lies slightly ahead of the body's axis. Face and beard share it, so
    /// that they stay concentric.
    /// </summary>
    static readonly Vector3 Centre = new(0, 0, 0.022f);

    /// <summary>Turns an eight-sided lathe by half a segment, so that the face is one flat side.</summary>
    static readonly Vector3 FlatFront = new(0, 22.5f, 0);

    static readonly Color Iris = Color.FromHex("#2E2420");

    /// <summary>
    /// Neck, head, mouth, eyes and brows are bound to separate bones so that they can move on their
    /// own. Skin and brows use the tinted sub-meshes and take the character's colours; the rest is
    /// dyed.
    /// </summary>
    public static void Face(MeshBuilder body, bool isWoman)
    {
        body.Bone = HumanBody.Skeleton["Neck"];
        body.Skin(0.88f);
        body.Post(
            new Vector3(0, 1.45f, 0),
            new Vector3(0, 1.6f, 0.012f),
            isWoman ? 0.052f : 0.064f,
            isWoman ? 0.046f : 0.058f,
            7
        );
        OnHead(body);
        body.Skin();
        // Narrows a woman's lower face only. The effect fades upwards: 0.86 at the chin, about 0.9
        // at height 1.618 and none from 1.68, so the same hats and haircuts fit both.
        var jaw = isWoman ? 0.86f : 1;
        // The jaw is nearly vertical: a face that turns down is in its own shadow.
        using (body.At(Centre, FlatFront))
            body.Lathe(
                [
                    new(0.05f * jaw, 1.556f),
                    new(0.086f * jaw, 1.566f),
                    new(0.106f * (0.3f + 0.7f * jaw), 1.618f),
                    new(0.114f, 1.68f),
                    new(0.112f, 1.76f),
                    new(0.08f, 1.812f),
                    new(0.02f, 1.83f),
                ],
                8
            );
        body.Box(new Vector3(0, 1.672f, 0.134f), new Vector3(0.03f, 0.05f, 0.036f) * jaw, new Vector2(0.6f, 0.35f));
        foreach (var side in HumanBody.Sides)
        {
            // The previous pass ended on a brow bone with the hair tint, so bone and skin are
            // selected again.
            OnHead(body);
            body.Skin(0.92f);
            body.Box(new Vector3(side * 0.11f, 1.678f, 0.012f), new Vector3(0.018f, 0.05f, 0.032f), 0.9f);
            body.Bone = HumanBody.Skeleton["Mouth"];
            body.Dye(Color.FromHex(isWoman ? "#9E504A" : "#8C5648"));
            // Each half of the mouth is 0.026 wide and centred 0.011 from the middle, so the
            // halves overlap there. Mirrored turns of 10 degrees bend them into one line.
            using (body.At(new Vector3(side * 0.011f, 1.621f, isWoman ? 0.113f : 0.12f), new Vector3(0, 0, side * 10)))
                body.Box(default, new Vector3(0.026f, isWoman ? 0.012f : 0.009f, 0.012f));
            body.Bone = HumanBody.Skeleton["Eyes"];
            body.Dye(Palette.Bone);
            body.Box(new Vector3(side * 0.042f, 1.698f, 0.124f), new Vector3(0.04f, 0.034f, 0.01f));
            body.Dye(Iris);
            // Each layer of the eye ends a little further ahead or it would be hidden: the white
            // at 0.129, the iris at 0.1315 and the glint at 0.133.
            body.Box(new Vector3(side * 0.04f, 1.7f, 0.1275f), new Vector3(0.021f, 0.03f, 0.008f));
            body.Dye(Palette.Bone);
            // The shift of 0.004 has the same sign for both eyes, so both glints lie on the same
            // side, as from one light.
            body.Box(new Vector3(side * 0.04f + 0.004f, 1.708f, 0.131f), new Vector3(0.007f, 0.007f, 0.004f));
            // The upper lid.
            body.Skin(0.72f);
            body.Box(new Vector3(side * 0.042f, 1.717f, 0.126f), new Vector3(0.044f, 0.005f, 0.013f));
            body.Bone = HumanBody.Skeleton[AnimalParts.Side(side) + "Brow"];
            // The hair tint lets the brows match the haircut.
            body.Hair(0.85f);
            using (body.At(new Vector3(side * 0.043f, 1.737f, 0.123f), new Vector3(0, 0, side * -5)))
                body.Box(default, new Vector3(0.044f, isWoman ? 0.007f : 0.011f, 0.016f), 0.85f);
        }
    }

    /// <summary>Swept to one side.</summary>
    public static void ShortHair(MeshBuilder body)
    {
        Scalp(body);
        Strand(
            body,
            new Vector3(-0.06f, 1.81f, 0.06f),
            new Vector3(-0.02f, 1.795f, 0.1f),
            new Vector3(0.06f, 1.748f, 0.128f)
        );
        Strand(
            body,
            new Vector3(-0.01f, 1.82f, 0.05f),
            new Vector3(0.05f, 1.8f, 0.08f),
            new Vector3(0.108f, 1.742f, 0.088f)
        );
        // The strand on the other side is darker, which sets it apart. Tufts returns to the full
        // shade.
        body.Hair(0.88f);
        Strand(
            body,
            new Vector3(-0.05f, 1.8f, 0.07f),
            new Vector3(-0.085f, 1.78f, 0.08f),
            new Vector3(-0.115f, 1.72f, 0.066f)
        );
        Tufts(body);
    }

    public static void LongHair(MeshBuilder body)
    {
        Scalp(body);
        Parting(body);
        // Eleven strands, from 70 to 290 degrees, leave the 140 degrees around the face free.
        for (var yaw = 70; yaw <= 290; yaw += 22)
        {
            // A step of 22 makes the remainder alternate between 26 and 4, so dark and light
            // strands take turns: 70 is dark, 92 light.
            body.Hair(yaw % 44 < 22 ? 1 : 0.88f);
            var outward = Angles.Direction(yaw);
            body.Tube(
                [
                    Centre + outward * 0.085f + Up(1.77f),
                    Centre + outward * 0.105f + Up(1.66f),
                    outward * 0.135f + Up(1.5f),
                ],
                [0.036f, 0.04f, 0.012f],
                4
            );
        }
    }

    public static void Bun(MeshBuilder body)
    {
        Scalp(body);
        Parting(body);
        body.Ball(new Vector3(0, 1.69f, -0.155f), new Vector3(0.12f));
        body.Dye(Palette.Rust);
        // The ribbon rings the place where the bun meets the head.
        body.Post(new Vector3(0, 1.69f, -0.1f), new Vector3(0, 1.69f, -0.122f), 0.058f, 0.056f, 7);
    }

    public static void OneBraid(MeshBuilder body)
    {
        Scalp(body);
        Parting(body);
        // Parting leaves the Head bone selected, so the whole braid moves rigidly with the head.
        Braid(body, new Vector3(0, 1.66f, -0.115f), new Vector3(0, 1.36f, -0.2f));
    }

    public static void TwoBraids(MeshBuilder body)
    {
        Scalp(body);
        Parting(body);
        // These braids start beside the ears and come forward to a depth of 0.17, to lie in front
        // of the shoulders.
        foreach (var side in HumanBody.Sides)
            Braid(body, new Vector3(side * 0.112f, 1.66f, -0.01f), new Vector3(side * 0.12f, 1.39f, 0.17f));
    }

    public static void FullBeard(MeshBuilder body)
    {
        Moustache(body);
        // The same axis, turn and eight sides as the face, so the facets run parallel. At about
        // 0.114 the beard lies outside the jaw, which is 0.106 wide there at most.
        using (body.At(Centre, FlatFront))
            body.Lathe([new(0.03f, 1.525f), new(0.086f, 1.545f), new(0.114f, 1.607f), new(0.113f, 1.642f)], 8);
    }

    public static void Goatee(MeshBuilder body)
    {
        Moustache(body);
        body.Post(new Vector3(0, 1.6f, 0.095f), new Vector3(0, 1.52f, 0.115f), 0.04f, 0.012f, 5);
    }

    public static void BraidedBeard(MeshBuilder body)
    {
        FullBeard(body);
        // Starts inside the full beard, so the first link has no visible edge.
        Braid(body, new Vector3(0, 1.56f, 0.1f), new Vector3(0, 1.41f, 0.185f));
    }

    public static void ClothCap(MeshBuilder body) =>
        Hat(
            body,
            Palette.Rust,
            () =>
            {
                // Starts at a radius of 0.132, outside the scalp's 0.124, so the hair stays
                // beneath the cap.
                body.Lathe([new(0.132f, 0), new(0.135f, 0.04f), new(0.108f, 0.095f), new(0.042f, 0.128f)], 9);
                body.Color = Palette.Rust * 0.78f;
                body.Lathe([new(0.135f, -0.018f), new(0.146f, 0), new(0.143f, 0.03f), new(0.13f, 0.034f)], 9);
                body.Color = Palette.Bone;
                body.Ball(Up(0.145f), new Vector3(0.055f), detail: 0);
            }
        );

    public static void FurCap(MeshBuilder body) =>
        Hat(
            body,
            ItemColors.Leather,
            () =>
            {
                body.Lathe([new(0.135f, 0), new(0.135f, 0.06f), new(0.1f, 0.115f), new(0.03f, 0.135f)], 8);
                // Flaps for the neck and both ears hang 0.145 below the hairline, over the space
                // that hair would fill; the catalogue turns the haircut off for this cap.
                body.Box(new Vector3(0, -0.07f, -0.105f), new Vector3(0.2f, 0.15f, 0.045f));
                foreach (var side in HumanBody.Sides)
                    body.Box(new Vector3(side * 0.128f, -0.07f, -0.015f), new Vector3(0.032f, 0.15f, 0.12f), 1.15f);
                body.Color = ItemColors.Fur;
                body.Lathe([new(0.13f, -0.018f), new(0.165f, -0.004f), new(0.165f, 0.036f), new(0.13f, 0.05f)], 9);
                foreach (var side in HumanBody.Sides)
                    body.Box(new Vector3(side * 0.128f, -0.155f, -0.015f), new Vector3(0.045f, 0.035f, 0.125f));
            }
        );

    /// <summary>A wide felt hat with a feather.</summary>
    public static void BrimmedHat(MeshBuilder body) =>
        Hat(
            body,
            Palette.Slate * 1.3f,
            () =>
            {
                // One profile draws the whole hat: out along the underside of the brim, back over
                // its top, then up the crown.
                body.Lathe(
                    [
                        new(0.12f, 0),
                        new(0.27f, -0.012f),
                        new(0.265f, 0.004f),
                        new(0.135f, 0.025f),
                        new(0.11f, 0.15f),
                        new(0.02f, 0.165f),
                    ],
                    9
                );
                body.Color = Palette.Rust;
                // An open band just outside the crown: at height 0.06 its radius is 0.13, the
                // crown's about 0.128.
                body.Lathe([new(0.139f, 0.02f), new(0.13f, 0.06f)], 9, capped: false);
                body.Color = Palette.Amber;
                body.Tube(
                    [new(0.13f, 0.04f, 0), new(0.16f, 0.17f, -0.07f), new(0.14f, 0.25f, -0.18f)],
                    [0.008f, 0.03f, 0.004f],
                    4
                );
            }
        );

    /// <summary>A smith's leather cap with goggles pushed up on it.</summary>
    public static void SporeMask(MeshBuilder body) =>
        Hat(
            body,
            ItemColors.Leather,
            () =>
            {
                // Lowers the origin from the hairline to about eye level. The mask is drawn by the
                // same method as the vault item, so a change there also changes the worn one.
                using var _ = body.At(new Vector3(0, -0.075f, 0));
                VaultItems.SporeMask(body);
            }
        );

    public static void GoggleCap(MeshBuilder body) =>
        Hat(
            body,
            ItemColors.DarkLeather,
            () =>
            {
                body.Lathe([new(0.136f, -0.015f), new(0.134f, 0.045f), new(0.095f, 0.095f), new(0.02f, 0.112f)], 8);
                foreach (var side in HumanBody.Sides)
                {
                    body.Color = Palette.Stone;
                    body.Post(
                        new Vector3(side * 0.048f, 0.03f, 0.1f),
                        new Vector3(side * 0.052f, 0.04f, 0.155f),
                        0.042f,
                        0.04f,
                        7
                    );
                    body.Color = Palette.Amber;
                    // The amber lens ends at 0.159, which is 0.004 ahead of its stone rim, so it
                    // shows.
                    body.Post(
                        new Vector3(side * 0.05f, 0.035f, 0.13f),
                        new Vector3(side * 0.052f, 0.041f, 0.159f),
                        0.028f,
                        0.028f,
                        7
                    );
                }
            }
        );

    public static void Headscarf(MeshBuilder body) =>
        Hat(
            body,
            Palette.DuskLow,
            () =>
            {
                body.Lathe([new(0.138f, -0.015f), new(0.136f, 0.045f), new(0.1f, 0.095f), new(0.02f, 0.115f)], 8);
                // Wraps the back of the head, wider than the ball of hair that Scalp puts there.
                // The post below it tapers to a point as the loose tail of the cloth.
                body.Ball(new Vector3(0, -0.05f, -0.045f), new Vector3(0.275f, 0.26f, 0.23f));
                body.Post(new Vector3(0, -0.08f, -0.12f), new Vector3(0, -0.3f, -0.2f), 0.075f, 0.005f, 4);
            }
        );

    static Vector3 Up(float height) => new(0, height, 0);

    static void OnHead(MeshBuilder body) => body.Bone = HumanBody.Skeleton["Head"];

    static void Scalp(MeshBuilder body)
    {
        OnHead(body);
        body.Hair();
        // The outer frame tilts the cap of hair back from the forehead, and the inner one turns it
        // about that tilted axis. Swapping them would tilt it sideways as well.
        using (body.At(new Vector3(0, 1.752f, 0.016f), new Vector3(-23, 0, 0)))
        using (body.At(default, FlatFront))
            body.Lathe([new(0.124f, -0.02f), new(0.124f, 0.025f), new(0.092f, 0.075f), new(0.025f, 0.095f)], 8);
        // Fills the back of the head below the cap of hair.
        body.Ball(new Vector3(0, 1.69f, -0.022f), new Vector3(0.236f, 0.21f, 0.21f));
    }

    /// <summary>Hair that falls from the middle of the forehead to the temples.</summary>
    static void Parting(MeshBuilder body)
    {
        // Needs the Head bone from Scalp. The two sides differ in shade, so the line between them
        // can be seen.
        foreach (var side in HumanBody.Sides)
        {
            body.Hair(side < 0 ? 1 : 0.92f);
            Strand(
                body,
                new Vector3(side * 0.006f, 1.82f, 0.07f),
                new Vector3(side * 0.058f, 1.79f, 0.094f),
                new Vector3(side * 0.116f, 1.705f, 0.066f)
            );
        }
        Tufts(body);
    }

    /// <summary>Stray ends behind the ears and at the crown, which break the outline. Caps cover the crown.</summary>
    static void Tufts(MeshBuilder body)
    {
        body.Hair();
        foreach (var side in HumanBody.Sides)
            Tuft(
                new(side * 0.1f, 1.67f, -0.06f),
                new(side * 0.125f, 1.64f, -0.075f),
                new(side * 0.142f, 1.605f, -0.07f)
            );
        Tuft(new(0.01f, 1.83f, -0.03f), new(0.04f, 1.856f, -0.01f), new(0.078f, 1.858f, 0.02f));
        Tuft(new(-0.02f, 1.83f, -0.04f), new(-0.05f, 1.85f, -0.06f), new(-0.085f, 1.842f, -0.09f));

        void Tuft(Vector3 root, Vector3 middle, Vector3 end) =>
            body.Tube([root, middle, end], [0.014f, 0.02f, 0.003f], 4);
    }

    /// <summary>Only its end may show under a cap.</summary>
    static void Strand(MeshBuilder body, Vector3 root, Vector3 middle, Vector3 end) =>
        body.Tube([root, middle, end], [0.02f, 0.036f, 0.01f], 5);

    /// <summary>
    /// FullBeard and Goatee rely on the bone and the hair tint that are selected here.
    /// </summary>
    static void Moustache(MeshBuilder body)
    {
        OnHead(body);
        body.Hair(0.92f);
        foreach (var side in HumanBody.Sides)
            using (body.At(new Vector3(side * 0.024f, 1.634f, 0.13f), new Vector3(0, 0, side * -16)))
                body.Box(default, new Vector3(0.056f, 0.02f, 0.024f), 0.8f);
    }

    static void Braid(MeshBuilder body, Vector3 from, Vector3 to)
    {
        // One link per 0.05 of length, rounded down: a braid 0.31 long has 6 links and thus 7
        // balls. The ends must be at least 0.05 apart, because t is divided by this number.
        var links = (int)(Vector3.Distance(from, to) / 0.05f);
        for (var i = 0; i <= links; i++)
        {
            body.Hair(i % 2 == 0 ? 1 : 0.86f);
            var t = (float)i / links;
            // The balls shrink by 30 percent towards the end, from 0.07 to 0.049 in width.
            body.Ball(Vector3.Lerp(from, to, t), new Vector3(0.07f, 0.085f, 0.07f) * (1 - 0.3f * t), detail: 0);
        }
        // The tie leaves the untinted sub-mesh selected, so hair drawn after a braid must call
        // Hair again, as each braid does for its own links.
        body.Dye(Palette.Rust);
        body.Ball(to - Up(0.035f), new Vector3(0.04f), detail: 0);
    }

    /// <summary>Draws with the origin at the hairline.</summary>
    static void Hat(MeshBuilder body, Color color, Action draw)
    {
        OnHead(body);
        // Comes before the action, which can then change only Color and stay untinted.
        body.Dye(color);
        using (body.At(new Vector3(0, 1.76f, 0.014f), new Vector3(-9, 0, 0)))
            draw();
    }
}
