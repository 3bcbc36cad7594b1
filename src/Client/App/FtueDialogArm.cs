using Emberhold.Framework.Numbers;

namespace Emberhold.Client.App;

/// <summary>When a new player is asked for the looks and the name of his survivor.</summary>
public enum FtueDialogArm
{
    /// <summary>Somebody has played on this device before.</summary>
    NotApplicable = 0,

    /// <summary>While the game is still loading.</summary>
    Early = 1,

    /// <summary>Before the first scene.</summary>
    Late = 2,

    /// <summary>Never.</summary>
    None = 3,
}

/// <summary>
/// Finds out what the start configuration wants for this device. Some of its values are experiments: they draw by the id of
/// the device, which keeps what it drew for as long as the experiment lasts.
/// </summary>
public static class FtueDialogArmResolver
{
    /// <summary>Nobody is asked.</summary>
    public const int NobodyRaw = 2;

    public readonly record struct Resolution(FtueDialogArm Arm, bool ShouldPersist);

    /// <param name="raw">The value of the configuration.</param>
    /// <param name="locked">What this device drew before, and for which value.</param>
    public static Resolution Resolve(int raw, string deviceId, (int Raw, FtueDialogArm Arm)? locked)
    {
        if (raw is >= 0 and <= 2)
            return new Resolution((FtueDialogArm)(raw + 1), false);
        if (ArmSetFor(raw) is not { } arms)
            return new Resolution(FtueDialogArm.Late, false);
        if (locked is { } old && old.Raw == raw && arms.Contains(old.Arm))
            return new Resolution(old.Arm, false);
        return deviceId == ""
            ? new Resolution(FtueDialogArm.Late, false)
            : new Resolution(arms[(int)((uint)TextHash.Of(deviceId) % (uint)arms.Length)], true);
    }

    static FtueDialogArm[]? ArmSetFor(int raw) =>
        raw switch
        {
            10 => [FtueDialogArm.Early, FtueDialogArm.Late],
            11 => [FtueDialogArm.Early, FtueDialogArm.None],
            12 => [FtueDialogArm.Late, FtueDialogArm.None],
            13 => [FtueDialogArm.Early, FtueDialogArm.Late, FtueDialogArm.None],
            _ => null,
        };
}
