using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Payments;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Pets;

/// <summary>Presents one pet with its model. Closes if the player dies.</summary>
public abstract class PetPresentationDialog : OkNotifyDialog
{
    IResource? health;
    UiLightController? light;

    public PetUiController Preview { get; set; } = null!;

    public CustomText NameLabel { get; set; } = null!;

    public GenderIcons Gender { get; set; } = null!;

    protected void ShowPet(IPetInventoryStackBase pet)
    {
        Show();
        Preview.Init(pet);
        Gender.Show(pet.Gender);
        NameLabel.Text = pet.Name;
    }

    protected override void OnShow()
    {
        health = Manager.Player!.Character.Stats[StatIds.Health];
        health.AmountChanged += OnHealthChanged;
        light = Manager.GameSceneManager?.CurrentScene?.SceneController?.UiController?.UiLightController;
        light?.Take();
        light?.SetDark();
    }

    protected override void OnHide()
    {
        health!.AmountChanged -= OnHealthChanged;
        Preview.Dispose();
        light?.Release();
        light?.SetBright();
        base.OnHide();
    }

    protected override void OnDispose()
    {
        if (IsShow)
            OnHide();
    }

    void OnHealthChanged(IResource resource, double oldValue, double newValue)
    {
        if (newValue <= 0)
            Hide();
    }
}

/// <summary>Lets the player name a new puppy and choose among its parents' colours. Choices apply at once.</summary>
public sealed class NewPuppyDialogController : PetPresentationDialog
{
    ChildPetInventoryStack puppy = null!;
    List<string> colors = [];

    public Button RandomNicknameButton { get; set; } = null!;

    public Button RenameButton { get; set; } = null!;

    /// <summary>Shown if there is more than one colour to choose from.</summary>
    public SceneObject ColorPanel { get; set; } = null!;

    public List<(Button Button, Image Swatch, SceneObject Mark)> ColorItems { get; set; } = [];

    public override bool CanBeDismissedExternally => false;

    /// <summary>Gives the puppy a random name and opens the dialog.</summary>
    public void Present(ChildPetInventoryStack stack)
    {
        puppy = stack;
        puppy.Name = PetNames.Draw(Manager, puppy.Gender);
        colors = [.. puppy.ParentColors.Distinct().Where(Manager.References.PetColorsView.ContainsKey)];
        ShowPet(puppy);
        var icons = Manager.References.ContentViews["new_puppy_dialog"].ParamsNode;
        Gender.Male.GetComponent<Image>()!.Sprite = Manager.LoadManager.GetSprite(
            icons.GetString("male_gender_icon_id")
        );
        Gender.Female.GetComponent<Image>()!.Sprite = Manager.LoadManager.GetSprite(
            icons.GetString("female_gender_icon_id")
        );
        ShowColors();
        Manager.PlaySound("sounds_puppy_voice3");
    }

    protected override void OnInit()
    {
        RandomNicknameButton.Clicked += OnRandomNameButtonClicked;
        RenameButton.Clicked += OnRenameButtonClicked;
        foreach (var (index, item) in ColorItems.Index())
            item.Button.Clicked += () => OnColorSelected(colors[index]);
    }

    protected override void OnBackgroundButtonClick() { }

    void ShowColors()
    {
        ColorPanel.Active = colors.Count > 1;
        foreach (var (index, (button, swatch, mark)) in ColorItems.Index())
        {
            button.Object.Active = index < colors.Count;
            if (index < colors.Count)
                (swatch.Color, mark.Active) = (
                    Manager.References.PetColorsView[colors[index]].Color,
                    index == Math.Max(0, colors.IndexOf(puppy.Color))
                );
        }
    }

    void OnColorSelected(string color)
    {
        Manager.PlaySound(ClickSound);
        puppy.Color = color;
        ShowColors();
    }

    void OnRandomNameButtonClicked()
    {
        Manager.PlaySound(ClickSound);
        Rename(PetNames.Draw(Manager, puppy.Gender));
    }

    void OnRenameButtonClicked()
    {
        if (Manager.ModalDialogsManager!.RenameDialog is not { CanBeUsed: true } dialog)
            return;
        Manager.PlaySound(ClickSound);
        dialog.SetName(puppy.Name);
        dialog.OnConfirm += Rename;
        dialog.Show();
    }

    void Rename(string name) => NameLabel.Text = puppy.Name = name;
}

/// <summary>Presents an adult pet, reveals its perks one by one, and then may offer a mate.</summary>
public sealed class PuppyGrownUpDialog : PetPresentationDialog
{
    /// <summary>Seconds between the starts of the perks' roulettes.</summary>
    const float PerkDelay = 1;

    PetInventoryStack pet = null!;
    int runningRoulettes;

    public CustomText CaptionLabel { get; set; } = null!;

    public CustomText DogRankLabel { get; set; } = null!;

    public List<PetPerkViewController> PerkControllers { get; set; } = [];

    public Button SkipRouletteButton { get; set; } = null!;

    public PetsSpecialOfferController SpecialOfferController { get; set; } = null!;

    public override bool CanBeDismissedExternally => runningRoulettes == 0;

    DataNode Settings => Manager.References.ContentViews["puppy_grown_up_dialog"].ParamsNode;

    /// <param name="captionTerm">Null for the caption of a raised puppy.</param>
    public void Present(PetInventoryStack stack, string? captionTerm = null)
    {
        ForceHide();
        ShowPet(pet = stack);
        CaptionLabel.Text = World.Texts.Translate(captionTerm ?? Settings.GetString("child_pet_dialog_caption"));
        DogRankLabel.Text = TextHelper.ArabicToRoman(pet.Rank + 1);
        SpecialOfferController.Dispose();
        PetPerkViewController.ShowAll(Manager, PerkControllers, pet.Perks);
        runningRoulettes = Math.Min(pet.Perks.Count, PerkControllers.Count);
        (SkipRouletteButton.Object.Active, ShowsConfirmButton) = (true, false);
        foreach (var (index, tile) in PerkControllers.Take(runningRoulettes).Index())
        {
            tile.OnAnimationFinished += OnRouletteFinished;
            tile.Animate(index * PerkDelay, Settings);
        }
        if (runningRoulettes == 0)
            EndReveal();
    }

    /// <summary>Closes without the transition, so that it can be shown again at once.</summary>
    public void ForceHide()
    {
        Hide();
        EndTransition();
    }

    protected override void OnInit() => SkipRouletteButton.Clicked += OnSkipButtonPressed;

    protected override void OnHide()
    {
        runningRoulettes = 0;
        PerkControllers.ForEach(static tile => tile.Dispose());
        SpecialOfferController.Dispose();
        base.OnHide();
    }

    protected override void OnBackgroundButtonClick()
    {
        if (runningRoulettes == 0)
            base.OnBackgroundButtonClick();
    }

    void OnRouletteFinished(PetPerkViewController tile)
    {
        if (--runningRoulettes == 0)
            EndReveal();
    }

    void OnSkipButtonPressed()
    {
        PetPerkViewController.ShowAll(Manager, PerkControllers, pet.Perks);
        EndReveal();
    }

    void EndReveal()
    {
        runningRoulettes = 0;
        (SkipRouletteButton.Object.Active, ShowsConfirmButton) = (false, true);
        var arguments = new Arguments
        {
            ["rank"] = (double)pet.Rank,
            ["gender"] = (double)pet.Gender,
            ["location"] = Manager.LocationsManager.Current,
        };
        var offers = Settings.TryGetNode("dogs_special_offers");
        var offer = offers
            .Keys.Select(offers.GetNode)
            .FirstOrDefault(entry =>
                entry.GetDescription<IRequirement>("requirement").Check(Manager.Player!, arguments)
            );
        if (offer is not null)
            SpecialOfferController.Init(Manager, pet, offer);
    }
}

/// <summary>Offers a pet of the opposite gender. It is of the same breed unless the offer names a "stack".</summary>
public sealed class PetsSpecialOfferController : ControllerBase
{
    /// <summary>Seconds for which the buy button ignores clicks, because it appears where a double click on "Skip" ends.</summary>
    const double ClickDelay = 0.5;

    GameManager manager = null!;
    IPayment? payment;
    int priceMultiplier;
    double shownAt;

    public event Action? OnBought;

    public required SceneObject Root { get; init; }

    public required PetUiController Preview { get; init; }

    public required GenderIcons Gender { get; init; }

    public required CustomText ProfitLabel { get; init; }

    public required CustomText PriceLabel { get; init; }

    public required CustomText OldPriceLabel { get; init; }

    public required ButtonContainer BuyButton { get; init; }

    public void Init(GameManager gameManager, PetInventoryStack pet, DataNode offer)
    {
        Dispose();
        manager = gameManager;
        offer.TryGetDescription<IReward>("reward").Award(manager.Player!);
        var mate = (PetInventoryStack)
            manager.References.InventoryStacks[offer.GetString("stack", pet.Id)].CreateStack();
        (mate.Gender, mate.Color) = (pet.Gender == 0 ? 1 : 0, "0");
        Root.Active = true;
        shownAt = manager.World.Time.RealNow;
        Preview.Init(mate);
        Gender.Show(mate.Gender);
        (ProfitLabel.Text, priceMultiplier) = (offer.GetString("profit"), offer.GetInt("price_multiplier"));
        payment = offer.GetDescription<PaymentDescription>("payment").Build(manager);
        payment.OnPriceReady += ShowPrice;
        payment.Complete += _ => OnBought?.Invoke();
        UntilDisposed.OnClick(BuyButton.Button, Buy);
        ShowPrice(payment);
    }

    protected override void OnDispose()
    {
        payment?.Dispose();
        payment = null;
        Preview.Dispose();
        Root.Active = false;
    }

    void ShowPrice(IPayment shown)
    {
        var canPay = shown.PriceReady && shown.CheckPrice();
        BuyButton.ChangeInteractable(canPay);
        BuyButton.SetLocalizeTerm(canPay || !shown.PriceReady ? "ui_pet_offer_buy" : "ui_pet_offer_too_dear");
        PriceLabel.Text = shown.PriceReady ? shown.FormatPrice() : "…";
        OldPriceLabel.Object.Active = shown.PriceReady && priceMultiplier > 1;
        if (OldPriceLabel.Object.Active)
            OldPriceLabel.Text = shown.FormatPrice(shown.PriceAmount * priceMultiplier, isPulledUpPrice: false);
    }

    void Buy()
    {
        if (manager.World.Time.RealNow - shownAt < ClickDelay)
            return;
        manager.PlaySound(UiSounds.Coin);
        payment!.Pay();
    }
}
