using Emberhold.Client.App;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;

namespace Emberhold.Client.Scene.Actions;

/// <summary>Gives every action of a location its view for as long as the action is in a runner.</summary>
public sealed class LocationControllerActions : IDisposable
{
    readonly BattleController battle;
    readonly LocationEntityActions[] runners;
    readonly Dictionary<ILocationAction, ILocationActionView> views = [];
    readonly HashSet<string> reported = [];

    public LocationControllerActions(BattleController battle)
    {
        this.battle = battle;
        runners = [battle.Location.Actions, battle.Location.ControlActions];
        foreach (var runner in runners)
        {
            runner.OnAddAction += OnAddAction;
            runner.OnRemoveAction += OnRemoveAction;
        }
    }

    public IReadOnlyDictionary<ILocationAction, ILocationActionView> Views => views;

    public void Dispose()
    {
        foreach (var runner in runners)
        {
            runner.OnAddAction -= OnAddAction;
            runner.OnRemoveAction -= OnRemoveAction;
        }
        foreach (var action in views.Keys.ToList())
            DisposeView(action);
    }

    void OnAddAction(ILocationAction action)
    {
        var description = action.GetDescription();
        if (
            !description.NeedCreateView
            || !battle.Manager.References.LocationActionsView.TryGetValue(description.Id, out var record)
            || (action is ICharacterLocationAction { Character: var actor } && !battle.Characters.ContainsKey(actor))
        )
            return;
        try
        {
            var view = FactoryManager.Factory.Build<ILocationActionView>(record.Type, battle.Manager, battle, action);
            views.Add(action, view);
            view.Init();
        }
        catch (Exception exception)
        {
            // The action itself carries on without a view.
            DisposeView(action);
            if (reported.Add(description.Id))
                AnalyticsService.TrackExceptionWithLog(
                    exception,
                    $"The view of location action '{description.Id}' failed"
                );
        }
    }

    void OnRemoveAction(ILocationAction action)
    {
        DisposeView(action);
        var description = action.GetDescription();
        if (
            description.NeedCreateView
            && !battle.Manager.References.LocationActionsView.ContainsKey(description.Id)
            && reported.Add(description.Id)
        )
            AnalyticsService.TrackClientError(
                $"LocationControllerActions::OnRemoveAction::{description.Type}::{battle.Location.Id}"
            );
    }

    void DisposeView(ILocationAction action)
    {
        if (views.Remove(action, out var view))
            view.Dispose();
    }
}
