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
    // What the configuration can want.
    public const int ConfigForceEarly = 0;
    public const int ConfigForceLate = 1;
    public const int ConfigForceNone = 2;
    public const int ConfigExpEarlyVsLate = 10;
    public const int ConfigExpEarlyVsNone = 11;
    public const int ConfigExpLateVsNone = 12;
    public const int ConfigExp3Arm = 13;

    public readonly record struct Resolution(FtueDialogArm Arm, bool ShouldPersist);

    /// <param name="raw">The value of the configuration.</param>
    /// <param name="locked">What this device drew before, and for which value.</param>
    public static Resolution Resolve(int raw, string deviceId, (int Raw, FtueDialogArm Arm)? locked)
    {
        if (raw is >= ConfigForceEarly and <= ConfigForceNone)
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
            ConfigExpEarlyVsLate => [FtueDialogArm.Early, FtueDialogArm.Late],
            ConfigExpEarlyVsNone => [FtueDialogArm.Early, FtueDialogArm.None],
            ConfigExpLateVsNone => [FtueDialogArm.Late, FtueDialogArm.None],
            ConfigExp3Arm => [FtueDialogArm.Early, FtueDialogArm.Late, FtueDialogArm.None],
            _ => null,
        };
}
