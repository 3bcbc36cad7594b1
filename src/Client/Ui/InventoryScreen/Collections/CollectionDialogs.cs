/*
 * Runs the dialogs in which a player hands in the items of a building collection and then
 * finalizes it. Bind sets Collection, pairs the slots with the kinds of item and subscribes to the
 * collection; progress comes back as Built, which refreshes the button, and Completed, which hides
 * the dialog. What Bind registers in UntilClosed is undone on closing. The subclasses call the
 * base Bind first and then add their own pictures, and BunkerDialog puts a light sequence between
 * Built and the refresh.
 */
using System.Collections;
using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Ui.InventoryScreen.Handlers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Collections;

/// <summary>
/// Takes the items of the "collection" parameter from the backpack and completes it. The optional "complete_fx" parameter is told
/// when the dialog closes on a newly completed collection.
/// </summary>
public abstract class BaseCollectionDialog : InventoryDialog
{
    /// <summary>
    /// Ids of the kinds filled up while the dialog is open, handed to the completion effect.
    /// </summary>
    readonly List<string> completedItems = [];

    public CustomText TitleLabel { get; set; } = null!;

    public CustomText DescriptionLabel { get; set; } = null!;

    public ButtonContainer FinalizeButton { get; set; } = null!;

    public List<CollectionItemController> Items { get; set; } = [];

    protected BuildingCollection Collection { get; private set; } = null!;

    /// <summary>
    /// Looked up through Collection, so it is usable from the moment Bind has set that.
    /// </summary>
    protected CollectionView View => Manager.References.CollectionViews[Collection.Description.Id];

    public bool CheckUse() => View.AlwaysAvailable || Manager.Player!.GlobalMapMovement.InsideHomeLocation;

    protected override InventoryButtonsHandler Bind()
    {
        Collection = RequireParam<BuildingCollection>("collection");
        var (completeFx, wasCompleted) = (
            GetParam<ICollectionCompleteFx?>("complete_fx", null),
            Collection.IsCompleted
        );
        // The state at opening is compared with the state at closing, so a collection that was
        // complete before does not play the effect again. The list is copied for the effect
        // because it is cleared right after.
        UntilClosed.Add(() =>
        {
            if (Collection.IsCompleted && !wasCompleted)
                completeFx?.CompleteFx([.. completedItems]);
            completedItems.Clear();
        });
        TitleLabel.Text = World.Texts.Translate(View.Name);
        DescriptionLabel.Text = View.Description == "" ? "" : World.Texts.Translate(View.Description);
        if (Collection.Description.Collections.Count > Items.Count)
            AnalyticsService.TrackClientError(
                $"The collection '{Collection.Description.Id}' has more kinds of item than its dialog has slots"
            );
        // Zip stops at the shorter side: with 6 slots and 4 kinds the last two slots are not
        // bound, and with more kinds than slots the extra ones are left out.
        foreach (var (slot, itemId) in Items.Zip(Collection.Description.Collections.Keys))
        {
            // Handlers are added after Init and need no removal, since disposing the slot clears
            // its events.
            UntilClosed.Add(slot).Init(Manager, ViewModel, Collection, itemId, CheckUse());
            slot.OnComplete += completedItems.Add;
            slot.OnRefused += Refuse;
        }

        // The closing actions need this collection, while the property changes with the next Bind.
        var collection = Collection;
        collection.Built += OnBuilt;
        UntilClosed.Add(() => collection.Built -= OnBuilt);
        collection.Completed += OnCompleted;
        UntilClosed.Add(() => collection.Completed -= OnCompleted);
        UntilClosed.OnClick(FinalizeButton.Button, OnFinalizeClick);
        UpdateFields();
        return CreateHandler(mainButton: FinalizeButton);
    }

    protected virtual void OnBuilt(BuildingCollection collection) => UpdateFields();

    protected virtual void UpdateFields()
    {
        FinalizeButton.ChangeInteractable(CheckUse() && Collection.IsBuilt);
        FinalizeButton.SetLocalizeTerm(
            View.FinalizeButtonText == "" ? "ui_inventory_collection_finilize_button" : View.FinalizeButtonText
        );
    }

    void OnFinalizeClick()
    {
        var (player, collection) = (Manager.Player!, Collection);
        // The button's state dates from the last UpdateFields, so the conditions are tested again
        // here.
        if (!CheckUse() || !collection.CheckComplete(player))
            return;
        collection.Complete(
            player,
            new Arguments { ["player"] = player, ["location"] = Manager.LocationsManager.Current }
        );
        foreach (var (itemId, amount) in collection.Surplus)
            player.Inbox().Deliver(itemId, amount);
        Manager.AnalyticsManager.CollectionFinalize(collection.Description.Id);
    }

    void OnCompleted(BuildingCollection collection) => DialogsController!.HideDialog();

    void Refuse(string term)
    {
        Manager.PlaySound(UiSounds.Refused);
        Frame.Notice.Show(World.Texts.Translate(term));
    }
}

/// <summary>Shows a picture of what is being built.</summary>
public sealed class CollectionDialog : BaseCollectionDialog
{
    public override string DialogId => "collection";

    public Image BlueprintBack { get; set; } = null!;

    public Image BlueprintIcon { get; set; } = null!;

    protected override InventoryButtonsHandler Bind()
    {
        // Has to run first, because View reads the Collection it sets.
        var handler = base.Bind();
        BlueprintBack.Enabled = !View.HideBackground;
        BlueprintIcon.Sprite = World.Assets.Find<Sprite>(View.Sprite);
        BlueprintIcon.Rect.LocalScale = new Vector3(View.SpriteSize);
        return handler;
    }
}

/// <summary>A door's access panel, whose lights turn green one by one once everything is handed in.</summary>
public sealed class BunkerDialog : BaseCollectionDialog
{
    public override string DialogId => "bunker";

    public List<Image> Lights { get; set; } = [];

    /// <summary>Pictures of the items in the panel, one for each that has been handed in.</summary>
    public List<SceneObject> FittedItems { get; set; } = [];

    public SceneObject AccessDeniedLabel { get; set; } = null!;

    public SceneObject AccessGrantedLabel { get; set; } = null!;

    protected override InventoryButtonsHandler Bind()
    {
        var handler = base.Bind();
        var collection = Collection;
        collection.CollectionItemChanged += OnItemChanged;
        UntilClosed.Add(() => collection.CollectionItemChanged -= OnItemChanged);
        ShowFittedItems();
        return handler;
    }

    /// <summary>
    /// Does not call UpdateFields at once: the button and the labels change when the routine ends.
    /// </summary>
    protected override void OnBuilt(BuildingCollection collection) => StartRoutine(AccessToEntry());

    protected override void UpdateFields()
    {
        base.UpdateFields();
        var isBuilt = Collection.IsBuilt;
        (AccessDeniedLabel.Active, AccessGrantedLabel.Active) = (!isBuilt, isBuilt);
        // Also gives the lights their colour at opening, so a panel that is already built starts
        // green.
        Lights.ForEach(light => light.Color = isBuilt ? UiColors.Success : UiColors.Warning);
    }

    void OnItemChanged(BuildingCollection collection, string stackId, int oldAmount, int newAmount) =>
        ShowFittedItems();

    void ShowFittedItems()
    {
        // Counts over all kinds: amounts of 2 and 1 show the first three pictures, whichever items
        // they were.
        var amount = Collection.Amounts.Values.Sum();
        foreach (var (index, item) in FittedItems.Index())
            item.Active = index < amount;
    }

    /// <summary>
    /// The first light turns at once and the others follow 0.5 s apart, so four lights take 1.5 s
    /// before UpdateFields runs.
    /// </summary>
    IEnumerator AccessToEntry()
    {
        foreach (var (index, light) in Lights.Index())
        {
            if (index > 0)
                yield return Wait.Seconds(0.5);
            light.Color = UiColors.Success;
        }

        UpdateFields();
    }
}
