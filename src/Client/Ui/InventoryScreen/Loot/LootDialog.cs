using System.Collections;
using System.Numerics;
using Emberhold.Client.Ui.InventoryScreen.Handlers;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Loot;

/// <summary>Shows the contents of a chest, a loot object or a body beside the backpack.</summary>
public sealed class LootDialog : InventoryDialog
{
    const string BodySource = "character";

    static readonly Wait CloseDelay = Wait.Seconds(0.2);

    IInventories inventories = null!;
    string lootSource = "";

    public override string DialogId => "loot";

    /// <summary>Whether the source stays there; a body vanishes with all that was put into it.</summary>
    public bool KeepsItems => lootSource != BodySource;

    string? LocationId => Manager.LocationsManager.Current?.Id;

    /// <summary>Counts the source's stacks of which the destination cannot take a single item.</summary>
    public static int CountBlockedCells(IInventories source, IInventories destination) =>
        source.Cells.Count(cell => cell.Stack is { } stack && destination.StackAmountFreeSpace(stack) == 0);

    public static string NormalizeLootSource(string? source) => source is BodySource or "loot" ? "drop" : "chest";

    protected override InventoryButtonsHandler Bind()
    {
        inventories = RequireParam<IInventories>("inventories");
        lootSource = GetParam("loot_source", "");
        UntilClosed.Add(Ui.LootSlotsController).Init(Manager, inventories, ViewModel);
        Ui.LootTitleLabel.Text = GetParam("title_label", "");
        Ui.LootScroll.Position = new Vector2(0, 1);
        if (GetParam<ContainerFurnitureBuilding?>("building", null) is { } chest)
        {
            UntilClosed.Add(new ChestButtonsController(Manager, Ui, chest, GetParam("gradable", false)));
            ReportOpening(chest);
        }
        EmitFullLootIfBlocked();
        var handler = new InventoryButtonsHandler(
            Manager,
            SceneController!,
            InventoryUiController,
            inventories,
            useDoubleClick: true
        )
        {
            IsForLooting = true,
        };
        handler.OnTakeAll += OnTakeAll;
        handler.LootTakeFailed += OnLootTakeFailed;
        return handler;
    }

    protected override bool OnSubmit()
    {
        if (ButtonsHandler is not { SubmitTakesAll: true } handler)
            return base.OnSubmit();
        handler.TakeAll();
        return true;
    }

    /// <summary>
    /// Counts as closing by itself if empty, so that a second press of the back key does not offer to quit.
    /// </summary>
    protected override void OnCloseClick()
    {
        if (inventories.IsEmpty)
            Manager.ModelView.DialogsModel.LastSelfClose = World.Time.RealNow;
        base.OnCloseClick();
    }

    void ReportOpening(ContainerFurnitureBuilding chest)
    {
        var watched = Manager.References.Analytics.LootDialog;
        if (LocationId is { } location && watched.HasChest(chest.Description.Id) && watched.HasLocation(location))
            Manager.AnalyticsManager.SendOpenChestDialog(location, chest.Description.Id, chest.ColorId);
    }

    void EmitFullLootIfBlocked()
    {
        var occupied = inventories.OccupiedCellsCount();
        if (
            LocationId is { } location
            && occupied > 0
            && occupied == CountBlockedCells(inventories, Player.Character.Inventories)
        )
            Manager.AnalyticsManager.SendInventoryFullLoot(NormalizeLootSource(lootSource), occupied, location);
    }

    void OnLootTakeFailed(IInventoryStack stack)
    {
        if (LocationId is { } location)
            Manager.AnalyticsManager.SendInventoryFullPickup(stack.GetDescription().Id, stack.Id, location);
    }

    void OnTakeAll()
    {
        if (lootSource == BodySource && inventories.IsEmpty)
            StartRoutine(CloseAfterDelay());
    }

    IEnumerator CloseAfterDelay()
    {
        yield return CloseDelay;
        OnCloseClick();
    }
}
