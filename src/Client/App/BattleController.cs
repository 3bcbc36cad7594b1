using System.Collections;
using System.Numerics;
using Emberhold.Client.App.Play;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene;
using Emberhold.Client.Scene.Actions;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Pets;
using Emberhold.Client.Scene.Construction;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Play;
using Emberhold.Client.Scene.Sounds;
using Emberhold.Client.Scene.Targets;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Healing;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Game.Shop.Payments;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>
/// Controller of the play scene, in which the player walks around one level of a location. It builds the location, the character
/// views and the HUD, runs the simulation, and leaves the location when its control actions stop.
/// </summary>
public sealed class BattleController : SceneControllerBase, IMainSceneController, ILocationHost
{
    public const string SceneName = "battle";
    public const string ObjectName = "battle controller";

    /// <summary>Views are created here, out of sight, until they place themselves.</summary>
    static readonly Vector3 ParkingPosition = new(10000);

    BattleSystems? systems;
    AmbientSoundController? ambient;
    Emberhold.Platform.Scenes.Scene? locationScene;
    Routine? initRoutine;

    public required BattleUiController BattleUiController { get; init; }

    public required ObjectsCacheItem ObjectPool { get; init; }

    public required DialogsController DialogsController { get; init; }

    public required LocationController LocationController { get; init; }

    public required BuilderController BuilderController { get; init; }

    public required CameraSystemController CameraSystemController { get; init; }

    public required TargetController UseTargetController { get; init; }

    public required TargetController EnemyTargetController { get; init; }

    public required SunLightSystem SunLightController { get; init; }

    public required QuestAssistView QuestAssistView { get; init; }

    public new GameManager Manager => base.Manager;

    public LocationModel Location { get; private set; } = null!;

    /// <summary>The player's character.</summary>
    public CharacterModel Character { get; private set; } = null!;

    /// <summary>The view of every character in the scene, including the player's.</summary>
    public Dictionary<CharacterModel, CharacterController> Characters { get; } = [];

    public CharacterController PlayerView => Characters[Character];

    public BattleContext BattleContext { get; private set; } = null!;

    public LocationControllerActions ActionViews { get; private set; } = null!;

    public BattleUiModelView BattleUiModelView { get; } = new();

    public bool IsHome { get; private set; }

    /// <summary>True from the end of initialization until the location is left or the scene is stopped.</summary>
    public bool IsSystemsWorking { get; private set; }

    public IUiController UiController => BattleUiController;

    public Camera LocationCamera => CameraSystemController.LocationCamera;

    public override Exception? InitException => initRoutine?.Exception;

    Player Player => BattleContext.Player;

    public void SetEnableFog(bool enable) => SunLightController.SetFogEnabled(enable);

    /// <summary>Replaces the day and night ambient loops.</summary>
    public void SetAmbientSounds(IReadOnlyList<string> sounds) => ambient?.SetSounds(sounds);

    /// <summary>Opens a screen dialog and disables the HUD until it closes.</summary>
    public void OpenDialog(string dialogId, Dictionary<string, object?>? parameters = null)
    {
        Manager.ModelView.DialogsModel.Open(dialogId, parameters);
        BattleUiController.DisableUiTillInventoryHide();
    }

    public override void Init(GameManager manager)
    {
        base.Init(manager);
        CallInited();
        initRoutine = StartRoutine(InitRoutine());
    }

    public void Stop()
    {
        Manager.AnalyticsManager.EndFrameMeasurement();
        StopRoutines();
        DetachBattleSystems();
    }

    /// <summary>Switches to the map, or to the level at the player's map position. A dead player goes home.</summary>
    public void LeaveLocation()
    {
        DetachBattleSystems();
        var movement = Player.GlobalMapMovement;
        if (Character.IsDead)
        {
            Player.SetRevive();
            movement.SetLocationToHome();
        }
        if (movement.ToGlobalMap)
            Manager.LocationsManager.LeaveLocations();
        Manager.LoadManager.SetLocationScreen(isLocation: !movement.ToGlobalMap);
        Manager.AnalyticsManager.LeaveLocation(Location.Id, Character.IsDead ? "death" : "normal");
        Manager.GameSceneManager.SwitchLevel(
            movement.ToGlobalMap
                ? GameSceneManager.MapScene
                : Manager.References.LocationsView[movement.GetLocation().Id].Scene
        );
    }

    /// <summary>Removes a character that has walked out of the location.</summary>
    public void CharacterLeaveLocation(CharacterModel character) => Location.Characters.RemoveItem(character);

    /// <summary>Removes a character from the systems and destroys its view. The model stays in the location.</summary>
    public void RemoveCharacter(CharacterModel character)
    {
        systems?.Unregister(character);
        if (!Characters.Remove(character, out var view))
            return;
        // A running attack would show its effects on the destroyed view.
        BattleContext.CancelActions(character);
        view.OnDead -= OnCharacterDead;
        view.Dispose();
        view.Object.Destroy();
    }

    /// <summary>Also cleans up after a failed initialization. A step that throws does not keep the others from running.</summary>
    public override void Dispose()
    {
        if (!InitedController)
            return;
        CallDispose();
        AnalyticsService.RunIsolated(
            Stop,
            BuilderController.Dispose,
            UntilDisposed.Dispose,
            () => ambient?.Dispose(),
            () => Manager.SoundManager?.StopAllSound(0),
            () => Manager.DayNightTimeManager.EnableTimer(true),
            Manager.ModelView.DialogsModel.ClearDialogs,
            DialogsController.Dispose,
            BattleUiController.Dispose,
            CameraSystemController.Dispose,
            LocationController.Dispose,
            SunLightController.Dispose,
            UseTargetController.Dispose,
            EnemyTargetController.Dispose,
            () => Location?.Actions.DisposeActions(),
            () => Location?.ControlActions.DisposeActions()
        );
        foreach (var character in Characters.Keys.ToList())
            AnalyticsService.RunIsolated(() => RemoveCharacter(character));
        if (locationScene is not null)
            World.Unload(locationScene);
        // After a progress reload the manager's current location belongs to the new player.
        if (Location is not null && Manager.LocationsManager.Current == Location)
            AnalyticsService.RunIsolated(() => Manager.LocationsManager.SetAsCurrent(null));
        Manager.CacheManager.Remove(CacheType.Object);
    }

    static void LogStep(string step) => AnalyticsService.TrackClientLog($"BattleController::OnInit {step}".TrimEnd());

    IEnumerator InitRoutine()
    {
        var view = Manager.References.LocationsView[Manager.Player!.GlobalMapMovement.GetLocation().Id];
        if (view.HasScene)
        {
            var template =
                World.Assets.Find<SceneTemplate>($"Scenes/{view.SceneId}")
                ?? throw new InvalidOperationException($"Unknown scene '{view.SceneId}'");
            locationScene = World.AddScene(view.SceneId);
            foreach (var _ in template.Build(locationScene))
                yield return Wait.EndOfFrame;
            foreach (var root in locationScene.Objects)
                root.IsPausable = true;
        }
        OnInit(view);
        // Other characters place themselves two frames after their views are built.
        for (var frame = 0; frame < 3; frame++)
            yield return Wait.EndOfFrame;
        foreach (var wait in CompleteInit())
            yield return wait;
    }

    void OnInit(LocationViewDescription view)
    {
        LogStep("");
        var player = Manager.Player!;
        UntilDisposed.Add(new SubscriptionWatcher(Manager.PaymentsManager, player, Manager.AnalyticsManager)).Init();
        var isRevived = player.Character.IsDead && player.IsNeedRevive;
        if (isRevived)
            player.ReviveCharacter();
        Character = player.Character;
        ObjectPool.FillScreenPool();
        Manager.CacheManager.Add(CacheType.Object, ObjectPool);

        InitializeLocation(player);
        LogStep("InitializeLocation completed");
        systems = new BattleSystems(Manager, BattleContext);
        systems.AddPlayer(Character, view.IsUserConsumer);
        Character.SwitchConsumable(view.IsUserConsumer);
        LogStep("InitializeSystems completed");

        SunLightController.Init(Manager);
        LocationController.Init(Manager, this, Location);
        BuilderController.Init(this);
        ActionViews = UntilDisposed.Add(new LocationControllerActions(this));
        UntilDisposed
            .Add(
                new HysteresisZoneLocationObjectController(
                    Location.HysteresisZone,
                    BattleContext,
                    LocationController.Generator.ExitWalls
                )
            )
            .Init();
        CharacterPlacement.PlacePlayer(player, LocationController);
        LogStep("DetermineCharacterStartPosition completed");
        GenerateAvatarView(Character).SetStartPosition();
        LogStep("GenerateAvatarView completed");

        CameraSystemController.Init(Manager, PlayerView.Transform);
        BattleUiController.Init(Manager, this);
        DialogsController.Init(Manager, this);
        Manager.ModelView.DialogsModel.SetDialogs(DialogsController);

        var spawnStep = Location.IsNewlyGenerated ? "SpawnInitialLocationAvatars" : "SpawnLoadedAvatars";
        CharacterPlacement.Populate(player, LocationController, AddCharacter);
        LogStep($"{spawnStep} completed");
        player.RegularReward();
        Subscribe();
        BattleUiModelView.UiSelection.Item = UiState.Main;
        StartAtmosphere(view);
        if (isRevived)
            DeathRecord.OfferGift(World.Preferences, player, BattleUiController.Container.OverlayDialogsController);
        player.GlobalMapMovement.SetCurrentLevelAsPrev();

        IsSystemsWorking = true;
        Manager.QuestAssistService?.SwitchToLocationContext(
            new LocationQuestAssistContext(Manager, QuestAssistView, Location, Character)
        );
        Location.Actions.Start();
        Location.ControlActions.Start();
        SunLightController.SetUiLight(false);
        if (Location.Description.LoadLocationResolverId is { Length: > 0 } resolverId)
            BattleContext.Resolve([resolverId], Character, null, EmptyReasoner.Default);
        LogStep("ActivateLoadResolver completed");

        foreach (var child in Children.Values)
            UntilDisposed.Add(child).Init(Manager);
        UntilDisposed.Add(new HealerController(player.Healer, BattleUiController.Container.OverlayDialogsController));
        UntilDisposed.Add(new PetSpawner(this)).Init();
        UntilDisposed.Add(new PlayerNotificationController(Manager, BattleUiController)).Init();
        LogStep("completed");
    }

    void InitializeLocation(Player player)
    {
        Location = Manager.LocationsManager.GetPlayerLocation();
        BattleContext = new BattleContext(player, Location, Manager.Engine);
        Manager.LocationsManager.SetAsCurrent(Location);
        IsHome = player.GlobalMapMovement.IsHomeLocation;
        BattleUiModelView.LocationSelection.Item = IsHome
            ? LocationState.HomeLocationState
            : LocationState.AnyLocationState;
        Manager.AnalyticsManager.EnterLocation(Location.Id);
    }

    void Subscribe()
    {
        var (movement, health) = (Player.GlobalMapMovement, Character.Stats[StatIds.Health]);
        var experience = Player.Resource<ExperienceResource>("experience");
        movement.ReturnedHome += OnReturnedHome;
        Location.ControlActions.OnChanged += OnLocationsActionsChanged;
        Location.Characters.Created += AddCharacter;
        Location.Characters.Removed += RemoveCharacter;
        Location.Builder.Foundaments.Added += OnFoundamentAdded;
        health.AmountChanged += OnPlayerHealthChanged;
        experience.LevelChanged += OnLevelChanged;
        UntilDisposed.Add(() =>
        {
            movement.ReturnedHome -= OnReturnedHome;
            Location.ControlActions.OnChanged -= OnLocationsActionsChanged;
            Location.Characters.Created -= AddCharacter;
            Location.Characters.Removed -= RemoveCharacter;
            Location.Builder.Foundaments.Added -= OnFoundamentAdded;
            health.AmountChanged -= OnPlayerHealthChanged;
            experience.LevelChanged -= OnLevelChanged;
        });
    }

    void StartAtmosphere(LocationViewDescription view)
    {
        if (view.HasCustomTime)
        {
            Manager.DayNightTimeManager.SetCurrentTime(view.CustomTime);
            Manager.DayNightTimeManager.EnableTimer(false);
        }
        LocationController.LocationSoundsController.SetDefaultMusic(view.MusicTheme);
        ambient = new AmbientSoundController(Manager, view.AmbientSounds);
    }

    void DetachBattleSystems()
    {
        if (systems is null)
            return;
        IsSystemsWorking = false;
        Manager.QuestAssistService?.SwitchToGlobalMapContext();
        systems.Detach(Characters.Keys);
        systems = null;
        Character.SwitchConsumable(false);
        Character.ClearSpeedTrapState();
    }

    /// <summary>Shows a character other than the player. One whose view cannot be built is reported and left out.</summary>
    void AddCharacter(CharacterModel character)
    {
        try
        {
            var view = GenerateAvatarView(character);
            systems?.Register(character);
            view.DelayedSetStartPosition();
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackException(exception);
            AnalyticsService.RunIsolated(() => RemoveCharacter(character));
        }
    }

    CharacterController GenerateAvatarView(CharacterModel character)
    {
        var avatarView = Manager.References.AvatarsView[character.AvatarDescription.Id];
        var locationView = LocationController.ViewDescription;
        var templates =
            character == Character
                ? locationView.CustomPlayerTemplate ?? avatarView.Template
                : avatarView.LocationTemplates.ElementAtOrDefault(character.TemplateIndex) ?? avatarView.Template;
        var path = character.Gender == 0 ? templates.Man : templates.Woman;
        var template =
            World.Assets.Find<Template>(path)
            ?? throw new InvalidOperationException($"error_id_57_reason_null_prefab_{path}");

        var view = template
            .Create(ParkingPosition, Quaternion.Identity, LocationController.LocationContainer.LocationObject)
            .GetComponent<CharacterController>()!;
        Characters.Add(character, view);
        view.Init(Manager, this, LocationController, character);
        view.OnDead += OnCharacterDead;
        if (avatarView.Breath && locationView.Breath && !character.IsDead)
            view.CharacterContainer.BreathSfx?.Play();
        return view;
    }

    void OnLocationsActionsChanged(LocationEntityActionsState state)
    {
        if (state == LocationEntityActionsState.Run)
            systems?.StartActions();
        else if (state == LocationEntityActionsState.Stopped && IsSystemsWorking)
            LeaveLocation();
    }

    /// <summary>Leaves the dying player in the location as a corpse, and removes earlier corpses that are empty.</summary>
    void OnPlayerHealthChanged(IResource health, double oldAmount, double newAmount)
    {
        if (oldAmount <= 0 || newAmount > 0)
            return;
        foreach (var corpse in Location.Characters.ToList())
            if (corpse.AvatarDescription.Id == Character.AvatarDescription.Id && corpse.Inventories.IsEmpty)
                Location.Characters.RemoveItem(corpse);
        Location.Characters.AddItem(Character);
    }

    void OnCharacterDead(CharacterController view)
    {
        systems?.Unregister(view.Model);
        if (view.Model != Character)
            return;
        Manager.QuestAssistService?.SwitchToGlobalMapContext();
        DialogsController.HideDialog();
        Manager.DialogsManager.DialogsController.HideDialog();
        // Unbinding keeps any further screen dialog from opening over the death screen.
        Manager.ModelView.DialogsModel.ClearDialogs();
        Manager.ModelView.DialogsModel.HideAllOverlayDialogs();
        if (Manager.ModelView.BuilderModeModelView.IsBuilderMode)
            Manager.ModelView.BuilderModeModelView.CallCloseBuilderMode();
        BattleUiModelView.UiSelection.Item = UiState.Main;
        BuilderController.ChangeBuilderMode(false);
        BattleUiController.DamageVignet.ShowInstant();
        systems?.StopOnPlayerDeath();
        LocationController.LocationSoundsController.EndMusic();
        DeathRecord.Record(World.Preferences, Character);
    }

    void OnLevelChanged(IResource experience, int oldLevel, int newLevel) =>
        Manager.AnalyticsManager.LevelUp(oldLevel, newLevel, Location.Id);

    void OnFoundamentAdded(GradeableBuildings foundations, GradeableBuilding foundation)
    {
        Player.SetFoundationTutorialComplete();
        foundations.Added -= OnFoundamentAdded;
    }

    void OnReturnedHome(GlobalMapMovement movement, GlobalMapLocationDescription left) =>
        Manager.LocationsManager.FreeMapLocation(left);
}
