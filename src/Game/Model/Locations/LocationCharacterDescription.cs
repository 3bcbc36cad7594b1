using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Locations;

/// <summary>A spawn entry for characters placed at generated positions in a new location.</summary>
/// <param name="id">The avatar id.</param>
public sealed class LocationCharacterDescription(string id, DataNode node) : TypedDescription(id, node)
{
    readonly OrderedDictionary<string, string> triggers = node.TryGetDictionary("triggers");

    /// <summary>Identifies the spawned characters within the location.</summary>
    [DslField("luid")]
    public string LocationCharacterId { get; } = node.GetString("luid");

    [DslEntityScope(EntityScope.Player)]
    public IAmount Amount { get; } = node.GetAmount("amount");

    public List<string> Parties { get; } = node.GetStringList("parties");

    public int ResolveAmount(IEntity player) => Math.Ceiling(Math.Max(Amount.Generate(player), 0)).ToInt();

    /// <summary>Applies trigger aliases and parties to a spawned character.</summary>
    public void ApplySpawnSetup(LocationModel location, CharacterModel character)
    {
        character.SetTriggerAssociations(triggers);
        foreach (var party in Parties)
            location.AddToParty(party, character);
    }
}

sealed class LocationCharacterTypes : TypeTable<LocationCharacterDescription>
{
    public LocationCharacterTypes() => Add<LocationCharacterDescription>("", "common");
}

/// <summary>A fixed spawn point of one character.</summary>
public sealed class UniqueAvatarSpawnData(DataNode node)
{
    [DslField("position", Required = true)]
    public Vector3 Position { get; } = node.GetFloatList("position").GetVector3();

    /// <summary>Euler angles in degrees.</summary>
    [DslField("rotation", Required = true)]
    public Vector3 Rotation { get; } = node.GetFloatList("rotation").GetVector3();

    /// <summary>Initial values for the variables of the avatar's behaviour graph.</summary>
    [DslField("bb")]
    public DataNode BbOverrides { get; } = node.TryGetNode("bb");
}
