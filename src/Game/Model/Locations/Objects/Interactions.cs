using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>A condition on an actor and a target. Instances are shared and must be stateless.</summary>
public interface ILocationObjectChecker : ITypedDescription
{
    /// <param name="reasoner">Receives the reason for a failure.</param>
    bool Check(BattleContext context, ILocationObject owner, ILocationObject? target, IReasoner reasoner);
}

/// <summary>A response to an interaction with an object.</summary>
public interface ILocationActionResolver : ITypedDescription
{
    /// <summary>Returns whether this resolver applies.</summary>
    bool Check(BattleContext context, ILocationObject owner, ILocationObject? target, IReasoner reasoner);

    void Resolve(BattleContext context, ILocationObject owner, ILocationObject? target);
}

/// <summary>A reusable feature of an object type, such as a lock. Per-object state is stored in the location.</summary>
public interface IObjectComponent : ITypedDescription
{
    /// <summary>Whether the scene creates a controller of <see cref="ControllerType"/> for it.</summary>
    bool CreateController { get; }

    string ControllerType { get; }

    /// <summary>Called when the object is added to the location.</summary>
    void SetData(IEntity location, LocationObjectModel locationObject);

    /// <summary>Called when the object is removed from the location.</summary>
    void ClearData(IEntity location, LocationObjectModel locationObject);
}
