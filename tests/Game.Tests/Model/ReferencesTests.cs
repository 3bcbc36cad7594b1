/*
 * Checks how game reference data is downloaded, parsed and built, using the real content folder as
 * the valid document. Load plays a string of scripted responses through a fake download callback
 * while ticking the world, and the tests compare its result with the requested addresses and
 * logged errors. Other tests call Build directly on altered documents. xUnit creates a new
 * instance per test case, so the lists start empty, while Tree is shared.
 */
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Model;

public sealed class ReferencesTests : IDisposable
{
    /// <summary>
    /// Read once and shared by the cases, so tests that need a changed document fill a new DataNode
    /// instead of editing this one.
    /// </summary>
    static readonly DataNode Tree = ReferencesTree.Read(Path.Combine(Content.Folder, "references"));

    readonly World world = new();
    readonly References references = new();
    readonly List<string> requested = [];
    readonly List<string> errors = [];

    public ReferencesTests()
    {
        GameContent.RegisterTypes();
        Log.Written += RecordError;
    }

    public void Dispose()
    {
        // Log.Written outlives the instance; without this, a finished test would keep recording
        // errors raised by later ones.
        Log.Written -= RecordError;
        world.Dispose();
    }

    void RecordError(LogLevel level, string text)
    {
        if (level == LogLevel.Error)
            errors.Add(text);
    }

    /// <summary>
    /// Keeps the real families, so the million extra values, not a missing family, are what makes
    /// the load fail. One empty map is repeated by reference, which keeps the list cheap to create.
    /// </summary>
    static byte[] PackWithMillionMaps()
    {
        var document = new DataNode { ["extra"] = Enumerable.Repeat<object?>(new DataNode(), 1_000_000).ToList() };
        foreach (var (key, family) in Tree)
            document[key] = family;
        return ReferencesTree.Pack(document);
    }

    /// <summary>
    /// Character n of responses answers request n, so the string must cover every request made.
    /// Returns the number of failed attempts before success, or null when the load gives up: "l-o"
    /// gives 2, "-----" gives null.
    /// </summary>
    int? Load(string responses, int mirrors)
    {
        var blob = ReferencesTree.Pack(Tree);
        var load = references.Load(
            [.. Enumerable.Range(0, mirrors).Select(mirror => $"mirror {mirror}")],
            async address =>
            {
                requested.Add(address);
                await Task.Yield();
                return responses[requested.Count - 1] switch
                {
                    'o' => blob,
                    'd' => blob[..^5],
                    'j' => CryptoUtilities.CryptSourceReferences("{"),
                    'n' => CryptoUtilities.CryptSourceReferences("null"),
                    'e' => CryptoUtilities.CryptSourceReferences("{}"),
                    'v' => PackWithMillionMaps(),
                    'l' => throw new TimeoutException("lost_connection"),
                    _ => null,
                };
            }
        );
        // Keeps ticking the world while the load is pending; reading Result first would block this
        // thread and stop the ticks.
        for (; !load.IsCompleted; Thread.Sleep(1))
            world.Tick();
        return load.Result;
    }

    /// <summary>
    /// Responses: o = valid, - = refused, l = connection lost, d = corrupt blob, j = invalid JSON, n = null, e =
    /// missing families, v = too many values.
    /// </summary>
    [Theory]
    [InlineData("o", 0, 0)]
    [InlineData("-o", 1, 0)]
    [InlineData("l-o", 2, 1)]
    [InlineData("do", 1, 1)]
    [InlineData("----o", 4, 0)]
    [InlineData("-----o", null, 0)]
    [InlineData("jo", null, 1)]
    [InlineData("no", null, 1)]
    [InlineData("eo", null, 1)]
    [InlineData("vo", null, 1)]
    public void LoadCompletesAndReturnsTheFailureCount(string responses, int? expected, int reports)
    {
        // With three mirrors, a fifth failure ends the load. Refusals are not logged, but lost
        // connections and truncated blobs are, and both are retried. For j, n, e and v the result
        // is null although a valid response follows.
        Assert.Equal(expected, Load(responses, 3));
        Assert.Equal(reports, errors.Count);
        if (expected is null)
            return;
        Assert.Equal("1", references.Version);
        Assert.Equal("sin", references.RandomModelsDescription["loot_prefabs"].Type);
        Assert.DoesNotContain("", references.Names);
    }

    [Fact]
    public void MirrorsAreTriedRoundRobinFromARandomStart()
    {
        var state = RandomSource.Cosmetic.State;
        var first = RandomSource.Cosmetic.Range(0, 3);
        // Rewinds the generator after peeking, so Load draws the same start. If first is 2, the
        // expected mirrors are 2, 0, 1, 2, 0.
        RandomSource.Cosmetic.State = state;
        Load("-----", 3);
        Assert.Equal(Enumerable.Range(first, 5).Select(mirror => $"mirror {mirror % 3}"), requested);
    }

    [Theory]
    [InlineData("""{"version": "7"}""", "7")]
    [InlineData("{}", "---")]
    [InlineData(null, "-")]
    public void TheVersionIsOptional(string? version, string expected)
    {
        var document = new DataNode();
        foreach (var (key, family) in Tree)
            document[key] = family;
        document.Remove("version");
        if (version is not null)
            document["version"] = JsonReader.ReadNode(version);
        references.Build(document);
        Assert.Equal(expected, references.Version);
        // Only an absent version key logs an error; an empty version map gives "---" silently.
        Assert.Equal(version is null ? 1 : 0, errors.Count);
    }

    [Fact]
    public void LoadsFromTheContentFolder()
    {
        var local = References.LoadLocally();
        Assert.NotEmpty(local.Names);
        Assert.InRange(local.CurveReferences["CharacterRollMoveSpeed"].Evaluate(0.2f), 2.1f, 2.3f);
        Assert.Empty(local.ClanBadwords);
    }

    [Fact]
    public void BuildOrderNamesEveryDeclaredFamilyOnce() =>
        Assert.Equal(new References().Families.Select(family => family.Key).Order(), References.Keys.Order());

    [Fact]
    public void BadRecordIsReportedAndSkipped()
    {
        var document = new DataNode();
        foreach (var (key, family) in Tree)
            document[key] = family;
        document["traps"] = JsonReader.ReadNode(
            """{"new": {"type": "unknown"}, "number": 5, "bog": {"type": "speed", "slow_speed": 0.45}}"""
        );
        references.Build(document);
        Assert.Equal(["bog"], references.Traps.Keys);
        // Index 3 picks the family/record path out of the message, and the comparison also fixes
        // the order of the reports.
        Assert.Equal(["traps/new", "traps/number"], errors.Select(error => error.Split(' ', '\n', ':')[3]));
    }

    [Fact]
    public void MissingFamiliesAreAllNamed() =>
        Assert.Contains(
            "actions, reward_tracks",
            Assert.Throws<KeyNotFoundException>(() => references.Build([])).Message
        );
}
