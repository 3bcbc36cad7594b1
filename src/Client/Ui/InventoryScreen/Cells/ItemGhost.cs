using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Core;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.InventoryScreen.Cells;

/// <summary>A faint picture of the item that belongs in an empty slot. It also gives the slot that item's tooltip.</summary>
public sealed class ItemGhost(Image icon, ItemTooltipTrigger tooltip)
{
    /// <summary>Null hides the ghost.</summary>
    public string? ItemId
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            var hasView = value is not null && GameRoot.Current.References.InventoryStackViews.ContainsKey(value);
            tooltip.ItemId = hasView ? value : null;
            icon.Sprite = hasView ? ItemIcons.Of(value!) : UnknownSprite;
            icon.Object.Active = value is not null;
        }
    }

    /// <summary>Shown for an item that has no view record.</summary>
    public Sprite? UnknownSprite { get; init; }
}
