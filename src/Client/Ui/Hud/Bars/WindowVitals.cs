using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Bars;

/// <summary>The player's health and needs in one line above the open window, since the game goes on behind it.</summary>
public sealed class WindowVitals : ControllerBase
{
    public required SceneObject Root { get; init; }

    public required HealthController Health { get; init; }

    public required List<NeedMeter> Needs { get; init; }

    public void Init(GameManager manager, CharacterModel character)
    {
        UntilDisposed.Add(Health).Init(manager);
        Health.Attach(character);
        foreach (var need in Needs)
            UntilDisposed.Add(need).Init(character);
        CallInited();
    }
}
