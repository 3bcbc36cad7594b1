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
            try
            {
                Call(player, due[i]);
            }
            catch (Exception fault)
            {
                player.World.Report(fault, player);
            }
        }
        due.Clear();
    }

    void Call(Component player, ClipEvent occurrence)
    {
        if (
            !methods.TryGetValue(occurrence.Method, out var method)
            || method is { Target: Component { IsDestroyed: true } }
        )
        {
            method = Find(player.Object, occurrence);
            if (method is null)
                Log.Debug($"{player.Object.Path} has no receiver for animation event '{occurrence.Method}'");
            methods[occurrence.Method] = method;
        }
        switch (method)
        {
            case Action call:
                call();
                break;
            case Action<float> call:
                call((float)occurrence.Argument!);
                break;
            case Action<int> call:
                call((int)occurrence.Argument!);
                break;
            case Action<string> call:
                call((string)occurrence.Argument!);
                break;
        }
    }

    static Delegate? Find(SceneObject thing, ClipEvent occurrence)
    {
        var argument = occurrence.Argument?.GetType();
        var kind = argument is null ? typeof(Action) : typeof(Action<>).MakeGenericType(argument);
        foreach (var component in thing.Components)
            if (component.GetType().GetMethod(occurrence.Method, argument is null ? [] : [argument]) is { } method)
                return method.CreateDelegate(kind, component);
        return null;
    }
}
