using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;

namespace Emberhold.Client.Common.Kit;

/// <summary>Formats a pet's remaining growth time.</summary>
public static class PetGrowthTimerText
{
    public const string UnknownTimeValue = "--:--";

    /// <summary>Text colour while growth is paused.</summary>
    public static readonly Color PausedColor = UiColors.Warning;

    public static string Format(double remainingGrowthPoints, double growthPointsPerSecond) =>
        growthPointsPerSecond <= 0
            ? UnknownTimeValue
            : TextHelper.ParsTimeDigitsDaysInHours(Math.Max(0, remainingGrowthPoints / growthPointsPerSecond));
}
