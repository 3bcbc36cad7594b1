using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Attacks;

public static class DangerZones
{
    /// <summary>Checks a point against the red zone that announces an attack.</summary>
    public static bool Endangers(this IWeaponAttackLocationAction attack, Vector3 point, float margin)
    {
        var (attacker, offset) = (attack.Character, point - attack.Character.Position);
        var ahead = Vector3.Dot(offset, attacker.Forward);
        return attack.GetDescription() switch
        {
            BombardierWeaponAttackLocationActionDescription volley => (
                (BombardierWeaponAttackLocationAction)attack
            ).Zones.Any(zone => zone.GroundDistance(point) < volley.ShellRadius + margin),
            ChargeWeaponAttackLocationActionDescription charge => ahead > 0
                && ahead < charge.Distance + charge.Radius + margin
                && (offset - attacker.Forward * ahead).OnGround().Length() < charge.Radius + 0.4f + margin,
            ConeWeaponAttackLocationActionDescription cone => offset.Length() < cone.Radius + margin
                && Angles.Between(attacker.Forward, offset) < cone.Angle / 2 + 10,
            RadiusWeaponAttackLocationActionDescription circle => offset.Length() < circle.Radius + margin,
            _ => false,
        };
    }
}
