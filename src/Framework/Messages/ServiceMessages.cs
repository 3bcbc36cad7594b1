/*
 * Defines messages for data versions, for forwarding and for test commands. Each constructor
 * registers the properties in Data under their wire names, and the getters read the current values
 * back from those properties. VersionMessage is filled through Set after construction, while the
 * others that carry data take it as optional constructor arguments.
 */
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Messages;

/// <summary>Carries the version of a user's data.</summary>
public sealed class VersionMessage : Message
{
    readonly StringProperty uid = new("uid");
    readonly LongProperty version = new("version", 0);

    /// <summary>
    /// The caller chooses the type, so one class can serve several message types with the same
    /// content. The version stays 0 until Set is called.
    /// </summary>
    public VersionMessage(string type)
        : base(type)
    {
        Data.AddProperty(uid);
        Data.AddProperty(version);
    }

    public string? Uid => uid.Value;

    public long Version => version.Value;

    /// <summary>
    /// Assigns both values together, so that a version is not left beside another user's id.
    /// </summary>
    public void Set(string userId, long dataVersion) => (uid.Value, version.Value) = (userId, dataVersion);
}

/// <summary>Wraps a message that the server forwards to a destination.</summary>
public class TransitHandlerMessage : Message
{
    readonly StringProperty destination = new("destination");
    /// <summary>
    /// Holds the inner message as a plain value, not as a Message object, so nothing here depends
    /// on its type or checks its content.
    /// </summary>
    readonly ValueProperty message = new("message");

    public TransitHandlerMessage(string type, string? destination = null, IValue? message = null)
        : base(type)
    {
        Data.AddProperty(this.destination);
        Data.AddProperty(this.message);
        this.destination.Value = destination;
        this.message.Value = message;
    }

    public string? Destination => destination.Value;

    public IValue? Message => message.Value;
}

public sealed class TransitUserMessage(string? destination = null, IValue? message = null)
    : TransitHandlerMessage("transit_user", destination, message);

// Administrative messages for test servers. The local server does not accept them.

public sealed class GetAdminStatsCheatMessage : Message
{
    readonly BoolProperty activate = new("activate", false);
    readonly StringProperty stats = new("stats");

    public GetAdminStatsCheatMessage(bool activate = false, string? stats = null)
        : base("get_admin_stats")
    {
        // Without this, the name would mean the bool parameter instead of the property.
        Data.AddProperty(this.activate);
        Data.AddProperty(this.stats);
        this.activate.Value = activate;
        this.stats.Value = stats;
    }

    public bool Activate => activate.Value;

    public string? Stats => stats.Value;
}

public sealed class GetItemCheatMessage : Message
{
    readonly StringProperty item = new("item");
    readonly IntProperty number = new("number", 0);

    public GetItemCheatMessage(string? item = null, int number = 0)
        : base("get_item_cheat")
    {
        Data.AddProperty(this.item);
        Data.AddProperty(this.number);
        this.item.Value = item;
        // Stored as given; zero and negative numbers are not rejected here.
        this.number.Value = number;
    }

    public string? Item => item.Value;

    public int Number => number.Value;
}

/// <summary>
/// Has no properties of its own; the type string is the whole command.
/// </summary>
public sealed class ResetCooldownsCheatMessage() : Message("reset_cooldowns_cheat");
