using System.Reflection;

namespace Emberhold.Replication;

public interface IActivator
{
    object CreateInstance(Type type, params object?[] arguments);
}

/// <summary>Creates objects by reflection. Constructor exceptions propagate unwrapped.</summary>
public sealed class Activator : IActivator
{
    const BindingFlags Flags = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DoNotWrapExceptions;

    public object CreateInstance(Type type, params object?[] arguments) =>
        System.Activator.CreateInstance(type, Flags, null, arguments, null)!;
}
