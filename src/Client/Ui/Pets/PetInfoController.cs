/*
 * Fills the pet panel from the selected inventory cell and runs the kennel's actions on the pet in
 * it. UpdateState is the centre: it compares the selected stack with the one last drawn, lets
 * ShowPet redraw what is fixed for a pet, then sets the buttons, the growth timer and the perk
 * highlights. A change of selection calls it; the timer moves on only when the owner calls it
 * again. The click handlers look up the kennel cell anew, because the selection or its contents
 * may have changed since the buttons were set. Init has to come first.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.InventoryScreen;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Pets;

/// <summary>
/// Shows the selected pet of any grid. Raising, skipping and dismissing are offered only for pets in the kennel.
/// </summary>
public sealed class PetInfoController : ControllerBase
{
    const string Timer = PetWorkbench.GrowTimer;

    GameManager manager = null!;
    PetsDialogViewDescription view = null!;
    PetWorkbench kennel = null!;
    InventoryViewModel viewModel = null!;
    LabelNotifyController notice = null!;
    /// <summary>
    /// The stack that was last drawn, which may lag behind the selected cell until UpdateState
    /// compares the two.
    /// </summary>
    IPetInventoryStackBase? pet;

    public SceneObject EmptyPanel { get; set; } = null!;

    public SceneObject PetPanel { get; set; } = null!;

    public SceneObject AdultPanel { get; set; } = null!;

    public SceneObject ChildPanel { get; set; } = null!;

    public PetUiController Preview { get; set; } = null!;

    public GenderIcons Gender { get; set; } = null!;

    public CustomText NameLabel { get; set; } = null!;

    /// <summary>The breed and rank.</summary>
    public CustomText KindLabel { get; set; } = null!;

    public CustomText TimerCaptionLabel { get; set; } = null!;

    public CustomText TimerLabel { get; set; } = null!;

    public Image GrowthBar { get; set; } = null!;

    public CustomText SkipAmountLabel { get; set; } = null!;

    public CustomText ReduceAmountLabel { get; set; } = null!;

    public ButtonContainer DismissButton { get; set; } = null!;

    public ButtonContainer SkipButton { get; set; } = null!;

    public ButtonContainer ReduceButton { get; set; } = null!;

    public ButtonContainer RaiseButton { get; set; } = null!;

    public List<PetPerkViewController> Perks { get; set; } = [];

    Player Player => manager.Player!;

    IInventoryCell? Cell => viewModel.CurrentSelected.Item;

    /// <summary>The shown pet's place in the kennel; null if it is not there.</summary>
    InventoryCellInfo? KennelCell =>
        pet is not null && Cell?.Stack == pet ? kennel.OutputInventories.Locate(Cell!) : null;

    public void Init(
        GameManager gameManager,
        PetsDialogViewDescription settings,
        PetWorkbench workbench,
        InventoryViewModel model,
        LabelNotifyController noticeLine
    )
    {
        (manager, view, kennel, viewModel, notice) = (gameManager, settings, workbench, model, noticeLine);
        UntilDisposed.OnSelected(viewModel.CurrentSelected, OnSelected);
        UntilDisposed.OnClick(DismissButton.Button, AskToDismiss);
        UntilDisposed.OnClick(SkipButton.Button, Skip);
        UntilDisposed.OnClick(ReduceButton.Button, Reduce);
        UntilDisposed.OnClick(RaiseButton.Button, Raise);
        // Empties the panel on disposal, which also disposes the preview and so removes its model.
        UntilDisposed.Add(() => ShowPet(null));
        CallInited();
        // Starts out empty. A pet that is already selected differs from null, so the next
        // UpdateState draws it.
        ShowPet(null);
    }

    /// <summary>Refreshes everything that changes with time.</summary>
    public void UpdateState()
    {
        // Compares stacks, not cells, so a pet that is replaced within the selected cell is
        // redrawn too. A stack that is no pet counts as null and shows the empty panel.
        if (Cell?.Stack != pet)
            ShowPet(Cell?.Stack as IPetInventoryStackBase);
        var (place, child) = (KennelCell, pet as ChildPetInventoryStack);
        // For an adult the child is null and so is the result of the check, which equals neither
        // false nor true: skipping, reducing and raising all stay hidden. A child in the kennel
        // gets either the raise button or the skip button, never both.
        var isGrowing = place is not null && child?.CheckGrown() == false;
        DismissButton.Root.Active = place is not null;
        RaiseButton.Root.Active = place is not null && child?.CheckGrown() == true;
        SkipButton.Root.Active = isGrowing;
        ReduceButton.Root.Active = isGrowing && kennel.CheckReduce(Player, Timer);
        // Tells the kennel which cell is shown before ShowGrowth asks for the skip price, as that
        // call names only the player and the timer.
        if (place is not null)
            kennel.SetCurrentChildPetInventoryStack(place.PartIndex, place.CellIndex);
        // Does not depend on the place: a young pet outside the kennel shows its growth as well,
        // only without buttons.
        if (child is not null)
            ShowGrowth(child);
        // Checked on each call and not just for a new pet, since the food can run out while the
        // same pet stays selected.
        var arePerksActive =
            Cell is PetInventoryCell
            && manager.References.Requirements[view.FoodRequirementId].Check(Player, Arguments.None);
        Perks.ForEach(tile => tile.Highlight?.Active = arePerksActive);
    }

    void OnSelected(Selection<IInventoryCell> selection, IInventoryCell? previous, IInventoryCell? cell) =>
        UpdateState();

    void ShowPet(IPetInventoryStackBase? selected)
    {
        pet = selected;
        (EmptyPanel.Active, PetPanel.Active) = (pet is null, pet is not null);
        (AdultPanel.Active, ChildPanel.Active) = (pet is PetInventoryStack, pet is ChildPetInventoryStack);
        // A young pet passes an empty list, which makes ShowAll clear the tiles of the pet before.
        PetPerkViewController.ShowAll(manager, Perks, pet is PetInventoryStack ? pet.Perks : []);
        // Has to stand before the return, or the model of the last pet would remain when nothing
        // is selected.
        Preview.Dispose();
        if (pet is null)
            return;
        Preview.Init(pet);
        Gender.Show(pet.Gender);
        NameLabel.Text = pet.Name;
        KindLabel.Text = World.Texts.Translate(manager.References.InventoryStackViews[pet.Id].Name);
        if (pet is PetInventoryStack)
            KindLabel.Text += $" · {World.Texts.Translate(view.RankLabel)} {TextHelper.ArabicToRoman(pet.Rank + 1)}";
    }

    void ShowGrowth(ChildPetInventoryStack child)
    {
        var (points, isGrown) = (child.GrowthPoints, child.CheckGrown());
        var speed = kennel.Description.GrowthPointsSpeedAmount.Generate(Player);
        // Growth is paused only if the pet could grow but the kennel is not working. With a speed
        // of 0 it does not count as paused and keeps the ordinary caption and colour.
        var isPaused = !isGrown && speed > 0 && !kennel.Working;
        TimerCaptionLabel.Text = World.Texts.Translate(
            isGrown ? "ui_pet_grown_text"
            : isPaused ? "ui_pet_no_food_grows_in_text"
            : "ui_dog_grows_in_text"
        );
        // Takes the points still missing: with 40 of 100 points, 60 and the speed go to the
        // formatter, and the bar below stands at 0.4.
        TimerLabel.Text = isGrown ? "" : PetGrowthTimerText.Format(points.Maximum - points.GetAmount(), speed);
        TimerLabel.Color = TimerCaptionLabel.Color = isPaused ? PetGrowthTimerText.PausedColor : Color.White;
        GrowthBar.FillAmount = (float)(points.GetAmount() / points.Maximum);
        SkipAmountLabel.Text = $"{kennel.SkipPriceAmount(Player, Timer)}";
        ReduceAmountLabel.Text = $"(-{TextHelper.ParsTime(kennel.GrowReduceSeconds).TrimEnd()})";
    }

    /// <summary>
    /// Pays to end the growth and raises the pet in the same click. If the check fails, currency is
    /// offered instead and nothing else happens.
    /// </summary>
    void Skip()
    {
        if (KennelCell is null || pet is not ChildPetInventoryStack)
            return;
        if (!kennel.CheckSkip(Player, Timer))
        {
            manager.OfferCurrency(notice);
            return;
        }
        kennel.Skip(Player, Timer);
        // Looks up the cell and the pet again by itself, so no place has to be handed over.
        Raise();
    }

    /// <summary>
    /// Does not check the growth itself. Its callers see to that: the button is shown only for a
    /// grown child, and Skip calls this only after the kennel has skipped the timer.
    /// </summary>
    void Raise()
    {
        if (KennelCell is not { } place || pet is not ChildPetInventoryStack)
            return;
        manager.PlaySound(UiSounds.Click);
        var adult = kennel.UpgradePet(Player, place.PartIndex, place.CellIndex);
        // Keeps the raised pet's cell selected. Once its stack is no longer the drawn one,
        // UpdateState redraws the panel for the adult.
        viewModel.CurrentSelected.Item = place.Cell;
        manager.OverlayDialogs!.PuppyGrownUpDialog!.Present(adult);
    }

    void Reduce()
    {
        if (KennelCell is not { } place || !kennel.CheckReduce(Player, Timer))
            return;
        // Must come before the offer, which passes on the kennel and the action but not the cell
        // that the reward is for.
        kennel.SetReduceTargetChildPetInventoryStack(place.PartIndex, place.CellIndex);
        RewardedAds.Offer(manager, "workbench_ads_start", PetWorkbench.GrowReduceAction, kennel);
    }

    void AskToDismiss()
    {
        if (KennelCell is not { } place || manager.OverlayDialogs?.YesNoDialog is not { CanBeUsed: true } dialog)
            return;
        // Remembers the pet that the question is about, because the field follows the selection
        // while the dialog is open.
        var asked = pet;
        manager.PlaySound(UiSounds.Click);
        dialog.Setup(
            view.DismissCaption,
            view.DismissDescription,
            view.DismissConfirm,
            enableCancelButton: true,
            isIrreversible: true
        );
        dialog.AddOnConfirm(confirmed =>
        {
            // The answer comes later. By then this controller may be disposed or the cell may hold
            // another pet, and neither case may remove anything. The cell's stack is compared, not
            // the selection, so selecting another pet meanwhile does not cancel the dismissal.
            if (!confirmed || !InitedController || place.Cell.Stack != asked)
                return;
            kennel.RemovePet(Player, place.PartIndex, place.CellIndex);
            // The cell no longer holds the pet, so the selection is cleared and the empty panel
            // can take its place.
            viewModel.CurrentSelected.Item = null;
        });
        dialog.Show();
    }
}
