/*
 * Ties the play scene to the running game: it holds the scene's UI, pool, dialog, camera and
 * target controllers next to the models they work on. Init takes those models from the game
 * manager and only then signals that the scene is ready. Dispose only passes the end of the scene
 * on through CallDispose.
 */
using Emberhold.Client.App;
using Emberhold.Client.App.Pools;
using Emberhold.Client.Scene.Targets;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Client.Scene.Play;

/// <summary>Controller of the play scene, in which the player walks around one level of a location.</summary>
public sealed partial class BattleController : SceneControllerBase, IMainSceneController
{
    public const string SceneName = "battle";
    public const string ObjectName = "battle controller";

    public BattleUiController BattleUiController { get; set; } = null!;

    public ObjectsCacheItem ObjectPool { get; set; } = null!;

    public DialogsController DialogsController { get; set; } = null!;

    public CameraSystemController CameraSystemController { get; set; } = null!;

    public TargetController UseTargetController { get; set; } = null!;

    public TargetController EnemyTargetController { get; set; } = null!;

    public new GameManager Manager => base.Manager;

    public LocationModel Location { get; private set; } = null!;

    /// <summary>The player's character.</summary>
    public CharacterModel Character { get; private set; } = null!;

    public BattleContext BattleContext { get; private set; } = null!;

    public BattleUiModelView BattleUiModelView { get; } = new();

    /// <summary>
    /// Read once in Init, so it does not follow later movement on the global map.
    /// </summary>
    public bool IsHome { get; private set; }

    public IUiController UiController => BattleUiController;

    public void SetEnableFog(bool enable) => World.Graphics.Fog.Enabled = enable;

    public override void Init(GameManager manager)
    {
        base.Init(manager);
        // A player must be loaded by now, or the next line throws.
        var player = manager.Player!;
        Character = player.Character;
        Location = manager.LocationsManager.GetPlayerLocation();
        BattleContext = new BattleContext(player, Location, manager.Engine);
        IsHome = player.GlobalMapMovement.IsHomeLocation;
        // The models above are assigned first, so that code run by these two calls can read them.
        CallInited();
        CallInitCompleted();
    }

    public override void Dispose() => CallDispose();
}
