/*
 * Lets the player pick a colour for a chest and pays for it on confirmation. Setup has to be
 * called before each showing: it stores the chest, hands the colours to the buttons and selects
 * one. Every selection, by Setup or by a click, goes through SelectColor, which refreshes the
 * highlight, the cost and the confirm button. CanBuy is the single test for both enabling that
 * button and making the purchase.
 */
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Prices;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Presentation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Loot;

/// <summary>Offers the colours a chest can be painted in, shows the paints that one needs, and buys it on confirmation.</summary>
public sealed class ChestRecoloringDialog : YesNowNotifyDialog
{
    ContainerFurnitureBuilding chest = null!;
    string colorId = "";

    public List<ChestColorButton> Colors { get; set; } = [];

    public List<ActionStackPayItemController> PricePaintList { get; set; } = [];

    /// <summary>Shown instead of the cost while the chest's own colour is selected.</summary>
    public SceneObject NotifyLabel { get; set; } = null!;

    public SceneObject CostRoot { get; set; } = null!;

    Descriptions<ChestPaintView> Paints => Manager.References.ChestPaintViews;

    /// <summary>
    /// The comparisons stand before the price lookup, so the chest's own colour is never priced or
    /// bought again.
    /// </summary>
    bool CanBuy =>
        colorId != ""
        && colorId != chest.ColorId
        && chest.Description.PaintPrices[colorId].Check(Manager.Player!, Arguments.None);

    /// <summary>Colours without a paint view are not offered.</summary>
    public void Setup(ContainerFurnitureBuilding target)
    {
        chest = target;
        // With five paintable colours and four buttons the first four are offered; with three
        // colours the fourth button is hidden.
        var ids = chest.Description.PaintPrices.Keys.Where(Paints.ContainsKey).Take(Colors.Count).ToList();
        foreach (var (index, button) in Colors.Index())
        {
            button.Object.Active = index < ids.Count;
            if (index < ids.Count)
                (button.Id, button.ButtonBack.Color) = (ids[index], Paints[ids[index]].UiColor);
        }
        // Starts on the chest's own colour if it is offered, otherwise on the first one, or on
        // none if the list is empty.
        SelectColor(ids.Contains(chest.ColorId) ? chest.ColorId : ids.FirstOrDefault(""));
    }

    public void SelectColor(string id)
    {
        colorId = id;
        Colors.ForEach(button => button.ButtonHighlight.Active = button.Id == id);
        var isNew = id != "" && id != chest.ColorId;
        (NotifyLabel.Active, CostRoot.Active) = (!isNew, isNew);
        // Stricter than isNew: a new colour that the player cannot afford still shows its cost,
        // with the button disabled. The cost comes from the paint view but the check from
        // PaintPrices, so the two have to agree.
        ConfirmButton!.Interactable = CanBuy;
        if (isNew)
            ActionStackPayItemController.ShowAll(
                PricePaintList,
                Paints[id]
                    .Paints.Select(paint => (paint.Id, Manager.Player!.Character.OwnedAmount(paint.Id), paint.Count))
            );
    }

    protected override void OnInit()
    {
        base.OnInit();
        // Subscribed once per dialog and not in Setup, which runs again for each chest and would
        // add a second handler.
        Colors.ForEach(button => button.Selected += SelectColor);
        UntilDisposed.Add(() => Colors.ForEach(button => button.Selected -= SelectColor));
    }

    protected override void OnConfirmButtonClick()
    {
        // Tested again at the click, as the player's paints may have changed since the selection.
        if (CanBuy)
            chest.BuyColor(Manager.Player!, colorId);
        base.OnConfirmButtonClick();
    }
}

public sealed class ChestColorButton : Component
{
    /// <summary>
    /// Id is read at the moment of the click, so Setup can give the button another colour without
    /// subscribing anew.
    /// </summary>
    public ChestColorButton(Button button) => button.Clicked += () => Selected?.Invoke(Id);

    public event Action<string>? Selected;

    public string Id { get; set; } = "";

    public Image ButtonBack { get; set; } = null!;

    public SceneObject ButtonHighlight { get; set; } = null!;
}
