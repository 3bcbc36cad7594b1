using System.Text.RegularExpressions;
using Emberhold.Platform.Preferences;
using Xunit;

namespace Emberhold.Platform.Tests.Preferences;

public sealed class PreferenceTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("preferences").FullName;

    string FilePath => Path.Combine(folder, "below", "preferences.json");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task AllValueTypesRoundTrip()
    {
        var store = new PreferenceStore(FilePath);
        store.SetInt("mute", 1);
        store.SetFloat("volume", 0.1f);
        store.SetFloat("broken", float.NaN);
        store.SetText("name", "Ødegård \"the\" \n🔥");
        store.SetInt("gone", 5);
        store.Save();
        store.Delete("gone");
        store.SetText("mute", "text now");
        await store.Saved;
        Assert.Equal(1, new PreferenceStore(FilePath).GetInt("mute"));
        store.Save();
        await store.Saved;

        store = new PreferenceStore(FilePath);
        Assert.Equal((7, "text now"), (store.GetInt("mute", 7), store.GetText("mute")));
        Assert.Equal(0.1f, store.GetFloat("volume"));
        Assert.Equal(float.NaN, store.GetFloat("broken"));
        Assert.Equal("Ødegård \"the\" \n🔥", store.GetText("name"));
        Assert.False(store.Has("gone"));
    }

    [Theory]
    [InlineData(-1, -1, -1)]
    [InlineData((1L << 32) + 5, 5, 1)]
    [InlineData(uint.MaxValue, -1, 0)]
    public void LongIsStoredAsTwoHalves(long value, int low, int high)
    {
        var store = new PreferenceStore();
        store.SetLong("time", value);
        Assert.Equal(
            (value, low, high),
            (store.GetLong("time"), store.GetInt("time_long1"), store.GetInt("time_long2"))
        );
        store.Delete("time_long2");
        Assert.Equal((uint)low, store.GetLong("time"));
        store.DeleteAll();
        Assert.Equal(long.MinValue + 7, store.GetLong("time", long.MinValue + 7));
    }

    /// <param name="host">Start of the folder's name.</param>
    [Theory]
    [InlineData("https://play.example.org/config", "play.example.org-")]
    [InlineData("https://play.example.org/other", "play.example.org-")]
    [InlineData("http://127.0.0.1:5641/config", "127.0.0.1-5641-")]
    [InlineData("https://ann:secret@play.example.org/config", "play.example.org-")]
    [InlineData("https://[::1]/../../config", "---1--")]
    [InlineData("file:///../..", "-")]
    public void EachServerHasItsOwnFolder(string address, string host)
    {
        var path = UserFolder.OfServer(new Uri(address));
        Assert.Equal(Path.Combine(UserFolder.Path, "joined"), Path.GetDirectoryName(path));
        Assert.Matches($"^{Regex.Escape(host)}[0-9a-f]{{16}}$", Path.GetFileName(path));
        Assert.Equal(path, UserFolder.OfServer(new Uri(address.Replace("play.", "PLAY."))));
        Assert.NotEqual(path, UserFolder.OfServer(new Uri(address + "2")));
    }

    [Theory]
    [InlineData("{ \"Ints\": {")]
    [InlineData("null")]
    [InlineData("{}")]
    public async Task UnreadableFileIsBackedUpAndReplaced(string content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(FilePath)!);
        File.WriteAllText(FilePath, content);
        var store = new PreferenceStore(FilePath);
        store.SetInt("mute", 1);
        store.Save();
        await store.Saved;
        Assert.Equal(1, new PreferenceStore(FilePath).GetInt("mute"));
        Assert.Equal(content, await File.ReadAllTextAsync(FilePath + ".unreadable"));
    }

    [Fact]
    public void FolderInPlaceOfTheLockFileIsRenamed()
    {
        Directory.CreateDirectory(Path.Combine(folder, "in_use", "something"));
        using var first = new FolderLock(folder);
        Assert.Throws<FolderInUseException>(() => new FolderLock(folder));
        Assert.True(Directory.Exists(Path.Combine(folder, "in_use.unreadable", "something")));
    }

    [Fact]
    public async Task FailedWriteIsRetriedOnNextSave()
    {
        var store = new PreferenceStore(FilePath);
        store.SetInt("mute", 1);
        var blockingFile = Path.GetDirectoryName(FilePath)!;
        await File.WriteAllTextAsync(blockingFile, "");
        store.Save();
        await store.Saved;
        File.Delete(blockingFile);
        store.Save();
        await store.Saved;
        Assert.Equal(1, new PreferenceStore(FilePath).GetInt("mute"));
    }
}
