using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence;

/// <summary>Writes a save section back unchanged, for data that no subsystem reads yet.</summary>
public sealed class PassThroughSaveManager(DataNode saved) : ISaveManager
{
    public void Serialize(ISerializeWriter writer) => writer.WriteAny(saved);
}
