using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Actors;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Drawing;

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

    static readonly Color RedHot = new(4, 1.3f, 0.6f);

    OverheatInventoryStack? gun;
    MinigunAttackLocationActionDescription attack = null!;
    float roll;

    MeshRenderer Barrels => ((MinigunContainer)WeaponContainer).Barrels;

    public override void Init(
        GameManager manager,
        IInventoryStack? stack,
        CharacterController? characterController,
        CharacterContainer characterContainer,
        bool isUi
    )
    {
        base.Init(manager, stack, characterController, characterContainer, isUi);
        Barrels.Tint = Color.White;
        if (characterController is null || stack is not OverheatInventoryStack held)
            return;
        gun = held;
        attack = (MinigunAttackLocationActionDescription)
            manager.References.LocationActions[characterController.Model.Weapon.AttackActionDescriptionId];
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
            gun.UpdateCurrentRotation(Manager.TsNow, attack.RotorStartTime);
            gun.UpdateCurrentTemperature(Manager.TsNow, attack.OverheatTime);
        }
        roll = (roll + (float)(gun.Rotation / attack.RotorStartTime) * MaxDegreesPerSecond * World.Time.Delta) % 360;
        Barrels.Transform.LocalAngles = new Vector3(0, 0, roll);
        Barrels.Tint = Color.Lerp(Color.White, RedHot, (float)(gun.Temperature / attack.OverheatTime));
    }

    void OnStartRotorRotate()
    {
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
