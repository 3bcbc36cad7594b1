using System.Reflection;
using Emberhold.Client.App;
using Emberhold.Game.Core.Data;
using Xunit;

namespace Emberhold.Client.Tests.App;

/// <summary>
/// Checks the registered types against the type names in type-names.txt. The test output lists the names that have no
/// class yet.
/// </summary>
public sealed class TypeNameTests(ITestOutputHelper output)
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
        foreach (var (family, whole, names) in ReadFamilies())
        {
            var known = classes[family].ToHashSet();
            if (known.Count == 0 && !whole)
                continue;
            errors.AddRange(known.Except(names).Select(name => $"{family}: \"{name}\" is not a known type name"));
            var missing = names.Except(known).ToList();
            output.WriteLine($"{family}: {known.Count} of {names.Count} {string.Join(' ', missing)}");
            if (whole)
                errors.AddRange(missing.Select(name => $"{family}: \"{name}\" has no registered class"));
        }
        Assert.Empty(errors);
    }

    /// <summary>An interface IReward and a class Reward name the same family.</summary>
    static string NameOf(Type type) => type.IsInterface ? type.Name[1..] : type.Name;

    static IEnumerable<(string Family, bool Whole, HashSet<string> Names)> ReadFamilies()
    {
        using var file = new StreamReader(Assembly.GetExecutingAssembly().GetManifestResourceStream("type-names.txt")!);
        foreach (var family in file.ReadToEnd().Split("\n\n").Skip(1))
        {
            var words = family.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            var whole = words[1] == "whole";
            yield return (words[0], whole, [.. words.Skip(whole ? 2 : 1).Select(name => name.Trim('"'))]);
        }
    }
}
