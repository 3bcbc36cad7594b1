using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Actors;

/// <summary>Thresholds of needs such as hunger and cold, for which a higher amount is worse.</summary>
public static class NeedExtensions
{
    /// <summary>Infinite if the avatar has no critical amount for the need.</summary>
    public static float CriticalAmount(this CharacterModel character, string need) =>
        character.AvatarDescription.StatCriticals.GetValueOrDefault(need, float.PositiveInfinity);

    public static int NeedMaximum(this IResource need) =>
        need is ConsumableResource consumable ? consumable.Maximum : ((LimitedResource)need).Maximum.ToInt();

    public static bool IsNeedAtMaximum(this IResource need) => Math.Abs(need.GetAmount() - need.NeedMaximum()) < 0.001;
}
