using System.Collections;
using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Presentation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.InventoryScreen;

/// <summary>The inventory and crafting screens and their confirmations, for a player a little way into the game.</summary>
static class InventoryStages
{
    public static IReadOnlyList<Stage> List { get; } =
    [
        new ScreenStage("inventory", scene => OpenInventory(scene, "torch")),
        new ScreenStage("loot", OpenLoot),
        new ScreenStage("craft", scene => scene.Open("craft")),
        new ScreenStage("craft_learn", scene => scene.Open("craft", ("recipe_id", "spear"))),
        new ScreenStage(
            "craft_new",
            scene =>
            {
                scene.Open("craft");
                var player = scene.Game.Player!;
                player.Resource<ExperienceResource>("experience").LevelUp(player, 3, Arguments.None);
            }
        ),
        new ScreenStage(
            "dialog_delete",
            scene =>
                OpenInventory(scene, "wood").ConfirmDeleteDialog!.Ask(TextHelper.Translate("ui_item_wood"), _ => { })
        ),
        Modal(
            "recipe_learned",
            scene => scene.Overlays.ConfirmRecipeLearnedDialog!,
            (dialog, _) => dialog.SetRecipe("cloth_mittens")
        ),
        Modal(
            "campfire",
            scene => scene.Overlays.CampfireDialog!,
            (dialog, character) => dialog.SetPrice(character, "wood", 3)
        ),
        Modal(
            "reset",
            scene => scene.Overlays.ConfirmResetDialog!,
            (dialog, _) => dialog.SetText("ui_reset_dialog_question", "20")
        ),
        Modal(
            "donate",
            scene => scene.Overlays.ConfirmDonateDialog!,
            (dialog, _) =>
            {
                dialog.SetText("furniture_chest_medium", "15");
                dialog.PayLabel.Text = dialog.World.Texts.Translate("ui_confirm_button");
            }
        ),
        Modal(
            "repair",
            scene => scene.Overlays.RepairObjectDialog!,
            (dialog, _) =>
                dialog.Setup(
                    new ObjectPriceViews(
                        "stage",
                        JsonReader.ReadNode(
                            """{"stacks_price": [{"stack_id": "wood", "amount": 8}, {"stack_id": "rope", "amount": 4}]}"""
                        )
                    )
                )
        ),
    ];

    static ScreenStage Modal<T>(string name, Func<PlayScreens, T> find, Action<T, CharacterModel> setUp)
        where T : ModalDialogController =>
        new(
            $"dialog_{name}",
            scene =>
            {
                scene.Open("craft");
                setUp(find(scene), scene.Game.Player!.Character);
                find(scene).Show();
            }
        );

    static OverlayDialogsController OpenInventory(PlayScreens scene, string selectedId)
    {
        scene.Open("stats");
        var cells = scene.Game.Player!.Character.Inventories.Cells;
        scene.Game.InventoryViewModel.CurrentSelected.Item = cells.First(cell => cell.Stack?.Id == selectedId);
        return scene.Overlays;
    }

    static void OpenLoot(PlayScreens scene)
    {
        var chest = new Inventories();
        chest.AddInventory(new Inventory(null, 0, scene.Game.References.Inventories["loot_24"]));
        foreach (
            var (id, amount) in new[]
            {
                ("stone", 34),
                ("hide", 3),
                ("bow", 1),
                ("fur_cap", 1),
                ("dried_meat", 6),
                ("resin", 5),
            }
        )
            chest.Give(id, amount);
        scene.Open("loot", ("inventories", chest), ("title_label", TextHelper.Translate("loot_hut_crate")));
        var bow = scene.Game.InventoryViewModel.Slots[chest.Cells.First(cell => cell.Stack?.Id == "bow")];
        scene.Battle.StartRoutine(ShowTooltip(scene, bow));
    }

    /// <summary>Pictures are taken with the screen at its real size for only the last few frames, too few for the usual delay.</summary>
    static IEnumerator ShowTooltip(PlayScreens scene, InventoryCellController cell)
    {
        yield return Wait.EndOfFrame;
        yield return Wait.Until(() => cell.World.Screen.Size.X > 0);
        cell.World.Interface.ArrangeNow(scene.InventoryUi.Frame.Root.Rect);
        var stack = cell.CellModel!.Stack!;
        var view = scene.Game.References.InventoryStackViews[stack.Id];
        scene.Battle.BattleUiController.TooltipService.ShowTooltip(
            view.Name,
            view.Description,
            cell.Transform.Position,
            new Vector3(0, 60, 0),
            showDelay: 0,
            stackIdForDurability: stack.Id
        );
    }
}
