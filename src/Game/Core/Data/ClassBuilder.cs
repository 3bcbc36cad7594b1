using System.Reflection;

namespace Emberhold.Game.Core.Data;

/// <summary>
/// Takes the arguments of a build right after construction, so that the classes derived from it need no constructor.
/// </summary>
public interface IInjected
{
    /// <summary>Returns false if the arguments do not fit.</summary>
    bool Inject(ReadOnlySpan<object?> arguments);
}

/// <summary>
/// Instantiates a class through the public constructor that matches the arguments. Constructors are reflected once and
/// cached.
/// </summary>
public sealed class ClassBuilder(Type type)
{
    Constructor[]? constructors;

    public Type Type => type;

    /// <summary>Returns the shared, cached builder of a class.</summary>
    public static ClassBuilder Of<T>() => Shared<T>.Builder;

    /// <summary>Returns null when no constructor matches. Constructor exceptions propagate unwrapped.</summary>
    public object? Build(ReadOnlySpan<object?> arguments)
    {
        if (arguments.Length > 0 && type.IsAssignableTo(typeof(IInjected)))
            return Build([]) is IInjected built && built.Inject(arguments) ? built : null;
        constructors ??= type.IsAbstract ? [] : [.. type.GetConstructors().Select(found => new Constructor(found))];
        foreach (var constructor in constructors)
            if (constructor.Accepts(arguments))
                return constructor.Invoke(arguments);
        return null;
    }

    sealed class Constructor(ConstructorInfo constructor)
    {
        readonly Type[] parameters = [.. constructor.GetParameters().Select(parameter => parameter.ParameterType)];
        readonly ConstructorInvoker invoker = ConstructorInvoker.Create(constructor);

        public bool Accepts(ReadOnlySpan<object?> arguments)
        {
            if (arguments.Length != parameters.Length)
                return false;
            for (var i = 0; i < arguments.Length; i++)
                if (arguments[i] is null ? parameters[i].IsValueType : !parameters[i].IsInstanceOfType(arguments[i]))
                    return false;
            return true;
        }

        public object Invoke(ReadOnlySpan<object?> arguments) =>
            arguments.Length switch
            {
                0 => invoker.Invoke(),
                1 => invoker.Invoke(arguments[0]),
                2 => invoker.Invoke(arguments[0], arguments[1]),
                3 => invoker.Invoke(arguments[0], arguments[1], arguments[2]),
                _ => invoker.Invoke(arguments.ToArray().AsSpan()),
            };
    }

    static class Shared<T>
    {
        public static readonly ClassBuilder Builder = new(typeof(T));
    }
}
