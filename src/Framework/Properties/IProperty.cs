using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Properties;

/// <summary>
/// A node of replicated state. It travels whole or as the changes of one cycle, each as a value tree or through the
/// binary stream, whose reader needs a tree of the same shape. Its owner takes the changes as often as it likes and
/// then closes the cycle with <see cref="CompleteChanges"/>. What comes from the other side is never a local change.
/// </summary>
public interface IProperty : IIdentified
{
    /// <summary>The first local change of a cycle, raised with the property that changed.</summary>
    event Action<IProperty>? Changed;

    bool IsChanged { get; }

    IValue To(ReplicationSettings settings);
    void From(IValue value);
    IValue Diff(ReplicationSettings settings);
    void Update(IValue value);
    void ToBinary(ReplicationSettings settings, BinaryWriteStream stream);
    void FromBinary(ReplicationSettings settings, BinaryReadStream stream);

    /// <summary>Whether anything below this node was written; a leaf always writes itself.</summary>
    bool DiffBinary(ReplicationSettings settings, BinaryWriteStream stream);
    void UpdateBinary(ReplicationSettings settings, BinaryReadStream stream);
    void CompleteChanges();
}

/// <summary>Whose view of the state is written; null where there is only one.</summary>
public sealed record ReplicationSettings(string? Group = null);
