/*
 * Turns the barrels of a rotary gun and tints them with heat, by two separate routes.
 * MinigunEquipmentController takes the overheat stack and its attack description in OnHeld, draws
 * the stack's rotation and temperature on every update, and lets go of the stack in Dispose.
 * MinigunFxController keeps its own speeds: Play raises them per shot and Update lowers them.
 */
using System.Numerics;
using Emberhold.Client.Scene.Actors;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Equipment;

public sealed class MinigunContainer : WeaponContainer
{
    /// <summary>Turns about its own z axis and glows with the heat.</summary>
    public MeshRenderer Barrels { get; set; } = null!;
}

/// <summary>Shows the spin and heat of a rotary gun, and winds both down between bursts.</summary>
public sealed class MinigunEquipmentController : EquipmentController
{
    /// <summary>Indices into the weapon view's "hit_empty_sounds".</summary>
    public const int MisfireSound = 0;
    const int OverheatSound = 1;
    const int SpinUpSound = 2;

    const float MaxDegreesPerSecond = 900;

    internal static readonly Color RedHot = new(4, 1.3f, 0.6f);

    /// <summary>
    /// Null until OnHeld finds an overheat stack, and again after Dispose; OnUpdate then does
    /// nothing. The attack description is set together with it, so read that only while this is not
    /// null.
    /// </summary>
    OverheatInventoryStack? gun;
    MinigunAttackLocationActionDescription attack = null!;
    float roll;

    MeshRenderer Barrels => ((MinigunContainer)WeaponContainer).Barrels;

    protected override void OnHeld(CharacterContainer holder)
    {
        Barrels.Tint = Color.White;
        if (CharacterController is null || Stack is not OverheatInventoryStack held)
            return;
        gun = held;
        attack = (MinigunAttackLocationActionDescription)
            Manager.References.LocationActions[CharacterController.Model.Weapon.AttackActionDescriptionId];
        gun.OnStartRotorRotate += OnStartRotorRotate;
        gun.OnHeatingChangeState += OnHeatingChangeState;
    }

    public override void Dispose()
    {
        gun?.OnStartRotorRotate -= OnStartRotorRotate;
        gun?.OnHeatingChangeState -= OnHeatingChangeState;
        gun = null;
        base.Dispose();
    }

    protected override void OnUpdate()
    {
        if (gun is null)
            return;
        if (!gun.AttackActionActive)
        {
            // While an attack action runs, the values are only read here; otherwise these calls
            // bring them up to the play clock before drawing.
            gun.UpdateCurrentRotation(Manager.TsNow.PlayClock, attack.RotorStartTime);
            gun.UpdateCurrentTemperature(Manager.TsNow.PlayClock, attack.OverheatTime);
        }
        // Rotation counts as a share of RotorStartTime: at half of it the barrels turn 450 degrees
        // per second. The remainder keeps the angle small, so float precision holds during long
        // fire.
        roll = (roll + (float)(gun.Rotation / attack.RotorStartTime) * MaxDegreesPerSecond * World.Time.Delta) % 360;
        Barrels.Transform.LocalAngles = new Vector3(0, 0, roll);
        Barrels.Tint = Color.Lerp(Color.White, RedHot, (float)(gun.Temperature / attack.OverheatTime));
    }

    void OnStartRotorRotate()
    {
        // A rotor that still turns faster than this restarts without the sound.
        if (gun!.Rotation <= 0.3)
            PlaySound(SpinUpSound);
    }

    void OnHeatingChangeState(bool isOverheated)
    {
        if (isOverheated)
            PlaySound(OverheatSound);
    }

    void PlaySound(int index)
    {
        var sounds = Manager.References.WeaponViews[CharacterController!.Model.Weapon.Id].HitEmptySounds;
        CharacterController.PlaySound(sounds.ElementAtOrDefault(index) ?? "");
    }
}

/// <summary>Spins and heats a barrel shot by shot, for a gun without an overheat stack. Speeds are in degrees per frame.</summary>
public sealed class MinigunFxController(Renderer barrel) : WeaponFxController, IUpdate
{
    const float SpinAcceleration = 15;
    const float SpinSpeedMax = 30;
    const float SpinDeceleration = 3;

    float spinSpeed;
    float glowSpeed;

    public override void Play()
    {
        spinSpeed = Math.Min(spinSpeed + SpinAcceleration, SpinSpeedMax);
        // Glow gains 3.75 a shot, so two quick shots reach full spin with the glow only at 7.5.
        glowSpeed = Math.Min(glowSpeed + SpinAcceleration / 4, SpinSpeedMax);
    }

    public override void Stop()
    {
        spinSpeed = glowSpeed = 0;
        barrel.Tint = Color.White;
    }

    public void Update()
    {
        if (spinSpeed == 0 && glowSpeed == 0)
            return;
        barrel.Transform.LocalRotation *= Angles.ToRotation(0, 0, spinSpeed);
        // Glow shows only above half the maximum: 15 gives 0, 22.5 gives 0.5, 30 gives full
        // RedHot.
        barrel.Tint = Color.Lerp(
            Color.White,
            MinigunEquipmentController.RedHot,
            Math.Max(glowSpeed / SpinSpeedMax * 2 - 1, 0)
        );
        // Without further shots, spin falls from 30 to 0 in 10 updates and glow in 20.
        spinSpeed = spinSpeed.MoveTowards(0, SpinDeceleration);
        glowSpeed = glowSpeed.MoveTowards(0, SpinDeceleration / 2);
    }
}
