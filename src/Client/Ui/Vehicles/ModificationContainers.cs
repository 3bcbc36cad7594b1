/*
 * Holds the scene references for the paint rows, the painting panel, the stat rows and the upgrade
 * panel of a vehicle. The classes contain no logic beyond a default opacity, so showing, filling
 * and clicking are up to the code that uses them. The required references must be set when a
 * container is created.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Vehicles;

/// <summary>One row of a vehicle's paint list.</summary>
public sealed class PaintSelectionItemContainer : Component
{
    public required SceneObject Root { get; set; }

    public required SceneObject SelectionObject { get; set; }

    public required CustomText Name { get; set; }

    public required Image Icon { get; set; }

    public required SceneObject SelectedIconObject { get; set; }

    public required SceneObject Locked { get; set; }

    public required Group CanvasGroup { get; set; }

    /// <summary>The row's opacity while its pattern is locked.</summary>
    public float LockedAlpha { get; set; } = 0.4f;
}

public sealed class PaintingBottomPanelContainer : Component
{
    public required SceneObject Root { get; set; }

    /// <summary>
    /// Has a life cycle, unlike the plain references beside it: its Init turns on one price panel
    /// per paint, and its Dispose turns the panels off.
    /// </summary>
    public required PaintingPricesPanelController PricesPanelController { get; set; }

    public required Button PaintButton { get; set; }
}

/// <summary>A vehicle's stat now and after the next upgrade.</summary>
public sealed class StatPanelContainer : Component
{
    public required SceneObject Root { get; set; }

    public required CustomText Label { get; set; }

    /// <summary>
    /// Filled apart from CurrentAmountFill, so the gain shows as the difference: 0.7 here against
    /// 0.5 there is a gain of 0.2.
    /// </summary>
    public required Image TargetAmountFill { get; set; }

    public required Image CurrentAmountFill { get; set; }
}

public sealed class UpgradePanelContainer : Component
{
    public required SceneObject Root { get; set; }

    public required Button ButtonUpgrade { get; set; }

    public required Button ButtonUnlock { get; set; }

    public required Button ButtonSelect { get; set; }

    // The objects to show and hide.
    public required SceneObject ButtonUpgradeObject { get; set; }

    public required SceneObject ButtonUnlockObject { get; set; }

    public required SceneObject ButtonSelectObject { get; set; }

    public required SceneObject DraftsRemainsObject { get; set; }

    public required SceneObject LevelLabelObject { get; set; }

    public required Image ProgressBar { get; set; }

    public required CustomText LevelLabel { get; set; }

    public required SceneObject LockObject { get; set; }

    /// <summary>
    /// Moves the image in its own ProgressBarAnimation property, which is set separately from
    /// ProgressBar above. Its Dispose stops a refill that is still running.
    /// </summary>
    public required ProgressBarUpgradeAnimation Animation { get; set; }

    public required CustomText ProgressLabel { get; set; }

    public required CustomText DraftsRemainsLabel { get; set; }

    public required CustomText DraftsLabel { get; set; }

    public required CustomText SelectButtonLabel { get; set; }
}
