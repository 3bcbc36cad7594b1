using System.Globalization;
using Emberhold.Client.Ui.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Notices;

/// <summary>Nobody says yes to this by mistake: a number has to be typed.</summary>
public class ProtectedConfimDialog : YesNowNotifyDialog
{
    string validationKey = "";

    public CustomText ValidationKeyLabel { get; set; } = null!;

    public TextField InputField { get; set; } = null!;

    public override void Dispose()
    {
        InputField.Submitted -= OnSubmit;
        base.Dispose();
    }

    protected override void OnInit()
    {
        base.OnInit();
        InputField.Submitted += OnSubmit;
        validationKey = RandomSource.Looks.Range(1000, 9999).ToString(CultureInfo.InvariantCulture);
        ValidationKeyLabel.Text = validationKey;
    }

    /// <summary>What was typed for another question confirms nothing.</summary>
    protected override void OnShow()
    {
        InputField.Text = "";
        World.Interface.Select(InputField.Object);
    }

    protected override void OnConfirmButtonClick()
    {
        if (InputField.Text == validationKey)
            base.OnConfirmButtonClick();
        else
            InputField.Text = "";
    }

    void OnSubmit(string text)
    {
        if (text == validationKey)
            CallConfirmButtonClick();
    }
}

/// <summary>The progress of another account takes the place of this one.</summary>
public sealed class RestoreProgressDialog : ProtectedConfimDialog
{
    public CustomText Text { get; set; } = null!;

    public CustomText Uid { get; set; } = null!;

    public void Setup(string playerName, string uid)
    {
        Text.Text = World.Texts.Translate("ui_game_progress_dialog_warning", playerName);
        Uid.Text = uid;
    }
}
