/*
 * Binds a scene piece to a location object of its own, stores its trigger id and looks up its two
 * requirements, where an empty id gives null for none.
 */
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Client.Scene.Locations.Triggers;

/// <summary>Base of the scene pieces that write or follow a location trigger, listed in the location's view.</summary>
public abstract class LocationTriggerController : SceneObjectController
{
    public string Trigger { get; private set; } = "";

    public IRequirement? Requirement { get; private set; }

    public IRequirement? PlayerRequirement { get; private set; }

    public abstract bool CheckUse { get; }

    protected virtual string LocationObjectId => "location_trigger";

    public void Init(LocationController location, string triggerId, string requirementId, string playerRequirementId)
    {
        Bind(location, new SimpleLocationObject(LocationObjectId));
        (Trigger, Requirement, PlayerRequirement) = (triggerId, Resolve(requirementId), Resolve(playerRequirementId));
        // Comes last so that overrides can already use the location, the location object and the
        // trigger data.
        OnInit();

        IRequirement? Resolve(string id) => id == "" ? null : location.Manager.References.Requirements[id];
    }

    protected virtual void OnInit() { }
}
