using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.Questing;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Stations;

/// <summary>The widgets of a workbench panel. A panel may leave out those that are optional.</summary>
public sealed class ConversionContainer : Component
{
    public required SceneObject Root { get; set; }

    /// <summary>Tells guidance which station is open.</summary>
    public required UiAssistTarget Station { get; init; }

    /// <summary>Describes the station.</summary>
    public ItemDetailsPanel Details { get; set; } = null!;

    /// <summary>At least as many as the largest input shown on this panel; the spare ones are hidden.</summary>
    public List<InventoryCellController> MaterialCells { get; set; } = [];

    public InventoryCellController? ResultCell { get; set; }

    /// <summary>Previews the product in the empty result cell.</summary>
    public ItemGhost? ResultInfo { get; set; }

    /// <summary>Holds the fuel cell, bar and timer; hidden for a workbench that needs no fuel.</summary>
    public SceneObject FuelGroup { get; set; } = null!;

    public InventoryCellController FuelCell { get; set; } = null!;

    public Image FuelBar { get; set; } = null!;

    /// <summary>The remaining burn time of all the fuel.</summary>
    public CustomText FuelTimerLabel { get; set; } = null!;

    public Image? ProgressBar { get; set; }

    public CustomText? ProgressBarAmountLabel { get; set; }

    /// <summary>Says what the workbench is doing or waiting for.</summary>
    public CustomText StatusLabel { get; set; } = null!;

    public ButtonContainer? RecipesButton { get; set; }

    public ButtonContainer? SkipButton { get; set; }

    public CustomText? SkipAmountLabel { get; set; }

    public ButtonContainer? ReduceButton { get; set; }

    public CustomText? ReduceAmountLabel { get; set; }
}
