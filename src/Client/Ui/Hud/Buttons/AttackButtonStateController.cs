using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Client.Ui.Hud.Buttons;

/// <summary>Shows the weapon and its durability, and mirrors the enemy target into the "has_target" state.</summary>
public sealed class AttackButtonStateController(ButtonBinding binding) : ButtonStateController(binding)
{
    public override void Init()
    {
        Character.EnemyTarget.Selected += OnTargetSelected;
        Character.WeaponCell?.Changed += ShowWeapon;
        ShowWeapon(Character.WeaponCell);
        OnTargetSelected(Character.EnemyTarget, null, Character.EnemyTarget.Item);
    }

    protected override void OnDispose()
    {
        Character.EnemyTarget.Selected -= OnTargetSelected;
        Character.WeaponCell?.Changed -= ShowWeapon;
    }

    void OnTargetSelected(Selection<ILocationObject> selection, ILocationObject? oldTarget, ILocationObject? target)
    {
        if (IsDisposed)
            return;
        Container.SetHighlighted(target is not null);
        if (!Character.States.TryGetValue(StateIds.HasTarget, out var hasTarget))
            return;
        if (target is null)
            hasTarget.Deactivate(Character);
        else
            hasTarget.Activate(Character);
    }

    /// <summary>A broken weapon is not used, so it shows as unarmed.</summary>
    void ShowWeapon(IInventoryCell? cell)
    {
        var container = (AttackContainer)Container;
        (container.Icon.Sprite, container.Icon.Color, container.DurabilitySprite.FillAmount) = cell?.Stack
            is IDurabilityInventoryStack { Durability: > 0 } weapon
            ? (GetSprite(weapon), Color.White, weapon.Durability / (float)weapon.GetMaximumDurability())
            : (container.DefaultIconSprite, container.DefaultColor, 0);
    }
}
