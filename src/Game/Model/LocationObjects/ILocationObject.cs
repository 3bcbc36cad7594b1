using Emberhold.Game.Core;

namespace Emberhold.Game.Model.LocationObjects;

/// <param name="owner">Who did it.</param>
public delegate void LocationObjectHandler(ILocationObject owner);

/// <summary>Something in a location that can be entered, used or attacked: a character, a chest, a door, a vehicle.</summary>
public interface ILocationObject
{
    /// <summary>Names it within its location.</summary>
    string UId { get; }

    /// <summary>The kind of it, which many may share.</summary>
    string LocationObjectId { get; }

    LocationObjectEvents Events { get; }

    /// <summary>The part under the key, which has to be there.</summary>
    T GetProperty<T>(string key)
        where T : class, IModel;
}

/// <summary>What others do to an object. It decides nothing itself: whoever controls it listens.</summary>
public sealed class LocationObjectEvents
{
    public event LocationObjectHandler? OnEnter;

    public event LocationObjectHandler? OnExit;

    public event LocationObjectHandler? OnUse;

    public event LocationObjectHandler? OnAttack;

    public void CallEnter(ILocationObject owner) => OnEnter?.Invoke(owner);

    public void CallExit(ILocationObject owner) => OnExit?.Invoke(owner);

    public void CallUse(ILocationObject owner) => OnUse?.Invoke(owner);

    public void CallAttack(ILocationObject owner) => OnAttack?.Invoke(owner);
}
