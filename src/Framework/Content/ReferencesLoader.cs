using Emberhold.Framework.Data;

namespace Emberhold.Framework.Content;

/// <summary>
/// Reads static data through an index file, for a development folder that is not laid out as a
/// <see cref="ReferencesTree"/>. The index maps each family to an entry whose "type" is "file" (one "path"),
/// "additive" (several "paths"; a later record replaces an earlier one) or "meta" (the entry is the family).
/// </summary>
public static class ReferencesLoader
{
    public const string IndexFile = "references.json";

    /// <summary>Returns the document of all families. Throws on a missing or malformed file.</summary>
    public static DataNode Load(string folder)
    {
        var (index, document) = (Read(IndexFile), new DataNode());
        foreach (var family in index.Keys)
        {
            var entry = index.GetNode(family);
            document[family] = entry.GetString("type") switch
            {
                "file" => Read(entry.GetString("path")),
                "additive" => Merge(entry.GetStringList("paths")),
                "meta" => entry,
                var type => throw new FormatException($"{IndexFile}: \"{family}\" has the unknown type \"{type}\""),
            };
        }
        return document;

        DataNode Read(string path) => JsonReader.ReadNode(File.ReadAllText(Path.Combine(folder, path)));

        DataNode Merge(List<string> paths)
        {
            var records = new DataNode();
            foreach (var path in paths)
            foreach (var (id, record) in Read(path))
                records[id] = record;
            return records;
        }
    }
}
