/*
 * Fills a reusable yes/no window with a caption, a description and a confirm label. The overload
 * with a content id reads terms from a content view and passes them to the overload that takes
 * terms, which translates them and hands the result to SetupByText.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Framework.Data;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs.Notices;

/// <summary>A general yes/no question.</summary>
public sealed class YesNoDialog : YesNowNotifyDialog, IContentDialog
{
    bool isIrreversible;

    public override bool IsIrreversible => isIrreversible;

    public CustomText CaptionLabel { get; set; } = null!;

    public CustomText DescriptionLabel { get; set; } = null!;

    public CustomText ConfirmLabel { get; set; } = null!;

    /// <summary>Look of the confirm button: 0 normal, 1 for what cannot be undone.</summary>
    public StateElementBase? ConfirmStates { get; set; }

    /// <summary>Takes localisation terms.</summary>
    public void Setup(
        string caption,
        string description,
        string confirm,
        bool enableCancelButton,
        bool isIrreversible = false
    )
    {
        var texts = World.Texts;
        SetupByText(texts.Translate(caption), texts.Translate(description), texts.Translate(confirm));
        // Set on each call, so that a reused dialog does not keep the state of an earlier
        // question.
        this.isIrreversible = isIrreversible;
        ConfirmStates?.State = isIrreversible ? 1 : 0;
        if (CancelButton.Exists())
            CancelButton.Object.Active = enableCancelButton;
    }

    /// <summary>
    /// The cancel button stays on unless the view's params turn it off. The question counts as
    /// reversible, because isIrreversible is left at its default.
    /// </summary>
    public void Setup(string contentId)
    {
        var view = Manager.References.ContentViews[contentId];
        Setup(
            view.Name,
            view.Description,
            view.ParamsNode.GetString("button_label"),
            view.ParamsNode.GetBool("enable_cancel_button", true)
        );
    }

    /// <summary>
    /// Takes finished text and writes only the labels; the cancel button and the irreversible state
    /// stay as they were.
    /// </summary>
    public void SetupByText(string caption, string description, string confirm)
    {
        CaptionLabel.Text = caption;
        DescriptionLabel.Text = description;
        ConfirmLabel.Text = confirm;
    }
}
