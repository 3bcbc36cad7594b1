using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Construction.Furniture;

public sealed class DummyBuildingDescription(string id, DataNode node) : FurnitureBuildingDescription(id, node)
{
    [DslField("inventory", "inventories", Required = true)]
    public string InventoryId { get; } = node.GetString("inventory");
}

/// <summary>A mannequin that holds an outfit.</summary>
public sealed class DummyBuilding : FurnitureBuilding<DummyBuildingDescription>
{
    public DummyBuilding(EntityContext context, DummyBuildingDescription description, DataNode saved)
        : base(context, description, saved)
    {
        Inventories = AddProperty("inventories", new Inventories(this, saved.TryGetNode("inventories")));
        Inventories.InventoryChanged += _ => CallChanged();
        Gender = saved.GetInt("gender");
        Pose = saved.GetInt("pose", 1);
    }

    public event Action<int>? OnGenderChanged;

    public event Action<int>? OnPoseChanged;

    public IInventories Inventories { get; }

    /// <summary>0 is male, 1 is female.</summary>
    public int Gender { get; private set; }

    public int Pose { get; private set; }

    public override void Init() => Inventories.AddPart(Description.InventoryId, this);

    public override bool CheckRemove() => Inventories.IsEmpty;

    public void SetGender(int gender)
    {
        if (gender == Gender)
            return;
        Gender = gender;
        CryptoManager.MarkDirtyAndBumpVersion();
        OnGenderChanged?.Invoke(gender);
    }

    public void SetPose(int pose)
    {
        if (pose == Pose)
            return;
        Pose = pose;
        CryptoManager.MarkDirtyAndBumpVersion();
        OnPoseChanged?.Invoke(pose);
    }

    protected override void SerializeState(ISerializeWriter writer)
    {
        writer.WriteKeyValue("inventories", Inventories);
        writer.WriteKeyValue("gender", Gender);
        writer.WriteKeyValue("pose", Pose);
    }
}
