using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Targets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Effects;

/// <summary>
/// Makes trees, roofs and tall scenery see-through where they cover this object on screen, over a wider circle during a fight, and
/// lowers walls to their foot. Applies to materials with the keyword "CUTAWAY".
/// </summary>
public sealed class Cutaway(TargetController enemyRing) : Component, ILateUpdate
{
    const float CalmRadius = 2.4f;
    const float FightRadius = 5f;
    const float MetresPerSecond = 7;

    /// <summary>Seconds that the circle stays wide without a target, so that it does not pulse as an enemy circles.</summary>
    const float FightLinger = 9;

    static readonly int CutawayId = ShaderValues.Id("_Cutaway");
    static readonly int IsBuildingId = ShaderValues.Id("_IsBuilding");

    float radius = CalmRadius;
    double fightEnd;

    public void LateUpdate()
    {
        if (enemyRing.ShowOnTarget)
            fightEnd = World.Time.Now + FightLinger;
        var wanted = World.Time.Now < fightEnd ? FightRadius : CalmRadius;
        radius = radius.MoveTowards(wanted, MetresPerSecond * World.Time.Delta);
        World.Graphics.Values.Set(CutawayId, new Vector4(Transform.Position, radius));
        var isBuilding = GameManager.Instance is { ModelView.BuilderModeModelView.IsBuilderMode: true };
        World.Graphics.Values.Set(IsBuildingId, isBuilding ? 1 : 0);
    }

    protected override void OnDisabled() => World.Graphics.Values.Set(CutawayId, Vector4.Zero);
}
