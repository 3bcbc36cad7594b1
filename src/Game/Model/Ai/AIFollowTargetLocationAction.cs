using System.Numerics;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Movement;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Ai;

/// <summary>The chase of an NPC, which goes on round a wall that separates it from a target in reach.</summary>
public sealed class AIFollowTargetLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel target,
    float speedModifier,
    float arrivalIndent
) : FollowTargetLocationAction(description, context, owner, target)
{
    protected override float ArrivalIndent => arrivalIndent;

    protected override float SpeedModifier => speedModifier;

    protected override bool IsShielded(Vector3 from) => WeaponStrike.IsBlocked(from, Target!.GetPosition());
}
