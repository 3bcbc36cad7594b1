using System.Reflection;
using Emberhold.Client.App;
using Emberhold.Game.Core.Data;
using Xunit;

namespace Emberhold.Client.Tests.App;

/// <summary>Checks that the registered types are exactly those in type-names.txt.</summary>
public sealed class TypeNameTests
{
    [Fact]
    public void RegisteredTypesMatchKnownTypeNames()
    {
        var classes = (
            from project in new[] { typeof(TypeTable).Assembly, typeof(GameManager).Assembly }
            from type in project.GetTypes()
            where type.IsSubclassOf(typeof(TypeTable)) && !type.IsAbstract
            let table = (TypeTable)Activator.CreateInstance(type)!
            from row in table.Rows
            select (Family: NameOf(table.Base), row.Key)
        ).ToLookup(row => row.Family, row => row.Key);
        var errors = new List<string>();
        foreach (var (family, names) in ReadFamilies())
        {
            var known = classes[family];
            errors.AddRange(known.Except(names).Select(name => $"{family}: \"{name}\" is not a known type name"));
            errors.AddRange(names.Except(known).Select(name => $"{family}: \"{name}\" has no registered class"));
        }
        Assert.Empty(errors);
    }

    /// <summary>An interface IReward and a class Reward name the same family.</summary>
    static string NameOf(Type type) => type.IsInterface ? type.Name[1..] : type.Name;

    static IEnumerable<(string Family, HashSet<string> Names)> ReadFamilies()
    {
        using var file = new StreamReader(Assembly.GetExecutingAssembly().GetManifestResourceStream("type-names.txt")!);
        foreach (var family in file.ReadToEnd().Split("\n\n").Skip(1))
        {
            var words = family.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            yield return (words[0], [.. words.Skip(1).Select(name => name.Trim('"'))]);
        }
    }
}
