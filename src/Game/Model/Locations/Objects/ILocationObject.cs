using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Locations.Objects;

/// <param name="owner">The acting object.</param>
public delegate void LocationObjectHandler(ILocationObject owner);

/// <summary>An object that can be entered, used or attacked, such as a character, chest, door or vehicle.</summary>
public interface ILocationObject
{
    /// <summary>Unique within the location.</summary>
    string UId { get; }

    /// <summary>Id of the object's description.</summary>
    string LocationObjectId { get; }

    LocationObjectEvents Events { get; }

    /// <summary>Returns the named property. Throws if it is missing.</summary>
    T GetProperty<T>(string key)
        where T : class, IModel;
}

/// <summary>Interaction events of an object, handled by its controller.</summary>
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
