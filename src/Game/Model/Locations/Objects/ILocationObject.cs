using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;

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

/// <summary>Base class of entities that are location objects.</summary>
public abstract class LocationEntity(string id, EntityContext context, SavedFields? saved = null)
    : Entity(id, context, saved),
        ILocationObject
{
    public string UId { get; protected set; } = "";

    public virtual string LocationObjectId => Id;

    public LocationObjectEvents Events => field ??= new(this);

    public T GetProperty<T>(string key)
        where T : class, IModel => Get<T>(key);

    public virtual void SetUId(string uid) => UId = uid;
}

/// <summary>Interaction events of an object. While it is in a location, each also runs its first resolver that passes.</summary>
public sealed class LocationObjectEvents(ILocationObject target)
{
    public event LocationObjectHandler? OnEnter;

    public event LocationObjectHandler? OnExit;

    public event LocationObjectHandler? OnUse;

    public event LocationObjectHandler? OnAttack;

    /// <summary>Null for an object that is gone.</summary>
    public LocationModel? Location { get; set; }

    public void CallEnter(ILocationObject owner) =>
        Call(OnEnter, owner, static description => description.EnterResolversIds);

    public void CallExit(ILocationObject owner) =>
        Call(OnExit, owner, static description => description.ExitResolversIds);

    /// <inheritdoc cref="BattleContext.Resolve"/>
    public bool CallUse(ILocationObject owner, IReasoner? reasoner = null) =>
        Call(OnUse, owner, static description => description.UseResolverIds, reasoner);

    /// <inheritdoc cref="BattleContext.Resolve"/>
    public bool CallAttack(ILocationObject owner, IReasoner? reasoner = null) =>
        Call(OnAttack, owner, static description => description.AttackResolverIds, reasoner);

    bool Call(
        LocationObjectHandler? handlers,
        ILocationObject owner,
        Func<LocationObjectDescription, List<string>> resolverIds,
        IReasoner? reasoner = null
    )
    {
        handlers?.Invoke(owner);
        return Location is { Context.References.LocationObjectDescriptions: var descriptions }
            && descriptions.TryGetValue(target.LocationObjectId, out var description)
            && Location.BattleContext.Resolve(
                resolverIds(description),
                owner,
                target,
                reasoner ?? EmptyReasoner.Default
            );
    }
}
