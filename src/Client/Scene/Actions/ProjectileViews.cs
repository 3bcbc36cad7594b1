using System.Numerics;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Props;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Projectiles;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actions;

/// <summary>Aims for as long as the action charges, and looses when it launches the arrow.</summary>
public abstract class ArrowAttackLocationActionView<TAction> : WeaponAttackLocationActionView<TAction>
    where TAction : ArrowAttackLocationAction
{
    const int DrawSound = 0;
    const int ReleaseSound = 1;
    const double NockSeconds = 0.3;

    /// <summary>Seconds of holding the attack key after which a notice says that the shot leaves on release.</summary>
    const double HintSeconds = 2.5;

    ArrowController? heldArrow;
    bool hasHinted;

    protected sealed override void OnStart()
    {
        Action.OnArrowLaunched += OnArrowLaunched;
        UntilEnd.Add(() =>
        {
            Action.OnArrowLaunched -= OnArrowLaunched;
            if (Action.IsBlocked && Character.IsPlayer)
                NotifyBad("notify_shot_blocked");
        });
        Aim();
        PlayStartSound(DrawSound);
    }

    protected override void OnActionComplete()
    {
        if (!Action.ShotComplete)
            OnAborted();
    }

    protected abstract void Aim();

    protected abstract void Loose();

    /// <summary>
    /// Shows an arrow in the right hand from shortly after the start until the shot, a notice after a long hold, and to the player the
    /// draw as a bar, which stays full while the shot is held back.
    /// </summary>
    protected void ShowDraw()
    {
        if (Character.IsPlayer)
            ShowProgress(Action.Description.MinChargeTime);
        ObserveUpdate(_ => Nock());
        ObserveUpdate(_ => HintAtRelease());
        UntilEnd.Add(ReturnArrow);
    }

    void OnArrowLaunched(ArrowLocationAction arrow)
    {
        ReturnArrow();
        Loose();
        PlayStartSound(ReleaseSound);
    }

    void Nock()
    {
        if (heldArrow is not null || Action.ShotComplete || Action.ElapsedTime < NockSeconds)
            return;
        heldArrow = Take<ArrowController>(ArrowController.PoolKey);
        heldArrow.Hold(AnimatorController.RightHandTransform ?? Character.Transform);
    }

    void HintAtRelease()
    {
        if (hasHinted || Action.ShotComplete || Action.ElapsedTime < HintSeconds || !Character.IsPlayer)
            return;
        hasHinted = true;
        NotifyBad("notify_let_go_to_shoot");
    }

    void ReturnArrow()
    {
        heldArrow?.Dispose();
        heldArrow = null;
    }
}

public sealed class BowLocationActionView : ArrowAttackLocationActionView<BowAttackLocationAction>
{
    protected override void Aim()
    {
        AnimatorController.FullStopRangeAttackAnimation();
        AnimatorController.AttackSpeed = Action.GetAttackSpeedModifier();
        AnimatorController.Attack(Action.HitState);
        ShowDraw();
        Action.OnOverchargeStarted += OnOverchargeStarted;
        UntilEnd.Add(() =>
        {
            Action.OnOverchargeStarted -= OnOverchargeStarted;
            // A stun or a window also releases the button.
            if (Action.IsReleasedEarly && Character.IsPlayer && !Model.States[StateIds.Stun].Activated && !Ui.IsCovered)
                NotifyBad("notify_hold_to_draw");
        });
    }

    protected override void Loose() => AnimatorController.FireRangeAttackAnimation(Action.HitState);

    void OnOverchargeStarted() => AnimatorController.StartOverchargeAnimation(Action.HitState);
}

public sealed class CrossBowAttackLocationActionView : ArrowAttackLocationActionView<CrossBowWeaponAttackLocationAction>
{
    const double RecoilSeconds = 0.15;

    protected override void Aim()
    {
        // A shot that never strikes holds the first frame of the clip, which is the aim.
        PlayAttack(double.PositiveInfinity);
        ShowDraw();
    }

    protected override void Loose() => PlayAttack(RecoilSeconds);

    protected override void OnActionComplete()
    {
        if (!Action.ShotComplete)
            AnimatorController.StopActionStance();
    }
}

/// <summary>Swaps the held weapon for the belt crossbow for one shot.</summary>
public sealed class UseCrossbowSlotLocationActionView : ArrowAttackLocationActionView<UseCrossbowSlotLocationAction>
{
    string boltId = "";

    protected override void Aim()
    {
        boltId = Model.TaggedEquip[Action.SlotId].Stack?.Id ?? "";
        AnimatorController.Hands.SetWeapon(WeaponView.PoolId, Character, null, isUi: false, updateActionStance: true);
        AnimatorController.UseCrossbow();
        UntilEnd.Add(() => Character.UpdateCurrentWeapon());
    }

    protected override void Loose()
    {
        AnimatorController.Hands.PlayWeaponSfx(Action.HitState, null, blankShot: true);
        NotifyIfUsedUp(Action.SlotId, boltId);
    }
}

/// <summary>Carries an arrow along its flight and leaves it stuck in the ground.</summary>
public abstract class ArrowLocationActionView<TAction> : LocationActionView<TAction, ArrowLocationActionViewDescription>
    where TAction : ArrowLocationAction
{
    ArrowController arrow = null!;

    protected override void OnInit()
    {
        arrow = UntilEnd.Add(Take<ArrowController>(ArrowController.PoolKey));
        Fly(Action.Position);
        Action.OnArrowPositionChanged += Fly;
        Action.OnTargetReached += OnTargetReached;
        UntilEnd.Add(() =>
        {
            Action.OnArrowPositionChanged -= Fly;
            Action.OnTargetReached -= OnTargetReached;
        });
    }

    protected virtual void Land(Quaternion rotation) =>
        Take<AttachedArrowFx>(AttachedArrowFx.PoolKey)
            .Init(
                null,
                Action.Position with
                {
                    Y = ViewDescription.AttachHeight,
                },
                rotation * Angles.ToRotation(20, 0, 0),
                ViewDescription.AttachTime
            );

    void Fly(Vector3 position) => arrow.Fly(position, Action.TargetPosition);

    void OnTargetReached() => Land(arrow.Transform.Rotation);
}

public sealed class ArrowLocationActionView : ArrowLocationActionView<ArrowLocationAction>;

/// <summary>An arrow that sticks in a character or glances off its armour.</summary>
public sealed class HitTargetArrowLocationActionView : ArrowLocationActionView<HitArrowLocationAction>
{
    protected override void Land(Quaternion rotation)
    {
        if (!BattleController.Characters.TryGetValue(Action.TargetCharacterModel, out var target))
            return;
        target.Sounds.PlayRandom(Manager.References.WeaponViews[Action.WeaponDescription.Id].HitSounds);
        target.Bleed(Action.OwnerCharacterModel.Position);
        if (Action.Ricochet)
        {
            Take<RicochetArrowFx>(RicochetArrowFx.PoolKey).Init(Action.Position, rotation, ViewDescription.AttachTime);
            return;
        }
        var part = target.GetPart(Action.PartIndex);
        var position = part.Position - Vector3.Transform(Vector3.UnitZ * ViewDescription.AttachDepth, rotation);
        Take<AttachedArrowFx>(AttachedArrowFx.PoolKey).Init(part, position, rotation, ViewDescription.AttachTime);
    }
}

/// <summary>A flare flies to its target and keeps burning there.</summary>
public sealed class FlareLocationActionView
    : LocationActionView<FlareLocationAction, SimpleLocationActionViewDescription>
{
    FlareController flare = null!;
    bool hasHit;

    protected override void OnInit()
    {
        flare = UntilEnd.Add(Take<FlareController>(FlareController.PoolKey));
        Move(Action.CurrentPosition);
        flare.Bullet.Play();
        Action.OnChangePosition += Move;
        Action.OnHit += OnHit;
        UntilEnd.Add(() =>
        {
            Action.OnChangePosition -= Move;
            Action.OnHit -= OnHit;
        });
    }

    void Move(Vector3 position)
    {
        flare.Transform.Position = position;
        if (!hasHit)
            flare.Transform.LookAt(Action.TargetPosition);
    }

    void OnHit(bool critical, bool blankShot)
    {
        // Upright from now on, however the target turns.
        hasHit = true;
        flare.Transform.Rotation = Quaternion.Identity;
        flare.Bullet.Stop();
        Manager.SoundManager?.PlaySound("sounds_weapons_flaregun_fire", flare.Transform);
        if (blankShot)
            flare.MissFire.Play();
        else if (Action.Target is { } model && BattleController.Characters.TryGetValue(model, out var target))
        {
            target.Bleed(Action.Owner.Position);
            flare.Hitting.Play();
            flare.HittingFire.Play();
        }
    }
}

sealed class ProjectileViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public ProjectileViewTypes()
    {
        Add<BowLocationActionView>("bow_attack");
        Add<CrossBowAttackLocationActionView>("crossbow_attack");
        Add<UseCrossbowSlotLocationActionView>("use_crossbow_slot");
        Add<ArrowLocationActionView>("arrow", "arrow_miss");
        Add<HitTargetArrowLocationActionView>("arrow_hit");
        Add<FlareLocationActionView>("flare");
    }
}
