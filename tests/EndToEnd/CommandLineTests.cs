using System.Diagnostics;
using Xunit;

namespace Emberhold.EndToEnd;

public sealed class CommandLineTests
{
    /// <param name="expected">Expected on stdout for success, on stderr for a usage error.</param>
    [Theory]
    [InlineData("--help", 0, "--stage NAME")]
    [InlineData("--help", 0, "/Emberhold/emberhold.log")]
    [InlineData("--check-content", 0, ", 0 faults, 0 assets missing")]
    [InlineData("--stage", 0, "play")]
    [InlineData("--stage nowhere", 2, "play")]
    [InlineData("--size 0x0", 2, "--size 0x0")]
    [InlineData("--picture out.png", 2, "--stage")]
    public async Task PrintsHelpAndUsageErrors(string args, int exitCode, string expected)
    {
        var start = BuiltGame.StartInfo(Path.GetTempPath(), args.Split(' '));
        (start.RedirectStandardOutput, start.RedirectStandardError) = (true, true);
        using var game = Process.Start(start)!;
        var output = await Task.WhenAll(game.StandardOutput.ReadToEndAsync(), game.StandardError.ReadToEndAsync());
        await game.WaitForExitAsync();
        Assert.Equal((exitCode, ""), (game.ExitCode, output[exitCode == 0 ? 1 : 0]));
        Assert.Contains(expected, output[exitCode == 0 ? 0 : 1]);
    }
}
