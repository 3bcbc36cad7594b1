using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actions.Interaction;

public sealed class UseQuickSlotLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>The tag of the equipment cell.</summary>
    [DslField("slot")]
    public string SlotId { get; } = node.GetString("slot");
}

/// <summary>Equips or uses the item in a quick slot on its first update.</summary>
public sealed class UseQuickSlotLocationAction(
    UseQuickSlotLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<UseQuickSlotLocationActionDescription>(description, context, owner, target)
{
    readonly TagInventoryCell slot = owner.TaggedEquip[description.SlotId];

    public event Action? OnUse;

    public event Action? OnEquip;

    /// <summary>The view record of the item that was in the slot at the start; null if the slot was empty.</summary>
    public InventoryStackView? InventoryStackView { get; private set; }

    public override void Update(double deltaTime)
    {
        if (InventoryStackView?.UseBehaviour == "equip")
            Equip();
        else
            Use();
        Complete();
    }

    protected override void OnInit() =>
        InventoryStackView = slot.Stack is { } stack ? Context.References.InventoryStackViews[stack.Id] : null;

    void Equip()
    {
        var tags = slot.Stack?.GetDescription().Tags ?? [];
        var destination = Character.TaggedEquip.Values.FirstOrDefault(cell => cell != slot && tags.Contains(cell.Tag));
        if (destination is not null && (destination.IsEmpty || destination.CheckRemove(slot)))
        {
            var (from, to) = (Locate(slot), Locate(destination));
            Character.Equip.DragItemTo(from.Part, from.Cell, Character.Equip, to.Part, to.Cell, create: false);
            OnEquip?.Invoke();
        }
        Use();
    }

    void Use()
    {
        if (
            slot.Stack is not { } stack
            || !ItemUsage.TryUse(new(Context.Player, Context.LocationModel, Character, Character.Equip, stack))
        )
            return;
        GameEventBus.Instance?.Publish(new UseItemEvent(stack.Id));
        OnUse?.Invoke();
    }

    (int Part, int Cell) Locate(IInventoryCell cell) =>
        Character
            .Equip.InventoryParts.Select((part, index) => (Part: index, Cell: part.Cells.ToList().IndexOf(cell)))
            .First(found => found.Cell >= 0);
}
