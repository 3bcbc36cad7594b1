using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;
using Emberhold.Game.Model.Characters;

namespace Emberhold.Game.Model.Locations;

/// <summary>Characters of one kind that a new location begins with, wherever there is a place for them.</summary>
/// <param name="id">That of the avatar.</param>
public sealed class LocationCharacterDescription(string id, DataNode node) : Description(id)
{
    readonly OrderedDictionary<string, string> triggers = node.TryGetDictionary("triggers");

    /// <summary>What they are called in this location.</summary>
    [DslField("luid")]
    public string LocationCharacterId { get; } = node.GetString("luid");

    [DslEntityScope(EntityScope.Player)]
    public IAmount Amount { get; } = node.GetAmount("amount");

    public List<string> Parties { get; } = node.GetStringList("parties");

    public int ResolveAmount(IEntity player) => Math.Ceiling(Math.Max(Amount.Generate(player), 0)).ToInt();

    /// <summary>For each of them, when it has come.</summary>
    public void ApplySpawnSetup(LocationModel location, CharacterModel character)
    {
        character.SetTriggerAssociations(triggers);
        foreach (var party in Parties)
            location.AddToParty(party, character);
    }
}

/// <summary>The place of one character who always stands there.</summary>
public sealed class UniqueAvatarSpawnData(DataNode node)
{
    [DslField("position", Required = true)]
    public Vector3 Position { get; } = node.GetFloatList("position").GetVector3();

    /// <summary>In degrees about the three axes.</summary>
    [DslField("rotation", Required = true)]
    public Vector3 Rotation { get; } = node.GetFloatList("rotation").GetVector3();
}
