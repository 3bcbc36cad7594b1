/*
 * Builds the shop's child scene as a tree with one canvas and registers the shop's templates.
 * Build makes the canvas first because the five dialog layouts are handed it, then collects their
 * results in the scene controller. Register passes the library a factory around Build, so
 * registering does not build the tree.
 */
using Emberhold.Art.BattlePass;
using Emberhold.Art.Kit;
using Emberhold.Client.Ui.Shop;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Shop;

/// <summary>The child scene with the shop and its box screens, and the registry of the shop's templates.</summary>
public static class ShopScene
{
    const int Order = 22;

    /// <summary>Builds the scene's tree, inactive.</summary>
    public static SceneObject Build()
    {
        var canvas = SceneObject.Rectangle("shop controller");
        canvas.AddComponent(new Canvas { Order = Order, MinWidth = ScreenFrame.MinCanvasWidth });
        // The two dice screens share one layout and differ just in the id they are given.
        canvas.AddComponent(
            new ShopSceneController
            {
                Dialogs =
                [
                    ShopLayout.Build(canvas),
                    BattlePassLayouts.Screen(canvas),
                    GachaLayouts.Box(canvas),
                    GachaLayouts.Dice(canvas, "dota_gacha"),
                    GachaLayouts.Dice(canvas, "new_dota_gacha"),
                ],
            }
        );
        return canvas;
    }

    internal static void Register(AssetLibrary assets)
    {
        assets.Add($"Scenes/{ShopSceneController.SceneName}", static () => new SceneTemplate(Build));
        ShopLayout.Register(assets);
        ShopCards.Register(assets);
        ShopDialogLayouts.Register(assets);
        ShopModels.Register(assets);
    }
}
