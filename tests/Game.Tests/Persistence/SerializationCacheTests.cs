/*
 * Checks when a cache of serialized locations writes fresh data and when it repeats stored text.
 * Both tests warm the shared cache, change the locations without telling it, and count how many
 * show the new value in the JSON read back from the saves that follow.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Persistence;
using Xunit;

namespace Emberhold.Game.Tests.Persistence;

public sealed class SerializationCacheTests
{
    readonly SerializationCache cache = new();
    readonly Dictionary<string, TestLocation> locations = new()
    {
        ["home"] = new(),
        ["woods"] = new(),
        ["shore"] = new(),
    };

    [Fact]
    public void FinalSaveWritesChangesThatWereNotInvalidated()
    {
        WarmUp();
        Change();
        Assert.Equal(3, CountChanged(Write(isLast: true)));
    }

    [Fact]
    public void EverySaveRefreshesOneEntry()
    {
        WarmUp();
        Change();
        // Nothing tells the cache about the change, so an ordinary save renews one of the three
        // entries and repeats the rest; the count of fresh ones runs 1, 2, 3.
        for (var changed = 1; changed <= 3; changed++)
            Assert.Equal(changed, CountChanged(Write()));
    }

    /// <summary>The second save fills the cache.</summary>
    void WarmUp()
    {
        Write();
        Write();
        Assert.Equal(0, CountChanged(Write()));
    }

    void Change()
    {
        foreach (var location in locations.Values)
            location.Trees = 5;
    }

    static int CountChanged(DataNode saved) => saved.Keys.Count(id => saved.GetNode(id).GetInt("trees") == 5);

    DataNode Write(bool isLast = false)
    {
        var writer = new JsonWriter(new CustomStringBuilder(1024));
        writer.SetContext(new SaveSerializationContext(1, isLast));
        cache.Write(writer, locations);
        return JsonReader.ReadNode(writer.GetString());
    }
}
