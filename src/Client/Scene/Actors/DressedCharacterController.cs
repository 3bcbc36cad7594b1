using Emberhold.Client.Scene.Actors.Appearance;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Client.Scene.Actors;

/// <summary>A human whose body is assembled from its saved looks and the clothes it wears.</summary>
public class DressedCharacterController : CharacterController
{
    CharacterGenerationData? shown;

    /// <summary>A costume that replaces the model's looks and clothes, for NPCs who must be recognised.</summary>
    public CharacterGenerationData? Costume { get; set; }

    /// <summary>Shows the body without clothes until the next <c>OnUpdateBodyParts</c> of its model view.</summary>
    public void Undress() => Show(new CharacterGenerationData(ModelView) with { Clothes = ClothesSlots.Naked });

    protected override void OnInit()
    {
        ModelView.OnEquipmentChanged += OnEquipmentChanged;
        ModelView.UpdateBodyParts += Dress;
        UntilDisposed.Add(() =>
        {
            ModelView.OnEquipmentChanged -= OnEquipmentChanged;
            ModelView.UpdateBodyParts -= Dress;
        });
        Dress();
    }

    void OnEquipmentChanged(TagInventoryCell cell) => Dress();

    void Dress() => Show(Costume ?? new CharacterGenerationData(ModelView));

    void Show(CharacterGenerationData body)
    {
        if (body == shown)
            return;
        shown = body;
        var type =
            IsPlayer ? CharacterType.Player
            : Model.Attitude == Attitude.Friendly ? CharacterType.Npc
            : CharacterType.Monster;
        var container = CharacterContainer;
        CharacterGenerationController.GenerateBody(
            [container.MeshRenderer],
            body,
            CharacterVisualContext.World(type),
            container.CombineBodyMesh,
            container.CombineBodyTexture
        );
    }
}

/// <summary>An NPC dressed like a player. Its corpse only wears what is still in its loot.</summary>
public class BotCharacterController : DressedCharacterController
{
    bool itemsDropped;

    protected override void OnInit()
    {
        base.OnInit();
        Model.OnMakeDrop += OnMakeDrop;
        Model.Inventories.InventoryChanged += OnLootChanged;
        UntilDisposed.Add(() =>
        {
            Model.OnMakeDrop -= OnMakeDrop;
            Model.Inventories.InventoryChanged -= OnLootChanged;
        });
        itemsDropped = IsDead && Model.DropMade;
        OnLootChanged(Model.Inventories);
        Model.States.Activate(StateIds.HasTarget);
        Model.States.Activate(StateIds.Auto);
    }

    void OnMakeDrop(CharacterModel character) => itemsDropped = true;

    void OnLootChanged(IInventories loot)
    {
        if (!itemsDropped)
            return;
        foreach (var cell in Model.TaggedEquip.Values.ToList())
            if (cell.Stack is { } worn && !loot.Cells.Any(other => other.Stack?.Id == worn.Id))
                Model.Equip.RemoveStack(worn);
    }
}
