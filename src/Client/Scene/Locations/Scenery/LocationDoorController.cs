/*
 * Keeps a door's look, sound and usability in step with a trigger of the location. Init publishes
 * the door's texts as properties of its location object, shows the saved state at once and then
 * follows the trigger. Later changes arrive in OnTriggerChanged, which plays the sound and
 * animates through SetOpen. Using the door does not move it directly: whatever sets the trigger
 * does.
 */
using Emberhold.Client.Common.Tweens;
using Emberhold.Game.Model.Locations.Generation;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Scenery;

public sealed class LocationDoorContainer : UseLocationDecorContainer
{
    public List<SceneObject> DoorOpenedObjects { get; } = [];

    public List<SceneObject> DoorClosedObjects { get; } = [];

    /// <summary>Played forwards to open and backwards to close.</summary>
    public List<TweenVector3Animation> TweenAnimations { get; } = [];

    public float TargetSelectorRadius { get; set; } = 1;
}

/// <summary>A door that follows its location trigger. The actions configured for its location object set the trigger.</summary>
public sealed class LocationDoorController : UseDecorControllerBase
{
    bool isOpen;

    public override float Radius => Door.TargetSelectorRadius;

    public override string ControllerTag => "location_door";

    /// <summary>
    /// A rule outside the three listed, an empty one included, leaves the door usable in both
    /// states. The strings must match the view data letter for letter.
    /// </summary>
    public override bool CheckUse =>
        DoorView.UseRule switch
        {
            "only_closed" => !isOpen,
            "only_openned" => isOpen,
            "false" => false,
            _ => true,
        };

    protected override string LocationObjectId => DoorView.LocationObjectId;

    LocationDoorView DoorView => (LocationDoorView)View;

    LocationDoorContainer Door => (LocationDoorContainer)Container;

    public override void Init(LocationController location, LocationDecorObjectView view)
    {
        // Comes first because it sets View and the location object, which the lines below read.
        base.Init(location, view);
        SetText(PropertyKeys.TriggerId, view.TriggerId);
        SetText(PropertyKeys.RequirementId, DoorView.RequirementId);
        SetText(PropertyKeys.PriceId, DoorView.PriceId);
        SetText(PropertyKeys.ClosedNotify, DoorView.ClosedNotify);
        // Runs before the trigger is followed, so isOpen already holds the saved state and a
        // repeated report of it is dropped without a sound.
        SetOpen(LocationModel.CheckTrigger(view.TriggerId), immediately: true);
        FollowTrigger(view.TriggerId, OnTriggerChanged);
    }

    void OnTriggerChanged(bool open)
    {
        if (open == isOpen)
            return;
        Location.PlaySound(open ? DoorView.OpenSound : DoorView.CloseSound, Transform);
        SetOpen(open, immediately: false);
    }

    void SetOpen(bool open, bool immediately)
    {
        isOpen = open;
        Door.DoorOpenedObjects.SetActive(open);
        Door.DoorClosedObjects.SetActive(!open);
        foreach (var tween in Door.TweenAnimations)
            tween.PlayTowards(open, immediately);
    }
}
