using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Construction.Furniture;

/// <summary>A kind of furniture.</summary>
public class FurnitureBuildingDescription(string id, DataNode node) : BuildingDescription(id, node)
{
    /// <summary>True if the piece is too small to count as an obstacle.</summary>
    public bool IsLittle { get; } = node.GetBool("is_little");

    public bool GetRound { get; } = node.GetBool("get_round");

    /// <summary>The footprint's width in cells.</summary>
    public int SizeX { get; } = node.GetInt("size_x");

    public int SizeZ { get; } = node.GetInt("size_z");

    /// <summary>The most pieces with this count tag that a base may hold; 0 forbids building it.</summary>
    public int MaxAmount { get; } = node.GetInt("max_amount");

    public IFoundamentChecker FoundamentChecker { get; } =
        node.GetDescription<IFoundamentChecker>("foundament_checker");

    /// <summary>Checked on the piece before it is picked up.</summary>
    [DslEntityScope(EntityScope.External)]
    public IRequirement PickUpRequirement { get; } = node.TryGetDescription<IRequirement>("pick_up_requirement");

    /// <summary>Checked on the piece before it takes damage.</summary>
    [DslEntityScope(EntityScope.External)]
    public IRequirement DamageRequirement { get; } = node.TryGetDescription<IRequirement>("damage_requirement");
}

public interface IFurnitureBuilding : IBuilding
{
    FurnitureBuildingDescription FurnitureDescription { get; }

    /// <summary>The rotation index, also available as the "rotation" property. It does not affect the footprint.</summary>
    int Rotation { get; set; }

    bool IsSolid { get; }

    /// <summary>Called when the base becomes active or the piece is added; may be called repeatedly.</summary>
    void Attach();

    void Detach();

    /// <summary>Checks that removing the piece would lose nothing.</summary>
    bool CheckRemove();

    /// <summary>Creates the initial state of a newly placed piece. Not called after a load.</summary>
    void Init();
}

public abstract class FurnitureBuilding<T> : Building, IFurnitureBuilding
    where T : FurnitureBuildingDescription
{
    readonly IntProperty rotation;
    T description;

    protected FurnitureBuilding(EntityContext context, T description, DataNode saved)
        : base(description.Id, context, saved)
    {
        this.description = description;
        SetMaxHealth();
        rotation = AddProperty("rotation", new IntProperty(Saved.Int("rotation").Of(() => Rotation)));
        rotation.Changed += _ => CallChanged();
    }

    public sealed override T Description => description;

    public FurnitureBuildingDescription FurnitureDescription => description;

    public int Rotation
    {
        get => rotation.Value;
        set => rotation.Value = value;
    }

    public bool IsSolid => !description.IsLittle && !IsBroken;

    public virtual void Attach() { }

    public virtual void Detach() { }

    public virtual bool CheckRemove() => true;

    public virtual void Init() { }

    public override void DamageBuilding(IEntity player, IEntity location, int amount, bool awardSiegeReward)
    {
        if (description.DamageRequirement.Check(this))
            base.DamageBuilding(player, location, amount, awardSiegeReward);
    }

    protected void ChangeDescription(T next)
    {
        description = next;
        SetMaxHealth();
    }
}
