/*
 * Pins the wire form of the messages: a list that starts with the message's name, followed by its
 * fields in a fixed order. Messages are turned into values with To, which the Text helper renders
 * as JSON-like text for comparison. Other tests cover fields that are set later and the
 * credentials that the bind messages hand out through TryGetArgs.
 */
using Emberhold.Framework.Messages;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Xunit;

namespace Emberhold.Framework.Tests.Messages;

public class MessagesTests
{
    static readonly ByteArrayValue Bytes = new([1, 2]);
    /// <summary>
    /// Has a fifth element on purpose: the Apple messages send the first four and leave out the
    /// rest.
    /// </summary>
    static readonly ListValue Signature = new([Bytes, Bytes, Bytes, new LongValue(9), Bytes]);

    /// <summary>
    /// Zero and false go out as null, as in AppleSetMessage(0, [1, 2], 3), while an empty array
    /// stays []. Changing the order or number of fields breaks whoever reads them by position.
    /// </summary>
    public static TheoryData<Message, string> WireForms =>
        new()
        {
            { new GoogleGetMessage(), """["google_get",null]""" },
            { new AppleGetMessage(-5), """["apple_get",-5]""" },
            { new GoogleSetMessage(7, [], 0), """["google_set",7,[],null]""" },
            { new AppleSetMessage(0, [1, 2], 3), """["apple_set",null,[1,2],3]""" },
            { new GoogleBindMessage(Bytes), """["google_bind",[1,2]]""" },
            { new GoogleGetBindingMessage(Bytes), """["google_get_binding",[1,2]]""" },
            { new GoogleUnbindMessage(Bytes), """["google_unbind",[1,2]]""" },
            { new AppleBindMessage(Signature), """["apple_bind",[1,2],[1,2],[1,2],9]""" },
            { new AppleGetBindingMessage(Signature), """["apple_get_binding",[1,2],[1,2],[1,2],9]""" },
            { new AppleUnbindMessage(Signature), """["apple_unbind",[1,2],[1,2],[1,2],9]""" },
            { new UseTransactionMessage("pack", "order"), """["use_transaction","pack","order"]""" },
            { new TransitUserMessage("ane", Bytes), """["transit_user","ane",[1,2]]""" },
            { new GetAdminStatsCheatMessage(false, "all"), """["get_admin_stats",null,"all"]""" },
            { new GetItemCheatMessage("wood", 3), """["get_item_cheat","wood",3]""" },
            { new ResetCooldownsCheatMessage(), """["reset_cooldowns_cheat"]""" },
        };

    [Theory]
    [MemberData(nameof(WireForms))]
    public void FieldsSerializeInOrder(Message message, string expected) =>
        Assert.Equal(expected, Text(message.To(new ReplicationSettings())));

    [Fact]
    public void VersionFieldsAreEmptyUntilSet()
    {
        var message = new VersionMessage("version");
        Assert.Equal("""["version",null,null]""", Text(message.To(new ReplicationSettings())));
        message.Set("me", 4);
        Assert.Equal("""["version","me",4]""", Text(message.To(new ReplicationSettings())));
    }

    [Fact]
    public void TryGetArgsRequiresCompleteCredentials()
    {
        // Without a token the message can still be built, but it yields no arguments.
        Assert.False(new GoogleBindMessage().TryGetArgs(out _));
        Assert.True(new GoogleBindMessage(Bytes).TryGetArgs(out var token));
        Assert.Equal([1, 2], token[new AtomValue("id_token")].AsByteArray());

        // A timestamp of 0 counts as missing, so the proof is incomplete although all four
        // elements are there.
        var untimed = new ListValue([Bytes, Bytes, Bytes, new LongValue(0)]);
        Assert.False(new AppleBindMessage(untimed).TryGetArgs(out _));
        Assert.True(new AppleBindMessage(Signature).TryGetArgs(out var proof));
        // The comparison includes the order of the keys.
        Assert.Equal(["uid", "signature", "salt", "timestamp"], proof.AsDictionary().Select(entry => entry.Key));
        // Too few elements already fail in the constructor, unlike the zero timestamp, which is
        // only noticed by TryGetArgs.
        Assert.Throws<InvalidCastException>(() => new AppleBindMessage(new ListValue([Bytes, Bytes, Bytes])));
    }

    /// <summary>
    /// Null is tested first, so that an empty value prints as null whatever its class. Lists
    /// recurse, byte arrays print as numbers, and other values use their own ToString, which puts
    /// the quotes around text.
    /// </summary>
    static string Text(IValue value) =>
        value.IsNull ? "null"
        : value is ListValue list ? $"[{string.Join(',', list.Select(Text))}]"
        : value is ByteArrayValue bytes ? $"[{string.Join(',', bytes.AsByteArray())}]"
        : value.ToString()!;
}
