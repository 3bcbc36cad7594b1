/*
 * Builds the inventory scene and registers it under the name its controller declares. Build
 * creates one canvas, wraps it in an InventoryLayout and hands the finished dialogs to the
 * InventorySceneController. Builders that take the layout share its frame and backpack, while
 * those that take the canvas set up their own screen on it. CharacterPanel calls back into AddTabs
 * during Build for the bar that leads to crafting.
 */
using Emberhold.Art.Contracts;
using Emberhold.Art.Crafting;
using Emberhold.Art.Kit;
using Emberhold.Art.Pets;
using Emberhold.Art.Settings;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.InventoryScreen;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.InventoryScreen;

/// <summary>The child scene with the inventory, station, crafting and settings screens.</summary>
public static class InventoryScene
{
    public const string ObjectName = "inventory controller";

    const int Order = 21;

    /// <summary>Builds the scene's tree, inactive.</summary>
    public static SceneObject Build()
    {
        var canvas = SceneObject.Rectangle(ObjectName);
        canvas.AddComponent(new Canvas { Order = Order, MinWidth = ScreenFrame.MinCanvasWidth });
        var layout = new InventoryLayout(canvas);
        // The dialogs are built while this initializer is evaluated, in list order, so the layout
        // must be complete beforehand. Conversion runs twice with different ids, and each id
        // selects its own entry in the layout's table of pictures.
        canvas.AddComponent(
            new InventorySceneController
            {
                InventoryUiController = layout.Controller,
                Dialogs =
                [
                    CharacterPanel.Build(layout),
                    layout.BuildLoot(),
                    StationPanels.Conversion(layout, "conversion"),
                    StationPanels.Conversion(layout, "weapon_stand"),
                    StationPanels.Trophy(layout),
                    StationPanels.Mechanic(layout),
                    CollectionPanels.Collection(layout),
                    CollectionPanels.Bunker(layout),
                    OutfitPanels.Dummy(layout),
                    OutfitPanels.Npc(layout),
                    CarePanels.Incubator(layout),
                    CarePanels.TrappersPost(layout),
                    PetLayouts.Kennel(canvas),
                    TradePanel.Build(layout),
                    ContractLayouts.Board(canvas),
                    CraftLayout.Build(canvas),
                    SettingsScreen.Build(canvas),
                ],
            }
        );
        return canvas;
    }

    /// <summary>
    /// Stores a factory and passes Build as a delegate, so registering does not build the tree.
    /// </summary>
    internal static void Register(AssetLibrary assets) =>
        assets.Add($"Scenes/{InventorySceneController.SceneName}", static () => new SceneTemplate(Build));

    /// <summary>Adds the tabs that switch between the character screen and the crafting screen.</summary>
    internal static SceneObject AddTabs(ScreenFrame frame, string selectedId)
    {
        // The first item of each tuple is the id compared with selectedId, and the order here
        // fixes the tab indexes.
        var bar = frame.AddTabs(
            new DialogTabBar { SelectedId = selectedId },
            ("stats", "ui_inventory_title", KitIcons.Bag),
            ("craft", "ui_craft_title", KitIcons.Hammer)
        );
        // Marks the stats tab as a guide target when another screen is selected, for example
        // craft. On the stats screen the tab would lead nowhere new. Index 0 relies on stats being
        // listed first.
        if (selectedId != "stats")
            bar.Tabs[0].Object.Guided("ui_inventory_tab");
        return bar.Object;
    }
}
