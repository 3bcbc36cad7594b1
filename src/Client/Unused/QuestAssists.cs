/*
 * Tutorial and guidance helpers that react to flags, resources and widgets. The two character
 * extensions subscribe in Begin: one turns flag changes into speech, at once or after a dialog,
 * and the other turns experience into a flag. TutorialPulsation is the base for widget hints, and
 * the quest assist handler ends such hints when its target widget is available, either at
 * activation or later through the registry's event.
 */
using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.States;
using Emberhold.Client.Scene.Questing;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Presentation;
using Emberhold.Game.Unused;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

// Tutorial hints that pulse until the widget is used. They then destroy themselves, or do so at start if their state
// says the step is already done.

public abstract class TutorialPulsation : Component, IStart
{
    /// <summary>A state above 0 means the step is done.</summary>
    public StateElementBase StateElement { get; set; } = null!;

    public float PulsationTime { get; set; } = 0.7f;

    /// <summary>
    /// StateElement must be assigned before this runs. A finished step skips both Begin and End, so
    /// End can rely on Begin having run only if the hint survived its start.
    /// </summary>
    public void Start()
    {
        if (StateElement.State > 0)
            Destroy();
        else
            Begin();
    }

    /// <summary>Restores the widget and removes the hint.</summary>
    public abstract void End();

    protected abstract void Begin();
}

/// <summary>Lets the player's character comment when chosen flags change.</summary>
sealed class TutorialSpeechCharacterExtension : TutorialExtensionBase
{
    const int FirstCell = 0;
    const int FifthCell = 4;

    /// <summary>
    /// Holds one entry per speech that is waiting for a dialog. It blocks a second wait for the
    /// same speech and lets the cleanup stop those still pending.
    /// </summary>
    readonly Dictionary<TutorialSpeechDescription, Routine> waits = [];

    protected override void Begin()
    {
        foreach (var (flagId, speech) in Tutorial.TutorSpeech)
            FollowFlag(flagId, () => OnFlagChanged(speech));
        // The waits run on the manager, not on this extension, so they would carry on after it if
        // they were not stopped here.
        Cleanup.Add(() =>
        {
            foreach (var wait in waits.Values)
                wait.Stop();
        });
    }

    void OnFlagChanged(TutorialSpeechDescription speech)
    {
        if (!speech.IsAfterDialog)
            Say(speech, 0);
        else if (!waits.ContainsKey(speech))
            waits[speech] = Manager.StartRoutine(SayAfterDialog(speech));
    }

    IEnumerator SayAfterDialog(TutorialSpeechDescription speech)
    {
        var dialogs = BattleController.DialogsController;
        // Two waits are needed because the flag may change before the dialog opens. If one is
        // already open, the first wait passes and only its closing matters.
        yield return Wait.Until(() => dialogs.CurrentDialog is not null);
        yield return Wait.Until(() => dialogs.CurrentDialog is null);
        // Removed before speaking, so that a later flag change can start a new wait.
        waits.Remove(speech);
        // The worn cells choose the line: neither gives 0, only the fifth gives 1, only the first
        // gives 2 and both give 3.
        Say(speech, (IsWorn(FirstCell) ? 2 : 0) + (IsWorn(FifthCell) ? 1 : 0));
    }

    bool IsWorn(int cellIndex) => Model.Equip.Cells.ElementAtOrDefault(cellIndex)?.Stack is not null;

    /// <summary>
    /// An index past the end falls back to the last line, so index 3 with two lines picks the
    /// second. The list needs at least one line.
    /// </summary>
    void Say(TutorialSpeechDescription speech, int index) =>
        BattleController.BattleUiController.Speech(
            Controller.Transform,
            NotifyHudType.Neutral,
            NotifyHudPriority.Great,
            speech.SpeechItems[Math.Min(index, speech.SpeechItems.Count - 1)],
            speech.Duration,
            offset: 2,
            isTermTranslate: true
        );
}

/// <summary>Sets a flag once enough experience has been earned during one visit to the first forest.</summary>
sealed class TutorialProgressCharacterExtension : TutorialExtensionBase
{
    const string ForestId = "easy_forest";

    double earned;

    protected override void Begin()
    {
        // In other locations nothing is followed, so the flag cannot be set from here.
        if (BattleController.Location.Id == ForestId)
            Follow(Player.Resources["experience"], OnEarned);
    }

    void OnEarned(double amount)
    {
        earned += amount;
        // The comparison is strict, so reaching the amount exactly is not enough.
        if (earned > Tutorial.ForestExperienceAmount)
            Player.BoolFlags[Tutorial.ForestExperienceFlag].SetActive(true);
    }
}

/// <summary>Ends the pulsing hints on a named widget and its parents, so that they do not compete with guidance.</summary>
public sealed class ConsumeLegacyTutorialPulsationQuestAssistHandler(
    QuestAssistContext context,
    ConsumeLegacyTutorialPulsationAssistDescription description
) : IQuestAssistHandler
{
    AssistTargetRegistry<UiAssistTarget> Registry => context.Manager.UiAssistRegistry.UiTargets;

    public bool TryActivateQuest()
    {
        if (description.UiTargetId == "")
            return false;
        // Subscribing comes before the direct call because that call unsubscribes if the widget
        // already exists. In the reverse order the handler would stay attached after its work was
        // done.
        Registry.TargetChanged += OnTargetChanged;
        OnTargetChanged(description.UiTargetId, Registry.Find(description.UiTargetId));
        return true;
    }

    /// <summary>
    /// This may run again after the handler has detached itself; removing an absent handler does
    /// nothing.
    /// </summary>
    public void DeactivateQuest() => Registry.TargetChanged -= OnTargetChanged;

    void OnTargetChanged(string id, UiAssistTarget? target)
    {
        if (id != description.UiTargetId || target is null)
            return;
        // The work is done once, for the first matching target, so later changes are no longer
        // needed.
        DeactivateQuest();
        // Climbs from the widget to the topmost parent. The hints are copied to a list first,
        // because End removes them from the widget being searched.
        for (var widget = target.Object; widget is not null; widget = widget.Parent)
            foreach (var pulsation in widget.Components.OfType<TutorialPulsation>().ToList())
                pulsation.End();
    }
}

sealed class UnusedQuestAssistHandlerTypes : TypeTable<IQuestAssistHandler>
{
    public UnusedQuestAssistHandlerTypes()
    {
        Add<ConsumeLegacyTutorialPulsationQuestAssistHandler>("consume_legacy_tutorial_pulsation");
    }
}
