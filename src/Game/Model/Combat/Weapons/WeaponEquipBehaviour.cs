using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Combat.Weapons;

/// <summary>Applies a weapon's stat bonuses while it is equipped.</summary>
public sealed class WeaponEquipBehaviour : EquipBehaviour
{
    public WeaponEquipBehaviour(DataNode _) { }

    protected override bool NeedsDurability => true;

    protected override void Begin(IEntity entity, IInventoryStack stack) =>
        (stack as WeaponInventoryStack)?.Equip(entity);

    protected override void End(IEntity entity, IInventoryStack stack) =>
        (stack as WeaponInventoryStack)?.Unequip(entity);
}
