using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Entities.Events;

/// <summary>A gameplay event that other systems count, such as a kill.</summary>
public interface IGameEvent;

/// <summary>
/// Synchronous publish/subscribe bus; handlers run in subscription order. Null until the game has loaded:
/// <c>GameEventBus.Instance?.Publish(new CraftEvent(id))</c>.
/// </summary>
public sealed class GameEventBus
{
    readonly Dictionary<Type, Delegate?> handlers = [];

    public static ref GameEventBus? Instance => ref GameStatics.Current.EventBus;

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
