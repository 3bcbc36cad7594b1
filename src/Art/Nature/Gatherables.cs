using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Nature;

/// <summary>Templates of the gatherable resource objects.</summary>
public static class Gatherables
{
    static readonly Material Lit = new("lit", "gatherables");

    static readonly Dictionary<string, Func<Mesh>> Meshes = new()
    {
        ["spruce_0"] = static () => Trees.Spruce(11),
        ["spruce_1"] = static () => Trees.Spruce(12),
        ["spruce_2"] = static () => Trees.Spruce(13),
        ["birch_0"] = static () => Trees.Birch(14),
        ["birch_1"] = static () => Trees.Birch(15),
        ["deadwood"] = static () => Trees.Deadwood(16),
        ["boulder_0"] = static () => Rocks.Boulder(17),
        ["boulder_1"] = static () => Rocks.Boulder(18),
        ["pebbles_0"] = static () => Rocks.Pebbles(19),
        ["pebbles_1"] = static () => Rocks.Pebbles(20),
        ["berry_bush_0"] = static () => Plants.Bush(21, berries: true),
        ["berry_bush_1"] = static () => Plants.Bush(22, berries: true),
        ["mushrooms_0"] = static () => Plants.Mushrooms(23),
        ["mushrooms_1"] = static () => Plants.Mushrooms(24),
        ["nettles"] = static () => Plants.Nettles(25),
        ["herbs"] = static () => Plants.Herbs(26),
    };

    public static void Register(AssetLibrary assets)
    {
        foreach (var (name, make) in Meshes)
        {
            var mesh = new Lazy<Mesh>(make);
            assets.AddTemplate(
                $"Nature/{name}",
                () =>
                {
                    var obj = new SceneObject(name);
                    obj.AddComponent(new MeshRenderer(mesh.Value, Lit));
                    return obj;
                }
            );
        }
    }
}
