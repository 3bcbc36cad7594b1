using System.Numerics;
using Emberhold.Art.Actors.Equipment;
using Emberhold.Art.Items;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Items;

public sealed class ItemTests
{
    static readonly DataNode References = ReferencesTree.Read(Path.Combine(Content.Folder, "references"));

    [Fact]
    public void EveryItemHasAModelAndAnIcon()
    {
        using var world = new World();
        AllAssets.Register(world.Assets);
        var views = References.GetNode("inventory_stack_view");
        Assert.NotEmpty(views);
        foreach (var (id, _) in views)
        {
            var path = views.GetNode(id).GetString("sprite");
            Assert.True(world.Assets.Find<Sprite>(path) is not null, $"{id} has no icon '{path}'");
            if (path.StartsWith("Icons/Pets/", StringComparison.Ordinal))
                continue;
            var item = world.Assets.Find<Template>(path)?.Create().GetComponentInChildren<MeshRenderer>();
            Assert.True(item?.Mesh?.VertexCount is >= 20 and <= 4000, $"{id} has {item?.Mesh?.VertexCount} vertices");
        }
    }

    [Theory]
    [InlineData("weapon_views")]
    [InlineData("tools_view")]
    public void EveryWeaponAndToolCanBeHeld(string family)
    {
        var held = HeldItems.List.Select(static item => item.Id).Append("");
        var views = References.GetNode(family);
        Assert.Empty(views.Keys.Select(id => views.GetNode(id).GetString("pool_id")).Except(held));
    }

    [Fact]
    public void EveryEffectHasAnIcon()
    {
        using var world = new World();
        AllAssets.Register(world.Assets);
        var views = References.GetNode("effect_views");
        Assert.NotEmpty(views);
        foreach (var (id, _) in views)
            Assert.True(world.Assets.Find<Sprite>(views.GetNode(id).GetString("status_icon")) is not null, id);
    }

    /// <summary>A red bar, a taller green one behind it, and an unlit blue box in front.</summary>
    [Fact]
    public void IconRendererDepthTestsAndFitsTheFrame()
    {
        var model = new MeshBuilder { Color = new Color(1, 0, 0) };
        model.Box(Vector3.Zero, new Vector3(4, 1, 0.2f));
        model.Color = new Color(0, 1, 0);
        model.Box(new Vector3(0, 0.5f, 1), new Vector3(4, 2, 0.2f));
        model.SubMesh = 1;
        model.Color = new Color(0, 0, 1);
        model.Box(new Vector3(1.5f, 0, -1), new Vector3(0.5f, 0.5f, 0.2f));

        var picture = ModelPicture.Draw(model.Build("bars"), cameraAngles: Vector3.Zero);

        var (width, middle) = (picture.Width, picture.Height / 2);
        Assert.Equal(0, picture[width / 2, middle + width * 3 / 8].A);
        Assert.Equal(0, picture[1, middle].A);
        Assert.True(picture[width / 16, middle - width / 16] is { A: 1, R: > 0.5f, G: 0 });
        Assert.True(picture[width / 2, middle + width / 5] is { A: 1, R: 0, G: > 0.5f });
        Assert.Equal(new Color(0, 0, 1), picture[width * 27 / 32, middle - width / 8]);
    }
}
