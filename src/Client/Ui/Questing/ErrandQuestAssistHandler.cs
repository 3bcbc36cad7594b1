using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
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

    readonly List<IQuestAssistHandler> handlers = [];
    Guide? shown;
    Guide? planned;
    string recipeId = "";
    double elapsed;

    public Quest? Detour => shown?.Quest;

    Vector3 Hut => context.Manager.References.Locations[SupplyPlan.HomeId].Hut;

    public bool TryActivateQuest()
    {
        ShowNextStep();
        return true;
    }

    public void DeactivateQuest()
    {
        handlers.ForEach(static handler => handler.DeactivateQuest());
        handlers.Clear();
        context.Manager.CraftAssistRegistry.ClearActive(recipeId);
        shown = null;
    }

    public void Update(double deltaTime)
    {
        elapsed += deltaTime;
        if (elapsed >= PlanIntervalSeconds)
            ShowNextStep();
        foreach (var handler in handlers)
            handler.Update(deltaTime);
    }

    void ShowNextStep()
    {
        elapsed = 0;
        var next = FindShelter() ?? Plan(errand, context.Quest);
        var isLeaving = !next.IsHere && !context.Manager.Player!.GlobalMapMovement.InsideHomeLocation;
        if (isLeaving || next.Step?.Action == SupplyAction.Wait)
            next = FindContract() ?? next;
        // Counters are updated with a delay, so a step is shown only if two plans in a row have it.
        var isLasting = shown is null || next == planned;
        planned = next;
        if (shown == next || !isLasting)
            return;
        DeactivateQuest();
        shown = next;
        // Selects the task's recipe when the craft window opens.
        recipeId =
            errand.FindRecipe(new SupplyPlan(context.Manager.Player!, context.Manager.LocationsManager))?.Id ?? "";
        context.Manager.CraftAssistRegistry.SetActive(recipeId);
        var guides =
            !next.IsHere ? Travel(next.Place)
            : next.IsFarFromSite
                ? Read($$"""{"type": "world_point", "position": [{{Format(next.Site)}}], "marker_height": 2.6}""")
            : next.Step is null ? FindTargets(next.Errand)
            : Describe(next.Errand, next.Step, next.Site);
        foreach (var guide in guides)
            if (context.TryActivate(guide) is { } handler)
                handlers.Add(handler);
        var notice =
            next.Step?.Action == SupplyAction.Store ? "notify_store_something"
            : next.Step?.ItemId == SupplyPlan.ExperienceId ? "notify_learn_by_experience"
            : null;
        if (notice is not null)
            (context.Manager.ViewContext.SceneController as IMainSceneController)?.UiController?.Notify(
                context.Manager.World.Texts.Translate(notice),
                NotifyHudType.Neutral,
                isLimited: true
            );
    }

    /// <summary>Returns the way into the hut while the place is about to be attacked.</summary>
    Guide? FindShelter()
    {
        var player = context.Manager.Player!;
        return
            context.Manager.LocationsManager.Current?.Description is { Attack: { } attack } place
            && attack.WarningRequirement.Check(player)
            ? new Guide(
                player.Quests[attack.WarningQuest],
                errand,
                Step: null,
                place.Id,
                IsHere: true,
                place.Hut,
                IsFarFromSite: true
            )
            : null;
    }

    Guide Plan(ErrandAssistDescription goal, Quest? quest)
    {
        var (player, locations) = (context.Manager.Player!, context.Manager.LocationsManager);
        var builder = (context.Manager.ViewContext.SceneController as BattleController)?.BuilderController;
        var plan = new SupplyPlan(player, locations)
        {
            IsBuilding = context.Manager.ModelView.BuilderModeModelView.IsBuilderMode,
            Selected = builder?.Tool.SelectedStructure?.Building,
        };
        var step = goal.FindNext(plan, player, quest);
        var place = step?.LocationId ?? goal.LocationId;
        // On the map, steps without a location lead to the task's, or home.
        if (place == "" && locations.Current is null)
            place = goal.LocationId == "" ? SupplyPlan.HomeId : goal.LocationId;
        var site =
            step?.Action == SupplyAction.Upgrade ? step.Position
            : goal.IsIndoors ? Hut
            : Hut + FrontYard;
        var isFarFromSite =
            step is { Action: SupplyAction.Place or SupplyAction.Upgrade }
            && Vector3.Distance(player.Character.Position, site) > BuildDistance;
        return new Guide(quest, goal, step, place, IsHere: place == "" || plan.IsHere(place), site, isFarFromSite);
    }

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
                .Select(contract => player.Quests[contract.Description.QuestsId[0]])
                .Where(static quest => !quest.Completed)
                .Select(quest =>
                    quest.CurrentTask.QuestAssistDescription is ErrandAssistDescription goal ? Plan(goal, quest) : null
                )
                .FirstOrDefault(static guide =>
                    guide is { IsHere: true, Place: not "", Step: null or { Action: not SupplyAction.Wait } }
                );
    }

    static List<QuestAssistDescription> FindTargets(ErrandAssistDescription goal) =>
        goal.Furniture != ""
            ? Read($$"""{"type": "furniture", "furniture_id": "{{goal.Furniture}}", "marker_height": 2}""")
            : goal.Targets;

    /// <summary>A place that is still closed is not shown; the task's text says what it needs.</summary>
    List<QuestAssistDescription> Travel(string locationId)
    {
        var place = context.Manager.LocationsManager.GlobalMap.Description.FindPlace(locationId);
        var floors = context.Manager.Player!.GlobalMapMovement.GlobalMapLocationDescription.Levels;
        var floor = floors.Contains(locationId) ? locationId : floors[0];
        return place.Requirements.Check(context.Manager.Player!, Arguments.None)
            ? Read(
                $$"""
                {"type": "way_out", "location_id": "{{locationId}}"},
                {"type": "ui_highlight", "ui_target_id": "ui_lift_{{floor}}"},
                {"type": "global_map_location", "location_id": "{{place.Id}}"}
                """
            )
            : [];
    }

    /// <param name="site">Used by the steps that build.</param>
    static List<QuestAssistDescription> Describe(ErrandAssistDescription goal, SupplyStep step, Vector3 site)
    {
        var confirm = goal.IsIndoors ? "ui_builder_confirm_on_floor" : "ui_builder_confirm_button";
        return Read(
            step.Action switch
            {
                SupplyAction.Take => $$"""
                {"type": "ui_stack_cell_loot", "stack_id": "{{step.ItemId}}"},
                {"type": "item_store", "stack_id": "{{step.ItemId}}", "marker_height": 2}
                """,
                SupplyAction.Gather => $$"""
                {"type": "ui_stack_cell_loot", "stack_id": "{{step.ItemId}}"},
                {"type": "item_source", "stack_id": "{{step.ItemId}}", "marker_height": 2}
                """,
                SupplyAction.Store => """{"type": "item_store", "marker_height": 2}""",
                SupplyAction.Work or SupplyAction.Wait => $$"""
                {"type": "assist_sequence", "steps": [
                    {
                        "start_requirement": {"type": "ui_target_registered", "ui_target_id": "ui_station_{{step.TargetId}}"},
                        "assists": [{"type": "ui_stack_cell_player_inventory", "stack_id": "{{step.MaterialId}}"}]
                    },
                    {"assists": [{"type": "furniture", "furniture_id": "{{step.TargetId}}", "marker_height": 2}]}
                ]}
                """,
                SupplyAction.Craft => $$"""
                {"type": "assist_sequence", "steps": [
                    {
                        "start_requirement": {"type": "ui_craft_recipe_selected", "recipe_id": "{{step.TargetId}}"},
                        "assists": [
                            {"type": "ui_highlight", "ui_target_id": "ui_craft_learn_button"},
                            {"type": "ui_highlight", "ui_target_id": "ui_craft_button"}
                        ]
                    },
                    {
                        "assists": [
                            {"type": "ui_craft_item", "recipe_id": "{{step.TargetId}}"},
                            {"type": "ui_highlight", "ui_target_id": "ui_hud_craft_button"}
                        ]
                    }
                ]}
                """,
                SupplyAction.Place => $$"""
                {"type": "assist_sequence", "steps": [
                    {
                        "start_requirement": {"type": "ui_target_registered", "ui_target_id": "ui_builder_cancel_button"},
                        "complete_requirement": {"type": "ui_target_registered", "ui_target_id": "{{confirm}}"},
                        "assists": [{"type": "world_point", "position": [{{Format(site)}}], "marker_height": 0.6}]
                    },
                    {
                        "complete_requirement": {"type": "ui_target_registered", "ui_target_id": "{{confirm}}"},
                        "assists": [
                            {"type": "ui_highlight", "ui_target_id": "ui_builder_palette_{{step.ItemId}}"},
                            {"type": "ui_highlight", "ui_target_id": "ui_builder_furniture_tab"},
                            {"type": "ui_highlight", "ui_target_id": "ui_hud_build_button"}
                        ]
                    },
                    {"assists": [{"type": "ui_highlight", "ui_target_id": "{{confirm}}"}]}
                ]}
                """,
                SupplyAction.Upgrade => $$"""
                {"type": "ui_highlight", "ui_target_id": "ui_builder_upgrade_to_{{goal.WallGrade}}"},
                {"type": "ui_highlight", "ui_target_id": "ui_hud_build_button"},
                {"type": "world_point", "position": [{{Format(site)}}], "marker_height": 2.6}
                """,
                _ => throw new UnreachableException(),
            }
        );
    }

    static string Format(Vector3 point) => string.Create(CultureInfo.InvariantCulture, $"{point.X}, 0, {point.Z}");

    static List<QuestAssistDescription> Read(string guides) =>
        JsonReader.ReadNode($$"""{"guides": [{{guides}}]}""").GetDescriptionList<QuestAssistDescription>("guides");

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
