/*
 * Keeps at most one pooled weapon view and one pooled tool view attached to a character, and
 * routes effects, trails and left-hand IK to them. SetWeapon and SetTool compare the requested key
 * with the stored one, dispose of the old view and fetch the new one through TakeEquipment. Each
 * view is cleared together with its key, so the next request starts afresh. Which of the two is
 * seen is decided separately, by ActivateWeapon and ActivateTool.
 */
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Animation;

/// <summary>The weapon and the tool that a character holds, with their effects.</summary>
public sealed class CharacterHands(CharacterAnimatorController owner)
{
    /// <summary>
    /// Outlasts single ActivateWeapon calls: after SetVisible(false), SwitchTool(false) still
    /// leaves the weapon hidden.
    /// </summary>
    bool visible = true;
    /// <summary>
    /// The key last requested, kept even if the pool had no such item, so that repeating the
    /// request does not search and report again.
    /// </summary>
    string weaponKey = "";
    string toolKey = "";

    public EquipmentController? Weapon { get; private set; }

    public EquipmentController? Tool { get; private set; }

    /// <summary>Whether the clips' trail events show the weapon's trail.</summary>
    public bool CanDrawTrail { get; set; }

    public void SetVisible(bool value)
    {
        // Must be stored before the call, which reads it.
        visible = value;
        ActivateWeapon(value);
    }

    /// <summary>Returns both items to the pool.</summary>
    public void Empty()
    {
        UnsetWeapon();
        DisposeToolController();
    }

    /// <summary>Takes a weapon view from the pool and puts it in hand.</summary>
    /// <param name="key">The pool key; empty for bare hands.</param>
    /// <param name="updateActionStance">Ends the current action and shows the weapon at once.</param>
    public void SetWeapon(
        string key,
        CharacterController? holder,
        IInventoryStack? stack,
        bool isUi,
        bool updateActionStance
    )
    {
        if (updateActionStance)
            owner.StopActionStance();
        // A different stack under the same key also forces a new view, because the view is
        // initialised with its stack. With bare hands, Weapon is null and the stack is not
        // compared.
        if (key != weaponKey || (Weapon is not null && Weapon.Stack != stack))
        {
            UnsetWeapon();
            weaponKey = key;
            Weapon = TakeEquipment(key, holder, stack, isUi);
            // Without updateActionStance the new weapon starts hidden and waits for a later
            // ActivateWeapon or SwitchTool.
            ActivateWeapon(updateActionStance);
            owner.UpdateMovementMode();
        }
        // Runs even when the weapon stayed the same, so targets changed through UseWeaponIK return
        // to what the weapon's animation needs.
        SetWeaponIK();
    }

    public void UnsetWeapon()
    {
        // The IK targets are transforms of the weapon's view, so the aim must let go of them
        // before the view is disposed of.
        owner.Aim.SetLeftHandTransformIK(null);
        Weapon?.Dispose();
        (Weapon, weaponKey) = (null, "");
    }

    /// <param name="key">A tool id; empty or null puts the tool away.</param>
    public void SetTool(string? key, CharacterController? holder = null)
    {
        key ??= "";
        // Asking again for the held tool leaves the current action running. An empty key gets past
        // this check even if no tool is held, and so still stops the action.
        if (key == toolKey && key != "")
            return;
        owner.StopActionStance();
        DisposeToolController();
        // Set after the disposal, which resets the key to empty.
        toolKey = key;
        // The tool id is translated to its pool key; an id without an entry is used as the pool
        // key itself.
        if (key != "")
            Tool = TakeEquipment(
                owner.Manager?.References.ToolsView.GetValueOrDefault(key)?.PoolId ?? key,
                holder,
                stack: null,
                isUi: false
            );
    }

    public void DisposeToolController()
    {
        Tool?.Dispose();
        (Tool, toolKey) = (null, "");
    }

    public void ActivateWeapon(bool active)
    {
        if (Weapon?.WeaponContainer is not { } weapon)
            return;
        // Being active is not enough: a cold owner or SetVisible(false) keeps the object off even
        // when active is true.
        weapon.WeaponObject.Active = active && !owner.IsCold && visible;
        if (!active)
            weapon.StopTrail();
    }

    public void ActivateTool(bool active) => Tool?.ToolContainer?.ToolObject.Active = active && !owner.IsCold;

    /// <summary>Shows either the tool or the weapon.</summary>
    public void SwitchTool(bool useTool)
    {
        ActivateWeapon(!useTool);
        ActivateTool(useTool);
    }

    /// <summary>Plays the held weapon's shot effects and, with a target, its hit and blood effects.</summary>
    public void PlayWeaponSfx(int hitState, CharacterController? target, bool blankShot)
    {
        var weapon = Weapon?.WeaponContainer;
        // A weapon without a second shot effect plays its one shot and ejects a shell. With two,
        // hitState picks the side, and a value that matches neither index plays no shot.
        if (weapon?.WeaponDualAttackSfx is not { } secondShot)
        {
            weapon?.WeaponAttackSfx?.Activate();
            weapon?.WeaponBulletShellSfx?.Activate();
        }
        else if (hitState == weapon.WeaponDualAttackRightIndex)
            weapon.WeaponAttackSfx?.Activate();
        else if (hitState == weapon.WeaponDualAttackLeftIndex)
            secondShot.Activate();
        weapon?.WeaponFxController?.Play();
        if (!target.Exists())
            return;
        var (from, to) = (
            owner.CharacterContainer.HitTransfrom.Position,
            target.CharacterContainer.HitTransfrom.Position
        );
        // A blank shot still plays the hit effect; only the blood is held back.
        weapon?.WeaponHitSfx?.Activate(true, to, from);
        // Teeth and claws have no weapon view but draw blood too.
        if (!blankShot && (weapon?.UseTargetBloodSfx ?? true))
            target.Bleed(from);
    }

    public void PlayToolSfx() => Tool?.ToolContainer?.ToolWorkSfx?.Activate();

    public void BreakWeapon() => PlayDetached(Weapon?.WeaponContainer, Weapon?.WeaponContainer?.WeaponBreakSfx);

    public void BreakTool() => PlayDetached(Tool?.WeaponContainer, Tool?.ToolContainer?.ToolBreakSfx);

    public void WeaponTrailsOn()
    {
        // The flag gates only the start, so a running trail can still be ended after the flag is
        // cleared.
        if (CanDrawTrail)
            Weapon?.WeaponContainer.StartTrail();
    }

    /// <summary>
    /// Only the sign of fadeTime counts: 0.3 fades the trail out, 0 ends it without a fade.
    /// </summary>
    public void WeaponTrailsOff(float fadeTime) => Weapon?.WeaponContainer.StopTrail(fade: fadeTime > 0);

    /// <summary>Puts the left hand where the movement animation of the weapon needs it.</summary>
    public void SetWeaponIK() =>
        UseWeaponIK(
            Weapon?.WeaponContainer.MovementAnimation switch
            {
                WeaponMovementAnimation.Rifle or WeaponMovementAnimation.SneakRifle => 2,
                WeaponMovementAnimation.Heavy or WeaponMovementAnimation.Minigun or WeaponMovementAnimation.Bow => 1,
                _ => 0,
            }
        );

    /// <summary>
    /// A count of 0 clears both targets, 1 sets the first and 2 sets both. A bow thus guides the
    /// hand with one target, a rifle with two.
    /// </summary>
    public void UseWeaponIK(int targetCount) =>
        owner.Aim.SetLeftHandTransformIK(
            targetCount > 0 ? Weapon?.WeaponContainer.LeftHand0TargetIK : null,
            targetCount > 1 ? Weapon?.WeaponContainer.LeftHand1TargetIK : null
        );

    /// <summary>
    /// Returns null for an empty key, an owner without a manager or a key that the pool lacks;
    /// callers then carry on with nothing in hand.
    /// </summary>
    EquipmentController? TakeEquipment(string key, CharacterController? holder, IInventoryStack? stack, bool isUi)
    {
        if (key == "" || owner.Manager is not { } manager)
            return null;
        if (!manager.CacheManager.Contains(CacheType.Object, key))
        {
            AnalyticsService.TrackClientError($"error_id_56_null_weapon_key_{key}");
            return null;
        }
        var item = manager.CacheManager.Take<EquipmentController>(CacheType.Object, key);
        item.Init(manager, stack, holder, owner.CharacterContainer, isUi);
        var anchor = item.WeaponContainer.WeaponHanding switch
        {
            EWeaponHanding.Left => owner.LeftHandTransform,
            EWeaponHanding.Back => owner.BackTransform,
            _ => owner.RightHandTransform,
        };
        // If the chosen anchor is null, the item hangs on the character's own transform.
        item.Object.SetParent((anchor ?? owner.Transform).Object);
        foreach (var part in item.WeaponContainer.ChangeLayerObjects)
            part.SetLayer(isUi ? owner.Object.Layer : Layers.ShadowCasterDynamic, withChildren: true);
        return item;
    }

    /// <summary>Plays a copy of an item's effect that outlives the item's view.</summary>
    void PlayDetached(WeaponContainer? item, SfxController? effect)
    {
        if (item is null || effect?.Particles.Look is not { } look)
            return;
        // Created in the scene rather than under the item, so disposing of the item's view does
        // not take the effect with it.
        var copy = owner.World.Scene.Create("break effect");
        copy.Transform.SetWorldPose(effect.Transform.Position, effect.Transform.Rotation);
        var sfx = copy.AddComponent(new SfxController { Particles = copy.AddComponent(new Particles(look)) });
        sfx.Destruct();
        sfx.StartParticles();
    }
}
