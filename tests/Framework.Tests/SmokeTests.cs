/*
 * Passes whenever the test runner can load and run this assembly.
 */
using Xunit;

namespace Emberhold.Framework.Tests;

public class SmokeTests
{
    [Fact]
    public void Runs() => Assert.True(true);
}
