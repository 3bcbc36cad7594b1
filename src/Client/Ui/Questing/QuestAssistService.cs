using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Client.Scene.Construction;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.Rules.Flags;
using Emberhold.Platform.Languages;

namespace Emberhold.Client.Ui.Questing;

/// <summary>How well a task can be pursued in the current scene, best first. At home, all tasks are equal.</summary>
public enum GuidancePriority
{
    /// <inheritdoc cref="QuestTaskDescription.IsUrgent"/>
    Urgent,

    /// <summary>Its next step is what the player comes to this place for.</summary>
    GoalOfPlace,

    /// <summary>This place has a material for what the task needs.</summary>
    MaterialOfPlace,

    /// <summary>Its next step is elsewhere, or possible in many places, such as a recipe to craft.</summary>
    GoalElsewhere,

    /// <summary>It waits for a station at home, so a later task may use the time in this place.</summary>
    WaitsAtHome,

    /// <summary>Nothing is shown for it.</summary>
    None,
}

/// <summary>Shows one guidance record. It is constructed from the <see cref="QuestAssistContext"/> and the record.</summary>
public interface IQuestAssistHandler
{
    /// <returns>False if there is nothing to show; the handler then gets no further calls.</returns>
    bool TryActivateQuest();

    void DeactivateQuest();

    void Update(double deltaTime) { }

    /// <summary>The quest that it leads to instead of its own, or null.</summary>
    Quest? Detour => null;

    GuidancePriority Priority => GuidancePriority.GoalOfPlace;

    /// <summary>Says why it leads away from its goal; null while it does not.</summary>
    QuestAssistReason? Reason => null;
}

/// <param name="ItemTerm">Name of the item to get first; may be empty.</param>
/// <param name="GoalTerm">Name of what that item is needed for; may be empty.</param>
/// <param name="Amount">Missing amount of the item; a single one needs no number, unless it is the rest.</param>
/// <param name="IsRest">Whether the player has some of the item already.</param>
public sealed record QuestAssistReason(
    string Term,
    string ItemTerm = "",
    string GoalTerm = "",
    int Amount = 1,
    bool IsRest = false
)
{
    public static readonly QuestAssistReason BagIsFull = new("notify_store_something");
    public static readonly QuestAssistReason ChestsAreFull = new("notify_build_a_chest");
    public static readonly QuestAssistReason NoRoomForChest = new("notify_destroy_something");
    public static readonly QuestAssistReason LevelIsMissing = new("notify_learn_by_experience");

    /// <summary>Whether a notice shows it too, because the player has to do something other than follow the trail.</summary>
    public bool HasNotice => ItemTerm == "";

    public string Translate(TextService texts)
    {
        var item = texts.TranslateName(ItemTerm, Amount);
        var amount =
            IsRest ? texts.Translate("ui_quests_more", Amount, item)
            : Amount > 1 ? $"{Amount} {item}"
            : item;
        return texts.Translate(Term, amount, texts.TranslateName(GoalTerm, 2));
    }
}

/// <summary>The scene in which guidance is shown; on its own, the world map.</summary>
public class QuestAssistContext(GameManager manager)
{
    public GameManager Manager => manager;

    /// <summary>The quest whose guidance is running or being tried.</summary>
    public Quest? Quest { get; set; }

    /// <summary>Null on the world map.</summary>
    public BuilderController? Builder => (manager.ViewContext.SceneController as BattleController)?.BuilderController;

    public virtual QuestAssistScope Scope => QuestAssistScope.GlobalMap;

    /// <summary>The attack on the place that is shown, or null.</summary>
    public virtual LocationAttackDescription? Attack => null;

    /// <summary>The attack on that place for which the player should prepare, or null.</summary>
    public virtual LocationAttackDescription? NextAttack => null;

    /// <summary>Returns the record's running handler, or null if the record shows nothing here.</summary>
    public IQuestAssistHandler? TryActivate(QuestAssistDescription description)
    {
        if (!description.Scope.IsCompatibleWith(Scope))
            return null;
        var handler = FactoryManager.Factory.Build<IQuestAssistHandler>(description.Type, this, description);
        return handler.TryActivateQuest() ? handler : null;
    }
}

public sealed class LocationQuestAssistContext(
    GameManager manager,
    QuestAssistView view,
    LocationModel location,
    CharacterModel character
) : QuestAssistContext(manager)
{
    public override QuestAssistScope Scope => QuestAssistScope.Location;

    public override LocationAttackDescription? Attack => location.CurrentAttack;

    public override LocationAttackDescription? NextAttack => location.NextAttack;

    public QuestAssistView View => view;

    public LocationModel Location => location;

    public CharacterModel Character => character;

    /// <summary>The exit to which trails have led last. All tasks share it, so that a change of task keeps the direction.</summary>
    internal LocationExit? Exit { get; set; }
}

/// <summary>
/// Guides one quest at a time: the earliest activated of those with the best <see cref="GuidancePriority"/> in the current
/// scene. Before an attack, only the tasks that prepare for it count. During an attack it shows the way to safety instead, if there
/// is one: a task would lead the player to the enemies.
/// </summary>
public sealed class QuestAssistService : ISystem
{
    const double CheckIntervalSeconds = 0.2;

    readonly IEngine engine;
    readonly List<Quest> quests;
    readonly BoolFlag? tutorialComplete;
    readonly QuestAssistContext globalMapContext;
    readonly List<Quest> activeQuests = [];
    readonly QuestAssistGroup guidance = new();
    Quest? followed;

    /// <summary>The followed quest's priority when it was chosen.</summary>
    GuidancePriority priority;
    LocationAttackDescription? attack;
    LocationAttackDescription? nextAttack;
    double sinceCheck;
    (Quest? Quest, QuestAssistReason? Reason) told;
    bool isPaused;

    public QuestAssistService(GameManager manager, IEnumerable<Quest> allQuests, BoolFlag? tutorialCompleteFlag)
    {
        (engine, tutorialComplete) = (manager.Engine, tutorialCompleteFlag);
        CurrentContext = globalMapContext = new QuestAssistContext(manager);
        quests =
        [
            .. allQuests.Where(static quest =>
                quest.Description.IsGuided && quest.CurrentTask.QuestAssistDescription is { Type: not "" }
            ),
        ];
        engine.Add(this);
        tutorialComplete?.Changed += SleepIfFinished;
        foreach (var quest in quests)
        {
            quest.OnActivated += ActivateQuest;
            quest.OnCompleted += OnQuestEnded;
            quest.OnReset += OnQuestEnded;
            ActivateQuest(quest);
        }
        SleepIfFinished();
    }

    public string Id => "quest_assist";

    public QuestAssistContext CurrentContext { get; private set; }

    public Quest? GuidedQuest =>
        attack is { Quest: not "" } ? CurrentContext.Manager.Player!.Quests[attack.Quest] : guidance.Detour ?? followed;

    /// <summary>See <see cref="IQuestAssistHandler.Reason"/>.</summary>
    public QuestAssistReason? Reason => guidance.Reason;

    /// <summary>Number of guided quests that have been completed since it started.</summary>
    public int CompletedTasks { get; private set; }

    /// <summary>True once the tutorial and all guided quests after it are complete.</summary>
    public bool IsDormant { get; private set; }

    public void Pause(bool pause) => isPaused = pause;

    public void Update(double deltaTime)
    {
        if (isPaused)
            return;
        sinceCheck += deltaTime;
        if (sinceCheck >= CheckIntervalSeconds)
            CheckChoice();
        try
        {
            guidance.Update(deltaTime);
            TellReason();
        }
        catch (Exception exception)
        {
            Abandon(followed!, exception);
            ChooseAnew();
        }
    }

    public void SwitchToLocationContext(QuestAssistContext context)
    {
        if (IsDormant)
            return;
        CurrentContext = context;
        ChooseAnew();
    }

    public void SwitchToGlobalMapContext() => SwitchToLocationContext(globalMapContext);

    public void Shutdown()
    {
        engine.Remove(this);
        Sleep();
    }

    void ActivateQuest(Quest quest)
    {
        if (!quest.IsInProgress || activeQuests.Contains(quest))
            return;
        activeQuests.Add(quest);
        if (quest.CurrentTask.IsUrgent)
            StopGuiding();
        GuideNext();
    }

    void OnQuestEnded(Quest quest)
    {
        activeQuests.Remove(quest);
        if (quest.Completed)
            CompletedTasks++;
        if (quest == followed)
            StopGuiding();
        GuideNext();
        SleepIfFinished();
    }

    /// <summary>Chooses anew once an attack begins or ends, or another quest may come first.</summary>
    void CheckChoice()
    {
        sinceCheck = 0;
        if (
            CurrentContext.Attack != attack
            || CurrentContext.NextAttack != nextAttack
            || followed is not null && activeQuests.Count > 1 && GetPriority(followed) != priority
        )
            ChooseAnew();
    }

    void ChooseAnew()
    {
        StopGuiding();
        (attack, nextAttack) = (CurrentContext.Attack, CurrentContext.NextAttack);
        GuideNext();
    }

    /// <summary>Guides the best quest that has guidance here, unless one is guided.</summary>
    void GuideNext()
    {
        if (!guidance.IsEmpty)
            return;
        // Quests whose guidance throws are abandoned, and so removed from the list, while the priorities are measured.
        var candidates = activeQuests.FindAll(quest =>
            attack is not null || nextAttack?.Preparations.Contains(quest.Id) != false
        );
        foreach (var quest in Sort(candidates).Where(activeQuests.Contains))
        {
            Guide(quest);
            if (!guidance.IsEmpty)
                return;
        }
    }

    /// <summary>
    /// The first task keeps the trail while this place has anything for it. Later ones come before it only in the place of their own
    /// goal, and for a material only while it waits for a station at home.
    /// </summary>
    List<Quest> Sort(List<Quest> candidates)
    {
        var measured = candidates.ConvertAll(quest => (Quest: quest, Priority: MeasurePriority(quest)));
        var first = measured.Find(static candidate => candidate.Priority < GuidancePriority.WaitsAtHome).Quest;
        return
        [
            .. measured
                .OrderBy(candidate =>
                    candidate.Priority switch
                    {
                        GuidancePriority.MaterialOfPlace when candidate.Quest == first => GuidancePriority.GoalOfPlace,
                        GuidancePriority.MaterialOfPlace or GuidancePriority.WaitsAtHome =>
                            GuidancePriority.GoalElsewhere,
                        var other => other,
                    }
                )
                .Select(static candidate => candidate.Quest),
        ];
    }

    /// <summary>Starts and stops the quest's guidance, which alone knows its priority.</summary>
    GuidancePriority MeasurePriority(Quest quest)
    {
        Guide(quest);
        var measured = GetPriority(quest);
        StopGuiding();
        return measured;
    }

    /// <summary>Returns the priority of the quest that is being guided.</summary>
    GuidancePriority GetPriority(Quest quest) =>
        quest.CurrentTask.IsUrgent && guidance.Priority != GuidancePriority.None
            ? GuidancePriority.Urgent
            : guidance.Priority;

    /// <summary>Shows the quest's guidance, or during an attack the way to safety. Nothing is followed if there is none.</summary>
    void Guide(Quest quest)
    {
        try
        {
            CurrentContext.Quest = quest;
            guidance.Start(CurrentContext, FindAssists(quest));
        }
        catch (Exception exception)
        {
            Abandon(quest, exception);
            StopGuiding();
        }
        if (!guidance.IsEmpty)
            (followed, priority) = (quest, GetPriority(quest));
    }

    /// <summary>Shows a notice once the reason has changed; a change of the scene does not repeat it.</summary>
    void TellReason()
    {
        var reason = Reason is { HasNotice: true } current ? current : null;
        var next = (GuidedQuest, reason);
        if (
            guidance.IsEmpty
            || next == told
            || CurrentContext.Manager.ViewContext.SceneController is not IMainSceneController { UiController: { } hud }
        )
            return;
        told = next;
        if (reason is not null)
            hud.Notify(reason.Translate(CurrentContext.Manager.World.Texts), NotifyHudType.Good, isLimited: false);
    }

    List<QuestAssistDescription> FindAssists(Quest quest) =>
        attack is null ? [quest.CurrentTask.QuestAssistDescription!]
        : attack.Guide == "" ? []
        : CurrentContext.Manager.References.ErrandGuides[attack.Guide].Assists;

    /// <summary>Reports a quest whose guidance throws and leaves it unguided; it can still be completed.</summary>
    void Abandon(Quest quest, Exception exception)
    {
        activeQuests.Remove(quest);
        AnalyticsService.TrackExceptionWithLog(exception, $"The guidance of the quest '{quest.Id}' failed");
    }

    void StopGuiding()
    {
        followed = null;
        guidance.Stop();
    }

    void SleepIfFinished()
    {
        if (
            tutorialComplete is { IsActive: true }
            && !quests.Exists(static quest => quest.CurrentTask.PostTutorialGuidance && !quest.Completed)
        )
            Sleep();
    }

    void Sleep()
    {
        IsDormant = true;
        tutorialComplete?.Changed -= SleepIfFinished;
        foreach (var quest in quests)
        {
            quest.OnActivated -= ActivateQuest;
            quest.OnCompleted -= OnQuestEnded;
            quest.OnReset -= OnQuestEnded;
        }
        StopGuiding();
        activeQuests.Clear();
        CurrentContext = globalMapContext;
    }
}

sealed class QuestAssistHandlerTypes : TypeTable<IQuestAssistHandler>
{
    public QuestAssistHandlerTypes()
    {
        Add<ResourceObjectQuestAssistHandler>("resource_object");
        Add<NpcQuestAssistHandler>("npc");
        Add<WorldPointQuestAssistHandler>("world_point");
        Add<MapLocationQuestAssistHandler>("global_map_location");
        Add<LootObjectQuestAssistHandler>("loot_object");
        Add<FurnitureQuestAssistHandler>("furniture");
        Add<ItemSourceQuestAssistHandler>("item_source");
        Add<ItemStoreQuestAssistHandler>("item_store");
        Add<WayOutQuestAssistHandler>("way_out");
        Add<HutQuestAssistHandler>("hut");
        Add<FireQuestAssistHandler>("fire");
        Add<ErrandQuestAssistHandler>("errand");
        Add<ReferencedQuestAssistHandler>("quest");
        Add<UiHighlightQuestAssistHandler>("ui_highlight");
        Add<UiStackCellQuestAssistHandler>(
            "ui_stack_cell_player_inventory",
            "ui_stack_cell_loot",
            "ui_craft_item",
            "ui_inbox_take_button"
        );
        Add<EquipItemQuestAssistHandler>("equip_items");
        Add<UseInventoryItemQuestAssistHandler>("use_inventory_item");
        Add<AssistSequenceQuestAssistHandler>("assist_sequence");
    }
}
