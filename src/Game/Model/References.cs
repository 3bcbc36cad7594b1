using System.Reflection;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Platform.Assets;

namespace Emberhold.Game.Model;

/// <summary>
/// The static data: every item, rule, place and view of the game, in one table for each family. It is filled once, when the
/// game starts. A subject adds its families in a file of its own beside this one, a line for each; the key has to stand in
/// <see cref="Keys"/>.
/// </summary>
public sealed partial class References
{
    public References()
    {
        AvatarExtensions = Family.Records("avatar_extensions", BuildAvatarExtension);
        Families = typeof(References)
            .GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
            .Select(field => field.GetValue(this))
            .OfType<IReferenceFamily>()
            .ToLookup(family => family.Key.Split('/')[0]);
    }

    /// <summary>That of the running game.</summary>
    public static References Instance => GameRoot.Current.References;

    /// <summary>What is made of the node under each key. Some keys stand in the data and are not made into anything yet.</summary>
    internal ILookup<string, IReferenceFamily> Families { get; }

    /// <summary>The data as it stands in the content folder, for tests and stages.</summary>
    public static References LoadLocally()
    {
        var references = new References();
        references.Build(ReferencesTree.Read(Path.Combine(Content.Folder, "references")));
        return references;
    }

    /// <summary>Makes everything out of a document. The first fault ends it and comes through.</summary>
    public void Build(DataNode document)
    {
        foreach (var key in Start(document))
            Build(document, key);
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
            family.Load(family.NodeIn(document));
        // The document is large; what has been read may go.
        document[key] = null;
    }
}
