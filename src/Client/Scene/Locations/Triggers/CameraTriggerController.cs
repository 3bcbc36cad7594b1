using Emberhold.Client.Common;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Play;

namespace Emberhold.Client.Scene.Locations.Triggers;

/// <summary>Moves the camera back while a location trigger is set, such as for a ranged enemy.</summary>
public sealed class CameraTriggerController : ControllerBase, ILocationPart
{
    public required string Trigger { get; init; }

    public required float Distance { get; init; }

    public void Init(LocationController location) =>
        UntilDisposed.FollowTrigger(
            location.LocationModel,
            Trigger,
            state =>
                location.Manager.ModelView.CameraModelView.SetCameraDistance(
                    state ? Distance : CameraSystemController.DefaultDistance
                )
        );
}
