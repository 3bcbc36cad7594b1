/*
 * Gives distinct keywords bit positions in order of first use, from one table shared by the
 * process, so sets combine as plain integers. Positions can differ between runs, so do not store
 * them. With and Has also go through Of, so even a query can use up a position.
 */
namespace Emberhold.Platform.Drawing;

/// <summary>Bit set of shader keywords; at most 64 distinct ones can exist.</summary>
readonly record struct Keywords(ulong Bits)
{
    static readonly Dictionary<string, int> Known = [];

    public static Keywords operator |(Keywords a, Keywords b) => new(a.Bits | b.Bits);

    public static Keywords operator &(Keywords a, Keywords b) => new(a.Bits & b.Bits);

    public static Keywords Of(string keyword)
    {
        lock (Known)
        {
            if (!Known.TryGetValue(keyword, out var bit))
            {
                if (Known.Count == 64)
                    throw new InvalidOperationException($"Too many shader keywords to add {keyword}");
                // Count is read before the insertion, so the third keyword gets bit 2 and value 4.
                Known[keyword] = bit = Known.Count;
            }
            return new Keywords(1UL << bit);
        }
    }

    public Keywords With(string keyword, bool on) => new(on ? Bits | Of(keyword).Bits : Bits & ~Of(keyword).Bits);

    public bool Has(string keyword) => (Bits & Of(keyword).Bits) != 0;

    public IEnumerable<string> Names()
    {
        var bits = Bits;
        // The array is built inside the lock, since a lazy query would read Known after its
        // release.
        lock (Known)
            return Known.Where(pair => (bits >> pair.Value & 1) != 0).Select(pair => pair.Key).ToArray();
    }
}
