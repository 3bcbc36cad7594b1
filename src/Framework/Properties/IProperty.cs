using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Properties;

/// <summary>
/// A node of replicated state. It serializes as a full snapshot or as the delta of one cycle, either to a value tree or
/// to a binary stream, whose reader needs an identically shaped tree. The owner may read the delta repeatedly and ends
/// the cycle with <see cref="CompleteChanges"/>. Remote updates never count as local changes.
/// </summary>
public interface IProperty : IIdentified
{
    /// <summary>Raised on the first local change of a cycle.</summary>
    event Action<IProperty>? Changed;

    bool IsChanged { get; }

    IValue To(ReplicationSettings settings);
    void From(IValue value);
    IValue Diff(ReplicationSettings settings);
    void Update(IValue value);
    void ToBinary(ReplicationSettings settings, BinaryWriteStream stream);
    void FromBinary(ReplicationSettings settings, BinaryReadStream stream);

    /// <summary>Writes the delta and returns whether any child was written. A leaf always writes itself.</summary>
    bool DiffBinary(ReplicationSettings settings, BinaryWriteStream stream);
    void UpdateBinary(ReplicationSettings settings, BinaryReadStream stream);
    void CompleteChanges();
}

/// <summary>Selects the group whose view of the state is serialized; null if there is only one view.</summary>
public sealed record ReplicationSettings(string? Group = null);
