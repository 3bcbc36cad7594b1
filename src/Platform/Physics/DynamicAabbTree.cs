/*
 * Stores items in a binary tree of bounding boxes and finds those whose fattened box meets a still
 * or swept box. Nodes live in one array and refer to each other by index, so a leaf's index serves
 * as its id until it is removed. Add and Move place a leaf beside the sibling that looks cheapest
 * by surface area, then Refit walks up to the root, rotating and refitting each ancestor. Queries
 * follow the same links without a stack, and so must finish before the tree is changed.
 */
using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Physics;

/// <summary>
/// Dynamic AABB tree: the broad phase for raycasts and overlaps. Leaves are fattened by a margin so that small moves
/// are free; callers run the exact test on each result.
/// </summary>
sealed class DynamicAabbTree<T>
{
    const int None = -1;

    Node[] nodes = new Node[16];
    int root = None;
    /// <summary>
    /// Head of the list of freed nodes, which are chained through their Parent field.
    /// </summary>
    int free = None;
    /// <summary>
    /// Number of slots handed out so far, freed ones included; slots from here on are untouched.
    /// </summary>
    int used;

    struct Node
    {
        public Vector3 Min;
        public Vector3 Max;
        public int Parent;
        public int Left;
        public int Right;
        /// <summary>
        /// Meaningful for leaves only; inner nodes leave it at its default.
        /// </summary>
        public T Item;

        public readonly bool IsLeaf => Left == None;
    }

    /// <summary>Returns the leaf id used by <see cref="Move"/> and <see cref="Remove"/>.</summary>
    public int Add(T item, Bounds bounds, float margin)
    {
        var leaf = AllocateNode();
        // Taken after allocation, which may replace the array, and not used after Insert, which
        // may do so again.
        ref var node = ref nodes[leaf];
        node.Item = item;
        // Must be set explicitly: a fresh node holds 0, which is a valid index.
        node.Left = node.Right = None;
        SetBox(ref node, bounds, margin);
        Insert(leaf);
        return leaf;
    }

    public void Move(int leaf, Bounds bounds, float margin)
    {
        ref var node = ref nodes[leaf];
        var (min, max) = (bounds.Min, bounds.Max);
        // Nothing to do while the new bounds fit the stored fat box. With margin 0.1, bounds 0 to
        // 1 are stored as -0.1 to 1.1: a shift of 0.05 stays inside, a shift of 0.2 reaches 1.2
        // and reinserts the leaf.
        if (Vector3.Min(min, node.Min) == node.Min && Vector3.Max(max, node.Max) == node.Max)
            return;
        Detach(leaf);
        SetBox(ref node, bounds, margin);
        Insert(leaf);
    }

    /// <summary>
    /// The id goes back to the free list and may be given to the next node, so the caller must
    /// forget it.
    /// </summary>
    public void Remove(int leaf)
    {
        Detach(leaf);
        FreeNode(leaf);
    }

    /// <summary>Queries the leaves that a swept box may hit. A zero direction makes it an overlap query.</summary>
    public Query Sweep(Bounds box, Vector3 direction, float maxDistance) => new(this, box, direction, maxDistance);

    public Query Overlap(Bounds box) => new(this, box, Vector3.Zero, 0);

    /// <summary>Stackless traversal in no particular order. The tree must not change meanwhile.</summary>
    public ref struct Query
    {
        readonly DynamicAabbTree<T> tree;
        readonly Vector3 origin;
        readonly Vector3 extents;
        readonly Vector3 inverseDirection;
        int at;

        internal Query(DynamicAabbTree<T> tree, Bounds box, Vector3 direction, float maxDistance)
        {
            this.tree = tree;
            origin = box.Center;
            extents = box.Extents;
            inverseDirection = new Vector3(Inverse(direction.X), Inverse(direction.Y), Inverse(direction.Z));
            MaxDistance = maxDistance;
            at = tree.root;
        }

        /// <summary>May be shortened during traversal after a hit.</summary>
        public float MaxDistance { get; set; }

        /// <summary>
        /// Each call resumes at the stored position. A hit on an inner node leads to its left
        /// child; a miss or a leaf leads to the next subtree.
        /// </summary>
        public bool Next(out T item)
        {
            var nodes = tree.nodes;
            while (at != None)
            {
                ref var node = ref nodes[at];
                var intersects = Intersects(node.Min, node.Max);
                if (intersects && !node.IsLeaf)
                {
                    at = node.Left;
                    continue;
                }
                // Advances before returning, so the next call does not find the same leaf again.
                at = tree.After(at);
                if (!intersects)
                    continue;
                item = node.Item;
                return true;
            }
            item = default!;
            return false;
        }

        readonly bool Intersects(Vector3 min, Vector3 max)
        {
            // Growing the node by the query's extents reduces the swept box to a ray from its
            // centre. For extent 0.5, a node from 2 to 3 and direction 1, the ray enters at 1.5
            // and leaves at 3.5. With a zero direction the huge inverse puts the entry far beyond
            // the distance of 0 unless the boxes meet.
            var first = (min - extents - origin) * inverseDirection;
            var second = (max + extents - origin) * inverseDirection;
            var enter = Vector3.Min(first, second);
            var leave = Vector3.Max(first, second);
            var from = MathF.Max(MathF.Max(enter.X, enter.Y), MathF.Max(enter.Z, 0));
            return from <= MaxDistance && from <= MathF.Min(leave.X, MathF.Min(leave.Y, leave.Z));
        }

        // Stays finite: 0 × infinity would give NaN when the ray lies in a slab's plane.
        static float Inverse(float component) => MathF.Abs(component) < 1e-20f ? 1e20f : 1 / component;
    }

    /// <summary>The next node in depth-first order, skipping this subtree.</summary>
    int After(int at)
    {
        // Climbs while the node is a right child; the first left child on the way leads to its
        // right sibling. Reaching the root ends the traversal.
        for (var parent = nodes[at].Parent; parent != None; parent = nodes[at].Parent)
        {
            if (nodes[parent].Left == at)
                return nodes[parent].Right;
            at = parent;
        }
        return None;
    }

    void Insert(int leaf)
    {
        if (root == None)
        {
            root = leaf;
            nodes[leaf].Parent = None;
            return;
        }
        var sibling = FindBestSibling(leaf);
        // Can replace the node array, so this method works with indexes and holds no references.
        var parent = AllocateNode();
        var above = nodes[sibling].Parent;
        nodes[parent].Parent = above;
        nodes[parent].Left = sibling;
        nodes[parent].Right = leaf;
        nodes[sibling].Parent = parent;
        nodes[leaf].Parent = parent;
        Replace(above, sibling, parent);
        // Also gives the new parent its box, which is unset until now.
        Refit(parent);
    }

    int FindBestSibling(int leaf)
    {
        var (min, max) = (nodes[leaf].Min, nodes[leaf].Max);
        var at = root;
        while (!nodes[at].IsLeaf)
        {
            ref var node = ref nodes[at];
            // Area of a new parent placed right here. Going deeper instead enlarges this node by
            // the growth, which is therefore charged to both children. The descent stops once
            // pairing here is cheaper than either.
            var whole = SurfaceArea(Vector3.Min(node.Min, min), Vector3.Max(node.Max, max));
            var growth = whole - SurfaceArea(node.Min, node.Max);
            var left = growth + CostBelow(node.Left, min, max);
            var right = growth + CostBelow(node.Right, min, max);
            if (whole < left && whole < right)
                break;
            at = left < right ? node.Left : node.Right;
        }
        return at;
    }

    float CostBelow(int child, Vector3 min, Vector3 max)
    {
        ref var node = ref nodes[child];
        var whole = SurfaceArea(Vector3.Min(node.Min, min), Vector3.Max(node.Max, max));
        // Beside a leaf a whole new parent box is needed; an inner node only has to grow. If the
        // union's area is 5 and the child's is 3, a leaf costs 5 and an inner node 2.
        return node.IsLeaf ? whole : whole - SurfaceArea(node.Min, node.Max);
    }

    void Detach(int leaf)
    {
        var parent = nodes[leaf].Parent;
        if (parent == None)
        {
            root = None;
            return;
        }
        // An inner node always has two children, so the parent goes too and the sibling takes its
        // place. The leaf itself stays allocated, which lets Move keep its id.
        var sibling = nodes[parent].Left == leaf ? nodes[parent].Right : nodes[parent].Left;
        var above = nodes[parent].Parent;
        nodes[sibling].Parent = above;
        Replace(above, parent, sibling);
        FreeNode(parent);
        Refit(above);
    }

    void Replace(int parent, int child, int by)
    {
        // Changes only the downward link; callers set the child's Parent themselves. Without a
        // parent, the replacement becomes the root.
        if (parent == None)
            root = by;
        else if (nodes[parent].Left == child)
            nodes[parent].Left = by;
        else
            nodes[parent].Right = by;
    }

    void Refit(int at)
    {
        for (; at != None; at = nodes[at].Parent)
        {
            // Rotation comes first because it can change the children from which the box is then
            // computed.
            Rotate(at);
            Fit(at);
        }
    }

    void Fit(int at)
    {
        ref var node = ref nodes[at];
        node.Min = Vector3.Min(nodes[node.Left].Min, nodes[node.Right].Min);
        node.Max = Vector3.Max(nodes[node.Left].Max, nodes[node.Right].Max);
    }

    /// <summary>
    /// Tree rotation: swaps a child with a grandchild when that reduces surface area, which also keeps the tree
    /// shallow.
    /// </summary>
    void Rotate(int at)
    {
        var (left, right) = (nodes[at].Left, nodes[at].Right);
        // Starting at 0 means that only a swap that strictly reduces the area is made.
        var best = (Change: 0f, Child: None, Rising: None);
        Consider(left, right);
        Consider(right, left);
        if (best.Child == None)
            return;
        // Read before the links change. Swapping A with B turns (A, (B, C)) into (B, (A, C)),
        // where the lower node is the inner pair.
        var lower = nodes[best.Rising].Parent;
        Replace(at, best.Child, best.Rising);
        Replace(lower, best.Rising, best.Child);
        nodes[best.Rising].Parent = at;
        nodes[best.Child].Parent = lower;
        // Only the lower node has new contents to enclose; the node above still covers the same
        // leaves.
        Fit(lower);

        void Consider(int child, int lower)
        {
            if (nodes[lower].IsLeaf)
                return;
            Compare(child, nodes[lower].Left, nodes[lower].Right, lower);
            Compare(child, nodes[lower].Right, nodes[lower].Left, lower);
        }

        void Compare(int child, int rising, int staying, int lower)
        {
            // Only the lower node's box changes in a swap, so its new area minus its old one is
            // the whole difference.
            var change =
                SurfaceArea(
                    Vector3.Min(nodes[child].Min, nodes[staying].Min),
                    Vector3.Max(nodes[child].Max, nodes[staying].Max)
                ) - SurfaceArea(nodes[lower].Min, nodes[lower].Max);
            if (change < best.Change)
                best = (change, child, rising);
        }
    }

    int AllocateNode()
    {
        // A reused node still carries its old free-list link in Parent, so callers must set the
        // links themselves.
        if (free != None)
        {
            var taken = free;
            free = nodes[taken].Parent;
            return taken;
        }
        if (used == nodes.Length)
            Array.Resize(ref nodes, used * 2);
        return used++;
    }

    void FreeNode(int at)
    {
        // Clearing also drops the item, so the tree does not keep a removed object alive.
        nodes[at] = default;
        nodes[at].Parent = free;
        free = at;
    }

    static void SetBox(ref Node node, Bounds bounds, float margin)
    {
        node.Min = bounds.Min - new Vector3(margin);
        node.Max = bounds.Max + new Vector3(margin);
    }

    static float SurfaceArea(Vector3 min, Vector3 max)
    {
        var size = max - min;
        // Half the real surface, 3 for a unit cube; costs are only compared with each other, so
        // the factor does not matter.
        return size.X * size.Y + size.Y * size.Z + size.Z * size.X;
    }
}
