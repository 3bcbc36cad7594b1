using Emberhold.Framework.Data;

namespace Emberhold.Game.Tests;

static class SavedText
{
    /// <summary>What the object writes into a save.</summary>
    public static string ToSavedText(this ISerializableObject saved)
    {
        var writer = new JsonWriter(new CustomStringBuilder(64));
        saved.Serialize(writer);
        return writer.GetString();
    }
}
