using Emberhold.Framework.Core;

namespace Emberhold.Framework.Properties;

/// <summary>
/// What client and server send each other: the list of a type and its fields, in the order in which the message's
/// class adds them. It travels whole. It has no id, so it is no child of other properties.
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
