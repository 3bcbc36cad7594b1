using System.Numerics;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Combat.Attacks;

/// <summary>An attack that may mark a zone on the ground until its blow lands.</summary>
public interface IDangerZone : ICharacterLocationAction
{
    /// <summary>True once the blow has landed.</summary>
    bool CastCompleted { get; }

    /// <summary>True if the blow does not hit the character who strikes it.</summary>
    bool SparesAttacker => false;

    /// <summary>Checks a point against the marked zone, if there is one.</summary>
    /// <param name="margin">Metres by which the zone is widened.</param>
    bool Endangers(Vector3 point, float margin = 0);
}

public static class DangerZones
{
    /// <summary>
    /// Returns whether a point is in the marked zone of a blow that has not landed yet. A character's own attacks count only if they
    /// do not spare it.
    /// </summary>
    public static bool Contain(BattleContext context, CharacterModel character, Vector3 point)
    {
        foreach (var action in context.LocationModel.Actions.Current)
            if (
                action is IDangerZone { CastCompleted: false } zone
                && (zone.Character != character || !zone.SparesAttacker)
                && zone.Endangers(point)
            )
                return true;
        return false;
    }
}
