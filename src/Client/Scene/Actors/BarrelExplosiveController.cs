using System.Numerics;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Markers;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors;

public sealed class BarrelExplosiveContainer : CharacterContainer
{
    public SfxInstanceController? BurnSfx { get; set; }

    public SfxInstanceController? DestructionSfx { get; set; }

    public Bounds Bounds { get; set; }

    /// <summary>Leads paths around it, since it never steps aside.</summary>
    public NavigationObstacle? Obstacle { get; set; }
}

/// <summary>A character that swells before it bursts.</summary>
public sealed class BlastCharacterContainer : CharacterContainer
{
    /// <summary>Swelling over the normalized wind-up.</summary>
    public Curve BlendShapeAnimationCurve { get; set; } = Curve.EaseInOut;

    public SfxInstanceController? BurnSfx { get; set; }
}

/// <summary>An explosive barrel. It is a character so that it has health and can be attacked.</summary>
public sealed class BarrelExplosiveController : CharacterController
{
    CircleAreaFieldController? zone;
    bool isBurning;

    BarrelExplosiveContainer Barrel => (BarrelExplosiveContainer)CharacterContainer;

    public override float BlastRadius => Model.Weapon.GetStat("radius");

    public override Bounds GetBounds() => Barrel.Bounds with { Center = Model.Position with { Y = 0 } };

    /// <summary>Plays the explosion.</summary>
    public void DestructionSfx()
    {
        HideZone();
        Model.States.Activate("lock_attack");
        Barrel.CharacterMove?.Enabled = false;
        Barrel.MiniMapIconLive?.Active = false;
        Barrel.BurnSfx?.Stop();
        Barrel.DestructionSfx?.Play();
        PlaySound(Manager.References.WeaponViews[Model.Weapon.Id].SelfSound);
    }

    protected internal override void CallOnDead()
    {
        base.CallOnDead();
        Barrel.Obstacle?.Enabled = false;
        if (InitedController)
            DestructionSfx();
        Model.States.Activate("lock_attack");
        Model.States.Activate("hidden");
    }

    protected override void OnChangeRotation(Vector3 rotation)
    {
        if (!InitedController)
            base.OnChangeRotation(rotation);
    }

    protected override void OnHealthChanged(IResource resource, double oldValue, double newValue)
    {
        base.OnHealthChanged(resource, oldValue, newValue);
        if (IsDead || isBurning || newValue >= oldValue)
            return;
        isBurning = true;
        Barrel.BurnSfx?.Play();
        UntilDisposed.Add(HideZone);
        zone = Manager.CacheManager.Take<CircleAreaFieldController>(
            CacheType.Object,
            CircleAreaFieldController.PoolKey
        );
        zone.Init(Model.Position, default, Model.Weapon.AttackDamageTime, BlastRadius, angle: 360, follow: null);
    }

    void HideZone()
    {
        zone?.Dispose();
        zone = null;
    }
}
