using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Platform.Assets;

namespace Emberhold.Game.Tests;

/// <summary>The game's shipped static data.</summary>
static class GameContent
{
    static readonly DataNode Document = ReferencesTree.Read(Path.Combine(Content.Folder, "references"));

    static readonly Lazy<FactoryBuilder> Types = new(() =>
    {
        FactoryManager.Init();
        return FactoryManager.Factory.With(new SimpleViewTypes());
    });

    public static void RegisterTypes() => FactoryManager.Factory = Types.Value;

    /// <summary>
    /// Returns the shipped data as JSON with the given records added, replacing those with the same ids.
    /// </summary>
    public static string With(params string[] overlays)
    {
        var document = new DataNode();
        foreach (var (family, records) in Document)
            document[family] = records;
        foreach (var added in overlays.Select(json => JsonReader.ReadNode(json)))
        foreach (var (family, _) in added)
        {
            var records = new DataNode();
            foreach (var (id, record) in document.GetNode(family))
                records[id] = record;
            foreach (var (id, record) in added.GetNode(family))
                records[id] = record;
            document[family] = records;
        }
        var writer = new JsonWriter(new CustomStringBuilder(64));
        writer.WriteDict(document);
        return writer.GetString();
    }

    public static IEnumerable<string> Ids(string family) => Document.GetNode(family).Keys;

    /// <summary>The client registers these with its views.</summary>
    sealed class SimpleViewTypes : TypeTable<LocationActionViewDescriptionBase>
    {
        public SimpleViewTypes()
        {
            var views = Document.GetNode("location_actions_view");
            foreach (var type in views.Keys.Select(id => views.GetNode(id).GetString("type")).Distinct())
                if (!FactoryManager.Factory.HasVariant<LocationActionViewDescriptionBase>(type))
                    Add<SimpleLocationActionViewDescription>(type);
        }
    }
}
