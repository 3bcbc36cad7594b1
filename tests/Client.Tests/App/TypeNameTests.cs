/*
 * Compares the type names listed in an embedded text file with the rows of all type tables found
 * by reflection, and fails with a line for each name that no table knows.
 */
using System.Reflection;
using Emberhold.Client.App;
using Emberhold.Game.Core.Data;
using Xunit;

namespace Emberhold.Client.Tests.App;

/// <summary>Checks that no type name that existing data may use was renamed or removed.</summary>
public sealed class TypeNameTests
{
    [Fact]
    public void EveryKnownTypeNameHasAClass()
    {
        // Creates every concrete table, so each needs a constructor without parameters. A family
        // may be spread over several tables, which the lookup joins.
        var classes = (
            from project in new[] { typeof(TypeTable).Assembly, typeof(GameManager).Assembly }
            from type in project.GetTypes()
            where type.IsSubclassOf(typeof(TypeTable)) && !type.IsAbstract
            from row in ((TypeTable)Activator.CreateInstance(type)!).Rows
            select (Family: NameOf(row.Family), row.Key)
        ).ToLookup(row => row.Family, row => row.Key);
        // A lookup returns an empty sequence for an unknown key, so a family that has vanished
        // reports all its names instead of throwing. Registered names missing from the file are
        // not reported.
        Assert.Empty(
            from known in ReadFamilies()
            from name in known.Names.Except(classes[known.Family])
            select $"{known.Family}: \"{name}\" has no registered class"
        );
    }

    /// <summary>An interface IReward and a class Reward name the same family.</summary>
    static string NameOf(Type type) => type.IsInterface ? type.Name[1..] : type.Name;

    static IEnumerable<(string Family, HashSet<string> Names)> ReadFamilies()
    {
        using var file = new StreamReader(Assembly.GetExecutingAssembly().GetManifestResourceStream("type-names.txt")!);
        // Families are separated by blank lines, and the text before the first one is skipped as a
        // heading.
        foreach (var family in file.ReadToEnd().Split("\n\n").Skip(1))
        {
            // A null separator splits at any whitespace, so names may share a line or have their
            // own. The first word is the family, the rest are its quoted names.
            var words = family.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            yield return (words[0], [.. words.Skip(1).Select(name => name.Trim('"'))]);
        }
    }
}
