/*
 * Compares the kinds registered in type tables with the type names in the content, and searches
 * the game's source for imports of the Unused namespace. Both tests collect offenders into a
 * sequence that must be empty, so a failure lists what to move or change.
 */
using Emberhold.Client.App;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Platform.Assets;
using Xunit;

namespace Emberhold.Client.Tests;

/// <summary>Checks that the game uses nothing from the Unused folders.</summary>
public sealed class UnusedTests
{
    [Fact]
    public void ContentUsesNoUnusedKind()
    {
        // Splits the rows of every concrete table in both assemblies by whether the table's
        // namespace ends in ".Unused".
        var rows = (
            from project in new[] { typeof(TypeTable).Assembly, typeof(GameManager).Assembly }
            from type in project.GetTypes()
            where type.IsSubclassOf(typeof(TypeTable)) && !type.IsAbstract
            from row in ((TypeTable)Activator.CreateInstance(type)!).Rows
            select (IsUnused: type.Namespace!.EndsWith(".Unused"), row.Key, row.Builder.Type.Name)
        ).ToLookup(row => row.IsUnused);
        var names = TypesIn(ReferencesTree.Read(Path.Combine(Content.Folder, "references"))).ToHashSet();
        // A name in the content does not tell which table it belongs to, so a key that also has a
        // row in a used table is not reported.
        names.ExceptWith(rows[false].Select(row => row.Key));
        Assert.Empty(
            from row in rows[true]
            where names.Contains(row.Key)
            select $"The content uses \"{row.Key}\": move {row.Name} out of Unused"
        );
    }

    [Fact]
    public void GameUsesNothingUnused()
    {
        var source = Path.Combine(Content.Folder, "..", "src", "Game");
        Assert.Empty(
            from file in Directory.EnumerateFiles(source, "*.cs", SearchOption.AllDirectories)
            where !file.Contains($"{Path.DirectorySeparatorChar}Unused{Path.DirectorySeparatorChar}")
            where File.ReadAllText(file).Contains("using Emberhold.Game.Unused;")
            select Path.GetRelativePath(source, file)
        );
    }

    /// <summary>
    /// Walks nodes and lists recursively: {"type": "a", "items": [{"type": "b"}]} gives a and b. A
    /// "type" entry whose value is not a string is searched like any other.
    /// </summary>
    static IEnumerable<string> TypesIn(object? data) =>
        data switch
        {
            DataNode node => node.SelectMany(entry =>
                entry is { Key: "type", Value: string name } ? [name] : TypesIn(entry.Value)
            ),
            List<object?> list => list.SelectMany(TypesIn),
            _ => [],
        };
}
