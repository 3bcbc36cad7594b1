using System.Collections;
using System.Reflection;
using Emberhold.Client.App;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Art.Tests.Play;

/// <summary>Finds who is subscribed to the models, by walking their fields.</summary>
static class Subscriptions
{
    const BindingFlags Own =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>Lists the client's handlers of every event that can be reached from the roots, sorted.</summary>
    public static List<string> Of(params object[] roots)
    {
        var (found, open) = (new List<string>(), new Stack<object>(roots));
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        while (open.TryPop(out var item))
        {
            if (!seen.Add(item))
                continue;
            if (item is Delegate handlers)
                foreach (var handler in handlers.GetInvocationList())
                    if (handler.Method.Module == typeof(GameManager).Module)
                        found.Add($"{handler.Method.DeclaringType}.{handler.Method.Name}");
                    else if (handler.Target is { } target)
                        open.Push(target);
            if (item is IEnumerable items and not string)
                foreach (var element in items)
                    Push(element);
            for (var type = item.GetType(); IsModel(type); type = type!.BaseType)
                foreach (var field in type!.GetFields(Own))
                    Push(field.GetValue(item));
        }
        found.Sort(StringComparer.Ordinal);
        return found;

        void Push(object? value)
        {
            if (value is not (null or string or References or EntityContext) && !value.GetType().IsPrimitive)
                open.Push(value);
        }
    }

    static bool IsModel(Type? type) => type?.Module == typeof(Player).Module;
}
