/*
 * Wraps workbenches as furniture, so that crafting state is saved with the piece and removal
 * depends on the workbench. Ordinary stations and weapon stands attach their workbench once, in
 * the constructor. The shredder instead follows the Attach and Detach calls of its base, and turns
 * workbench changes into rewards while attached. In both cases the constructor restores saved
 * state, and Init is left to set up a new piece.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Construction.Furniture;

public class WorkbenchFurnitureBuildingDescription(string id, DataNode node) : FurnitureBuildingDescription(id, node)
{
    [DslField(type: "workbenches", Required = true)]
    public string Workbench { get; } = node.GetString("workbench");
}

/// <summary>A crafting station. Its workbench stays attached for the life of the piece.</summary>
public class WorkbenchFurnitureBuilding : FurnitureBuilding<WorkbenchFurnitureBuildingDescription>
{
    public WorkbenchFurnitureBuilding(
        EntityContext context,
        WorkbenchFurnitureBuildingDescription description,
        DataNode saved
    )
        : base(context, description, saved)
    {
        // The type of the workbench record, not that of the furniture, decides which IWorkbench is
        // built.
        var record = context.References.Workbenches[description.Workbench];
        Workbench = AddSaved(
            "workbench",
            node => FactoryManager.Factory.Build<IWorkbench>(record.Type, context, record, node)
        );
        // Attached before the subscription below, so a change raised while attaching does not
        // reach CallChanged.
        Workbench.Attach();
        Workbench.Changed += _ => CallChanged();
    }

    public IWorkbench Workbench { get; }

    public override void Init() => Workbench.Init();

    public override bool CheckRemove() => Workbench.CheckRemove();
}

public sealed class WeaponStandFurnitureBuildingDescription(string id, DataNode node)
    : WorkbenchFurnitureBuildingDescription(id, node)
{
    [DslField("unlock")]
    public UnlockDescription UnlockDescription { get; } = new("unlock", node.TryGetNode("unlock"));
}

/// <summary>A lockable crafting station.</summary>
public sealed class WeaponStandFurnitureBuilding : WorkbenchFurnitureBuilding
{
    public WeaponStandFurnitureBuilding(
        EntityContext context,
        WeaponStandFurnitureBuildingDescription description,
        DataNode saved
    )
        : base(context, description, saved)
    {
        // The base constructor has already built and attached the workbench here, whatever the
        // state of the lock. The lock is given the piece's own Saved, not a nested node like the
        // workbench's.
        UnlockModel = AddProperty("unlock", new UnlockModel(description.UnlockDescription, Saved));
        UnlockModel.OnChanged += _ => CallChanged();
    }

    public UnlockModel UnlockModel { get; }
}

public sealed class ShredderBuildingDescription(string id, DataNode node)
    : WorkbenchFurnitureBuildingDescription(id, node)
{
    /// <summary>Awarded to the piece on every workbench change. The "ts" argument is the time its fuel runs out.</summary>
    [DslEntityScope(EntityScope.External), DslGivesArgument("player")]
    public IReward Reward { get; } = node.GetDescription<IReward>("reward");
}

/// <summary>A totem that burns fuel for an effect. Its workbench is attached only while the base is active.</summary>
public sealed class ShredderBuilding : FurnitureBuilding<ShredderBuildingDescription>
{
    /// <summary>
    /// Gates the reward in OnWorkbenchChanged. It is false until the first Attach, so changes
    /// during construction award nothing.
    /// </summary>
    bool isAttached;

    public ShredderBuilding(EntityContext context, ShredderBuildingDescription description, DataNode saved)
        : base(context, description, saved)
    {
        // Demands a fuel workbench record, since the piece always builds a TotemWorkbench and
        // ignores the record's type.
        var record = context.References.Workbenches.Get<FuelWorkbenchDescription>(description.Workbench);
        Workbench = AddSaved("workbench", node => new TotemWorkbench(context, record, node));
        Workbench.Changed += OnWorkbenchChanged;
    }

    public TotemWorkbench Workbench { get; }

    public override void Attach()
    {
        // Set before the workbench attaches, so that changes raised by attaching already award the
        // effect. Attach may be called repeatedly, and each call is passed on to the workbench.
        isAttached = true;
        Workbench.Attach();
    }

    public override void Detach()
    {
        // Cleared first, so that changes raised while detaching are saved but award nothing.
        isAttached = false;
        Workbench.Detach();
    }

    public override void Init() => Workbench.Init();

    /// <summary>
    /// Being empty is not enough: a totem that holds no items but is still working cannot be
    /// removed either.
    /// </summary>
    public override bool CheckRemove() => !Workbench.Working && Workbench.IsEmpty();

    void OnWorkbenchChanged(IWorkbench workbench)
    {
        // Marked before the attachment check, so changes to a detached totem are still saved.
        SavedFields.MarkChanged();
        if (isAttached)
            Description.Reward.Award(
                this,
                new Arguments { ["player"] = Context.Player, ["ts"] = Workbench.GetFuelMaxTs() }
            );
    }
}
