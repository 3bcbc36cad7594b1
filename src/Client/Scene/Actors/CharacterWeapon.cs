using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.ModelViews;

namespace Emberhold.Client.Scene.Actors;

/// <summary>Keeps the weapon in a character's hand in step with its model.</summary>
sealed class CharacterWeapon : IDisposable
{
    const string WeaponBrokenNotify = "notify_weapon_broken";

    readonly CharacterController view;

    public CharacterWeapon(CharacterController view)
    {
        this.view = view;
        view.ModelView.OnEquipmentChanged += OnEquipmentChanged;
        view.ModelView.EquipmentDurability.Selected += OnDurabilityChanged;
        Model.WeaponSwitched += OnWeaponSwitched;
        Update(broken: false, urgent: true);
    }

    CharacterModel Model => view.Model;

    public void Dispose()
    {
        view.ModelView.OnEquipmentChanged -= OnEquipmentChanged;
        view.ModelView.EquipmentDurability.Selected -= OnDurabilityChanged;
        Model.WeaponSwitched -= OnWeaponSwitched;
    }

    public void Update(bool broken, bool urgent)
    {
        var poolId = view.Manager.References.WeaponViews[Model.Weapon.Id].PoolId;
        if (broken)
            view.AnimatorController.Hands.BreakWeapon();
        view.AnimatorController.Hands.SetWeapon(poolId, view, Model.WeaponStack, isUi: false, urgent);
        SetVision();
    }

    /// <summary>Lets the player find enemies as far away as the weapon, the belt crossbow and throwable items reach.</summary>
    void SetVision()
    {
        if (!view.IsPlayer)
            return;
        view.CharacterContainer.EnemyMarckController.Container.Collider.Radius = Model
            .TaggedEquip.Values.Select(GetWeapon)
            .Append(Model.Weapon.Id)
            .Max(weapon => view.Manager.References.WeaponViews.GetValueOrDefault(weapon)?.VisionRange ?? 0);

        static string GetWeapon(TagInventoryCell cell) =>
            cell.Stack?.GetDescription() switch
            {
                CrossBowArrowInventoryStackDescription => "crossbow",
                { ThrowDataDescription: not null } item => item.Id,
                _ => "",
            };
    }

    void OnWeaponSwitched(bool urgent) => view.UpdateCurrentWeapon(urgentWeaponSet: urgent);

    void OnEquipmentChanged(TagInventoryCell cell)
    {
        if (cell.Tag != "weapon")
        {
            SetVision();
            return;
        }
        Model.ClearAttackCount();
        view.UpdateCurrentWeapon(
            urgentWeaponSet: !Model.States[StateIds.Busy].Activated && !Model.States[StateIds.SoftLock].Activated
        );
    }

    void OnDurabilityChanged(
        Selection<DurabilityParams> selection,
        DurabilityParams? previous,
        DurabilityParams? change
    )
    {
        if (change is not { Type: "weapon", OldAmount: > 0, NewAmount: < 1 } || !view.IsPlayer)
            return;
        view.UpdateCurrentWeapon(broken: true);
        view.BattleController.BattleUiController.FollowNotify(
            view.World.Texts.Translate(WeaponBrokenNotify),
            NotifyHudType.Bad,
            isLimited: false
        );
    }
}
