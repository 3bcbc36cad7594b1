using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;

namespace Emberhold.Replication.Properties;

/// <summary>
/// Refers to an item of a fixed collection: by id in a value tree, by position in a binary stream. An unknown id or
/// position reads as null.
/// </summary>
public sealed class ReferenceProperty<T>(string id, IReadOnlyCollection<T> references)
    : PrimitiveProperty<T?>(id, null, ReferenceItem.For(references))
    where T : class, IIdentified;

public sealed class ReferenceListProperty<T>(string id, IReadOnlyCollection<T> references)
    : ListProperty<T?>(id, ReferenceItem.For(references))
    where T : class, IIdentified;

public sealed class ReferenceSetProperty<T>(string id, IReadOnlyCollection<T> references)
    : SetProperty<T?>(id, ReferenceItem.For(references))
    where T : class, IIdentified;

static class ReferenceItem
{
    public static PropertyItem<T?> For<T>(IReadOnlyCollection<T> references)
        where T : class, IIdentified =>
        new(
            item => new StringValue(item?.Id),
            (value, _) => value.AsString(null) is { } id && references.TryGetValue(id, out var item) ? item : null,
            (stream, item) =>
            {
                // Resolved first, so that an unknown item leaves nothing in the stream.
                var index = item is null ? 0 : references.GetIndex(item.Id);
                stream.WriteBool(item is not null);
                if (item is not null)
                    stream.WriteInt(index);
            },
            (stream, out item, _) =>
            {
                item = null;
                return stream.TryReadBool(out var isPresent, false)
                    && (!isPresent || (stream.TryReadInt(out var index, 0) && references.TryGetValue(index, out item)));
            }
        );
}
