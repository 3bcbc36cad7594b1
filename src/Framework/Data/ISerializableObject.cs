namespace Emberhold.Framework.Data;

/// <summary>An object that writes itself into a save.</summary>
public interface ISerializableObject
{
    /// <summary>False if there is currently nothing to save. Callers check it before serializing.</summary>
    bool IsSerializable => true;

    /// <summary>Writes exactly one value.</summary>
    void Serialize(ISerializeWriter writer);
}

/// <summary>State shared by all objects while one save is written.</summary>
/// <param name="SaveMarker">Sequence number of the save; strictly increasing.</param>
/// <param name="IsLast">The game may close after this save, so no cached JSON is reused.</param>
public readonly record struct SaveSerializationContext(double SaveMarker, bool IsLast = false);
