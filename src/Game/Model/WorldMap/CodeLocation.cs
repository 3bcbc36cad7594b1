using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Randoms;

namespace Emberhold.Game.Model.WorldMap;

public sealed class CodeLocationDescription(string id, DataNode node) : Description(id)
{
    public int CodeLength { get; } = node.GetInt("code_length");

    /// <summary>Seconds for which a code is valid, and for which an entry unlocks the location.</summary>
    public long Period { get; } = node.GetLong("period");

    [DslEntityScope(EntityScope.Player)]
    public IReward EnterReward { get; } = node.GetDescription<IReward>("enter_reward");

    /// <summary>Fraction of players who are told the code in a period.</summary>
    public double ReceiverProbability { get; } = node.GetDouble("receiver_probability");

    [DslField(type: "global_map_locations")]
    public string GlobalMapLocation { get; } = node.GetString("global_map_location");

    /// <summary>Level indexes that an entry regenerates.</summary>
    public List<int> Levels { get; } = node.GetIntList("levels");

    /// <summary>The quest whose guidance leads to the code. While the lock is closed, all errands behind it begin with that.</summary>
    [DslField(type: "quests")]
    public string KeyQuest { get; } = node.GetString("key_quest");
}

/// <summary>A time lock on a map location. The code is derived from the device's UTC time, so all players share it.</summary>
public sealed class CodeLocation(
    CodeLocationDescription description,
    SavedFields saved,
    ITsNow clock,
    TimeProvider deviceClock
) : IModel
{
    /// <summary>Longest remaining time that is shown as a countdown. A longer one would read like a deadline.</summary>
    public const long MaxCountdownSeconds = 86400;

    // Time of the play clock.
    readonly SavedField<double> lastEnterTs = saved.Double("ts");

    public event Action<bool>? OnUnlocked;

    public CodeLocationDescription Description => description;

    public long GetActualPeriod() =>
        description.Period == 0 ? 0 : deviceClock.GetUtcNow().ToUnixTimeSeconds() / description.Period;

    public List<int> GenerateCode(long seed) =>
        [.. Enumerable.Range(0, description.CodeLength).Select(i => (RandomModel.Sine(seed + i * i) * 10).ToInt())];

    public List<int> GetActualCode() => GenerateCode(GetActualPeriod());

    public bool CheckCode(IEnumerable<int> code) => code.SequenceEqual(GetActualCode());

    public bool CheckReceiver(IEntity player) =>
        RandomModel.Sine(player.Id.Sum(letter => letter) + GetActualPeriod()) > 1 - description.ReceiverProbability;

    /// <summary>Seconds until it locks again; negative once it has.</summary>
    public double SecondsLeft => GetUnlockedTime() - clock.PlayClock.Now;

    /// <summary>Returns the time of the play clock at which it locks again.</summary>
    public double GetUnlockedTime() => lastEnterTs.Value + description.Period;

    public bool CheckUnlocked() => SecondsLeft > 0;

    /// <param name="ts">Game time.</param>
    public void SetLastEnterTs(double ts) => lastEnterTs.Value = clock.ToPlayTime(ts);

    /// <summary>A wrong code does nothing.</summary>
    public void Enter(IEnumerable<int> code, IEntity player, GlobalMapModel map)
    {
        if (!CheckCode(code))
            return;
        SetLastEnterTs(clock.Now);
        description.EnterReward.Award(player);
        foreach (var level in description.Levels)
            map.FreeLocation(description.GlobalMapLocation, level, force: true);
        OnUnlocked?.Invoke(true);
    }

    public void Serialize(ISerializeWriter writer) => saved.Write(writer);
}

public sealed class CodeLocationsCollection : OrderedDictionary<string, CodeLocation>, IModel
{
    public CodeLocationsCollection(Descriptions<CodeLocationDescription> descriptions, DataNode saved, ITsNow clock)
    {
        foreach (var (id, description) in descriptions)
            Add(
                id,
                new CodeLocation(
                    description,
                    saved.TryGetNode("code_locations").TryGetNode(id),
                    clock,
                    TimeProvider.System
                )
            );
    }

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKey("code_locations").WriteDictionaryStart();
        foreach (var (id, location) in this)
            writer.WriteKeyValue(id, location);
        writer.WriteDictionaryEnd();
        writer.WriteDictionaryEnd();
    }
}
