using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Locations;

/// <summary>
/// Presentation data of a location: terrain, zones, fixed places, sound and light.
/// A zone is (x1, z1, x2, z2) in inclusive chunk indices, a place is (x, yaw, z), and a scaled place is (x, z, yaw, scale),
/// where a scale of 0 is random.
/// </summary>
public sealed class LocationViewDescription(string id, DataNode node) : Description(id)
{
    public const float DefaultGroundSlopeLimit = 30;

    public bool GenerateTerrain { get; } = node.GetBool("generate_terrain", true);

    /// <summary>Candidate points per chunk edge for resources, bushes and characters.</summary>
    public int ObjectsGridResolution { get; } = node.GetInt("objects_grid_resolution");

    [DslField("layer_0_tex_path")]
    public string Layer0TexPath { get; } = node.GetString("layer_0_tex_path");

    [DslField("layer_0_scale", Required = true)]
    public Vector2 Layer0Scale { get; } = node.GetFloatList("layer_0_scale").GetVector2();

    [DslField("layer_1_tex_path")]
    public string Layer1TexPath { get; } = node.GetString("layer_1_tex_path");

    [DslField("layer_1_scale", Required = true)]
    public Vector2 Layer1Scale { get; } = node.GetFloatList("layer_1_scale").GetVector2();

    [DslField("layer_2_tex_path")]
    public string Layer2TexPath { get; } = node.GetString("layer_2_tex_path");

    [DslField("layer_2_scale", Required = true)]
    public Vector2 Layer2Scale { get; } = node.GetFloatList("layer_2_scale").GetVector2();

    /// <summary>A wet layer also enables planar reflections.</summary>
    public string LayerWetTexPath { get; } = node.GetString("layer_wet_tex_path");

    [DslField(Required = true)]
    public Vector2 LayerWetScale { get; } = node.GetFloatList("layer_wet_scale").GetVector2();

    /// <summary>Noise mask that breaks up the transitions between layers.</summary>
    public string LayerMixTexPath { get; } = node.GetString("layer_mix_tex_path");

    [DslField(Required = true)]
    public Vector2 LayerMixScale { get; } = node.GetFloatList("layer_mix_scale").GetVector2();

    public string GrassTexPath { get; } = node.GetString("grass_tex_path");

    public string GrassAlphaPath { get; } = node.GetString("grass_alpha_path");

    /// <summary>Columns and rows of the grass atlas.</summary>
    public List<int> GrassAtlasTiling { get; } = node.GetIntList("grass_atlas_tiling");

    /// <summary>0 to 1.</summary>
    public float GrassDensity { get; } = node.GetFloat("grass_density");

    /// <summary>Grass candidates per chunk edge.</summary>
    public int GrassGridResolution { get; } = node.GetInt("grass_grid_resolution");

    /// <summary>Minimum and maximum size of a tuft.</summary>
    [DslField(Required = true)]
    public Vector2 GrassScale { get; } = node.GetFloatList("grass_scale").GetVector2();

    /// <summary>Maximum offset of a tuft from its grid point, in metres.</summary>
    public float GrassTranslate { get; } = node.GetFloat("grass_translate");

    /// <summary>Chunks without randomly placed objects.</summary>
    public List<Vector4> EmptyZones { get; } = ReadVector4s(node, "empty_zones");

    /// <summary>Chunks for chests and campfires; empty means all.</summary>
    public List<Vector4> LootZones { get; } = ReadVector4s(node, "loot_zones");

    [DslField(type: "loot_objects")]
    public OrderedDictionary<string, List<Vector3>> LootObjectsPlaces { get; } =
        ReadPlaces(node, "loot_objects_places");

    [DslField(type: "resource_objects")]
    public OrderedDictionary<string, List<Vector4>> ResourceObjectsPlaces { get; } =
        node.TryGetNode("resource_objects_places").ToMap(ReadVector4s);

    [DslField(type: "bush_objects")]
    public OrderedDictionary<string, List<Vector4>> BushObjectsPlaces { get; } =
        node.TryGetNode("bush_objects_places").ToMap(ReadVector4s);

    /// <summary>Chunks where characters spawn; empty means all.</summary>
    public List<Vector4> AvatarsZones { get; } = ReadVector4s(node, "avatars_zones");

    /// <summary>Named entrances as (x, yaw, z); "player_spawn" is the default one.</summary>
    public OrderedDictionary<string, Vector3> EntranceSlots { get; } = ReadSlots(node, "entrance_slots");

    /// <summary>Circles kept free of generated objects, as (x, radius, z).</summary>
    public OrderedDictionary<string, Vector3> ClearSlots { get; } = ReadSlots(node, "clear_slots");

    /// <summary>Unused.</summary>
    public OrderedDictionary<string, List<Vector3>> BushObjects { get; } = ReadPlaces(node, "bush_objects");

    /// <summary>Chunks for decor without a fixed place; empty means all.</summary>
    public List<Vector4> DecorZones { get; } = ReadVector4s(node, "decor_zones");

    [DslField(type: "location_decor_object_views")]
    public OrderedDictionary<string, IAmount> DecorObjects { get; } =
        LocationDescription.ReadAmounts(node, "decor_objects");

    [DslField(type: "location_decor_object_views")]
    public OrderedDictionary<string, List<Vector3>> DecorPlaces { get; } = ReadPlaces(node, "decor_places");

    [DslField(type: "random_decor_views")]
    public OrderedDictionary<string, IAmount> RandomDecorObjects { get; } =
        LocationDescription.ReadAmounts(node, "random_decor_objects");

    [DslField(type: "random_decor_views")]
    public OrderedDictionary<string, List<Vector3>> RandomDecorPlaces { get; } =
        ReadPlaces(node, "random_decor_places");

    public List<Vector4> GrasslessZones { get; } = ReadVector4s(node, "grassless_zones");

    /// <summary>The day loop, then the night loop.</summary>
    [DslField(type: "audio_views")]
    public List<string> AmbientSounds { get; } = node.GetStringList("ambient_sounds");

    public List<LocationTriggerViewDescription> LocationTriggers { get; } =
        node.GetNodeList("location_triggers").ConvertAll(static trigger => new LocationTriggerViewDescription(trigger));

    /// <summary>The player's start position at home until the building tutorial is completed.</summary>
    public Vector3 FoundamentTutorialStartPosition { get; } =
        node.GetLeadingVector3("foundament_tutorial_start_position");

    public Vector3 FoundamentTutorialStartRotation { get; } =
        node.GetLeadingVector3("foundament_tutorial_start_rotation");

    [DslField(type: "audio_views")]
    public string MusicTheme { get; } = node.GetString("music_theme");

    /// <summary>Displayed danger rating, 0 to 5.</summary>
    public int Difficulty { get; } = node.GetInt("difficulty");

    /// <summary>The scene to load.</summary>
    [DslField(type: "scene_views")]
    public string Scene { get; } = node.GetString("scene");

    /// <summary>Unused.</summary>
    public bool CanArrive { get; } = node.GetBool("can_arrive", true);

    /// <summary>Tints the ground outside the playable area.</summary>
    public Color32 BorderColor { get; } =
        node.GetByteList("border_color") is { Count: > 0 } color
            ? new Color32(color[0], color[1], color[2])
            : new Color32(0, 25, 44);

    public string GroundShader { get; } = node.GetString("ground_shader", "Tarvex/Terrain");

    public string GrassShader { get; } = node.GetString("grass_shader", "Tarvex/Grass");

    /// <summary>Raises snow drifts. Cannot be combined with <see cref="GroundSwamp"/>.</summary>
    public bool GroundSnow { get; } = node.GetBool("ground_snow");

    /// <summary>Lowers the ground into pools with water and reeds.</summary>
    public bool GroundSwamp { get; } = node.GetBool("ground_swamp");

    /// <summary>Steepest walkable slope in degrees.</summary>
    public float GroundSlopeLimit { get; } = node.GetFloat("ground_slope_limit", DefaultGroundSlopeLimit);

    /// <summary>Asset path of the time-of-day lighting.</summary>
    [DslField("custom_sun_light")]
    public string SunLightSystemData { get; } = node.GetString("custom_sun_light", "SunLightSystemData/Common");

    /// <summary>Name of a fixed lighting that replaces the day cycle; empty for none.</summary>
    [DslField("fixed_sun_light")]
    public string FixedSunLightSystemData { get; } = node.GetString("fixed_sun_light");

    public bool HasRoadSystem { get; } = node.GetBool("has_road_system");

    public bool Snowfall { get; } = node.GetBool("snowfall");

    /// <summary>Characters' breath is visible.</summary>
    public bool Breath { get; } = node.GetBool("breath");

    /// <summary>Selects the footstep sounds.</summary>
    public string TypeLocation { get; } = node.GetString("type_location", "default");

    /// <summary>Forbids deleting stacks from the inventory.</summary>
    public bool DeleteStackLock { get; } = node.GetBool("delete_stack_lock");

    /// <summary>Hunger, thirst and cold affect the player here.</summary>
    public bool IsUserConsumer { get; } = node.GetBool("is_user_consumer", true);

    [DslField("need_ao")]
    public bool NeedAO { get; } = node.GetBool("need_ao");

    /// <summary>Replaces the player's templates; null for no override.</summary>
    [DslField("custom_player_prefab")]
    public GenderTemplates? CustomPlayerTemplate { get; } =
        node.TryGetNode("custom_player_prefab") is { Count: > 0 } templates ? new GenderTemplates(templates) : null;

    /// <summary>Unused.</summary>
    public List<string> Spawners { get; } = node.GetStringList("spawners");

    /// <summary>Fixed hour of the day; negative lets the clock run.</summary>
    public float CustomTime { get; } = node.GetFloat("custom_time", -1);

    /// <summary>Unused.</summary>
    public bool ShowBubble { get; } = node.GetBool("show_bubble");

    /// <summary>The extra scene provides the ground collider and the walkable surface.</summary>
    public bool DisableGroundCollider { get; } = node.GetBool("disable_ground_collider");

    [DslField("disable_xray_camera")]
    public bool DisableXRayCamera { get; } = node.GetBool("disable_xray_camera");

    public bool HeightFogReflection { get; } = node.GetBool("height_fog_reflection");

    /// <summary>An extra scene loaded additively; empty for none.</summary>
    public string SceneId { get; } = node.GetString("scene_id");

    public bool HasCustomTime => CustomTime >= 0;

    public bool HasScene => SceneId != "";

    internal static List<Vector3> ReadVector3s(DataNode node, string key) =>
        ReadRows(node, key, static row => row.GetVector3());

    static List<Vector4> ReadVector4s(DataNode node, string key) => ReadRows(node, key, static row => row.GetVector4());

    static List<T> ReadRows<T>(DataNode node, string key, Func<List<float>, T> read) =>
        node.GetObjectList(key) is { } rows ? [.. rows.Select((_, i) => read(rows.GetFloatList(i)))] : [];

    static OrderedDictionary<string, List<Vector3>> ReadPlaces(DataNode node, string key) =>
        node.TryGetNode(key).ToMap(ReadVector3s);

    static OrderedDictionary<string, Vector3> ReadSlots(DataNode node, string key) =>
        node.TryGetNode(key).ToMap(static (slots, id) => slots.GetFloatList(id).GetVector3());
}

/// <summary>A scene trigger placed in a location.</summary>
public sealed class LocationTriggerViewDescription(DataNode node)
{
    [DslField(type: "location_trigger_views")]
    public string LocationTriggerViewId { get; } = node.GetString("location_trigger_view_id");

    public string TriggerId { get; } = node.GetString("trigger_id");

    [DslField(type: "requirements")]
    public string RequirementId { get; } = node.GetString("requirement_id");

    [DslField(type: "requirements")]
    public string PlayerRequirementId { get; } = node.GetString("player_requirement_id");

    /// <summary>(x, yaw, z).</summary>
    public Vector3 Position { get; } = node.GetVector3("position");
}

public sealed class LocationTriggerObjectView(string id, DataNode node) : Description(id)
{
    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");
}
