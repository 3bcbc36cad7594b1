namespace Emberhold.Game.Model.Events;

/// <summary>A fact of the game that others count, such as a kill.</summary>
public interface IGameEvent;

/// <summary>
/// Where the game tells its events to whoever wants to know, in the order in which they subscribed. It is there once the
/// game has loaded: <c>GameEventBus.Instance?.Publish(new CraftEvent(id))</c>.
/// </summary>
public sealed class GameEventBus
{
    readonly Dictionary<Type, Delegate?> handlers = [];

    public static GameEventBus? Instance { get; set; }

    public static void Init() => Instance = new GameEventBus();

    public static void Dispose() => Instance = null;

    public void Subscribe<T>(Action<T> handler)
        where T : struct, IGameEvent => handlers[typeof(T)] = (Action<T>?)HandlersOf<T>() + handler;

    public void Unsubscribe<T>(Action<T> handler)
        where T : struct, IGameEvent => handlers[typeof(T)] = HandlersOf<T>() - handler;

    public void Publish<T>(T gameEvent)
        where T : struct, IGameEvent => HandlersOf<T>()?.Invoke(gameEvent);

    Action<T>? HandlersOf<T>() => (Action<T>?)handlers.GetValueOrDefault(typeof(T));
}
