/*
 * Turns spawn settings from the data into characters in a location. For each character, Spawn asks
 * the point of interest for a position, snaps it to the ground and navmesh unless the point is
 * fixed, and lets the location create the model. The reward builds the query for this from its
 * arguments and returns the models in its result; other callers bring a query of their own.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Locations.Points;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Ai;

/// <summary>The spawn settings that the "spawn_character" reward and the "spawn_avatar" node share.</summary>
public sealed class NpcSpawn(DataNode node)
{
    [DslField("avatar", "avatars_and_variants")]
    public string AvatarId { get; } = node.GetString("avatar");

    [DslField("point")]
    public IPointOfInterest PointOfInterest { get; } = node.GetDescription<IPointOfInterest>("point");

    public float Rotation { get; } = node.GetFloat("rotation");

    /// <summary>Replaces the avatar's own behaviour.</summary>
    [DslField("behaviour", "behaviours")]
    public string BehaviourId { get; } = node.GetString("behaviour");

    public List<string> Parties { get; } = node.GetStringList("parties");

    /// <summary>
    /// One if the key is absent. Zero or less spawns nobody, as the loop in Spawn is then never
    /// entered.
    /// </summary>
    public int Amount { get; } = node.GetInt("amount", 1);

    /// <summary>
    /// A single instance, handed to every character that is spawned from these settings.
    /// </summary>
    [DslEntityScope(EntityScope.Character), DslGivesArgument]
    public IReward Reward { get; } = node.TryGetDescription<IReward>("reward");

    [DslField("bb")]
    public DataNode BbOverrides { get; } = node.TryGetNode("bb");

    /// <param name="caller">Names the source in error reports.</param>
    public List<CharacterModel> Spawn(in PointQuery query, string caller)
    {
        // Looked up once for the whole group. An unknown id gives the default value instead of an
        // exception, and that is passed on.
        var behaviour = query.Location.Context.References.Behaviours.GetValueOrDefault(BehaviourId);
        List<CharacterModel> spawned = [];
        for (var i = 0; i < Amount; i++)
        {
            // Generated inside the loop, so a point that varies can place each character
            // elsewhere.
            var position = PointOfInterest.Generate(query);
            // A fixed position is used exactly as generated; any other goes through Snap first.
            var character = query.Location.SpawnNpcModel(
                AvatarId,
                PointOfInterest.IsPositionFixed ? position : Snap(position, AvatarId, caller),
                Rotation,
                query.Player,
                parties: Parties,
                behaviour: behaviour,
                reward: Reward,
                initPosition: true,
                blackboard: BbOverrides
            );
            // The result can therefore hold fewer characters than Amount.
            if (character is not null)
                spawned.Add(character);
        }
        return spawned;
    }

    /// <summary>Moves a spawn point onto the ground and the navmesh. A failure is reported and keeps the point.</summary>
    public static Vector3 Snap(Vector3 position, string avatarId, string caller)
    {
        // Grounding comes first, because the navmesh search starts from the grounded height and
        // its fallback returns it.
        position = Agent.Ground(position);
        if (NavMeshHelper.TrySnapToNavMesh(position, NavMeshHelper.SpawnSnapRadius, out var snapped))
            return snapped;
        AnalyticsService.TrackClientError(
            FormattableString.Invariant(
                $"[{caller}] NavMesh snap failed: avatar='{avatarId}' position=({position.X:F1},{position.Z:F1})"
            )
        );
        // This is the grounded position, so its height may differ from the one passed in.
        return position;
    }
}

public sealed record LocationObjectModelsRewardResult(string Type, IReadOnlyList<ILocationObject> Models)
    : RewardResult(Type);

/// <summary>Spawns NPCs. The point is relative to the "character" argument, or to the player without one.</summary>
[DslRequiresArgument("location", "player")]
public sealed class SpawnCharacterReward(DataNode node) : Reward(node)
{
    [DslEmbedded]
    public NpcSpawn Spawn { get; } = new(node);

    /// <summary>
    /// The entity is not used: player and location both come from the arguments, which must hold
    /// them.
    /// </summary>
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var player = arguments.GetEntity("player")!;
        // An entity of another type under "character" becomes null here, and so falls back to the
        // player's character just as a missing key does.
        var owner = arguments.ContainsKey("character") ? arguments.GetEntity("character") as CharacterModel : null;
        var query = new PointQuery(
            player,
            (LocationModel)arguments.GetEntity("location")!,
            owner ?? player.Character(),
            arguments
        );
        return new LocationObjectModelsRewardResult(Type, Spawn.Spawn(query, "SpawnCharacter:reward"));
    }
}

/// <summary>
/// Ties the type name used in the data to the reward class.
/// </summary>
sealed class SpawnRewardTypes : TypeTable<IReward>
{
    public SpawnRewardTypes() => Add<SpawnCharacterReward>("spawn_character");
}
