/*
 * Shows one need as an icon and lets the character remark on it. Init subscribes to the resource
 * and feeds the present amount through OnResourceChanged, which then decides on visibility, colour
 * and speech at each change. Remarks run as Speak routines that wait, talk and then stay alive for
 * a cooldown, so a routine that has not ended blocks a repeat of its line. SetSpeech should come
 * before Init, as Init may start a remark.
 */
using System.Collections;
using Emberhold.Client.Common;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Status;

/// <summary>
/// The icon of one need. It appears at the critical amount and changes colour at the maximum; the character remarks on
/// each, unless the need is easing.
/// </summary>
public sealed class StatusItemController : ControllerBase
{
    /// <summary>Seconds that a bubble stays.</summary>
    const float Duration = 3;

    /// <summary>Seconds before the same line may be repeated.</summary>
    const float Delay = 30;

    /// <summary>Seconds before the first bubble.</summary>
    const float StartDelay = 9;

    Transform speaker = null!;
    SpeechController speech = null!;
    float criticalAmount;
    /// <summary>
    /// Shared by both lines: 9 seconds after Init, then 0 once either has been spoken.
    /// </summary>
    float startDelay;
    /// <summary>
    /// Refreshed at each change and read by Speak after its wait, so a remark can still be dropped.
    /// </summary>
    bool isEasing;
    string criticalTerm = "";
    string damageTerm = "";
    Routine? criticalSpeech;
    Routine? damageSpeech;

    public SceneObject Root { get; set; } = null!;

    public Image Icon { get; set; } = null!;

    /// <summary>
    /// Used between the critical amount and the maximum; below that the icon is hidden.
    /// </summary>
    public Color NormalColor { get; set; }

    public Color DamageColor { get; set; }

    /// <summary>An empty term means no bubble.</summary>
    public void SetSpeech(string criticalTerm, string damageTerm) =>
        (this.criticalTerm, this.damageTerm) = (criticalTerm, damageTerm);

    public void Init(Transform speaker, IResource resource, float criticalAmount, SpeechController speech)
    {
        // Lets a bound row be bound again: the old subscription and routines go first.
        Dispose();
        (this.speaker, this.criticalAmount, this.speech) = (speaker, criticalAmount, speech);
        startDelay = StartDelay;
        UntilDisposed.OnAmount(resource, OnResourceChanged);
        // With 0 as the old value, a positive amount counts as rising, so a need that is already
        // critical gets its remark.
        OnResourceChanged(resource, 0, resource.GetAmount());
        CallInited();
    }

    protected override void OnDispose()
    {
        StopRoutines();
        Root.Active = false;
    }

    void OnResourceChanged(IResource need, double oldValue, double value)
    {
        isEasing = value < oldValue;
        var isAtMaximum = need.IsNeedAtMaximum();
        Root.Active = isAtMaximum || value >= criticalAmount;
        if (!Root.Active)
            return;
        Icon.Color = isAtMaximum ? DamageColor : NormalColor;
        if (isAtMaximum)
        {
            // Passes if the line never ran or has ended. The first remark comes after 9 seconds
            // and its routine ends after 39, so further changes until then start nothing.
            if (damageTerm != "" && damageSpeech is not { HasEnded: false })
                damageSpeech = StartRoutine(Speak(damageTerm, NotifyHudType.Bad));
        }
        else if (!isEasing && criticalTerm != "" && criticalSpeech is not { HasEnded: false })
        {
            // A maximum line still waiting must not be spoken once the need is below the maximum.
            damageSpeech?.Stop();
            criticalSpeech = StartRoutine(Speak(criticalTerm, NotifyHudType.Neutral));
        }
    }

    IEnumerator Speak(string term, NotifyHudType type)
    {
        yield return Wait.Seconds(startDelay);
        // Ends without the cooldown and keeps the start delay, so the next rise can try again.
        if (isEasing)
            yield break;
        startDelay = 0;
        speech.ShowSpeech(speaker, type, NotifyHudPriority.Great, term, Duration, StatusController.Height, true);
        yield return Wait.Seconds(Delay);
    }
}
