using Emberhold.Client.App.Boot;
using Emberhold.Client.App.Loading;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Ui.DailySupply;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.InventoryScreen;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Game.ModelViews;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Social;
using Emberhold.Game.Persistence;
using Emberhold.Game.Shop;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Purchases;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>Root of the client: owns the managers, through which controllers and views reach everything else.</summary>
public sealed partial class GameManager : Component, IUpdate, IGameRoot, IGameFlow, IShopHost
{
    [ThreadStatic]
    static GameManager? instance;

    GameLoop? gameLoop;

    public GameManager() =>
        PauseService = new GameplayPauseService(Engine.SetPaused, InputController.InputContext.SetDisableBattleInput);

    /// <summary>Null before the game is created.</summary>
    public static GameManager? Instance => instance.Exists() ? instance : null;

    /// <summary>Version string shown to players.</summary>
    public static string ApplicationVersion { get; } =
        typeof(GameManager).Assembly.GetName().Version?.ToString(2) ?? "";

    /// <summary>Application, build and static-data version, for support.</summary>
    public string GameVersionText =>
        $"v.{ApplicationVersion}.{Build.Version}" + (Context.References is { } data ? $":{data.Version}" : "");

    /// <summary>Supplied by the host program, which knows the server addresses.</summary>
    public GameBuild Build { get; init; } = new([]);

    public GameSystemInfo SystemInfo { get; init; } = GameSystemInfo.Current;

    /// <summary>
    /// Folder of everything that belongs to the current server: saves, login and <see cref="AccountPreferences"/>.
    /// </summary>
    public string ServerFolder { get; init; } = UserFolder.Path;

    /// <summary>
    /// Preferences that belong to the account on the current server, such as its open store orders. Settings are in
    /// <see cref="World.Preferences"/>, for all servers.
    /// </summary>
    public PreferenceStore AccountPreferences =>
        ServerFolder == UserFolder.Path
            ? World.Preferences
            : field ??= new PreferenceStore(Path.Combine(ServerFolder, "preferences.json"));

    public GameManagerContext Context { get; } = new();

    public GameLoader GameLoader { get; } = new();

    public GameManagerModelView ModelView { get; } = new();

    public InventoryViewModel InventoryViewModel { get; } = new();

    /// <summary>The current scene's modal dialogs; null between scenes.</summary>
    public OverlayDialogsController? OverlayDialogs =>
        ModelView.DialogsModel.OverlayDialogsController as OverlayDialogsController;

    public IViewContext ViewContext
    {
        get => field ??= new ViewContext(this);
        set;
    }

    public InputController InputController { get; } = new();

    public Engine Engine { get; } = new();

    public IGameplayPauseService PauseService { get; }

    public AnalyticsManager AnalyticsManager { get; } = new();

    // Components on the same object or its children.

    public ISoundManager? SoundManager { get; set; }

    public DayNightTimeManager DayNightTimeManager { get; private set; } = null!;

    public GameSceneManager GameSceneManager { get; private set; } = null!;

    public ObjectsCacheManager CacheManager { get; private set; } = null!;

    public LoadManager LoadManager { get; set; } = null!;

    public DialogsManager DialogsManager { get; private set; } = null!;

    public ModalDialogsManager? ModalDialogsManager { get; set; }

    // Created by StartGame.

    public RequestManager RequestManager { get; private set; } = null!;

    public AuthenticationManager AuthenticationManager { get; private set; } = null!;

    /// <summary>Reads and writes the saves.</summary>
    public CryptoManager CryptoManager { get; private set; } = null!;

    public PlayersManager PlayersManager { get; } = new();

    public LocationsManager LocationsManager { get; } = new();

    public TransactionManager TransactionManager { get; private set; } = null!;

    public PaymentsManager PaymentsManager => field ??= new PaymentsManager(ModalDialogsManager!);

    public AdsManager AdsManager { get; set; } = null!;

    public InitialCustomization InitialCustomization => field ??= new InitialCustomization(this);

    public DailyLoginSupplyDialogStartup DailySupply => field ??= new DailyLoginSupplyDialogStartup(this);

    /// <summary>Social services of the current player.</summary>
    public SocialServices? SocialServices { get; internal set; }

    public GcStrategy GcStrategy => field ??= new GcStrategy(Context.ConnectionInfo);

    /// <summary>Bundled data, available before the static data is downloaded.</summary>
    public DataNode BaseRawData { get; set; } = [];

    /// <summary>True once the game is playable; false during a restart.</summary>
    public bool LoadCompleted { get; private set; }

    public Player? Player => PlayersManager.Self;

    public References References =>
        Context.References ?? throw new InvalidOperationException("The static data is not loaded yet.");

    public ITsNow TsNow => Context.TsNow ?? throw new InvalidOperationException("The game clock has not started.");

    /// <summary>Read from the entity context, because rules ask for the player while it is still being built.</summary>
    IEntity? IGameRoot.Player => Context.EntityContext is { HasPlayer: true } context ? context.Player : null;

    bool IGameRoot.CanShowAds => AdsManager.CanShow;

    bool IGameRoot.CheckAd(string actionId) => AdsManager.CheckAd(actionId);

    bool IGameRoot.HasUsedTransaction(string id) => TransactionManager?.Transactions?.WasUsed(id) == true;

    IEntity? IGameRoot.Location => LocationsManager.Current;

    GlobalMapModel? IGameRoot.GlobalMap => LocationsManager.GlobalMap;

    DayNightState IGameRoot.DayState => DayNightTimeManager.CurrentState;

    float IGameRoot.HourOfDay => DayNightTimeManager.CurrentTime;

    string IGameRoot.Platform => Build.Platform;

    /// <summary>Updates before all other components.</summary>
    public int UpdateOrder => -1000;

    /// <summary>
    /// Creates the game object. The other managers wake and update after this one, in the order added.
    /// </summary>
    /// <param name="system">Overrides the detected hardware.</param>
    /// <param name="serverFolder">Null for the local server, whose folder is the user's data folder.</param>
    public static GameManager Create(
        World world,
        GameBuild build,
        GameSystemInfo? system = null,
        string? serverFolder = null
    )
    {
        var game = new SceneObject("game");
        var manager = game.AddComponent(
            new GameManager
            {
                Build = build,
                SystemInfo = system ?? GameSystemInfo.Current,
                ServerFolder = serverFolder ?? UserFolder.Path,
            }
        );
        manager.SoundManager = game.AddComponent<SoundManager>();
        // One game hour per minute: a start in the low morning sun, and dusk eleven minutes later.
        manager.DayNightTimeManager = game.AddComponent(new DayNightTimeManager { DayNightCycleSpeed = 1 / 30f });
        manager.DayNightTimeManager.SetDeviceTime(useDeviceTime: false, Player.FirstHour);
        manager.GameSceneManager = game.AddComponent<GameSceneManager>();
        manager.CacheManager = game.AddComponent<ObjectsCacheManager>();
        manager.DialogsManager = game.AddComponent(
            new DialogsManager { DialogsController = CreateScreen<DialogsController>(DialogsManager.TemplatePath) }
        );
        manager.LoadManager = CreateScreen<LoadManager>(LoadManager.TemplatePath);
        manager.ModalDialogsManager = CreateScreen<ModalDialogsManager>(ModalDialogsManager.TemplatePath);
        game.MoveTo(world.Permanent);
        return manager;

        T CreateScreen<T>(string templatePath)
            where T : Component => world.Assets.Find<Template>(templatePath)!.Create<T>(game);
    }

    /// <summary>Until the sound manager is initialized, only clicks are heard.</summary>
    public void PlaySound(string name)
    {
        if (SoundManager is { IsInited: true })
            SoundManager.PlaySound(name);
        else
            ModalDialogsManager?.StartupSounds?.Play(name);
    }

    public void Update()
    {
        // A scene that is still loading needs its routines, and trips on the map go on.
        World.Time.IsPaused =
            PauseService.IsPaused
            && GameSceneManager is { IsSwitching: false, CurrentScene.SceneController: BattleController };
        if (gameLoop is null)
            return;
        StopTimeWhileMinimised();
        gameLoop.Update(World.Time.Delta);
        SessionEndTracker.Tick(HasActivity);
        FrameMeasurement.Update();
    }

    protected override void OnAwake()
    {
        instance = this;
        GameRoot.Current = this;
        ModelView.InventorySelection = InventoryViewModel;
        CreateGuidance();
        Object.AddComponent(InputController);
    }

    void CreateManagers()
    {
        var time = World.Time.Provider;
        var dialogs = ModalDialogsManager!;
        Context.ConnectionParams = new ConnectionParams(Build.IsServerEmbedded);
        RequestManager = new RequestManager(Build, AnalyticsManager, time);
        AuthenticationManager = new AuthenticationManager(
            RequestManager,
            AnalyticsManager,
            dialogs,
            this,
            AuthDataFileStorage.In(ServerFolder),
            time
        );
        CryptoManager = new CryptoManager(ServerFolder, RequestManager, Build, dialogs, time);
        TransactionManager = new TransactionManager(CryptoManager, RequestManager);
    }
}
