using Emberhold.Client.App.Boot;
using Emberhold.Client.App.Loading;
using Emberhold.Client.App.Pools;
using Emberhold.Client.App.Sounds;
using Emberhold.Client.Ui.Controls;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Kit;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Players;
using Emberhold.Game.ModelViews;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Social;
using Emberhold.Game.Persistence;
using Emberhold.Game.Shop;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>The one object that owns the game. Whatever is on the screen reaches everything else through it.</summary>
public sealed partial class GameManager : Component, IUpdate, IGameRoot, IGameFlow
{
    [ThreadStatic]
    static GameManager? instance;

    GameLoop? gameLoop;

    public GameManager() =>
        PauseService = new GameplayPauseService(Engine.SetPaused, InputController.InputContext.SetDisableBattleInput);

    /// <summary>None before the game has begun.</summary>
    public static GameManager? Instance => instance.Exists() ? instance : null;

    /// <summary>As players read it.</summary>
    public static string ApplicationVersion { get; } =
        typeof(GameManager).Assembly.GetName().Version?.ToString(2) ?? "";

    /// <summary>Which game this is, down to its data: for the support.</summary>
    public string GameVersionText =>
        $"v.{ApplicationVersion}.{Build.Version}" + (Context.References is { } data ? $":{data.Version}" : "");

    /// <summary>Given by the program, which knows where the servers are.</summary>
    public GameBuild Build { get; init; } = new([]);

    public GameSystemInfo SystemInfo { get; init; } = GameSystemInfo.Current;

    public GameManagerContext Context { get; } = new();

    public GameLoader GameLoader { get; } = new();

    public GameManagerModelView ModelView { get; } = new();

    public InputController InputController { get; } = new();

    public Engine Engine { get; } = new();

    public IGameplayPauseService PauseService { get; }

    public AnalyticsManager AnalyticsManager { get; } = new();

    // Beside it on its object, or below.

    public ISoundManager? SoundManager { get; set; }

    public DayNightTimeManager DayNightTimeManager { get; private set; } = null!;

    public GameSceneManager GameSceneManager { get; private set; } = null!;

    public ObjectsCacheManager ObjectsCacheManager { get; private set; } = null!;

    public LoadManager LoadManager { get; set; } = null!;

    public DialogsManager DialogsManager { get; private set; } = null!;

    public ModalDialogsManager? ModalDialogsManager { get; set; }

    // There from the start of the game on.

    public RequestManager RequestManager { get; private set; } = null!;

    public AuthenticationManager AuthenticationManager { get; private set; } = null!;

    /// <summary>Keeps the saves.</summary>
    public CryptoManager CryptoManager { get; private set; } = null!;

    public PlayersManager PlayersManager { get; } = new();

    public AdsManager AdsManager { get; private set; } = null!;

    public FirstLooks FirstLooks => field ??= new FirstLooks(this);

    /// <summary>Of the present player.</summary>
    public SocialServices? SocialServices { get; internal set; }

    public GcStrategy GcStrategy => field ??= new GcStrategy(Context.ConnectionInfo);

    /// <summary>What the game brings along for the time before it has any other data.</summary>
    public DataNode BaseRawData { get; set; } = [];

    /// <summary>The game can be played; not so while it begins anew.</summary>
    public bool LoadCompleted { get; private set; }

    public Player? Player => PlayersManager.Self;

    public References References => Context.References ?? throw new InvalidOperationException("There is no data yet.");

    public ITsNow TsNow => Context.TsNow ?? throw new InvalidOperationException("The game clock has not begun.");

    /// <summary>Rules ask for him while he is still being built.</summary>
    IEntity? IGameRoot.Player => Context.EntityContext is { HasPlayer: true } context ? context.Player : null;

    bool IGameRoot.CanShowAds => AdsManager.CanShow;

    IEntity? IGameRoot.Location => null;

    DayNightState IGameRoot.DayState => DayNightTimeManager.CurrentState;

    string IGameRoot.Platform => Build.Platform;

    /// <summary>Before everybody else.</summary>
    public int UpdateOrder => -1000;

    /// <summary>Puts the game together. Those beside the manager wake and are updated after it, in this order.</summary>
    /// <param name="system">Another machine than this one.</param>
    public static GameManager Create(World world, GameBuild build, GameSystemInfo? system = null)
    {
        var game = new SceneObject("game");
        var manager = game.AddComponent(
            new GameManager { Build = build, SystemInfo = system ?? GameSystemInfo.Current }
        );
        manager.SoundManager = game.AddComponent<SoundManager>();
        // Players come in the evening; an hour takes a minute.
        manager.DayNightTimeManager = game.AddComponent(new DayNightTimeManager { DayNightCycleSpeed = 1 / 30f });
        manager.DayNightTimeManager.SetDeviceTime(useDeviceTime: false, hours: 18.7f);
        manager.GameSceneManager = game.AddComponent<GameSceneManager>();
        manager.ObjectsCacheManager = game.AddComponent<ObjectsCacheManager>();
        manager.DialogsManager = game.AddComponent(
            new DialogsManager { DialogsController = game.AddComponent<DialogsController>() }
        );
        manager.LoadManager = MakeScreen<LoadManager>(world, game, LoadManager.TemplatePath);
        manager.ModalDialogsManager = MakeScreen<ModalDialogsManager>(world, game, ModalDialogsManager.TemplatePath);
        game.MoveTo(world.Permanent);
        return manager;
    }

    /// <summary>A plain one where the game runs without its art.</summary>
    static T MakeScreen<T>(World world, SceneObject game, string templatePath)
        where T : Component, new()
    {
        if (world.Assets.Has<Template>(templatePath))
            return world.Assets.Find<Template>(templatePath)!.Create<T>(game);
        var plain = SceneObject.Rectangle(typeof(T).Name, game);
        plain.AddComponent(new Canvas { Kind = CanvasKind.Overlay });
        var screen = plain.AddComponent<T>();
        Filler.Fill(plain);
        return screen;
    }

    /// <summary>Silent until the sounds are there.</summary>
    public void PlaySound(string name)
    {
        if (SoundManager is { IsInited: true })
            SoundManager.PlaySound(name);
    }

    public void Update()
    {
        if (gameLoop is null)
            return;
        gameLoop.Update(World.Time.Delta);
        SessionEndTracker.Tick(HasActivity);
        FrameMeasurement.Update();
    }

    protected override void OnWake()
    {
        instance = this;
        GameRoot.Current = this;
        Object.AddComponent(InputController);
    }

    void CreateManagers()
    {
        var time = World.Time.Provider;
        var dialogs = ModalDialogsManager!;
        RequestManager = new RequestManager(Build, AnalyticsManager, time);
        AdsManager = new AdsManager(this, AnalyticsManager, new NoRewardedVideos());
        AuthenticationManager = new AuthenticationManager(
            RequestManager,
            AnalyticsManager,
            dialogs,
            this,
            new AuthDataFileStorage(Path.Combine(UserFolder.Path, "Data")),
            time
        );
        CryptoManager = new CryptoManager(UserFolder.Path, RequestManager, Build, dialogs, time);
    }
}
