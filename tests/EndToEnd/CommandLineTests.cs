/*
 * Tests the command line, partly by running the built game and partly by parsing options directly.
 * The process tests check the exit code, which stream carries the text, and the size of a written
 * picture. The parsing test needs no process.
 */
using System.Diagnostics;
using Emberhold.Desktop;
using SkiaSharp;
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
        // Both streams are read at once: reading one to its end first could block the game on the
        // other's full pipe.
        var output = await Task.WhenAll(game.StandardOutput.ReadToEndAsync(), game.StandardError.ReadToEndAsync());
        await game.WaitForExitAsync();
        // The other stream must be empty: exit code 0 selects stderr here and stdout below, and
        // exit code 2 the reverse.
        Assert.Equal((exitCode, ""), (game.ExitCode, output[exitCode == 0 ? 1 : 0]));
        Assert.Contains(expected, output[exitCode == 0 ? 0 : 1]);
    }

    [Fact]
    public void EveryOptionReachesItsSetting()
    {
        // The last argument has no option name before it and must become the link.
        var options = Options.Parse(
            "--language German --after 2.5 --join http://127.0.0.1:1/config --server 127.0.0.1:2 --server-url https://a.example emberhold://shop".Split(
                ' '
            )
        );
        Assert.Equal(
            (null, "German", 2.5, "emberhold://shop"),
            (options.Error, options.Language, options.After, options.Link)
        );
        // Interpolation turns the parsed URL and address back into text for the comparison.
        Assert.Equal(
            ("http://127.0.0.1:1/config", true, "127.0.0.1:2", "https://a.example"),
            ($"{options.StartUrl}", options.RunServer, $"{options.ServerAddress}", options.ServerUrl)
        );
    }

    [Fact]
    public async Task PictureHasTheGivenSize()
    {
        // Declared first and so disposed last, after the picture and the process are released.
        using var folder = new DataFolder();
        var file = Path.Combine(folder.Path, "picture.png");
        var options = $"--stage ranks --after 0 --size 640x360 --picture {file}";
        using var game = Process.Start(BuiltGame.StartInfo(folder.Home, options.Split(' ')))!;
        await game.WaitForExitAsync();
        using var picture = SKBitmap.Decode(file);
        Assert.Equal((640, 360), (picture.Width, picture.Height));
    }
}
