/*
 * Decides whether a character may gather from a resource, take up another weapon or use the item
 * in an equipment slot. The base class calls OnCheck. On a refusal several checkers here first
 * hand the reasoner a cause of their own, and the base class then adds the speech of the data
 * record, if it has one. The slot checkers build on each other: QuickSlotEmptyChecker finds the
 * stack, and its subclasses narrow the test through Accepts and replace the Reason text.
 * ItemCheckerTypes ties the type names used in data to the classes.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Locations.Checkers;

public sealed class ResourceObjectNotEmpty(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// A target that is null or of another type throws in TargetAs instead of failing the check.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) => args.TargetAs<ResourceObjectModel>().CanUse;
}

public sealed class ToolForLocationResourceChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => CheckTool(args);

    /// <summary>
    /// Static, so that other code can run the same test without a checker record. On failure it
    /// adds the tool to show to the reasoner.
    /// </summary>
    internal static bool CheckTool(in CheckArgs args)
    {
        var resource = args.TargetAs<ResourceObjectModel>().Description;
        if (resource.ToolFinder.CheckTool(args.Character))
            return true;
        // The tool named by the resource's view takes precedence. A missing view or an empty name
        // falls back to the first tool the finder accepts for this character.
        var hint = args.Context.References.ResourceObjectViews.GetValueOrDefault(resource.Id)?.Tool;
        args.Reasoner.AddRequiredTool(
            string.IsNullOrEmpty(hint) ? resource.ToolFinder.GetFirstAcceptableToolId(args.Character) : hint
        );
        return false;
    }
}

public sealed class InventoryForLocationResourceChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => CheckInventory(args);

    /// <summary>
    /// RequireRoom hands the result of the requirement back unchanged, so the reason and the return
    /// value cannot disagree.
    /// </summary>
    internal static bool CheckInventory(in CheckArgs args) =>
        args.Reasoner.RequireRoom(
            args.TargetAs<ResourceObjectModel>().Description.InventoryRequirement.Check(args.Character)
        );
}

/// <summary>Passes if the weapon in hand can be stowed.</summary>
public sealed class LyingMinigunObjectChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// A free cell is needed only if a weapon is in hand. Without a weapon cell, or with an empty
    /// one, full inventories pass too.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) =>
        args.Reasoner.RequireRoom(
            args.Character.WeaponCell?.Stack is null || args.Character.Inventories.FreeCellsCount() > 0
        );
}

/// <summary>Despite its name, passes if the slot holds an item.</summary>
public class QuickSlotEmptyChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>The tag of the equipment cell.</summary>
    readonly string slot = node.GetString("slot");

    /// <summary>
    /// Passed to the reasoner as it stands when the slot is empty or Accepts refuses, so one text
    /// has to cover both cases.
    /// </summary>
    protected virtual string Reason => "equip cell is empty";

    /// <summary>
    /// Called only with a stack that is present; an empty slot has failed before.
    /// </summary>
    protected virtual bool Accepts(IInventoryStack stack, in CheckArgs args) => true;

    /// <summary>
    /// Sealed so that subclasses cannot skip the test for an empty slot or the reason; they vary
    /// Accepts and Reason instead.
    /// </summary>
    protected sealed override bool OnCheck(in CheckArgs args)
    {
        if (args.Character.TaggedEquip[slot].Stack is { } stack && Accepts(stack, args))
            return true;
        args.Reasoner.AddReason(Reasons.HighPriority, Reason);
        return false;
    }
}

public sealed class QuickSlotItemThrowableChecker(string id, DataNode node) : QuickSlotEmptyChecker(id, node)
{
    protected override string Reason => "equip item is not throwable or cell empty";

    protected override bool Accepts(IInventoryStack stack, in CheckArgs args) =>
        stack.GetDescription().ThrowDataDescription is not null;
}

/// <summary>Fails while using the slot's item would change nothing.</summary>
public class QuickSlotItemNeededChecker(string id, DataNode node) : QuickSlotEmptyChecker(id, node)
{
    protected override string Reason => "equip item is not needed";

    /// <summary>
    /// An item that is not useable passes, because the question of need does not arise for it. For
    /// the others the item's use behaviour decides.
    /// </summary>
    protected override bool Accepts(IInventoryStack stack, in CheckArgs args) =>
        stack.GetDescription() is not { Useable: true } item
        || item.UseBehaviour.Check(
            new ItemUse(args.Player, args.Location, args.Character, args.Character.Equip, stack)
        );
}

/// <summary>Fails while an earlier use of the slot's item still works and excludes another.</summary>
public sealed class QuickSlotItemReadyChecker(string id, DataNode node) : QuickSlotItemNeededChecker(id, node)
{
    protected override string Reason => "equip item is still at work";

    /// <summary>
    /// Fails only if both hold: the use would change nothing and the earlier use is still at work.
    /// UseBehaviour is read here only after the base has refused, which it does for useable items
    /// alone.
    /// </summary>
    protected override bool Accepts(IInventoryStack stack, in CheckArgs args) =>
        base.Accepts(stack, args) || !stack.GetDescription().UseBehaviour.IsAtWork(args.Character);
}

sealed class ItemCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public ItemCheckerTypes()
    {
        Add<ResourceObjectNotEmpty>("resource_object_not_empty", "use_resource_selection");
        Add<ToolForLocationResourceChecker>("tool_for_resource");
        Add<InventoryForLocationResourceChecker>("inventory_for_resource");
        Add<LyingMinigunObjectChecker>("use_lying_minigun");
        Add<QuickSlotEmptyChecker>("quick_slot_empty", "crossbow_slot_empty");
        Add<QuickSlotItemThrowableChecker>("quick_slot_item_throwable", "crossbow_slot_item_throwable");
        Add<QuickSlotItemReadyChecker>("quick_slot_item_ready");
        Add<QuickSlotItemNeededChecker>("quick_slot_item_needed");
    }
}
