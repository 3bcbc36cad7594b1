/*
 * Supplies test stages that show the driving controls and workshop panels in a running battle, and
 * a spear that flies at a target. List names the stages: ShowWidgets builds one canvas and starts
 * each widget on it, while the other stage spawns a target and passes it to LaunchSpear.
 * LaunchSpear works only where the records of SpearData are loaded, because the object and the
 * action it asks for are defined there. AddCanvas and LaunchSpear are public and can be used
 * without the list.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Play;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Presentation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Vehicles;

/// <summary>Vehicle widgets and flying weapons, with sample data. The game itself uses neither.</summary>
public static class VehicleStages
{
    /// <summary>Records of a spear that flies.</summary>
    public const string SpearData = """
        {
            "location_object_components": {"held": {"type": "temp_stack"} },
            "location_objects": {"spear_projectile": {"model_type": "lying", "components": {"stack": "held"} } },
            "location_actions": {
                "fly": {"type": "fly_projectile", "fly_speed": 4, "damage_action": "impale"},
                "impale": {"type": "projectile_damage", "damage": 20, "create_view": false}
            },
            "location_actions_view": {"fly": {"type": "fly_projectile", "projectile_pool_id": "spear"} }
        }
        """;

    /// <summary>
    /// Two paints for a row built with three places, so one place has no paint to show.
    /// </summary>
    const string Pattern = """{"paints": [{"paint_id": "berry_dye", "count": 2}, {"paint_id": "resin", "count": 5}]}""";

    internal static IReadOnlyList<Stage> List { get; } =
    [
        new PlayStage("vehicle_widgets", ShowWidgets),
        new PlayStage(
            "flying_weapon",
            static battle =>
                LaunchSpear(
                    battle,
                    FightStages.Spawn(battle, "spitcap", battle.Character.Position + new Vector3(2, 0, 3))
                ),
            data: SpearData
        ),
    ];

    /// <summary>Hides the HUD's buttons and adds a canvas over the scene.</summary>
    public static SceneObject AddCanvas(BattleController battle)
    {
        var canvas = SceneObject.Rectangle("vehicle widgets", battle.Object);
        canvas.AddComponent(new Canvas { Kind = CanvasKind.Overlay, Order = 30 });
        // Only the main panel of the HUD is switched off, and nothing here switches it on again.
        battle.BattleUiController.Container.MainUiController.Object.Active = false;
        return canvas;
    }

    /// <summary>Lays a weapon down nine metres from the target and lets it fly.</summary>
    public static void LaunchSpear(BattleController battle, CharacterModel target, string weapon = "spear")
    {
        var objects = battle.Location.LocationObjects;
        // AddItem returns the id under which GetItem then finds the new object; both are taken to
        // succeed.
        var spear = objects.GetItem(objects.AddItem("spear_projectile")!)!;
        // Nine units to the side and one up, so the spear starts clear of the target and above its
        // position.
        spear.Place(target.Position + new Vector3(-9, 1, 0), default);
        ((StackComponent)spear.Description.GetComponent("stack")).SetStack(
            battle.Manager.References.InventoryStacks[weapon].CreateStack(1)
        );
        // In SpearData, "fly" names "impale" as its damage action, so this single call also covers
        // the hit.
        battle.BattleContext.AddAction("fly", spear, target);
    }

    static void ShowWidgets(BattleController battle)
    {
        // Needs a battle that already has a player.
        var (game, player, canvas) = (battle.Manager, battle.Manager.Player!, AddCanvas(battle));
        player.Character.States.Activate("drive");
        VehicleControls.Buttons(canvas).Init(game, battle, new QuickButtonDpadProducer(game, "quick"));
        VehicleControls.SteeringKnob(canvas).Init(game);

        var panel = Widgets.Panel(canvas, "workshop").AsColumn(24, 32);
        (panel.Rect.Size, panel.Rect.AnchoredPosition) = (new Vector2(560, 0), new Vector2(520, 80));
        // The panel was given a width of 560 and a height of 0; the fitter takes the height from
        // the content added below.
        panel.AddComponent<ContentFitter>();
        // Given before the prices are filled: three berry_dye cover the two that the pattern asks
        // for, while the five resin are not given here.
        player.Character.Inventories.Give("berry_dye", 3);
        VehiclePanels.Description(panel).Init("ui_sledge_name", "ui_sledge_description");
        VehiclePanels.Prices(panel, 3).Init(new PaintPatternView("red", JsonReader.ReadNode(Pattern)), player);
        VehiclePanels.UpgradeBar(panel).Play(player.Character.Stats["health"], 160, isMaxLevel: false);
    }
}
