using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Handlers;
using Emberhold.Client.Ui.InventoryScreen.Stats;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Client.Ui.InventoryScreen.Outfits;

/// <summary>Shows the equipment of something other than the player beside the backpack.</summary>
public abstract class OutfitDialog : InventoryDialog
{
    /// <summary>Weapons that only the player's figure can hold.</summary>
    static readonly string[] IgnoredStacks = ["minigun", "bow_simple", "crank_gun"];

    public InventorySlotsController EquipSlots { get; set; } = null!;

    protected InventoryButtonsHandler BindEquipment(IInventories equipment)
    {
        UntilClosed.Add(EquipSlots).Init(Manager, equipment, ViewModel);
        var handler = CreateHandler(equipment);
        handler.SetIgnorList(IgnoredStacks);
        handler.CellIgnored += OnCellIgnored;
        return handler;
    }

    void OnCellIgnored(IInventoryCell cell) =>
        ViewModel
            .Slots.GetValueOrDefault(cell)
            ?.ShowNotice(World.Texts.Translate("wave_event_npc_can_not_equip_stack"), NotifyHudType.Bad);
}

/// <summary>Equips an ally, whose view is given as the "character_controller" parameter.</summary>
public sealed class EquipNpcDialog : OutfitDialog
{
    public override string DialogId => "equip_npc";

    /// <summary>Show the first cells of the ally's own bag.</summary>
    public List<InventoryCellController> InventoryCells { get; set; } = [];

    public CharacterFigure Figure { get; set; } = null!;

    protected override bool UsesUiLight => true;

    protected override InventoryButtonsHandler Bind()
    {
        var character = RequireParam<CharacterController>("character_controller").Model;
        foreach (var (view, cell) in InventoryCells.Zip(character.Inventories.Cells))
            BindCell(view, character.Inventories, cell);
        UntilClosed.Add(Figure).Init(Manager, character);
        character.OnMakeDrop += OnAllyDead;
        UntilClosed.Add(() => character.OnMakeDrop -= OnAllyDead);
        var handler = BindEquipment(character.Equip);
        handler.Equipment = character.Equip;
        return handler;
    }

    // The body holds copies of what it wears.
    void OnAllyDead(CharacterModel ally) => DialogsController!.HideDialog();
}
