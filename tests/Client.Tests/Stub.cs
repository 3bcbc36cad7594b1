/*
 * Builds an implementation of an interface at run time, so that a test only has to supply the
 * members it cares about. Every call on Object arrives in Invoke, which looks for an answer first,
 * then handles event subscriptions, and otherwise returns null. A member that returns a value type
 * therefore needs an answer, and a property getter is looked up as "get_" plus its name.
 */
using System.Reflection;

namespace Emberhold.Client.Tests;

/// <summary>Dynamic stub for a large interface: records event subscriptions and returns configured results.</summary>
public class Stub<T> : DispatchProxy
    where T : class
{
    readonly Dictionary<string, Delegate?> handlers = [];

    public T Object { get; private set; } = null!;

    /// <summary>Method implementations by name.</summary>
    public Dictionary<string, Func<object?[], object?>> Answers { get; } = [];

    public static Stub<T> Make()
    {
        // DispatchProxy derives the proxy from Stub<T>, so this class must not be sealed. The one
        // object is both the T and the stub, and the cast goes through object because the compiler
        // knows no conversion between them.
        var made = Create<T, Stub<T>>();
        var stub = (Stub<T>)(object)made;
        stub.Object = made;
        return stub;
    }

    /// <summary>Raises an event.</summary>
    public void Raise(string eventName, params object[] args) =>
        handlers.GetValueOrDefault(eventName)?.DynamicInvoke(args);

    protected override object? Invoke(MethodInfo? method, object?[]? args)
    {
        var name = method!.Name;
        if (Answers.TryGetValue(name, out var answer))
            return answer(args ?? []);
        if (name.StartsWith("add_", StringComparison.Ordinal))
            handlers[name[4..]] = Delegate.Combine(handlers.GetValueOrDefault(name[4..]), (Delegate)args![0]!);
        else if (name.StartsWith("remove_", StringComparison.Ordinal))
            handlers[name[7..]] = Delegate.Remove(handlers.GetValueOrDefault(name[7..]), (Delegate)args![0]!);
        return null;
    }
}
