using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules.Randoms;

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
public sealed class PlayerHealerModel(EntityContext context, SavedFields saved) : IModel
{
    public const int SlotCount = 3;

    // Time of the play clock: the offer waits for a player who quits in her tent.
    readonly SavedField<double> lastTs = saved.Double("last_ts");

    readonly SavedField<bool> completed = saved.Bool("completed");
    readonly List<int> indices = saved
        .IntList("indices")
        .Corrected(static indices => [.. indices.Concat(Enumerable.Repeat(-1, SlotCount)).Take(SlotCount)])
        .Value;

    public event Action? OnComplete;

    /// <summary>Raised with the chosen slot.</summary>
    public event Action<int>? OnSelected;

    /// <summary>The item index in each slot; -1 for an empty one.</summary>
    public IReadOnlyList<int> Indices => indices;

    /// <summary>Game time at which the offer was drawn. Later pauses do not count as time since then.</summary>
    public double LastTs => context.TsNow.ToGameTime(lastTs.Value);

    public bool Completed => completed.Value;

    /// <summary>The chosen slot, or -1. Not saved: a player who quits before the remedy is given may choose again.</summary>
    public int SelectedItem { get; private set; } = -1;

    List<HealerItemDescription> Items => context.References.Healers[HealerDescription.DefaultId].Items;

    /// <summary>Draws a new offer by weight, without replacement.</summary>
    public void Generate()
    {
        if (Items.Count < SlotCount)
            throw new InvalidOperationException("Healer: index not generated.");
        (lastTs.Value, completed.Value, SelectedItem) = (context.TsNow.PlayClock.Now, false, -1);
        List<int> candidates = [.. Enumerable.Range(0, Items.Count)];
        for (var slot = 0; slot < SlotCount; slot++)
        {
            indices[slot] = candidates[
                Weights.Pick(candidates, index => Items[index].Weight, RandomSource.World.Range(0f, 1f))
            ];
            candidates.Remove(indices[slot]);
        }
        SavedFields.MarkChanged();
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
        completed.Value = true;
        OnComplete?.Invoke();
    }

    public void Serialize(ISerializeWriter writer) => saved.Write(writer);
}
