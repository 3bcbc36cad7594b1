/*
 * Fills an asset library by passing it to the Register method of each art area, and names the
 * content files those assets need. It can also build every registered scene in a world to collect
 * the dialog ids found there. That search sees only the scene templates which the world's own
 * library holds.
 */
using Emberhold.Art.Actors;
using Emberhold.Art.Construction;
using Emberhold.Art.DailySupply;
using Emberhold.Art.Dialogs;
using Emberhold.Art.Healing;
using Emberhold.Art.Hud;
using Emberhold.Art.InventoryScreen;
using Emberhold.Art.Items;
using Emberhold.Art.Kit;
using Emberhold.Art.Locations;
using Emberhold.Art.Pets;
using Emberhold.Art.Play;
using Emberhold.Art.Screens;
using Emberhold.Art.Shop;
using Emberhold.Art.Sounds;
using Emberhold.Art.Stages;
using Emberhold.Art.WorldMap;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art;

/// <summary>Registers every asset that the game looks up by path. Assets are built lazily, on first use.</summary>
public static class AllAssets
{
    /// <summary>
    /// An art area joins the library through its call here; a new area needs a line of its own
    /// before its paths can be found this way.
    /// </summary>
    public static void Register(AssetLibrary assets)
    {
        StandIns.Register(assets);
        AllSounds.Register(assets);
        AllCharacters.Register(assets);
        Villagers.Register(assets);
        Hounds.Register(assets);
        LocationScene.Register(assets);
        AllItems.Register(assets);
        StructureModels.Register(assets);
        EffectIcons.Register(assets);
        ResourceIcons.Register(assets);
        HudIcons.Register(assets);
        HudOverlays.Register(assets);
        PlayScene.Register(assets);
        MapScene.Register(assets);
        HealerLayouts.Register(assets);
        DailySupplyLayout.Register(assets);
        AllDialogs.Register(assets);
        InventoryScene.Register(assets);
        ShopScene.Register(assets);
        Paintings.Register(assets);
        ScreenBackdrop.Register(assets);
        LoadingScreens.Register(assets);
    }

    /// <summary>Files in the content folder that assets load and that no record names.</summary>
    public static IEnumerable<string> RequiredFiles => [.. Paintings.BackgroundFiles, .. ScreenBackdrop.Files];

    /// <summary>Builds every scene and returns the ids of the dialogs in them.</summary>
    public static HashSet<string> FindDialogIds(World world)
    {
        StageGame.Begin(world);
        HashSet<string> ids = [];
        // The paths are copied first, so the loop does not depend on the library staying unchanged
        // while scenes are built.
        foreach (var path in world.Assets.PathsOf<SceneTemplate>().ToList())
        {
            // Each new scene also becomes the world's current one. Nothing here restores the old
            // scene, so the last one built is still current on return.
            var scene = world.Scene = world.AddScene(path);
            // Build works in steps as it is enumerated; the empty loop runs them all at once, so
            // the scene is complete before its dialogs are sought.
            foreach (var _ in world.Assets.Find<SceneTemplate>(path)!.Build(scene)) { }
            ids.UnionWith(
                scene
                    .Objects.SelectMany(root => root.GetComponentsInChildren<DialogController>(includeInactive: true))
                    .Select(dialog => dialog.DialogId)
            );
        }
        // Inactive dialogs are included, and an id found in several scenes appears once.
        return ids;
    }
}
