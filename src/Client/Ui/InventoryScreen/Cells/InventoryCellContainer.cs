using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Questing;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Cells;

/// <summary>The widgets and background sprites of one inventory slot.</summary>
public sealed class InventoryCellContainer : Component
{
    public required SceneObject Root { get; set; }

    public UiAssistTarget? UiAssistTarget { get; set; }

    /// <summary>The pointer target of the slot.</summary>
    public required Image Background { get; set; }

    public required Image Icon { get; set; }

    /// <summary>Shown while the slot is empty, such as the silhouette of an equipment slot.</summary>
    public SceneObject? Placeholder { get; set; }

    /// <summary>Shown while the slot is locked.</summary>
    public SceneObject? LockIcon { get; set; }

    /// <summary>Shown while the pointer is over the slot.</summary>
    public SceneObject? Highlight { get; set; }

    public ItemTooltipTrigger? Tooltip { get; set; }

    public SceneObject DurabilityGo { get; set; } = null!;

    public Image DurabilityBar { get; set; } = null!;

    public required CustomText CountLabel { get; set; }

    /// <summary>A pet's name.</summary>
    public required CustomText NameLabel { get; set; }

    /// <summary>A young pet's remaining growth time.</summary>
    public CustomText? TimerLabel { get; set; }

    /// <summary>Marks a young pet that has finished growing.</summary>
    public SceneObject? Grown { get; set; }

    public Sprite? InactiveSprite { get; set; }

    /// <summary>Behind an item that is placed in build mode.</summary>
    public Sprite? InactiveSpecialSprite { get; set; }

    /// <summary>While selected.</summary>
    public Sprite? ActiveSprite { get; set; }

    /// <summary>While sealed, blocked or locked.</summary>
    public Sprite? BlockedSprite { get; set; }

    /// <summary>While it can take the item being dragged.</summary>
    public Sprite? HighlightSprite { get; set; }
}
