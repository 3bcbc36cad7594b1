using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

/// <summary>A level caption with a bar for the experience within that level.</summary>
public sealed class LevelProgressView : Component
{
    public required CustomText LevelLabel { get; init; }

    public required CustomText ProgressLabel { get; init; }

    public required Image Fill { get; init; }

    public void ShowProgress(ExperienceResource experience, int levelIndex, bool isFull)
    {
        var lower = levelIndex < 1 ? 0 : experience.Levels[levelIndex - 1].ExperienceAmount;
        var span = experience.Levels[levelIndex].ExperienceAmount - lower;
        var earned = isFull ? span : experience.GetAmount().ToInt() - lower;
        ProgressLabel.Text = $"{earned}/{span}";
        Fill.FillAmount = span > 0 ? (float)earned / span : 1;
    }
}
