using System.Collections.ObjectModel;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Progression.Contracts;

/// <summary>The ordered, unique contracts of a board.</summary>
public sealed class ContractsCollection : Collection<ContractModel>, ISerializableObject
{
    readonly Descriptions<ContractDescription> descriptions;
    readonly ITsNow tsNow;
    readonly PreservedEntries unknown;

    public ContractsCollection(Descriptions<ContractDescription> descriptions, DataNode saved, ITsNow tsNow)
    {
        this.descriptions = descriptions;
        this.tsNow = tsNow;
        foreach (var (id, _) in saved)
            if (descriptions.TryGetValue(id, out var description))
                Add(new ContractModel(description, saved.GetNode(id), tsNow));
        unknown = new PreservedEntries(saved, descriptions.ContainsKey);
    }

    public void Add(string contractId) => Insert(Count, contractId);

    /// <summary>Posts a new contract at the index.</summary>
    public void Insert(int index, string contractId) =>
        Insert(index, new ContractModel(descriptions[contractId], EmptyRaw.Default, tsNow));

    public void Serialize(ISerializeWriter writer) =>
        unknown.Write(writer, this.Select(static contract => KeyValuePair.Create(contract.Id, contract)));
}
