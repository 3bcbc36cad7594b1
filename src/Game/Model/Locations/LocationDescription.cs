using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;
using Emberhold.Game.Model.Resources;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations;

/// <summary>A place that can be travelled to: its ground, what is found there, and how it treats those who come.</summary>
public sealed class LocationDescription(string id, DataNode node) : Description(id)
{
    /// <summary>For the player, each time he arrives.</summary>
    public IReward LoadLocationReward { get; } = node.TryGetDescription<IReward>("load_location_reward");

    /// <summary>For the player, each time he leaves.</summary>
    [DslField("unload_location_reward")]
    public IReward UnLoadLocationReward { get; } = node.TryGetDescription<IReward>("unload_location_reward");

    /// <summary>What the character of the player does when he arrives; empty for nothing.</summary>
    [DslField("load_location_resolver", "location_object_action_resolvers")]
    public string LoadLocationResolverId { get; } = node.GetString("load_location_resolver");

    /// <summary>For the location, when it comes into being.</summary>
    [DslEntityScope(EntityScope.Location)]
    [DslGivesArgument("player")]
    public IReward CreationReward { get; } = node.TryGetDescription<IReward>("creation_reward");

    /// <summary>What all drawing of its ground begins from; -1 for another one each time that it comes into being.</summary>
    public int Seed { get; } = node.GetInt("seed", -1);

    /// <summary>It stays as it was left. Others come into being anew for each visit.</summary>
    public bool Serializable { get; } = node.GetBool("serializable");

    /// <summary>Saves of a lower one are given up, and the location comes into being anew.</summary>
    public int Version { get; } = node.GetInt("version");

    public bool Cold { get; } = node.GetBool("cold");

    /// <summary>Cold that a character gets every second.</summary>
    public double ColdStrength { get; } = node.GetDouble("cold_strength");

    /// <summary>What the cold does every second to whoever cannot get colder.</summary>
    public int ColdDamage { get; } = node.GetInt("cold_damage");

    /// <summary>How often a second the cold is worked out.</summary>
    public float TemperatureRate { get; } = node.GetFloat("temperature_rate", 0.5f);

    /// <summary>Numbers of the location itself.</summary>
    public Descriptions<IResourceDescription> Resources { get; } =
        CreateTypedDescriptions<IResourceDescription>(node.TryGetNode("resources"));

    /// <summary>Corners of the mesh along the edge of a chunk.</summary>
    public int ChunkRes { get; } = node.GetInt("chunk_res");

    /// <summary>Metres along the edge of a chunk.</summary>
    public float ChunkScale { get; } = node.GetFloat("chunk_scale");

    // Those of the border are counted too.
    public int ChunksCountX { get; } = node.GetInt("chunks_count_x");

    public int ChunksCountZ { get; } = node.GetInt("chunks_count_z");

    /// <summary>Chunks on each side in which nobody can walk.</summary>
    public int ChunkBorder { get; } = node.GetInt("chunk_border");

    /// <summary>Metres from the edge within which the player leaves.</summary>
    public float LeaveBorder { get; } = node.GetFloat("leave_border");

    /// <summary>Cells to build on along the edge of a chunk.</summary>
    readonly int chunkGridSize = node.GetInt("chunk_grid_size");

    /// <summary>Cells on each side on which nobody can build.</summary>
    readonly int gridBorder = node.GetInt("grid_border");

    /// <summary>How cells are laid out to build on.</summary>
    public string BuilderGridType { get; } = node.GetString("builder_grid_type");

    /// <summary>Seconds after which what was built has aged; 0 for never.</summary>
    public double BuilderUpdatePeriod { get; } = node.GetDouble("builder_update_period");

    /// <summary>How many of each a new location gets, for its player.</summary>
    [DslField(type: "resource_objects")]
    public OrderedDictionary<string, IAmount> ResourceObjects { get; } = ReadAmounts(node, "resource_objects");

    [DslField(type: "bush_objects")]
    public OrderedDictionary<string, IAmount> BushObjects { get; } = ReadAmounts(node, "bush_objects");

    [DslField(type: "loot_objects")]
    public OrderedDictionary<string, IAmount> LootObjects { get; } = ReadAmounts(node, "loot_objects");

    /// <summary>The least of each that a new location gets, and what it never reaches.</summary>
    [DslField("campfires", "location_campfires")]
    public OrderedDictionary<string, List<int>> LocationCampfires { get; } =
        node.TryGetNode("campfires").ToMap(static (counts, id) => counts.GetIntList(id));

    /// <summary>Who is there at the beginning, by the ids of the avatars.</summary>
    [DslField(type: "avatars_and_variants")]
    public IReadOnlyList<LocationCharacterDescription> Avatars { get; } = ReadAvatars(node.TryGetNode("avatars"));

    /// <summary>The same of those who have places of their own.</summary>
    [DslField(type: "avatars_and_variants")]
    public OrderedDictionary<string, List<UniqueAvatarSpawnData>> UniqueAvatars { get; } =
        node.TryGetNode("unique_avatars")
            .ToMap(
                static (avatars, id) => avatars.GetNodeList(id).ConvertAll(place => new UniqueAvatarSpawnData(place))
            );

    /// <summary>What grows again while the player is away, if the requirement holds for him.</summary>
    [DslField(type: "resource_objects")]
    public HashSet<string> RenewableResourceObjects { get; } = node.GetHashSetList("renewable_resource_objects");

    public IRequirement RenewResourcesRequirement { get; } =
        node.TryGetDescription<IRequirement>("renew_resources_requirement");

    /// <summary>The dead are gone when the player comes back.</summary>
    public bool RemoveDeadCharacters { get; } = node.GetBool("remove_dead_characters");

    /// <summary>How many dead of a kind stay nevertheless; all of them with a number below 0.</summary>
    [DslField(type: "avatars")]
    public OrderedDictionary<string, int> AlwaysShowCorpse { get; } = node.TryGetIntDictionary("always_show_corpse");

    /// <summary>The same for all who still have something on them.</summary>
    public bool SaveWithLoot { get; } = node.GetBool("save_with_loot");

    /// <summary>Where those of a kind are when the player comes back.</summary>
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

    /// <summary>Metres of ground to walk on, with the origin in the middle.</summary>
    public float XRange => ChunkScale * (ChunksCountX - 2 * ChunkBorder);

    public float ZRange => ChunkScale * (ChunksCountZ - 2 * ChunkBorder);

    public float MinBorderX => -MaxBorderX;

    public float MaxBorderX => XRange * 0.5f;

    public float MinBorderZ => -MaxBorderZ;

    public float MaxBorderZ => ZRange * 0.5f;

    /// <summary>Cells to build on.</summary>
    public int GridSizeX => chunkGridSize * (ChunksCountX - 2 * ChunkBorder) - 2 * gridBorder;

    public int GridSizeZ => chunkGridSize * (ChunksCountZ - 2 * ChunkBorder) - 2 * gridBorder;

    public Vector3 GenerateNoiseShiftA(IEntity location) => Generate(location, shiftAX, shiftAY, shiftAZ);

    public float GenerateNoiseScaleA(IEntity location) => (float)scaleA.Generate(location);

    public Vector3 GenerateNoiseShiftB(IEntity location) => Generate(location, shiftBX, shiftBY, shiftBZ);

    public float GenerateNoiseScaleB(IEntity location) => (float)scaleB.Generate(location);

    public Vector3 GenerateNoiseShiftC(IEntity location) => Generate(location, shiftCX, shiftCY, shiftCZ);

    public float GenerateNoiseScaleC(IEntity location) => (float)scaleC.Generate(location);

    /// <summary>Mirrors a point at the border that it is beyond.</summary>
    public Vector3 KeepInsideWorkingArea(Vector3 point) =>
        XRange <= 0 || ZRange <= 0
            ? point
            : new Vector3(MirrorIntoRange(point.X, MaxBorderX), point.Y, MirrorIntoRange(point.Z, MaxBorderZ));

    /// <summary>The middle of a cell to build on.</summary>
    public Vector3 GridPointToReal(int x, int z)
    {
        var cell = ChunkScale / chunkGridSize;
        return new Vector3(cell * (x + 0.5f - GridSizeX * 0.5f), 0, cell * (z + 0.5f - GridSizeZ * 0.5f));
    }

    static float MirrorIntoRange(float value, float border) =>
        Math.Clamp(MathF.Abs(value) > border ? MathF.CopySign(2 * border, value) - value : value, -border, border);

    static Vector3 Generate(IEntity location, IAmount x, IAmount y, IAmount z) =>
        new((float)x.Generate(location), (float)y.Generate(location), (float)z.Generate(location));

    static OrderedDictionary<string, IAmount> ReadAmounts(DataNode node, string key) =>
        node.TryGetNode(key).ToMap(static (counts, id) => counts.GetAmount(id));

    static List<LocationCharacterDescription> ReadAvatars(DataNode avatars) =>
        [
            .. avatars.SelectMany(
                avatar => avatars.GetNodeList(avatar.Key),
                (avatar, node) => new LocationCharacterDescription(avatar.Key, node)
            ),
        ];
}
