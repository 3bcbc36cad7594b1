using Emberhold.Client.Common.Controls;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Common;

/// <summary>Collects undo steps and runs them once, in reverse order.</summary>
public sealed class Cleanup : IDisposable
{
    readonly Stack<Action> steps = [];

    public void Add(Action step) => steps.Push(step);

    public T Add<T>(T owned)
        where T : IDisposable
    {
        steps.Push(owned.Dispose);
        return owned;
    }

    // The helpers below subscribe to the most common events until disposed.

    public void OnClick(Button? button, Action handler)
    {
        button?.Clicked += handler;
        Add(() => button?.Clicked -= handler);
    }

    public void OnKey(IUiButtonEventSource? key, Action<PointerEvent?> handler)
    {
        key?.Callback += handler;
        Add(() => key?.Callback -= handler);
    }

    /// <summary>
    /// Handles the submit key when it is released. Several receivers can be subscribed at once: a press belongs to the first
    /// that accepted it when the key went down and acts when it comes up.
    /// </summary>
    /// <param name="accepts">Evaluated at every press.</param>
    /// <param name="act">Returns false to leave the press to the next receiver.</param>
    public void OnSubmit(InputContext input, Func<bool> accepts, Func<bool> act)
    {
        var isAccepted = false;
        OnKey(input.SubmitButtonDown, _ => isAccepted = accepts() && !input.IsSubmitCommited);
        OnKey(
            input.SubmitButtonUp,
            _ =>
            {
                if (isAccepted && !input.IsSubmitCommited && act())
                    input.CommitSubmit();
            }
        );
    }

    public void OnSelected<T>(Selection<T> selection, SelectedHandler<T> handler)
    {
        selection.Selected += handler;
        Add(() => selection.Selected -= handler);
    }

    public void OnInventory(IInventories inventories, InventoriesChangedHandler handler)
    {
        inventories.InventoryChanged += handler;
        Add(() => inventories.InventoryChanged -= handler);
    }

    public void OnAmount(IResource? resource, ResourceAmountHandler handler)
    {
        resource?.AmountChanged += handler;
        Add(() => resource?.AmountChanged -= handler);
    }

    /// <summary>Calls the handler on every write of one location trigger, until disposed.</summary>
    public void FollowTrigger(LocationModel location, string triggerId, Action<bool> changed)
    {
        location.TriggerChanged += OnChanged;
        Add(() => location.TriggerChanged -= OnChanged);

        void OnChanged(string id, bool value)
        {
            if (id == triggerId)
                changed(value);
        }
    }

    /// <summary>Puts an object that only the scene knows into the location, until disposed.</summary>
    public void Place(ILocationObject target, LocationModel location)
    {
        target.Events.Location = location;
        Add(() => target.Events.Location = null);
    }

    /// <summary>Supplies a live property of a location object from the scene, until disposed.</summary>
    public void Provide<T>(ILocationObject target, string key, Func<T> read)
    {
        var property = target.GetProperty<ActualProperty<T>>(key);
        property.UpdateProperty += read;
        Add(() => property.UpdateProperty -= read);
    }

    /// <summary>Forwards physical contacts to a location object's enter and exit events, until disposed.</summary>
    public void ForwardContacts(ILocationObject target, IEnumerable<PhysicalCollisionController> reporters)
    {
        foreach (var reporter in reporters)
        {
            reporter.Init(target);
            reporter.OnEnter += target.Events.CallEnter;
            reporter.OnExit += target.Events.CallExit;
            Add(() =>
            {
                reporter.OnEnter -= target.Events.CallEnter;
                reporter.OnExit -= target.Events.CallExit;
                reporter.Dispose();
            });
        }
    }

    /// <summary>A step that throws is reported and does not stop the others.</summary>
    public void Dispose()
    {
        while (steps.TryPop(out var step))
            AnalyticsService.RunIsolated(step);
    }
}
