/*
 * Stores uniform values in a small array of entries keyed by integer ids, which a static table
 * hands out per name. The setters go through Find, which returns an existing entry or appends one,
 * while the getters and ShaderProgram read through TryGet. Both search linearly, which suits short
 * lists. An entry has a vector slot and a reference slot, and a setter writes just one of them.
 */
using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// Uniform values by name, used globally, per material and per renderer; the most specific wins. Name ids are never 0.
/// </summary>
public sealed class ShaderValues
{
    /// <summary>
    /// Shared by all instances, so an id means the same name in each layer. Racing threads may run
    /// the factory twice for one name, which skips a number, but only one id is kept.
    /// </summary>
    static readonly ConcurrentDictionary<string, int> Ids = new();
    static int lastId;

    Entry[] entries = [];
    int count;

    struct Entry
    {
        public int Id;
        public Vector4 Vector;

        /// <summary>A texture or a boxed matrix.</summary>
        public object? Reference;
    }

    /// <summary>Cache the id for values set every frame.</summary>
    public static int Id(string name) => Ids.GetOrAdd(name, static _ => Interlocked.Increment(ref lastId));

    /// <summary>
    /// Fills all four components, so a value of 2 reaches a vec3 uniform as (2, 2, 2).
    /// </summary>
    public void Set(int id, float value) => Find(id).Vector = new Vector4(value);

    public void Set(string name, float value) => Set(Id(name), value);

    public void Set(int id, Vector4 value) => Find(id).Vector = value;

    public void Set(string name, Vector4 value) => Set(Id(name), value);

    /// <summary>
    /// Null still leaves an entry, so TryGet succeeds and less specific layers are not consulted.
    /// </summary>
    public void Set(int id, Texture? value) => Find(id).Reference = value;

    public void Set(string name, Texture? value) => Set(Id(name), value);

    public void Set(int id, in Matrix4x4 value)
    {
        ref var entry = ref Find(id);
        // Writing into the existing box avoids an allocation per update. This requires that no
        // other instance shares the box.
        if (entry.Reference is StrongBox<Matrix4x4> box)
            box.Value = value;
        else
            entry.Reference = new StrongBox<Matrix4x4>(value);
    }

    public void Set(string name, in Matrix4x4 value) => Set(Id(name), value);

    /// <summary>Returns 0 when unset.</summary>
    public float GetFloat(int id) => GetVector(id).X;

    public float GetFloat(string name) => GetFloat(Id(name));

    public Vector4 GetVector(int id) => TryGet(id, out var vector, out _) ? vector : default;

    public Vector4 GetVector(string name) => GetVector(Id(name));

    public Texture? GetTexture(int id) => TryGet(id, out _, out var texture) ? texture as Texture : null;

    public Texture? GetTexture(string name) => GetTexture(Id(name));

    public Matrix4x4 GetMatrix(string name) =>
        TryGet(Id(name), out _, out var box) && box is StrongBox<Matrix4x4> matrix ? matrix.Value : Matrix4x4.Identity;

    public void Clear()
    {
        // Drops the references and leaves blank slots, which Find relies on when it appends. The
        // capacity is kept.
        Array.Clear(entries, 0, count);
        count = 0;
    }

    public void CopyFrom(ShaderValues other)
    {
        Clear();
        // Matrices go through Set to get a box of their own; with a shared box, a later Set on one
        // instance would change the other.
        for (var i = 0; i < other.count; i++)
            if (other.entries[i].Reference is StrongBox<Matrix4x4> box)
                Set(other.entries[i].Id, box.Value);
            else
                Find(other.entries[i].Id) = other.entries[i];
    }

    internal bool TryGet(int id, out Vector4 vector, out object? reference)
    {
        for (var i = 0; i < count; i++)
            if (entries[i].Id == id)
            {
                (vector, reference) = (entries[i].Vector, entries[i].Reference);
                return true;
            }
        (vector, reference) = (default, null);
        return false;
    }

    /// <summary>
    /// The result points into the current array, so use it before the next Find, which may replace
    /// that array.
    /// </summary>
    ref Entry Find(int id)
    {
        for (var i = 0; i < count; i++)
            if (entries[i].Id == id)
                return ref entries[i];
        // Capacity grows from 0 to 4, then 8, then 16.
        if (count == entries.Length)
            Array.Resize(ref entries, Math.Max(4, count * 2));
        entries[count].Id = id;
        return ref entries[count++];
    }
}
