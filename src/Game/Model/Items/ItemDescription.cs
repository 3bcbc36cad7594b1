using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items.Tools;

namespace Emberhold.Game.Model.Items;

/// <summary>An item's gameplay category. Stacking is defined by the stack description with the same id.</summary>
public abstract class ItemDescription(string id, DataNode node) : TypedDescription(id, node);

public sealed class ResourceItemDescription(string id, DataNode node) : ItemDescription(id, node);

public sealed class FurnitureItemDescription(string id, DataNode node) : ItemDescription(id, node);

public sealed class FoodItemDescription(string id, DataNode node) : ItemDescription(id, node);

/// <summary>An item that can be worn or held.</summary>
public class EquipItemDescription(string id, DataNode node) : ItemDescription(id, node)
{
    public IEquipBehaviour EquipBehaviour { get; } = node.TryGetDescription<IEquipBehaviour>("equip_behaviour");
}

public class WeaponItemDescription(string id, DataNode node) : EquipItemDescription(id, node)
{
    [DslField(type: "weapons", Required = true)]
    readonly string weapon = node.GetString("weapon");

    public WeaponDescription WeaponDescription => References.Instance.Weapons[weapon];
}

/// <summary>A gathering tool that doubles as a weapon.</summary>
public sealed class GatheringItemDescription(string id, DataNode node) : WeaponItemDescription(id, node)
{
    [DslField(type: "tools", Required = true)]
    readonly string tool = node.GetString("tool");

    public ToolDescription ToolDescription => References.Instance.Tools[tool];
}

sealed class ItemDescriptionTypes : TypeTable<ItemDescription>
{
    public ItemDescriptionTypes()
    {
        Add<ResourceItemDescription>("resource");
        Add<FurnitureItemDescription>("furniture");
        Add<FoodItemDescription>("food");
        Add<EquipItemDescription>("equip");
        Add<WeaponItemDescription>("weapon");
        Add<GatheringItemDescription>("gathering");
    }
}
