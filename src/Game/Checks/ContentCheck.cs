using System.Collections;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Ai.Graphs;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Languages;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Game.Checks;

/// <summary>
/// Validates the static data by building every record. Reports every error with its family, record and key: records
/// that fail to build, unread keys, unknown ids, and classes whose schema differs from the keys they read.
/// </summary>
public sealed class ContentCheck
{
    // Ids defined inside the records of a family, under the given key.
    static readonly (string Ids, string Family, string Key)[] NestedIds =
    [
        ("global_map_events", "global_maps", "events"),
        ("global_map_locations", "global_maps", "locations"),
        ("location_object_component_slots", "location_objects", "components"),
        // Locations and contract boards define their own resources in addition to the player's.
        ("resources", "locations", "resources"),
        ("resources", "contract_boards", "resources"),
        ("shop_view_categories", "shop_view", "categories"),
        ("shop_view_packs", "shop_view", "packs"),
        ("shop_view_sections", "shop_view", "sections"),
        ("shop_view_special_packs", "shop_view", "special_packs"),
    ];

    // Id sets that are the union of several families.
    static readonly Dictionary<string, string[]> JoinedIds = new()
    {
        ["avatars_and_variants"] = ["avatars", "avatar_extensions"],
        ["floors_and_walls"] = ["builder_foundaments", "builder_walls"],
        ["inbox_goods"] =
        [
            "inventory_stacks",
            "shop_gachas",
            "shop_dota_gachas",
            "shop_deffered_sets",
            "shop_cumulative_boxes",
            "content_view",
        ],
        ["stats_and_resources"] = ["stats", "resources"],
    };

    // Asset path lookups by schema type.
    static readonly Dictionary<string, Func<AssetLibrary, string, bool>> Assets = new()
    {
        ["sounds"] = static (assets, path) => assets.Has<AudioClip>(path),
        ["sprites"] = static (assets, path) => assets.Has<Sprite>(path),
        ["templates"] = static (assets, path) => assets.Has<Template>(path),
    };

    // Schema types whose ids are not static data.
    static readonly HashSet<string> OtherIds = ["arguments", "item_tags", "location_object_controller"];

    readonly DataNode document;
    readonly AssetLibrary? assets;
    readonly List<string> errors = [];

    // Not errors: the game shows a placeholder crate for a missing asset.
    readonly List<string> missingAssets = [];
    readonly Dictionary<(Type Class, string Key), bool> declaredKeys = [];
    readonly Dictionary<string, HashSet<string>?> ids = [];
    readonly HashSet<ReadNode> retainedNodes = [];
    readonly List<(string Place, string Id)> dialogUses = [];
    readonly TextService terms = new();
    readonly List<(string Record, string Path, object? Rules, RuleUse Use)> uses = [];
    string record = "";

    ContentCheck(DataNode document, AssetLibrary? assets) => (this.document, this.assets) = (document, assets);

    /// <summary>Validates the game's content, writes the report and returns the process exit code.</summary>
    /// <param name="assets">The assets that the data may refer to; null skips the asset check.</param>
    /// <param name="findDialogIds">Needs valid data, so it is called last. Null skips the check of dialog ids.</param>
    /// <param name="requiredFiles">Paths inside the content folder that must exist.</param>
    public static int Run(
        TextWriter output,
        AssetLibrary? assets = null,
        Func<HashSet<string>>? findDialogIds = null,
        IEnumerable<string>? requiredFiles = null
    )
    {
        DataNode document;
        try
        {
            document = ReferencesTree.Read(Path.Combine(Content.Folder, "references"));
        }
        catch (FormatException exception)
        {
            output.WriteLine(exception.Message);
            return 1;
        }
        var check = new ContentCheck(document, assets);
        check.CheckFamilies(new References().Families);
        check.CheckGraphs();
        foreach (var file in requiredFiles ?? [])
            if (!File.Exists(Path.Combine(Content.Folder, file)))
                check.errors.Add($"{file}: the file is missing");
        check.errors.AddRange(NamedRecords.FindMissing(document));
        check.errors.AddRange(ItemCheck.Run(document));
        check.errors.AddRange(
            TranslationCheck.Run(TextService.Languages.ToDictionary(language => language, TextService.Read))
        );
        check.errors.AddRange(
            TranslationCheck.FindTasksWithoutText(document, TextService.Read(TextService.Languages[0]))
        );
        if (check.errors.Count == 0 && findDialogIds?.Invoke() is { } dialogs)
            foreach (var (place, id) in check.dialogUses.Where(use => !dialogs.Contains(use.Id)))
                check.errors.Add($"{place}: there is no \"{id}\" among the dialogs");
        foreach (var line in check.errors.Concat(check.missingAssets))
            output.WriteLine(line);
        output.WriteLine(
            $"{document.Count} families, {check.errors.Count} faults, {check.missingAssets.Count} assets missing"
        );
        return check.errors.Count == 0 ? 0 : 1;
    }

    /// <summary>Validates one document against the given families.</summary>
    public static IReadOnlyList<string> Run(DataNode document, ILookup<string, IReferenceFamily> families)
    {
        var check = new ContentCheck(document, null);
        check.CheckFamilies(families);
        return check.errors;
    }

    void CheckFamilies(ILookup<string, IReferenceFamily> families)
    {
        // All errors are reported at the end, with their paths.
        Log.IsMuted = true;
        try
        {
            CheckAll(families);
        }
        finally
        {
            Log.IsMuted = false;
        }
    }

    void CheckGraphs()
    {
        foreach (var name in IdsOf("graphs")!)
        {
            record = $"graphs/{name}";
            try
            {
                foreach (var (family, id) in new BehaviourGraph(BehaviourGraph.Load(name)!).ReferencedIds)
                    CheckId(family, id, "root");
            }
            catch (Exception exception)
            {
                AddError("root", exception.Message);
            }
        }
    }

    void CheckAll(ILookup<string, IReferenceFamily> families)
    {
        foreach (var key in document.Keys.Except([.. References.Keys, "version"]))
            errors.Add($"{key}: no such family");
        foreach (var key in References.Keys)
            if (document.GetValue(key) is not DataNode records)
                errors.Add($"{key}: the family is missing");
            else
                foreach (var family in families[key])
                    if (family.HasRecords)
                        foreach (var (id, value) in records)
                            CheckRecord(family, id, value);
                    else
                        CheckSingle(family);
        CheckRules(families);
        foreach (var ((type, key), read) in declaredKeys)
            if (!read)
                errors.Add($"{type.Name} declares \"{key}\", which its constructor never reads");
    }

    /// <summary>Runs last, once every rule that can be referenced by id has been built.</summary>
    void CheckRules(ILookup<string, IReferenceFamily> families)
    {
        var rules = new RuleCheck(
            (family, id) => (families[family].FirstOrDefault() as IDictionary)?[id] as IRule,
            AddError
        );
        foreach (var (owner, path, used, use) in uses)
        {
            record = owner;
            rules.Visit(used, use, path);
        }
    }

    void CheckRecord(IReferenceFamily family, string id, object? value)
    {
        var name = $"{family.Key}/{id}";
        if (value is DataNode record)
            CheckNode(name, record, node => ((IDictionary)family.Load(new DataNode { [id] = node }))[id]);
        else
            errors.Add($"{name}: {value ?? "null"} where a record belongs");
    }

    void CheckSingle(IReferenceFamily family)
    {
        try
        {
            CheckNode(family.Key, family.NodeIn(document), family.Load);
        }
        catch (KeyNotFoundException exception)
        {
            errors.Add($"{family.Key}: {exception.Message}");
        }
    }

    void CheckNode(string name, DataNode source, Func<DataNode, object?> build)
    {
        record = name;
        var lastRead = "";
        var node = new ReadNode(source, "", path => lastRead = path);
        object? built;
        try
        {
            built = build(node);
        }
        catch (Exception exception)
        {
            AddError(lastRead, exception.Message);
            return;
        }
        if (built is null)
        {
            AddError(lastRead, "nothing can be made of this record");
            return;
        }
        if (built is IRule)
            uses.Add((record, "", built, RuleUse.Any));
        Compare(built, node);
        FindUnread(node);
    }

    /// <summary>Walks a built object and its source data in parallel.</summary>
    void Compare(object? built, object? data)
    {
        switch (built, data)
        {
            case (ReadNode node, _):
                retainedNodes.Add(node);
                break;
            case (IDictionary map, ReadNode node):
                foreach (var key in node.Names)
                    if (map.Contains(key))
                        Compare(map[key], node.Peek(key));
                break;
            case (IList list, List<object?> elements) when list.Count == elements.Count:
                for (var i = 0; i < list.Count; i++)
                    Compare(list[i], elements[i]);
                break;
            case (not (null or IEnumerable), ReadNode node):
                HashSet<string> claimed = ["type"];
                CompareMembers(built, node, claimed);
                foreach (var key in node.Read.Except(claimed))
                    AddError(node.PathOf(key), $"{built.GetType().Name} reads this key, and no member declares it");
                break;
        }
    }

    void CompareMembers(object built, ReadNode node, HashSet<string> claimed)
    {
        foreach (var field in Schema.Of(built.GetType()))
        {
            var value = field.Field.GetValue(built);
            if (field.Embedded)
            {
                if (value is IDictionary map)
                {
                    claimed.UnionWith(map.Keys.Cast<string>());
                    Compare(map, node);
                }
                else if (value is not null)
                    CompareMembers(value, node, claimed);
                continue;
            }
            claimed.Add(field.Key);
            if (field.Declared)
                declaredKeys[(field.Field.DeclaringType!, field.Key)] =
                    node.Read.Contains(field.Key)
                    || declaredKeys.GetValueOrDefault((field.Field.DeclaringType!, field.Key));
            if (built is not IRule && field.Scope is { } scope)
                uses.Add((record, node.PathOf(field.Key), value, new RuleUse(scope, field.Arguments ?? [])));
            var data = node.Peek(field.Key);
            if (data is null && field.Required)
                AddError(node.PathOf(field.Key), "is missing");
            foreach (var text in StringsOf(data))
            {
                if (field.AllowedValues is { } allowed && !allowed.Contains(text))
                    AddError(node.PathOf(field.Key), $"\"{text}\" is none of {string.Join(", ", allowed)}");
                CheckId(field.Type, text, node.PathOf(field.Key));
            }
            if (data is ReadNode entries)
                foreach (var key in entries.Names)
                foreach (var text in StringsOf(entries.Peek(key)))
                    CheckId(field.ValueType, text, entries.PathOf(key));
            Compare(value, data);
        }
    }

    void CheckId(string? family, string id, string path)
    {
        if (family is null || id == "" || ErrandGuideDescription.IsPlaceholder(id) || OtherIds.Contains(family))
            return;
        if (family == "dialogs")
        {
            dialogUses.Add(($"{record}: {path}", id));
            return;
        }
        if (family == "terms")
        {
            // A missing term translates to itself.
            if (terms.Translate(id) == id)
                AddError(path, $"\"{id}\" has no text");
            return;
        }
        if (Assets.TryGetValue(family, out var exists))
        {
            if (assets is not null && !exists(assets, id))
                missingAssets.Add($"{record}: {path}: there is no \"{id}\" among the {family}");
            return;
        }
        if (!ids.TryGetValue(family, out var known))
            ids[family] = known = IdsOf(family);
        if (known is null)
            AddError(path, $"the schema names \"{family}\", which is no family");
        else if (!known.Contains(id))
            AddError(path, $"there is no \"{id}\" in {family}");
    }

    HashSet<string>? IdsOf(string family)
    {
        if (family is "inbox_groups" or "inbox_table_item")
            return
            [
                .. document.TryGetNode("inbox_items").TryGetNode(family == "inbox_groups" ? "groups" : "items").Keys,
            ];
        if (family == "graphs")
            return
            [
                .. Directory
                    .EnumerateFiles(BehaviourGraph.Folder, "*.json")
                    .Select(file => Path.GetFileNameWithoutExtension(file)),
            ];
        if (JoinedIds.TryGetValue(family, out var families))
            return [.. families.SelectMany(part => document.TryGetNode(part).Keys)];
        HashSet<string>? known = References.Keys.Contains(family) ? [.. document.TryGetNode(family).Keys] : null;
        foreach (var nested in NestedIds.Where(entry => entry.Ids == family))
            (known ??= []).UnionWith(
                document
                    .TryGetNode(nested.Family)
                    .Values.OfType<DataNode>()
                    .SelectMany(owner => owner.TryGetNode(nested.Key).Keys)
            );
        return known;
    }

    /// <summary>
    /// Returns the strings in a value: the string itself, a list's elements, the first elements of a list of pairs, or
    /// a map's keys.
    /// </summary>
    static IEnumerable<string> StringsOf(object? data) =>
        data switch
        {
            string text => [text],
            ReadNode node => node.Names,
            List<object?> list => list.Select(element =>
                    element is List<object?> { Count: > 0 } pair ? pair[0] : element
                )
                .OfType<string>(),
            _ => [],
        };

    void FindUnread(object? data)
    {
        switch (data)
        {
            case ReadNode node when !retainedNodes.Contains(node):
                foreach (var key in node.Names)
                    if (node.Walked || node.Read.Contains(key))
                        FindUnread(node.Peek(key));
                    else
                        AddError(node.PathOf(key), "nothing reads this key");
                break;
            case List<object?> list:
                list.ForEach(FindUnread);
                break;
        }
    }

    void AddError(string path, string message) => errors.Add($"{record}: {path}: {message}");
}
