using System.Numerics;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Gathering;
using Emberhold.Client.Scene.Play;
using Emberhold.Client.Scene.Reasons;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions.Interaction;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Tools;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Client.Scene.Actions;

/// <summary>One swing at a resource, or one handful picked from it.</summary>
sealed class GatheringLocationActionView : CharacterActionView<GatheringLocationAction>
{
    ToolViewDescription? toolView;

    protected override void OnInit()
    {
        if (Action.Tool is not { } tool)
            return;
        toolView = Manager.References.ToolsView[tool.Description.Id];
        if (toolView.SetTool)
        {
            AnimatorController.SetTool(tool.Description.Id, Character);
            AnimatorController.GatherSpeed = CharacterAnimatorController.SpeedToStrikeAfter(Action.WindUpTime);
            AnimatorController.Gather();
        }
        else
        {
            AnimatorController.Hands.DisposeToolController();
            AnimatorController.GatherSpeed = (float)Model.Stats["gathering_speed_modifier"].GetAmount();
            AnimatorController.GatherHands();
        }
        FollowSpeed();
        Action.OnGathered += OnGathered;
        UntilEnd.Add(() => Action.OnGathered -= OnGathered);
    }

    /// <summary>A tool stays in hand for the next swing; otherwise the weapon comes back.</summary>
    protected override void OnActionComplete()
    {
        if (toolView is null || (toolView.SetTool && Action.Resource.Description.ToolFinder.CheckTool(Model)))
            return;
        AnimatorController.SetTool(null);
        Character.UpdateCurrentWeapon();
    }

    void OnGathered(IRewardResult? result, ITool tool)
    {
        Character.Sounds.PlayRandom(toolView!.SoundGathering);
        if (tool.IsBroken)
        {
            Character.PlaySound("sounds_tools_break");
            if (Character.IsPlayer)
                NotifyToolBroken(tool);
        }
        if (result is not null && Character.IsPlayer)
            GatheringNotices.Show(result, Manager.References, Ui);
        Character.ResourceGather(tool.IsBroken);
    }
}

/// <summary>Auto mode. The use ring marks the resource it walks to instead of the nearest target.</summary>
sealed class CharacterAutoLocationActionView : CharacterActionView<CharacterAutoLocationAction>
{
    /// <summary>The reason shown last. It is not repeated, because it would cover other notices.</summary>
    ResourceSearch? shownReason;

    TargetController Ring => BattleController.UseTargetController;

    protected override void OnInit()
    {
        if (!Character.IsPlayer)
            return;
        var uiSelection = BattleController.BattleUiModelView.UiSelection;
        ShowNearestTarget(false);
        uiSelection.Selected += OnUiSelected;
        Action.OnQuietUseTargetSelected += Ring.Hide;
        Action.OnVisibleTargetSelected += OnTargetSelected;
        Action.OnResourceUnavailable += OnResourceUnavailable;
        Action.OnReasonerFailed += OnReasonerFailed;
        UntilDisposed.Add(() =>
        {
            uiSelection.Selected -= OnUiSelected;
            Action.OnQuietUseTargetSelected -= Ring.Hide;
            Action.OnVisibleTargetSelected -= OnTargetSelected;
            Action.OnResourceUnavailable -= OnResourceUnavailable;
            Action.OnReasonerFailed -= OnReasonerFailed;
            Ring.Hide();
            ShowNearestTarget(true);
        });
    }

    void ShowNearestTarget(bool visible)
    {
        Character.UseTargetChecker.SetActiveVisual(visible);
        if (!Character.IsDead)
            Character.UseTargetChecker.Update();
    }

    void OnUiSelected(Selection<UiState> selection, UiState? oldState, UiState? newState) =>
        Model.States.Activate(StateIds.Default);

    void OnTargetSelected(ResourceObjectModel resource)
    {
        shownReason = null;
        if (Objects.LocationResources.TryGetValue(resource, out var target))
            Ring.Show(target, new Vector3(target.Radius));
    }

    void OnResourceUnavailable(ResourceSearch result)
    {
        if (result == shownReason)
            return;
        shownReason = result;
        NotifyBad(
            result switch
            {
                ResourceSearch.NothingThere => "ui_notify_no_resources",
                ResourceSearch.NoTool => "ui_notify_need_to_craft_tool",
                _ => "ui_notify_inventory_is_full",
            }
        );
    }

    void OnReasonerFailed(IReasoner reasoner) =>
        ReasonView.ShowPriorityReason(reasoner, BattleController.BattleContext, BattleController);
}

/// <summary>Explains why the use or attack button did nothing, or why a tap did not fell a tree.</summary>
sealed class UseTargetLocationActionView : CharacterActionView<ObjectLocationActionBase>
{
    bool IsTapWithoutYield =>
        Action is { IsReleased: true, Target: ResourceObjectModel { CanUse: true } resource }
        && resource.Amount == resource.Description.Health - 1;

    protected override void OnActionComplete()
    {
        if (!Character.IsPlayer)
            return;
        ReasonView.ShowPriorityReason(Action.Reasoner, BattleController.BattleContext, BattleController);
        if (!IsTapWithoutYield || Model.EnemyTarget.Item is not null || Manager.ModelView.HasExplainedHolding)
            return;
        Manager.ModelView.HasExplainedHolding = true;
        Ui.FollowNotify(Translate("notify_hold_to_gather"), NotifyHudType.Neutral, isLimited: false);
    }
}

sealed class GatheringViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public GatheringViewTypes()
    {
        Add<GatheringLocationActionView>("gather");
        Add<CharacterAutoLocationActionView>("character_auto");
        Add<UseTargetLocationActionView>("use_target");
    }
}
