using System.Numerics;

namespace Emberhold.Game.Model.Locations.Objects;

public interface ILocationObjectController : IDisposable
{
    void Init();

    /// <summary>Returns whether the point lies in the volume that the object keeps clear of resources.</summary>
    bool ResourceCheckerContainsPoint(Vector3 point);
}

/// <summary>Adds to a location object what only its scene knows. The object's events run its resolvers without it.</summary>
public abstract class LocationObjectController(ILocationObject locationObject, BattleContext context)
    : ILocationObjectController
{
    public ILocationObject LocationObject => locationObject;

    public string Uid => locationObject.UId;

    public LocationObjectDescription Description { get; } = context.GetDescription(locationObject);

    protected BattleContext Context => context;

    public void Init() => OnInit();

    public void Dispose() => OnDispose();

    public virtual bool ResourceCheckerContainsPoint(Vector3 point) => true;

    protected virtual void OnInit() { }

    protected virtual void OnDispose() { }
}
