using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Startup;

/// <summary>Warns that this machine has little memory for the game.</summary>
public sealed class SystemRequirementsDialogController : ConfirmedDialog
{
    /// <summary>Not to be warned again.</summary>
    public Toggle CheckBox { get; set; } = null!;

    /// <summary>Told whether the box is ticked.</summary>
    public void AddOnConfirm(Action<bool> callback) => AddOnConfirm(() => callback(CheckBox.Value));
}
