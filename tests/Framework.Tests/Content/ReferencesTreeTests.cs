/*
 * Tests how a folder of JSON files becomes one document of families, each holding records by key.
 * Each test writes its files into a temporary folder and reads them with ReferencesTree.Read, or
 * with ReferencesLoader.Load where a references.json index chooses the families. The tests cover
 * packing into a blob and back, kits that generate records for several members, prices copied into
 * recipe requirements, merging, and the exact wording of errors. The last test works on blobs
 * alone and checks that damaged or oversized ones are refused.
 */
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Xunit;

namespace Emberhold.Framework.Tests.Content;

public sealed class ReferencesTreeTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each test, so each starts with an empty folder and Dispose
    /// removes it afterwards.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("references").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>
    /// Creates missing subfolders and overwrites an existing file, which lets a test replace a file
    /// and read the folder again.
    /// </summary>
    void Write(string file, string text)
    {
        var path = Path.Combine(folder, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    [Fact]
    public void FileAndFolderFamiliesRoundTripThroughBlob()
    {
        Write("version.json", """{"version": "7"}""");
        Write("items/wood.json", """{"log": {"weight": 0.5}, "plank": {}}""");
        Write("items/stone.json", """{"flint": {"name": "Fl\u00efnt"}}""");

        var document = ReferencesTree.Read(folder);
        // Packs the document, unpacks the blob and parses the result, so the checks below see what
        // a reader of the blob would get.
        var served = JsonReader.ReadNode(CryptoUtilities.GetSourceReferences(ReferencesTree.Pack(document)));

        // Not the order of writing: version.json was written first. Records likewise follow their
        // files, with flint from stone.json ahead of log from wood.json.
        Assert.Equal(["items", "version"], served.Keys);
        Assert.Equal(["flint", "log", "plank"], served.GetNode("items").Keys);
        Assert.Equal("Fl\u00efnt", served.GetNode("items").GetNode("flint").GetString("name"));
        Assert.Equal(0.5, served.GetNode("items").GetNode("log").GetDouble("weight"));
    }

    /// <summary>
    /// Shared records go to each member, with {id} replaced by the member's name and the member's
    /// own values laid over them: bed changes max from 5 to 1. A null removes what was shared, so
    /// bed loses its tags and rock its whole views record. Optional records go only to members that
    /// mention the family, so bed gets a recipe and rock none.
    /// </summary>
    [Fact]
    public void KitGivesEachMemberTheSharedRecordsWithItsOwnValues()
    {
        Write("items.json", """{"log": {}}""");
        Write(
            "kits/furniture.json",
            """
            {
              "shared": {"items": {"name": "item_{id}", "max": 5, "tags": ["furniture"]}, "views": {"icon": "{id}"}},
              "optional": {"recipes": {"reward": "{id}"}},
              "members": {
                "bed": {"items": {"max": 1, "tags": null}, "recipes": {"price": {"wood": 4}}},
                "rock": {"views": null}
              }
            }
            """
        );

        // Comparing the written text checks the order of families, records and fields along with
        // their values.
        var text = new CustomStringBuilder(256);
        new JsonWriter(text).WriteDict(ReferencesTree.Read(folder));

        Assert.Equal(
            """
            {"items":{"log":{},"bed":{"name":"item_bed","max":1},"rock":{"name":"item_rock","max":5,"tags":["furniture"]}},
            "views":{"bed":{"icon":"bed"}},"recipes":{"bed":{"reward":"bed","price":{"wood":4}}}}
            """.ReplaceLineEndings(""),
            text.GetString()
        );

        // A kit may add to a family that has its own file, but may not share a key with it. The
        // generated views record for bed now clashes with this one.
        Write("views.json", """{"bed": {}}""");
        var error = Assert.Throws<FormatException>(() => ReferencesTree.Read(folder)).Message;
        Assert.Equal("views.json: \"bed\" stands in kits/furniture.json too", error);
    }

    /// <summary>
    /// A requirement of type inventory_empty_slot receives the stacks of its recipe's price as
    /// price_stacks, even when nested inside an "and". Requirements of other types, such as
    /// "state", stay without it.
    /// </summary>
    [Fact]
    public void RecipeChecksForRoomWithItsOwnPrice()
    {
        Write(
            "recipes.json",
            """
            {
              "axe": {"requirement": {"type": "inventory_empty_slot"}, "price": {"stacks": {"wood": 2}}},
              "tea": {
                "requirement": {"type": "and", "requirements": [{"type": "state"}, {"type": "inventory_empty_slot"}]},
                "price": {"stacks": {"herbs": 3}}
              }
            }
            """
        );

        var recipes = ReferencesTree.Read(folder).GetNode("recipes");

        var axe = recipes.GetNode("axe").GetNode("requirement");
        Assert.Equal(2, axe.GetNode("price_stacks").GetInt("wood"));
        var tea = recipes.GetNode("tea").GetNode("requirement").GetNodeList("requirements").ToList();
        Assert.False(tea[0].ContainsKey("price_stacks"));
        Assert.Equal(3, tea[1].GetNode("price_stacks").GetInt("herbs"));
    }

    /// <summary>
    /// With an index, "file" takes one file, "additive" merges its paths in order, and "meta" keeps
    /// values from the entry itself. On a shared key the later path wins but the first position
    /// stays, so log has weight 2 and still precedes flint. An additive family without paths is
    /// empty, not an error.
    /// </summary>
    [Fact]
    public void IndexFileSelectsAndMergesFamilies()
    {
        Write("a.json", """{"log": {"weight": 1}, "flint": {}}""");
        Write("more/b.json", """{"log": {"weight": 2}}""");
        Write(
            "references.json",
            """
            {
              "tools": {"type": "file", "path": "a.json"},
              "items": {"type": "additive", "paths": ["a.json", "more/b.json"]},
              "traps": {"type": "additive"},
              "version": {"type": "meta", "version": "7"}
            }
            """
        );

        var document = ReferencesLoader.Load(folder);

        Assert.Equal(1, document.GetNode("tools").GetNode("log").GetInt("weight"));
        Assert.Equal(["log", "flint"], document.GetNode("items").Keys);
        Assert.Equal(2, document.GetNode("items").GetNode("log").GetInt("weight"));
        Assert.Empty(document.GetNode("traps"));
        Assert.Equal("7", document.GetNode("version").GetString("version"));

        // An entry without a type is refused, and the message names the entry.
        Write("references.json", """{"tools": {"path": "a.json"}}""");
        Assert.Contains("\"tools\"", Assert.Throws<FormatException>(() => ReferencesLoader.Load(folder)).Message);
    }

    /// <summary>
    /// One bad file must not hide the others: the errors arrive in a single exception, one per
    /// line. Columns count from 1, so the stray brace after "axe" is at column 8, while the
    /// duplicate "pit" is reported just past the closing brace, at 23. Duplicate keys are an error
    /// here, although JsonReader accepts them.
    /// </summary>
    [Fact]
    public void AllErrorsAreReportedWithTheirFile()
    {
        Write("items/a.json", """{"log": {}, "flint": {}}""");
        Write("items/b.json", """{"log": {}}""");
        Write("tools.json", "{\n\"axe\": }");
        Write("traps.json", """{"pit": {}, "pit": {}}""");

        var errors = Assert.Throws<FormatException>(() => ReferencesTree.Read(folder)).Message.Split('\n');

        Assert.Equal("items/b.json: \"log\" stands in items/a.json too", errors[0]);
        Assert.StartsWith("tools.json: JSON, line 2, column 8: a value", errors[1]);
        Assert.Equal("traps.json: JSON, line 1, column 23: the object that ends here has \"pit\" twice", errors[2]);
    }

    [Fact]
    public void CorruptBlobsAreRejected()
    {
        var blob = CryptoUtilities.CryptSourceReferences("""{"a": "some text that is long enough to be packed"}""");
        // Cut off after three bytes, then with its first two bytes missing. Both slices need the
        // intact blob, so they come before the change below.
        Assert.Throws<InvalidDataException>(() => CryptoUtilities.GetSourceReferences(blob.AsSpan(0, 3)));
        Assert.Throws<InvalidDataException>(() => CryptoUtilities.GetSourceReferences(blob.AsSpan(2)));
        // XOR with a non-zero mask is certain to change the last byte, whatever it was.
        blob[^1] ^= 0x7F;
        Assert.Throws<InvalidDataException>(() => CryptoUtilities.GetSourceReferences(blob));
        // One character more than 64 MiB of spaces, to exceed the limit on unpacked size.
        var bomb = CryptoUtilities.CryptSourceReferences(new string(' ', (64 << 20) + 1));
        Assert.Throws<InvalidDataException>(() => CryptoUtilities.GetSourceReferences(bomb));
    }
}
