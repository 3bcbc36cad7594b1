using Emberhold.Framework.Data;

namespace Emberhold.Game.Tests;

static class SavedText
{
    /// <summary>Serializes the object to its save JSON.</summary>
    public static string ToSavedText(this ISerializableObject saved)
    {
        var writer = new JsonWriter(new CustomStringBuilder(64));
        saved.Serialize(writer);
        return writer.GetString();
    }
}
