using Emberhold.Game.Core;
using Xunit;

namespace Emberhold.Game.Tests.Core;

public class ArgumentsTests
{
    [Fact]
    public void MissingScalarsDefaultAndMissingObjectsThrow()
    {
        var arguments = new Arguments();
        Assert.False(arguments.GetBool("x"));
        Assert.Equal(0, arguments.GetLong("x"));
        Assert.Equal(0, arguments.GetDouble("x"));
        Assert.Equal("", arguments.GetString("x"));
        Assert.Throws<KeyNotFoundException>(() => arguments.GetEntity("x"));
        Assert.Throws<KeyNotFoundException>(() => arguments.GetObject("x"));
    }

    [Fact]
    public void DuplicateAddThrowsAndIndexerOverwrites()
    {
        var arguments = new Arguments
        {
            ["half"] = 2.5,
            ["none"] = null,
            ["seven"] = 7L,
        };
        Assert.Throws<ArgumentException>(() => arguments.Add("half", 1));
        Assert.Equal(2, arguments.GetLong("half"));
        Assert.Equal("7", arguments.GetString("seven"));
        Assert.Null(arguments.GetEntity("none"));
        Assert.Throws<InvalidCastException>(() => arguments.GetEntity("half"));
        arguments["half"] = 3.5;
        Assert.Equal(4, arguments.GetLong("half"));
    }
}
