using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Replication.Containers;

/// <summary>A height-balanced search tree of distinct elements.</summary>
/// <param name="comparer">Called with the argument first and the stored element second.</param>
public sealed class AvlTree<T>(IComparer<T> comparer)
{
    Node? root;

    /// <summary>Returns false, keeping the stored element, if an equal one exists.</summary>
    public bool Add(T item)
    {
        if (Contains(item))
            return false;
        root = Add(root, item);
        return true;
    }

    public bool Delete(T item)
    {
        if (!Contains(item))
            return false;
        root = Delete(root!, item);
        return true;
    }

    public bool Contains(T item)
    {
        var node = root;
        while (node is not null && comparer.Compare(item, node.Data) is not 0 and var order)
            node = order < 0 ? node.Left : node.Right;
        return node is not null;
    }

    public bool GetMin([MaybeNullWhen(false)] out T value)
    {
        value = root is null ? default : FindMin(root).Data;
        return root is not null;
    }

    public bool GetMax([MaybeNullWhen(false)] out T value)
    {
        value = default;
        for (var node = root; node is not null; node = node.Right)
            value = node.Data;
        return root is not null;
    }

    public bool DeleteMin() => GetMin(out var item) && Delete(item);

    public bool DeleteMax() => GetMax(out var item) && Delete(item);

    public void Clear() => root = null;

    Node Add(Node? node, T item)
    {
        if (node is null)
            return new Node(item);
        if (comparer.Compare(item, node.Data) < 0)
            node.Left = Add(node.Left, item);
        else
            node.Right = Add(node.Right, item);
        return Rebalance(node);
    }

    Node? Delete(Node node, T item)
    {
        var order = comparer.Compare(item, node.Data);
        if (order == 0)
        {
            if (node.Left is null || node.Right is null)
                return node.Left ?? node.Right;
            // Take over the successor's element, then delete the successor.
            item = node.Data = FindMin(node.Right).Data;
        }
        if (order < 0)
            node.Left = Delete(node.Left!, item);
        else
            node.Right = Delete(node.Right!, item);
        return Rebalance(node);
    }

    static Node FindMin(Node node) => node.Left is null ? node : FindMin(node.Left);

    static Node Rebalance(Node node)
    {
        switch (node.Balance)
        {
            case > 1:
                if (node.Right!.Balance < 0)
                    node.Right = RotateRight(node.Right);
                return RotateLeft(node);
            case < -1:
                if (node.Left!.Balance > 0)
                    node.Left = RotateLeft(node.Left);
                return RotateRight(node);
            default:
                return node.UpdateHeight();
        }
    }

    static Node RotateLeft(Node node)
    {
        var pivot = node.Right!;
        node.Right = pivot.Left;
        pivot.Left = node.UpdateHeight();
        return pivot.UpdateHeight();
    }

    static Node RotateRight(Node node)
    {
        var pivot = node.Left!;
        node.Left = pivot.Right;
        pivot.Right = node.UpdateHeight();
        return pivot.UpdateHeight();
    }

    sealed class Node(T data)
    {
        public T Data = data;
        public Node? Left;
        public Node? Right;
        int height = 1;

        public int Balance => (Right?.height ?? 0) - (Left?.height ?? 0);

        public Node UpdateHeight()
        {
            height = Math.Max(Left?.height ?? 0, Right?.height ?? 0) + 1;
            return this;
        }
    }
}
