using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Progression.Contracts;

/// <summary>The posted contracts and the resources of one board. Each contract occupies the pool it was drawn from.</summary>
public sealed class ContractBoardModel : Entity
{
    readonly OrderedDictionary<string, int> poolsByContract = [];
    readonly Queue<int> freePools;

    /// <summary>Pools whose last draw gave nothing new. They wait for a removal, so that filling the board ends.</summary>
    readonly List<int> parkedPools = [];

    public ContractBoardModel(EntityContext context, ContractBoardDescription description, DataNode saved)
        : base(description.Id, context, saved)
    {
        Description = description;
        Saved.Custom("using_contracts_and_pools", writer => writer.WriteValue(poolsByContract));
        ContractsCollection = Saved.Part(
            "active_contracts",
            node => new ContractsCollection(context.References.ContractDescriptions, node, context.TsNow)
        );
        Resources = AddSaved("resources", node => new ResourceCollection(description.ResourcesDescription, node));
        var pools = Enumerable.Range(0, description.ContractsRewards.Count).ToList();
        var savedPools = saved.TryGetNode("using_contracts_and_pools");
        foreach (var contract in ContractsCollection)
            if (savedPools.GetInt(contract.Id, -1) is var pool && pools.Remove(pool))
                poolsByContract.Add(contract.Id, pool);
        freePools = new Queue<int>(pools);
    }

    public event Action<ContractModel>? OnContractAdded;

    public event Action<ContractModel>? OnBeforeRemoveContract;

    public ContractBoardDescription Description { get; }

    /// <summary>The posted contracts in display order.</summary>
    public ContractsCollection ContractsCollection { get; }

    public IResourceCollection Resources { get; }

    public bool CheckAddContract() =>
        freePools.Count > 0 && Description.NumContracts.Generate(Context.Player) > ContractsCollection.Count;

    public ContractModel? InstantiateContract() => InsertContract(ContractsCollection.Count);

    /// <summary>Draws from the next free pool. Returns null if there is none, or if it yields no new contract.</summary>
    public ContractModel? InsertContract(int index)
    {
        if (!freePools.TryDequeue(out var pool))
            return null;
        if (
            Description.ContractsRewards.GetAt(pool).Value.Award(this, Arguments.None) is not ContractRewardResult drawn
            || ContractsCollection.Any(contract => contract.Id == drawn.ContractId)
        )
        {
            parkedPools.Add(pool);
            return null;
        }
        ContractsCollection.Insert(index, drawn.ContractId);
        poolsByContract.Add(drawn.ContractId, pool);
        SavedFields.MarkChanged();
        OnContractAdded?.Invoke(ContractsCollection[index]);
        return ContractsCollection[index];
    }

    /// <summary>Also resets the contract's quests, so that a later contract can use them.</summary>
    public void RemoveContract(ContractModel contract)
    {
        OnBeforeRemoveContract?.Invoke(contract);
        foreach (var questId in contract.Description.QuestsId)
            Context.Player.Quests()[questId].Reset();
        contract.Reset();
        ContractsCollection.Remove(contract);
        parkedPools.ForEach(freePools.Enqueue);
        parkedPools.Clear();
        if (poolsByContract.Remove(contract.Id, out var pool))
            freePools.Enqueue(pool);
        SavedFields.MarkChanged();
    }
}

/// <summary>The player's boards by id.</summary>
public sealed class ContractBoardModels : OrderedDictionary<string, ContractBoardModel>, IModel
{
    readonly PreservedEntries unknown;

    public ContractBoardModels(EntityContext context, DataNode saved)
    {
        foreach (var (id, board) in context.References.ContractBoardDescriptions)
            Add(id, FactoryManager.Factory.Build<ContractBoardModel>(board.Type, context, board, saved.TryGetNode(id)));
        unknown = new PreservedEntries(saved, ContainsKey);
    }

    public void Serialize(ISerializeWriter writer) => unknown.Write(writer, this);
}

sealed class ContractBoardModelTypes : TypeTable<ContractBoardModel, ContractBoardDescription>
{
    public ContractBoardModelTypes() => Add<ContractBoardModel, ContractBoardDescription>("default");
}
