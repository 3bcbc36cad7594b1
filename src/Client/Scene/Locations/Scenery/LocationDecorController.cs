using System.Numerics;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Generation;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Physics;

namespace Emberhold.Client.Scene.Locations.Scenery;

public class LocationDecorContainer : SceneObjectContainer
{
    /// <summary>Its bounds are the decor's bounds.</summary>
    public Collider? Collider { get; set; }

    /// <summary>Areas kept free of resources and buildings.</summary>
    public List<BoxCollider> ResourceCheckers { get; } = [];

    /// <summary>Areas kept free of resources, but open to buildings.</summary>
    public List<BoxCollider> Clearings { get; } = [];

    /// <summary>Areas where the grass is hidden.</summary>
    public List<BoxCollider> GrasslessAreas { get; } = [];
}

/// <summary>A piece of scenery, with a location object that exists only while the location is shown.</summary>
public class LocationDecorController : SceneObjectController
{
    ISoundUnit? sound;

    public required LocationDecorContainer Container { get; init; }

    public LocationDecorObjectView View { get; private set; } = null!;

    protected SimpleLocationObject DecorObject => (SimpleLocationObject)LocationObject;

    protected virtual string LocationObjectId => View.Id;

    public virtual void Init(LocationController location, LocationDecorObjectView view)
    {
        View = view;
        Bind(location, new SimpleLocationObject(LocationObjectId));
        UntilDisposed.Provide(LocationObject, PropertyKeys.Position, () => Transform.Position);
        if (Container.Collider is { } collider)
            UntilDisposed.Provide(LocationObject, PropertyKeys.Bounds, () => collider.Bounds);
        DecorObject.SetProperty("view_id", new StringProperty(view.Id));
        UntilDisposed.ForwardContacts(LocationObject, Container.PhysicalCollisionControllers);
        UntilDisposed.Add(StopSound);
        PlaySound();
        foreach (var part in Object.GetComponentsInChildren<ILocationPart>(includeInactive: true))
        {
            if (part is IDisposable disposable)
                UntilDisposed.Add(disposable);
            // One decor can be a whole building, which must not go missing with one of its parts.
            try
            {
                part.Init(location);
            }
            catch (Exception exception)
            {
                AnalyticsService.TrackExceptionWithLog(
                    exception,
                    $"Cannot initialise {part.GetType().Name} in the decor '{view.Id}'"
                );
            }
        }
    }

    public void SetPosition(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        Transform.SetWorldPose(position, rotation, scale);
        foreach (var area in Container.GrasslessAreas)
            Location.ClearGrass(area.Bounds);
    }

    public bool ResourceCheckerContainsPoint(Vector3 point) =>
        Contains(Container.ResourceCheckers, point) || Contains(Container.Clearings, point);

    static bool Contains(List<BoxCollider> areas, Vector3 point)
    {
        foreach (var area in areas)
            if (area.Bounds.Contains(point))
                return true;
        return false;
    }

    public void PlaySound()
    {
        StopSound();
        sound = Location.PlaySound(View.Sound, Transform);
    }

    public void StopSound()
    {
        sound?.Stop();
        sound = null;
    }
}

/// <summary>A component inside a decor template that needs the location, such as a lamp that follows a trigger. The decor initialises and disposes it.</summary>
public interface ILocationPart
{
    void Init(LocationController location);
}
