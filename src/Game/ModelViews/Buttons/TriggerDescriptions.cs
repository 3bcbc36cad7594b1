/*
 * Turns events on a character into one parameterless callback that makes a button pick its state
 * again. The type table maps type names in the data to classes, and each class reads any ids it
 * needs from its node. Attach looks up its stat, state, target or cell once, subscribes a handler
 * that drops the event's arguments, and returns the action that unsubscribes. The descriptions
 * store no subscription, so the caller must keep that action and run it when done.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.ModelViews.Buttons;

/// <summary>An aspect of the player's character whose changes make a button pick its state again.</summary>
public abstract class TriggerDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Subscribes to the aspect, and returns the action that unsubscribes.</summary>
    public abstract Action Attach(CharacterModel character, Action triggered);
}

public sealed class ResourceTriggerDescription(string id, DataNode node) : TriggerDescription(id, node)
{
    [DslField(type: "stats")]
    readonly string resource = node.GetString("resource");

    public override Action Attach(CharacterModel character, Action triggered)
    {
        var stat = character.Stats[resource];
        // Held in a local so that the returned action removes the same delegate that was added; a
        // second lambda written at the removal would not match it.
        ResourceAmountHandler handler = (_, _, _) => triggered();
        stat.AmountChanged += handler;
        return () => stat.AmountChanged -= handler;
    }
}

public sealed class StateTriggerDescription(string id, DataNode node) : TriggerDescription(id, node)
{
    [DslField("state", "states")]
    readonly string stateId = node.GetString("state");

    public override Action Attach(CharacterModel character, Action triggered)
    {
        var state = character.States[stateId];
        StateHandler handler = _ => triggered();
        state.Changed += handler;
        return () => state.Changed -= handler;
    }
}

/// <summary>Fires on every write of the use or enemy target, even of the same one.</summary>
public sealed class TargetTriggerDescription(string id, DataNode node) : TriggerDescription(id, node)
{
    public override Action Attach(CharacterModel character, Action triggered)
    {
        // The type name picks the target: "use_target" watches the use target, and the other
        // registered name, "enemy_target", falls through to the enemy target.
        var target = Type == "use_target" ? character.UseTarget : character.EnemyTarget;
        SelectedHandler<ILocationObject> handler = (_, _, _) => triggered();
        target.Selected += handler;
        return () => target.Selected -= handler;
    }
}

/// <summary>Watches one inventory cell. A cell that the character lacks never fires.</summary>
public abstract class CellTriggerDescription(string id, DataNode node) : TriggerDescription(id, node)
{
    /// <summary>Fires when a stack is added or removed.</summary>
    protected virtual bool WatchesSwaps => true;

    /// <summary>Fires on the cell's change event, which includes amount and durability.</summary>
    protected virtual bool WatchesChanges => true;

    public sealed override Action Attach(CharacterModel character, Action triggered)
    {
        // With a null cell the conditional subscriptions below do nothing, yet the caller still
        // gets an action that it can run.
        var cell = GetCell(character);
        if (WatchesSwaps)
        {
            cell?.StackAdded += OnSwapped;
            cell?.StackRemoved += OnSwapped;
        }
        if (WatchesChanges)
            cell?.Changed += OnChanged;
        // Removes all three handlers whatever the two flags say, since removing a handler that was
        // not added has no effect.
        return () =>
        {
            cell?.StackAdded -= OnSwapped;
            cell?.StackRemoved -= OnSwapped;
            cell?.Changed -= OnChanged;
        };

        // Captures this call's callback, so the delegates made from it for adding and removing are
        // equal, while those of another Attach call differ and stay subscribed.
        void OnSwapped(IInventoryCell swapped, IInventoryStack stack) => triggered();

        void OnChanged(IInventoryCell changed) => triggered();
    }

    protected abstract IInventoryCell? GetCell(CharacterModel character);
}

public sealed class EquippedWeaponTriggerDescription(string id, DataNode node) : CellTriggerDescription(id, node)
{
    protected override IInventoryCell? GetCell(CharacterModel character) => character.WeaponCell;
}

public sealed class QuickSlotEquippedTriggerDescription(string id, DataNode node) : CellTriggerDescription(id, node)
{
    /// <summary>Tag of the equipment cell.</summary>
    readonly string slot = node.GetString("slot");

    /// <summary>
    /// Equipping or removing a stack triggers, but using up its amount or durability does not.
    /// </summary>
    protected override bool WatchesChanges => false;

    /// <summary>
    /// Gives null when no equipment cell has this tag, which leaves the trigger silent.
    /// </summary>
    protected override IInventoryCell? GetCell(CharacterModel character) =>
        character.TaggedEquip.GetValueOrDefault(slot);
}

sealed class TriggerDescriptionTypes : TypeTable<TriggerDescription>
{
    public TriggerDescriptionTypes()
    {
        Add<ResourceTriggerDescription>("resource");
        Add<StateTriggerDescription>("state");
        Add<TargetTriggerDescription>("use_target", "enemy_target");
        Add<EquippedWeaponTriggerDescription>("change_equiped_weapon");
        // Both names behave alike here, because the cell depends on the node's slot and not on the
        // type name.
        Add<QuickSlotEquippedTriggerDescription>("quick_slot_equipped", "crossbow_slot_equipped");
    }
}
