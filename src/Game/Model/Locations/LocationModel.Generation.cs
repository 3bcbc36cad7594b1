using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Ai;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Locations;

// Location generation and character spawning.
public sealed partial class LocationModel
{
    /// <summary>Upper limit per object or avatar type, so that a bad amount cannot hang generation.</summary>
    const int MaxSpawnCount = 2000;

    /// <summary>True until the initial spawn of a new location has completed.</summary>
    public bool IsNewlyGenerated { get; private set; }

    /// <summary>Null after the initial spawn.</summary>
    public InitialAvatarSpawnData? InitialAvatarSpawnData { get; private set; }

    /// <summary>The planned character count, or the actual count after the initial spawn.</summary>
    public int PlannedInitialAvatarCount => InitialAvatarSpawnData?.PlannedTotalCount ?? Characters.Count;

    /// <summary>Populates a new location.</summary>
    public void Init(IEntity player)
    {
        Version = Description.Version;
        Description.CreationReward.Award(this, new Arguments { ["player"] = player });
        var arguments = new Arguments { ["location"] = this };
        foreach (var (id, range) in Description.LocationCampfires)
            Repeat(RandomSource.World.Range(range[0], range[1]), () => Campfires.AddItem(id));
        Populate(Description.ResourceObjects, id => ResourceObjects.AddItem(id));
        Populate(Description.BushObjects, id => BushObjects.AddItem(id));
        foreach (var generator in Description.LocationObjects.Values)
            generator.Generate(LocationObjects, player, arguments);
        // Last, because a creation reward may refer to the other objects.
        Populate(Description.LootObjects, id => LootObjects.Create(id));
        PrepareInitialAvatarSpawnData(player);
        Description.Buildings.Build(Builder, this);
        LastUpdate = Context.TsNow.Now;

        void Populate(OrderedDictionary<string, IAmount> amounts, Action<string> add)
        {
            foreach (var (id, amount) in amounts)
                Repeat(amount.Generate(player, arguments), () => add(id));
        }

        static void Repeat(double count, Action add)
        {
            for (var i = 0; i < Math.Min(count, MaxSpawnCount); i++)
                add();
        }
    }

    public void MarkInitialSpawnCompleted()
    {
        InitialAvatarSpawnData = null;
        IsNewlyGenerated = false;
    }

    /// <summary>Returns the party's members. Throws if the party is unknown.</summary>
    public IReadOnlyList<CharacterModel> GetParty(string id) => parties[id];

    public void AddToParty(string id, CharacterModel character)
    {
        if (GetOrCreateParty(id) is var members && !members.Contains(character))
            members.Add(character);
        character.SetParties(id);
    }

    /// <summary>Spawns an NPC. Returns null if the avatar is unknown.</summary>
    /// <param name="luid">See <see cref="CharacterModel.LocationCharacterId"/>.</param>
    /// <param name="reward">Awarded to the NPC after it spawns.</param>
    /// <param name="initPosition">True if the position is final; otherwise the scene assigns one.</param>
    public CharacterModel? SpawnNpcModel(
        string avatarId,
        Vector3 position,
        float rotation,
        IEntity player,
        string luid = "",
        IReadOnlyList<string>? parties = null,
        OrderedDictionary<string, string>? triggerAssociations = null,
        IBehaviourDescription? behaviour = null,
        IReward? reward = null,
        IArguments? rewardArguments = null,
        bool initPosition = false,
        DataNode? blackboard = null
    )
    {
        if (Characters.CreateAvatar(avatarId, position, player, rotation, luid) is not { } character)
            return null;
        foreach (var party in parties ?? [])
            AddToParty(party, character);
        if (triggerAssociations is not null)
            character.SetTriggerAssociations(triggerAssociations);
        reward?.Award(character, rewardArguments ?? Arguments.None);
        if (behaviour is not null)
            character.SetBehaviour(behaviour, blackboard);
        if (initPosition)
            character.InitPosition();
        return character;
    }

    /// <summary>Plans the initial characters. Called again on load if the location was saved before its first visit.</summary>
    internal void PrepareInitialAvatarSpawnData(IEntity player)
    {
        IsNewlyGenerated = true;
        var entries = new List<InitialAvatarSpawnEntry>();
        foreach (var avatar in Description.Avatars)
            if (avatar.ResolveAmount(player) is > 0 and var count)
                entries.Add(new InitialAvatarSpawnEntry(avatar, Math.Min(count, MaxSpawnCount)));
        InitialAvatarSpawnData = new(entries, Description.UniqueAvatars.Values.Sum(spawns => spawns.Count));
    }

    List<CharacterModel> GetOrCreateParty(string id) =>
        parties.TryGetValue(id, out var party) ? party : parties[id] = [];
}
