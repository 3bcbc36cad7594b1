using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Weapons;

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
    public WeaponStatAmountTypes() => Add<BaseWeaponStatAmount>("", "base", "sum", "percent");
}

sealed class WeaponStatAmountViewTypes : TypeTable<IWeaponStatAmountView>
{
    public WeaponStatAmountViewTypes()
    {
        Add<SimpleWeaponStatAmountView>("simple");
        Add<InverseWeaponStatAmountView>("inverse");
        Add<DurabilityWeaponStatAmountView>("durability");
    }
}
