/*
 * Groups renderers into batches that can be drawn with one instanced call, and turns them into
 * draw calls for views and shadow maps. DrawList.Add puts a renderer into one batch per submesh,
 * and slots on the renderer link back to its items so that Refresh and Remove reach them without a
 * search. Each frame, Frame is set, moved renderers are refreshed and Prune runs; then the
 * collecting methods append visible instances to a stream and record the range as a DrawCall.
 * StaticVersion ties this to the cached static shadow map: it rises when an item in that map
 * changes or leaves.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>A renderer's index in a batch.</summary>
readonly record struct DrawSlot(Batch Batch, int Index);

/// <summary>One instanced draw: same mesh, material and shader values.</summary>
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
        /// <summary>
        /// Index into Owner.Slots of the entry that points back at this item. Together they form a
        /// two-way link, which must be kept intact whenever an item moves within the batch.
        /// </summary>
        public int Slot;
        public Bounds Bounds;
        public Instance Instance;

        /// <summary>Frame in which it was added or last changed.</summary>
        public long ChangedFrame;

        /// <summary>True when it is drawn into the cached static shadow map.</summary>
        public bool IsStatic;
    }

    readonly List<Item> items = [];
    /// <summary>
    /// Version of the mesh bounds that the items were last computed from; SyncMeshBounds compares
    /// it with the mesh.
    /// </summary>
    int boundsVersion = key.Mesh.BoundsVersion;

    public Key BatchKey { get; } = key;

    /// <summary>
    /// Views the list's own storage, so items can be changed in place by reference. Do not hold it
    /// across an Add or RemoveAt, which may replace or shift that storage.
    /// </summary>
    public Span<Item> Items => CollectionsMarshal.AsSpan(items);

    public void Add(Renderer owner)
    {
        // The renderer's slot is added first, so Slots.Count - 1 on the next line is the index of
        // that new entry.
        owner.Slots.Add(new DrawSlot(this, items.Count));
        items.Add(new Item { Owner = owner, Slot = owner.Slots.Count - 1 });
        Refresh(items.Count - 1);
    }

    public void RemoveAt(int index)
    {
        // Must happen before the item is overwritten, because removing a static item also makes
        // the cached shadow map outdated.
        MarkDynamic(ref Items[index]);
        // Fills the gap with the last item instead of shifting the rest. Removing index 0 from A,
        // B, C leaves C, B, and C's slot is rewritten to index 0. When the removed item is itself
        // the last, nothing moved and its slot is already gone, so no link is rewritten.
        var last = items[^1];
        items[index] = last;
        items.RemoveAt(items.Count - 1);
        if (index < items.Count)
            last.Owner.Slots[last.Slot] = new DrawSlot(this, index);
    }

    public void Refresh(int index)
    {
        ref var item = ref Items[index];
        MarkDynamic(ref item);
        item.ChangedFrame = list.Frame;
        item.Bounds = item.Owner.Bounds;
        // Streaming renderers write their own instances when they are collected, so no copy is
        // kept for them.
        if (!BatchKey.Streams)
            item.Instance = new Instance(item.Owner.Transform.LocalToWorld, item.Owner.Tint);
    }

    void MarkDynamic(ref Item item)
    {
        if (!item.IsStatic)
            return;
        // Clearing the flag makes the version rise once per static item, however often that item
        // is refreshed before the next classification.
        item.IsStatic = false;
        list.StaticVersion++;
    }

    /// <summary>Refreshes all items when the mesh's bounds have changed.</summary>
    public void SyncMeshBounds()
    {
        if (boundsVersion == BatchKey.Mesh.BoundsVersion)
            return;
        boundsVersion = BatchKey.Mesh.BoundsVersion;
        for (var i = 0; i < items.Count; i++)
            Refresh(i);
    }
}

/// <summary>View frustum as six planes.</summary>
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
        // With row vectors, each clip coordinate is the dot product of the point with a matrix
        // column. A point is inside when -w <= x <= w, so w + x >= 0 gives the left plane and w -
        // x >= 0 the right; y and z work alike. The planes stay unnormalised, since only the sign
        // of the result is used.
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var z = new Vector4(m.M13, m.M23, m.M33, m.M43);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        (left, right, bottom, top, near, far) = (w + x, w - x, w + y, w - y, w + z, w - z);
    }

    public bool Intersects(in Bounds box) =>
        Intersects(left, box)
        && Intersects(right, box)
        && Intersects(bottom, box)
        && Intersects(top, box)
        && Intersects(near, box)
        && Intersects(far, box);

    static bool Intersects(Vector4 side, in Bounds box)
    {
        var normal = side.AsVector3();
        // Tests the corner farthest along the plane's normal. With normal (1, 0, 0), W 5 and
        // centre x -6, an extent of 2 gives 1 and passes, while 0.5 gives -0.5 and fails. A box
        // near a frustum corner can pass all six tests and still be outside, which only costs a
        // needless draw.
        return Vector3.Dot(normal, box.Center) + Vector3.Dot(Vector3.Abs(normal), box.Extents) + side.W >= 0;
    }
}

/// <summary>
/// First and Count are a range of instances in the stream that was filled along with the call, so
/// the call is meaningful only with that stream.
/// </summary>
readonly record struct DrawCall(Batch Batch, int First, int Count, float Distance) : IComparable<DrawCall>
{
    /// <summary>Opaque calls sort front to back to reduce overdraw.</summary>
    public int CompareTo(DrawCall other)
    {
        var order = Batch.BatchKey.Material.Order.CompareTo(other.Batch.BatchKey.Material.Order);
        return order != 0 ? order : Distance.CompareTo(other.Distance);
    }
}

/// <summary>A transparent item, sorted back to front.</summary>
readonly record struct TransparentItem(Batch Batch, int Index, int Order, float Distance) : IComparable<TransparentItem>
{
    /// <summary>
    /// Lower orders come first; within an order the operands are swapped, so the farther item is
    /// drawn first.
    /// </summary>
    public int CompareTo(TransparentItem other) =>
        Order != other.Order ? Order.CompareTo(other.Order) : other.Distance.CompareTo(Distance);
}

/// <summary>All renderers of a world, batched incrementally so that a frame does not have to regroup them.</summary>
sealed class DrawList
{
    /// <summary>Frames without a change after which an item counts as static.</summary>
    const int StaticAfterFrames = 30;

    static readonly Keywords Dissolve = Keywords.Of("DISSOLVE");

    readonly Dictionary<Batch.Key, Batch> batches = [];
    /// <summary>
    /// Holds the same batches as the dictionary, for iteration by index. Add and Prune must change
    /// both together.
    /// </summary>
    readonly List<Batch> order = [];
    readonly List<TransparentItem> transparent = [];

    public long Frame { get; set; }

    /// <summary>Incremented when a static item changes.</summary>
    public int StaticVersion { get; set; }

    public void Add(Renderer renderer)
    {
        // Such a renderer gets no slots, so a later Remove finds nothing to do.
        if (renderer.Shape is not { } mesh || renderer.Materials.Count == 0)
            return;
        // A mesh reporting no submeshes still gets one batch, with index 0. If materials run out,
        // the last one repeats: three submeshes with two materials use 0, 1 and 1.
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

    public void Remove(Renderer renderer)
    {
        while (renderer.Slots.Count > 0)
        {
            // Taking slots from the end keeps the Slot index of the renderer's remaining items
            // valid. Emptied batches stay until Prune, so removing and re-adding a renderer in
            // between can reuse them.
            var (batch, index) = renderer.Slots[^1];
            renderer.Slots.RemoveAt(renderer.Slots.Count - 1);
            batch.RemoveAt(index);
        }
    }

    /// <summary>Refreshes bounds and removes empty batches. Call once per frame before culling.</summary>
    public void Prune()
    {
        // Runs backwards so that removing an entry does not make the loop skip the next one.
        for (var i = order.Count - 1; i >= 0; i--)
        {
            order[i].SyncMeshBounds();
            if (order[i].Items.Length > 0)
                continue;
            batches.Remove(order[i].BatchKey);
            order.RemoveAt(i);
        }
    }

    /// <summary>Collects all casters whose shadow falls into the view.</summary>
    public void CollectCasters(in CasterFilter filter, InstanceStream stream, List<DrawCall> calls)
    {
        foreach (var batch in order)
        {
            if (!Casts(batch))
                continue;
            var first = stream.Count;
            foreach (ref var item in batch.Items)
                if (filter.IsLit(item) && filter.FallsIntoView(item.Bounds))
                    Write(batch, ref item, stream);
            AddCall(batch, first, stream, calls);
        }
    }

    /// <summary>
    /// Reclassifies static items and collects all in the light's frustum, even off screen, since the map is cached.
    /// </summary>
    public void CollectStaticCasters(in CasterFilter filter, InstanceStream stream, List<DrawCall> calls)
    {
        foreach (var batch in order)
        {
            if (!Casts(batch) || !CanBeStatic(batch))
                continue;
            var first = stream.Count;
            foreach (ref var item in batch.Items)
            {
                // An item last changed in frame 100 becomes static from frame 130 on. The flag is
                // set even for items the light does not reach, and stays until MarkDynamic clears
                // it or this method runs again.
                item.IsStatic = Frame - item.ChangedFrame >= StaticAfterFrames;
                if (item.IsStatic && filter.IsLit(item))
                    Write(batch, ref item, stream);
            }
            AddCall(batch, first, stream, calls);
        }
    }

    /// <summary>Collects dynamic casters. Returns how many have become static since the last classification.</summary>
    public int CollectDynamicCasters(in CasterFilter filter, InstanceStream stream, List<DrawCall> calls)
    {
        var becameStatic = 0;
        foreach (var batch in order)
        {
            if (!Casts(batch))
                continue;
            var first = stream.Count;
            var canBeStatic = CanBeStatic(batch);
            foreach (ref var item in batch.Items)
            {
                if (item.IsStatic || !filter.IsLit(item) || !filter.FallsIntoView(item.Bounds))
                    continue;
                // Such an item is old enough but not yet in the cached map, so it is still drawn
                // here. Only lit items whose shadow falls into the view are counted.
                if (canBeStatic && Frame - item.ChangedFrame >= StaticAfterFrames)
                    becameStatic++;
                Write(batch, ref item, stream);
            }
            AddCall(batch, first, stream, calls);
        }
        return becameStatic;
    }

    public void Cull(
        in Frustum view,
        Vector3 eye,
        int mask,
        string? onlyTag,
        InstanceStream stream,
        List<DrawCall> opaqueCalls,
        List<DrawCall> transparentCalls
    )
    {
        foreach (var batch in order)
            if (onlyTag is not null && batch.BatchKey.Material.GetTag(onlyTag) is null)
                continue;
            else if (batch.BatchKey.Material.Blend == Blend.Opaque)
                Cull(batch, view, mask, eye, stream, opaqueCalls);
            else
                for (var i = 0; i < batch.Items.Length; i++)
                {
                    ref var item = ref batch.Items[i];
                    var distance = Vector3.DistanceSquared(eye, item.Bounds.Center);
                    // Transparent items are gathered over all batches first, because back to front
                    // order can interleave them.
                    if (IsShown(item, mask, distance) && view.Intersects(item.Bounds))
                        transparent.Add(
                            new TransparentItem(batch, i, batch.BatchKey.Material.Order + item.Owner.Order, distance)
                        );
                }
        opaqueCalls.Sort();

        transparent.Sort();
        for (var i = 0; i < transparent.Count; )
        {
            // Merges neighbours of the same batch into one call without disturbing the order:
            // sorted items from A, A, B, A give three calls. The distance of 0 is unused, as these
            // calls are already in drawing order and must not be sorted again.
            var (batch, first) = (transparent[i].Batch, stream.Count);
            for (; i < transparent.Count && transparent[i].Batch == batch; i++)
                Write(batch, ref batch.Items[transparent[i].Index], stream);
            if (stream.Count > first)
                transparentCalls.Add(new DrawCall(batch, first, stream.Count - first, 0));
        }
        // The list is kept between calls to reuse its memory, so it must be left empty.
        transparent.Clear();
    }

    static void Cull(Batch batch, in Frustum view, int mask, Vector3 eye, InstanceStream stream, List<DrawCall> calls)
    {
        var first = stream.Count;
        // The batch sorts by the smallest sum of squared distance and squared box diagonal among
        // its shown items. A unit cube at squared distance 4 scores 7, while a flat 100 by 100
        // ground under the eye scores about 20000 and is drawn later.
        var nearest = float.MaxValue;
        foreach (ref var item in batch.Items)
        {
            var distance = Vector3.DistanceSquared(eye, item.Bounds.Nearest(eye));
            if (!IsShown(item, mask, distance) || !view.Intersects(item.Bounds))
                continue;
            // Near objects first, but ground and hills last, since they lie behind everything else.
            nearest = Math.Min(nearest, distance + item.Bounds.Size.LengthSquared());
            Write(batch, ref item, stream);
        }
        AddCall(batch, first, stream, calls, nearest);
    }

    static bool Casts(Batch batch) =>
        batch.BatchKey is { CastsShadow: true, Material: { Blend: Blend.Opaque, IsOutline: false } };

    /// <summary>
    /// Streaming batches may produce different instances each time, and dissolving materials are
    /// also kept out of the cached map, so both are collected as dynamic casters.
    /// </summary>
    static bool CanBeStatic(Batch batch) =>
        !batch.BatchKey.Streams && (batch.BatchKey.Material.Keywords & Dissolve) == default;

    static void AddCall(Batch batch, int first, InstanceStream stream, List<DrawCall> calls, float distance = 0)
    {
        // Nothing may have been written, either because all items were culled or because a
        // streaming renderer added no instances.
        if (stream.Count > first)
            calls.Add(new DrawCall(batch, first, stream.Count - first, distance));
    }

    /// <summary>
    /// The shift binds tighter than the &amp;, so bit n of the mask stands for layer n: mask 5
    /// shows layers 0 and 2. A draw distance of 0 or less means no limit; otherwise squares are
    /// compared to avoid a root.
    /// </summary>
    static bool IsShown(in Batch.Item item, int mask, float distanceSquared) =>
        (mask >> item.Owner.Object.Layer & 1) != 0
        && (item.Owner.DrawDistance <= 0 || distanceSquared < item.Owner.DrawDistance * item.Owner.DrawDistance);

    static void Write(Batch batch, ref Batch.Item item, InstanceStream stream)
    {
        // A streaming renderer decides itself how many instances it adds, which is why callers
        // measure stream.Count instead of counting items.
        if (batch.BatchKey.Streams)
            item.Owner.Write(stream);
        else
            stream.Add(item.Instance);
    }
}
