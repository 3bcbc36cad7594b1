/*
 * Tracks one contract through being taken, paid and marked for removal, and saves that state. The
 * constructor restores it and settles which reward the player gets from each choice. Activate and
 * Award do not call CheckActivate and CheckAward, so the caller has to ask first. Quest progress
 * is not held here but in the player's part "quests". The methods that change the state end by
 * marking the save as dirty.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Contracts;

/// <summary>What a contract asks of the quests of a player. They are his part "quests".</summary>
public interface IContractQuests : IModel
{
    void Activate(string questId);

    bool IsCompleted(string questId);
}

/// <summary>A contract that hangs on a board, from then until it is taken down.</summary>
public sealed class ContractModel : ISerializableObject
{
    readonly ITsNow tsNow;
    readonly List<int> rewardIndexes;
    double activationTime;

    /// <param name="saved">Nothing for one that is put up now.</param>
    public ContractModel(ContractDescription description, DataNode saved, ITsNow tsNow)
    {
        this.tsNow = tsNow;
        Description = description;
        Activated = saved.GetBool("activated");
        Awarded = saved.GetBool("awarded");
        IsPendingCancellation = saved.GetBool("canceling");
        // Without a saved time the countdown starts now, so a new contract has its full time left.
        activationTime = saved.GetDouble("activation_time", tsNow.Now);
        rewardIndexes = saved.GetIntList("reward_indexes");
        // Saved indexes are matched to the choices by position and kept while they are in range.
        // With a saved [2] and two choices of 2 and 3 rewards, the 2 is out of range and drawn
        // again, and the second choice, which has no index yet, gets one appended.
        foreach (var (i, choice) in description.CompletePlayerReward.Index())
        {
            var count = choice.Rewards.Count;
            if (i == rewardIndexes.Count)
                rewardIndexes.Add(RandomSource.World.Range(0, count));
            else if (rewardIndexes[i] < 0 || rewardIndexes[i] >= count)
                rewardIndexes[i] = RandomSource.World.Range(0, count);
            Rewards.Add(choice.Rewards[rewardIndexes[i]]);
        }
    }

    public event Action<ContractModel>? OnActivated;

    public event Action<ContractModel>? OnAwarded;

    public event Action<ContractModel>? OnMarkedAsCancelled;

    public string Id => Description.Id;

    public ContractDescription Description { get; }

    /// <summary>The player has taken it.</summary>
    public bool Activated { get; private set; }

    /// <summary>He has done it and was paid.</summary>
    public bool Awarded { get; private set; }

    /// <summary>It is about to be taken down.</summary>
    public bool IsPendingCancellation { get; private set; }

    /// <summary>What he gets for it.</summary>
    public List<IReward> Rewards { get; } = [];

    /// <summary>Negative once the time is over.</summary>
    public double GetTimeLeft() => Description.Time - (tsNow.Now - activationTime);

    /// <summary>
    /// Moves the start of the countdown: with a time of 600, a start 100 seconds ago leaves 500.
    /// </summary>
    public void SetActivationTime(double ts)
    {
        activationTime = ts;
        CryptoManager.MarkDirtyAndBumpVersion();
    }

    public bool CheckActivate() => !Activated;

    public void Activate(IEntity player)
    {
        Description.AcceptPlayerReward.Award(player);
        foreach (var quest in Description.QuestsId)
            QuestsOf(player).Activate(quest);
        Activated = true;
        Tell(OnActivated);
    }

    /// <summary>
    /// True for a contract without quests.
    /// </summary>
    public bool CheckQuestsCompleted(IEntity player) =>
        Description.QuestsId.TrueForAll(quest => QuestsOf(player).IsCompleted(quest));

    public bool CheckAward(IEntity player) => Activated && !Awarded && CheckQuestsCompleted(player);

    public void Award(IEntity player, IEntity board)
    {
        foreach (var reward in Rewards)
            reward.Award(player);
        // The board is the one that receives this reward; the player is only passed along as an
        // argument.
        Description.ContractBoardReward.Award(board, new Arguments { ["player"] = player });
        Awarded = true;
        Tell(OnAwarded);
    }

    public void MarkAsPendingCancellation()
    {
        IsPendingCancellation = true;
        Tell(OnMarkedAsCancelled);
    }

    /// <summary>As if nobody had taken it yet. Its time goes on.</summary>
    public void Reset()
    {
        // Raises no event and keeps the reward indexes, so the payment stays the same for whoever
        // takes it next.
        Activated = Awarded = IsPendingCancellation = false;
        CryptoManager.MarkDirtyAndBumpVersion();
    }

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("activation_time", activationTime);
        // A flag is written only when set, because the constructor reads a missing one as false.
        if (Activated)
            writer.WriteKeyValue("activated", true);
        if (Awarded)
            writer.WriteKeyValue("awarded", true);
        if (IsPendingCancellation)
            writer.WriteKeyValue("canceling", true);
        writer.WriteKeyValue("reward_indexes", rewardIndexes);
        writer.WriteDictionaryEnd();
    }

    static IContractQuests QuestsOf(IEntity player) => player.Get<IContractQuests>("quests");

    /// <summary>
    /// Callers set their flag first, so handlers already see the new state.
    /// </summary>
    void Tell(Action<ContractModel>? handler)
    {
        handler?.Invoke(this);
        CryptoManager.MarkDirtyAndBumpVersion();
    }
}
