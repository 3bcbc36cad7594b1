using Emberhold.Client.Ui.Kit;

namespace Emberhold.Client.Ui.Dialogs.Notices;

/// <summary>The game cannot go on. All that the player can do is to quit.</summary>
public sealed class NotifyAndQuitDialog : ModalDialogController
{
    string header = "";
    string body = "";
    string failCode = "";

    public CustomText Header { get; set; } = null!;

    /// <summary>Reads marks: the code stands small below the text.</summary>
    public CustomText Body { get; set; } = null!;

    public override bool CanBeDismissedExternally => false;

    public void SetTerm(string header, string body) =>
        SetText(World.Texts.Translate(header), World.Texts.Translate(body));

    /// <summary>Forgets the code of the text before.</summary>
    public void SetText(string header, string body) => (this.header, this.body, failCode) = (header, body, "");

    /// <summary>For whoever is asked for help.</summary>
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
