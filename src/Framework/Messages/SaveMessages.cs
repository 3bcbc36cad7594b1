/*
 * Requests a save or uploads one, for Google and Apple accounts alike. The base constructor
 * registers and fills the build's checksum first, then SetMessage adds the save's bytes and their
 * own checksum. The sealed classes only fix the type string and give every argument a default, so
 * each can also be created empty.
 */
using Emberhold.Framework.Properties;

namespace Emberhold.Framework.Messages;

/// <summary>
/// A client message that carries the build's checksum, so that the server can reject outdated builds.
/// </summary>
public abstract class AppChecksumMessage : Message
{
    readonly LongProperty appChecksum = new("app_checksum", 0);

    protected AppChecksumMessage(string type, long appChecksum)
        : base(type)
    {
        Data.AddProperty(this.appChecksum);
        // The parameter hides the field of the same name, so the property is reached through this.
        this.appChecksum.Value = appChecksum;
    }

    public long AppChecksum => appChecksum.Value;
}

/// <summary>Downloads the player's save.</summary>
public abstract class GetMessage(string type, long appChecksum) : AppChecksumMessage(type, appChecksum);

public sealed class GoogleGetMessage(long appChecksum = 0) : GetMessage("google_get", appChecksum);

public sealed class AppleGetMessage(long appChecksum = 0) : GetMessage("apple_get", appChecksum);

/// <summary>Uploads the player's save with its CRC-32.</summary>
public abstract class SetMessage : AppChecksumMessage
{
    readonly ByteArrayProperty setData = new("set_data");
    readonly LongProperty checksum = new("checksum", 0);

    protected SetMessage(string type, long appChecksum, byte[]? data, long checksum)
        : base(type, appChecksum)
    {
        Data.AddProperty(setData);
        Data.AddProperty(this.checksum);
        setData.Value = data;
        // Stored as passed in: it is neither computed from the data nor compared with it, so the
        // caller must supply a checksum that matches the bytes.
        this.checksum.Value = checksum;
    }

    public byte[]? SetData => setData.Value;

    /// <summary>
    /// Covers the save data, unlike AppChecksum, which identifies the build.
    /// </summary>
    public long Checksum => checksum.Value;
}

public sealed class GoogleSetMessage(long appChecksum = 0, byte[]? data = null, long checksum = 0)
    : SetMessage("google_set", appChecksum, data, checksum);

public sealed class AppleSetMessage(long appChecksum = 0, byte[]? data = null, long checksum = 0)
    : SetMessage("apple_set", appChecksum, data, checksum);
