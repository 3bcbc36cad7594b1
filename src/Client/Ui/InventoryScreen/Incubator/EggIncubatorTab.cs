/*
 * Drives the egg side of the kennel: an egg is dropped in, kept warm with food, and hatches when
 * its time runs out or the player pays to skip the rest. Redraw is the engine as well as the
 * painter, since it recalculates the egg's times and completes a finished egg before it sets the
 * widgets. Both ways of hatching meet in CompleteEgg, and both first make sure that the new puppy
 * dialog can be used. The tab keeps no state of its own about the egg; everything is read from the
 * kennel.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.Pets;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.InventoryScreen.Incubator;

/// <summary>Takes an egg and its food, shows the incubation, and hatches the egg. Eggs hatch only here.</summary>
public sealed class EggIncubatorTab() : IncubatorTab("egg_incubator_dialog", "incubator_egg_message_box")
{
    /// <summary>
    /// Names the kennel timer that the price, skip and reduce calls act on; they should all get the
    /// same one.
    /// </summary>
    const string Timer = PetWorkbench.IncubateTimer;

    public AnimatedStackDropController StackEgg { get; set; } = null!;

    public Image EggProgress { get; set; } = null!;

    public CustomText LastEggTimerTitleLabel { get; set; } = null!;

    public CustomText LastEggTimerLabel { get; set; } = null!;

    public CustomText LastFoodTimerLabel { get; set; } = null!;

    public CustomText NotificationText { get; set; } = null!;

    public ButtonContainer ClearButton { get; set; } = null!;

    public ButtonContainer DonateButton { get; set; } = null!;

    public CustomText DonateAmount { get; set; } = null!;

    public ButtonContainer ReduceButton { get; set; } = null!;

    public CustomText ReduceAmount { get; set; } = null!;

    NewPuppyDialogController NewPuppyDialog => Manager.OverlayDialogs!.NewPuppyDialog!;

    /// <summary>
    /// False for a spoiled egg, and also for a finished one that still waits to hatch, so neither
    /// can be skipped or shortened.
    /// </summary>
    bool IsIncubating => Kennel.CheckEgg() && Kennel is { EggTime: > 0, EggDurabilityTime: > 0 };

    public override void Redraw()
    {
        // The times must be recalculated before anything below reads them. A finished egg stays in
        // the kennel while the puppy dialog is in use, and a later redraw tries again.
        Kennel.CalculateEggTime();
        if (Kennel.CheckEgg() && Kennel.EggTime <= 0 && NewPuppyDialog.CanBeUsed)
            CompleteEgg(coins: null);

        // Read after the hatching above, so that an egg which has just hatched is drawn as an
        // empty slot.
        var (hasEgg, isWarm) = (Kennel.CheckEgg(), Kennel.EggFeedTime > 0);
        var isSpoiled = hasEgg && Kennel.EggDurabilityTime <= 0;
        StackEgg.Locked = hasEgg;
        // An empty slot shows the first accepted egg, faded to 0.3, as a hint of what belongs
        // there. The "price_egg_ids" list must therefore not be empty.
        StackEgg.ShowItem(hasEgg ? Kennel.EggStackId() : Settings.GetStringList("price_egg_ids")[0]);
        StackEgg.Icon.Color = Color.White.WithAlpha(hasEgg ? 1 : 0.3f);
        if (isSpoiled)
            StackEgg.Icon.Sprite = World.Assets.Find<Sprite>("UI/egg_spoiled");

        LastFoodTimerLabel.Text = isWarm ? FoodTimer.Format(Kennel.EggFeedTime) : FoodTimer.NoTime;
        // The order decides: an empty slot comes before all else, and a spoiled egg is called
        // spoiled even while there is food.
        LastEggTimerTitleLabel.Text = Translate(
            !hasEgg ? "ui_incubator_empty"
            : isSpoiled ? "ui_incubator_spoiled"
            : isWarm ? "ui_incubator_roost_egg_timer"
            : "ui_incubator_fail_egg_timer"
        );
        // A warm egg counts down to hatching, a cold one to spoiling.
        LastEggTimerLabel.Text = IsIncubating
            ? FoodTimer.Format(isWarm ? Kennel.EggTime : Kennel.EggDurabilityTime)
            : "";
        EggProgress.Color = isWarm ? UiColors.Success : UiColors.Warning;
        // The bar fills while the egg is warm and drains while it is cold. With 30 of 120 left, a
        // warm egg shows 1 - 30/120 = 0.75 and a cold one 30/120 = 0.25.
        EggProgress.FillAmount =
            !IsIncubating ? 0
            : isWarm ? (float)(1 - Kennel.EggTime / Kennel.EggMaxTime)
            : (float)(Kennel.EggDurabilityTime / Kennel.EggDurabilityMaxTime);
        NotificationText.Text = IsIncubating && !isWarm ? Translate("ui_incubator_not_enough_resources") : "";

        ClearButton.Root.Active = isSpoiled;
        DonateButton.Root.Active = IsIncubating;
        DonateAmount.Text = $"{Kennel.SkipPriceAmount(Player, Timer)}";
        // Paying to skip is offered for a cold egg too, but shortening the time only for a warm
        // one.
        ReduceButton.Root.Active = IsIncubating && isWarm && Kennel.CheckReduce(Player, Timer);
    }

    protected override void OnShow()
    {
        UntilHidden.Add(StackEgg).Init(Ui, Settings.GetStringList("price_egg_ids"));
        StackEgg.OnDropStack += OnEggDropStack;
        // The pet box is tested first, so dropping one on an occupied slot still gives the message
        // about pups. Locked holds what the last Redraw found.
        StackEgg.OnDropRefused += cell =>
            Refuse(
                cell.Stack is PetBoxInventoryStack ? "ui_incubator_pup"
                : StackEgg.Locked ? "ui_incubator_occupied"
                : "ui_incubator_wrong_item"
            );
        // Set once per showing; Redraw does not refresh it.
        ReduceAmount.Text = $"(-{TextHelper.ParsTime(Kennel.ReduceTimeAmount(Timer)).TrimEnd()})";
        UntilHidden.OnClick(ClearButton.Button, OnClearClick);
        UntilHidden.OnClick(DonateButton.Button, OnDonateClick);
        UntilHidden.OnClick(ReduceButton.Button, OnReduceClick);
    }

    protected override void Feed(IInventoryCell source)
    {
        Move(source, Kennel.FeedEggInventories);
        Kennel.EggFeed(Player);
    }

    void OnEggDropStack(IInventoryCell source)
    {
        // Offers the kennel a new stack of one and takes one from the source only if that is
        // accepted. Of three eggs two remain, and after a refusal all three do.
        if (!Kennel.EggInventories.Add(source.Stack!.GetDescription().CreateStack(1)).Result)
            return;
        source.Consume(1);
        Kennel.Egg(Player);
        Manager.PlaySound("sounds_puppy_voice1");
        StackEgg.PlayTaken();
        Redraw();
    }

    /// <summary>Puts the pet into the kennel or, without room there, its box into the inbox.</summary>
    /// <param name="coins">The price paid for skipping, if any.</param>
    void CompleteEgg(int? coins)
    {
        var references = Manager.References;
        // Egg and box are looked up while the kennel still holds the egg, because its id comes
        // from there.
        var egg = references.PetEggItems[Kennel.EggStackId()];
        var box = (PetBoxInventoryStack)references.InventoryStacks[egg.PetId].CreateStack();
        var arguments = new Arguments { ["location"] = Manager.LocationsManager.Current };
        // First, so that the egg cannot hatch again if something below throws.
        Kennel.ClearEgg();
        // The cell stays null if the requirement fails for this location or if the kennel reports
        // no added cell; either way the pet goes to the inbox.
        var cell = references.Requirements["dog_box_use"].Check(Player, arguments)
            ? Kennel.AddChildPet(Player, box).AddedCellInfo
            : null;
        if (cell is null)
            Player.ShopInbox.Add(egg.PetId, 1);
        // Granted wherever the pet ended up. Only the analytics reward depends on whether the
        // hatching was paid for.
        egg.BornReward.Award(Player);
        (coins is null ? egg.BornAnalyticsReward : egg.SkipBornAnalyticsReward).Award(
            Player,
            new Arguments { ["coins"] = (double)(coins ?? 0) }
        );
        if (cell is null)
            Manager.ShowMessage("pet_box_to_inbox");
        else
            NewPuppyDialog.Present((ChildPetInventoryStack)cell.Cell.Stack!);
    }

    void OnClearClick()
    {
        Manager.PlaySound(UiSounds.Click);
        Kennel.ClearEgg();
        Redraw();
    }

    void OnReduceClick()
    {
        // Checked again, because the button's visibility dates from the last redraw.
        if (Kennel.CheckReduce(Player, Timer))
            RewardedAds.Offer(Manager, "workbench_ads_start", PetWorkbench.EggReduceAction, Kennel);
    }

    void OnDonateClick()
    {
        if (Manager.OverlayDialogs?.ConfirmDonateDialog is not { CanBeUsed: true } dialog)
            return;
        dialog.SetText("confirm_skip_egg", DonateAmount.Text);
        dialog.AddOnConfirm(OnBuyDialogClose);
        dialog.Show();
    }

    void OnBuyDialogClose(bool confirmed)
    {
        // The egg may have hatched or spoiled while the question was open.
        if (!confirmed || !Root.Active || !IsIncubating || !NewPuppyDialog.CanBeUsed)
            return;
        // If the player cannot skip, currency is offered and the egg is left as it was.
        if (!Kennel.CheckSkip(Player, Timer))
        {
            Manager.OfferCurrency(Ui.Container.Frame.Notice);
            return;
        }
        // Worked out anew rather than taken from the dialog's text, and before Skip changes the
        // timer. A non-null price also makes CompleteEgg choose the skip reward.
        var price = Kennel.SkipPriceAmount(Player, Timer);
        Kennel.Skip(Player, Timer);
        CompleteEgg(price);
        Redraw();
    }
}
