namespace Emberhold.Framework.Data;

/// <summary>What belongs in a save.</summary>
public interface ISerializableObject
{
    /// <summary>Whether there is anything to save now; those who save it ask first.</summary>
    bool IsSerializable => true;

    /// <summary>Writes exactly one value.</summary>
    void Serialize(ISerializeWriter writer);
}

/// <summary>What every part of one save may need to know.</summary>
/// <param name="SaveMarker">Its number; later saves have higher ones.</param>
/// <param name="IsLast">The game may close after it: nothing is taken over from an earlier save.</param>
public readonly record struct SaveSerializationContext(double SaveMarker, bool IsLast = false);
