using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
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
        var weaponViews = view.Manager.References.WeaponViews;
        var weaponView = weaponViews[Model.Weapon.Id];
        if (broken)
            view.AnimatorController.Hands.BreakWeapon();
        view.AnimatorController.Hands.SetWeapon(weaponView.PoolId, view, Model.WeaponStack, isUi: false, urgent);
        if (!view.IsPlayer)
            return;
        var crossbow = Model.TaggedEquip.GetValueOrDefault("crossbow")?.Stack is null
            ? null
            : weaponViews.GetValueOrDefault("crossbow");
        view.CharacterContainer.EnemyMarckController.Container.Collider.Radius = Math.Max(
            weaponView.VisionRange,
            crossbow?.VisionRange ?? 0
        );
    }

    void OnWeaponSwitched(bool urgent) => view.UpdateCurrentWeapon(urgentWeaponSet: urgent);

    void OnEquipmentChanged(TagInventoryCell cell)
    {
        if (cell.Tag == "crossbow")
            view.UpdateCurrentWeapon();
        if (cell.Tag != "weapon")
            return;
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
