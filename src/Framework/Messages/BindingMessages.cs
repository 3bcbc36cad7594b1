using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Messages;

/// <summary>Ties the player's account to a sign-in service, or asks about that tie. It carries the sign-in's proof.</summary>
public abstract class BindingMessage(string type) : Message(type)
{
    /// <summary>The proof by name, when the message holds a whole one.</summary>
    public abstract bool TryGetArgs([NotNullWhen(true)] out IValue? value);
}

/// <summary>The proof is an identity token.</summary>
public abstract class GoogleBindingMessage : BindingMessage
{
    private readonly ByteArrayProperty _idToken = new("id_token");

    protected GoogleBindingMessage(string type, IValue? value)
        : base(type)
    {
        Data.AddProperty(_idToken);
        _idToken.Value = value?.AsByteArray();
    }

    public override bool TryGetArgs([NotNullWhen(true)] out IValue? value)
    {
        value = _idToken.Value is { } idToken
            ? new MapValue(new() { [new AtomValue("id_token")] = new ByteArrayValue(idToken) })
            : null;
        return value != null;
    }
}

public sealed class GoogleBindMessage(IValue? value = null) : GoogleBindingMessage("google_bind", value);

public sealed class GoogleGetBindingMessage(IValue? value = null) : GoogleBindingMessage("google_get_binding", value);

public sealed class GoogleUnbindMessage(IValue? value = null) : GoogleBindingMessage("google_unbind", value);

/// <summary>The proof is a signature over player, salt and time, given in this order: player, signature, salt, time.</summary>
public abstract class AppleBindingMessage : BindingMessage
{
    private readonly ByteArrayProperty _uid = new("uid");
    private readonly ByteArrayProperty _signature = new("signature");
    private readonly ByteArrayProperty _salt = new("salt");
    private readonly LongProperty _timestamp = new("timestamp", 0);

    protected AppleBindingMessage(string type, IValue? value)
        : base(type)
    {
        Data.AddProperty(_uid);
        Data.AddProperty(_signature);
        Data.AddProperty(_salt);
        Data.AddProperty(_timestamp);
        if (value == null)
            return;
        _uid.Value = value.TryGetNode(0).AsByteArray();
        _signature.Value = value.TryGetNode(1).AsByteArray();
        _salt.Value = value.TryGetNode(2).AsByteArray();
        _timestamp.Value = value.TryGetNode(3).AsLong();
    }

    public override bool TryGetArgs([NotNullWhen(true)] out IValue? value)
    {
        value =
            _uid.Value is { } uid
            && _signature.Value is { } signature
            && _salt.Value is { } salt
            && _timestamp.Value != 0
                ? new MapValue(
                    new()
                    {
                        [new AtomValue("uid")] = new ByteArrayValue(uid),
                        [new AtomValue("signature")] = new ByteArrayValue(signature),
                        [new AtomValue("salt")] = new ByteArrayValue(salt),
                        [new AtomValue("timestamp")] = new LongValue(_timestamp.Value),
                    }
                )
                : null;
        return value != null;
    }
}

public sealed class AppleBindMessage(IValue? value = null) : AppleBindingMessage("apple_bind", value);

public sealed class AppleGetBindingMessage(IValue? value = null) : AppleBindingMessage("apple_get_binding", value);

public sealed class AppleUnbindMessage(IValue? value = null) : AppleBindingMessage("apple_unbind", value);
