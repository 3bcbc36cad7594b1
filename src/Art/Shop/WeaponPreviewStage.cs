/*
 * Stages a workshop panel with a large weapon model above a row of weapon tiles. Build creates the
 * game, camera and canvas, then the model view with its pivot, and last the menu. Selecting a tile
 * passes its stack to the preview controller, which places the model under the pivot that the
 * rotator turns.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Art.Stages;
using Emberhold.Client.Unused;
using Emberhold.Game.Core;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Shop;

/// <summary>A weapon that can be turned by dragging, with a menu of others.</summary>
sealed class WeaponPreviewStage : Stage
{
    public override string Name => "weapon_preview";

    public override void Build(World world)
    {
        var game = PlayStage.CreateGame(world);
        world.Scene.Create("camera").AddComponent<Camera>();
        var canvas = SceneObject.Rectangle("screen");
        canvas.AddComponent<Canvas>();
        ScreenBackdrop.Add(canvas.AddArea("backdrop"), "workshop");
        var panel = Widgets.Panel(canvas, "preview").AsColumn(16, ScreenFrame.PanelPadding);
        panel.Rect.Size = new Vector2(1000, 760);
        var view = Widgets.Model(panel.AddShowcase().FillHeight());
        view.Rect.Stretch();
        view.ShowHeight(0.8f);
        // The placer hangs below the pivot, so turning the pivot turns whatever weapon is placed
        // there.
        var pivot = view.ModelRoot.AddChild("pivot", new Vector3(0, 0.4f, 0));
        var preview = new Weapon3DModelController
        {
            WeaponPlacer = pivot.AddChild("placer"),
            PlacerRatator = view.Object.AddComponent(new PlacerRootRatatorController(pivot.Transform)),
        };
        panel.AddComponent(preview);
        var menu = panel.AddRow(12, 0.5f);
        canvas.MoveTo(world.Scene);

        var selection = new Selection<MenuPanelElementController>();
        // Subscribed before the loop below, which already makes selections.
        selection.Selected += (_, _, cell) => preview.Init(game, cell!.Stack);
        foreach (var id in (string[])["scythe", "bow", "arbalest", "scattergun"])
        {
            var tile = ItemTiles.Tile(menu, 96);
            var cell = tile.AddComponent(
                new MenuPanelElementController { Root = tile, Icon = ItemTiles.Picture(tile, null) }
            );
            cell.Init(game, selection, game.References.InventoryStacks[id].CreateStack(), interactable: true);
            // Comes after Init, since the handler reads the cell's Stack. The last assignment
            // wins, so the stage starts with "scattergun" selected.
            selection.Item = cell;
        }
    }
}
