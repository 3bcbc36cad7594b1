using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.ModelViews;

/// <summary>A durability change (wear or repair) of an equipped item.</summary>
/// <param name="Type">The tag of its cell.</param>
public sealed record DurabilityParams(string Type, IDurabilityInventoryStack Stack, int OldAmount, int NewAmount);

/// <summary>
/// Exposes a character's equipment to its views. Dispose it with them, or the equipment's events keep it alive.
/// </summary>
public sealed class CharacterModelView : IDisposable
{
    public CharacterModelView(CharacterModel model)
    {
        Model = model;
        foreach (var cell in Equip.Values)
        {
            cell.StackAdded += OnStackAdded;
            cell.StackRemoved += OnStackRemoved;
            if (cell.Stack is IDurabilityInventoryStack worn)
                worn.DurabilityChanged += OnDurabilityChanged;
        }
    }

    /// <summary>Raised when an item is equipped in or removed from the cell.</summary>
    public event Action<TagInventoryCell>? OnEquipmentChanged;

    /// <summary>Raised when the body's appearance changes, for example after a bath.</summary>
    public event Action? UpdateBodyParts;

    public CharacterModel Model { get; }

    /// <summary>The latest durability change of an equipped item.</summary>
    public Selection<DurabilityParams> EquipmentDurability { get; } = new();

    public IReadOnlyDictionary<string, TagInventoryCell> Equip => Model.TaggedEquip;

    public void OnUpdateBodyParts() => UpdateBodyParts?.Invoke();

    /// <summary>
    /// Returns the body part to show for a slot: the equipped item's, else the bare one; -1 if there is none.
    /// </summary>
    public int GetBodypartId(string tag)
    {
        var references = Model.Context.References;
        var cell = Equip[tag];
        return cell.Stack is { } worn
            ? references.InventoryStackViews[worn.Id].Bodypart
            : references
                .InventoryViews.GetValueOrDefault(Model.Equip.InventoryParts[cell.InventoryIndex].Id)
                ?.Cells.GetValueOrDefault(cell.Id)
                ?.Bodypart
                ?? -1;
    }

    public void Dispose()
    {
        foreach (var cell in Equip.Values)
        {
            cell.StackAdded -= OnStackAdded;
            cell.StackRemoved -= OnStackRemoved;
            if (cell.Stack is IDurabilityInventoryStack worn)
                worn.DurabilityChanged -= OnDurabilityChanged;
        }
        UpdateBodyParts = null;
        OnEquipmentChanged = null;
    }

    void OnStackAdded(IInventoryCell cell, IInventoryStack stack)
    {
        if (stack is IDurabilityInventoryStack worn)
            worn.DurabilityChanged += OnDurabilityChanged;
        OnEquipmentChanged?.Invoke((TagInventoryCell)cell);
    }

    void OnStackRemoved(IInventoryCell cell, IInventoryStack stack)
    {
        if (stack is IDurabilityInventoryStack worn)
            worn.DurabilityChanged -= OnDurabilityChanged;
        OnEquipmentChanged?.Invoke((TagInventoryCell)cell);
    }

    void OnDurabilityChanged(IDurabilityInventoryStack stack, int oldDurability, int newDurability)
    {
        foreach (var (tag, cell) in Equip)
            if (cell.Stack == stack)
                EquipmentDurability.Item = new DurabilityParams(tag, stack, oldDurability, newDurability);
    }
}
