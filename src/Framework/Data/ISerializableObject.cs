namespace Emberhold.Framework.Data;

/// <summary>What belongs in a save.</summary>
public interface ISerializableObject
{
    /// <summary>Whether there is anything to save now; those who save it ask first.</summary>
    bool IsSerializable { get; }

    /// <summary>Writes exactly one value.</summary>
    void Serialize(ISerializeWriter writer);
}

/// <summary>What every part of one save may need to know.</summary>
public readonly record struct SaveSerializationContext(double SaveMarker);
