/*
 * Runs a dialog's showing and hiding as two routines that share the root object, the clip player
 * and the canvas group. OnShow and OnHide first stop whatever routine is running, so the latest
 * request wins. The root is activated before the appear clip and deactivated only after the hide
 * clip has had its time.
 */
using System.Collections;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>A screen dialog with appear and hide animations; it is not interactable while they play.</summary>
public abstract class AnimatedDialogController : DialogController
{
    static readonly Wait Transition = Wait.Seconds(0.5);

    public SceneObject Root { get; set; } = null!;

    public ClipPlayer Animation { get; set; } = null!;

    public Group CanvasGroup { get; set; } = null!;

    public string AppearAnimation { get; set; } = "Dialog_Appear";

    public string HideAnimation { get; set; } = "Dialog_Hide";

    protected override SceneObject GetRoot() => Root;

    protected override void OnInit() => CanvasGroup.Interactable = false;

    protected override void OnShow()
    {
        // Without this, a hide still in its wait would deactivate the root after the dialog had
        // been shown again.
        StopRoutines();
        Root.Active = true;
        StartRoutine(Appear());
    }

    protected override void OnHide()
    {
        StopRoutines();
        StartRoutine(Disappear());
    }

    protected override void OnDispose() => StopRoutines();

    IEnumerator Appear()
    {
        // Wait for the previous dialog's hide animation.
        if (PrevDialogName != "")
            yield return Transition;
        Animation.Play(AppearAnimation);
        yield return Transition;
        // Input opens after 0.5 s, or after 1 s when the previous dialog was waited for.
        CanvasGroup.Interactable = true;
    }

    IEnumerator Disappear()
    {
        // Input closes before the clip starts, so a dialog on its way out takes no more clicks.
        CanvasGroup.Interactable = false;
        Animation.Play(HideAnimation);
        yield return Transition;
        Root.Active = false;
    }
}
