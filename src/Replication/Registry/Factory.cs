using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;

namespace Emberhold.Replication.Registry;

/// <summary>A factory whose result and argument types are checked at run time.</summary>
public interface IFactory
{
    TOutput Build<TOutput, TInput>(TInput argument);

    bool TryBuild<TOutput, TInput>(TInput argument, [MaybeNullWhen(false)] out TOutput result);
}

public abstract class Factory<TResult, TArgument> : IFactory
{
    public abstract TResult Build(TArgument argument);

    public bool TryBuild(TArgument argument, [MaybeNullWhen(false)] out TResult result)
    {
        var canBuild = CanBuild(argument);
        result = canBuild ? Build(argument) : default;
        return canBuild;
    }

    TOutput IFactory.Build<TOutput, TInput>(TInput argument) => (TOutput)(object)Build((TArgument)(object)argument!)!;

    bool IFactory.TryBuild<TOutput, TInput>(TInput argument, [MaybeNullWhen(false)] out TOutput result)
    {
        var isBuilt = TryBuild((TArgument)(object)argument!, out var built);
        result = isBuilt ? (TOutput)(object)built! : default;
        return isBuilt;
    }

    protected virtual bool CanBuild(TArgument argument) => true;
}

public class FunctionFactory<TResult, TArgument>(Func<TArgument, TResult> build) : Factory<TResult, TArgument>
{
    public override TResult Build(TArgument argument) => build(argument);
}

/// <summary>Selects a function by a name derived from the argument. The last registration of a name wins.</summary>
public abstract class FunctionRegisterFactory<TResult, TArgument> : Factory<TResult, TArgument>
{
    readonly Dictionary<string, Func<TArgument, TResult>> functions = [];

    public void Register(string name, Func<TArgument, TResult> build) => functions[name] = build;

    public override TResult Build(TArgument argument) => functions[GetName(argument)](argument);

    protected override bool CanBuild(TArgument argument) => functions.ContainsKey(GetName(argument));

    protected abstract string GetName(TArgument argument);
}

/// <summary>Selects a class by name and passes values from the argument to its constructor.</summary>
public abstract class RegisterFactory<TResult, TArgument> : FunctionRegisterFactory<TResult, TArgument>
{
    readonly Activator activator = new();

    public void Register<T>(string name)
        where T : TResult =>
        Register(name, argument => (T)activator.CreateInstance(typeof(T), GetConstructorArguments(argument)));

    protected abstract object?[] GetConstructorArguments(TArgument argument);
}

/// <summary>Selects a class by name and calls its parameterless constructor.</summary>
public abstract class ConstructorRegisterFactory<TResult, TArgument> : FunctionRegisterFactory<TResult, TArgument>
{
    public void Register<T>(string name)
        where T : TResult, new() => Register(name, _ => new T());
}

/// <summary>Creates an empty message for a type key.</summary>
public sealed class MessageFactory : ConstructorRegisterFactory<Message, string>
{
    protected override string GetName(string argument) => argument;
}

/// <summary>Creates the class registered for a description's type, passing it (id, description, context).</summary>
public sealed class DescribedFactory<TResult, TContext> : RegisterFactory<TResult, DescribedArgument<TContext>>
{
    protected override string GetName(DescribedArgument<TContext> argument) => argument.Description.Type;

    protected override object?[] GetConstructorArguments(DescribedArgument<TContext> argument) =>
        [argument.Id, argument.Description, argument.Context];
}

public sealed record DescribedArgument<TContext>(string Id, ITyped Description, TContext Context);
