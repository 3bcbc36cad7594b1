using System.Numerics;

namespace Emberhold.Platform.Navigation;

/// <summary>
/// How far one can see from a place, in each of many directions around it. It is at least as far as the truth: what it
/// hides cannot be seen, what it does not hide has to be looked at. The default one hides nothing.
/// </summary>
readonly ref struct Horizon(Vector2 place, Span<float> sight)
{
    /// <summary>A power of two.</summary>
    public const int Sectors = 128;

    const int Last = Sectors - 1;

    /// <summary>Sectors on either side.</summary>
    const int PointWidth = 3;

    readonly Span<float> sight = sight;

    public void Clear() => sight.Fill(float.PositiveInfinity);

    /// <summary>Something fills all directions from the right one to the left one, up to this distance.</summary>
    public void Cover(Vector2 right, Vector2 left, float distance)
    {
        var first = (int)SectorOf(right - place);
        var count = ((int)SectorOf(left - place) - first) & Last;
        // The sectors at both ends are filled only in part.
        for (var i = 1; i < count; i++)
        {
            ref var seen = ref sight[(first + i) & Last];
            seen = MathF.Min(seen, distance);
        }
    }

    /// <summary>As if something stood there that fills the directions close to it.</summary>
    public void Cover(Vector2 point, float distance)
    {
        var middle = (int)SectorOf(point - place);
        for (var i = middle - PointWidth; i <= middle + PointWidth; i++)
        {
            ref var seen = ref sight[i & Last];
            seen = MathF.Min(seen, distance);
        }
    }

    /// <summary>After all one looks at least this far towards the point.</summary>
    public void Open(Vector2 point, float distance)
    {
        ref var seen = ref sight[(int)SectorOf(point - place)];
        seen = MathF.Max(seen, distance);
    }

    public bool IsHidden(Vector2 point)
    {
        var way = point - place;
        var seen = sight[(int)SectorOf(way)];
        return seen * seen < way.LengthSquared();
    }

    /// <summary>Nothing of the box can be seen.</summary>
    public bool IsHidden(Vector2 min, Vector2 max)
    {
        if (sight.IsEmpty)
            return false;
        var middle = (min + max) / 2 - place;
        var half = (max - min) / 2;
        var nearest = Vector2.Max(Vector2.Abs(middle) - half, Vector2.Zero).Length();
        // The directions of the circle around it. Close by they are too many to tell.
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

    /// <summary>Anticlockwise, in equal parts of the way around a square that stands on its tip: no angles needed.</summary>
    static float SectorOf(Vector2 way)
    {
        var part = way.Y / (MathF.Abs(way.X) + MathF.Abs(way.Y));
        var sector = ((way.X >= 0 ? part : 2 - part) + 1) * (Sectors / 4);
        return sector < Sectors ? sector : 0;
    }
}
