using System.Text.RegularExpressions;
using Emberhold.Framework.Data;
using Emberhold.Game.Checks;
using Emberhold.Platform.Assets;
using Xunit;

namespace Emberhold.Game.Tests.Checks;

public sealed partial class NamedRecordsTests
{
    static readonly string Source = Path.Combine(Content.Folder, "..", "src");

    /// <summary>The content check reports a missing record only if it is listed.</summary>
    [Fact]
    public void ListsEveryRecordThatTheCodeLooksUpByAFixedId()
    {
        var families = Read("Game/Model", "References*.cs")
            .SelectMany(static code => Families().Matches(code))
            .ToDictionary(static match => match.Groups[1].Value, static match => match.Groups[2].Value);
        var listed = NamedRecords.FindMissing(new DataNode()).Select(static error => error.Split(':')[0]).ToHashSet();

        var used =
            from code in Read("Game", "*.cs").Concat(Read("Client", "*.cs"))
            from Match lookup in Lookups().Matches(code)
            let family = families.GetValueOrDefault(lookup.Groups[1].Value)
            where family is not null
            from id in lookup.Groups[2].Captures
            select $"{family}/{id.Value}";

        var missing = used.Where(record => !listed.Contains(record)).Distinct().Order().ToList();
        Assert.True(missing.Count == 0, $"Add to NamedRecords: {string.Join(", ", missing)}");
    }

    /// <summary>Leaves out code that the shipped content does not run.</summary>
    static IEnumerable<string> Read(string folder, string pattern) =>
        Directory
            .GetFiles(Path.Combine(Source, folder), pattern, SearchOption.AllDirectories)
            .Where(static file => !Regex.IsMatch(file, "/(Unused|Migrations|obj)/"))
            .Select(File.ReadAllText);

    /// <summary>A property of the static data and the name of its family.</summary>
    [GeneratedRegex("""(\w+) \{ get; \}\s*=\s*Family\s*\.\w+<[^(]+\(\s*"(\w+)\W""")]
    private static partial Regex Families();

    /// <summary>An index that is one text, or one of two.</summary>
    [GeneratedRegex("""[rR]eferences\s*\.(\w+)\[(?:\w+ \? )?"(\w+)"(?: : "(?<2>\w+)")?\]""")]
    private static partial Regex Lookups();
}
