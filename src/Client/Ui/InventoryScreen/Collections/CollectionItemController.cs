/*
 * Binds one slot of a collection dialog to one kind of item and hands matching stacks to the
 * collection. Drop checks the dragged stack and calls Collect; the slot keeps no count itself but
 * reads the collection's Amounts. The outcome returns through two events: CollectionItemChanged
 * plays the feedback and may raise OnComplete, and Changed refreshes the picture and the count.
 * Init expects an earlier binding to have been disposed, or its handlers would be added twice.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.Prices;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Collections;

/// <summary>A drop target that takes one kind of item for a collection and counts it.</summary>
public sealed class CollectionItemController : ControllerBase, IDrop
{
    const float MissingAlpha = 0.4f;

    GameManager manager = null!;
    InventoryViewModel viewModel = null!;
    BuildingCollection collection = null!;
    bool canUse;

    /// <summary>Raised with the item id when the count is reached.</summary>
    public event Action<string>? OnComplete;

    /// <summary>Raised with a term that says why a drop was refused.</summary>
    public event Action<string>? OnRefused;

    public required Image ItemIcon { get; init; }

    /// <summary>Shown while a matching stack is dragged.</summary>
    public required SceneObject Highlight { get; init; }

    /// <summary>Must have markup enabled.</summary>
    public required CustomText CountLabel { get; init; }

    public required ItemTooltipTrigger Tooltip { get; init; }

    public required TweenAnimation ScaleAnimation { get; init; }

    public string ItemId { get; private set; } = "";

    /// <summary>
    /// ItemId must be one of the collection's kinds, so this and IsFull can be read just after Init
    /// has set it.
    /// </summary>
    int MaxCount => collection.Description.Collections[ItemId];

    bool IsFull => collection.Amounts[ItemId] >= MaxCount;

    public void Init(
        GameManager manager,
        InventoryViewModel viewModel,
        BuildingCollection collection,
        string itemId,
        bool canUse
    )
    {
        (this.manager, this.viewModel, this.collection, this.canUse) = (manager, viewModel, collection, canUse);
        (ItemId, Tooltip.ItemId, ItemIcon.Sprite) = (itemId, itemId, ItemIcons.Of(itemId));
        collection.CollectionItemChanged += OnItemChanged;
        collection.Changed += OnChanged;
        // Uses the parameter and not the field, so it unsubscribes from the collection it was
        // added to.
        UntilDisposed.Add(() =>
        {
            collection.CollectionItemChanged -= OnItemChanged;
            collection.Changed -= OnChanged;
            (OnComplete, OnRefused) = (null, null);
            // A slot that the next collection has no item for stays hidden.
            Object.Active = false;
        });
        UntilDisposed.OnSelected(viewModel.CurrentDragBegin, OnDragChanged);
        (Object.Active, Highlight.Active) = (true, false);
        UpdateState();
        CallInited();
    }

    /// <summary>
    /// Without a dragged stack nothing is reported. Otherwise the first reason that applies is
    /// raised: a wrong item dropped while canUse is false gives ui_collection_only_at_home, not
    /// ui_collection_wrong_item.
    /// </summary>
    public void Drop(PointerEvent e)
    {
        if (!InitedController || viewModel.CurrentDragBegin.Item?.Stack is not { } stack)
            return;
        if (!canUse)
            OnRefused?.Invoke("ui_collection_only_at_home");
        else if (stack.Id != ItemId)
            OnRefused?.Invoke("ui_collection_wrong_item");
        else if (IsFull)
            OnRefused?.Invoke("ui_collection_enough");
        else
            collection.Collect(manager.Player!.Character.Inventories, stack);
    }

    /// <summary>
    /// A null cell has no id to match, so clearing the selection also turns the highlight off.
    /// </summary>
    void OnDragChanged(Selection<IInventoryCell> selection, IInventoryCell? oldCell, IInventoryCell? cell) =>
        Highlight.Active = canUse && !IsFull && cell?.Stack?.Id == ItemId;

    void OnItemChanged(BuildingCollection changed, string stackId, int oldAmount, int newAmount)
    {
        // The event covers the whole collection, so changes of other kinds are skipped.
        if (stackId != ItemId)
            return;
        manager.PlaySound("sounds_interfce_drop");
        ScaleAnimation.Play(immediately: false);
        var name = World.Texts.Translate(manager.References.InventoryStackViews[ItemId].Name);
        // Going from 2 to 5 of 8 shows +3 and the name; reaching 8 shows the completion text
        // instead.
        this.ShowNotice(
            manager.CacheManager,
            IsFull ? World.Texts.Translate("ui_collection_complete_notify") : $"+{newAmount - oldAmount} {name}",
            IsFull ? NotifyHudType.Good : NotifyHudType.Neutral
        );
        if (IsFull)
            OnComplete?.Invoke(ItemId);
    }

    /// <summary>Comes last after the items have left the bag, which the counter takes into account.</summary>
    void OnChanged(BuildingCollection changed) => UpdateState();

    void UpdateState()
    {
        ItemIcon.Color = Color.White.WithAlpha(IsFull ? 1 : MissingAlpha);
        // The count is capped: 7 handed in of 5 reads as 5. The amount still in the bag is passed
        // along with it.
        CountLabel.Text = ActionStackPayItemController.FormatProgress(
            Math.Min(collection.Amounts[ItemId], MaxCount),
            manager.Player!.Character.Inventories.StackAmount(ItemId),
            MaxCount
        );
    }
}
