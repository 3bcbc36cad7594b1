using System.Numerics;

namespace Emberhold.Game.Model.Locations.Objects;

public interface ILocationObjectController : IDisposable
{
    void Init();

    /// <summary>Returns whether the point lies in the volume that the object keeps clear of resources.</summary>
    bool ResourceCheckerContainsPoint(Vector3 point);
}

/// <summary>Routes an object's interaction events to its resolvers between Init and Dispose.</summary>
public class LocationObjectController(ILocationObject locationObject, BattleContext context) : ILocationObjectController
{
    readonly Reasoner reasoner = new();

    public ILocationObject LocationObject => locationObject;

    public string Uid => locationObject.UId;

    public LocationObjectDescription Description { get; } = context.GetDescription(locationObject);

    protected BattleContext Context => context;

    public void Init()
    {
        locationObject.Events.OnEnter += OnEnter;
        locationObject.Events.OnExit += OnExit;
        locationObject.Events.OnUse += OnUse;
        locationObject.Events.OnAttack += OnAttack;
        OnInit();
    }

    public void Dispose()
    {
        locationObject.Events.OnEnter -= OnEnter;
        locationObject.Events.OnExit -= OnExit;
        locationObject.Events.OnUse -= OnUse;
        locationObject.Events.OnAttack -= OnAttack;
        OnDispose();
    }

    public virtual bool ResourceCheckerContainsPoint(Vector3 point) => true;

    protected virtual void OnInit() { }

    protected virtual void OnDispose() { }

    /// <summary>Runs the first resolver whose checks pass. Returns false if there is none.</summary>
    protected bool Resolve(ILocationObject owner, List<string> resolverIds)
    {
        reasoner.Clear();
        var resolver = context.FindResolver(resolverIds, owner, locationObject, reasoner);
        resolver?.Resolve(context, owner, locationObject);
        return resolver is not null;
    }

    void OnEnter(ILocationObject owner) => Resolve(owner, Description.EnterResolversIds);

    void OnExit(ILocationObject owner) => Resolve(owner, Description.ExitResolversIds);

    void OnUse(ILocationObject owner) => Resolve(owner, Description.UseResolverIds);

    void OnAttack(ILocationObject owner) => Resolve(owner, Description.AttackResolverIds);
}
