using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Game.Model.Progression.Questing;

/// <summary>
/// Activates quests by their "start_requirement" and counts their "progress". Both test the state of the game instead
/// of its events, so a step that was done early still counts.
/// </summary>
public sealed class QuestProgressSystem(Player player, LocationsManager locations) : ISystem
{
    const double IntervalSeconds = 0.25;

    readonly List<Quest> quests =
    [
        .. player.Quests.Values.Where(static quest =>
            quest.Description.StartRequirement is not null || quest.CurrentTask.Progress is not null
        ),
    ];
    readonly Arguments arguments = new();
    double elapsed;
    bool isPaused;

    public string Id => "quest_progress";

    /// <summary>The message of a task that ended now would vanish with the scene. What is done at home still counts on the return.</summary>
    bool IsLeavingHome => locations.Current is { Id: LocationModel.HomeId, ControlActions.IsRunning: false };

    public void Pause(bool pause) => isPaused = pause;

    public void Update(double deltaTime)
    {
        if (!isPaused && (elapsed += deltaTime) >= IntervalSeconds && !IsLeavingHome)
            Count();
    }

    public void Count()
    {
        elapsed = 0;
        foreach (var quest in quests)
            if (quest.IsInProgress && quest.Description.ResetRequirement?.Check(player) == true)
                quest.Reset();
        // Until its creatures have spawned, a location would look cleared.
        if (locations.Current is not { InitialAvatarSpawnData: null } location || player.Character.IsDead)
            return;
        arguments["location"] = location;
        arguments["home"] = locations.GlobalMap.Peek(LocationModel.HomeId) ?? location;
        for (var i = 0; i < quests.Count; i++)
            try
            {
                Advance(quests[i]);
            }
            catch (Exception exception)
            {
                AnalyticsService.TrackExceptionWithLog(exception, $"The quest '{quests[i].Id}' could not advance");
                quests.RemoveAt(i--);
            }
    }

    void Advance(Quest quest)
    {
        if (
            quest.CheckActivate()
            && quest.Description.StartRequirement?.Check(player, arguments) == true
            && !IsSkipped(quest)
        )
            quest.Activate();
        if (!quest.IsInProgress || quest.CurrentTask.Progress is not { } progress)
            return;
        var reached = progress.Generate(player, arguments).ToInt();
        if (reached > quest.Counter)
            quest.IncCounter(player, reached - quest.Counter);
    }

    /// <summary>True for a tutorial step that is missing from the save of a player who has already begun a later one.</summary>
    bool IsSkipped(Quest quest) =>
        quest.Description.IsTutorial
        && player
            .Quests.Values.SkipWhile(other => other != quest)
            .Any(static later => later.Description.IsTutorial && later.Activated);
}
