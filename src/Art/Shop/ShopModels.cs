/*
 * Draws the shop's goods as meshes, from simple solids and borrowed item models, and builds a
 * crate and a brazier that move. Register is the way in: it pairs each picture's name with a
 * drawing method and camera angles, then adds the two animated templates. Drawing methods work on
 * a MeshBuilder that carries a current colour, sub-mesh and placement, so the order of calls
 * matters: a colour holds for the solids drawn after it. The animated models reuse drawing methods
 * such as Hoard and Brazier, and their clips find child objects by name.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Kit;
using Emberhold.Art.Locations;
using Emberhold.Art.Parts;
using Emberhold.Client.Ui.Shop.Boxes;
using Emberhold.Client.Ui.Shop.Cards;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Shop;

/// <summary>Pictures of the shop's goods, under "Icons/Shop/", and its two animated models.</summary>
static class ShopModels
{
    static readonly Vector3 Standing = new(24, -28, 0);

    public static void Register(AssetLibrary assets)
    {
        Add("crate", Crate);
        Add("pouch", Pouch);
        Add("parcel", Parcel);
        Add("jar", Jar);
        Add("bone_dice", static item => Dice(item, Palette.Bone, Carpentry.Soot));
        Add("rune_dice", static item => Dice(item, Color.FromHex("#46586E"), Palette.Amber));
        Add("food_basket", FoodBasket);
        Add("building_goods", BuildingGoods);
        Add("hunting_gear", HuntingGear);
        Add("ingots", Ingots);
        Add("brazier", Brazier);
        Add("knots", static item => Knots(item, 3), new Vector3(8, 0, 0));
        Add("knot", static item => Knots(item, 1), new Vector3(8, 0, 0));
        Add("letter", Letter, new Vector3(12, -16, 8));
        Add("map", Map, new Vector3(12, -16, 6));
        Add("almanac", Almanac, new Vector3(14, -26, -6));
        assets.AddTemplate("Shop/Models/crate", OpeningCrate);
        assets.AddTemplate("Shop/Models/brazier", BurningBrazier);

        // Pictures that pass no angles get Standing. The fallback is applied in the body because a
        // default parameter value must be a compile-time constant, which a static readonly vector
        // is not.
        void Add(string name, Action<MeshBuilder> draw, Vector3? cameraAngles = null) =>
            AllItems.Add(assets, "Icons/Shop/", name, draw, cameraAngles ?? Standing);
    }

    static SceneObject OpeningCrate()
    {
        var (root, look) = (new SceneObject("crate"), Chests.Crate);
        // The lid and loot are children of box, so a pose that drops or tilts the box carries them
        // along. "box" and "lid" are also the keys used in Pose below; a renamed child needs its
        // key renamed too.
        var box = root.AddChild("box");
        box.AddMesh(look.Body);
        // The lid's object is placed at the hinge, so rotating it swings the lid about that edge
        // instead of its middle.
        box.AddChild("lid", look.Hinge).AddMesh(look.Lid!);
        box.AddChild("loot", new Vector3(0, 0.42f, 0))
            .AddComponent(new MeshRenderer(TemplateParts.Shared("crate loot", Hoard), TemplateParts.Emissive));
        // Reworks the shared sparks into a single short spray. With local space on and the wind
        // factor at 0, it keeps to the crate and does not blow away.
        var sparks = ParticleLooks.Sparks with
        {
            Loops = false,
            Prewarm = false,
            Duration = 0.5f,
            Rate = 60,
            Bursts = [new(0, 60)],
            Speed = (1.2f, 2.6f),
            Size = (0.04f, 0.09f),
            Spread = 40,
            Area = new Vector3(0.7f, 0, 0.5f),
            WindFactor = 0,
            IsLocalSpace = true,
        };
        // Key times are fractions of the clip's length. The box drops from 2.6 to the ground by
        // 0.2, which is 0.2 * 1.6 = 0.32 into the clip, and OnBoxFallen is placed at that same
        // moment. The shared opening begins at 0.25, so the box rests briefly first.
        var fall = new ClipBuilder("boxFall", 1.6f)
            .Pose(0, Pose(height: 2.6f))
            .Pose(0.2f, Pose())
            .Event(0.2f, nameof(ShopGachaBoxController.OnBoxFallen));
        // The clips' events are named after methods of this controller, which sits on the same
        // object as the ClipPlayer. The particles do not play on enable and so wait to be started.
        return root.AddComponent(
            new ShopGachaBoxController
            {
                Animation = root.AddComponent(
                    new ClipPlayer(Opening(new ClipBuilder("boxOpen", 1.4f), 0), Opening(fall, 0.25f))
                ),
                Particles = root.AddChild("sparks", new Vector3(0, 0.6f, 0))
                    .AddComponent(new Particles(sparks) { PlayOnEnable = false }),
            }
        ).Object;

        // Appends the shaking and opening to the given builder, then builds it. start shifts every
        // key but the last, which stays at 1, so start + 0.7 must remain below 1; the fall clip's
        // 0.25 gives 0.95. OnBoxOpening at start + 0.46 lies between the shut pose at 0.4 and the
        // wide one at 0.55, while the lid is flying up. The lid overshoots to 120 and settles at
        // 108.
        static AnimationClip Opening(ClipBuilder clip, float start) =>
            clip.Pose(start, Pose())
                .Pose(start + 0.1f, Pose(tilt: 5, lid: 3))
                .Pose(start + 0.2f, Pose(tilt: -6))
                .Pose(start + 0.3f, Pose(tilt: 7, lid: 6))
                .Pose(start + 0.4f, Pose())
                .Pose(start + 0.55f, Pose(height: 0.12f, lid: 120))
                .Pose(start + 0.7f, Pose(lid: 108))
                .Pose(1, Pose(lid: 108))
                .Event(start + 0.46f, nameof(ShopGachaBoxController.OnBoxOpening))
                .Build();

        // Writes both parts into every key, with zero for whatever is left out. A bare Pose() is
        // therefore the box upright, grounded and shut, and nothing lingers from the key before
        // it.
        static KeyPose Pose(float height = 0, float tilt = 0, float lid = 0) =>
            new()
            {
                { "box", new PartPose(Angles.ToRotation(0, 0, tilt), new Vector3(0, height, 0), Vector3.One) },
                { "lid", PartPose.Rest with { Rotation = Angles.ToRotation(lid, 0, 0) } },
            };
    }

    static SceneObject BurningBrazier()
    {
        var root = new SceneObject("kit");
        // Separate levels keep the motions apart: the clips move body, while the spinner turns the
        // turntable inside it. The fire hangs from body and not from the turntable, so it hops and
        // rocks with the brazier but is not spun.
        var body = root.AddChild("body", new Vector3(0, 0.1f, 0));
        var turntable = body.AddChild("turntable");
        turntable.AddMesh(TemplateParts.Shared("brazier", Brazier));
        turntable.AddComponent(Spinner.Turntable());
        body.AddChild("fire", new Vector3(0, 0.62f, 0))
            .AddComponent(
                new Particles(ParticleLooks.Fire with { Life = (0.45f, 0.65f), WindFactor = 0, IsLocalSpace = true })
                {
                    AreaFactor = 0.7f,
                }
            );
        return root.AddComponent(
            new ShopAnimatedObjectController
            {
                Animation = root.AddComponent(
                    new ClipPlayer(
                        Clip(
                            "appear",
                            PartPose.Rest with
                            {
                                Scale = new Vector3(0.3f),
                            },
                            PartPose.Rest with
                            {
                                Scale = new Vector3(1.08f),
                            }
                        ),
                        Clip("hop", PartPose.Rest, PartPose.Rest with { Position = new Vector3(0, 0.14f, 0) }),
                        Clip("rock", PartPose.Rest, PartPose.Rest with { Rotation = Angles.ToRotation(0, 0, 9) })
                    )
                ),
            }
        ).Object;

        // Goes from the first pose to the middle one at half time, then back to rest, so a
        // finished clip leaves the body undisturbed for the next. "appear" thus grows from 0.3
        // past full size to 1.08 before it settles.
        static AnimationClip Clip(string name, PartPose from, PartPose middle) =>
            new ClipBuilder(name, 0.5f)
                .Pose(0, new KeyPose { { "body", from } })
                .Pose(0.5f, new KeyPose { { "body", middle } })
                .Pose(1, new KeyPose { { "body", PartPose.Rest } })
                .Build();
    }

    static void Put(
        this MeshBuilder item,
        Action<MeshBuilder> draw,
        Vector3 position,
        Vector3 angles = default,
        float scale = 1
    )
    {
        // The using covers just the draw call, so the placement ends before the next statement.
        using (item.At(position, angles, scale))
            draw(item);
        // The drawn model may have left another sub-mesh selected, so later solids are sent back
        // to 0. Colour is not reset here; callers set Color themselves before drawing on.
        item.SubMesh = 0;
    }

    static void Hoard(MeshBuilder item)
    {
        // Lays six pieces in two rows of three. i % 3 picks the column and the integer division i
        // / 3 the row: piece 4 lands at x = 0, z = 0.15, turned by 280 degrees, so that neighbours
        // do not look alike.
        for (var i = 0; i < 6; i++)
            item.Put(
                Trophies.Amber,
                new Vector3((i % 3 - 1) * 0.28f, 0, i / 3 * 0.3f - 0.15f),
                new Vector3(0, i * 70, 0),
                0.75f
            );
    }

    static void Crate(MeshBuilder item)
    {
        var look = Chests.Crate;
        item.Add(look.Body);
        item.Put(Hoard, new Vector3(0, 0.55f, 0));
        // Hoard has drawn with colours of its own, so white is set before the lid is added.
        item.Color = Color.White;
        using (item.At(look.Hinge, new Vector3(34, 0, 0)))
            item.Add(look.Lid!);
    }

    static void Pouch(MeshBuilder item)
    {
        item.Color = ItemColors.Leather;
        item.Lathe([new(0.13f, 0), new(0.23f, 0.1f), new(0.22f, 0.24f), new(0.1f, 0.36f), new(0.17f, 0.45f)], 9);
        item.Shake(0.012f, 3);
        item.Color = ItemColors.Cord;
        // The cord fits closely round the neck: at height 0.34 the bag's profile has narrowed to a
        // radius of 0.12, just inside the cord's 0.125.
        item.Post(new Vector3(0, 0.34f, 0), new Vector3(0, 0.375f, 0), 0.125f, 0.125f, 9);
        item.Put(Trophies.Amber, new Vector3(0, 0.4f, 0), scale: 0.6f);
        item.Put(Trophies.Amber, new Vector3(0.2f, 0, -0.22f), new Vector3(0, 40, 0), 0.6f);
    }

    public static void Parcel(MeshBuilder item)
    {
        item.Color = ItemColors.Linen;
        item.Box(Vector3.Zero, new Vector3(0.5f, 0.28f, 0.38f), 0.96f);
        item.Color = Palette.Rust;
        // Both bands are slightly larger than the parcel, 0.295 high against 0.28, so they stand
        // proud of its faces instead of coinciding with them.
        item.Box(Vector3.Zero, new Vector3(0.05f, 0.295f, 0.39f));
        item.Box(Vector3.Zero, new Vector3(0.51f, 0.295f, 0.05f));
        // Mirrors one loop of the bow to each side. Loops start and end at 0.15, just above the
        // bands' top at 0.1475.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            item.Tube(
                [new(0, 0.15f, 0), new(side * 0.08f, 0.25f, 0), new(side * 0.15f, 0.2f, 0), new(0, 0.15f, 0)],
                [0.018f, 0.02f, 0.02f, 0.018f],
                5
            );
    }

    /// <summary>An upright book with a snowflake on its cover.</summary>
    static void Almanac(MeshBuilder item)
    {
        item.Color = Palette.Bone;
        item.Box(new Vector3(0.005f, 0, 0), new Vector3(0.4f, 0.52f, 0.1f));
        item.Color = Color.FromHex("#46688A");
        // The covers, 0.02 thick and centred at 0.06, reach from 0.05 to 0.07, so they meet the
        // page block exactly at its half depth of 0.05.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            item.Box(new Vector3(0, 0, side * 0.06f), new Vector3(0.44f, 0.56f, 0.02f));
        item.Color = ItemColors.Leather;
        item.Box(new Vector3(-0.2f, 0, 0), new Vector3(0.08f, 0.57f, 0.15f));
        item.Color = Palette.Rust;
        item.Box(new Vector3(0.1f, -0.3f, -0.02f), new Vector3(0.05f, 0.12f, 0.006f));
        item.Color = Palette.Amber;
        foreach (var y in (ReadOnlySpan<float>)[-0.25f, 0.25f])
            item.Box(new Vector3(0.19f, y, -0.062f), new Vector3(0.07f, 0.07f, 0.026f));
        item.Color = Palette.Snow;
        // Six arms, 60 degrees apart, make the snowflake. Each is drawn pointing up from the
        // centre with one crossbar, and the turned placement does the rest. The depth of -0.072
        // puts them at the front cover's face, which lies at -0.07.
        for (var angle = 0; angle < 360; angle += 60)
            using (item.At(new Vector3(0.03f, 0, -0.072f), new Vector3(0, 0, angle)))
            {
                item.Box(new Vector3(0, 0.07f, 0), new Vector3(0.016f, 0.14f, 0.01f));
                item.Box(new Vector3(0, 0.095f, 0), new Vector3(0.06f, 0.014f, 0.01f));
            }
    }

    static void Jar(MeshBuilder item)
    {
        item.Color = Carpentry.Clay;
        item.Lathe([new(0.14f, 0), new(0.25f, 0.16f), new(0.26f, 0.3f), new(0.15f, 0.44f), new(0.19f, 0.5f)], 10);
        item.Color = Palette.Bone;
        // The band follows the jar's widening side: the clay's radius is about 0.253 at height 0.2
        // and 0.257 at 0.26, so 0.258 and 0.263 stay just outside it.
        item.Post(new Vector3(0, 0.2f, 0), new Vector3(0, 0.26f, 0), 0.258f, 0.263f, 10);
        item.Put(Trophies.Amber, new Vector3(-0.03f, 0.45f, 0), scale: 0.7f);
    }

    static void Dice(MeshBuilder item, Color body, Color pips)
    {
        Die(new Vector3(-0.14f, 0, 0.05f), new Vector3(0, 14, 0), [5, 3, 2]);
        Die(new Vector3(0.17f, 0.06f, -0.14f), new Vector3(-16, -8, 14), [4, 1, 6]);

        void Die(Vector3 position, Vector3 angles, int[] faces)
        {
            // This using declaration lasts until Die returns, so the face placements below nest
            // inside the die's own, and it has ended before the next die is drawn.
            using var die = item.At(position, angles);
            item.Color = body;
            item.Box(Vector3.Zero, new Vector3(0.26f));
            item.Color = pips;
            // Pairs each number with the turn that brings its face round; three faces per die get
            // pips. In the table, least is the smallest number that shows a pip at that spot, and
            // 0 marks the centre pip, shown for odd numbers. So 5 gives four corners and the
            // centre, 3 one diagonal and the centre, and 6 everything but the centre. The pips'
            // depth of -0.13 is half the die's 0.26, which sets them on its surface.
            foreach (var (count, face) in faces.Zip<int, Vector3>([new(0, 0, 0), new(90, 0, 0), new(0, -90, 0)]))
                using (item.At(default, face))
                    foreach (
                        var (x, y, least) in new[]
                        {
                            (-1, -1, 2),
                            (1, 1, 2),
                            (-1, 1, 4),
                            (1, -1, 4),
                            (-1, 0, 6),
                            (1, 0, 6),
                            (0, 0, 0),
                        }
                    )
                        if (least == 0 ? count % 2 == 1 : count >= least)
                            item.Ball(new Vector3(x * 0.07f, y * 0.07f, -0.13f), new Vector3(0.052f, 0.052f, 0.012f));
        }
    }

    static void FoodBasket(MeshBuilder item)
    {
        // Four rings of 0.06 stack up to 0.24, the height at which the food is placed below. Each
        // ring's top is 0.01 wider than the bottom of the ring above, 0.275 against 0.265 for the
        // first pair, which gives a stepped, woven edge along with the alternating shade.
        for (var ring = 0; ring < 4; ring++)
        {
            item.Color = ItemColors.Cord * (ring % 2 == 0 ? 0.8f : 1);
            item.Post(
                new Vector3(0, ring * 0.06f, 0),
                new Vector3(0, ring * 0.06f + 0.06f, 0),
                0.24f + ring * 0.025f,
                0.275f + ring * 0.025f,
                10
            );
        }
        // The handle's ends, at x = 0.32 and height 0.22, lie just inside the top ring's wall, so
        // they join the basket without a gap.
        item.Tube(
            [
                new(-0.32f, 0.22f, 0.04f),
                new(-0.24f, 0.54f, 0.04f),
                new(0, 0.64f, 0.04f),
                new(0.24f, 0.54f, 0.04f),
                new(0.32f, 0.22f, 0.04f),
            ],
            [0.02f, 0.02f, 0.02f, 0.02f, 0.02f],
            5
        );
        item.Put(Food.Berries, new Vector3(0.1f, 0.24f, -0.14f));
        item.Put(Food.Mushrooms, new Vector3(-0.14f, 0.24f, -0.04f));
        item.Put(Food.FullWaterskin, new Vector3(0.1f, 0.24f, 0.14f), scale: 0.8f);
    }

    static void BuildingGoods(MeshBuilder item)
    {
        item.Put(Materials.Wood, new Vector3(-0.1f, 0, 0.16f), scale: 1.2f);
        item.Put(Materials.Stone, new Vector3(0.3f, 0, -0.14f), scale: 0.9f);
        item.Put(Materials.Rope, new Vector3(-0.12f, 0, -0.3f), scale: 0.9f);
    }

    static void HuntingGear(MeshBuilder item)
    {
        item.Put(Clothes.Satchel, new Vector3(0, 0, -0.1f), scale: 1.1f);
        // The bow and the spear share a pitch of -60 but have opposite yaws, 90 and -90, so they
        // lean across each other behind the satchel.
        item.Put(Tools.Bow, new Vector3(0, 0.35f, 0.1f), new Vector3(-60, 90, 0), 0.7f);
        item.Put(Tools.Spear, new Vector3(0, 0.25f, 0.16f), new Vector3(-60, -90, 0), 0.5f);
    }

    static void Ingots(MeshBuilder item)
    {
        item.Put(Metals.Iron, new Vector3(-0.08f, 0, 0.1f));
        item.Put(Materials.Charcoal, new Vector3(0.2f, 0, -0.14f), scale: 0.7f);
    }

    static void Brazier(MeshBuilder item)
    {
        item.Color = ItemColors.Flint;
        for (var leg = 0; leg < 3; leg++)
            using (item.At(default, new Vector3(0, leg * 120, 0)))
                item.Tube([new(0.36f, 0, 0), new(0.25f, 0.14f, 0), new(0.22f, 0.42f, 0)], [0.04f, 0.03f, 0.04f], 5);
        item.Color = Palette.Rust;
        item.Lathe([new(0.14f, 0.32f), new(0.33f, 0.44f), new(0.39f, 0.6f)], 9);
        item.Color = Palette.Stone;
        // The rim's radius of 0.395 to 0.41 is a little more than the bowl's 0.39 at the top, so
        // it wraps round the edge.
        item.Post(new Vector3(0, 0.56f, 0), new Vector3(0, 0.61f, 0), 0.395f, 0.41f, 9);
        // Coal 0 lies in the centre; the other six sit on a circle of radius 0.22, with the index
        // used as an angle in radians. One radian is about 57 degrees, so they spread almost
        // evenly without a full-circle calculation. Coals 1 and 4 are sooty, the rest glow.
        for (var coal = 0; coal < 7; coal++)
        {
            item.Color = coal % 3 == 1 ? Carpentry.Soot : Palette.Amber;
            item.Rock(
                new Vector3(MathF.Sin(coal), 0, MathF.Cos(coal)) * (coal == 0 ? 0 : 0.22f) + new Vector3(0, 0.65f, 0),
                new Vector3(0.22f),
                coal,
                detail: 0
            );
        }
    }

    static void Knots(MeshBuilder item, int count)
    {
        item.Color = ItemColors.Cord;
        using var tilt = item.At(default, new Vector3(0, 0, 35));
        // The cord lengthens with the knots: its half length is 0.21 for one and 0.43 for three.
        item.Post(new Vector3(-0.1f - count * 0.11f, 0, 0), new Vector3(0.1f + count * 0.11f, 0, 0), 0.03f, 0.03f);
        for (var knot = 0; knot < count; knot++)
        for (var turn = -1; turn <= 1; turn++)
        {
            item.Color = (turn == 0 ? Palette.Amber : ItemColors.Cord) * 0.95f;
            // Centres the knots on the cord: three stand at -0.23, 0 and 0.23, and a single one at
            // 0. Dividing by 2f keeps the half step that integer division would drop for an even
            // count. Each knot is three flattened balls 0.048 apart, the middle one amber and
            // larger.
            using (item.At(new Vector3((knot - (count - 1) / 2f) * 0.23f + turn * 0.048f, 0, 0), new Vector3(0, 0, 16)))
                item.Ball(default, new Vector3(0.07f, 0.17f, 0.17f) * (turn == 0 ? 1.1f : 0.9f));
        }
    }

    static void Letter(MeshBuilder item)
    {
        item.Color = ItemColors.Linen;
        item.Box(Vector3.Zero, new Vector3(0.5f, 0.34f, 0.02f));
        item.Color = Palette.Bone;
        // The flap's upper corners match the paper's, 0.25 and 0.17 being half its width and
        // height, and it starts just in front of the paper's face at -0.01. The seal below covers
        // its tip.
        using (item.At(new Vector3(0, 0, -0.012f)))
            item.Extrude([new(-0.25f, 0.17f), new(0.25f, 0.17f), new(0, -0.04f)], 0.01f);
        item.Color = Palette.Rust * 1.2f;
        item.Ball(new Vector3(0, -0.02f, -0.02f), new Vector3(0.11f, 0.11f, 0.03f));
    }

    static void Map(MeshBuilder item)
    {
        item.Color = ItemColors.Linen;
        item.Box(Vector3.Zero, new Vector3(0.5f, 0.38f, 0.01f));
        // The rollers stand at 0.27 with a radius of 0.04, so they overlap the sheet's edges at
        // 0.25 and leave no gap.
        foreach (var x in (ReadOnlySpan<float>)[-0.27f, 0.27f])
            item.Post(new Vector3(x, -0.21f, 0), new Vector3(x, 0.21f, 0), 0.04f, 0.04f, 7);
        item.Color = KitColors.Water * 0.8f;
        item.Tube(
            [new(-0.14f, -0.18f, 0), new(-0.04f, -0.07f, 0), new(-0.06f, 0.05f, 0), new(0.04f, 0.18f, 0)],
            [0.02f, 0.018f, 0.015f, 0.012f],
            4
        );
        item.Color = Palette.Spruce;
        foreach (var (x, y) in new[] { (-0.17f, 0.07f), (-0.13f, -0.03f), (0.14f, 0.08f) })
            item.Extrude([new(x - 0.035f, y), new(x, y + 0.08f), new(x + 0.035f, y)], 0.02f);
        item.Color = Palette.Rust * 1.2f;
        // Two bars turned 45 degrees either way about the same point form the cross on the map.
        foreach (var angle in (ReadOnlySpan<float>)[-45, 45])
            using (item.At(new Vector3(0.11f, -0.07f, 0), new Vector3(0, 0, angle)))
                item.Box(Vector3.Zero, new Vector3(0.11f, 0.022f, 0.02f));
    }
}
