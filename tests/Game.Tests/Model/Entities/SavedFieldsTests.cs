using Emberhold.Framework.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Persistence;
using Xunit;

namespace Emberhold.Game.Tests.Model.Entities;

public class SavedFieldsTests
{
    [Fact]
    public void OnlyADifferentValueMarksTheSave()
    {
        SavedFields saved = JsonReader.ReadNode("""{"level": 3}""");
        CryptoManager.Dirty = false;
        var changes = CryptoManager.LastChangeTs;
        var level = saved.Int("level");
        var position = saved.Double("position").Unmarked();
        var boost = saved.Double("boost").CountedOnly();
        level.Value = 3;
        position.Value = 2;
        Assert.Equal((false, changes), (CryptoManager.Dirty, CryptoManager.LastChangeTs));

        boost.Value = 1;
        Assert.Equal((false, changes + 1), (CryptoManager.Dirty, CryptoManager.LastChangeTs));

        level.Value = 4;
        Assert.Equal((true, changes + 2), (CryptoManager.Dirty, CryptoManager.LastChangeTs));
    }

    [Fact]
    public void WritesCurrentValuesInOrder()
    {
        var title = "";
        SavedFields saved = JsonReader.ReadNode("""{"count": 2, "bag": {"ore": 5}, "name": "a", "place": "gone"}""");
        saved.Order("name title is_open never count");
        var isOpen = saved.Bool("is_open").Optional();
        var name = saved.String("name");
        saved.String("title").Optional().Of(() => title);
        saved.Int("count").Corrected(static count => count * 2);
        saved.Part("bag", static node => new Ore(node));
        saved.Part("empty", static node => new Ore(node));
        saved.Record("place", new Dictionary<string, Place> { ["home"] = new("home") }, new Place("camp"));
        saved.Custom("last", static writer => writer.WriteValue(1));
        Assert.Equal(
            """{"name":"a","count":4,"bag":{"ore":5},"place":"camp","last":1}""",
            new Model(saved).ToSavedText()
        );

        (name.Value, title, isOpen.Value) = ("b", "Sir", true);
        Assert.StartsWith("""{"name":"b","title":"Sir","is_open":true,"count":4""", new Model(saved).ToSavedText());
    }

    [Fact]
    public void KeyThatIsDeclaredTwiceThrows()
    {
        SavedFields saved = new DataNode();
        saved.Order("hour uses");
        saved.Int("hour");
        saved.Int("days");
        Assert.Throws<ArgumentException>(() => saved.Double("hour"));
        Assert.Throws<ArgumentException>(() => saved.Int("days"));
    }

    sealed class Model(SavedFields saved) : ISerializableObject
    {
        public void Serialize(ISerializeWriter writer) => saved.Write(writer);
    }

    sealed class Ore(SavedFields saved) : ISerializableObject
    {
        readonly SavedField<int> ore = saved.Int("ore");

        public bool IsSerializable => ore.Value > 0;

        public void Serialize(ISerializeWriter writer) => saved.Write(writer);
    }

    sealed record Place(string Id) : Emberhold.Framework.Core.IIdentified;
}
