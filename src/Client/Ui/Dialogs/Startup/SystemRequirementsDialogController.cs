using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.Dialogs.Startup;

/// <summary>Warns that the machine has too little memory.</summary>
public sealed class SystemRequirementsDialogController : ConfirmedDialog
{
    /// <summary>"Do not show again".</summary>
    public Toggle CheckBox { get; set; } = null!;

    /// <summary>The callback receives the state of the check box.</summary>
    public void AddOnConfirm(Action<bool> callback) => AddOnConfirm(() => callback(CheckBox.Value));
}
