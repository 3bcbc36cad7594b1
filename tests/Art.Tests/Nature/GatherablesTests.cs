using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Nature;

public sealed class GatherablesTests
{
    [Fact]
    public void EveryResourceObjectViewHasATemplate()
    {
        using var world = new World();
        AllAssets.Register(world.Assets);
        var views = ReferencesTree.Read(Path.Combine(Content.Folder, "references")).GetNode("resource_object_views");

        Assert.NotEmpty(views);
        foreach (var (kind, _) in views)
        foreach (var path in views.GetNode(kind).GetStringList("prefabs"))
            Assert.True(world.Assets.Find<Template>(path) is not null, $"{kind}: {path}");
    }
}
