using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Entities;

/// <summary>Sections of a save that belong to things which are not in the game yet: they go back as they came.</summary>
public sealed class KeptSections
{
    readonly DataNode sections = [];

    public KeptSections(DataNode saved, params ReadOnlySpan<string> keys)
    {
        foreach (var key in keys)
            if (saved.TryGetValue(key, out var section))
                sections[key] = section;
    }

    /// <summary>Writes the section with its key, or nothing at all when there was none.</summary>
    public void Write(ISerializeWriter writer, string key)
    {
        if (sections.TryGetValue(key, out var section))
            writer.WriteKey(key).WriteAny(section);
    }
}
