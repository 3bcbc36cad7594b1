/*
 * Gives tests a minimal screen dialog whose show, hide and dispose steps become text lines that
 * can be compared in order.
 */
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Tests.Ui.Dialogs;

/// <summary>Test dialog that logs its lifecycle and closes on the back key.</summary>
public sealed class ScreenDialog(string id, Action<string>? log = null) : DialogController
{
    public override string DialogId => id;

    protected override void OnInit() { }

    protected override SceneObject GetRoot() => Object;

    /// <summary>
    /// The parameter falls back to 0, so "craft" opened first with 5 logs "craft after '' 5", and
    /// without it the line ends in 0.
    /// </summary>
    protected override void OnShow() => log?.Invoke($"{id} after '{PrevDialogName}' {GetParam("with", 0)}");

    protected override void OnHide() => log?.Invoke($"{id} goes");

    protected override void OnNativeReturn() => DialogsController!.HideDialog();

    protected override void OnDispose() => log?.Invoke($"{id} ends");
}
