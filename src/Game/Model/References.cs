using System.Reflection;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Platform.Assets;

namespace Emberhold.Game.Model;

/// <summary>
/// The game's static data, one table per family, loaded once at startup. Each subject declares its families in its own
/// partial file; their keys must be listed in <see cref="Keys"/>.
/// </summary>
public sealed partial class References
{
    public References()
    {
        Avatars = Family.Records("avatars", (id, node) => new AvatarDescription(id, node, null, this));
        AvatarExtensions = Family.Records("avatar_extensions", BuildAvatarExtension);
        BuilderFoundaments = Family.Records("builder_foundaments", BuildGradeable);
        BuilderWalls = Family.Records("builder_walls", BuildGradeable);
        RecipesView = Family.Records("recipes_view", (id, node) => new RecipeViewDescription(id, node, this));
        Families = typeof(References)
            .GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
            .Select(field => field.GetValue(this))
            .OfType<IReferenceFamily>()
            .ToLookup(family => family.Key.Split('/')[0]);
    }

    /// <summary>The static data of the running game.</summary>
    public static References Instance => GameRoot.Current.References;

    /// <summary>The families built from each top-level key.</summary>
    internal ILookup<string, IReferenceFamily> Families { get; }

    /// <summary>Loads the data directly from the content folder, for tests and stages.</summary>
    public static References LoadLocally() => From(ReferencesTree.Read(Path.Combine(Content.Folder, "references")));

    /// <summary>Loads the data from a folder with an index file, for development.</summary>
    public static References LoadReferencesFromJson(string folder) => From(ReferencesLoader.Load(folder));

    /// <summary>Loads a bundled copy of the served data, for development.</summary>
    public static References LoadReferencesLocallyOnDevice(ReadOnlySpan<byte> blob) =>
        From(JsonReader.ReadNode(CryptoUtilities.GetSourceReferences(blob)));

    /// <summary>
    /// Builds all families from a document. A bad record is reported and skipped; a missing or unreadable family throws.
    /// </summary>
    public void Build(DataNode document)
    {
        foreach (var key in Start(document))
            Build(document, key);
    }

    static References From(DataNode document)
    {
        var references = new References();
        references.Build(document);
        return references;
    }

    IEnumerable<string> Start(DataNode document)
    {
        var missing = Keys.Where(key => !document.ContainsKey(key)).ToList();
        if (missing.Count > 0)
            throw new KeyNotFoundException($"The static data lacks {string.Join(", ", missing)}.");
        if (document.ContainsKey("version"))
            Version = document.GetNode("version").GetString("version", "---");
        else
            AnalyticsService.TrackClientError("References::CreateReference _repositories does not contain metadata");
        return Keys;
    }

    void Build(DataNode document, string key)
    {
        foreach (var family in Families[key])
            if (family.HasRecords)
                LoadRecords(family, family.NodeIn(document));
            else
                family.Load(family.NodeIn(document));
        // Release each family's nodes once built; the document is large.
        document[key] = null;
    }

    static void LoadRecords(IReferenceFamily family, DataNode records)
    {
        foreach (var (id, record) in records)
            try
            {
                family.Load(new DataNode { [id] = record });
            }
            catch (Exception exception)
            {
                AnalyticsService.TrackExceptionWithLog(exception, $"References: skipped {family.Key}/{id}");
            }
    }
}
