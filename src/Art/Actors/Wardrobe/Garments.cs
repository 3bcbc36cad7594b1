/*
 * Draws clothes into a MeshBuilder, in model space with +Z ahead and the character in its bind
 * pose. Each torso garment first calls Top for the face, jacket, arms and hands, then adds details
 * through OnTorso so that they bend with the trunk, and some finish with a collar or scarf. Other
 * garments set a bone or call HumanBody, then add their shapes. The builder carries bone, sub-mesh
 * and colour from shape to shape: Dye selects the untinted sub-mesh, while setting Color keeps the
 * current one. Order therefore matters in every method.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Actors.Wardrobe;

/// <summary>Clothes for the torso, legs, feet, hands and back. Each torso includes the face and bare hands.</summary>
static class Garments
{
    /// <summary>
    /// Sixteen hundredths of the way from spruce to stone.
    /// </summary>
    static readonly Color Spruce = Color.Lerp(Palette.Spruce, Palette.Stone, 0.16f);
    static readonly Color Nettle = Color.Lerp(ItemColors.Green, ItemColors.Linen, 0.72f);
    static readonly Color Mail = Color.FromHex("#5B6470");
    static readonly Color Wool = Color.FromHex("#55524F");

    /// <summary>The survivor's base layer: a patched tunic with rolled sleeves.</summary>
    public static void Tunic(MeshBuilder body, bool isWoman)
    {
        Top(body, isWoman, Spruce, Spruce * 0.8f, belt: ItemColors.Cord, bareForearms: true);
        OnTorso(
            body,
            () =>
            {
                body.Dye(ItemColors.Linen * 0.8f);
                // The patch lies closer to the body on a woman, whose chest is shaped differently
                // here. The cord end below it hangs from height 1 to 0.84 and leans forward, clear
                // of the cloth.
                body.Box(new Vector3(-0.075f, 1.13f, isWoman ? 0.118f : 0.128f), new Vector3(0.07f, 0.07f, 0.012f));
                body.Dye(ItemColors.Cord);
                body.Post(new Vector3(0.05f, 1, 0.14f), new Vector3(0.075f, 0.84f, 0.175f), 0.012f, 0.014f, 4);
            }
        );
        Scarf(body, isWoman);
    }

    public static void NettleShirt(MeshBuilder body, bool isWoman)
    {
        Top(body, isWoman, Nettle, Palette.Rust, belt: Palette.Rust);
        Scarf(body, isWoman);
    }

    public static void FurCoat(MeshBuilder body, bool isWoman)
    {
        Top(body, isWoman, ItemColors.Leather, ItemColors.Fur, HumanBody.Leather);
        OnTorso(
            body,
            () =>
            {
                body.Dye(ItemColors.Fur);
                // A lathe is round, so depth is scaled to 0.74 to follow the flatter trunk: the
                // hem's widest radius of 0.272 becomes about 0.2 from front to back.
                using (body.Within(Matrix4x4.CreateScale(1, 1, 0.74f)))
                    body.Lathe([new(0.245f, 0.745f), new(0.272f, 0.765f), new(0.255f, 0.82f), new(0.23f, 0.83f)], 10);
                // The fur edge down the front. Its middle point bulges further on a woman, to
                // follow the chest.
                body.Tube(
                    [new(0, 1.45f, 0.12f), new(0, 1.29f, isWoman ? 0.17f : 0.152f), new(0, 1.05f, 0.132f)],
                    [0.026f, 0.026f, 0.024f],
                    4
                );
            }
        );
        Collar(body, ItemColors.Fur, 0.06f);
    }

    /// <summary>Rows of iron rings over fur, with shoulder plates.</summary>
    public static void MailCoat(MeshBuilder body, bool isWoman)
    {
        Top(body, isWoman, Mail, ItemColors.Fur, HumanBody.Leather);
        OnTorso(
            body,
            () =>
            {
                body.Dye(Mail * 0.7f);
                using (body.Within(Matrix4x4.CreateScale(1, 1, 0.74f)))
                    foreach (var y in (ReadOnlySpan<float>)[0.8f, 0.88f, 1.1f, 1.18f, 1.26f, 1.34f])
                        body.Lathe([new(0.2f, y), new(0.226f, y + 0.014f), new(0.2f, y + 0.03f)], 10, capped: false);
                body.Dye(ItemColors.Fur);
                using (body.Within(Matrix4x4.CreateScale(1, 1, 0.74f)))
                    body.Lathe([new(0.245f, 0.72f), new(0.272f, 0.74f), new(0.245f, 0.79f)], 10);
                body.Dye(Palette.Rust * 1.2f);
                body.Box(new Vector3(0, 1.2f, 0.158f), new Vector3(0.13f, 0.15f, 0.02f));
            }
        );
        foreach (var side in HumanBody.Sides)
        {
            // Drawn outside OnTorso, so the plates follow the Chest bone alone and stay rigid.
            body.Bone = HumanBody.Skeleton["Chest"];
            body.Dye(Palette.Stone * 0.9f);
            body.Ball(new Vector3(side * 0.215f, 1.43f, 0), new Vector3(0.2f, 0.13f, 0.22f));
        }

        Collar(body, ItemColors.Fur, 0.064f);
    }

    /// <summary>A wool-lined green jacket with toggles and a belt pouch.</summary>
    public static void LinedJacket(MeshBuilder body, bool isWoman)
    {
        Top(body, isWoman, Color.Lerp(Palette.Spruce, Palette.Stone, 0.12f), Palette.Bone * 0.9f, HumanBody.Leather);
        OnTorso(
            body,
            () =>
            {
                // Each toggle has its own depth, because the chest is fullest at the middle one.
                // The bone peg sits 0.008 ahead of its leather loop so that it shows.
                foreach (
                    var (y, z) in (ReadOnlySpan<(float, float)>)[(1.36f, 0.147f), (1.25f, 0.152f), (1.14f, 0.142f)]
                )
                {
                    body.Dye(HumanBody.Leather);
                    body.Box(new Vector3(0, y, z), new Vector3(0.085f, 0.012f, 0.014f));
                    body.Color = Palette.Bone;
                    body.Box(new Vector3(0, y, z + 0.008f), new Vector3(0.018f, 0.038f, 0.016f));
                }
                body.Color = HumanBody.Leather * 1.25f;
                body.Box(new Vector3(0.17f, 0.96f, 0.075f), new Vector3(0.09f, 0.11f, 0.07f), 0.85f);
            }
        );
        Collar(body, Palette.Bone * 0.92f, 0.054f);
    }

    public static void SmithApron(MeshBuilder body, bool isWoman)
    {
        Top(body, isWoman, Palette.DuskHigh * 1.5f, ItemColors.Linen, HumanBody.Leather, bareForearms: true);
        OnTorso(
            body,
            () =>
            {
                body.Dye(ItemColors.Leather);
                // The bib spans heights 1.01 to 1.39, and its lower edge meets the top row of the
                // skirt.
                body.Box(new Vector3(0, 1.2f, 0.15f), new Vector3(0.27f, 0.38f, 0.04f), new Vector2(0.7f, 1));
                // Divided like the tunic beneath it, so that both bend alike.
                foreach (
                    var (y, height, width) in (ReadOnlySpan<(float, float, float)>)
                        [(0.945f, 0.13f, 0.28f), (0.825f, 0.11f, 0.31f), (0.72f, 0.1f, 0.33f)]
                )
                foreach (var side in HumanBody.Sides)
                    body.Box(new Vector3(side * width / 4, y, 0.178f), new Vector3(width / 2, height, 0.035f));
                body.Color = Palette.Stone;
                // The tool in the bib starts at a depth of 0.1705, just ahead of the bib's front
                // at 0.17.
                body.Box(new Vector3(0.06f, 1.2f, 0.178f), new Vector3(0.02f, 0.16f, 0.015f));
                body.Box(new Vector3(0.06f, 1.28f, 0.178f), new Vector3(0.07f, 0.035f, 0.025f));
            }
        );
    }

    /// <summary>A long dress and a shawl, with bunches of herbs on the belt.</summary>
    public static void HerbDress(MeshBuilder body, bool isWoman)
    {
        Top(body, isWoman, Palette.Moss, ItemColors.Linen, ItemColors.Cord);
        OnTorso(
            body,
            () =>
            {
                body.Dye(Palette.Moss * 0.85f);
                // The skirt is drawn inside OnTorso, so it follows the torso weights and not the
                // separate legs.
                using (body.Within(Matrix4x4.CreateScale(1, 1, 0.85f)))
                    body.Lathe([new(0.33f, 0.26f), new(0.28f, 0.55f), new(0.21f, 0.86f)], 10);
                body.Color = ItemColors.Linen;
                using (body.Within(Matrix4x4.CreateScale(1, 1, 0.6f)))
                    body.Lathe([new(0.31f, 1.3f), new(0.3f, 1.43f), new(0.25f, 1.52f), new(0.1f, 1.56f)], 10);
                foreach (var x in (ReadOnlySpan<float>)[-0.14f, -0.07f, 0.12f])
                {
                    // The single bunch on the positive side is amber, the two others green.
                    // Multiplying x by 1.2 spreads the lower ends: 0.12 becomes 0.144.
                    body.Color = x > 0 ? Palette.Amber : ItemColors.Green * 1.2f;
                    body.Post(new Vector3(x, 1, 0.13f), new Vector3(x * 1.2f, 0.82f, 0.19f), 0.008f, 0.04f, 5);
                }
            }
        );
    }

    public static void Breeches(MeshBuilder body) => HumanBody.Legs(body, Wool);

    public static void NettleTrousers(MeshBuilder body)
    {
        HumanBody.Legs(body, ItemColors.DyedNettle);
        // The patch must follow the thigh that it lies on; positive x is the right side.
        body.Bone = HumanBody.Skeleton["RightThigh"];
        body.Color = Palette.Rust;
        body.Box(new Vector3(0.105f, 0.62f, 0.083f), new Vector3(0.07f, 0.085f, 0.012f));
    }

    public static void FurTrousers(MeshBuilder body)
    {
        HumanBody.Legs(body, ItemColors.Leather * 0.8f);
        Bands(body, ItemColors.Fur, 0.092f, 0.4f);
    }

    public static void FootWraps(MeshBuilder body)
    {
        HumanBody.Boots(body, ItemColors.Linen * 0.72f, ItemColors.Linen * 0.62f);
        // Heights of the two thongs around each shin, wide enough at 0.084 to lie over the wraps.
        Bands(body, ItemColors.DarkLeather, 0.084f, 0.15f, 0.23f);
    }

    public static void BarkShoes(MeshBuilder body)
    {
        HumanBody.Boots(body, ItemColors.BirchBark, ItemColors.Green);
        Bands(body, ItemColors.BarkInside, 0.084f, 0.13f, 0.19f, 0.25f);
    }

    public static void FurBoots(MeshBuilder body) => HumanBody.Boots(body, HumanBody.Leather * 1.15f, ItemColors.Fur);

    public static void ClothMittens(MeshBuilder body) => Mittens(body, Nettle, Palette.Rust);

    /// <summary>
    /// Differs from the cloth pair only in its colours.
    /// </summary>
    public static void FurMittens(MeshBuilder body) => Mittens(body, HumanBody.Leather * 1.15f, ItemColors.Fur);

    public static void Satchel(MeshBuilder body)
    {
        body.Bone = HumanBody.Skeleton["Chest"];
        // Straps draws with the current bone, so the bone must be set first.
        Straps(body);
        body.Color = ItemColors.BirchBark;
        body.Box(new Vector3(0, 1.2f, -0.2f), new Vector3(0.26f, 0.22f, 0.12f), 1.1f);
        body.Color = ItemColors.BarkInside;
        // The flap is wider and deeper than the bag and overlaps its top, from 1.25 up to the
        // bag's edge at 1.31.
        body.Box(new Vector3(0, 1.295f, -0.205f), new Vector3(0.3f, 0.09f, 0.15f), 0.9f);
    }

    public static void Backpack(MeshBuilder body)
    {
        body.Bone = HumanBody.Skeleton["Chest"];
        Straps(body);
        body.Color = ItemColors.Leather;
        body.Box(new Vector3(0, 1.22f, -0.23f), new Vector3(0.33f, 0.38f, 0.19f), 0.9f);
        body.Color = ItemColors.Leather * 0.8f;
        // Reaches back to -0.36, which is 0.035 beyond the main bag, so the pocket stands out.
        body.Box(new Vector3(0, 1.14f, -0.335f), new Vector3(0.2f, 0.15f, 0.05f), 0.9f);
        body.Color = Palette.Spruce * 1.2f;
        body.Post(new Vector3(-0.21f, 1.46f, -0.24f), new Vector3(0.21f, 1.46f, -0.24f), 0.07f, 0.07f, 7);
    }

    /// <summary>A carrying frame piled with wares.</summary>
    public static void PedlarPack(MeshBuilder body)
    {
        // Also leaves the Chest bone selected, on which all the wares below depend.
        Backpack(body);
        body.Color = ItemColors.BarkInside;
        foreach (var side in HumanBody.Sides)
            body.Post(
                new Vector3(side * 0.17f, 0.95f, -0.19f),
                new Vector3(side * 0.17f, 1.95f, -0.26f),
                0.018f,
                0.018f,
                5
            );
        // The wares are stacked without gaps: the crate spans 1.53 to 1.77, from the top of the
        // backpack's roll (1.46 + 0.07) to the underside of the rust roll (1.84 - 0.07).
        body.Box(new Vector3(0, 1.65f, -0.33f), new Vector3(0.38f, 0.24f, 0.24f));
        body.Color = Palette.Rust;
        body.Post(new Vector3(-0.24f, 1.84f, -0.33f), new Vector3(0.24f, 1.84f, -0.33f), 0.07f, 0.07f, 7);
        body.Color = Palette.Stone;
        body.Post(new Vector3(0.24f, 1.28f, -0.27f), new Vector3(0.24f, 1.42f, -0.27f), 0.075f, 0.065f, 7);
    }

    /// <summary>
    /// The base of each torso garment. It ends with the skin sub-mesh selected, so a caller must
    /// use Dye before its next shape; setting only Color would leave that shape tinted by the skin
    /// colour.
    /// </summary>
    static void Top(MeshBuilder body, bool isWoman, Color cloth, Color cuff, Color belt, bool bareForearms = false)
    {
        Heads.Face(body, isWoman);
        body.Dye(cloth);
        HumanBody.Jacket(body, cloth, belt, isWoman);
        foreach (var side in HumanBody.Sides)
        {
            var girth = isWoman ? 0.86f : 1;
            body.Dye(cloth * 1.06f);
            HumanBody.UpperArm(body, side, girth);
            if (bareForearms)
                body.Skin();
            // A bare forearm is thinner than a sleeve: on a woman 0.86 * 0.8, about 0.69.
            HumanBody.Forearm(body, side, bareForearms ? girth * 0.8f : girth);
            body.Dye(cuff);
            // For bare forearms the cuff sits at 1.1 and not at the wrist, as the end of a rolled
            // sleeve.
            HumanBody.Cuff(body, side, bareForearms ? 1.1f : 0.948f, girth);
            body.Skin();
            HumanBody.Hand(body, side, 0.85f * girth);
        }
    }

    static void Mittens(MeshBuilder body, Color cloth, Color cuff)
    {
        foreach (var side in HumanBody.Sides)
        {
            body.Color = cloth;
            // The torso already includes bare hands of size 0.85 or less, so a mitten of 1.08
            // encloses them for both genders.
            HumanBody.Hand(body, side, 1.08f);
            body.Color = cuff;
            HumanBody.Cuff(body, side, 0.945f, 1.06f);
        }
    }

    static void OnTorso(MeshBuilder body, Action draw)
    {
        // Vertices added from here on are the ones that Weigh binds to the torso. The action
        // should therefore only add shapes, and the bone selected meanwhile does not decide how
        // they bend.
        var first = body.VertexCount;
        draw();
        body.Weigh(HumanBody.TorsoWeights, first);
    }

    static void Collar(MeshBuilder body, Color color, float thickness)
    {
        body.Bone = HumanBody.Skeleton["Chest"];
        body.Dye(color);
        var points = new Vector3[11];
        for (var i = 0; i < points.Length; i++)
        {
            // Eleven points run from the nape once around and 0.35 radians further, so the
            // uncapped ends overlap and hide the seam. The cosine raises the nape to 1.522 and
            // lowers the front to 1.478.
            var (sin, cos) = MathF.SinCos(i * (MathF.Tau + 0.35f) / (points.Length - 1));
            points[i] = new Vector3(
                sin * (0.07f + thickness),
                1.5f + cos * 0.022f,
                cos * -(0.05f + thickness) + 0.008f
            );
        }
        body.Tube(points, [.. points.Select(_ => thickness)], 5, capped: false);
    }

    /// <summary>A neckerchief and a folded hood. Their rust red marks the survivor from the camera's distance.</summary>
    static void Scarf(MeshBuilder body, bool isWoman)
    {
        // Collar also selects the Chest bone and the untinted sub-mesh for all that follows.
        Collar(body, Palette.Rust * 1.2f, 0.044f);
        var (ahead, tilt) = isWoman ? (0.152f, -17) : (0.14f, -8);
        using (body.At(new Vector3(0, 1.38f, ahead), new Vector3(tilt, 0, 0)))
            body.Box(default, new Vector3(0.024f, 0.19f, 0.02f), new Vector2(9, 1));
        body.Ball(new Vector3(0, 1.455f, -0.125f), new Vector3(0.32f, 0.17f, 0.19f));
        body.Color = Palette.Rust * 1.08f;
        body.Post(new Vector3(0, 1.43f, -0.15f), new Vector3(0, 1.19f, -0.175f), 0.09f, 0.004f, 4);
    }

    static void Bands(MeshBuilder body, Color color, float radius, params ReadOnlySpan<float> heights)
    {
        body.Color = color;
        foreach (var side in HumanBody.Sides)
        foreach (var y in heights)
        {
            // Each ring belongs to the shin of its own side, so the heights passed in must lie on
            // the shin.
            body.Bone = HumanBody.Skeleton[AnimalParts.Side(side) + "Shin"];
            body.Post(
                new Vector3(side * 0.11f, y - 0.012f, -0.011f),
                new Vector3(side * 0.11f, y + 0.012f, -0.011f),
                radius,
                radius,
                HumanBody.LimbSides
            );
        }
    }

    static void Straps(MeshBuilder body)
    {
        // The caller selects the bone. Each strap runs from the back over the shoulder, down the
        // chest and round beneath the arm.
        body.Color = ItemColors.DarkLeather;
        foreach (var side in HumanBody.Sides)
            body.Tube(
                [
                    new(side * 0.12f, 1.34f, -0.15f),
                    new(side * 0.14f, 1.485f, -0.04f),
                    new(side * 0.14f, 1.47f, 0.07f),
                    new(side * 0.13f, 1.3f, 0.135f),
                    new(side * 0.165f, 1.15f, 0.088f),
                    new(side * 0.2f, 1.08f, 0),
                ],
                [0.02f, 0.02f, 0.02f, 0.02f, 0.02f, 0.02f],
                4
            );
    }
}
