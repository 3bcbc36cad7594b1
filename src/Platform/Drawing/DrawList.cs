using System.Numerics;
using System.Runtime.InteropServices;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>Where a renderer stands in a batch.</summary>
readonly record struct DrawSlot(Batch Batch, int Index);

/// <summary>All that is drawn in one go: same mesh, same material, same values.</summary>
sealed class Batch(DrawList list, Batch.Key key)
{
    public readonly record struct Key(
        Mesh Mesh,
        int SubMesh,
        Material Material,
        ShaderValues? Overrides,
        bool CastsShadow,
        bool ReceivesShadow,
        bool Streams
    );

    public struct Item
    {
        public Renderer Owner;
        public int Slot;
        public Bounds Bounds;
        public Instance Instance;

        /// <summary>The frame in which it came or last changed.</summary>
        public long Since;

        /// <summary>Its shadow is in the lasting map.</summary>
        public bool IsResting;
    }

    readonly List<Item> items = [];
    int boundsVersion = key.Mesh.BoundsVersion;

    public Key What { get; } = key;

    public Span<Item> Items => CollectionsMarshal.AsSpan(items);

    public void Add(Renderer owner)
    {
        owner.Slots.Add(new DrawSlot(this, items.Count));
        items.Add(new Item { Owner = owner, Slot = owner.Slots.Count - 1 });
        Refresh(items.Count - 1);
    }

    public void RemoveAt(int index)
    {
        Disturb(ref Items[index]);
        var last = items[^1];
        items[index] = last;
        items.RemoveAt(items.Count - 1);
        if (index < items.Count)
            last.Owner.Slots[last.Slot] = new DrawSlot(this, index);
    }

    public void Refresh(int index)
    {
        ref var item = ref Items[index];
        Disturb(ref item);
        item.Since = list.Frame;
        item.Bounds = item.Owner.Bounds;
        if (!What.Streams)
            item.Instance = new Instance(item.Owner.Transform.LocalToWorld, item.Owner.Tint);
    }

    void Disturb(ref Item item)
    {
        if (!item.IsResting)
            return;
        item.IsResting = false;
        list.RestingVersion++;
    }

    /// <summary>A mesh that got another size has it everywhere.</summary>
    public void FollowMesh()
    {
        if (boundsVersion == What.Mesh.BoundsVersion)
            return;
        boundsVersion = What.Mesh.BoundsVersion;
        for (var i = 0; i < items.Count; i++)
            Refresh(i);
    }
}

/// <summary>The six sides of what a camera sees.</summary>
readonly struct Frustum
{
    readonly Vector4 left;
    readonly Vector4 right;
    readonly Vector4 bottom;
    readonly Vector4 top;
    readonly Vector4 near;
    readonly Vector4 far;

    public Frustum(in Matrix4x4 m)
    {
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var z = new Vector4(m.M13, m.M23, m.M33, m.M43);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        (left, right, bottom, top, near, far) = (w + x, w - x, w + y, w - y, w + z, w - z);
    }

    public bool Sees(in Bounds box) =>
        Sees(left, box) && Sees(right, box) && Sees(bottom, box) && Sees(top, box) && Sees(near, box) && Sees(far, box);

    static bool Sees(Vector4 side, in Bounds box)
    {
        var way = side.AsVector3();
        return Vector3.Dot(way, box.Center) + Vector3.Dot(Vector3.Abs(way), box.Extents) + side.W >= 0;
    }
}

/// <summary>One call to the graphics card.</summary>
readonly record struct DrawCall(Batch Batch, int First, int Count, float Distance) : IComparable<DrawCall>
{
    /// <summary>Solid things from near to far: what is hidden is never painted.</summary>
    public int CompareTo(DrawCall other)
    {
        var order = Batch.What.Material.Order.CompareTo(other.Batch.What.Material.Order);
        return order != 0 ? order : Distance.CompareTo(other.Distance);
    }
}

/// <summary>One clear thing, waiting for its turn from far to near.</summary>
readonly record struct ClearThing(Batch Batch, int Index, int Order, float Distance) : IComparable<ClearThing>
{
    public int CompareTo(ClearThing other) =>
        Order != other.Order ? Order.CompareTo(other.Order) : other.Distance.CompareTo(Distance);
}

/// <summary>Everything visible of a world, sorted into batches as it comes and goes, so that a frame has nothing to sort.</summary>
sealed class DrawList
{
    /// <summary>Frames without a change after which a thing is at rest.</summary>
    const int Rest = 30;

    static readonly Keywords Crumbling = Keywords.Of("DISSOLVE");

    readonly Dictionary<Batch.Key, Batch> batches = [];
    readonly List<Batch> order = [];
    readonly List<ClearThing> clear = [];

    public long Frame { get; set; }

    /// <summary>Grows when something changes that was at rest.</summary>
    public int RestingVersion { get; set; }

    public void Join(Renderer renderer)
    {
        if (renderer.Shape is not { } mesh || renderer.Materials.Count == 0)
            return;
        for (var i = 0; i < Math.Max(1, mesh.SubMeshCount); i++)
        {
            var material = renderer.Materials[Math.Min(i, renderer.Materials.Count - 1)];
            var key = new Batch.Key(
                mesh,
                i,
                material,
                renderer.Overrides,
                renderer.CastsShadow,
                renderer.ReceivesShadow,
                renderer.Streams
            );
            if (!batches.TryGetValue(key, out var batch))
            {
                batches[key] = batch = new Batch(this, key);
                order.Add(batch);
            }
            batch.Add(renderer);
        }
    }

    public void Leave(Renderer renderer)
    {
        while (renderer.Slots.Count > 0)
        {
            var (batch, index) = renderer.Slots[^1];
            renderer.Slots.RemoveAt(renderer.Slots.Count - 1);
            batch.RemoveAt(index);
        }
    }

    /// <summary>Once a frame, before anything is chosen.</summary>
    public void Tidy()
    {
        for (var i = order.Count - 1; i >= 0; i--)
        {
            order[i].FollowMesh();
            if (order[i].Items.Length > 0)
                continue;
            batches.Remove(order[i].What);
            order.RemoveAt(i);
        }
    }

    /// <summary>All that throws a shadow into the picture.</summary>
    public void ChooseCasters(in CasterChoice wanted, InstanceStream stream, List<DrawCall> calls)
    {
        foreach (var batch in order)
        {
            if (!Casts(batch))
                continue;
            var first = stream.Count;
            foreach (ref var item in batch.Items)
                if (wanted.IsLit(item) && wanted.FallsIntoView(item.Bounds))
                    Write(batch, ref item, stream);
            Call(batch, first, stream, calls);
        }
    }

    /// <summary>
    /// Decides what is at rest, and takes all of it that the sun sees: in view or not, since the picture may move on.
    /// </summary>
    public void ChooseResting(in CasterChoice wanted, InstanceStream stream, List<DrawCall> calls)
    {
        foreach (var batch in order)
        {
            if (!Casts(batch) || !CanRest(batch))
                continue;
            var first = stream.Count;
            foreach (ref var item in batch.Items)
            {
                item.IsResting = Frame - item.Since >= Rest;
                if (item.IsResting && wanted.IsLit(item))
                    Write(batch, ref item, stream);
            }
            Call(batch, first, stream, calls);
        }
    }

    /// <summary>The others. Gives the number of those that have come to rest since.</summary>
    public int ChooseMoving(in CasterChoice wanted, InstanceStream stream, List<DrawCall> calls)
    {
        var rested = 0;
        foreach (var batch in order)
        {
            if (!Casts(batch))
                continue;
            var first = stream.Count;
            var canRest = CanRest(batch);
            foreach (ref var item in batch.Items)
            {
                if (item.IsResting || !wanted.IsLit(item) || !wanted.FallsIntoView(item.Bounds))
                    continue;
                if (canRest && Frame - item.Since >= Rest)
                    rested++;
                Write(batch, ref item, stream);
            }
            Call(batch, first, stream, calls);
        }
        return rested;
    }

    public void Choose(
        in Frustum view,
        Vector3 eye,
        int mask,
        string? onlyTag,
        InstanceStream stream,
        List<DrawCall> solidCalls,
        List<DrawCall> clearCalls
    )
    {
        foreach (var batch in order)
            if (onlyTag is not null && batch.What.Material.GetTag(onlyTag) is null)
                continue;
            else if (batch.What.Material.Blend == Blend.Solid)
                Choose(batch, view, mask, eye, stream, solidCalls);
            else
                for (var i = 0; i < batch.Items.Length; i++)
                {
                    ref var item = ref batch.Items[i];
                    var distance = Vector3.DistanceSquared(eye, item.Bounds.Center);
                    if (IsShown(item, mask, distance) && view.Sees(item.Bounds))
                        clear.Add(new ClearThing(batch, i, batch.What.Material.Order + item.Owner.Order, distance));
                }
        solidCalls.Sort();

        clear.Sort();
        for (var i = 0; i < clear.Count; )
        {
            var (batch, first) = (clear[i].Batch, stream.Count);
            for (; i < clear.Count && clear[i].Batch == batch; i++)
                Write(batch, ref batch.Items[clear[i].Index], stream);
            if (stream.Count > first)
                clearCalls.Add(new DrawCall(batch, first, stream.Count - first, 0));
        }
        clear.Clear();
    }

    static void Choose(Batch batch, in Frustum view, int mask, Vector3 eye, InstanceStream stream, List<DrawCall> calls)
    {
        var first = stream.Count;
        var nearest = float.MaxValue;
        foreach (ref var item in batch.Items)
        {
            var distance = Vector3.DistanceSquared(eye, item.Bounds.Nearest(eye));
            if (!IsShown(item, mask, distance) || !view.Sees(item.Bounds))
                continue;
            // What is near comes first, but ground and hills come last: they lie behind all the rest.
            nearest = Math.Min(nearest, distance + item.Bounds.Size.LengthSquared());
            Write(batch, ref item, stream);
        }
        Call(batch, first, stream, calls, nearest);
    }

    static bool Casts(Batch batch) =>
        batch.What is { CastsShadow: true, Material: { Blend: Blend.Solid, IsOutline: false } };

    static bool CanRest(Batch batch) => !batch.What.Streams && (batch.What.Material.Keywords & Crumbling) == default;

    static void Call(Batch batch, int first, InstanceStream stream, List<DrawCall> calls, float distance = 0)
    {
        if (stream.Count > first)
            calls.Add(new DrawCall(batch, first, stream.Count - first, distance));
    }

    static bool IsShown(in Batch.Item item, int mask, float distanceSquared) =>
        (mask >> item.Owner.Object.Layer & 1) != 0
        && (item.Owner.Reach <= 0 || distanceSquared < item.Owner.Reach * item.Owner.Reach);

    static void Write(Batch batch, ref Batch.Item item, InstanceStream stream)
    {
        if (batch.What.Streams)
            item.Owner.Write(stream);
        else
            stream.Add(item.Instance);
    }
}
