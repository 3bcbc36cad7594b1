using Emberhold.Art.Stages;
using Emberhold.Client.App;

namespace Emberhold.Art.Questing;

/// <summary>The play scene at several steps of the tutorial.</summary>
public static class QuestStages
{
    public static IReadOnlyList<Stage> List { get; } =
    [
        new PlayStage("quest_gather", prepare: static game => StartAt(game, "01_wood")),
        new PlayStage("quest_ruins", prepare: static game => StartAt(game, "06_ruins")),
        new PlayStage("quest_bag", prepare: static game => StartAt(game, "04_eat")),
        new PlayStage(
            "quest_cell",
            static battle => battle.OpenDialog("stats"),
            static game => StartAt(game, "04_eat")
        ),
        new MapStage("quest_map", prepare: static _ => StartAt(GameManager.Instance!, "08_trip")),
    ];

    /// <summary>Starts the quest chain with every quest before a tutorial step completed.</summary>
    public static void StartAt(GameManager game, string step)
    {
        var (player, id) = (game.Player!, $"quest_tutorial_step_{step}");
        foreach (
            var quest in player.Quests.Values.Where(static quest =>
                quest.Id.StartsWith("quest_tutorial_step", StringComparison.Ordinal)
            )
        )
        {
            quest.Activate();
            if (quest.Id == id)
                break;
            quest.IncCounter(player, quest.CurrentTask.CompleteAmount);
        }
        game.StartQuests();
    }
}
