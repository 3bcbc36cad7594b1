using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Stacks;

public delegate void DurabilityInventoryStackHandler(
    IDurabilityInventoryStack stack,
    int oldDurability,
    int newDurability
);

/// <summary>An item with durability.</summary>
public interface IDurabilityInventoryStack : IInventoryStack
{
    /// <summary>Raised before <see cref="IInventoryStack.Changed"/>.</summary>
    event DurabilityInventoryStackHandler? DurabilityChanged;

    DurabilityInventoryStackDescription DurabilityStackDescription { get; }

    int Durability { get; }

    /// <summary>
    /// True if the item is breakable and worn out. The code that reduced its durability must remove it.
    /// </summary>
    bool IsBroken => Durability < 1 && DurabilityStackDescription.Brokeable;

    int GetMaximumDurability();

    /// <summary>Changes the durability, clamped to its range, and returns the unapplied remainder.</summary>
    int AddDurability(int diff);

    int ReduceDurabilityByFractionOfMax(double multiplier);
}

public class DurabilityInventoryStackDescription(string id, DataNode node) : InventoryStackDescription(id, node)
{
    public int MaxDurability { get; } = node.GetInt("max_durability");

    /// <summary>True if the item is destroyed at zero durability; otherwise it is unusable until repaired.</summary>
    public bool Brokeable { get; } = node.GetBool("brokeable", true);
}

public abstract class BaseDurabilityInventoryStack<T>(T description, DataNode saved)
    : InventoryStack<T>(description),
        IDurabilityInventoryStack
    where T : DurabilityInventoryStackDescription
{
    public event DurabilityInventoryStackHandler? DurabilityChanged;

    public DurabilityInventoryStackDescription DurabilityStackDescription => Description;

    public int Durability { get; private set; } =
        Math.Clamp(saved.GetInt("durability", description.MaxDurability), 0, description.MaxDurability);

    public int GetMaximumDurability() => Description.MaxDurability;

    public int AddDurability(int diff)
    {
        var oldDurability = Durability;
        Durability = (int)Math.Clamp((long)oldDurability + diff, 0, GetMaximumDurability());
        if (Durability != oldDurability)
        {
            DurabilityChanged?.Invoke(this, oldDurability, Durability);
            CallChanged();
        }
        return diff + oldDurability - Durability;
    }

    public int ReduceDurabilityByFractionOfMax(double multiplier) =>
        AddDurability(-(GetMaximumDurability() * multiplier).ToInt());

    public override void Merge(IInventoryStack other) { }

    protected override DataNode GetState() => new() { ["durability"] = Durability };
}

public sealed class DurabilityInventoryStack(DurabilityInventoryStackDescription description, DataNode saved)
    : BaseDurabilityInventoryStack<DurabilityInventoryStackDescription>(description, saved);
