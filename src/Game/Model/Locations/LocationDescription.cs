using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations.Events;
using Emberhold.Game.Model.Locations.Generation;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Locations;

/// <summary>The chunk grid of a location, centred on the origin.</summary>
public interface ILocationSizeData
{
    int ChunkRes { get; }

    float ChunkScale { get; }

    int ChunksCountX { get; }

    int ChunksCountZ { get; }

    int ChunkBorder { get; }
}

/// <summary>A location's terrain, contents and climate.</summary>
public sealed class LocationDescription(string id, DataNode node) : Description(id), ILocationSizeData
{
    /// <summary>Awarded to the player on every arrival.</summary>
    public IReward LoadLocationReward { get; } = node.TryGetDescription<IReward>("load_location_reward");

    /// <summary>Awarded to the player on every departure.</summary>
    [DslField("unload_location_reward")]
    public IReward UnLoadLocationReward { get; } = node.TryGetDescription<IReward>("unload_location_reward");

    /// <summary>Resolver run for the player's character on arrival; empty for none.</summary>
    [DslField("load_location_resolver", "location_object_action_resolvers")]
    public string LoadLocationResolverId { get; } = node.GetString("load_location_resolver");

    /// <summary>Awarded to the location when it is generated.</summary>
    [DslEntityScope(EntityScope.Location)]
    [DslGivesArgument("player")]
    public IReward CreationReward { get; } = node.TryGetDescription<IReward>("creation_reward");

    /// <summary>Terrain generation seed; -1 picks a random seed for each generation.</summary>
    public int Seed { get; } = node.GetInt("seed", -1);

    /// <summary>If true, the location is saved; otherwise it is regenerated on every visit.</summary>
    public bool Serializable { get; } = node.GetBool("serializable");

    /// <summary>Saves with a lower version are discarded and the location is regenerated.</summary>
    public int Version { get; } = node.GetInt("version");

    public bool Cold { get; } = node.GetBool("cold");

    /// <summary>Cold gained per second.</summary>
    public double ColdStrength { get; } = node.GetDouble("cold_strength");

    /// <summary>Damage per second at maximum cold.</summary>
    public int ColdDamage { get; } = node.GetInt("cold_damage");

    /// <summary>Temperature updates per second.</summary>
    public float TemperatureRate { get; } = node.GetFloat("temperature_rate", 0.5f);

    /// <summary>Location-scoped numeric resources.</summary>
    public Descriptions<IResourceDescription> Resources { get; } =
        CreateTypedDescriptions<IResourceDescription>(node.TryGetNode("resources"));

    /// <summary>Vertices along a chunk edge.</summary>
    public int ChunkRes { get; } = node.GetInt("chunk_res");

    /// <summary>Length of a chunk edge in metres.</summary>
    public float ChunkScale { get; } = node.GetFloat("chunk_scale");

    // Chunk counts include the border chunks.
    public int ChunksCountX { get; } = node.GetInt("chunks_count_x");

    public int ChunksCountZ { get; } = node.GetInt("chunks_count_z");

    /// <summary>Unwalkable chunks on each side.</summary>
    public int ChunkBorder { get; } = node.GetInt("chunk_border");

    /// <summary>Width of the exit zone in metres.</summary>
    public float LeaveBorder { get; } = node.GetFloat("leave_border");

    /// <summary>The lift to the other levels of the place, if there is one.</summary>
    public Vector3? Lift { get; } = node.ContainsKey("lift") ? node.GetVector3("lift") : null;

    /// <summary>Position of a fire that always burns and that enemies do not guard; null if there is none.</summary>
    public Vector3? Fire { get; } = node.ContainsKey("fire") ? node.GetVector3("fire") : null;

    /// <summary>Null for a place that is never attacked.</summary>
    public LocationAttackDescription? Attack { get; } =
        node.ContainsKey("attack") ? new LocationAttackDescription(node.GetNode("attack")) : null;

    /// <summary>The usual way out, if enemies can bar it.</summary>
    public BarredWayDescription? BarredWay { get; } =
        node.ContainsKey("barred_way") ? new BarredWayDescription(node.GetNode("barred_way")) : null;

    /// <summary>Middle of the ground on which the player's hut stands. Guidance leads there to build.</summary>
    public Vector3 Hut { get; } = node.GetVector3("hut");

    /// <summary>Building cells along a chunk edge.</summary>
    readonly int chunkGridSize = node.GetInt("chunk_grid_size");

    /// <summary>Unbuildable cells on each side.</summary>
    readonly int gridBorder = node.GetInt("grid_border");

    /// <summary>Type key of the building grid.</summary>
    public string BuilderGridType { get; } = node.GetString("builder_grid_type");

    /// <summary>Seconds between building decay updates; 0 disables decay.</summary>
    public double BuilderUpdatePeriod { get; } = node.GetDouble("builder_update_period");

    public BaseLayout Buildings { get; } = new(node.TryGetNode("buildings"));

    /// <summary>Spawn counts by id, evaluated for the player.</summary>
    [DslField(type: "resource_objects")]
    public OrderedDictionary<string, IAmount> ResourceObjects { get; } = ReadAmounts(node, "resource_objects");

    [DslField(type: "bush_objects")]
    public OrderedDictionary<string, IAmount> BushObjects { get; } = ReadAmounts(node, "bush_objects");

    [DslField(type: "loot_objects")]
    public OrderedDictionary<string, IAmount> LootObjects { get; } = ReadAmounts(node, "loot_objects");

    /// <summary>Spawn count range by id: inclusive minimum, exclusive maximum.</summary>
    [DslField("campfires", "location_campfires")]
    public OrderedDictionary<string, List<int>> LocationCampfires { get; } =
        node.TryGetNode("campfires").ToMap(static (counts, id) => counts.GetIntList(id));

    /// <summary>Generators of doors, traps and other objects, by location object id.</summary>
    [DslField(type: "location_objects")]
    public Descriptions<LocationObjectGenerateDescription> LocationObjects { get; } =
        CreateTypedDescriptions<LocationObjectGenerateDescription>(node.TryGetNode("location_objects"));

    /// <summary>Triggers that run while the player is here.</summary>
    public Descriptions<LocationEventDescription> Events { get; } =
        CreateTypedDescriptions<LocationEventDescription>(node.TryGetNode("events"));

    /// <summary>Unused.</summary>
    public List<DataNode> DamageLocation { get; } = node.GetNodeList("damage_location");

    /// <summary>Initial characters by avatar id.</summary>
    [DslField(type: "avatars_and_variants")]
    public IReadOnlyList<LocationCharacterDescription> Avatars { get; } = ReadAvatars(node.TryGetNode("avatars"));

    /// <summary>Initial characters with fixed positions, by avatar id.</summary>
    [DslField(type: "avatars_and_variants")]
    public OrderedDictionary<string, List<UniqueAvatarSpawnData>> UniqueAvatars { get; } =
        node.TryGetNode("unique_avatars")
            .ToMap(
                static (avatars, id) => avatars.GetNodeList(id).ConvertAll(spawn => new UniqueAvatarSpawnData(spawn))
            );

    /// <summary>Resources that regrow between visits if the player meets the renew requirement.</summary>
    [DslField(type: "resource_objects")]
    public HashSet<string> RenewableResourceObjects { get; } = node.GetHashSetList("renewable_resource_objects");

    public IRequirement RenewResourcesRequirement { get; } =
        node.TryGetDescription<IRequirement>("renew_resources_requirement");

    /// <summary>Removes corpses when the player returns.</summary>
    public bool RemoveDeadCharacters { get; } = node.GetBool("remove_dead_characters");

    /// <summary>The number of corpses to keep per avatar id; negative keeps all.</summary>
    [DslField(type: "avatars")]
    public OrderedDictionary<string, int> AlwaysShowCorpse { get; } = node.TryGetIntDictionary("always_show_corpse");

    /// <summary>Keeps corpses that still have loot.</summary>
    public bool SaveWithLoot { get; } = node.GetBool("save_with_loot");

    /// <summary>Positions that characters are reset to when the player returns, by avatar id.</summary>
    [DslField(type: "avatars")]
    public OrderedDictionary<string, Vector3> ResetAvatarPositions { get; } =
        node.TryGetNode("reset_avatar_positions").ToMap(static (points, id) => points.GetFloatList(id).GetVector3());

    [DslField("noise_shift_a_x")]
    readonly IAmount shiftAX = node.GetAmount("noise_shift_a_x", 0);

    [DslField("noise_shift_a_y")]
    readonly IAmount shiftAY = node.GetAmount("noise_shift_a_y", 0);

    [DslField("noise_shift_a_z")]
    readonly IAmount shiftAZ = node.GetAmount("noise_shift_a_z", 0);

    [DslField("noise_scale_a")]
    readonly IAmount scaleA = node.GetAmount("noise_scale_a", 0);

    [DslField("noise_shift_b_x")]
    readonly IAmount shiftBX = node.GetAmount("noise_shift_b_x", 0);

    [DslField("noise_shift_b_y")]
    readonly IAmount shiftBY = node.GetAmount("noise_shift_b_y", 0);

    [DslField("noise_shift_b_z")]
    readonly IAmount shiftBZ = node.GetAmount("noise_shift_b_z", 0);

    [DslField("noise_scale_b")]
    readonly IAmount scaleB = node.GetAmount("noise_scale_b", 0);

    [DslField("noise_shift_c_x")]
    readonly IAmount shiftCX = node.GetAmount("noise_shift_c_x", 0);

    [DslField("noise_shift_c_y")]
    readonly IAmount shiftCY = node.GetAmount("noise_shift_c_y", 0);

    [DslField("noise_shift_c_z")]
    readonly IAmount shiftCZ = node.GetAmount("noise_shift_c_z", 0);

    [DslField("noise_scale_c")]
    readonly IAmount scaleC = node.GetAmount("noise_scale_c", 0);

    /// <summary>Size of the walkable area in metres, centred on the origin.</summary>
    public float XRange => ChunkScale * (ChunksCountX - 2 * ChunkBorder);

    public float ZRange => ChunkScale * (ChunksCountZ - 2 * ChunkBorder);

    public float MinBorderX => -MaxBorderX;

    public float MaxBorderX => XRange * 0.5f;

    public float MinBorderZ => -MaxBorderZ;

    public float MaxBorderZ => ZRange * 0.5f;

    /// <summary>Size of the building grid in cells.</summary>
    public int GridSizeX => chunkGridSize * (ChunksCountX - 2 * ChunkBorder) - 2 * gridBorder;

    public int GridSizeZ => chunkGridSize * (ChunksCountZ - 2 * ChunkBorder) - 2 * gridBorder;

    public bool IsUnique(string avatarId) => UniqueAvatars.ContainsKey(avatarId);

    public Vector3 GenerateNoiseShiftA(IEntity location) => Generate(location, shiftAX, shiftAY, shiftAZ);

    public float GenerateNoiseScaleA(IEntity location) => (float)scaleA.Generate(location);

    public Vector3 GenerateNoiseShiftB(IEntity location) => Generate(location, shiftBX, shiftBY, shiftBZ);

    public float GenerateNoiseScaleB(IEntity location) => (float)scaleB.Generate(location);

    public Vector3 GenerateNoiseShiftC(IEntity location) => Generate(location, shiftCX, shiftCY, shiftCZ);

    public float GenerateNoiseScaleC(IEntity location) => (float)scaleC.Generate(location);

    /// <summary>Reflects a point outside the walkable area back across the border.</summary>
    public Vector3 KeepInsideWorkingArea(Vector3 point) =>
        XRange <= 0 || ZRange <= 0
            ? point
            : new Vector3(MirrorIntoRange(point.X, MaxBorderX), point.Y, MirrorIntoRange(point.Z, MaxBorderZ));

    /// <summary>Returns the world position of a building cell's centre.</summary>
    public Vector3 GridPointToReal(int x, int z)
    {
        var cell = ChunkScale / chunkGridSize;
        return new Vector3(cell * (x + 0.5f - GridSizeX * 0.5f), 0, cell * (z + 0.5f - GridSizeZ * 0.5f));
    }

    /// <summary>Returns the building cell at a world position. It may lie outside the grid.</summary>
    public (int X, int Z) RealToGridPoint(Vector3 position)
    {
        var cell = ChunkScale / chunkGridSize;
        return (ToCell(position.X, GridSizeX), ToCell(position.Z, GridSizeZ));

        int ToCell(float coordinate, int size) => MathF.Floor(coordinate / cell + size * 0.5f).ToInt();
    }

    static float MirrorIntoRange(float value, float border) =>
        Math.Clamp(MathF.Abs(value) > border ? MathF.CopySign(2 * border, value) - value : value, -border, border);

    static Vector3 Generate(IEntity location, IAmount x, IAmount y, IAmount z) =>
        new((float)x.Generate(location), (float)y.Generate(location), (float)z.Generate(location));

    internal static OrderedDictionary<string, IAmount> ReadAmounts(DataNode node, string key) =>
        node.TryGetNode(key).ToMap(static (counts, id) => counts.GetAmount(id));

    static List<LocationCharacterDescription> ReadAvatars(DataNode avatars) =>
        [
            .. avatars.SelectMany(
                avatar => avatars.GetNodeList(avatar.Key),
                (avatar, node) => BuildTypedDescription<LocationCharacterDescription>(avatar.Key, node)
            ),
        ];
}
