using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Noise;

namespace Emberhold.Art.WorldMap;

/// <summary>The land of the world map: a flat-shaded height field with forest, river, mire and snow, level around every map point.</summary>
sealed class MapTerrain(IReadOnlyList<Vector2> points)
{
    const float CellSize = 1.25f;
    const int ChunkCells = 16;
    const int ChunksX = 8;
    const int ChunksZ = 6;
    const float WaterLevel = -0.3f;

    public static readonly Vector2 Min = new(-74, -46);
    public static readonly Vector2 Max = Min + new Vector2(ChunksX, ChunksZ) * (ChunkCells * CellSize);

    static readonly Vector2 BirchWood = new(-9, 5);
    static readonly Vector2 Mire = new(-15, -15);

    /// <summary>Position, radius and height.</summary>
    static readonly (Vector2 At, float Radius, float Height)[] Hills =
    [
        (new(-13, 28), 6, 4.2f),
        (new(-20, 21), 5, 3),
        (new(-3, 24), 5, 2.6f),
        (new(11, 23), 5, 2.4f),
        (new(-14, 13), 3.5f, 1.3f),
        (new(12, -3), 3.5f, 1.2f),
        (new(34, 11), 5, 3.6f),
        (new(27, 36), 6, 5),
        (new(29, -5), 4, 1.8f),
        (new(32, 21), 5, 3),
    ];

    /// <summary>Pairs of point ids that a cart track joins.</summary>
    static readonly (int From, int To)[] Tracks = [(0, 1), (0, 2), (0, 3), (1, 4), (2, 5), (5, 6), (5, 7)];

    static readonly Color Meadow = Color.FromHex("#6F7D4D");
    static readonly Color Heath = Color.FromHex("#837C50");
    static readonly Color ForestFloor = Color.FromHex("#445A3E");
    static readonly Color Peat = Color.FromHex("#44462F");
    static readonly Color Sand = Color.FromHex("#A89B74");
    static readonly Color Track = Color.FromHex("#9A8762");
    static readonly Color Log = Color.FromHex("#8C7350");
    static readonly Color Gold = Color.FromHex("#D3A844");
    static readonly Color ShallowWater = Color.FromHex("#6C9C9E");
    static readonly Color DeepWater = Color.FromHex("#386679");
    static readonly Color MireWater = Color.FromHex("#26383A");

    /// <summary>Darker than the palette's, because the map lies in full sun.</summary>
    static readonly Color Snow = Color.FromHex("#AEBFCE");
    static readonly Color SnowHollow = Color.FromHex("#8AA2B8");

    /// <summary>Yields square chunks, so that most of the map is culled. Each has its land and, if any, its water.</summary>
    public IEnumerable<(Mesh Land, Mesh? Water)> BuildChunks()
    {
        for (var z = 0; z < ChunksZ; z++)
        for (var x = 0; x < ChunksX; x++)
            yield return BuildChunk(x * ChunkCells, z * ChunkCells);
    }

    /// <summary>Cart tracks, which cross wet ground on logs.</summary>
    public Mesh BuildTracks()
    {
        var builder = new MeshBuilder();
        foreach (var (from, to) in Tracks)
        {
            var steps = (int)(Vector2.Distance(points[from], points[to]) / 0.5f);
            var along = Vector2.Normalize(points[to] - points[from]);
            var across = new Vector2(along.Y, -along.X);
            for (var i = 0; i < steps; i++)
            {
                var (near, far) = (OnTrack(from, to, (float)i / steps), OnTrack(from, to, (i + 1f) / steps));
                if (DistanceToPoints(near) < 1.6f || DistanceToPoints(far) < 1.6f || RiverDistance(far) < 2.6f)
                    continue;
                if (MireWeight(near) > 0.3f)
                {
                    AddLog(near, across, i);
                    AddLog((near + far) / 2, across, i + 7);
                }
                else
                {
                    var side = across * 0.17f;
                    builder.Color = Track;
                    builder.Quad(Lift(near - side), Lift(far - side), Lift(far + side), Lift(near + side));
                }
            }
        }
        return builder.Build("map tracks");

        void AddLog(Vector2 at, Vector2 across, int seed)
        {
            var end = across * (0.3f + 0.05f * (seed % 3));
            var height = Math.Max(Math.Max(GetHeight(at - end * 2), GetHeight(at + end * 2)), WaterLevel) + 0.16f;
            builder.Color = Log * (0.9f + 0.07f * (seed % 4));
            builder.Post(
                new Vector3(at.X - end.X, height, at.Y - end.Y),
                new Vector3(at.X + end.X, height, at.Y + end.Y),
                0.085f,
                0.085f,
                4
            );
        }

        Vector3 Lift(Vector2 at) => new(at.X, GetHeight(at) + 0.2f, at.Y);
    }

    /// <summary>The x of the river's middle at a z.</summary>
    public static float RiverAt(float z) =>
        18.2f + 2.4f * MathF.Sin((z - 7.4f) * 0.12f) - 0.9f * MathF.Sin((z - 7.4f) * 0.33f);

    /// <summary>A low spruce of two tiers, one unit high.</summary>
    public static void AddSpruce(MeshBuilder builder, Color color, float snow)
    {
        builder.Color = Color.Lerp(color, Palette.Snow, snow * 0.35f);
        builder.Post(new(0, 0.05f, 0), new(0, 0.75f, 0), 0.33f, 0, 5, capped: false);
        builder.Color = Color.Lerp(color * 1.15f, Palette.Snow, snow);
        builder.Post(new(0, 0.45f, 0), new(0, 1.05f, 0), 0.23f, 0, 5, capped: false);
    }

    public static void AddBirch(MeshBuilder builder, Color crown)
    {
        builder.Color = Palette.Bone;
        builder.Post(Vector3.Zero, new(0, 0.5f, 0), 0.05f, 0.04f, 3, capped: false);
        builder.Color = crown;
        builder.Lathe([new(0.04f, 0.35f), new(0.33f, 0.62f), new(0, 1.05f)], 5, capped: false);
    }

    static float Noise(Vector2 at, float frequency, float layer) =>
        CoherentNoise.Sway(at.X * frequency + layer * 17.3f, at.Y * frequency + layer * 5.1f) * 2 - 1;

    static float Step(float from, float to, float value) =>
        Math.Clamp((value - from) / (to - from), 0, 1) is var t ? t * t * (3 - 2 * t) : 0;

    static float RiverDistance(Vector2 at) => MathF.Abs(at.X - RiverAt(at.Y));

    static float MireWeight(Vector2 at) => Step(11, 6, Vector2.Distance(at, Mire) + Noise(at, 0.3f, 3) * 2);

    static float ForestWeight(Vector2 at) => Step(-0.32f, 0.12f, Noise(at, 0.11f, 4) + Noise(at, 0.3f, 5) * 0.4f);

    /// <summary>Rises over several faces: a sharp snow line would have their torn edges.</summary>
    static float SnowWeight(Vector3 at) =>
        Step(14, 20, at.Z + Noise(new(at.X, at.Z), 0.13f, 6) * 4 + at.Y * at.Y * 1.3f);

    static float ShoreWeight(Vector3 at) =>
        Math.Max(
            Step(0, -0.25f, at.Y),
            Step(4.1f, 3.1f, RiverDistance(new(at.X, at.Z)) + Noise(new(at.X, at.Z), 0.3f, 11) * 0.7f)
        );

    (Mesh, Mesh?) BuildChunk(int firstX, int firstZ)
    {
        var (land, water) = (new MeshBuilder(), new MeshBuilder());
        var random = new RandomSource(firstX * 1000 + firstZ);
        var corners = new Vector3[ChunkCells + 1, ChunkCells + 1];
        for (var z = 0; z <= ChunkCells; z++)
        for (var x = 0; x <= ChunkCells; x++)
        {
            var grid = new Vector3(firstX + x, 0, firstZ + z);
            var at = Min + (new Vector2(grid.X, grid.Z) + MeshBuilder.Scatter(grid, 1).AsVector2() * 0.28f) * CellSize;
            corners[x, z] = new Vector3(at.X, GetHeight(at), at.Y);
        }
        for (var z = 0; z < ChunkCells; z++)
        for (var x = 0; x < ChunkCells; x++)
        {
            var (a, b, c, d) = (corners[x, z], corners[x, z + 1], corners[x + 1, z + 1], corners[x + 1, z]);
            AddFace(land, random, a, b, c);
            AddFace(land, random, a, c, d);
            if (Math.Min(Math.Min(a.Y, b.Y), Math.Min(c.Y, d.Y)) < WaterLevel + 0.05f)
                water.Quad(OnWater(a), OnWater(b), OnWater(c), OnWater(d));
        }
        water.Paint(static (at, _, _) => WaterColor(new Vector2(at.X, at.Z)));
        return (land.Build("map land"), water.VertexCount > 0 ? water.Build("map water") : null);
    }

    static Vector3 OnWater(Vector3 at) => at with { Y = WaterLevel };

    static Color WaterColor(Vector2 at) =>
        Color.Lerp(
            Color.Lerp(DeepWater, ShallowWater, Step(0.9f, 2.4f, RiverDistance(at))),
            MireWater,
            MireWeight(at) * 2
        );

    void AddFace(MeshBuilder builder, RandomSource random, Vector3 a, Vector3 b, Vector3 c)
    {
        var center = (a + b + c) / 3;
        var at = new Vector2(center.X, center.Z);
        var slope = 1 - MathF.Abs(Vector3.Normalize(Vector3.Cross(b - a, c - a)).Y);
        var (mire, snow) = (MireWeight(at), SnowWeight(center));
        var forest = ForestWeight(at) * Step(2.8f, 4, DistanceToPoints(at));

        var color = Color.Lerp(
            Color.Lerp(Meadow, Heath, Step(-0.1f, 0.5f, Noise(at, 0.16f, 7))),
            ForestFloor,
            forest * 0.8f
        );
        color = Color.Lerp(color, Sand, ShoreWeight(center));
        color = Color.Lerp(color, Peat, mire * 0.9f);
        color = Color.Lerp(color, Palette.Stone, Step(1.3f, 2.4f, center.Y));
        color = Color.Lerp(color, Color.Lerp(Snow, SnowHollow, Step(0, -0.6f, Noise(at, 0.23f, 10))), snow);
        color = Color.Lerp(color, Palette.Stone * 0.9f, Step(0.17f, 0.3f, slope));
        builder.Color = color * random.Range(0.97f, 1.03f);
        builder.Triangle(a, b, c);

        var chance = forest * (1 - mire * 0.75f) * (1 - snow * 0.45f) * 0.8f + 0.02f;
        if (
            center.Y is > -0.1f and < 2.3f
            && slope < 0.22f
            && random.Value < chance
            && DistanceToPoints(at) > 2.8f
            && !IsOnTrack(at)
        )
            AddTree(builder, random, center, mire, snow);
        else if (
            center.Y is > 0 and < 2
            && random.Value < 0.012f + 0.03f * snow
            && DistanceToPoints(at) > 2.8f
            && !IsOnTrack(at)
        )
            AddStone(builder, random, center, snow);
    }

    static void AddStone(MeshBuilder builder, RandomSource random, Vector3 foot, float snow)
    {
        var size = new Vector3(random.Range(0.5f, 1.1f), random.Range(0.4f, 0.9f), random.Range(0.5f, 0.9f));
        builder.Color = Palette.Stone * random.Range(0.8f, 1);
        var first = builder.VertexCount;
        builder.Rock(foot, size, random.Range(0, 1000), detail: 0);
        builder.Paint((_, normal, color) => Color.Lerp(color, Snow, snow * Step(0.5f, 0.8f, normal.Y)), first);
    }

    static void AddTree(MeshBuilder builder, RandomSource random, Vector3 foot, float mire, float snow)
    {
        var birchShare = 0.07f + 0.85f * Step(9, 5, Vector2.Distance(new(foot.X, foot.Z), BirchWood));
        var offset = new Vector3(random.Range(-0.25f, 0.25f), -0.03f, random.Range(-0.25f, 0.25f));
        using var scope = builder.At(
            foot + offset,
            new Vector3(0, random.Range(0f, 360f), 0),
            random.Range(1.05f, 1.7f)
        );
        if (mire > 0.5f)
            MapLandmarks.AddSnag(builder);
        else if (snow < 0.2f && random.Value < birchShare)
            AddBirch(builder, Color.Lerp(Gold, Palette.Moss, random.Range(0, 0.5f)));
        else
            AddSpruce(builder, Color.Lerp(Palette.Spruce, Color.FromHex("#4A6B48"), random.Value), snow * 0.8f);
    }

    public float GetHeight(Vector2 at)
    {
        var height = Math.Max(0.02f, 0.25f + 0.6f * Noise(at, 0.12f, 1));
        var crags = 0.55f + 0.9f * (1 - MathF.Abs(Noise(at, 0.16f, 2))) * (0.7f + 0.3f * Noise(at, 0.45f, 8));
        foreach (var hill in Hills)
            height += hill.Height * Step(hill.Radius * 1.25f, 0, Vector2.Distance(at, hill.At)) * crags * 0.85f;
        var beyond = Math.Max(
            Math.Max(-25 - at.X, at.X - 37),
            Math.Max(at.Y - (at.X < 18 ? 28 : 36), (-27 - at.Y) * 0.4f)
        );
        height += Step(0, 10, beyond) * (crags * crags * 3.2f);
        // Drifts, whose shaded sides break up the white.
        height += Step(17, 22, at.Y) * 0.55f * (1 - MathF.Abs(Noise(at * new Vector2(0.6f, 1), 0.35f, 12)));
        height = float.Lerp(height, -0.2f + 0.75f * Noise(at, 0.42f, 9), MireWeight(at));
        height *= Step(2, 5, DistanceToPoints(at));
        var river = RiverDistance(at);
        return float.Lerp(-1, height * Step(1, 7, river), Step(1.1f, 2.9f, river));
    }

    float DistanceToPoints(Vector2 at)
    {
        var nearest = float.MaxValue;
        for (var i = 0; i < points.Count; i++)
            nearest = Math.Min(nearest, Vector2.DistanceSquared(at, points[i]));
        return MathF.Sqrt(nearest);
    }

    Vector2 OnTrack(int from, int to, float t)
    {
        var along = points[to] - points[from];
        return points[from] + along * t + new Vector2(along.Y, -along.X) * (0.04f * MathF.Sin(t * MathF.Tau));
    }

    bool IsOnTrack(Vector2 at)
    {
        foreach (var (from, to) in Tracks)
        {
            var along = points[to] - points[from];
            var t = Math.Clamp(Vector2.Dot(at - points[from], along) / along.LengthSquared(), 0, 1);
            if (Vector2.DistanceSquared(at, OnTrack(from, to, t)) < 0.8f)
                return true;
        }
        return false;
    }
}
