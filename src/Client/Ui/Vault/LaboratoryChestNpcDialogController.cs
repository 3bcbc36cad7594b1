/*
 * Shows a trader's offers that are paid with item stacks, and redraws itself after each confirmed
 * press. Setup stores the character and the usable offers, and UpdateView then judges each offer
 * twice, by its requirement and by its price. Those two results drive the product pictures, the
 * confirm button and the caption. Setup must run before the first redraw, because the price row
 * reads the stored character; hiding the dialog drops that state again.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Prices;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Vault;

/// <summary>The picture of what an offer gives.</summary>
public sealed class LaboratoryChestNpcProductItemController : Component
{
    /// <summary>State 0 is too dear, 1 available, 2 locked.</summary>
    public required StateElementBase States { get; init; }

    public required Image ProductImage { get; init; }

    public void Init(bool isUnlocked, bool isAffordable)
    {
        // The lock is tested first, so a locked offer gets 2 even when the player could pay for
        // it.
        States.State =
            !isUnlocked ? 2
            : isAffordable ? 1
            : 0;
        // Only the lock dims the picture; an offer that is too dear keeps full opacity.
        ProductImage.Color = Color.White.WithAlpha(isUnlocked ? 1 : 0.55f);
    }
}

/// <summary>A row of offers that are paid with items, under a line that the trader says. It stays open after a trade.</summary>
public sealed class LaboratoryChestNpcDialogController : YesNowNotifyDialog, IBarterDialog
{
    const string TooDearTerm = "laboratory_chest_dialog_01";
    const string AvailableTerm = "laboratory_chest_dialog_02";
    const string LockedTerm = "laboratory_chest_dialog_03";
    const string TradedTerm = "laboratory_chest_dialog_04";

    CharacterModel? character;
    List<ActionDescription> offers = [];
    IArguments arguments = Arguments.None;

    public CustomText CaptionLabel { get; set; } = null!;

    public List<ActionStackPayItemController> PayItems { get; } = [];

    public List<LaboratoryChestNpcProductItemController> ProductItems { get; } = [];

    public void Setup(CharacterModel character, IEnumerable<ActionDescription> actions, IArguments arguments)
    {
        (this.character, this.arguments) = (character, arguments);
        // UpdateView casts each price and takes its first stack without a check, which holds only
        // because other offers are dropped here.
        offers = [.. actions.Where(static action => action.Price is InventoryStacksPrice { Stacks.Count: > 0 })];
        UpdateView();
    }

    protected override void OnConfirmButtonClick()
    {
        Manager.PlaySound(ClickSound);
        if (TakeOnOkClick() is { } answer)
        {
            // Registered again before it runs, so that the next press finds a handler too.
            AddOnConfirm(answer);
            answer(true);
        }

        UpdateView();
        // Must follow UpdateView, which writes a caption of its own.
        CaptionLabel.Text = World.Texts.Translate(TradedTerm);
    }

    protected override void OnHidden() => (character, offers, arguments) = (null, [], Arguments.None);

    void UpdateView()
    {
        var player = Manager.Player!;
        var states = offers.ConvertAll(offer =>
            (
                Unlocked: offer.Requirement.Check(player, arguments),
                Affordable: offer.Price.Check(player, Arguments.None)
            )
        );
        // Pairs by position and stops at the shorter list, so pictures beyond the last offer are
        // left as they were.
        foreach (var (product, state) in ProductItems.Zip(states))
            product.Init(state.Unlocked, state.Affordable);
        ActionStackPayItemController.ShowAll(
            PayItems,
            offers
                .Select(static offer => ((InventoryStacksPrice)offer.Price).Stacks.First())
                .Select(price => (price.Key, character!.OwnedAmount(price.Key), price.Value))
        );

        // One offer has to pass both checks. With (true, false) and (false, true) the button is
        // off, and the caption says too dear because an unlocked offer exists.
        var canTrade = ConfirmButton!.Interactable = states.Contains((true, true));
        CaptionLabel.Text = World.Texts.Translate(
            canTrade ? AvailableTerm
            : states.Contains((true, false)) ? TooDearTerm
            : LockedTerm
        );
    }
}
