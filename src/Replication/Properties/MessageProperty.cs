using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Replication.Registry;

namespace Emberhold.Replication.Properties;

/// <summary>Holds a whole message and recreates its class from the type key on arrival.</summary>
public sealed class MessageProperty(string id, IFactories factories, ReplicationSettings settings)
    : PrimitiveProperty<Message?>(id, null, Codec(factories, settings))
{
    static PropertyItem<Message?> Codec(IFactories factories, ReplicationSettings settings) =>
        PropertyItem.Optional<Message>(
            message => message?.To(settings) ?? new NullValue(),
            (value, _) =>
            {
                if (
                    value.TryGetNode(0).AsString(null) is not { } type
                    || !factories.TryBuild<Message, string>(type, out var message)
                )
                    return null;
                message.From(value);
                return message;
            },
            (stream, message) =>
            {
                stream.WriteString(message.Type);
                message.ToBinary(settings, stream);
            },
            (stream, out message, _) =>
            {
                message = null;
                if (!stream.TryReadString(out var type, null))
                    return false;
                // An unknown type throws: its fields cannot be skipped, so everything after them would be misread.
                message = factories.Build<Message, string>(type!);
                message.FromBinary(settings, stream);
                return true;
            }
        );
}
