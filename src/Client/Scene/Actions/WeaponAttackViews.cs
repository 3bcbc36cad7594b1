using Emberhold.Client.App;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Projectiles;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actions;

/// <summary>
/// Animation, trail, sounds and target marker of a weapon attack. The view has no clock of its own: the clip is
/// retimed to strike at the action's damage moment, and everything else follows the action's events.
/// </summary>
public abstract class WeaponAttackLocationActionView<TAction>
    : CharacterActionView<TAction, WeaponAttackLocationActionViewDescription>
    where TAction : IWeaponAttackLocationAction
{
    ISoundUnit? startSound;

    protected WeaponView WeaponView => Manager.References.WeaponViews[Action.Weapon.Id];

    protected CharacterController? TargetView =>
        Action.Target is { } target ? BattleController.Characters.GetValueOrDefault(target) : null;

    protected override void OnInit()
    {
        Action.OnHit += OnHit;
        Action.OnMissRound += OnMissRound;
        Action.OnBreakWeapon += EquipSpareWeapon;
        Action.OnCancelled += OnAborted;
        UntilEnd.Add(() =>
        {
            Action.OnHit -= OnHit;
            Action.OnMissRound -= OnMissRound;
            Action.OnBreakWeapon -= EquipSpareWeapon;
            Action.OnCancelled -= OnAborted;
            Character.SetTarget(null);
            AnimatorController.DisableTrail();
        });
        FollowSpeed();
        AnimatorController.EnableTrail();
        Character.UpdateCurrentWeapon();
        Character.SetTarget(TargetView);
        if (Character.IsPlayer && Action.Target is null && Character.ExplainMissingTarget() is { } notice)
            NotifyBad(notice);
        OnStart();
    }

    protected virtual void OnStart()
    {
        PlayAttack(Action.AttackDamageSpeed);
        PlayStartSound(Action.CurrentIndexState);
    }

    protected virtual void OnHit(bool critical, bool blankShot)
    {
        // The action may have changed its target since the start.
        Character.SetTarget(TargetView);
        Character.PlaySound(WeaponView.FireSound);
        var isHit = !blankShot && Action.HitsTarget;
        if (isHit && TargetView is { } target)
            target.PlaySound(WeaponView.HitSounds.ElementAtOrDefault(Action.CurrentIndexState) ?? "");
        if (ViewDescription.Kamikaze)
            Character.CharacterContainer.DeathSplashSfx?.Play();
        Character.TargetHit(Action.HitState, !isHit);
        if (Action.IsBlocked && Character.IsPlayer)
            NotifyBad("notify_blow_is_blocked");
    }

    protected override void OnAborted()
    {
        if (!Action.CastCompleted)
            startSound?.Stop(fadeTime: 0.2f);
        AnimatorController.StopAnyAttackAnimation();
    }

    protected void PlayAttack(double secondsToStrike)
    {
        AnimatorController.AttackSpeed = CharacterAnimatorController.SpeedToStrikeAfter(secondsToStrike);
        if (ViewDescription.SpecialAttack >= 0)
            AnimatorController.SpecialAttack(ViewDescription.SpecialAttack, useIk: false);
        else
            AnimatorController.Attack(Action.HitState);
    }

    /// <summary>Plays one of the sounds the weapon makes whether or not it hits.</summary>
    protected void PlayStartSound(int index) =>
        startSound = Character.PlaySound(WeaponView.HitEmptySounds.ElementAtOrDefault(index) ?? "");

    void OnMissRound() => TargetView?.ShowHud(Translate("weapon_miss"), HpHudType.Miss);

    /// <summary>Replaces a broken weapon with one from a quick slot.</summary>
    void EquipSpareWeapon()
    {
        if (Model.WeaponCell is not { } hands)
            return;
        var cells = Model.Equip.InventoryParts[0].Cells.ToList();
        foreach (var tag in (ReadOnlySpan<string>)["quick", "second_quick"])
            if (Model.TaggedEquip.GetValueOrDefault(tag) is { Stack: { } spare } slot && hands.Check(spare))
            {
                Model.Equip.DragItemTo(0, cells.IndexOf(slot), Model.Equip, 0, cells.IndexOf(hands), create: true);
                PlaySound("sounds_other_take_loot");
                return;
            }
    }
}

/// <summary>A blow at close quarters. The attacker steps in or back, so that it ends at the target's body.</summary>
public sealed class WeaponAttackLocationActionView : WeaponAttackLocationActionView<IWeaponAttackLocationAction>
{
    /// <summary>Distance by which a clip's blow falls short of the weapon's range.</summary>
    const float ClipShortfall = 0.4f;

    const float MaxStep = 0.6f;
    const float MaxRetreat = 0.35f;

    protected override void OnStart()
    {
        base.OnStart();
        if (TargetView is not { } target || Model.AvatarDescription.MoveSpeed <= 0)
            return;
        var offset = (target.Transform.Position - Character.Transform.Position).OnGround();
        var surface = offset.Length() - target.CharacterContainer.EnemyMarckController.Radius;
        var step = Math.Clamp(surface - (Action.GetAttackRange() - ClipShortfall), -MaxRetreat, MaxStep);
        AnimatorController.Shift.Lunge(offset.Normalized() * step, Action.AttackDamageSpeed);
    }
}

/// <summary>Only fires the gun. The impact belongs to the flare's own view.</summary>
public sealed class FlaregunAttackLocationActionView : WeaponAttackLocationActionView<FlaregunAttackLocationAction>
{
    protected override void OnHit(bool critical, bool blankShot) => base.OnHit(critical, blankShot: true);
}

/// <summary>
/// Recoils on every shot of a burst. While the gun spins up or cools down, a bar shows that the held key has an effect.
/// </summary>
public sealed class MinigunAttackLocationActionView : WeaponAttackLocationActionView<MinigunAttackLocationAction>
{
    LootChestProgressBarController? bar;

    protected override void OnStart()
    {
        Action.OnMisfire += OnMisfire;
        Action.OnShooting += HideBar;
        UntilEnd.Add(() =>
        {
            Action.OnMisfire -= OnMisfire;
            Action.OnShooting -= HideBar;
        });
        if (Action.OverheatStack is { } gun)
        {
            gun.OnHeatingChangeState += OnHeatingChangeState;
            UntilEnd.Add(() => gun.OnHeatingChangeState -= OnHeatingChangeState);
            if (!gun.CheckRotationMax(Action.Description.RotorStartTime))
                ShowBar(Action.Description.RotorStartTime - gun.Rotation);
        }
        StopPoseAtEnd();
        Recoil();
    }

    protected override void OnHit(bool critical, bool blankShot)
    {
        Recoil();
        base.OnHit(critical, blankShot);
    }

    void Recoil() => PlayAttack(CharacterAnimatorController.ImpactSeconds / Action.GetAttackSpeedModifier());

    void OnMisfire()
    {
        PlayStartSound(MinigunEquipmentController.MisfireSound);
        OnHeatingChangeState(isOverheated: true);
    }

    void OnHeatingChangeState(bool isOverheated)
    {
        if (isOverheated)
            ShowBar(Action.OverheatStack!.Temperature / Action.Description.GetCooling(1));
    }

    void ShowBar(double seconds)
    {
        if (!Character.IsPlayer)
            return;
        HideBar();
        bar = ShowProgress(seconds);
    }

    void HideBar() => bar?.Root.Active = false;
}

/// <summary>Plays the blows of a character that batters a wall. Its head stays on its own side.</summary>
public sealed class AttackWallLocationActionView : CharacterActionView<AttackWallLocationAction>
{
    /// <summary>Distance by which a blow moves the body forward.</summary>
    const float SwingDepth = 0.15f;

    protected override void OnInit()
    {
        ObserveUpdate(Swing);
        StopPoseAtEnd();
        StandOff();
        UntilEnd.Add(() => AnimatorController.Shift.Stance = default);
    }

    void StandOff()
    {
        var toWall = (Action.Target!.GetBounds().Nearest(Model.Position) - Model.Position).OnGround();
        if (toWall == default)
            return;
        Model.Face(Model.Position + toWall);
        var length = (Character.CharacterContainer.MeshRenderer.Mesh?.Bounds.Max.Z ?? 0) + SwingDepth;
        AnimatorController.Shift.Stance = toWall.Normalized() * Math.Min(toWall.Length() - length, 0);
    }

    /// <summary>Runs right after a blow, so the swing is timed to land with the next one.</summary>
    void Swing(double untilNextBlow)
    {
        Character.Sounds.PlayRandom(
            BattleController.BuilderController.GetBuildingStructureView((IBuilding)Action.Target!).HitSound
        );
        var hitStates = Action.WeaponDescription.HitStateSelector.HitStates;
        Character.UpdateCurrentWeapon();
        AnimatorController.AttackSpeed = CharacterAnimatorController.SpeedToStrikeAfter(untilNextBlow * 0.85);
        AnimatorController.Attack(hitStates[RandomSource.Cosmetic.Range(0, hitStates.Count)]);
    }
}

sealed class WeaponAttackViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public WeaponAttackViewTypes()
    {
        Add<WeaponAttackLocationActionView>("simple_attack", "simple_attack_and_use_action");
        Add<FlaregunAttackLocationActionView>("flaregun_attack");
        Add<MinigunAttackLocationActionView>("minigun_attack");
        Add<AttackWallLocationActionView>("attack_wall");
    }
}
