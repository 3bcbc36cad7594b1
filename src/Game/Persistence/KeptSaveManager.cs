using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence;

/// <summary>A section of the save whose part of the game is still to come: it goes back as it came.</summary>
public sealed class KeptSaveManager(DataNode saved) : ISaveManager
{
    public void Serialize(ISerializeWriter writer) => writer.WriteAny(saved);
}
