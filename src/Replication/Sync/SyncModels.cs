/*
 * Holds the models that mirror the signed-in user's server state, along with the helpers that run
 * beside them. SyncModels builds the parts it can make itself and leaves the user model, the
 * updaters and the clan set null until the host assigns them. It drives nothing: TickModel and
 * DelayedResponseModel have to be called from outside, and ServerRestartTimeModel only relays the
 * time it is given. EngineModel remembers the systems added through it, so that they can be taken
 * out together.
 */
using Emberhold.Framework.Core;
using Emberhold.Game.Net.Session;
using Emberhold.Replication.Ecs;
using Emberhold.Replication.Models;

namespace Emberhold.Replication.Sync;

/// <summary>The signed-in user's replicated state. The host supplies the user model and the updaters.</summary>
public sealed class SyncModels(EntityContext context, INow clock) : IListener
{
    const long DelayedResponseTimeout = 5000;

    public IUserModel? UserModel { get; set; }
    public IUpdater? UserUpdater { get; set; }
    public IUpdater? UserInventoriesUpdater { get; set; }
    public IUpdater? UserBattleUpdater { get; set; }
    public IUpdater? PartyUpdater { get; set; }
    public StringSetModel? ClanMembersOnline { get; set; }

    public UserEntities UserEntities { get; } = new(context, context.References.Get<IEntityDescription>("entities"));
    public DelayedResponseModel DelayedResponseModel { get; } = new(clock, DelayedResponseTimeout);
    public ServerRestartTimeModel RestartTimeModel { get; } = new();
    public BinaryEntitiesLogModel BinaryEntitiesLogModel { get; } = new(isLogEnabled: false);
    public EngineModel EngineModel { get; } = new(new Engine());
    public TickModel TickModel { get; } = new();

    /// <summary>
    /// Reaches the UserModel set at this moment, if there is one. Replacing it before
    /// RemoveListener would leave the old one subscribed.
    /// </summary>
    public void AddListener() => UserModel?.AddListener();

    public void RemoveListener() => UserModel?.RemoveListener();
}

public sealed class UserEntities(EntityContext context, IReadOnlyCollection<IEntityDescription> descriptions)
{
    /// <summary>The first four are also the positions in a replicated state list.</summary>
    internal static readonly string[] Ids = ["lite", "lite_battle", "friends", "lite_temp", "clan", "party"];

    /// <summary>
    /// The entities are created up front, so the descriptions must contain each of these ids.
    /// </summary>
    readonly Dictionary<string, Entity> entities = Ids.ToDictionary(
        id => id,
        id => new Entity(id, descriptions[id], context)
    );

    public IEntity Get(string key) => entities[key];
}

/// <summary>Manages the client-side systems that the host adds to the engine.</summary>
public sealed class EngineModel(Engine engine)
{
    static readonly string[] SystemIds =
    [
        "player_movement_input",
        "stop_cast_input",
        "target_input",
        "spell_input",
        "selected_spell_controller",
        "spell_cast",
        "move",
        "spell_cast_finish",
        "clear_player_input",
    ];

    readonly List<ISystem> systems = [];

    public void AddSystems(params IEnumerable<ISystem> added)
    {
        foreach (var system in added)
        {
            engine.Add(system);
            systems.Add(system);
        }
    }

    public void RemoveSystems()
    {
        // Takes out only what AddSystems put in; systems added to the engine directly stay.
        systems.ForEach(engine.Remove);
        systems.Clear();
    }

    /// <summary>
    /// Lazy: the engine is asked during enumeration, and again on each new one, in the order of
    /// SystemIds.
    /// </summary>
    public IEnumerable<ISystem> GetEngineSystems() => SystemIds.Select(engine.Get);
}

public sealed class TickModel
{
    public event Action? Tick;

    public void Update() => Tick?.Invoke();
}

public sealed class ServerRestartTimeModel : IServerRestartTimeModel
{
    public event Action<long>? ChangeRestartTime;

    public void SetRestartTime(long time) => ChangeRestartTime?.Invoke(time);
}
