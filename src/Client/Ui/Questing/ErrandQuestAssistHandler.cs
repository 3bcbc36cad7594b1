using System.Globalization;
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.Progression.Supplies;

namespace Emberhold.Client.Ui.Questing;

/// <summary>Shows the next step of an errand through the other kinds of guidance.</summary>
public sealed class ErrandQuestAssistHandler(QuestAssistContext context, ErrandAssistDescription errand)
    : IQuestAssistHandler
{
    const double PlanIntervalSeconds = 0.2;

    /// <summary>Metres from the building site within which build mode shows it.</summary>
    const float BuildDistance = 14;

    /// <summary>Offset from the hut to the open ground in front of it.</summary>
    static readonly Vector3 FrontYard = new(2, 0, -6);

    readonly QuestAssistGroup guidance = new();
    Guide? shown;
    Guide? planned;
    string recipeId = "";
    double elapsed;

    public Quest? Detour => shown?.Quest;

    public QuestAssistReason? Reason { get; private set; }

    public GuidancePriority Priority => FindPriority(shown ?? FindNext());

    Vector3 Hut => context.Manager.References.Locations[LocationModel.HomeId].Hut;

    public bool TryActivateQuest()
    {
        ShowNextStep();
        return true;
    }

    public void DeactivateQuest()
    {
        guidance.Stop();
        context.Manager.CraftAssistRegistry.ClearActive(recipeId);
        shown = null;
        Reason = null;
    }

    public void Update(double deltaTime)
    {
        elapsed += deltaTime;
        if (elapsed >= PlanIntervalSeconds)
            ShowNextStep();
        guidance.Update(deltaTime);
    }

    void ShowNextStep()
    {
        elapsed = 0;
        var next = FindNext();
        var (step, reason) = (next.Step, FindReason(next));
        // The missing amount changes with every piece that the player gathers, but the step stays the same.
        next = next with
        {
            Step = step is null ? null : step with { Amount = 0, IsRest = false },
        };
        if (shown == next)
            Reason = reason;
        // Counters are updated with a delay, so a step is shown only if two plans in a row have it.
        var isLasting = shown is null || next == planned;
        planned = next;
        if (shown == next || !isLasting)
            return;
        DeactivateQuest();
        shown = next;
        Reason = reason;
        Log.Debug(
            $"Guidance of '{next.Quest?.Id}', scope {context.Scope}, place '{next.Place}': {step?.ToString() ?? "the task itself"}"
        );
        // Selects the task's recipe when the craft window opens.
        recipeId = errand.FindRecipe(context.Manager.Player!, context.Manager.LocationsManager)?.Id ?? "";
        context.Manager.CraftAssistRegistry.SetActive(recipeId);
        guidance.Start(context, FindAssists(next));
    }

    Guide FindNext()
    {
        var next = Plan(FindKey() ?? errand, context.Quest);
        var hasTime = next.Step?.Action == SupplyAction.Wait || LeavesWildPlace(next);
        return hasTime && context.Quest?.CurrentTask.IsUrgent != true && context.NextAttack is null
            ? FindContract() ?? next
            : next;
    }

    QuestAssistReason? FindReason(Guide next)
    {
        if (next.Step is not { } step || !CanLeadTo(next))
            return null;
        if (step.Action == SupplyAction.Store)
            return QuestAssistReason.BagIsFull;
        if (step.Action == SupplyAction.Discard)
            return QuestAssistReason.NoRoomForChest;
        if (step.LacksRoom)
            return QuestAssistReason.ChestsAreFull;
        if (step.ItemId == SupplyPlan.ExperienceId)
            return QuestAssistReason.LevelIsMissing;
        var items = context.Manager.References.InventoryStackViews;
        if (step.Action == SupplyAction.Mend)
            return new("ui_quests_mend", items[step.ItemId].Name);
        var isTaking = step.Action == SupplyAction.Take;
        var isClearing = isTaking && step.TargetId != "";
        if (isClearing || !isTaking && next.Errand.Named.Contains(step.ItemId))
            return null;
        if (step.Action == SupplyAction.Fire)
            return new("ui_quests_first_for", "ui_target_location_campfire", items[step.ItemId].Name);
        if (step.GoalId != "")
            return new(
                "ui_quests_first_for",
                items[step.ItemId].Name,
                items[step.GoalId].Name,
                step.Amount,
                step.IsRest
            );
        // Nothing else says what to take out of a container, or which of the many parts of a piece of furniture comes first.
        if (isTaking || next.Errand.Furniture != "" && step.Action == SupplyAction.Gather)
            return new("ui_quests_first", items[step.ItemId].Name, Amount: step.Amount, IsRest: step.IsRest);
        var isKey = next.Quest == context.Quest && next.Errand != errand;
        var isChoice = errand.UseAny.Count > 0 && step.Action != SupplyAction.Use;
        return (isKey || isChoice) && items.TryGetValue(step.ItemId, out var item)
            ? new("ui_quests_first", item.Name)
            : null;
    }

    /// <summary>Returns the errand that opens the code lock in front of this one's place; null if none is closed.</summary>
    ErrandAssistDescription? FindKey()
    {
        if (errand.LocationId == "")
            return null;
        var map = context.Manager.Player!.GlobalMapMovement;
        var place = map.GlobalMapDescription.FindPlace(errand.LocationId);
        if (
            !map.CodeLocationsCollection.TryGetValue(place.CodeLocation, out var code)
            || code.CheckUnlocked()
            || !code.Description.Levels.Contains(place.Levels.IndexOf(errand.LocationId))
        )
            return null;
        var quest = context.Manager.References.Quests.GetValueOrDefault(code.Description.KeyQuest);
        return quest?.Task.QuestAssistDescription as ErrandAssistDescription;
    }

    Guide Plan(ErrandAssistDescription goal, Quest? quest)
    {
        var (player, locations) = (context.Manager.Player!, context.Manager.LocationsManager);
        var step = goal.FindNext(
            player,
            locations,
            quest,
            gathered: shown?.Step is { Action: SupplyAction.Gather } current ? current.ItemId : "",
            isBuilding: context.Manager.ModelView.BuilderModeModelView.IsBuilderMode,
            selected: context.Builder?.Tool.SelectedStructure?.Building
        );
        var place = step?.LocationId ?? goal.LocationId;
        // On the map, steps without a location lead to the task's, or home. The player can eat and drink there.
        if (place == "" && locations.Current is null && step?.Action != SupplyAction.Use)
            place = goal.LocationId == "" ? LocationModel.HomeId : goal.LocationId;
        var site =
            step?.Action == SupplyAction.Upgrade ? step.Position
            : IsIndoors(goal, step) ? Hut
            : Hut + FrontYard;
        var isFarFromSite =
            step is { Action: SupplyAction.Place or SupplyAction.Upgrade }
            && Vector3.Distance(player.Character.Position, site) > BuildDistance;
        return new Guide(quest, goal, step, place, IsHere: place == "" || locations.IsHere(place), site, isFarFromSite);
    }

    /// <summary>Whether the furniture to place belongs on a floor. It need not be the errand's own.</summary>
    bool IsIndoors(ErrandAssistDescription goal, SupplyStep? step) =>
        goal.IsIndoors
        || step is { Action: SupplyAction.Place, ItemId: var id }
            && !context.Manager.References.BuilderFurnitures[id].FoundamentChecker.Check(null);

    /// <summary>
    /// Returns what an accepted contract asks for in this place. It comes before the way out of a wild place, so that a trip
    /// serves both, and before waiting for a station.
    /// </summary>
    Guide? FindContract()
    {
        var player = context.Manager.Player!;
        return context.Manager.LocationsManager.Current is null
            ? null
            : player
                .ContractBoardModels.Values.SelectMany(static board => board.ContractsCollection)
                .Where(static contract => contract is { Activated: true, Awarded: false, IsPendingCancellation: false })
                .Select(contract => player.Quests.GetValueOrDefault(contract.Description.MainQuestId))
                .Select(quest =>
                    quest is { Completed: false, CurrentTask.QuestAssistDescription: ErrandAssistDescription goal }
                        ? Plan(goal, quest)
                        : null
                )
                .FirstOrDefault(guide =>
                    guide is { IsHere: true, Place: not "", Step: null or { Action: not SupplyAction.Wait } }
                    && FindPriority(guide) <= GuidancePriority.MaterialOfPlace
                );
    }

    GuidancePriority FindPriority(Guide guide)
    {
        if (context.Manager.LocationsManager.Current?.Id == LocationModel.HomeId)
            return CanLeadTo(guide) ? GuidancePriority.GoalOfPlace : GuidancePriority.None;
        if (guide.Step is { Action: SupplyAction.Wait })
            return GuidancePriority.WaitsAtHome;
        var floors = FindFloors();
        var isFoundAnywhere =
            guide.Step is { Action: SupplyAction.Gather or SupplyAction.Discard, ItemId: var item }
            && context.Manager.References.ItemSources.GetValueOrDefault(item)?.Places.Exists(floors.Contains) == false;
        return !floors.Contains(guide.Place) || isFoundAnywhere ? GuidancePriority.GoalElsewhere
            : guide.Step is { GoalId: not "" } ? GuidancePriority.MaterialOfPlace
            : GuidancePriority.GoalOfPlace;
    }

    bool LeavesWildPlace(Guide guide) =>
        context.Manager.LocationsManager.Current?.Id != LocationModel.HomeId
        && guide.Place != ""
        && !FindFloors().Contains(guide.Place);

    /// <summary>Nothing leads out of a place that is about to be attacked.</summary>
    bool CanLeadTo(Guide guide) => guide.IsHere || context.NextAttack is null;

    /// <summary>Returns the locations of this place. Another floor is the same place.</summary>
    List<string> FindFloors() =>
        context.Manager.LocationsManager.Current is { } here
            ? context.Manager.Player!.GlobalMapMovement.GlobalMapDescription.FindPlace(here.Id).Levels
            : [];

    List<QuestAssistDescription> FindAssists(Guide next)
    {
        var (goal, step) = (next.Errand, next.Step);
        if (!next.IsHere)
            return CanLeadTo(next) ? Travel(next.Place) : [];
        var kind =
            next.IsFarFromSite ? "site"
            : step is not null ? SupplyStep.GetGuide(step.Action)
            : goal.Furniture != "" && goal.Targets.Count == 0 ? "furniture"
            : "targets";
        var guides = Fill(
            kind,
            new DataNode
            {
                ["{item}"] = step?.ItemId ?? "",
                ["{target}"] = step?.TargetId ?? goal.Furniture,
                ["{material}"] = step?.MaterialId ?? "",
                ["{site}"] = new List<object?> { next.Site.X, 0, next.Site.Z },
                ["{confirm}"] = IsIndoors(goal, step) ? "ui_builder_confirm_on_floor" : "ui_builder_confirm_button",
                ["{grade}"] = goal.WallGrade.ToString(CultureInfo.InvariantCulture),
            }
        );
        return kind == "targets" ? [.. goal.Targets, .. guides] : guides;
    }

    /// <summary>A place that is still closed is not shown; the task's text says what it needs.</summary>
    List<QuestAssistDescription> Travel(string locationId)
    {
        var place = context.Manager.LocationsManager.GlobalMap.Description.FindPlace(locationId);
        var floors = context.Manager.Player!.GlobalMapMovement.GlobalMapLocationDescription.Levels;
        return place.Requirements.Check(context.Manager.Player!, Arguments.None)
            ? Fill(
                "travel",
                new DataNode
                {
                    ["{location}"] = locationId,
                    ["{floor}"] = floors.Contains(locationId) ? locationId : floors[0],
                    ["{place}"] = place.Id,
                }
            )
            : [];
    }

    List<QuestAssistDescription> Fill(string guide, DataNode values) =>
        context.Manager.References.ErrandGuides[guide].Fill(values);

    sealed record Guide(
        Quest? Quest,
        ErrandAssistDescription Errand,
        SupplyStep? Step,
        string Place,
        bool IsHere,
        Vector3 Site,
        bool IsFarFromSite
    );
}
