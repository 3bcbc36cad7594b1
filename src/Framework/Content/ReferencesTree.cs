using Emberhold.Framework.Data;

namespace Emberhold.Framework.Content;

/// <summary>
/// Source layout of the static data: each family is a file "family.json", or a folder "family" with one file per
/// subject. A file of the folder "kits" is about things that have records in many families: it has the records that they
/// share, with "{id}" for the id, and for each id a merge patch with what differs. A shared record that is "optional"
/// goes only to those that name its family.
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
            var family = Path.GetFileNameWithoutExtension(file.Split('/')[0]);
            try
            {
                var content = JsonReader.ReadNode(File.ReadAllText(path), refuseRepeatedKeys: true);
                if (family == "kits")
                    foreach (var (id, member) in content.GetNode("members"))
                    foreach (var (target, record) in BuildKit(content, id, (DataNode)member!))
                        Add(target, id, record, file);
                else
                {
                    document[family] = document.GetOrCreateNode(family);
                    foreach (var (id, record) in content)
                        Add(family, id, record, file);
                }
            }
            catch (FormatException exception)
            {
                errors.Add($"{file}: {exception.Message}");
            }
        }
        if (errors.Count > 0)
            throw new FormatException(string.Join('\n', errors));
        foreach (var (_, recipe) in document.TryGetNode("recipes"))
            if (recipe is DataNode node)
                SetPriceStacks(node.GetValue("requirement"), node.TryGetNode("price").GetValue("stacks"));
        return document;

        void Add(string family, string id, object? record, string file)
        {
            var records = document.GetOrCreateNode(family);
            document[family] = records;
            if (origins.TryAdd((family, id), file))
                records.Add(id, record);
            else
                errors.Add($"{file}: \"{id}\" stands in {origins[(family, id)]} too");
        }
    }

    /// <summary>Packs the document into the download format.</summary>
    public static byte[] Pack(DataNode document)
    {
        var text = new CustomStringBuilder(1 << 20);
        new JsonWriter(text).WriteDict(document);
        return CryptoUtilities.CryptSourceReferences(text.GetString());
    }

    static DataNode BuildKit(DataNode kit, string id, DataNode member)
    {
        var shared = kit.GetNode("shared");
        foreach (var (family, record) in kit.TryGetNode("optional"))
            if (member.ContainsKey(family))
                shared[family] = record;
            else
                shared.Remove(family);
        var text = new CustomStringBuilder(1 << 12);
        new JsonWriter(text).WriteDict(shared);
        var records = JsonReader.ReadNode(text.GetString().Replace("{id}", id));
        Patch(records, member);
        return records;
    }

    /// <summary>Applies a JSON merge patch, in which null removes a value.</summary>
    static void Patch(DataNode target, DataNode patch)
    {
        foreach (var (key, value) in patch)
            if (value is null)
                target.Remove(key);
            else if (value is DataNode changes && target.TryGetValue(key, out var node) && node is DataNode old)
                Patch(old, changes);
            else
                target[key] = value;
    }

    /// <summary>Tells a recipe's check for room which items crafting takes away. The recipe states them only as its price.</summary>
    static void SetPriceStacks(object? requirement, object? stacks)
    {
        if (requirement is not DataNode node)
            return;
        if (node.GetValue("type") is "inventory_empty_slot")
            node["price_stacks"] = stacks;
        foreach (var part in node.GetValue("requirements") as List<object?> ?? [])
            SetPriceStacks(part, stacks);
    }
}
