using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>Routes an object's interaction events to its resolvers while the object is in the scene.</summary>
public sealed class LocationObjectController : IDisposable
{
    readonly ILocationObject locationObject;
    readonly BattleContext context;
    readonly LocationObjectDescription description;
    readonly Reasoner reasoner = new();

    public LocationObjectController(ILocationObject locationObject, BattleContext context)
    {
        this.locationObject = locationObject;
        this.context = context;
        description = context.References.LocationObjectDescriptions[locationObject.LocationObjectId];
        locationObject.Events.OnEnter += OnEnter;
        locationObject.Events.OnExit += OnExit;
        locationObject.Events.OnUse += OnUse;
        locationObject.Events.OnAttack += OnAttack;
    }

    public void Dispose()
    {
        locationObject.Events.OnEnter -= OnEnter;
        locationObject.Events.OnExit -= OnExit;
        locationObject.Events.OnUse -= OnUse;
        locationObject.Events.OnAttack -= OnAttack;
    }

    void OnEnter(ILocationObject owner) => Resolve(owner, description.EnterResolversIds);

    void OnExit(ILocationObject owner) => Resolve(owner, description.ExitResolversIds);

    void OnUse(ILocationObject owner) => Resolve(owner, description.UseResolverIds);

    void OnAttack(ILocationObject owner) => Resolve(owner, description.AttackResolverIds);

    /// <summary>Runs the first resolver whose check passes.</summary>
    void Resolve(ILocationObject owner, List<string> resolverIds)
    {
        reasoner.Clear();
        foreach (var id in resolverIds)
        {
            if (!context.References.LocationActionResolversDescriptions.TryGetValue(id, out var resolver))
            {
                AnalyticsService.TrackClientError($"There is no resolver '{id}' for '{description.Id}'");
                return;
            }
            if (!resolver.Check(context, owner, locationObject, reasoner))
                continue;
            resolver.Resolve(context, owner, locationObject);
            return;
        }
    }
}
