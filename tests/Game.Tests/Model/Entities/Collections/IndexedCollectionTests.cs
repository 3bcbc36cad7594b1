using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities.Collections;
using Emberhold.Game.Persistence;
using Xunit;

namespace Emberhold.Game.Tests.Model.Entities.Collections;

public sealed class IndexedCollectionTests : IDisposable
{
    readonly TestGame game = new();
    readonly List<string> log = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void AddRemoveAndReloadKeepIndexesAndUnknownItems()
    {
        var bushes = Load("{}", "berry", "nettle");
        Assert.Equal("0", bushes.AddItem("berry"));
        Assert.Equal("1", bushes.AddItem("nettle"));
        Assert.Equal("2", bushes.AddItem("berry"));
        Assert.Null(bushes.AddItem("thorn"));
        bushes.RemoveItem(bushes.GetItem("1")!);
        Assert.False(bushes.ContainsKey("nettle"));
        Assert.Empty(bushes["nettle"]);
        Assert.Null(bushes.GetItem("1"));
        Assert.Equal("3", bushes.AddItem("nettle"));
        Assert.Equal(["0", "2"], bushes["berry"].Select(bushes.GetIndex));
        Assert.Equal(
            [
                "join 0",
                "added 0",
                "join 1",
                "added 1",
                "join 2",
                "added 2",
                "leave 1",
                "removed 1",
                "join 3",
                "added 3",
            ],
            log
        );

        CryptoManager.Dirty = false;
        bushes.RemoveItem("1");
        Assert.False(CryptoManager.Dirty);
        Assert.Contains("Index '1' not found", Assert.Single(game.TakeReports()));

        // Remove nettles from the static data, then restore them.
        log.Clear();
        var saved = bushes.ToSavedText();
        var withoutNettles = Load(saved, "berry");
        Assert.Equal(["join 0", "join 2"], log);
        Assert.False(CryptoManager.Dirty);
        Assert.Contains("'nettle' for UID: '3'", Assert.Single(game.TakeReports()));
        Assert.Equal(2, withoutNettles.Count);
        Assert.Equal("4", withoutNettles.AddItem("berry"));
        var restored = Load(withoutNettles.ToSavedText(), "berry", "nettle");
        Assert.Equal("3", restored.GetIndex(Assert.Single(restored["nettle"])));
        Assert.Equal(4, restored.Count);
        restored.RemoveItem("4");
        Assert.Equal(
            JsonReader.ReadNode(saved).GetNode("items").Keys.Order(),
            restored.Select(restored.GetIndex).Order()
        );
    }

    [Fact]
    public void ItemsStayInInsertionOrderAfterRemovalsAndReload()
    {
        var bushes = Load("{}", "berry");
        for (var i = 0; i < 12; i++)
            bushes.AddItem("berry");
        bushes.RemoveItem("1");
        bushes.RemoveItem("9");
        bushes.AddItem("berry");
        bushes.RemoveItem("3");
        bushes.AddItem("berry");
        string[] expected = ["0", "2", "4", "5", "6", "7", "8", "10", "11", "12", "13"];
        Assert.Equal(expected, bushes.Select(bushes.GetIndex));
        var reloaded = Load(bushes.ToSavedText(), "berry");
        Assert.Equal(expected, reloaded.Select(reloaded.GetIndex));
    }

    [Fact]
    public void SaveContainsDescriptionIds()
    {
        var bushes = Load("{}", "berry");
        bushes.AddItem("berry");
        Assert.Equal(
            """{"index":1,"items":{"0":{"description_id":"berry","item":{"uid":"0"}}}}""",
            bushes.ToSavedText()
        );
        bushes.RemoveItem("0");
        Assert.Equal("""{"index":1,"items":{}}""", bushes.ToSavedText());
    }

    [Fact]
    public void LoadedIndexIsNeverReused()
    {
        var saved = """{"index": 1, "items": {"7": {"description_id": "berry", "item": {}}}}""";
        Assert.Equal("8", Load(saved, "berry").AddItem("berry"));
    }

    [Fact]
    public void ItemWithItsOwnIndexDoesNotCollideWithLaterOnes()
    {
        var bushes = Load("{}", "berry");
        Assert.Equal("gate", bushes.AddItem(new Bush("berry", log), "gate"));
        Assert.Equal("2", bushes.AddItem(new Bush("berry", log), "2"));
        Assert.Equal("3", bushes.AddItem("berry"));
        Assert.Equal(["gate", "2", "3"], bushes.Select(bushes.GetIndex));
    }

    [Fact]
    public void HandlersSeeUpdatedCollection()
    {
        var bushes = Load("{}", "berry");
        bushes.Added += bush =>
            Assert.Equal(("0", 1, "1"), (bushes.GetIndex(bush), bushes.Count, bushes.GetNextStringIndex()));
        bushes.Removed += bush => Assert.False(bushes.TryGetIndex(bush, out _) || bushes.ContainsKey("berry"));
        bushes.RemoveItem(bushes.AddItem("berry")!);
        Assert.Throws<KeyNotFoundException>(() => bushes.RemoveItem(new Bush("berry", log)));
    }

    Bushes Load(string saved, params string[] known)
    {
        var bushes = new Bushes(this, JsonReader.ReadNode(saved), known);
        bushes.Added += bush => log.Add($"added {bush.UId}");
        bushes.Removed += bush => log.Add($"removed {bush.UId}");
        return bushes;
    }

    sealed class Bushes(IndexedCollectionTests test, DataNode saved, string[] known)
        : IndexedCollection<Bush>(test.game.Player, saved)
    {
        protected override Bush? BuildItem(string uid, string descriptionId, DataNode saved) =>
            known.Contains(descriptionId) ? new Bush(descriptionId, test.log) : null;

        protected override string GetItemId(Bush item) => item.Kind;

        protected override string GetDescriptionId(Bush item) => item.Kind;
    }

    sealed class Bush(string kind, List<string> log) : IIndexed
    {
        public string Kind => kind;

        public string UId { get; private set; } = "";

        public bool IsSerializable => true;

        public void SetUId(string uid) => UId = uid;

        public void InitCacheComponent(IEntity location) => log.Add($"join {UId}");

        public void ClearCacheComponent(IEntity location) => log.Add($"leave {UId}");

        public void Serialize(ISerializeWriter writer)
        {
            writer.WriteDictionaryStart();
            writer.WriteKeyValue("uid", UId);
            writer.WriteDictionaryEnd();
        }
    }
}
