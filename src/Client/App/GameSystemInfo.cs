using Emberhold.Platform.Languages;
using Emberhold.Platform.Window;

namespace Emberhold.Client.App;

/// <summary>Hardware and locale of this machine. Memory is in MB.</summary>
/// <param name="GraphicsShaderLevel">30 to 50. Any GPU that runs the game has the default.</param>
/// <param name="Language">The user's first preferred language that the game supports.</param>
public sealed record GameSystemInfo(
    int SystemMemorySize,
    int ProcessorCount,
    int GraphicsShaderLevel = 45,
    string Language = TextService.DefaultLanguage
)
{
    public static GameSystemInfo Current { get; } =
        new(
            GameWindow.SystemMemory,
            Environment.ProcessorCount,
            Language: GameWindow.SystemLanguages.Select(LanguageName).FirstOrDefault(static name => name is not null)
                ?? TextService.DefaultLanguage
        );

    public bool MeetsRequirements => SystemMemorySize > 899;

    public bool HasLowMemory => SystemMemorySize < 1500;

    /// <summary>Hardware class for reports, 1 to 25: five CPU classes times five GPU classes.</summary>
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

    public bool ShouldUse60Fps => SystemMemorySize >= 3000 && ProcessorCount >= 6;

    /// <summary>Maps a language code to the name of its text folder; null if unsupported.</summary>
    static string? LanguageName(string languageCode) =>
        languageCode switch
        {
            "de" => "German",
            "en" => "English",
            _ => null,
        };
}
