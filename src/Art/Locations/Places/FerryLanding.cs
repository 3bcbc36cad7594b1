/*
 * Builds a riverside market scene: the woods around it, the river with its pier and boats, the
 * market, and separate templates for the winch, notice board, signal tower and ladder. Register
 * ties each to an asset name. The shoreline comes from BankAt, which the water, the bank trail,
 * the blocking boxes and the bank plants all call, so a change there moves them together, while
 * the pier, the boats and the fish have fixed positions that must be checked by hand. PierEnd and
 * TowerHeight likewise link parts built in different methods. The usable templates fill a
 * container with what their controller needs before handing both over.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations.Places;

/// <summary>A small market on the river bank, with the ferry, its broken winch and the signal tower.</summary>
static class FerryLanding
{
    /// <summary>
    /// The z where the planks stop. The pier mesh, the box that blocks its end and the lantern post
    /// all use it.
    /// </summary>
    const float PierEnd = 19;
    /// <summary>
    /// Height of the tower's platform. The ladder's rails and rungs are measured from it too, so
    /// tower and ladder stay matched.
    /// </summary>
    const float TowerHeight = 5.4f;

    static readonly Color Weathered = Color.FromHex("#94805E");
    static readonly Color Rope = Color.FromHex("#C0AC7C");
    static readonly Material Water = CreateWater();

    public static void Register(AssetLibrary assets)
    {
        Surroundings.Register(
            assets,
            "river_woods",
            static () =>
                new([.. Forest.Pines, .. Forest.Spruces, .. Forest.Birches], Forest.Undergrowth, Litter.Low)
                {
                    IsOpen = static at => at.Z > 8 || Surroundings.SouthTrail(at),
                }
        );
        Decor.Register(assets, "river", River);
        Decor.Register(assets, "ferry_market", Market);
        assets.AddTemplate("Decor/ferry_winch", WinchSite);
        assets.Add(
            "Icons/Winch",
            static () =>
                ModelPicture.SharedIcon(
                    "Icons/Winch",
                    256,
                    static () => TemplateParts.Shared("winch", Winch),
                    new Vector3(26, 40, 0)
                )
        );
        assets.AddTemplate("Locations/notice_board", UsableNoticeBoard);
        assets.AddTemplate("Decor/signal_tower", SignalTower);
        assets.AddTemplate("Decor/tower_ladder", TowerLadder);
    }

    /// <summary>
    /// The z of the shoreline at a given x. The two waves add up to at most 1, so the result stays
    /// between 11 and 13, and it is exactly 12 at x = 0. Two unrelated wavelengths keep the curve
    /// from visibly repeating.
    /// </summary>
    static float BankAt(float x) => 12 + MathF.Sin(x * 0.23f) * 0.7f + MathF.Sin(x * 0.71f) * 0.3f;

    /// <summary>Laid out in world coordinates: the river runs along x, north of the market.</summary>
    static void River(Decor decor)
    {
        // Range(-12, 25) yields -12 to 12, so 25 points run from x = -48 to 48, each on the
        // shoreline.
        decor.AddTrail(
            Color.FromHex("#A09470"),
            [.. Enumerable.Range(-12, 25).Select(static i => new Vector3(i * 4, 1.9f, BankAt(i * 4)))]
        );
        var bed = TemplateParts.Shared(
            "river bed",
            static builder => Surface(builder, 0.03f, Color.FromHex("#948C6C"), Color.FromHex("#24444C"))
        );
        // Uses the same grid as the bed but lies at 0.12 instead of 0.03, so both share one
        // shoreline and the bed shows through 0.09 below.
        var water = TemplateParts.Shared(
            "river",
            static builder => Surface(builder, 0.12f, new Color(1.7f, 1.5f, 1.35f, 0.35f), Color.White)
        );
        decor.Root.AddMesh(bed).CastsShadow = false;
        decor.Root.AddMesh(water, material: Water);
        decor.RemoveGrass(0, 16, 100, 9);
        decor.KeepClear(0, 30, 100, 38);
        // Along the bank, except for the pier.
        for (var x = 2.45f; x < 42; x += 2.5f)
            foreach (var side in (ReadOnlySpan<float>)[-x, x])
                decor.Root.AddSolidBox(new Vector3(2.5f, 2, 24), new Vector3(side, 0, BankAt(side) + 11.8f));
        // Closes the end of the pier: 18 deep and centred 9 beyond PierEnd, it starts exactly
        // where the planks stop.
        decor.Root.AddSolidBox(new Vector3(3, 2, 18), new Vector3(0, 0, PierEnd + 9));
        decor.Add(TemplateParts.Shared("pier", Pier));
        decor.Add(TemplateParts.Shared("ferry", Ferry), 4.2f, 17.5f, 3);
        decor.Add(TemplateParts.Shared("rowing boat", Boat), -5.5f, 13.2f, 25);
        decor.AddLanternPost(-1.25f, PierEnd - 0.4f, -90);

        // The fixed seed gives the same bank on each build. All draws come from one sequence, so
        // adding, removing or reordering one changes every plant and stone after it.
        var random = new RandomSource(4);
        for (var x = -44f; x < 44; x += random.Range(0.5f, 1.8f))
            if (x is < -7.5f or > 7)
                decor.Add(
                    random.Value < 0.7f
                        ? TemplateParts.Shared("bank sedge", static () => MirePlants.Sedge(2))
                        : TemplateParts.Shared("bank stones", static () => Rocks.Pebbles(5)),
                    x,
                    BankAt(x) + random.Range(-0.2f, 1.2f),
                    random.Range(0f, 360f),
                    random.Range(0.9f, 1.6f)
                );
        AddFish(decor.Root);
    }

    static void AddFish(SceneObject river)
    {
        // A flat outline seen from above, nose towards +z: a quad for the body and a triangle for
        // the tail.
        var mesh = TemplateParts.Shared(
            "fish",
            static builder =>
            {
                builder.Color = Color.FromHex("#E0B070");
                builder.Quad(new(0, 0, 0.3f), new(0.09f, 0, 0.08f), new(0, 0, -0.22f), new(-0.09f, 0, 0.08f));
                builder.Triangle(new(0, 0, -0.14f), new(0.1f, 0, -0.34f), new(-0.1f, 0, -0.34f));
            }
        );
        // The bed lies at 0.03 and the water at 0.12, so there is little height to swim in; hence
        // such small numbers.
        var school = new SfxFishController { Depth = 0.06f, DepthRange = 0.02f };
        // All points lie west of the pier, whose edge is at x = -1.2, and at z = 15.5 or more,
        // while the bank never passes 13. Keep new ones within those limits.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-8, 16), (-3, 17), (-5, 20), (-10, 19), (-2.5f, 15.5f)])
            school.Waypoints.Add(new SfxFishWaypoint(river.AddChild("waypoint", new Vector3(x, 0, z)).Transform, 1.2f));
        for (var i = 0; i < 8; i++)
        {
            var body = river.AddChild("fish");
            // The controller gets both the mesh's transform and that of the body above it.
            school.FishContainers.Add(new SfxFishContainer(body.AddMesh(mesh).Transform, body.Transform));
        }
        // Added last, when the waypoints and all eight fish are already in its lists.
        river.AddComponent(school);
    }

    /// <summary>Laid out in world coordinates.</summary>
    static void Market(Decor decor)
    {
        var gravel = Color.FromHex("#84775F");
        // The last point is at z = 11, just past the start of the pier's planks at 10.8, so the
        // gravel leads onto them.
        decor.AddTrail(
            gravel,
            new(0, 1.3f, -46),
            new(0, 1.3f, -20),
            new(-2, 1.3f, -10),
            new(0, 1.8f, -3),
            new(0, 5.6f, 4),
            new(0, 2, 11)
        );
        decor.KeepClear(0, 3, 22, 18);
        decor.AddEntranceMark(-12, "ferry sign", EntranceMarks.Ferry);
        decor.AddSolid(
            TemplateParts.Shared("pedlar's stall", static builder => Stall(builder, Color.FromHex("#A8503A"))),
            -4.6f,
            7.2f
        );
        decor.AddSolid(
            TemplateParts.Shared("tinker's stall", static builder => Stall(builder, Color.FromHex("#3E6478"))),
            6.4f,
            2.6f,
            90
        );
        decor.AddFire(-3.6f, 0.6f);
        decor.AddSolid(Landmarks.Seat, -5.9f, 0.9f, 95, 0.9f);
        decor.AddSolid(Landmarks.Woodpile, -8.2f, 3.6f, 80);
        decor.AddSolid(Landmarks.Barrel, -7, 7.6f);
        decor.AddSolid(Landmarks.Barrel, -7.6f, 6.8f);
        decor.AddSolid(Landmarks.Crate, 6.8f, 5.3f, 12);
        decor.AddSolid(Landmarks.Crate, 6.5f, -0.1f, -20, 0.8f);
        decor.AddSolid(Landmarks.Sack, -2.3f, 8);
        decor.AddLanternPost(2.2f, -2.4f, 90);
        decor.AddLanternPost(-1.7f, 10.4f, -90);
        // Leaves the middle open for the trail. The pieces curve back towards the market as they
        // go outwards: z is -3.72 at x = 4 and -3.24 at x = 8, with the yaw mirrored on either
        // side.
        foreach (var x in (ReadOnlySpan<float>)[-8, -6, -4, 4, 6, 8])
            decor.AddSolid(Landmarks.Fence, x, -4.2f + MathF.Abs(x) * 0.12f, x < 0 ? 7 : -7);
    }

    static void Surface(MeshBuilder builder, float height, Color shallow, Color deep)
    {
        // Distances from the bank. They are closest together near the shore, where the colour
        // changes, and widen to 60 where one flat colour is enough.
        ReadOnlySpan<float> rows = [0, 0.7f, 1.8f, 3.4f, 5.4f, 8, 11, 15, 20, 28, 60];
        for (var column = -40; column < 40; column++)
        for (var row = 0; row + 1 < rows.Length; row++)
        {
            builder.Triangle(At(column, rows[row]), At(column, rows[row + 1]), At(column + 1, rows[row + 1]));
            builder.Triangle(At(column, rows[row]), At(column + 1, rows[row + 1]), At(column + 1, rows[row]));
        }
        // The blend starts at the shoreline and reaches the deep colour 3.5 out. It measures from
        // BankAt at the vertex's own x, so the shading follows the curve of the bank.
        builder.Paint((at, _, _) => Color.Lerp(shallow, deep, (at.Z - BankAt(at.X)) / 3.5f));

        Vector3 At(int column, float fromBank)
        {
            // The shift depends only on column and row, so triangles that share a corner compute
            // the same point, and the bed and water match. The bank is then taken at the shifted
            // x, which keeps the first row on the shoreline.
            var x = column * 1.5f + MeshBuilder.Scatter(new Vector3(column, 0, fromBank), 1).X * 0.4f;
            return new Vector3(x, height, BankAt(x) + fromBank);
        }
    }

    static void Pier(MeshBuilder builder)
    {
        // Low enough that characters, who walk at height 0, seem to stand on it.
        Landmarks.Planks(
            builder,
            new Vector3(0, 0.13f, (10.8f + PierEnd) / 2),
            2.4f,
            PierEnd - 10.8f,
            Weathered,
            0.36f
        );
        builder.Color = Timber.Bark;
        for (var z = 11.5f; z < PierEnd; z += 2.4f)
            foreach (var x in (ReadOnlySpan<float>)[-1.25f, 1.25f])
                builder.Post(new Vector3(x, 0, z), new Vector3(x, 0.8f, z), 0.13f, 0.12f);
    }

    static void Ferry(MeshBuilder builder)
    {
        // Logs 0.28 in radius lie 0.56 apart, so they just touch. Their tops reach 0.12 + 0.28 =
        // 0.4, right under the deck at 0.42.
        for (var i = 0; i < 7; i++)
            Timber.Log(builder, new Vector3((i - 3) * 0.56f, 0.12f, -3), new Vector3((i - 3) * 0.56f, 0.12f, 3), 0.28f);
        Landmarks.Planks(builder, new Vector3(0, 0.42f, 0), 3.6f, 5.2f, Timber.Wood * 1.2f, 0.4f);
        builder.Color = Timber.Bark;
        foreach (var x in (ReadOnlySpan<float>)[-1.7f, 1.7f])
        {
            foreach (var z in (ReadOnlySpan<float>)[-2.4f, 0, 2.4f])
                builder.Post(new Vector3(x, 0.4f, z), new Vector3(x, 1.35f, z), 0.07f, 0.06f, 5);
            builder.Post(new Vector3(x, 1.25f, -2.5f), new Vector3(x, 1.25f, 2.5f), 0.05f, 0.05f, 5);
        }
        builder.Color = Rope;
        // One radius for each point, so extend both lists together. The rope is part of the
        // ferry's mesh: placed at z = 17.5, its near end falls at about 11.2, on the land.
        builder.Tube(
            [new(0, 0.2f, -6.3f), new(0, 0.55f, -2.6f), new(0, 1.1f, 2.6f), new(-1, 0.2f, 14), new(-2, 0.2f, 34)],
            [0.04f, 0.04f, 0.04f, 0.04f, 0.04f],
            4
        );
        // Back to white, so the ready-made barrel and crate are not added with the rope's colour
        // set.
        builder.Color = Color.White;
        using (builder.At(new Vector3(1, 0.45f, 1.6f)))
            builder.Add(Landmarks.Barrel);
        using (builder.At(new Vector3(-0.9f, 0.45f, 1.3f), new Vector3(0, 20, 0)))
            builder.Add(Landmarks.Crate);
    }

    static void Boat(MeshBuilder builder)
    {
        // Outline from bow to stern. The last two ribs are only 0.02 apart in z but go from 0.36
        // to 0 in width, which closes the stern almost flat.
        ReadOnlySpan<(float Z, float HalfWidth)> ribs =
        [
            (-1.7f, 0.02f),
            (-0.9f, 0.55f),
            (0.6f, 0.62f),
            (1.6f, 0.36f),
            (1.62f, 0),
        ];
        for (var i = 0; i + 1 < ribs.Length; i++)
            foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            {
                var (near, far) = (
                    new Vector3(side * ribs[i].HalfWidth, 0.55f, ribs[i].Z),
                    new Vector3(side * ribs[i + 1].HalfWidth, 0.55f, ribs[i + 1].Z)
                );
                // The lower edge is the upper one scaled towards the origin, which slopes the
                // sides. For the second rib, (0.55, 0.55, -0.9) becomes (0.33, 0.176, -0.81).
                var (nearLow, farLow) = (near * new Vector3(0.6f, 0.32f, 0.9f), far * new Vector3(0.6f, 0.32f, 0.9f));
                builder.Color = Color.FromHex("#5A7A80");
                builder.Sheet(nearLow, near, far, farLow);
                builder.Color = Timber.Wood;
                // Half of the bottom, from the lower edge to the centre line at x = 0, where the
                // mirrored half meets it.
                builder.Sheet(nearLow with { X = 0 }, nearLow, farLow, farLow with { X = 0 });
                builder.Post(near, far, 0.04f, 0.04f, 4);
            }
        Landmarks.Planks(builder, new Vector3(0, 0.45f, 0.2f), 1.05f, 0.3f, Timber.Cut);
    }

    static void Stall(MeshBuilder builder, Color stripe)
    {
        builder.Color = Timber.Bark;
        foreach (var x in (ReadOnlySpan<float>)[-1.5f, 1.5f])
        foreach (var z in (ReadOnlySpan<float>)[-0.2f, 1.1f])
            builder.Post(new Vector3(x, 0, z), new Vector3(x, 2.25f + z * 0.4f, z), 0.07f, 0.06f, 5);
        builder.Color = Timber.Wood * 0.85f;
        builder.Box(new Vector3(0, 0.4f, -0.45f), new Vector3(2.9f, 0.8f, 0.8f));
        Landmarks.Planks(builder, new Vector3(0, 0.83f, -0.5f), 3.1f, 1, Timber.Cut);
        for (var i = 0; i < 7; i++)
        {
            // Seven strips of 0.48 cover x from -1.68 to 1.68. With an odd number, both outer
            // strips take the stall's own colour.
            var (left, right) = (i * 0.48f - 1.68f, i * 0.48f - 1.2f);
            builder.Color = i % 2 == 0 ? stripe : Palette.Bone * 0.92f;
            builder.Sheet(
                new(left, 2.15f, -0.4f),
                new(left, 2.78f, 1.3f),
                new(right, 2.78f, 1.3f),
                new(right, 2.15f, -0.4f)
            );
            // The flap hanging from the awning's front edge, 0.1 narrower at the bottom on each
            // side so that the strips end in separate tongues.
            builder.Sheet(
                new(left + 0.1f, 1.88f, -0.44f),
                new(left, 2.15f, -0.4f),
                new(right, 2.15f, -0.4f),
                new(right - 0.1f, 1.88f, -0.44f)
            );
        }
        ReadOnlySpan<Color> goods = [Palette.Amber, Palette.Stone, Palette.Moss * 1.2f, Palette.Bone, Palette.Rust];
        for (var i = 0; i < goods.Length; i++)
            using (builder.At(new Vector3(i * 0.55f - 1.1f, 0.86f, -0.7f + i % 2 * 0.15f)))
            {
                builder.Color = goods[i];
                builder.Lathe([new(0.11f, 0), new(0.19f, 0.1f + i % 3 * 0.05f), new(0.09f, 0.2f + i % 3 * 0.08f)], 6);
            }
    }

    static void Winch(MeshBuilder builder)
    {
        Landmarks.Planks(builder, new Vector3(0, 0.05f, 0), 2.2f, 1.5f, Weathered * 0.85f);
        builder.Color = Timber.Bark;
        foreach (var x in (ReadOnlySpan<float>)[-0.75f, 0.75f])
            builder.Box(new Vector3(x, 0.6f, 0), new Vector3(0.18f, 1.2f, 1), new Vector2(1, 0.3f));
        builder.Color = Rope;
        // Five turns of rope as short, thick cylinders: each is 0.21 long at steps of 0.24, so a
        // gap of 0.03 separates them.
        for (var i = 0; i < 5; i++)
            builder.Post(
                new Vector3(i * 0.24f - 0.6f, 0.9f, 0),
                new Vector3(i * 0.24f - 0.39f, 0.9f, 0),
                0.33f,
                0.33f,
                8
            );
        builder.Color = Palette.Rust;
        // Only the wheel on the -x side belongs to this mesh. WinchSite adds the one on the other
        // side.
        using (builder.At(new Vector3(-0.98f, 0.9f, 0), new Vector3(0, 90, 0)))
            Landmarks.Wheel(builder, 0.7f, 8);
    }

    static SceneObject WinchSite()
    {
        var container = new LocationDecorCollectionContainer { UseCircleRadius = 1.4f };
        var decor = new Decor("ferry_winch", container);
        decor.AddSolid(TemplateParts.Shared("winch", Winch));
        decor.Root.AddUseTrigger(container.UseCircleRadius);
        // The loose wheel lies on the ground beside the winch, while the mounted one mirrors the
        // fixed wheel at x = -0.98. Both are created here and handed to the controller through the
        // container, so neither may be left out.
        container.CollectionInconpleteGo = AddWheel(new Vector3(1.4f, 0.2f, -0.2f), new Vector3(76, 100, 0));
        container.CollectionConpleteGo = AddWheel(new Vector3(0.98f, 0.9f, 0), new Vector3(0, 90, 0));
        return decor.Finish(new LocationDecorCollectionController { Container = container });

        SceneObject AddWheel(Vector3 position, Vector3 angles)
        {
            var wheel = decor.Root.AddMesh(
                TemplateParts.Shared(
                    "winch wheel",
                    static builder =>
                    {
                        builder.Color = Palette.Rust;
                        Landmarks.Wheel(builder, 0.7f, 8);
                    }
                ),
                position
            );
            wheel.Transform.LocalAngles = angles;
            return wheel.Object;
        }
    }

    /// <summary>The tower, and at its foot the board whose gauges fill once the far shore is open.</summary>
    static SceneObject SignalTower()
    {
        var decor = new Decor("signal_tower");
        decor.AddSolid(TemplateParts.Shared("signal tower", Tower), size: new Vector2(3));
        var gauges = new TerminalWatchTowerDecorContainer();
        var board = new Decor("signal board", gauges);
        board.Root.SetParent(decor.Root);
        // Puts the board in front of the tower: its back panel ends at z = -1.5, where the tower's
        // solid footprint of 3 begins.
        board.Root.Transform.LocalPosition = new Vector3(0, 0, -2);
        board.AddSolid(
            TemplateParts.Shared(
                "signal board",
                static builder =>
                {
                    builder.Legs(new Vector2(0.5f, 0.35f), 0.75f, 0.06f);
                    builder.Boards(Carpentry.Plank, new(0, 0.78f, 0), new(1.3f, 0.2f, 1), Vector3.UnitX, 4);
                    builder.Boards(Timber.Wood, new(0, 1.25f, 0.46f), new(1.3f, 0.75f, 0.08f), Vector3.UnitY, 3);
                    for (var i = -1; i <= 1; i++)
                    {
                        builder.Block(Carpentry.Soot, new(i * 0.34f, 0.89f, 0), new(0.26f, 0.03f, 0.78f));
                        builder.Pole(Palette.Bone, new(i * 0.34f, 1.3f, 0.42f), new(i * 0.34f, 1.3f, 0.38f), 0.13f, 8);
                        // The needle is at z = 0.36, in front of the dial's face at 0.38. Its tip
                        // shifts by 0.06 * i + 0.03, so the three read differently: -0.03, 0.03
                        // and 0.09.
                        builder.Pole(
                            Palette.Rust,
                            new(i * 0.34f, 1.3f, 0.36f),
                            new(i * 0.4f + 0.03f, 1.4f, 0.36f),
                            0.015f,
                            3
                        );
                    }
                }
            )
        );
        board.Root.AddUseTrigger(1);
        for (var i = -1; i <= 1; i++)
        {
            var bar = board.Root.AddMesh(
                TemplateParts.Shared(
                    "signal gauge",
                    static builder => builder.Block(Palette.Amber, new(0, 0, 0.35f), new(0.2f, 0.05f, 0.7f))
                ),
                new Vector3(i * 0.34f, 0.92f, -0.35f),
                material: TemplateParts.Emissive
            );
            // The chained assignment sets the bar's starting scale and keeps the same value as the
            // animation's From, so it doesn't jump when it starts. At 0.08 the bar is 0.056 long.
            var empty = bar.Transform.LocalScale = new Vector3(1, 1, 0.08f);
            // Added in the order of i, so progress entry 0 is the bar at x = -0.34.
            gauges.TerminalProgress.Add(bar.Object.AddComponent(new ScaleAnimation { From = empty, To = Vector3.One }));
        }

        // Created before the tower is finished, because the tower's own controller takes it as its
        // Terminal.
        var terminal = board.Root.AddComponent(new TerminalWatchTowerDecorController { Container = gauges });
        return decor.Finish(new WatchTowerDecorController { Container = decor.Container, Terminal = terminal });
    }

    /// <summary>Leans towards +z. It is climbed once, so it behaves as a door that opens.</summary>
    static SceneObject TowerLadder()
    {
        var container = new LocationDoorContainer { TargetSelectorRadius = 0.7f };
        var decor = new Decor("tower_ladder", container);
        decor.AddSolid(
            TemplateParts.Shared(
                "tower ladder",
                static builder =>
                {
                    builder.Color = Weathered;
                    foreach (var x in (ReadOnlySpan<float>)[-0.32f, 0.32f])
                        builder.Post(At(x, 0), At(x, TowerHeight + 0.6f), 0.06f, 0.05f, 4);
                    // The rungs run from 0.3 to 5.1, thirteen in all, and stop below the platform,
                    // while the rails go on 0.6 above it as a handhold.
                    for (var y = 0.3f; y < TowerHeight; y += 0.4f)
                        builder.Box(At(0, y), new Vector3(0.64f, 0.06f, 0.06f));
                }
            ),
            size: new Vector2(0.8f, 0.4f)
        );
        // Takes the radius from the container, so the trigger and the controller's data agree.
        decor.Root.AddUseTrigger(container.TargetSelectorRadius);
        return decor.Finish(new LocationDoorController { Container = container });

        // Moves each point 0.08 towards +z per unit of height, so rails and rungs share one slope;
        // the rails' tops at 6 are 0.48 out.
        static Vector3 At(float x, float y) => new(x, y, y * 0.08f);
    }

    static SceneObject UsableNoticeBoard()
    {
        var root = new SceneObject("notice board");
        root.AddMesh(TemplateParts.Shared("notice board", NoticeBoard));
        // The solid box is 2.1 wide to cover both posts, and it is also passed on as part of what
        // makes the board usable.
        return Mechanisms.MakeUsable(root, new LyingObjectContainer(), root.AddSolidBox(new Vector3(2.1f, 2, 0.6f)));
    }

    static void NoticeBoard(MeshBuilder builder)
    {
        builder.Color = Timber.Bark;
        foreach (var x in (ReadOnlySpan<float>)[-0.95f, 0.95f])
            builder.Post(new Vector3(x, 0, 0.15f), new Vector3(x, 2.2f, 0.3f), 0.08f, 0.07f, 5);
        // Planks are built lying flat, so a turn of -72 degrees stands them up, 18 short of
        // vertical. The notices are placed in this turned space, where y points out of the board.
        using (builder.At(new Vector3(0, 1.4f, 0.1f), new Vector3(-72, 0, 0)))
        {
            Landmarks.Planks(builder, default, 2, 1.3f, Timber.Wood);
            for (var i = 0; i < 5; i++)
                using (
                    builder.At(
                        new Vector3(i * 0.36f - 0.72f, 0.045f, i % 2 * 0.5f - 0.26f),
                        new Vector3(0, i * 37 % 20 - 10, 0)
                    )
                )
                {
                    builder.Color = Palette.Bone * (1 - i % 3 * 0.07f);
                    builder.Box(default, new Vector3(0.4f, 0.02f, 0.48f));
                }
        }
    }

    static void Tower(MeshBuilder builder)
    {
        for (var i = 0; i < 4; i++)
        {
            builder.Color = Timber.Bark;
            builder.Post(Leg(i, 0), Leg(i, TowerHeight + 1), 0.16f, 0.1f);
            builder.Color = Timber.Wood;
            // Two crossed pairs on each side, starting at 0.4 and 2.8. The upper one ends at 5.2,
            // just below the platform at 5.4.
            for (var y = 0.4f; y < TowerHeight - 1; y += 2.4f)
            {
                builder.Post(Leg(i, y), Leg(i + 1, y + 2.4f), 0.06f, 0.06f, 4);
                builder.Post(Leg(i + 1, y), Leg(i, y + 2.4f), 0.06f, 0.06f, 4);
            }
            builder.Post(Leg(i, TowerHeight + 0.85f), Leg(i + 1, TowerHeight + 0.85f), 0.06f, 0.06f, 4);
        }
        // The legs have closed in to a square about 2.14 wide here, so the platform overhangs them
        // by roughly 0.28 on each side.
        Landmarks.Planks(builder, new Vector3(0, TowerHeight, 0), 2.7f, 2.7f, Weathered);
        builder.Color = Palette.Slate;
        using (builder.At(new Vector3(0, TowerHeight, 0)))
            builder.Lathe([new(0.3f, 0), new(0.12f, 0.4f), new(0.6f, 0.9f), new(0, 0.7f)], 8, capped: false);
        // Leg also works above the leg's real top, so the mast carries on in line with corner 0 up
        // to 8.2.
        var mast = Leg(0, TowerHeight + 2.8f);
        builder.Post(Leg(0, TowerHeight), mast, 0.04f, 0.03f, 4);
        builder.Color = Palette.Amber;
        builder.Sheet(
            mast,
            mast + new Vector3(1.1f, -0.3f, -0.9f),
            mast + new Vector3(1.1f, -0.4f, -0.9f),
            mast - new Vector3(0, 0.8f, 0)
        );

        // The corners sit on the diagonals, and the radius shrinks by 0.09 per unit of height: 2
        // at the ground and about 1.51 at the platform. Corner 4 comes round to corner 0, which
        // lets callers use i + 1 without wrapping.
        static Vector3 Leg(int corner, float y) =>
            Angles.Direction(45 + corner * 90) * (2 - y * 0.09f) + new Vector3(0, y, 0);
    }

    static Material CreateWater()
    {
        var water = new Material("water", "river")
        {
            Color = new Color(0.22f, 0.4f, 0.46f, 0.62f),
            Blend = Blend.Transparent,
            Order = -20,
        };
        // Kept small beside the 0.09 between the water and the bed.
        water.Values.Set("_WaveHeight", 0.02f);
        return water;
    }
}
