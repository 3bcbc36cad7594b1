using Emberhold.Framework.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actions;

public enum LocationActionStatus
{
    /// <summary>Built but not initialized.</summary>
    None,
    Running,
    Complete,
}

public delegate void LocationActionHandler(ILocationAction action);

/// <summary>
/// One timed activity in a location, such as walking a path or felling a tree. The runner calls Init, attaches the
/// view, calls Start, then Update on every tick until the action is complete, and Dispose one tick later.
/// </summary>
public interface ILocationAction : ITyped, IDisposable
{
    /// <summary>Raised with the tick's seconds, by the action types whose views need it.</summary>
    event Action<double>? OnUpdate;

    /// <summary>Raised once on completion, but not when a running action is disposed.</summary>
    event LocationActionHandler? OnComplete;

    LocationActionStatus CurrentStatus { get; }

    void Init();

    void Start();

    void Update(double deltaTime);

    LocationActionDescriptionBase GetDescription();
}

public interface ICharacterLocationAction : ILocationAction
{
    CharacterModel Character { get; }

    /// <summary>
    /// The target of timed work that a cancel would undo, so another press of the use or attack button must not cancel it. Null
    /// for other actions.
    /// </summary>
    ILocationObject? WorkTarget { get; }
}
