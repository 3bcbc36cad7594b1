using Emberhold.Framework.Data;

namespace Emberhold.Framework.Content;

/// <summary>
/// Source layout of the static data: each family is a file "family.json", or a folder "family" with one file per
/// subject.
/// </summary>
public static class ReferencesTree
{
    /// <summary>
    /// Merges all families into one document. Throws one exception that lists every error with its file.
    /// </summary>
    public static DataNode Read(string folder)
    {
        var document = new DataNode();
        var origins = new Dictionary<(string, string), string>();
        var errors = new List<string>();
        foreach (
            var path in Directory.GetFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
        )
        {
            var file = Path.GetRelativePath(folder, path).Replace('\\', '/');
            var name = file.Split('/')[0];
            var family = Path.GetFileNameWithoutExtension(name);
            try
            {
                var records = document.GetOrCreateNode(family);
                document[family] = records;
                foreach (var (id, record) in JsonReader.ReadNode(File.ReadAllText(path), refuseRepeatedKeys: true))
                    if (origins.TryAdd((family, id), file))
                        records.Add(id, record);
                    else
                        errors.Add($"{file}: \"{id}\" stands in {origins[(family, id)]} too");
            }
            catch (FormatException exception)
            {
                errors.Add($"{file}: {exception.Message}");
            }
        }
        return errors.Count == 0 ? document : throw new FormatException(string.Join('\n', errors));
    }

    /// <summary>Packs the document into the download format.</summary>
    public static byte[] Pack(DataNode document)
    {
        var text = new CustomStringBuilder(1 << 20);
        new JsonWriter(text).WriteDict(document);
        return CryptoUtilities.CryptSourceReferences(text.GetString());
    }
}
