using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Items;

static class EquipmentStats
{
    const int Digits = 7;

    /// <summary>
    /// Sets a stat after an equipment modifier, rounded so that floating-point error does not accumulate in saves over
    /// equip cycles.
    /// </summary>
    public static void SetRounded(this IResource stat, double amount) => stat.SetAmount(Math.Round(amount, Digits));
}
