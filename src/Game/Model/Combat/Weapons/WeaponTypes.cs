/*
 * Binds the type keys used in data to the classes of the weapon model, with one table per base
 * type. Each constructor fills its table, so a new class needs an Add call in the table of its
 * base type. Keys only have to be told apart within a table: "simple" appears here for both a stat
 * and a view.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Combat.Weapons;

sealed class WeaponHitStateSelectorTypes : TypeTable<WeaponHitStateSelector>
{
    public WeaponHitStateSelectorTypes()
    {
        Add<SerialWeaponHitStateSelector>("serial");
        Add<RandomWeaponHitStateSelector>("random");
    }
}

sealed class WeaponStatTypes : TypeTable<WeaponStatDescription>
{
    public WeaponStatTypes()
    {
        Add<WeaponStatDescription>("", "simple");
        Add<CharacterModifyWeaponStatDescription>("character_modify");
    }
}

sealed class WeaponStatAmountTypes : TypeTable<IWeaponStatAmount>
{
    /// <summary>
    /// All four keys build the same class, so Generate returns the plain weapon stat whichever of
    /// them is used.
    /// </summary>
    public WeaponStatAmountTypes() => Add<BaseWeaponStatAmount>("", "base", "sum", "percent");
}

sealed class WeaponStatAmountViewTypes : TypeTable<IWeaponStatAmountView>
{
    public WeaponStatAmountViewTypes()
    {
        Add<SimpleWeaponStatAmountView>("simple");
        Add<DurabilityWeaponStatAmountView>("durability");
    }
}

sealed class WeaponStackTypes : TypeTable<IInventoryStack, InventoryStackDescription>
{
    public WeaponStackTypes()
    {
        Add<WeaponInventoryStack>("weapon");
        // The second type argument gives this stack a description class of its own.
        Add<UseDurabilityInventoryStack, UseDurabilityInventoryStackDescription>("use_durability");
        Add<OverheatInventoryStack>("overheat_durability");
        Add<CrossBowArrowInventoryStack, CrossBowArrowInventoryStackDescription>("crossbow_arrow");
    }
}

sealed class WeaponEquipBehaviourTypes : TypeTable<IEquipBehaviour>
{
    public WeaponEquipBehaviourTypes() => Add<WeaponEquipBehaviour>("weapon");
}
