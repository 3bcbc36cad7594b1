using Emberhold.Framework.Numbers;

namespace Emberhold.Client.App;

/// <summary>Experiment arm: when a new player sees the character customization dialog.</summary>
public enum FtueDialogArm
{
    /// <summary>The device has been played on before.</summary>
    NotApplicable = 0,

    /// <summary>During loading.</summary>
    Early = 1,

    /// <summary>Before the first scene.</summary>
    Late = 2,

    /// <summary>Never.</summary>
    None = 3,
}

/// <summary>
/// Resolves the arm from the start configuration. Experiment values bucket by device id, and the assignment is kept for
/// the duration of the experiment.
/// </summary>
public static class FtueDialogArmResolver
{
    // Values of the configuration setting.
    public const int ConfigForceEarly = 0;
    public const int ConfigForceLate = 1;
    public const int ConfigForceNone = 2;
    public const int ConfigExpEarlyVsLate = 10;
    public const int ConfigExpEarlyVsNone = 11;
    public const int ConfigExpLateVsNone = 12;
    public const int ConfigExp3Arm = 13;

    public readonly record struct Resolution(FtueDialogArm Arm, bool ShouldPersist);

    /// <summary>Picks the arm.</summary>
    /// <param name="raw">The configured value.</param>
    /// <param name="locked">This device's earlier assignment and the configured value it was made for.</param>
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
