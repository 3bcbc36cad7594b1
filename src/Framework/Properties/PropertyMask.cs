/*
 * Tracks which children changed in a cycle, with bit n standing for the child registered under
 * index n. CompositeProperty registers children as they are added, sets their bits as they change,
 * writes the mask ahead of the deltas and clears it when the cycle ends. The receiver reads the
 * mask first to learn which deltas follow. Both directions yield children in ascending index
 * order, which keeps the unlabelled deltas aligned.
 */
using System.Collections;
using System.Numerics;
using Emberhold.Framework.Codecs;

namespace Emberhold.Framework.Properties;

/// <summary>
/// Dirty bit mask over a composite's children. It is serialized without a length, as both sides know the child count,
/// and the last word is shortened to fit.
/// </summary>
public sealed class PropertyMask : IEnumerable<IProperty>
{
    const int WordSize = 64;

    readonly List<ulong> masks = [];
    readonly Dictionary<string, int> indexesCache = [];
    readonly Dictionary<int, IProperty> propertyCache = [];
    /// <summary>
    /// Highest registered index plus one, or the constructor's size if that is larger. It decides
    /// how many bytes are written and read.
    /// </summary>
    int size;

    public PropertyMask(int size = 0) => UpdateSize(size);

    public void AddProperty(IProperty property, int index)
    {
        if (index < 0)
            throw new ArgumentException("index < 0");
        // Add throws on a duplicate id or index, so a child cannot take over the bit of another.
        indexesCache.Add(property.Id, index);
        propertyCache.Add(index, property);
        UpdateSize(index + 1);
    }

    public void Set(IProperty property)
    {
        var index = indexesCache[property.Id];
        // A ulong shift uses only the low six bits of its count, so index 70 sets bit 6 of word 1.
        masks[index / WordSize] |= 1UL << index;
    }

    public void Unset(IProperty property)
    {
        var index = indexesCache[property.Id];
        masks[index / WordSize] &= ~(1UL << index);
    }

    public bool GetState(IProperty property)
    {
        var index = indexesCache[property.Id];
        return (masks[index / WordSize] & (1UL << index)) != 0;
    }

    public void Clear()
    {
        for (var i = 0; i < masks.Count; i++)
            masks[i] = 0;
    }

    public void Write(BinaryWriteStream stream)
    {
        // With 70 children, word 0 goes out as a long and word 1, which has 6 bits in use, as a
        // byte. ReadWord must choose its widths by the same limits.
        for (var i = 0; i < masks.Count; i++)
            switch (BitsOf(i))
            {
                case <= 8:
                    stream.WriteByte((byte)masks[i]);
                    break;
                case <= 16:
                    stream.WriteShort((short)masks[i]);
                    break;
                case <= 32:
                    stream.WriteInt((int)masks[i]);
                    break;
                default:
                    stream.WriteLong((long)masks[i]);
                    break;
            }
    }

    /// <summary>
    /// Reads a mask and returns the children whose deltas follow. Their bits are merged with the local ones until the
    /// cycle ends.
    /// </summary>
    public IEnumerable<IProperty> Read(BinaryReadStream stream) => Properties(ReadIndexes(stream));

    /// <summary>Like <see cref="Read"/>, but also covers children that are not registered yet.</summary>
    public IEnumerable<int> ReadIndexes(BinaryReadStream stream)
    {
        // Received bits are kept apart from the local ones, so that a child with only a pending
        // local change is not returned and no delta is expected for it.
        var received = new ulong[masks.Count];
        for (var i = 0; i < received.Length; i++)
        {
            received[i] = ReadWord(stream, BitsOf(i));
            masks[i] |= received[i];
        }

        // The words have been consumed by now, although the indexes are produced lazily, so the
        // stream already stands at the first delta.
        return Indexes(received);
    }

    public IEnumerable<int> GetIndexes() => Indexes(masks);

    public IEnumerator<IProperty> GetEnumerator() => Properties(GetIndexes()).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    void UpdateSize(int size)
    {
        // Only grows, and adds zero words, so bits already set survive. Size 0 adds no word, and
        // an empty composite's mask then writes nothing.
        this.size = Math.Max(this.size, size);
        while (masks.Count * WordSize < this.size)
            masks.Add(0);
    }

    int BitsOf(int word) => Math.Min(size - word * WordSize, WordSize);

    static ulong ReadWord(BinaryReadStream stream, int bits)
    {
        switch (bits)
        {
            case <= 8:
                stream.TryReadByte(out var oneByte, 0);
                return oneByte;
            case <= 16:
                stream.TryReadShort(out var twoBytes, 0);
                // Going through the unsigned type prevents sign extension: a short of -1 would
                // otherwise set all 64 bits instead of the low 16.
                return (ushort)twoBytes;
            case <= 32:
                stream.TryReadInt(out var fourBytes, 0);
                return (uint)fourBytes;
            default:
                stream.TryReadLong(out var eightBytes, 0);
                return (ulong)eightBytes;
        }
    }

    IEnumerable<IProperty> Properties(IEnumerable<int> indexes)
    {
        foreach (var index in indexes)
            if (propertyCache.TryGetValue(index, out var property))
                yield return property;
    }

    IEnumerable<int> Indexes(IReadOnlyList<ulong> masks)
    {
        // Clearing the lowest set bit each time gives ascending order: binary 1010 yields 1, then
        // 3.
        for (var i = 0; i < masks.Count; i++)
        for (var bits = masks[i]; bits != 0; bits &= bits - 1)
        {
            var index = i * WordSize + BitOperations.TrailingZeroCount(bits);
            // Ignores padding bits in a received word: 6 children travel in a byte that has 2 to
            // spare.
            if (index < size)
                yield return index;
        }
    }
}
