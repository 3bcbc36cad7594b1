/*
 * Assembles the tree of objects that a battle runs in and wires its parts into one
 * BattleController. Register makes it available as a scene template, so Build runs when the
 * template is used and not at registration. Build creates the location and sun first, then the
 * camera that needs the sun, then the HUD that needs the camera, and finally the controller that
 * refers to them all. Much of the tree is created inside object initializers, so the order of
 * properties there is also the order in which objects are added.
 */
using Emberhold.Art.Actors;
using Emberhold.Art.Actors.Equipment;
using Emberhold.Art.Construction;
using Emberhold.Art.Death;
using Emberhold.Art.Hud;
using Emberhold.Art.Kit;
using Emberhold.Art.Locations;
using Emberhold.Art.Questing;
using Emberhold.Client.App;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Client.Scene.Play;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Play;

/// <summary>The play scene: camera rig, HUD and the empty location that the generator fills.</summary>
public static class PlayScene
{
    /// <summary>
    /// Shared by the ring around an enemy and the pointer towards one, so that the two read as the
    /// same thing.
    /// </summary>
    static readonly Color EnemyColor = Color.FromHex("#FF5236");

    internal static void Register(AssetLibrary assets)
    {
        PlayMarkers.Register(assets);
        GuidanceMarkers.Register(assets);
        // The scene is found under this path, built from the controller's own constant, so
        // renaming it there keeps the two in step.
        assets.Add($"Scenes/{BattleController.SceneName}", static () => new SceneTemplate(Build));
    }

    /// <summary>Builds the scene's tree, inactive.</summary>
    public static SceneObject Build()
    {
        var scene = new SceneObject(BattleController.ObjectName);
        scene.AddComponent<TouchController>();
        var (location, sun) = LocationScene.Build(scene);
        var camera = BuildCamera(scene, sun);
        // Above the tooltips.
        var notices = AddCanvas(scene, "notices", order: 61);
        // AddCanvas leaves the kind at its default, so the overlay kind is set here. The canvas is
        // made before the HUD because the damage warning is placed on it, as are some of the
        // pooled overlays further down.
        notices.Kind = CanvasKind.Overlay;
        var hud = BuildHud(scene, camera.LocationCamera, notices.Object);
        var dialogs = AddCanvas(scene, "screen dialogs", order: 20);
        var enemyRing = PlayMarkers.Ring(scene, "enemy ring", EnemyColor, size: 1.8f, width: 0.17f);
        enemyRing.NeutralColor = Color.FromHex("#E3C779");
        // The cutaway on the camera rig takes the same ring that the battle controller gets as its
        // enemy target, so both work from one object.
        camera.Object.AddComponent(new Cutaway(enemyRing));
        // The initializer is evaluated before the controller is attached. By then the builder,
        // dialogs, pools, quest guidance and use ring are all children of the scene, which the
        // pause loop below relies on: a child added after that loop would keep its default
        // setting.
        scene.AddComponent(
            new BattleController
            {
                LocationController = location,
                BuilderController = BuilderScene.Build(scene),
                SunLightController = sun,
                CameraSystemController = camera,
                BattleUiController = hud,
                DialogsController = dialogs.Object.AddComponent(
                    new DialogsController { DialogsCanvas = dialogs.Object }
                ),
                ObjectPool = new SceneObject("pools", scene).AddComponent(
                    new ObjectsCacheItem
                    {
                        Cache =
                        [
                            .. PlayMarkers.Pools(hud.Container.HudCanvas),
                            .. HeldItems.CreatePools(),
                            .. SiegeProps.CreatePools(),
                            .. CombatEffects.CreatePools(),
                            .. HudOverlays.Pools(hud.Container.HudCanvas.Object, notices.Object),
                        ],
                    }
                ),
                QuestAssistView = GuidanceMarkers.View(scene, camera.LocationCamera),
                UseTargetController = PlayMarkers.Ring(scene, "use ring", Palette.Amber),
                EnemyTargetController = enemyRing,
            }
        );
        // Menus go on during a pause, the place and the widgets that follow its objects do not.
        foreach (var part in scene.Children)
            part.IsPausable = part != hud.Object && part != dialogs.Object && part != notices.Object;
        // The loop covers only direct children and leaves the whole HUD running, so the canvas of
        // world widgets inside it has to be set on its own.
        hud.Container.HudCanvas.Object.IsPausable = true;
        return scene;
    }

    static CameraSystemController BuildCamera(SceneObject scene, SunLightSystem sun)
    {
        var rig = new SceneObject("camera rig", scene);
        // The listener is on the rig, at the player's chest, not 25 metres away at the camera.
        rig.AddComponent<AudioListener>();
        // AddCamera puts the camera under the rig while the initializer runs; Build then reads it
        // back through LocationCamera for the HUD and the quest guidance.
        return rig.AddComponent(
            new CameraSystemController { SunLightSystem = sun, LocationCamera = LocationScene.AddCamera(rig) }
        );
    }

    /// <summary>
    /// Builds the canvases and fills them from one initializer. Parts that share a canvas are added
    /// in the order of the properties, and later ones are drawn over earlier ones, so sorting these
    /// lines would change what covers what.
    /// </summary>
    static BattleUiController BuildHud(SceneObject scene, Camera camera, SceneObject notices)
    {
        var hud = new SceneObject("hud", scene);
        var mainCanvas = AddCanvas(hud, "main canvas", order: 10);
        var hudCanvas = AddCanvas(hud, "world widgets", order: 0);
        var container = new BattleUiContainer
        {
            MainCamera = camera,
            HudCanvas = hudCanvas,
            FollowStats = HudOverlays.Status(hudCanvas.Object),
            SpeechController = hud.AddComponent<SpeechController>(),
            NotificationController = hud.AddComponent<NotificationController>(),
            MiniMapRenderer = HudMinimap.Renderer(hud),
            ConnectionController = HudOverlays.Connection(mainCanvas.Object),
            // Above the screen dialogs.
            DamageVignetController = HudOverlays.DamageVignette(AddCanvas(hud, "vignette", order: 30).Object),
            DeathScreenController = DeathScreen.Build(hud),
            MainCanvas = mainCanvas,
            MainUiController = PlayHud.Build(mainCanvas.Object),
            WindowVitals = HudBars.WindowVitals(AddCanvas(hud, "window vitals", order: 31).Object),
            DamageWarning = HudOverlays.DamageWarning(notices),
            QuestPanelView = QuestWidgets.Panel(mainCanvas.Object),
            BuilderUiController = BuilderHud.Panel(mainCanvas.Object),
            BuildButtonsController = BuilderHud.Buttons(hudCanvas.Object),
            EmotionsController = HudButtons.Emotions(mainCanvas.Object),
            // After the panel, so that the minimap cannot cover them.
            FollowPointer = HudOverlays.Pointer(mainCanvas.Object, new FollowPointer(), Palette.Amber),
            HealerFollowPointer = HudOverlays.Pointer(mainCanvas.Object, new FollowPointer(), Palette.Bone),
            EnemyFollowPointer = HudOverlays.Pointer(mainCanvas.Object, new FollowPointer(), EnemyColor),
            DpadController = PlayControls.Dpad(mainCanvas),
            VirtualCursorController = PlayControls.Cursor(hud),
            OverlayDialogsController = Create<OverlayDialogsController>(OverlayDialogsController.TemplatePath, hud),
            TooltipManager = Create<TooltipManager>(TooltipManager.TemplatePath, hud),
        };
        // The container is completed and attached first, since the controller receives it as a
        // component of the same object.
        return hud.AddComponent(new BattleUiController { Container = hud.AddComponent(container) });
    }

    /// <summary>
    /// Order decides which canvas lies on top, not the order of creation: world widgets 0, main
    /// canvas 10, screen dialogs 20, vignette 30, window vitals 31, notices 61. A new canvas has to
    /// be fitted into this sequence.
    /// </summary>
    static Canvas AddCanvas(SceneObject parent, string name, int order) =>
        SceneObject
            .Rectangle(name, parent)
            .AddComponent(new Canvas { Order = order, MinWidth = ScreenFrame.MinCanvasWidth });

    /// <summary>
    /// Looks the template up in the current world's assets, so a world must be current when the
    /// scene is built. The type argument names the component wanted from the new instance, not the
    /// template itself.
    /// </summary>
    static T Create<T>(string templatePath, SceneObject parent)
        where T : class => World.Current.Assets.FindOrPlaceholder<Template>(templatePath).Create<T>(parent);
}
