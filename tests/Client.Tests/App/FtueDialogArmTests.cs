/*
 * Checks which dialog arm a device gets from the configured value, its id and an earlier
 * assignment, and whether the result has to be stored. Values 0, 1 and 2 fix the arm, whatever was
 * locked, while 10, 11 and 13 draw it from a non-empty device id.
 */
using Emberhold.Client.App;
using Xunit;
using static Emberhold.Client.App.FtueDialogArm;

namespace Emberhold.Client.Tests.App;

public class FtueDialogArmTests
{
    /// <param name="locked">The device's earlier assignment, made for the configured value
    /// <paramref name="lockedRaw"/>.</param>
    [Theory]
    [InlineData(0, "device", 0, null, Early, false)]
    [InlineData(1, "device", 0, null, Late, false)]
    [InlineData(2, "device", 11, Early, None, false)]
    [InlineData(5, "device", 0, null, Late, false)]
    [InlineData(-1, "device", 0, null, Late, false)]
    [InlineData(13, "", 0, null, Late, false)]
    [InlineData(13, "g", 0, null, Early, true)]
    [InlineData(13, "b", 0, null, Late, true)]
    [InlineData(13, "c", 0, null, None, true)]
    [InlineData(11, "b", 11, None, None, false)]
    [InlineData(10, "b", 10, None, Late, true)]
    [InlineData(10, "a", 11, Late, Early, true)]
    public void DeviceKeepsItsExperimentArm(
        int raw,
        string deviceId,
        int lockedRaw,
        FtueDialogArm? locked,
        FtueDialogArm expected,
        bool shouldPersist
    )
    {
        var result = FtueDialogArmResolver.Resolve(raw, deviceId, locked is { } arm ? (lockedRaw, arm) : null);
        // A lock survives for the value it was made for, as with 11 and None. It is drawn again
        // when that value differs (11 against 10) or, under 10, when it holds None.
        Assert.Equal(new FtueDialogArmResolver.Resolution(expected, shouldPersist), result);
    }
}
