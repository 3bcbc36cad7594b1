using System.Collections.Concurrent;
using System.Reflection;
using Xunit;
using Xunit.v3;

namespace Emberhold.Tests;

/// <summary>
/// Ends the test program if a test runs for 15 minutes, and names the test. On a busy machine, one that needs seconds can take
/// minutes.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
sealed class HangDetectionAttribute : BeforeAfterTestAttribute
{
    static readonly TimeSpan Limit = TimeSpan.FromMinutes(15);
    static readonly ConcurrentDictionary<string, Timer> Timers = new();

    public override void Before(MethodInfo methodUnderTest, IXunitTest test) =>
        Timers[test.UniqueID] = new Timer(
            static name => Environment.FailFast($"{name} hangs"),
            test.TestDisplayName,
            Limit,
            Timeout.InfiniteTimeSpan
        );

    public override void After(MethodInfo methodUnderTest, IXunitTest test)
    {
        if (Timers.TryRemove(test.UniqueID, out var timer))
            timer.Dispose();
    }

    /// <summary>Allows the current test another 15 minutes. Call it between its long steps.</summary>
    internal static void Restart() =>
        Timers[TestContext.Current.Test!.UniqueID].Change(Limit, Timeout.InfiniteTimeSpan);
}
