using Emberhold.Client.Ui.Controls;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.ModelViews;
using Emberhold.Game.Net;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>The one object that owns the game. Whatever is on the screen reaches everything else through it.</summary>
public sealed class GameManager : Component, IUpdate
{
    [ThreadStatic]
    static GameManager? instance;

    readonly InputKeyListener keyListener;

    public GameManager()
    {
        keyListener = new InputKeyListener(this);
        PauseService = new GameplayPauseService(Engine.SetPaused, InputController.InputContext.SetDisableBattleInput);
    }

    /// <summary>None before the game has begun.</summary>
    public static GameManager? Instance => instance.Exists() ? instance : null;

    public GameManagerModelView ModelView { get; } = new();

    public InputController InputController { get; } = new();

    public Engine Engine { get; } = new();

    public IGameplayPauseService PauseService { get; }

    public ISoundManager? SoundManager { get; set; }

    public AuthenticationManager? AuthenticationManager { get; set; }

    /// <summary>What the game brings along for the time before it has any other data.</summary>
    public DataNode BaseRawData => field ??= JsonReader.ReadNode(Content.ReadText("base", ".json") ?? "{}");

    /// <summary>As players read it.</summary>
    public static string ApplicationVersion { get; } =
        typeof(GameManager).Assembly.GetName().Version?.ToString(2) ?? "";

    /// <summary>Given by the program, which knows where the servers are.</summary>
    public GameBuild Build { get; init; } = new([]);

    public ModalDialogsManager? ModalDialogsManager { get; set; }

    /// <summary>Silent until the sounds are there.</summary>
    public void PlaySound(string name)
    {
        if (SoundManager is { IsInited: true })
            SoundManager.PlaySound(name);
    }

    /// <summary>Before everybody else.</summary>
    public int UpdateOrder => -1000;

    public void Update() => keyListener.Update();

    protected override void OnWake()
    {
        instance = this;
        Object.AddComponent(InputController);
    }
}
