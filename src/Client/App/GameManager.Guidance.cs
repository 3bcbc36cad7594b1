using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

public sealed partial class GameManager
{
    QuestProgressSystem? questProgress;

    /// <summary>Null until <see cref="StartQuests"/>.</summary>
    public QuestAssistService? QuestAssistService { get; private set; }

    public UiAssistRegistry UiAssistRegistry { get; } = new();

    public UiAssistHighlighter UiAssistHighlighter { get; private set; } = null!;

    public AssistTargetRegistry<Transform> MapAssistRegistry { get; } = new();

    public MapAssistMarker MapAssistHighlighter { get; private set; } = null!;

    public ListAssistRegistry CraftAssistRegistry => field ??= new(IsRecipeEligible);

    public ListAssistRegistry InboxAssistRegistry => field ??= new(IsInboxItemEligible);

    /// <summary>Starts the quest chain and its guidance for the current player, replacing those of an earlier one.</summary>
    public void StartQuests()
    {
        QuestAssistService?.Shutdown();
        if (questProgress is not null)
            Engine.Remove(questProgress);
        var player = Player!;
        Engine.Add(questProgress = new QuestProgressSystem(player, LocationsManager));
        QuestAssistService = new QuestAssistService(this, player.Quests.Values);
    }

    /// <summary>Counts the quests at once instead of at their next interval. Returns whether that completed a guided one.</summary>
    public bool CountTasks()
    {
        var before = QuestAssistService?.CompletedTasks;
        questProgress?.Count();
        return QuestAssistService?.CompletedTasks > before;
    }

    void CreateGuidance()
    {
        ModelView.UiTargets = UiAssistRegistry;
        UiAssistHighlighter = new UiAssistHighlighter(Object);
        MapAssistHighlighter = new MapAssistMarker(Object);
    }

    bool IsRecipeEligible(string id) =>
        Player?.Researches is { } researches
        && References.RecipesView.GetValueOrDefault(id) is { ComingSoon: false }
        && researches.IsRecipeVisible(id)
        && (researches.IsRecipeLearnable(id) || researches.IsRecipeBought(id));

    bool IsInboxItemEligible(string id) =>
        Player is { } player
        && player
            .ShopInbox.GetItemsByIdOrderedByExpiry(id)
            .Exists(item => ShopInboxTakeAvailability.IsTakeAvailable(item, player, LocationsManager.Current));
}
