/*
 * Packs the credentials of a Google or Apple account into messages that bind, query or unbind it.
 * A constructor registers its properties in Data and, if given a value, fills them from it.
 * TryGetArgs later reads the same properties and builds a map with atom keys, or reports that
 * something is missing. The sealed classes differ only in the type string they pass down, so a
 * change to one of the two service classes reaches its three messages.
 */
using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Messages;

/// <summary>Links, unlinks or queries the account of a sign-in service. Carries that service's credentials.</summary>
public abstract class BindingMessage(string type) : Message(type)
{
    /// <summary>Returns the credentials as named arguments, or false if they are incomplete.</summary>
    public abstract bool TryGetArgs([NotNullWhen(true)] out IValue? value);
}

/// <summary>Authenticates with an ID token.</summary>
public abstract class GoogleBindingMessage : BindingMessage
{
    readonly ByteArrayProperty idToken = new("id_token");

    protected GoogleBindingMessage(string type, IValue? value)
        : base(type)
    {
        Data.AddProperty(idToken);
        // The whole value is the token here, not a list as for Apple. Without a value the property
        // is set to null, which makes TryGetArgs return false.
        idToken.Value = value?.AsByteArray();
    }

    public override bool TryGetArgs([NotNullWhen(true)] out IValue? value)
    {
        // Only null counts as missing; the token's length and content are not checked.
        value = idToken.Value is { } token
            ? new MapValue(new() { [new AtomValue("id_token")] = new ByteArrayValue(token) })
            : null;
        return value != null;
    }
}

public sealed class GoogleBindMessage(IValue? value = null) : GoogleBindingMessage("google_bind", value);

public sealed class GoogleGetBindingMessage(IValue? value = null) : GoogleBindingMessage("google_get_binding", value);

public sealed class GoogleUnbindMessage(IValue? value = null) : GoogleBindingMessage("google_unbind", value);

/// <summary>Authenticates with a signature. The value is the list: player id, signature, salt, timestamp.</summary>
public abstract class AppleBindingMessage : BindingMessage
{
    readonly ByteArrayProperty uid = new("uid");
    readonly ByteArrayProperty signature = new("signature");
    readonly ByteArrayProperty salt = new("salt");
    readonly LongProperty timestamp = new("timestamp", 0);

    protected AppleBindingMessage(string type, IValue? value)
        : base(type)
    {
        Data.AddProperty(uid);
        Data.AddProperty(signature);
        Data.AddProperty(salt);
        Data.AddProperty(timestamp);
        // The properties are registered before this return, so a message created without a value
        // still has all four in Data.
        if (value == null)
            return;
        // Parts are taken by position. Swapping two of the byte arrays would cause no type error,
        // but TryGetArgs would then put them under each other's keys.
        uid.Value = value.TryGetNode(0).AsByteArray();
        signature.Value = value.TryGetNode(1).AsByteArray();
        salt.Value = value.TryGetNode(2).AsByteArray();
        timestamp.Value = value.TryGetNode(3).AsLong();
    }

    public override bool TryGetArgs([NotNullWhen(true)] out IValue? value)
    {
        // One missing part makes the whole result null, so a partial map is never returned. A long
        // cannot be null, so a timestamp of 0, the property's default, stands for a missing one:
        // player, signature and salt with timestamp 0 give false.
        value =
            uid.Value is { } player
            && signature.Value is { } signatureBytes
            && salt.Value is { } saltBytes
            && timestamp.Value != 0
                ? new MapValue(
                    new()
                    {
                        [new AtomValue("uid")] = new ByteArrayValue(player),
                        [new AtomValue("signature")] = new ByteArrayValue(signatureBytes),
                        [new AtomValue("salt")] = new ByteArrayValue(saltBytes),
                        [new AtomValue("timestamp")] = new LongValue(timestamp.Value),
                    }
                )
                : null;
        return value != null;
    }
}

public sealed class AppleBindMessage(IValue? value = null) : AppleBindingMessage("apple_bind", value);

public sealed class AppleGetBindingMessage(IValue? value = null) : AppleBindingMessage("apple_get_binding", value);

public sealed class AppleUnbindMessage(IValue? value = null) : AppleBindingMessage("apple_unbind", value);
