using Emberhold.Client.Common.Kit;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Vehicles;

/// <summary>One row of a vehicle's paint list.</summary>
public sealed class PaintSelectionItemContainer : Component
{
    public SceneObject Root { get; set; } = null!;

    public SceneObject SelectionObject { get; set; } = null!;

    public CustomText Name { get; set; } = null!;

    public Image Icon { get; set; } = null!;

    public SceneObject SelectedIconObject { get; set; } = null!;

    public SceneObject Locked { get; set; } = null!;

    public Group CanvasGroup { get; set; } = null!;

    /// <summary>The row's opacity while its pattern is locked.</summary>
    public float LockedAlpha { get; set; } = 0.4f;
}

public sealed class PaintingBottomPanelContainer : Component
{
    public SceneObject Root { get; set; } = null!;

    public PaintingPricesPanelController PricesPanelController { get; set; } = null!;

    public Button PaintButton { get; set; } = null!;
}

/// <summary>A vehicle's stat now and after the next upgrade.</summary>
public sealed class StatPanelContainer : Component
{
    public SceneObject Root { get; set; } = null!;

    public CustomText Label { get; set; } = null!;

    public Image TargetAmountFill { get; set; } = null!;

    public Image CurrentAmountFill { get; set; } = null!;
}

public sealed class UpgradePanelContainer : Component
{
    public SceneObject Root { get; set; } = null!;

    public Button ButtonUpgrade { get; set; } = null!;

    public Button ButtonUnlock { get; set; } = null!;

    public Button ButtonSelect { get; set; } = null!;

    public Image ProgressBar { get; set; } = null!;

    public CustomText LevelLabel { get; set; } = null!;

    public SceneObject LockObject { get; set; } = null!;

    public ProgressBarUpgradeAnimation Animation { get; set; } = null!;

    public CustomText ProgressLabel { get; set; } = null!;

    public CustomText DraftsRemainsLabel { get; set; } = null!;

    public CustomText DraftsLabel { get; set; } = null!;

    public CustomText SelectButtonLabel { get; set; } = null!;
}
