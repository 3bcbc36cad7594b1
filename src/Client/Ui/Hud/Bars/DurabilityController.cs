using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Bars;

public sealed class DurabilityContainer : Component
{
    public required SceneObject RootGo { get; set; }

    /// <summary>Silhouettes by the tag of their equipment cell.</summary>
    public Dictionary<string, Image> Parts { get; set; } = [];

    public Sprite? SteelarmWeapon { get; set; }

    public Sprite? FirearmWeapon { get; set; }

    public Color NormalColor { get; set; }

    public Color BrokenColor { get; set; }
}

/// <summary>Warns of equipment that is nearly worn out. Hidden while there is none.</summary>
public sealed class DurabilityController : ControllerBase
{
    const double BrokenFraction = 0.25;

    GameManager manager = null!;
    CharacterModelView? character;

    public DurabilityContainer Container { get; set; } = null!;

    public void Init(GameManager manager, CharacterModelView character)
    {
        (this.manager, this.character) = (manager, character);
        UntilDisposed.OnInventory(character.Model.Equip, OnEquipmentChanged);
        UntilDisposed.OnSelected(character.EquipmentDurability, OnDurabilityChanged);
        Show(character);
        CallInited();
    }

    /// <summary>True if at least one part is nearly worn out.</summary>
    public bool CheckAvailable() => Container.RootGo.Active;

    protected override void OnDispose() => character = null;

    void OnEquipmentChanged(IInventories inventories) => Show(character);

    void OnDurabilityChanged(Selection<DurabilityParams> selection, DurabilityParams? old, DurabilityParams? change)
    {
        Show(character);
        // A weapon that breaks has a notice of its own.
        if (change is not { NewAmount: 0, Type: not "weapon" })
            return;
        var name = World.Texts.Translate(manager.References.InventoryStackViews[change.Stack.Id].Name);
        (manager.GameSceneManager.CurrentScene?.SceneController as IMainSceneController)?.UiController?.FollowNotify(
            World.Texts.Translate("notify_worn_out", name),
            NotifyHudType.Bad,
            isLimited: false
        );
    }

    void Show(CharacterModelView? view)
    {
        if (view is null)
            return;
        var anyBroken = false;
        foreach (var (tag, image) in Container.Parts)
        {
            var stack = view.Equip.GetValueOrDefault(tag)?.Stack;
            var isBroken =
                stack is IDurabilityInventoryStack item
                && item.Durability < BrokenFraction * item.GetMaximumDurability();
            anyBroken |= isBroken;
            image.Color = isBroken ? Container.BrokenColor : Container.NormalColor;
            if (tag == "weapon")
                image.Sprite = IsFirearm(stack) ? Container.FirearmWeapon : Container.SteelarmWeapon;
        }
        Container.RootGo.Active = anyBroken;
    }

    bool IsFirearm(IInventoryStack? weapon) =>
        weapon is not null && manager.References.WeaponViews.GetValueOrDefault(weapon.Id) is { IsSteelarm: false };
}
