/*
 * Edits a name in a text field and passes the corrected result to the OnConfirm subscribers.
 * Hiding drops those subscribers, so a caller has to subscribe again for each showing. Submitting
 * the field takes the same path as the confirm button.
 */
using System.Text;
using Emberhold.Game.Core;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>Lets the player rename the character or a pet.</summary>
public sealed class RenameDialogController : ModalDialogController
{
    const int MaxNameLength = 24;

    string originName = "";

    /// <summary>Raised only if the name changed; cleared when the dialog hides.</summary>
    public event Action<string>? OnConfirm;

    public Button CancelButton { get; set; } = null!;

    public TextField InputText { get; set; } = null!;

    public void SetName(string? name) => InputText.Text = originName = name ?? "";

    protected override void OnInit()
    {
        InputText.MaxLength = MaxNameLength;
        // Characters that the label's font lacks are refused on input.
        InputText.Accepts = CanBeDrawn;
        InputText.Submitted += OnSubmitted;
        UntilDisposed.Add(() => InputText.Submitted -= OnSubmitted);
        UntilDisposed.OnClick(CancelButton, CallCancelButtonClick);
    }

    /// <summary>Stops input polling so that typing does not move the character.</summary>
    protected override void OnShow()
    {
        Manager.InputController.EnableInputPolling = false;
        World.Interface.Select(InputText.Object);
        InputText.SelectAll();
    }

    protected override void OnHide()
    {
        OnConfirm = null;
        Manager.InputController.EnableInputPolling = true;
    }

    protected override void OnDispose()
    {
        // Disposing a visible dialog must run the hide steps too, or input polling would stay off.
        if (IsShow)
            OnHide();
    }

    protected override void OnConfirmButtonClick()
    {
        var name = TextHelper.CorrectName(InputText.Label.Font, InputText.Text, withFallbacks: true);
        // If the name was "Rex", neither "Rex" nor a text that is corrected to nothing raises the
        // event.
        if (name != "" && name != originName)
            OnConfirm?.Invoke(name);
        // Comes last, because hiding the dialog clears OnConfirm and the subscribers would miss
        // the name.
        base.OnConfirmButtonClick();
    }

    protected override void OnNativeReturn() => CallBackgroundButtonClick();

    void OnSubmitted(string name) => CallConfirmButtonClick();

    bool CanBeDrawn(Rune character) => InputText.Label.Font.Has(character.Value);
}
