using Emberhold.Desktop;
using Emberhold.EndToEnd.Playthrough;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.EndToEnd.Persistence;

[Collection(nameof(PlaythroughTests))]
public sealed class LinkMailboxTests : IDisposable
{
    readonly string userFolder = UserFolder.Path;
    readonly DataFolder folder = new();
    readonly World world = new();

    public LinkMailboxTests() => UserFolder.Path = folder.Path;

    public void Dispose()
    {
        world.Dispose();
        UserFolder.Path = userFolder;
        folder.Dispose();
    }

    [Theory]
    [InlineData(0, "emberhold://shop")]
    [InlineData(1, null)]
    public void OpensOnlyLinksThatArrivedSinceTheStart(int daysAgo, string? expected)
    {
        string? opened = null;
        world.Application.LinkOpened += link => opened = link;
        world.Permanent.Create("links").AddComponent<LinkMailbox>();
        LinkMailbox.TryPost("emberhold://shop");
        var file = Assert.Single(Directory.GetFiles(folder.Path));
        File.SetLastWriteTimeUtc(file, File.GetLastWriteTimeUtc(file).AddDays(-daysAgo));
        world.Tick();
        Assert.Equal((expected, false), (opened, File.Exists(file)));
    }
}
