using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Actors.Appearance;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Stats;

/// <summary>A live preview of a character wearing its equipment. It is updated only while it is visible.</summary>
public sealed class CharacterFigure : ControllerBase, ILateUpdate
{
    GameManager manager = null!;
    CharacterModelView character = null!;
    CharacterPreview? preview;
    CharacterGenerationData? shownBody;
    (WeaponDescription Description, IInventoryStack? Stack)? shownWeapon;
    bool isDirty;

    /// <summary>The parent of the figure.</summary>
    public SceneObject CharacterPlacer { get; set; } = null!;

    public void Init(GameManager gameManager, CharacterModel model)
    {
        manager = gameManager;
        character = UntilDisposed.Add(new CharacterModelView(model));
        UntilDisposed.OnInventory(model.Equip, OnEquipmentChanged);
        isDirty = true;
        CallInited();
    }

    protected override void OnDispose()
    {
        preview?.Dispose();
        (preview, shownBody, shownWeapon) = (null, null, null);
    }

    public void LateUpdate()
    {
        if (!isDirty || !InitedController)
            return;
        isDirty = false;
        UpdateBody();
        UpdateWeapon();
    }

    // The character's looks may have been changed while the figure was hidden.
    protected override void OnEnabled() => isDirty = true;

    void OnEquipmentChanged(IInventories equipment) => isDirty = true;

    void UpdateBody()
    {
        var body = new CharacterGenerationData(character);
        if (body.Gender != shownBody?.Gender)
        {
            preview?.Dispose();
            (preview, shownWeapon) = (new CharacterPreview(body.Gender, CharacterPlacer, manager), null);
        }
        if (body != shownBody)
            preview!.GenerateBody(body);
        shownBody = body;
    }

    void UpdateWeapon()
    {
        var (model, animator) = (character.Model, preview!.Container!.AnimatorController);
        if (shownWeapon != (model.Weapon, model.WeaponStack))
        {
            shownWeapon = (model.Weapon, model.WeaponStack);
            var poolId = model.Context.References.WeaponViews.GetValueOrDefault(model.Weapon.Id)?.PoolId ?? "";
            animator.Hands.SetWeapon(poolId, null, model.WeaponStack, isUi: true, updateActionStance: true);
        }
        animator.UpdateMovementMode();
    }
}
