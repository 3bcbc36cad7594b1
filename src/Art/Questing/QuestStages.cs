/*
 * Brings a game to chosen points of its quests so that the play scene or the map can be shown
 * there. A stage's prepare callback changes the game model, while the callback that takes the
 * battle works on the scene, for example to open a dialog. Two stages use the content changes in
 * FlagTutorial instead of the quest chain. The quest helpers activate quests, fill counters and
 * call StartQuests.
 */
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Progression.Questing;

namespace Emberhold.Art.Questing;

/// <summary>The play scene at several steps of the tutorial.</summary>
public static class QuestStages
{
    /// <summary>Content changes that switch on the flag-driven tutorial: search the crate, then leave.</summary>
    public const string FlagTutorial = """
        {
            "avatars_view": {"player": {"extension_controllers": [
                "tutorial", "tutorial_target", "tutorial_exit", "tutorial_speech", "tutorial_progress"
            ]}},
            "resources": {"tutorial_step": {"type": "static_resource"}},
            "bool_flags": {"0": {"flags": ["mechanic_quest_end", "tutorial_complete", "searched", "left"]}},
            "content_view": {"tutorial": {"params": {
                "tutorial_resource_id": "tutorial_step", "end_amount": 2, "flags": ["searched", "left"],
                "steps_text": ["loot_hut_crate"], "object_ids": [["hut_crate"]], "arrow_steps": [0], "exit_steps": [1],
                "notification": {"hut_crate": {"arrow": true, "offset": [0, 1], "color": [0.95, 0.64, 0.23]}},
                "location_exit_term": "ui_tutorial_exit",
                "speech": {"searched": {"type": "dialog", "speech_items": ["ui_tutorial_exit"]}}
            }}}
        }
        """;

    /// <summary>
    /// Built once, with the work left to the callbacks. The tutorial_exit stage sets "searched",
    /// the first of the two tutorial flags, which moves it on to step 1, the one listed in
    /// exit_steps; that flag comes from FlagTutorial, so the stage needs this data. The map stage
    /// ignores its argument and takes the game from GameManager.Instance, which must be set by
    /// then.
    /// </summary>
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
        new PlayStage("quest_list", prepare: StartSeveral),
        new PlayStage(
            "quest_list_building",
            static battle => battle.BattleUiController.Container.BuilderUiController.Open(),
            StartSeveral
        ),
        new PlayStage("quest_full_bag", prepare: StartWithFullBag),
        new PlayStage("tutorial_target", data: FlagTutorial),
        new PlayStage(
            "tutorial_exit",
            static battle => battle.Character.SetPosition(new(0, 0, -37), sendEvent: true, strictConfirm: true),
            static game => game.Player!.BoolFlags["searched"].SetActive(true),
            FlagTutorial
        ),
        new MapStage("quest_map", prepare: static _ => StartAt(GameManager.Instance!, "08_trip")),
    ];

    /// <summary>Starts the quest chain with every quest before a tutorial step completed.</summary>
    public static void StartAt(GameManager game, string step)
    {
        var (player, id) = (game.Player!, $"quest_tutorial_step_{step}");
        // Relies on the quests being listed in the order of their steps, since it completes
        // whatever comes before the wanted one.
        foreach (var quest in player.Quests.Values.Where(IsTutorial))
        {
            quest.Activate();
            // Stops after activating but before completing. For "04_eat", the earlier steps are
            // done, that quest is open and later ones are untouched. A step that matches no quest
            // never stops the loop, so the whole tutorial ends up completed.
            if (quest.Id == id)
                break;
            // Adds the full amount of the current task in one go, which is why the quest is
            // activated first.
            quest.IncCounter(player, quest.CurrentTask.CompleteAmount);
        }
        game.StartQuests();
    }

    static bool IsTutorial(Quest quest) => quest.Id.StartsWith("quest_tutorial_step", StringComparison.Ordinal);

    /// <summary>More tasks than the list shows, with the longest texts that stand there together and a full bag.</summary>
    static void StartSeveral(GameManager game)
    {
        var player = game.Player!;
        // Without a break, unlike StartAt, so every tutorial quest is completed and the four below
        // are the ones opened after them.
        foreach (var quest in player.Quests.Values.Where(IsTutorial))
        {
            quest.Activate();
            quest.IncCounter(player, quest.CurrentTask.CompleteAmount);
        }
        foreach (var id in (string[])["stampede_clock", "deep_seed", "long_table", "quiet_herds"])
            player.Quests[id].Activate();
        // Emptied first, so that the bag holds nothing but the clubs.
        player.Character.Inventories.ClearCells();
        player.Character.Inventories.Give("club", 40);
        player.Character.Stats["thirst"].SetAmount(85);
        game.StartQuests();
    }

    /// <summary>The trail leads to a chest, and the task says why.</summary>
    static void StartWithFullBag(GameManager game)
    {
        // Here the quests are started first and the planks quest is activated in the running game,
        // the reverse of the other two helpers. The clubs are added on top of whatever the bag
        // already holds.
        game.StartQuests();
        game.Player!.Quests["quest_13_planks"].Activate();
        game.Player.Character.Inventories.Give("club", 40);
    }
}
