using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Progression.Contracts;

/// <summary>The state of a contract posted on a board.</summary>
public sealed class ContractModel : ISerializableObject
{
    readonly ITsNow tsNow;
    readonly List<int> rewardIndexes;
    double activationTime;

    /// <param name="saved">Empty for a newly posted contract.</param>
    public ContractModel(ContractDescription description, DataNode saved, ITsNow tsNow)
    {
        this.tsNow = tsNow;
        Description = description;
        Activated = saved.GetBool("activated");
        Awarded = saved.GetBool("awarded");
        IsPendingCancellation = saved.GetBool("canceling");
        activationTime = saved.GetDouble("activation_time", tsNow.Now);
        rewardIndexes = saved.GetIntList("reward_indexes");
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

    /// <summary>True once the player has accepted the contract.</summary>
    public bool Activated { get; private set; }

    /// <summary>True once the player has collected the rewards.</summary>
    public bool Awarded { get; private set; }

    /// <summary>True if the contract is about to be removed from the board.</summary>
    public bool IsPendingCancellation { get; private set; }

    /// <summary>The rewards picked for this posting.</summary>
    public List<IReward> Rewards { get; } = [];

    /// <summary>Returns the seconds left; negative after expiry.</summary>
    public double GetTimeLeft() => Description.Time - (tsNow.Now - activationTime);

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
            player.Quests()[quest].Activate();
        Activated = true;
        RaiseAndMarkDirty(OnActivated);
    }

    public bool CheckQuestsCompleted(IEntity player) =>
        Description.QuestsId.TrueForAll(quest => player.Quests()[quest].Completed);

    public bool CheckAward(IEntity player) => Activated && !Awarded && CheckQuestsCompleted(player);

    public void Award(IEntity player, IEntity board)
    {
        Rewards.AwardAll(player, Arguments.None);
        Description.ContractBoardReward.AwardIsolated(board, new Arguments { ["player"] = player });
        Awarded = true;
        RaiseAndMarkDirty(OnAwarded);
    }

    public void MarkAsPendingCancellation()
    {
        IsPendingCancellation = true;
        RaiseAndMarkDirty(OnMarkedAsCancelled);
    }

    /// <summary>Returns the contract to the unaccepted state without restarting its timer.</summary>
    public void Reset()
    {
        Activated = Awarded = IsPendingCancellation = false;
        CryptoManager.MarkDirtyAndBumpVersion();
    }

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("activation_time", activationTime);
        if (Activated)
            writer.WriteKeyValue("activated", true);
        if (Awarded)
            writer.WriteKeyValue("awarded", true);
        if (IsPendingCancellation)
            writer.WriteKeyValue("canceling", true);
        writer.WriteKeyValue("reward_indexes", rewardIndexes);
        writer.WriteDictionaryEnd();
    }

    void RaiseAndMarkDirty(Action<ContractModel>? handler)
    {
        handler?.Invoke(this);
        CryptoManager.MarkDirtyAndBumpVersion();
    }
}

sealed class ContractModelTypes : TypeTable<ContractModel>
{
    public ContractModelTypes() => Add<ContractModel>("default");
}
