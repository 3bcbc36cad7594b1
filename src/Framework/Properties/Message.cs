using Emberhold.Framework.Core;

namespace Emberhold.Framework.Properties;

/// <summary>
/// What client and server send each other: the list of a type and its fields, in the order in which the message's
/// class adds them. It travels whole. It has no id, so it is no child of other properties.
/// </summary>
public class Message : Replicated<ArrayProperty>, ITyped
{
    private readonly StringProperty _type = new("type");

    public Message()
        : base(new ArrayProperty(null!)) => Data.AddProperty(_type);

    public Message(string type)
        : this() => _type.Value = type;

    public string Type => _type.Value ?? "";
}

public sealed class TimeMessage : Message
{
    private readonly LongProperty _time = new("time", 0);

    public TimeMessage() => Data.AddProperty(_time);

    public TimeMessage(string type, long time)
        : base(type)
    {
        Data.AddProperty(_time);
        _time.Value = time;
    }

    public long Time => _time.Value;
}
