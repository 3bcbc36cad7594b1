using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Prices;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Presentation;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews;

namespace Emberhold.Client.Ui.Dialogs.Confirmations;

/// <summary>Confirms a price of several items. The caller pays it.</summary>
public abstract class PayWithItemsDialog : YesNowNotifyDialog
{
    public CustomText CaptionLabel { get; set; } = null!;

    public CustomText DescriptionLabel { get; set; } = null!;

    public CustomText OkButtonLabel { get; set; } = null!;

    public List<ActionStackPayItemController> PayItems { get; set; } = [];

    protected void SetTerms(string caption, string description, string confirm)
    {
        CaptionLabel.Text = World.Texts.Translate(caption);
        OkButtonLabel.Text = World.Texts.Translate(confirm == "" ? "ui_confirm_button" : confirm);
        DescriptionLabel.Text = description == "" ? "" : World.Texts.Translate(description);
        DescriptionLabel.Object.Active = description != "";
    }
}

/// <summary>Shows a rule's item price, with texts from a content view.</summary>
public sealed class ActionStacksPayDialogController : PayWithItemsDialog, IStacksPayDialog
{
    Color descriptionColor;

    public void Setup(CharacterModel character, ActionDescription action, string contentId, bool requirementCheck) =>
        Setup(character, action.Price, contentId, requirementCheck);

    public void Setup(CharacterModel character, IPrice price, string contentId, bool requirementCheck)
    {
        var view = character.Context.References.ContentViews[contentId];
        SetTerms(view.Name, view.Description, view.ParamsNode.GetString("button_label"));
        // The description states the requirement, so it stands out while that is unmet.
        DescriptionLabel.Color = requirementCheck ? descriptionColor : Color.White;
        var items = price as InventoryStacksPrice;
        ActionStackPayItemController.ShowAll(
            PayItems,
            items?.Stacks.Select(entry => (entry.Key, character.OwnedAmount(entry.Key), entry.Value)) ?? []
        );
        ConfirmButton!.Interactable = requirementCheck && items?.Check(Manager.Player!, Arguments.None) == true;
    }

    protected override void OnInit()
    {
        base.OnInit();
        descriptionColor = DescriptionLabel.Color;
    }
}

/// <summary>Shows a repair price, which is paid from the bag only.</summary>
public sealed class ActionPayDialogController : PayWithItemsDialog
{
    public void Setup(ObjectPriceViews priceViews)
    {
        var bag = Manager.Player!.Character.Inventories;
        var entries = priceViews.StacksPrice;
        SetTerms(priceViews.Caption, priceViews.Description, priceViews.Confirm);
        ActionStackPayItemController.ShowAll(
            PayItems,
            entries.Select(entry => (entry.StackId, bag.StackAmount(entry.StackId), entry.Amount))
        );
        ConfirmButton!.Interactable = entries.TrueForAll(entry => bag.CheckStackAmount(entry.StackId, entry.Amount));
    }
}
