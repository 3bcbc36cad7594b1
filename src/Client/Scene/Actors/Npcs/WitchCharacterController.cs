using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Framework.Data;
using Emberhold.Platform.Animation;

namespace Emberhold.Client.Scene.Actors.Npcs;

public sealed class WitchCharacterContainer : CharacterContainer
{
    public CharacterAnimatorControllerWitch WitchAnimatorController { get; set; } = null!;

    /// <summary>Darkness over nearness to the player, both from 0 to 1.</summary>
    public Curve Curve { get; set; } = Curve.EaseInOut;

    /// <summary>The lighting at full darkness.</summary>
    public SunLightSystemData SunLightSystemDataToLerp { get; set; } = null!;
}

/// <summary>A boss that darkens the location as the player approaches and loses its hands on location triggers.</summary>
public sealed class WitchCharacterController : CharacterController
{
    const float DarknessRangeSquared = 320;
    const float BrightenPerSecond = 0.1f;

    bool isDimming;

    WitchCharacterContainer Witch => (WitchCharacterContainer)CharacterContainer;

    SunLightSystem Sun => BattleController.SunLightController;

    protected internal override void CallOnDead()
    {
        base.CallOnDead();
        Witch.FxPlaces.ForEach(static place => place.Stop());
        // A corpse that is loaded with its location has burnt already.
        if (InitedController)
            Witch.DeathSplashSfx?.Play();
    }

    protected override void OnInit()
    {
        var cleanup = new Cleanup();
        UntilDisposed.Add(cleanup.Dispose);
        cleanup.Add(Witch.WitchAnimatorController.DestroyHands);
        cleanup.Add(StopDimming);
        CutOnTrigger(cleanup, Witch.WitchAnimatorController.Left, "left_hand_trigger", "cut_left_hand_force");
        CutOnTrigger(cleanup, Witch.WitchAnimatorController.Right, "right_hand_trigger", "cut_right_hand_force");
        Sun.SunLightSystemDataToLerp = Witch.SunLightSystemDataToLerp;
        Sun.NeedLightLerp = isDimming = true;
    }

    protected override void OnUpdate()
    {
        if (!isDimming)
            return;
        if (!IsDead)
            Sun.LightLerpValue = Witch.Curve.Evaluate(
                1 - Vector3.DistanceSquared(Model.Position, BattleController.Character.Position) / DarknessRangeSquared
            );
        else if ((Sun.LightLerpValue -= BrightenPerSecond * World.Time.Delta) <= 0)
            StopDimming();
    }

    void CutOnTrigger(Cleanup cleanup, SeverableHand hand, string triggerKey, string forcesKey)
    {
        var (triggerId, forces) = (
            AvatarView.ParamNode.GetString(triggerKey),
            AvatarView.ParamNode.GetVector3List(forcesKey)
        );
        cleanup.FollowTrigger(BattleController.Location, triggerId, Cut);
        // A hand lost in an earlier fight is only missing.
        if (BattleController.Location.CheckTrigger(triggerId) && RemoveHand())
            hand.SelfRenderer.Enabled = false;

        void Cut(bool isSet)
        {
            if (isSet && RemoveHand())
                Witch.WitchAnimatorController.CutHand(hand, forces, Model.Rotation);
        }

        // Otherwise, showing the body would show the hand again.
        bool RemoveHand() => CharacterContainer.Renderers.Remove(hand.SelfRenderer);
    }

    void StopDimming()
    {
        Sun.NeedLightLerp = isDimming = false;
        Sun.SunLightSystemDataToLerp = null;
        Sun.LightLerpValue = 0;
    }
}
