/*
 * Models a mannequin whose outfit, gender and pose are all saved with the piece. The constructor
 * restores the three from the saved node, and Init adds the inventory part named by the
 * description, which a new piece needs before anything can be put in it. Changed contents are
 * reported through CallChanged, whereas the two setters store their value and raise their own
 * event.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Construction.Furniture;

public sealed class DummyBuildingDescription(string id, DataNode node) : FurnitureBuildingDescription(id, node)
{
    [DslField("inventory", "inventories", Required = true)]
    public string InventoryId { get; } = node.GetString("inventory");
}

/// <summary>A mannequin that holds an outfit.</summary>
public sealed class DummyBuilding : FurnitureBuilding<DummyBuildingDescription>
{
    readonly SavedField<int> gender;
    readonly SavedField<int> pose;

    public DummyBuilding(EntityContext context, DummyBuildingDescription description, DataNode saved)
        : base(context, description, saved)
    {
        Inventories = AddSaved("inventories", node => new Inventories(this, node));
        Inventories.InventoryChanged += _ => CallChanged();
        gender = Saved.Int("gender");
        // A piece without a saved pose starts at 1, not 0.
        pose = Saved.Int("pose", 1);
    }

    public event Action<int>? OnGenderChanged;

    public event Action<int>? OnPoseChanged;

    public IInventories Inventories { get; }

    /// <summary>0 is male, 1 is female.</summary>
    public int Gender => gender.Value;

    public int Pose => pose.Value;

    public override void Init() => Inventories.AddPart(Description.InventoryId, this);

    /// <summary>
    /// Blocks removal while an outfit is stored, because the contents would be lost with the piece.
    /// </summary>
    public override bool CheckRemove() => Inventories.IsEmpty;

    public void SetGender(int gender)
    {
        if (gender == Gender)
            return;
        this.gender.Value = gender;
        OnGenderChanged?.Invoke(gender);
    }

    public void SetPose(int pose)
    {
        if (pose == Pose)
            return;
        this.pose.Value = pose;
        OnPoseChanged?.Invoke(pose);
    }
}
