using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Entities.Collections;
using Emberhold.Game.Persistence;
using Xunit;

namespace Emberhold.Game.Tests.Model.Entities.Collections;

public class DataItemsTests
{
    [Fact]
    public void EveryWriteRaisesEventAndWaitsForTheNextSave()
    {
        var doors = new IntDataItems(JsonReader.ReadNode("""{"gate": 7}"""));
        var door = doors.GetItem("barn", 5);
        Assert.Same(door, doors.GetItem("barn", 9));
        var log = new List<(int, int, int)>();
        door.OnChange += (before, now) => log.Add((before, now, door.Value));
        CryptoManager.Dirty = false;
        door.Value = 4;
        door.Value = 4;
        Assert.Equal([(5, 4, 4), (4, 4, 4)], log);
        Assert.False(CryptoManager.Dirty);

        doors.Remove("gate");
        Assert.Equal("""{"barn":4}""", doors.ToSavedText());
    }

    [Fact]
    public void AllValueTypesRoundTrip()
    {
        var locks = new SbyteDataItems(JsonReader.ReadNode("""{"a": -128, "b": 200}"""));
        Assert.Equal("""{"a":-128,"b":-56}""", locks.ToSavedText());
        Assert.Equal("""{"a":0.1}""", new FloatDataItems(JsonReader.ReadNode("""{"a": 0.1}""")).ToSavedText());
        var places = new VectorDataItems(JsonReader.ReadNode("""{"a": [1, 2.5, 3], "b": [1, 2]}"""));
        Assert.Equal(new Vector3(1, 2.5f, 3), places.GetItem("a", default).Value);
        Assert.Equal("""{"a":[1,2.5,3],"b":[0,0,0]}""", places.ToSavedText());
    }
}
