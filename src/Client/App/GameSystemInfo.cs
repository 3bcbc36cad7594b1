using Emberhold.Platform.Hosting;
using Emberhold.Platform.Languages;

namespace Emberhold.Client.App;

/// <summary>What this machine is, and who uses it. Memory is counted in MB.</summary>
/// <param name="GraphicsShaderLevel">30 to 50. Any card that shows the game at all has the usual one.</param>
/// <param name="Language">The first that its user reads and the game has texts in.</param>
public sealed record GameSystemInfo(
    int SystemMemorySize,
    int ProcessorCount,
    int GraphicsShaderLevel = 45,
    string Language = TextService.FirstLanguage
)
{
    public static GameSystemInfo Current { get; } =
        new(
            GameWindow.SystemMemory,
            Environment.ProcessorCount,
            Language: GameWindow.SystemLanguages.Select(NameOf).FirstOrDefault(static name => name is not null)
                ?? TextService.FirstLanguage
        );

    /// <summary>Enough to play at all.</summary>
    public bool MeetsRequirements => SystemMemorySize > 899;

    public bool HasLowMemory => SystemMemorySize < 1500;

    /// <summary>From 1 to 25, for reports: five classes of processors, and in each five of graphics.</summary>
    public int DevicePerfCode
    {
        get
        {
            var processors = ProcessorCount switch
            {
                < 2 => 0,
                2 => 1,
                <= 4 => 2,
                <= 8 => 3,
                _ => 4,
            };
            return processors * 5 + (Math.Clamp(GraphicsShaderLevel, 30, 50) - 30) / 5 + 1;
        }
    }

    /// <summary>Enough for 60 pictures a second.</summary>
    public bool ShouldUse60Fps => SystemMemorySize >= 3000 && ProcessorCount >= 6;

    /// <summary>As its folder of texts is called.</summary>
    static string? NameOf(string languageCode) =>
        languageCode switch
        {
            "de" => "German",
            "en" => "English",
            _ => null,
        };
}
