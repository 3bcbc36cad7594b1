using System.Globalization;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Notices;

/// <summary>Confirms a destructive action by making the player type a number.</summary>
public class ProtectedConfimDialog : YesNowNotifyDialog
{
    string validationKey = "";

    public CustomText ValidationKeyLabel { get; set; } = null!;

    public TextField InputField { get; set; } = null!;

    protected override void OnInit()
    {
        base.OnInit();
        InputField.Submitted += OnKeyEntered;
        UntilDisposed.Add(() => InputField.Submitted -= OnKeyEntered);
        validationKey = RandomSource.Cosmetic.Range(1000, 9999).ToString(CultureInfo.InvariantCulture);
        ValidationKeyLabel.Text = validationKey;
    }

    /// <summary>Clears the input left from the previous showing.</summary>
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

    void OnKeyEntered(string text)
    {
        if (text == validationKey)
            CallConfirmButtonClick();
    }
}

/// <summary>Confirms replacing the current progress with another account's.</summary>
public sealed class RestoreProgressDialog : ProtectedConfimDialog
{
    public CustomText Text { get; set; } = null!;

    public CustomText Uid { get; set; } = null!;

    public override bool IsIrreversible => true;

    public void Setup(string playerName, string uid)
    {
        Text.Text = World.Texts.Translate("ui_game_progress_dialog_warning", playerName);
        Uid.Text = uid;
    }
}
