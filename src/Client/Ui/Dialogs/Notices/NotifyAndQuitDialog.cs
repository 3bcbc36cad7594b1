using Emberhold.Client.Common.Kit;

namespace Emberhold.Client.Ui.Dialogs.Notices;

/// <summary>Reports a fatal error; its only action is to quit.</summary>
public sealed class NotifyAndQuitDialog : ModalDialogController
{
    string header = "";
    string body = "";
    string failCode = "";

    public CustomText Header { get; set; } = null!;

    /// <summary>Must have markup enabled, for the small error code below the text.</summary>
    public CustomText Body { get; set; } = null!;

    public override bool CanBeDismissedExternally => false;

    public void SetTerm(string header, string body) =>
        SetText(World.Texts.Translate(header), World.Texts.Translate(body));

    /// <summary>Also clears the previous error code.</summary>
    public void SetText(string header, string body) => (this.header, this.body, failCode) = (header, body, "");

    /// <summary>Sets the error code that the player can quote to support.</summary>
    public void SetFailCode(string? failCode) => this.failCode = failCode ?? "";

    protected override void OnShow()
    {
        Header.Text = header;
        Body.Text = failCode == "" ? body : $"{body}\n\n<size=70%><alpha=#80>#{failCode}";
    }

    protected override void OnConfirmButtonClick() => World.Application.Quit();

    protected override void OnBackgroundButtonClick() { }

    protected override void OnNativeReturn() { }
}
