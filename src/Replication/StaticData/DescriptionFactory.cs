using Emberhold.Framework.Core;
using Emberhold.Replication.Registry;

namespace Emberhold.Replication.StaticData;

public sealed class DescriptionFactory<TResult>(Func<DescriptionReader, TResult> build)
    : FunctionFactory<TResult, DescriptionReader>(build);

/// <summary>Selects the builder by the record's "type". A record without one selects the empty name.</summary>
public sealed class TypedDescriptionFactory<TResult> : FunctionRegisterFactory<TResult, DescriptionReader>
{
    protected override string GetName(DescriptionReader argument) => argument.TryGetNode("type").AsString("");
}

public interface IDescribed<out T>
{
    T Description { get; }
}

public abstract class Typed(string id, string type) : Identified(id), ITyped
{
    public string Type => type;
}
