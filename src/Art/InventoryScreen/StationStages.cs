using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Client.Ui.Prices;
using Emberhold.Client.Unused;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Text;

namespace Emberhold.Art.InventoryScreen;

/// <summary>The screens of stations, chests, mannequins and traders.</summary>
public static class StationStages
{
    internal static IReadOnlyList<Stage> List { get; } =
    [
        new ScreenStage("conversion", scene => OpenStation(scene, "conversion", "stove", ("raw_meat", 6), ("wood", 5))),
        new ScreenStage(
            "conversion_large",
            scene => OpenStation(scene, "conversion", "bloomery", ("bog_ore", 1), ("charcoal", 4))
        ),
        new ScreenStage("conversion_plain", scene => OpenStation(scene, "conversion", "sawhorse", ("wood", 12), null)),
        new ScreenStage(
            "weapon_stand",
            scene => OpenStation(scene, "weapon_stand", "oiling_rack", ("rusty_gear", 2), ("fat", 3))
        ),
        new ScreenStage("conversion_large_pack", OpenWithLargePack),
        new ScreenStage("dialog_recipes", OpenRecipes),
        new ScreenStage("trophy", OpenTrophy),
        new ScreenStage("mechanic", OpenMechanic),
        new ScreenStage("mechanic_empty", scene => scene.Open("mechanic")),
        new ScreenStage("chest", scene => OpenChest(scene)),
        new ScreenStage("dialog_chest_paint", OpenPaint),
        new ScreenStage("equip_dummy", OpenDummy),
        new ScreenStage("equip_npc", OpenNpc),
        new ScreenStage("refill_widgets", ShowRefillWidgets),
        new ScreenStage("trade", scene => OpenTrade(scene, "arrows_for_feathers")),
    ];

    /// <summary>Creates a piece of furniture that belongs to the player but stands nowhere.</summary>
    public static T CreateFurniture<T>(PlayScreens scene, string id)
        where T : IFurnitureBuilding
    {
        var record = scene.Game.References.BuilderFurnitures[$"furniture_{id}"];
        var piece = (T)
            FactoryManager.Factory.Build<IFurnitureBuilding>(
                record.Type,
                scene.Game.Player!.Context,
                record,
                new DataNode()
            );
        piece.Init();
        return piece;
    }

    public static void OpenTrade(PlayScreens scene, string recipeId)
    {
        OfferTrade(scene.Game, recipeId);
        scene.Open("trade");
    }

    public static void OfferTrade(GameManager game, string recipeId)
    {
        var (player, references) = (game.Player!, game.References);
        player.PlayerTraderModel.SetTrader(references.Traders.Values.First());
        player.PlayerTraderModel.SetRecipeId(recipeId);
        references.TraderRecipes[recipeId].SetPriceReward.Award(player);
        references.TraderRecipes[recipeId].SetRewardReward.Award(player);
        player.Resources["trade_max_count"].SetAmount(references.TraderRecipesView[recipeId].TradeMaxCount);
    }

    static void OpenStation(
        PlayScreens scene,
        string dialogId,
        string id,
        (string Id, int Amount) input,
        (string Id, int Amount)? fuel
    )
    {
        var workbench = CreateFurniture<WorkbenchFurnitureBuilding>(scene, id).Workbench;
        workbench.InputInventories.Give(input.Id, input.Amount);
        if (fuel is var (fuelId, amount))
            ((FuelWorkbench)workbench).FuelInventories.Give(fuelId, amount);
        scene.Open(dialogId, ("workbench", workbench));
    }

    static void OpenWithLargePack(PlayScreens scene)
    {
        var character = scene.Game.Player!.Character;
        character.Equip.Cells.First(static cell => cell.Stack?.Id == "satchel").Clear();
        character.Equip.Give("backpack", 1);
        foreach (var id in (string[])["spore_mask", "bow", "fuse", "barbed_bolt", "bolt"])
            character.Inventories.Give(id, 1);
        character.Inventories.Give("hatchet", 11);
        OpenStation(scene, "conversion", "stove", ("raw_meat", 6), ("wood", 5));
        scene.Game.InventoryViewModel.CurrentSelected.Item = character.Inventories.Cells.First(static cell =>
            cell.Stack?.Id == "spore_mask"
        );
    }

    static void OpenRecipes(PlayScreens scene)
    {
        OpenStation(scene, "conversion", "stove", ("bone", 1), null);
        var (dialog, references) = (scene.Overlays.ConversionRecipesDialog!, scene.Game.References);
        dialog.Setup(references.Workbenches["stove"].Recipes.Keys.Select(id => references.WorkbenchRecipes[id]));
        dialog.Show();
    }

    static void OpenMechanic(PlayScreens scene)
    {
        var bench = scene.Game.Player!.PlayerInventories.Get("mechanic_price");
        bench.Give("wood", 6);
        bench.Give("iron", 2);
        bench.Give("feather", 5);
        scene.Open("mechanic");
    }

    static void OpenTrophy(PlayScreens scene)
    {
        var ward = CreateFurniture<ShredderBuilding>(scene, "ward");
        ward.Attach();
        ward.Workbench.FuelInventories.Give("fat", 9);
        scene.Open("trophy", ("building", ward));
    }

    static ContainerFurnitureBuilding OpenChest(PlayScreens scene)
    {
        var chest = CreateFurniture<ContainerFurnitureBuilding>(scene, "chest_small");
        chest.Inventories.Give("plank", 26);
        var title = scene.Game.World.Texts.Translate(
            scene.Game.References.InventoryStackViews[chest.Description.Id].Name
        );
        scene.Open(
            "loot",
            ("inventories", chest.Inventories),
            ("title_label", title),
            ("building", chest),
            ("gradable", true)
        );
        return chest;
    }

    static void OpenPaint(PlayScreens scene)
    {
        var dialog = scene.Overlays.ChestRecoloringDialog!;
        scene.Game.Player!.Character.Inventories.Give("berry_dye", 1);
        dialog.Setup(OpenChest(scene));
        dialog.SelectColor("green");
        dialog.Show();
    }

    static void OpenDummy(PlayScreens scene)
    {
        var dummy = CreateFurniture<DummyBuilding>(scene, "coat_stand");
        dummy.Inventories.Give("fur_cap", 1);
        scene.Open("equip_dummy", ("building", dummy));
    }

    /// <summary>A refill reward's cell, and the generator's button in both states.</summary>
    static void ShowRefillWidgets(PlayScreens scene)
    {
        var panel = scene.Battle.BattleUiController.MainCanvas.Object.AddPinned(
            "refill",
            Anchors.Center,
            0,
            200,
            560,
            128
        );
        panel.Backing(14);
        var cell = panel.AddPinned("cell", Anchors.Left, 16, 0, 96, 96);
        cell.AddComponent(
                new RefillRewardCellController
                {
                    Icon = cell.AddIcon(null, 80),
                    Amount = cell.AddArea("amount")
                        .Write(TextStyle.Hud(22, TextAlignment.Bottom | TextAlignment.Right).Outlined),
                }
            )
            .Init("wood", 12);
        foreach (var isActive in (bool[])[true, false])
        {
            var button = panel.AddPinned("button", Anchors.Left, isActive ? 136 : 344, 0, 192, 56);
            var (face, label) = (button.Paint(null, Palette.Amber), button.AddArea("label").Write(TextStyle.Hud(22)));
            label.Text = scene.Game.World.Texts.Translate("ui_button_ok");
            button
                .AddComponent(
                    new BunkerGeneratorButtonController
                    {
                        ButtonObject = button.AddArea("hit area"),
                        Image = face,
                        Text = label,
                        EnableImage = Shapes.Panel(10),
                        DisableImage = Shapes.Frame(10, 2),
                        EnableColor = Widgets.Sunken,
                        DisableColor = Palette.Stone,
                    }
                )
                .SetActive(isActive);
        }
    }

    static void OpenNpc(PlayScreens scene)
    {
        var ally = scene.Battle.Location.SpawnNpcModel(
            "raider",
            scene.Battle.Character.Position + new Vector3(0, 0, 30),
            0,
            scene.Game.Player!
        )!;
        scene.Open("equip_npc", ("character_controller", scene.Battle.Characters[ally]));
    }
}
