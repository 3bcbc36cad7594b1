/*
 * Checks that a message becomes a list of its type followed by its fields, and survives
 * MessagePack.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Properties;
using Xunit;

namespace Emberhold.Framework.Tests.Properties;

public class MessageTests
{
    static readonly ReplicationSettings Settings = new();

    [Fact]
    public void SerializesAsListOfTypeAndFields()
    {
        Assert.Equal("[\"t\"]", new Message("t").To(Settings).ToString());
        // Time 0 equals the default and is therefore sent as null.
        Assert.Equal("[\"t\",null]", new TimeMessage("t", 0).To(Settings).ToString());

        var sent = new TimeMessage("t", 1234);
        // 92 opens a two-item array, A174 is "t", and CD04D2 is 1234.
        Assert.Equal("92A174CD04D2", Convert.ToHexString(new MessagePackEncoder().Encode(sent.To(Settings))));
        var received = new TimeMessage();
        received.From(new MessagePackDecoder().Decode(Convert.FromHexString("92A174CD04D2")));
        Assert.Equal(("t", 1234), (received.Type, received.Time));
    }
}
