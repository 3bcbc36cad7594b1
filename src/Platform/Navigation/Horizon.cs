using System.Numerics;

namespace Emberhold.Platform.Navigation;

/// <summary>
/// Conservative occlusion buffer: an upper bound of the sight distance in each angular sector around a point. Anything
/// it does not hide still needs an exact test. The default value hides nothing.
/// </summary>
readonly ref struct Horizon(Vector2 origin, Span<float> sight)
{
    /// <summary>A power of two.</summary>
    public const int Sectors = 128;

    const int Last = Sectors - 1;

    /// <summary>Half width, in sectors, of a point occluder.</summary>
    const int PointWidth = 3;

    readonly Span<float> sight = sight;

    public void Clear() => sight.Fill(float.PositiveInfinity);

    /// <summary>Occludes all directions between the right and left points beyond the distance.</summary>
    public void Occlude(Vector2 right, Vector2 left, float distance)
    {
        var first = (int)SectorOf(right - origin);
        var count = ((int)SectorOf(left - origin) - first) & Last;
        // The two end sectors are only partly covered.
        for (var i = 1; i < count; i++)
        {
            ref var range = ref sight[(first + i) & Last];
            range = MathF.Min(range, distance);
        }
    }

    /// <summary>Occludes the sectors around a point beyond the distance.</summary>
    public void Occlude(Vector2 point, float distance)
    {
        var middle = (int)SectorOf(point - origin);
        for (var i = middle - PointWidth; i <= middle + PointWidth; i++)
        {
            ref var range = ref sight[i & Last];
            range = MathF.Min(range, distance);
        }
    }

    /// <summary>Extends the sight distance towards a point to at least this value.</summary>
    public void Open(Vector2 point, float distance)
    {
        ref var range = ref sight[(int)SectorOf(point - origin)];
        range = MathF.Max(range, distance);
    }

    public bool IsHidden(Vector2 point)
    {
        var direction = point - origin;
        var range = sight[(int)SectorOf(direction)];
        return range * range < direction.LengthSquared();
    }

    /// <summary>Whether the whole box is occluded.</summary>
    public bool IsHidden(Vector2 min, Vector2 max)
    {
        if (sight.IsEmpty)
            return false;
        var middle = (min + max) / 2 - origin;
        var half = (max - min) / 2;
        var nearest = Vector2.Max(Vector2.Abs(middle) - half, Vector2.Zero).Length();
        // Use the sectors of the bounding circle. Very close boxes count as visible.
        var width = half.Length() / middle.Length();
        if (nearest == 0 || width > 0.7f)
            return false;
        var sector = SectorOf(middle);
        var spread = width * (1.15f * Sectors / 4);
        var last = (int)(sector + spread + Sectors);
        for (var i = (int)(sector - spread + Sectors); i <= last; i++)
            if (sight[i & Last] >= nearest)
                return false;
        return true;
    }

    /// <summary>Counter-clockwise diamond angle, which needs no trigonometry.</summary>
    static float SectorOf(Vector2 direction)
    {
        var part = direction.Y / (MathF.Abs(direction.X) + MathF.Abs(direction.Y));
        var sector = ((direction.X >= 0 ? part : 2 - part) + 1) * (Sectors / 4);
        return sector < Sectors ? sector : 0;
    }
}
