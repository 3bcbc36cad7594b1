using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules.Randoms;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Players.Healing;

public sealed class HealerItemDescription(DataNode node)
{
    public float Weight { get; } = node.GetFloat("weight");

    [DslField("actionId", "actions")]
    public string ActionId { get; } = node.GetString("actionId");
}

public sealed class HealerDescription(string id, DataNode node) : Description(id)
{
    public const string DefaultId = "0";

    public List<HealerItemDescription> Items { get; } =
    [.. node.GetNodeList("items").Select(item => new HealerItemDescription(item))];
}

/// <summary>The healer's current offer: three different remedies, of which the player may take one.</summary>
public sealed class PlayerHealerModel : IModel
{
    public const int SlotCount = 3;

    readonly EntityContext context;
    readonly List<int> indices;

    public PlayerHealerModel(EntityContext context, DataNode saved)
    {
        this.context = context;
        (LastTs, Completed) = (saved.GetDouble("last_ts"), saved.GetBool("completed"));
        indices = [.. saved.GetIntList("indices").Concat(Enumerable.Repeat(-1, SlotCount)).Take(SlotCount)];
    }

    public event Action? OnComplete;

    /// <summary>Raised with the chosen slot.</summary>
    public event Action<int>? OnSelected;

    /// <summary>The item index in each slot; -1 for an empty one.</summary>
    public IReadOnlyList<int> Indices => indices;

    /// <summary>Time at which the offer was drawn.</summary>
    public double LastTs { get; private set; }

    public bool Completed { get; private set; }

    /// <summary>The chosen slot, or -1. Not saved: a player who quits before the remedy is given may choose again.</summary>
    public int SelectedItem { get; private set; } = -1;

    List<HealerItemDescription> Items => context.References.Healers[HealerDescription.DefaultId].Items;

    /// <summary>Draws a new offer by weight, without replacement.</summary>
    public void Generate()
    {
        if (Items.Count < SlotCount)
            throw new InvalidOperationException("Healer: index not generated.");
        (LastTs, Completed, SelectedItem) = (context.TsNow.Now, false, -1);
        List<int> candidates = [.. Enumerable.Range(0, Items.Count)];
        for (var slot = 0; slot < SlotCount; slot++)
        {
            indices[slot] = candidates[
                Weights.Pick(candidates, index => Items[index].Weight, RandomSource.World.Range(0f, 1f))
            ];
            candidates.Remove(indices[slot]);
        }
        CryptoManager.MarkDirtyAndBumpVersion();
    }

    /// <summary>Only the first choice of an offer counts.</summary>
    public void SelectItem(int slot)
    {
        if (SelectedItem != -1)
            return;
        SelectedItem = slot;
        OnSelected?.Invoke(slot);
    }

    public string? GetActionId() => SelectedItem == -1 ? null : Items[indices[SelectedItem]].ActionId;

    public void Complete()
    {
        Completed = true;
        CryptoManager.MarkDirtyAndBumpVersion();
        OnComplete?.Invoke();
    }

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("last_ts", LastTs);
        writer.WriteKeyValue("completed", Completed);
        writer.WriteKeyValue("indices", indices);
        writer.WriteDictionaryEnd();
    }
}
