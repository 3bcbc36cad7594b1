using Emberhold.Game.Core;

namespace Emberhold.Game.Persistence;

public static class FileUtilities
{
    /// <summary>Returns an empty text if the file is missing, and reports that.</summary>
    public static string ReadFileAsText(string filePath)
    {
        if (File.Exists(filePath))
            return File.ReadAllText(filePath);
        AnalyticsService.TrackClientError($"File '{filePath}' not found.");
        return "";
    }

    public static char[] ReadFileToCharArray(string fileName) => File.ReadAllText(fileName).ToCharArray();
}
