using Emberhold.Client.Ui.Controls;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>The one object that owns the game. Whatever is on the screen reaches everything else through it.</summary>
public sealed class GameManager : Component
{
    [ThreadStatic]
    static GameManager? instance;

    public GameManager() =>
        PauseService = new GameplayPauseService(Engine.SetPaused, InputController.InputContext.SetDisableBattleInput);

    /// <summary>None before the game has begun.</summary>
    public static GameManager? Instance => instance.Exists() ? instance : null;

    public GameManagerModelView ModelView { get; } = new();

    public InputController InputController { get; } = new();

    public Engine Engine { get; } = new();

    public IGameplayPauseService PauseService { get; }

    public ISoundManager? SoundManager { get; set; }

    /// <summary>Silent until the sounds are there.</summary>
    public void PlaySound(string name)
    {
        if (SoundManager is { IsInited: true })
            SoundManager.PlaySound(name);
    }

    protected override void OnWake()
    {
        instance = this;
        Object.AddComponent(InputController);
    }
}
