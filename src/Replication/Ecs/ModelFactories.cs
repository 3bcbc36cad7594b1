/*
 * Builds models of type TResult from an argument record that bundles an id, an entity and, for
 * described models, a description. The two Inject factories fix the created class at compile time
 * through TInjection, while TypedModelFactory chooses it at run time from the description. Values
 * are passed to the constructor by position, so a model's constructor must take id, entity and
 * description in that order.
 */
using Emberhold.Framework.Core;
using Emberhold.Replication.Registry;

namespace Emberhold.Replication.Ecs;

public sealed record ModelArgument(string Id, IEntity Entity);

public sealed record DescribedModelArgument(string Id, IEntity Entity, IIdentified Description);

/// <summary>Creates <typeparamref name="TInjection"/> from (id, entity).</summary>
public class InjectModelFactory<TResult, TInjection> : Factory<TResult, ModelArgument>
    where TInjection : TResult
{
    readonly Activator activator = new();

    public override TResult Build(ModelArgument argument) =>
        (TResult)activator.CreateInstance(typeof(TInjection), argument.Id, argument.Entity);
}

/// <summary>Creates <typeparamref name="TInjection"/> from (id, entity, description).</summary>
public class InjectDescribedModelFactory<TResult, TInjection> : Factory<TResult, DescribedModelArgument>
    where TInjection : TResult
{
    readonly Activator activator = new();

    public override TResult Build(DescribedModelArgument argument) =>
        (TResult)activator.CreateInstance(typeof(TInjection), argument.Id, argument.Entity, argument.Description);
}

/// <summary>
/// Asks for and creates the same type, so TResult has to be a class that can be constructed, not an
/// interface.
/// </summary>
public sealed class ModelFactory<TResult> : InjectModelFactory<TResult, TResult>;

public sealed class DescribedModelFactory<TResult> : InjectDescribedModelFactory<TResult, TResult>;

/// <summary>Creates the class registered for the description's type.</summary>
public sealed class TypedModelFactory<TResult> : RegisterFactory<TResult, DescribedModelArgument>
{
    /// <summary>
    /// The record promises only IIdentified, so a description that does not also implement ITyped
    /// fails here with an InvalidCastException.
    /// </summary>
    protected override string GetName(DescribedModelArgument argument) => ((ITyped)argument.Description).Type;

    protected override object?[] GetConstructorArguments(DescribedModelArgument argument) =>
        [argument.Id, argument.Entity, argument.Description];
}
