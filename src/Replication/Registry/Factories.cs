using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Replication.Registry;

public interface IFactories
{
    /// <param name="type">The result type that the factory was registered for.</param>
    TResult Build<TResult, TArgument>(Type type, TArgument argument);

    /// <summary>Returns false for a name that the factory does not know. A missing factory still throws.</summary>
    bool TryBuild<TResult, TArgument>(Type type, TArgument argument, [MaybeNullWhen(false)] out TResult result);

    TResult Build<TResult, TArgument>(TArgument argument) => Build<TResult, TArgument>(typeof(TResult), argument);

    bool TryBuild<TResult, TArgument>(TArgument argument, [MaybeNullWhen(false)] out TResult result) =>
        TryBuild(typeof(TResult), argument, out result);
}

public interface IRegisterFactories : IFactories
{
    void Register<TResult, TArgument>(Factory<TResult, TArgument> factory);
}

/// <summary>Holds one factory per result type. The last registration wins.</summary>
public sealed class Factories : IRegisterFactories
{
    readonly Dictionary<Type, IFactory> factories = [];

    public void Register<TResult, TArgument>(Factory<TResult, TArgument> factory) =>
        factories[typeof(TResult)] = factory;

    public TResult Build<TResult, TArgument>(Type type, TArgument argument) =>
        factories[type].Build<TResult, TArgument>(argument);

    public bool TryBuild<TResult, TArgument>(
        Type type,
        TArgument argument,
        [MaybeNullWhen(false)] out TResult result
    ) => factories[type].TryBuild(argument, out result);
}
