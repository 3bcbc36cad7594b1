using System.Collections;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.InventoryScreen;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Stacks;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using InventoryHandler = Emberhold.Client.Ui.InventoryScreen.Handlers.InventoryHandler;

namespace Emberhold.Client.Ui.Pets;

/// <summary>The kennel's screen: its pets, those that roam the base, the one that comes along, and the selected pet.</summary>
public sealed class PetsDialog : FramedDialog
{
    static readonly Wait RefreshInterval = Wait.Seconds(0.25);

    readonly InventoryViewModel viewModel = new();
    PetsDialogViewDescription view = null!;
    PetWorkbench kennel = null!;

    public override string DialogId => "pets";

    public InventorySlotsController AllSlots { get; set; } = null!;

    public InventorySlotsController WalkAroundSlots { get; set; } = null!;

    public InventorySlotsController WithYouSlots { get; set; } = null!;

    public DragAndDropCellController DragAndDropCell { get; set; } = null!;

    public PetInfoController PetInfo { get; set; } = null!;

    public FoodTimer FoodTimer { get; set; } = null!;

    public Button HintButton { get; set; } = null!;

    protected override bool UsesUiLight => true;

    PuppyGrownUpDialog GrownUpDialog => Manager.OverlayDialogs!.PuppyGrownUpDialog!;

    protected override void OnOpen()
    {
        view = new PetsDialogViewDescription(Manager.References.ContentViews["pets_dialog"].ParamsNode);
        kennel = GetParam<PetWorkbench>("workbench", null!);
        // Pets outside the kennel also eat from it, and their number may have changed since the last count.
        kennel.RecountChildsAndConsumption(Player);
        UntilClosed.Add(AllSlots).Init(Manager, kennel.OutputInventories, viewModel, showTooltip: false);
        UntilClosed
            .Add(WalkAroundSlots)
            .Init(Manager, Player.PlayerInventory(view.PetsWalkAroundInventory), viewModel, showTooltip: false);
        UntilClosed
            .Add(WithYouSlots)
            .Init(Manager, Player.PlayerInventory(view.PetsWithYouInventory), viewModel, showTooltip: false);
        UntilClosed.Add(PetInfo).Init(Manager, view, kennel, viewModel, Frame.Notice);
        var handler = UntilClosed.Add(
            new InventoryHandler(Manager, viewModel, DragAndDropCell, null, null, useDoubleClick: false)
        );
        handler.ItemDropFailed += OnDropFailed;
        UntilClosed.OnClick(HintButton, HintOnClick);
        var offer = GrownUpDialog.SpecialOfferController;
        offer.OnBought += OnMateBought;
        UntilClosed.Add(() => offer.OnBought -= OnMateBought);
        viewModel.CurrentSelected.Item = viewModel.Slots.Keys.FirstOrDefault(static cell => !cell.IsEmpty);
        StartRoutine(RefreshRoutine());
        TryAwardAdditionalPet();
    }

    IEnumerator RefreshRoutine()
    {
        while (true)
        {
            kennel.Update(Player);
            PetInfo.UpdateState();
            FoodTimer.Redraw(Player, "pets_dialog");
            var speed = kennel.Description.GrowthPointsSpeedAmount.Generate(Player);
            foreach (var slot in AllSlots.Cells)
                (slot.StackController as ChildPetStackController)?.UpdateGrowthTimer(speed, kennel.Working);
            yield return RefreshInterval;
        }
    }

    /// <summary>Moves newly obtained adult pets into the kennel and presents them. They wait while it is full, and the player is told.</summary>
    void TryAwardAdditionalPet()
    {
        var arguments = new Arguments { ["player"] = Player, ["location"] = Manager.LocationsManager.Current };
        foreach (var action in view.NewPetsTransferActions.Select(id => Manager.References.Actions[id]))
        {
            if (!action.Check(Player, arguments))
                continue;
            if (kennel.OutputInventories.FreeCellsCount() == 0)
            {
                Frame.Notice.Show(World.Texts.Translate("ui_pets_new_one_waits"));
                break;
            }
            var result = action.Make(Player, new Arguments { ["workbench"] = kennel });
            foreach (
                var added in ((result as CompositeRewardResult)?.RewardResults ?? [result]).OfType<AddPetRewardResult>()
            )
            {
                added.Pet.Name = PetNames.Draw(Manager, added.Pet.Gender);
                GrownUpDialog.Present(added.Pet, view.AdultPetDialogCaption);
            }
        }
    }

    void OnMateBought()
    {
        GrownUpDialog.ForceHide();
        TryAwardAdditionalPet();
    }

    void OnDropFailed(IInventories from, IInventories to, IInventoryCell source, IInventoryCell target)
    {
        Manager.PlaySound(UiSounds.Refused);
        Frame.Notice.Show(World.Texts.Translate("ui_pets_too_young"));
    }

    void HintOnClick() => Manager.ShowMessage("pet_inventory_message_box");
}
