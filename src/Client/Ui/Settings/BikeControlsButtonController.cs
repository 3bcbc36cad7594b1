/*
 * Saves the chosen control layout as an integer preference and keeps a group of buttons in step
 * with it. A click writes the button's Id and puts the button into the shared Selection. Each
 * button subscribes to that selection in Init and redraws itself when it changes, so the old
 * choice is released and the new one lit without the two buttons knowing each other. Button,
 * Background and Label must be set before Init runs.
 */
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Settings;

/// <summary>The look of a choice button, selected and not.</summary>
public sealed record BikeSettingsParamsContainer(
    Sprite ActiveImage,
    Sprite InactiveImage,
    Color ActiveTextColor,
    Color InactiveTextColor
);

/// <summary>One of a group of buttons that choose the layout of the vehicle controls.</summary>
public sealed class BikeControlsButtonController : ControllerBase
{
    public const string Preference = "bike_controls";

    Selection<BikeControlsButtonController> selection = null!;
    BikeSettingsParamsContainer look = null!;

    /// <summary>The layout that it stores.</summary>
    public int Id { get; init; }

    public Button Button { get; set; } = null!;

    public Image Background { get; set; } = null!;

    public CustomText Label { get; set; } = null!;

    public void Init(Selection<BikeControlsButtonController> group, BikeSettingsParamsContainer parameters)
    {
        (selection, look) = (group, parameters);
        UntilDisposed.OnSelected(selection, OnSelected);
        UntilDisposed.OnClick(Button, OnClick);
        CallInited();
    }

    void OnClick()
    {
        World.Preferences.SetInt(Preference, Id);
        selection.Item = this;
    }

    void OnSelected(
        Selection<BikeControlsButtonController> group,
        BikeControlsButtonController? previous,
        BikeControlsButtonController? current
    )
    {
        var isSelected = current == this;
        // The selected button stops being interactable, so the current layout can be left only by
        // choosing another button of the group.
        Button.Interactable = !isSelected;
        (Background.Sprite, Label.Color) = isSelected
            ? (look.ActiveImage, look.ActiveTextColor)
            : (look.InactiveImage, look.InactiveTextColor);
    }
}
