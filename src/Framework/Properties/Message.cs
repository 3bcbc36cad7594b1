using Emberhold.Framework.Core;

namespace Emberhold.Framework.Properties;

/// <summary>
/// A client-server message, always serialized in full as a list: the type, then the fields in the order they were
/// added. It has no id and cannot be a child property.
/// </summary>
public class Message : Replicated<ArrayProperty>, ITyped
{
    readonly StringProperty type = new("type");

    public Message()
        : base(new ArrayProperty(null!)) => Data.AddProperty(type);

    public Message(string type)
        : this() => this.type.Value = type;

    public string Type => type.Value ?? "";
}

public sealed class TimeMessage : Message
{
    readonly LongProperty time = new("time", 0);

    public TimeMessage() => Data.AddProperty(time);

    public TimeMessage(string type, long time)
        : base(type)
    {
        Data.AddProperty(this.time);
        this.time.Value = time;
    }

    public long Time => time.Value;
}
