/*
 * Turns due clip events into method calls on the components of the player's object. The public
 * overload walks the list and passes each event to the private one, which takes a delegate from
 * the cache or has Find bind one by reflection, then invokes it.
 */
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Animation;

/// <summary>Dispatches animation events to methods on the animated object's components, caching each lookup.</summary>
sealed class ClipEventReceivers
{
    readonly Dictionary<string, Delegate?> methods = [];

    public void Call(Component player, List<ClipEvent> due)
    {
        for (var i = 0; i < due.Count; i++)
        {
            // Caught per event, so a receiver that throws is reported and the events after it
            // still run.
            try
            {
                Call(player, due[i]);
            }
            catch (Exception exception)
            {
                player.World.Report(exception, player);
            }
        }
        due.Clear();
    }

    void Call(Component player, ClipEvent clipEvent)
    {
        // A receiver that has been destroyed is looked up again. A failed search is cached as
        // null, so it is neither repeated nor logged again for that name.
        if (
            !methods.TryGetValue(clipEvent.Method, out var method)
            || method is { Target: Component { IsDestroyed: true } }
        )
        {
            method = Find(player.Object, clipEvent);
            if (method is null)
                Log.Debug($"{player.Object.Path} has no receiver for animation event '{clipEvent.Method}'");
            methods[clipEvent.Method] = method;
        }
        switch (method)
        {
            case Action call:
                call();
                break;
            case Action<float> call:
                call((float)clipEvent.Argument!);
                break;
            case Action<int> call:
                call((int)clipEvent.Argument!);
                break;
            case Action<string> call:
                call((string)clipEvent.Argument!);
                break;
        }
    }

    static Delegate? Find(SceneObject target, ClipEvent clipEvent)
    {
        var argument = clipEvent.Argument?.GetType();
        var kind = argument is null ? typeof(Action) : typeof(Action<>).MakeGenericType(argument);
        // The first component with a matching public method wins; without an argument, only a
        // parameterless method matches.
        foreach (var component in target.Components)
            if (component.GetType().GetMethod(clipEvent.Method, argument is null ? [] : [argument]) is { } method)
                return method.CreateDelegate(kind, component);
        return null;
    }
}
