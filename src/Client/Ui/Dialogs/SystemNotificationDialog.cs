/*
 * Shows one message at a time on a single text element. Each Show cancels the previous timer and
 * animation, sets text and colour, and fades in; a positive show time also starts a routine that
 * fades out and deactivates the root. The term helpers translate first and use a fixed time.
 */
using System.Collections;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>A toast that fades in and out above all other UI.</summary>
public sealed class SystemNotificationDialog : Component, ISystemNotification
{
    const float TermTime = 1.5f;

    Routine? routine;

    public SceneObject Root { get; set; } = null!;

    public CustomText MessageText { get; set; } = null!;

    public AlphaAnimation AlphaAnimation { get; set; } = null!;

    public Color MessageColor { get; set; } = Color.White;

    public Color WarningColor { get; set; } = Color.White;

    public Color ErrorColor { get; set; } = Color.White;

    public void Show(string message, float showTime, NotifyType notifyType)
    {
        // A timer left from the previous message would fade out the new one too early.
        routine?.Stop();
        AlphaAnimation.Stop();
        Root.Active = true;
        MessageText.Text = message;
        MessageText.Color = notifyType switch
        {
            NotifyType.Warning => WarningColor,
            NotifyType.Error => ErrorColor,
            _ => MessageColor,
        };
        Fade(delay: 0, duration: 0.2f, from: 0, to: 1);
        // With a time of zero or less the message stays until another call replaces it.
        if (showTime > 0)
            routine = StartRoutine(HideAfter(showTime));
    }

    public void ShowWarning(string term) => Show(World.Texts.Translate(term), TermTime, NotifyType.Warning);

    public void ShowError(string term) => Show(World.Texts.Translate(term), TermTime, NotifyType.Error);

    public void ShowTermFormat(string term, params ReadOnlySpan<object?> values) =>
        Show(World.Texts.Translate(term, values), TermTime, NotifyType.Message);

    IEnumerator HideAfter(float seconds)
    {
        yield return Wait.Seconds(seconds);
        // The delay adds to the wait: a term message waits 1.5 seconds, then 1 more, and fades for
        // 0.3, so it is gone after about 2.8.
        Fade(delay: 1, duration: 0.3f, from: 1, to: 0);
        // The root is deactivated only when the fade has finished, since doing it earlier would
        // cut the fade off.
        AlphaAnimation.AddOnFinish(_ => Root.Active = false);
    }

    void Fade(float delay, float duration, float from, float to)
    {
        (AlphaAnimation.Delay, AlphaAnimation.Duration) = (delay, duration);
        (AlphaAnimation.From, AlphaAnimation.To) = (from, to);
        AlphaAnimation.Play(false);
    }
}
