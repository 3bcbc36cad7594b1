using System.Collections;
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Markers;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Abilities;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actions;

/// <summary>An attack that marks on the ground where it will land.</summary>
public abstract class AreaAttackLocationActionView<TAction> : WeaponAttackLocationActionView<TAction>
    where TAction : IWeaponAttackLocationAction
{
    readonly List<CircleAreaFieldController> fields = [];

    protected float Radius => ((RadiusWeaponAttackLocationActionDescription)Action.GetDescription()).Radius;

    protected override void OnInit()
    {
        var health = Model.Stats[StatIds.Health];
        health.AmountChanged += OnHealthChanged;
        UntilEnd.Add(() => health.AmountChanged -= OnHealthChanged);
        UntilEnd.Add(ReleaseFields);
        base.OnInit();
    }

    protected override void OnHit(bool critical, bool blankShot)
    {
        base.OnHit(critical, blankShot);
        Splash(blankShot);
    }

    protected virtual void Splash(bool blankShot) => Character.CharacterContainer.AttackSplashSfx?.Play();

    protected void MarkCircle(Vector3 position, float radius, float angle = 360, Transform? follow = null) =>
        TakeField().Init(position, Model.Rotation, Action.AttackDamageSpeed, radius, angle, follow);

    protected CircleAreaFieldController TakeField()
    {
        var field = Take<CircleAreaFieldController>(CircleAreaFieldController.PoolKey);
        field.IsHarmless = Character.IsPlayer && Action.SparesAttacker;
        fields.Add(field);
        return field;
    }

    void OnHealthChanged(IResource health, double oldValue, double newValue)
    {
        if (newValue <= 0)
            ReleaseFields();
    }

    void ReleaseFields()
    {
        fields.ForEach(static field => field.Dispose());
        fields.Clear();
    }
}

/// <summary>A circle around the attacker, or a sector in front of it.</summary>
public class RadiusAttackLocationActionView : AreaAttackLocationActionView<IWeaponAttackLocationAction>
{
    protected override void OnStart()
    {
        var cone = Action.GetDescription() as ConeWeaponAttackLocationActionDescription;
        MarkCircle(Model.Position, Radius, cone?.Angle ?? 360);
        base.OnStart();
    }
}

/// <summary>The attacker swells until it bursts.</summary>
public sealed class SelfRadiusAttackLocationActionView : RadiusAttackLocationActionView
{
    protected override void OnStart()
    {
        base.OnStart();
        if (Character.CharacterContainer is not BlastCharacterContainer body)
            return;
        body.BurnSfx?.Play();
        var swelling = body.StartRoutine(Swell(body));
        UntilEnd.Add(() =>
        {
            swelling.Stop();
            body.BurnSfx?.Stop();
            body.MeshRenderer.Swelling = 0;
        });
    }

    IEnumerator Swell(BlastCharacterContainer body)
    {
        for (var time = 0f; !Action.CastCompleted; time += body.World.Time.Delta)
        {
            body.MeshRenderer.Swelling = body.BlendShapeAnimationCurve.Evaluate(time / Action.AttackDamageSpeed);
            yield return null;
        }
        body.MeshRenderer.Swelling = 0;
    }
}

public sealed class GrenadeLauncherWeaponAttackLocationActionView
    : AreaAttackLocationActionView<GrenadeLauncherWeaponAttackLocationAction>
{
    const float ShakePower = 1.5f;

    protected override void OnStart()
    {
        if (Action.StruckWall is not null)
            MarkCircle(Action.WallImpact, Radius);
        else if (!Action.BlankShot)
            MarkCircle(Action.GetTargetPosition(), Radius, follow: TargetView?.Transform);
        base.OnStart();
    }

    protected override void Splash(bool blankShot)
    {
        if (blankShot && Action.StruckWall is null)
            return;
        Explosion.Play(BattleController, blankShot ? Action.WallImpact : Action.GetTargetPosition(), ShakePower);
        base.Splash(blankShot);
    }
}

/// <summary>One circle for each shell, and a burst in each when they land.</summary>
public sealed class BombardierWeaponAttackLocationActionView
    : AreaAttackLocationActionView<BombardierWeaponAttackLocationAction>
{
    protected override void OnStart()
    {
        var radius = ((BombardierWeaponAttackLocationActionDescription)Action.GetDescription()).ShellRadius;
        foreach (var zone in Action.Zones)
            MarkCircle(zone, radius);
        base.OnStart();
    }

    protected override void Splash(bool blankShot)
    {
        foreach (var zone in Action.Zones)
            Character.CharacterContainer.AttackSplashSfx?.Play(zone, Quaternion.Identity, null);
    }
}

/// <summary>Marks the lane, paws the ground, then charges through any character in it.</summary>
public sealed class ChargeWeaponAttackLocationActionView
    : AreaAttackLocationActionView<ChargeWeaponAttackLocationAction>
{
    const int WindUpClip = 0;
    const int RushClip = 1;

    ChargeWeaponAttackLocationActionDescription Charge =>
        (ChargeWeaponAttackLocationActionDescription)Action.GetDescription();

    protected override void OnStart()
    {
        var size = new Vector2(2 * Radius, Action.TelegraphDistance + Radius);
        TakeField().Init(Model.Position, Model.Rotation, Charge.FxTime, size);
        AnimatorController.StartAction(CharacterParameters.AttackSpecial, WindUpClip);
        PlayStartSound(Action.CurrentIndexState);
        Action.OnStartAttack += OnStartAttack;
        UntilEnd.Add(() => Action.OnStartAttack -= OnStartAttack);
    }

    /// <summary>The action reports a hit on every frame of the rush, whether or not it touches a character.</summary>
    protected override void OnHit(bool critical, bool blankShot) { }

    protected override void OnActionComplete()
    {
        AnimatorController.StopActionStance();
        if (Model.IsDead)
            return;
        if (Charge.StopAnimation != "")
            AnimatorController.StartAction(TextHash.Of(Charge.StopAnimation), Charge.StopAnimationIndex);
        Character.CharacterContainer.AttackSplashSfx?.Play();
        BattleController.CameraSystemController.Shake(2, amplitude: 0.15f, frequency: 10);
    }

    void OnStartAttack()
    {
        AnimatorController.StartAction(CharacterParameters.AttackSpecial, RushClip);
        if (Character.CharacterContainer.CharacterMove is not { } mover)
            return;
        var added = ChargeLane.CharacterLayerMask & ~mover.ExcludedLayers;
        mover.ExcludedLayers |= added;
        UntilEnd.Add(() => mover.ExcludedLayers &= ~added);
    }
}

/// <summary>A puddle on the ground, which outlives its attacker.</summary>
public sealed class PlayerDamageAreaStaticLocationActionView
    : LocationActionView<PlayerDamageAreaStaticLocationAction, PlayerDamageAreaStaticLocationActionViewDescription>
{
    protected override void OnInit()
    {
        var puddle = BattleController
            .World.Assets.Find<Template>(ViewDescription.EffectPath)!
            .Create<ToxicPuddleController>(BattleController.LocationController.Object);
        puddle.Transform.Position = Action.Position.OnGround();
        puddle.StartSpread();
        var sound = PlayAtPuddle(ViewDescription.Sound);
        Action.OnDamage += OnDamage;
        UntilEnd.Add(() =>
        {
            Action.OnDamage -= OnDamage;
            sound?.Stop(fadeTime: 0.3f);
            if (puddle.Exists())
                puddle.End();
        });

        void OnDamage() => PlayAtPuddle(ViewDescription.DamageSound);

        ISoundUnit? PlayAtPuddle(string id) => id == "" ? null : Manager.SoundManager?.PlaySound(id, puddle.Transform);
    }
}

sealed class AreaAttackViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public AreaAttackViewTypes()
    {
        Add<RadiusAttackLocationActionView>("radius_attack", "cone_attack", "cone_attack_spawn", "aimed_shot");
        Add<SelfRadiusAttackLocationActionView>("self_radius_attack");
        Add<GrenadeLauncherWeaponAttackLocationActionView>("grenade_launcher_attack");
        Add<BombardierWeaponAttackLocationActionView>("bombardier_attack");
        Add<ChargeWeaponAttackLocationActionView>("charge_attack");
        Add<PlayerDamageAreaStaticLocationActionView>("player_damage_area_static");
    }
}
