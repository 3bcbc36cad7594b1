using Emberhold.Client.Common.Kit;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud;

/// <summary>The player's score against an opponent's. Hidden until its user fills and activates it.</summary>
public sealed class QuestScoreController : Component
{
    public required SceneObject Root { get; init; }

    public required CustomText YourName { get; init; }

    public required CustomText YourScore { get; init; }

    public required CustomText OpponentName { get; init; }

    public required CustomText OpponentScore { get; init; }

    public void SetActive(bool state) => Root.Active = state;
}
