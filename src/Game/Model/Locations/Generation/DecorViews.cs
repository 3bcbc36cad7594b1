using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Randoms;

namespace Emberhold.Game.Model.Locations.Generation;

/// <summary>A kind of scenery. Decor is generated with the location and never saved.</summary>
public class LocationDecorObjectView(string id, DataNode node) : TypedDescription(id, node)
{
    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");

    /// <summary>Ambient sound that plays while the decor exists.</summary>
    [DslField(type: "audio_views")]
    public string Sound { get; } = node.GetString("sound");

    /// <summary>Played when a damage trigger fires.</summary>
    [DslField(type: "audio_views")]
    public string ActivationSound { get; } = node.GetString("activation_sound");

    /// <summary>The location trigger that the decor follows or sets.</summary>
    public string TriggerId { get; } = node.GetString("trigger_id");

    public int Damage { get; } = node.GetInt("damage");

    /// <summary>Minimum and maximum yaw in degrees.</summary>
    public Vector2 RotationRandom { get; } = node.GetVector2("rotation_random");

    /// <summary>Maximum offset from the chunk centre, in metres.</summary>
    public float TranslateRandom { get; } = node.GetFloat("translate_random");

    public Vector3 TriggerSize { get; } = node.GetVector3("trigger_size");

    /// <summary>The avatars that the trigger volume reacts to.</summary>
    [DslField(type: "avatars")]
    public HashSet<string> TriggerAvatars { get; } = node.GetHashSetList("trigger_avatars");

    /// <summary>Merges the mesh into its chunk's batch. Only for decor without moving or switched parts.</summary>
    public bool UseCombine { get; } = node.GetBool("use_combine");
}

/// <summary>A door that is open while its trigger is set.</summary>
public sealed class LocationDoorView(string id, DataNode node) : LocationDecorObjectView(id, node)
{
    [DslField(type: "location_objects")]
    public string LocationObjectId { get; } = node.GetString("location_object_id");

    [DslField(type: "terms")]
    public string ClosedNotify { get; } = node.GetString("closed_notify");

    [DslField(type: "requirements")]
    public string RequirementId { get; } = node.GetString("requirement_id", "true_requirement");

    [DslField(type: "prices")]
    public string PriceId { get; } = node.GetString("price_id");

    [DslField(type: "audio_views")]
    public string OpenSound { get; } = node.GetString("open_sound");

    [DslField(type: "audio_views")]
    public string CloseSound { get; } = node.GetString("close_sound");

    /// <summary>"only_closed", "only_openned" or "false"; any other value means always usable.</summary>
    public string UseRule { get; } = node.GetString("use_rule");
}

/// <summary>A set of decor kinds, one of which is chosen for each placement.</summary>
public sealed class RandomDecorView(string id, DataNode node) : Description(id)
{
    [DslField(type: "location_decor_object_views", Required = true)]
    readonly List<string> decorObjects = node.GetStringList("decor_objects");

    public LocationDecorObjectView GetView(References references, RandomModel random) =>
        references.LocationDecorObjectViews[decorObjects[random.FromRange(0, decorObjects.Count, advance: true)]];
}

sealed class DecorViewTypes : TypeTable<LocationDecorObjectView>
{
    public DecorViewTypes()
    {
        Add<LocationDecorObjectView>("");
        Add<LocationDoorView>("door");
    }
}
