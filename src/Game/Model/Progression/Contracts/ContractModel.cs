using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Progression.Contracts;

/// <summary>The state of a contract posted on a board.</summary>
public sealed class ContractModel : ISerializableObject
{
    readonly ITsNow tsNow;
    readonly SavedFields fields;

    // Game time while the contract is on offer; time of the play clock once it has been accepted.
    readonly SavedField<double> activationTime;

    readonly SavedField<bool> activated;
    readonly SavedField<bool> awarded;
    readonly SavedField<bool> isPendingCancellation;

    /// <param name="saved">Empty for a newly posted contract.</param>
    public ContractModel(ContractDescription description, DataNode saved, ITsNow tsNow)
    {
        this.tsNow = tsNow;
        Description = description;
        fields = saved;
        activationTime = fields.Double("activation_time", tsNow.Now);
        activated = fields.Bool("activated").Optional();
        awarded = fields.Bool("awarded").Optional();
        isPendingCancellation = fields.Bool("canceling").Optional();
        var rewardIndexes = fields.IntList("reward_indexes").Value;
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
    public bool Activated => activated.Value;

    /// <summary>True once the player has collected the rewards.</summary>
    public bool Awarded => awarded.Value;

    /// <summary>True if the contract is about to be removed from the board.</summary>
    public bool IsPendingCancellation => isPendingCancellation.Value;

    /// <summary>The rewards picked for this posting.</summary>
    public List<IReward> Rewards { get; } = [];

    /// <summary>The clock of its countdown: an accepted contract waits while the game is paused or closed.</summary>
    public ITsNow Clock => Activated ? tsNow.PlayClock : tsNow;

    /// <summary>Returns the seconds left; negative after expiry.</summary>
    public double GetTimeLeft() => Description.Time - (Clock.Now - activationTime.Value);

    public void SetActivationTime(double ts) => activationTime.Value = ts;

    public bool CheckActivate() => !Activated;

    public void Activate(IEntity player)
    {
        Description.AcceptPlayerReward.Award(player);
        foreach (var quest in Description.QuestsId)
            player.Quests()[quest].Activate();
        SetActivated(true);
        OnActivated?.Invoke(this);
    }

    public bool CheckQuestsCompleted(IEntity player) =>
        Description.QuestsId.TrueForAll(quest => player.Quests()[quest].Completed);

    public bool CheckAward(IEntity player) => Activated && !Awarded && CheckQuestsCompleted(player);

    public void Award(IEntity player, IEntity board)
    {
        Rewards.AwardAll(player, Arguments.None);
        Description.ContractBoardReward.AwardIsolated(board, new Arguments { ["player"] = player });
        awarded.Value = true;
        OnAwarded?.Invoke(this);
    }

    public void MarkAsPendingCancellation()
    {
        isPendingCancellation.Value = true;
        OnMarkedAsCancelled?.Invoke(this);
    }

    /// <summary>Returns the contract to the unaccepted state without restarting its timer.</summary>
    public void Reset()
    {
        SetActivated(false);
        awarded.Value = isPendingCancellation.Value = false;
    }

    public void Serialize(ISerializeWriter writer) => fields.Write(writer);

    void SetActivated(bool value)
    {
        var elapsed = Clock.Now - activationTime.Value;
        activated.Value = value;
        activationTime.Value = Clock.Now - elapsed;
    }
}

sealed class ContractModelTypes : TypeTable<ContractModel, ContractDescription>
{
    public ContractModelTypes() => Add<ContractModel, ContractDescription>("default");
}
