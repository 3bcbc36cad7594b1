/*
 * A play scene is started, its player is given clothing, items and points, and a callback then
 * opens the screen to be shown. ScreenStage does this in Build, and PlayScreens wraps the battle
 * so that the callback can reach its dialogs and overlays without knowing the path to them.
 */
using Emberhold.Client.App;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.InventoryScreen;
using Emberhold.Client.Ui.InventoryScreen.Stats;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Shows one screen in the play scene, for a player with a stocked backpack.</summary>
sealed class ScreenStage(string name, Action<PlayScreens> open) : Stage
{
    public override string Name => name;

    public override void Build(World world)
    {
        var screens = new PlayScreens(PlayStage.Enter(PlayStage.CreateGame(world)));
        var player = screens.Game.Player!;
        foreach (var id in (string[])["satchel", "cloth_cap"])
            player.Character.Equip.Give(id, 1);
        foreach (
            var (id, amount) in new[]
            {
                ("wood", 14),
                ("flint", 3),
                ("hatchet", 1),
                ("cooked_meat", 2),
                ("rope", 1),
                ("mushrooms", 7),
                ("fur_boots", 1),
            }
        )
            player.Character.Inventories.Give(id, amount);
        player.Resources["experience"].SetAmount(25);
        player.Resources["research_points"].SetAmount(2);
        // Opening comes last, so the screen finds the equipment, items and resource amounts
        // already set.
        open(screens);
    }
}

/// <summary>Gives stages, tests and benchmarks access to the screens of a running play scene.</summary>
public sealed class PlayScreens(BattleController battle)
{
    public BattleController Battle => battle;

    public GameManager Game => Battle.Manager;

    public DialogsController Dialogs => Battle.DialogsController;

    public OverlayDialogsController Overlays => Battle.BattleUiController.Container.OverlayDialogsController;

    /// <summary>
    /// Reached through the "stats" dialog's controller and looked up on each access, not stored.
    /// </summary>
    public InventoryUiContainer InventoryUi =>
        Dialogs.GetDialogController<StatsDialog>("stats").InventoryUiController.Container;

    /// <summary>
    /// The pairs become a dictionary: none gives an empty one, and a repeated key throws.
    /// </summary>
    public void Open(string dialogId, params (string Key, object? Value)[] parameters) =>
        Game.ModelView.DialogsModel.Open(dialogId, parameters.ToDictionary());
}
