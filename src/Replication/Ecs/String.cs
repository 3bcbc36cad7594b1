/*
 * Models a nullable text value on an entity: String wraps a StringProperty named by the id and
 * offers its description beside the value.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;

namespace Emberhold.Replication.Ecs;

public interface IStringDescription : IIdentified
{
    /// <summary>Informational; the model does not enforce it.</summary>
    int MaxLen { get; }
}

public sealed record StringDescription(string Id, int MaxLen) : IStringDescription;

public interface IString : ILeafModel<string?>, IDescribedModel<IStringDescription>;

public sealed class String(string id, IEntity entity, IStringDescription description)
    : LeafModel<string?>(entity, new StringProperty(id)),
        IString
{
    /// <summary>
    /// The base class receives only the entity and the property, so the description is held here.
    /// </summary>
    public IStringDescription Description => description;
}
