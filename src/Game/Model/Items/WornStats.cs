using Emberhold.Game.Model.Resources;

namespace Emberhold.Game.Model.Items;

static class WornStats
{
    const int Digits = 7;

    /// <summary>
    /// Changes a stat by what a worn thing does to it. Without rounding, each time that it is put on and taken off would leave
    /// a trace of the last digits, and saves would collect them.
    /// </summary>
    public static void SetWorn(this IResource stat, double amount) => stat.SetAmount(Math.Round(amount, Digits));
}
