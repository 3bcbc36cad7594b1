using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Client.Scene.Construction;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Progression.Questing;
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

    /// <summary>Known before it is activated, so that only the best guidance is shown.</summary>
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

    /// <summary>The quest whose guidance is running or being planned.</summary>
    public Quest? Quest { get; set; }

    /// <summary>Null on the world map.</summary>
    public BuilderController? Builder => (manager.ViewContext.SceneController as BattleController)?.BuilderController;

    public virtual QuestAssistScope Scope => QuestAssistScope.GlobalMap;

    /// <summary>The attack on the place that is shown, or null.</summary>
    public virtual LocationAttackDescription? Attack => null;

    /// <summary>The attack on that place for which the player should prepare, or null.</summary>
    public virtual LocationAttackDescription? NextAttack => null;

    /// <summary>Returns the best priority that the records have here, without showing any.</summary>
    public GuidancePriority FindPriority(IEnumerable<QuestAssistDescription> descriptions) =>
        descriptions.Select(Create).Min(static handler => handler?.Priority) ?? GuidancePriority.None;

    /// <summary>Returns the record's running handler, or null if the record shows nothing here.</summary>
    public IQuestAssistHandler? TryActivate(QuestAssistDescription description) =>
        Create(description) is { } handler && handler.TryActivateQuest() ? handler : null;

    IQuestAssistHandler? Create(QuestAssistDescription description) =>
        description.Scope.IsCompatibleWith(Scope)
            ? FactoryManager.Factory.Build<IQuestAssistHandler>(description.Type, this, description)
            : null;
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

    public QuestAssistService(GameManager manager, IEnumerable<Quest> allQuests)
    {
        engine = manager.Engine;
        CurrentContext = globalMapContext = new QuestAssistContext(manager);
        quests =
        [
            .. allQuests.Where(static quest =>
                quest.Description.IsGuided && quest.CurrentTask.QuestAssistDescription is { Type: not "" }
            ),
        ];
        engine.Add(this);
        foreach (var quest in quests)
        {
            quest.OnActivated += ActivateQuest;
            quest.OnCompleted += OnQuestEnded;
            quest.OnReset += OnQuestEnded;
            ActivateQuest(quest);
        }
    }

    public string Id => "quest_assist";

    public QuestAssistContext CurrentContext { get; private set; }

    public Quest? GuidedQuest =>
        attack is { Quest: not "" } ? CurrentContext.Manager.Player!.Quests[attack.Quest] : guidance.Detour ?? followed;

    /// <summary>See <see cref="IQuestAssistHandler.Reason"/>.</summary>
    public QuestAssistReason? Reason => guidance.Reason;

    /// <summary>Number of guided quests that have been completed since it started.</summary>
    public int CompletedTasks { get; private set; }

    public void Pause(bool pause) => isPaused = pause;

    public void Update(double deltaTime)
    {
        if (isPaused)
            return;
        sinceCheck += deltaTime;
        try
        {
            if (sinceCheck >= CheckIntervalSeconds)
                CheckChoice();
            guidance.Update(deltaTime);
            TellReason();
        }
        catch (Exception exception)
        {
            Abandon(exception);
        }
    }

    public void SwitchToLocationContext(QuestAssistContext context)
    {
        CurrentContext = context;
        ChooseAnew();
    }

    public void SwitchToGlobalMapContext() => SwitchToLocationContext(globalMapContext);

    public void Shutdown()
    {
        engine.Remove(this);
        foreach (var quest in quests)
        {
            quest.OnActivated -= ActivateQuest;
            quest.OnCompleted -= OnQuestEnded;
            quest.OnReset -= OnQuestEnded;
        }
        StopGuiding();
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
    }

    /// <summary>Chooses anew once an attack begins or ends, or another quest may come first.</summary>
    void CheckChoice()
    {
        sinceCheck = 0;
        if (
            CurrentContext.Attack != attack
            || CurrentContext.NextAttack != nextAttack
            || followed is not null && activeQuests.Count > 1 && GetPriority(followed, guidance.Priority) != priority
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
        var candidates = activeQuests.FindAll(quest =>
            attack is not null || nextAttack?.Preparations.Contains(quest.Id) != false
        );
        try
        {
            followed = Sort(candidates).Find(TryGuide);
        }
        catch (Exception exception)
        {
            Abandon(exception);
        }
    }

    /// <summary>
    /// The first task keeps the trail while this place has anything for it. Later ones come before it only in the place of their own
    /// goal, and for a material only while it waits for a station at home.
    /// </summary>
    List<Quest> Sort(List<Quest> candidates)
    {
        var planned = candidates.ConvertAll(quest => (Quest: quest, Priority: PlanPriority(quest)));
        Log.Debug(
            $"Tasks to guide, scope {CurrentContext.Scope}, attack {attack?.Guide ?? "none"}: "
                + string.Join(", ", planned.Select(static candidate => $"{candidate.Quest.Id} {candidate.Priority}"))
        );
        var first = planned.Find(static candidate => candidate.Priority < GuidancePriority.WaitsAtHome).Quest;
        return
        [
            .. planned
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

    /// <summary>Returns the priority that the quest's guidance would have.</summary>
    GuidancePriority PlanPriority(Quest quest)
    {
        CurrentContext.Quest = quest;
        return GetPriority(quest, CurrentContext.FindPriority(FindAssists(quest)));
    }

    static GuidancePriority GetPriority(Quest quest, GuidancePriority ofGuidance) =>
        quest.CurrentTask.IsUrgent && ofGuidance != GuidancePriority.None ? GuidancePriority.Urgent : ofGuidance;

    /// <summary>Shows the quest's guidance, or during an attack the way to safety. Returns false if there is none.</summary>
    bool TryGuide(Quest quest)
    {
        CurrentContext.Quest = quest;
        guidance.Start(CurrentContext, FindAssists(quest));
        priority = GetPriority(quest, guidance.Priority);
        return !guidance.IsEmpty;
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

    /// <summary>Reports the quest whose guidance throws and guides another one; it can still be completed.</summary>
    void Abandon(Exception exception)
    {
        var quest = CurrentContext.Quest!;
        activeQuests.Remove(quest);
        AnalyticsService.TrackExceptionWithLog(exception, $"The guidance of the quest '{quest.Id}' failed");
        ChooseAnew();
    }

    void StopGuiding()
    {
        followed = null;
        guidance.Stop();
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
