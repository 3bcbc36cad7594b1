using Emberhold.Game.Core;

namespace Emberhold.Game.Model.LocationObjects;

/// <summary>A yes or no about somebody and an object. All who name it in the data share it, so it must remember nothing.</summary>
public interface ILocationObjectChecker : ITypedDescription
{
    /// <param name="reasoner">Told why not.</param>
    bool Check(BattleContext context, ILocationObject owner, ILocationObject target, IReasoner reasoner);
}

/// <summary>An answer to what somebody does to an object.</summary>
public interface ILocationActionResolver : ITypedDescription
{
    /// <summary>Whether this is the answer.</summary>
    bool Check(BattleContext context, ILocationObject owner, ILocationObject target, IReasoner reasoner);

    void Resolve(BattleContext context, ILocationObject owner, ILocationObject target);
}

/// <summary>Something that a kind of object has beside others, such as a lock. What it knows of one object, the location keeps.</summary>
public interface IObjectComponent : ITypedDescription
{
    /// <summary>The scene has something to do for it, by the class of <see cref="ControllerType"/>.</summary>
    bool CreateController { get; }

    string ControllerType { get; }

    /// <summary>The object has joined the location.</summary>
    void SetData(IEntity location, LocationObjectModel locationObject);

    /// <summary>The object has left the location.</summary>
    void ClearData(IEntity location, LocationObjectModel locationObject);
}
