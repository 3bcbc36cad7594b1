using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Handlers;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Hunting;

/// <summary>The screen of the trapper's post. Its tab follows the state: taking bait, hunting, or holding a catch.</summary>
public sealed class CompositeHunterBoxDialog : InventoryDialog
{
    static readonly Wait RedrawInterval = Wait.Seconds(0.25);

    HunterBox box = null!;

    public override string DialogId => "composite_hunter_box";

    public HunterBoxLobbyTab LobbyTab { get; set; } = null!;

    public HunterBoxProcessTab ProcessTab { get; set; } = null!;

    public HunterBoxRewardTab RewardTab { get; set; } = null!;

    protected override InventoryButtonsHandler Bind()
    {
        box = new HunterBox(Player);
        UntilClosed.Add(LobbyTab).Init(Manager, box, InventoryUiController);
        UntilClosed.Add(RewardTab.Slots).Init(Manager, box.Inventories, ViewModel);
        UntilClosed.OnClick(LobbyTab.SubmitButton.Button, StartHunt);
        UntilClosed.OnClick(RewardTab.TakeAll.Button, TakeAll);
        StartRoutine(RedrawRoutine());
        return new CatchHandler(Manager, SceneController!, InventoryUiController, box);
    }

    IEnumerator RedrawRoutine()
    {
        while (true)
        {
            UpdateTab();
            yield return RedrawInterval;
        }
    }

    void UpdateTab()
    {
        ProcessTab.Root.Active = box.IsHunting;
        RewardTab.Root.Active = box.IsReady;
        LobbyTab.Root.Active = !box.IsHunting && !box.IsReady;
        if (ProcessTab.Root.Active)
            ProcessTab.Redraw(box);
        else if (LobbyTab.Root.Active)
            LobbyTab.Redraw();
    }

    void StartHunt()
    {
        Manager.PlaySound(box.TryStartHunt() ? UiSounds.Click : UiSounds.Refused);
        UpdateTab();
    }

    void TakeAll()
    {
        ((CatchHandler)ButtonsHandler!).TakeCatch();
        UpdateTab();
    }

    /// <summary>Lets items only leave the post.</summary>
    sealed class CatchHandler(GameManager manager, IMainSceneController scene, InventoryUiController ui, HunterBox box)
        : InventoryButtonsHandler(manager, scene, ui)
    {
        public void TakeCatch()
        {
            if (box.Inventories.Cells.Sum(cell => Transfer(box.Inventories, cell, Backpack)) > 0)
                Manager.PlaySound(UiSounds.TakeLoot);
            if (!box.Inventories.IsEmpty)
                Refuse("ui_notify_inventory_is_full");
        }

        // Items only leave the post, so a swap that would move one into it is refused too.
        protected override bool CanDrop(InventoryCellController source, InventoryCellController target) =>
            target.Inventories != box.Inventories
            && (
                source.Inventories != box.Inventories
                || target.CellModel?.Stack is not { } held
                || held.Id == source.CellModel?.Stack?.Id
            )
            && base.CanDrop(source, target);
    }
}

/// <summary>Takes bait for experience.</summary>
public sealed class HunterBoxLobbyTab : ControllerBase
{
    GameManager manager = null!;
    HunterBox box = null!;
    InventoryUiController ui = null!;

    public required SceneObject Root { get; init; }

    /// <summary>Each slot shows one kind of bait and its experience, and accepts all current kinds.</summary>
    public required List<(SceneObject Root, AnimatedStackDropController Drop, CustomText Reward)> Slots { get; init; }

    /// <summary>The time until the accepted bait changes.</summary>
    public required CustomText Timer { get; init; }

    public required CustomText ExpText { get; init; }

    public required Image ExpBar { get; init; }

    public required ButtonContainer SubmitButton { get; init; }

    public void Init(GameManager gameManager, HunterBox hunterBox, InventoryUiController inventoryUi)
    {
        (manager, box, ui) = (gameManager, hunterBox, inventoryUi);
        InstantiatePrices();
    }

    public void Redraw()
    {
        if (box.TryRotatePrices())
            InstantiatePrices();
        var (amount, maximum) = (box.Experience.GetAmount().ToInt(), box.Experience.Maximum.ToInt());
        Timer.Text = TextHelper.ParsTime(box.SecondsToNextPrices).TrimEnd();
        (ExpText.Text, ExpBar.FillAmount) = ($"{amount}/{maximum}", (float)amount / maximum);
        SubmitButton.ChangeInteractable(amount > 0);
    }

    protected override void OnDispose() => Slots.ForEach(static slot => slot.Drop.Dispose());

    void InstantiatePrices()
    {
        Dispose();
        foreach (var (index, (root, drop, reward)) in Slots.Index())
        {
            root.Active = index < box.Prices.Count;
            if (!root.Active)
                continue;
            var (id, points) = box.Prices.GetAt(index);
            reward.Text = $"+{points}";
            drop.ShowItem(id);
            drop.Init(ui, box.Prices.Keys);
            drop.OnDropStack += cell => OnDropStack(drop, cell);
            drop.OnDropRefused += _ => Refuse("ui_hunter_box_wrong_bait");
        }
    }

    void OnDropStack(AnimatedStackDropController slot, IInventoryCell cell)
    {
        if (box.AddBait(cell) == 0)
        {
            Refuse("ui_hunter_box_full");
            return;
        }
        manager.PlaySound(UiSounds.TakeLoot);
        slot.PlayTaken();
        Redraw();
    }

    void Refuse(string term)
    {
        manager.PlaySound(UiSounds.Refused);
        ui.Container.Frame.Notice.Show(World.Texts.Translate(term));
    }
}

/// <summary>Counts down the hunt and reveals the catch item by item, at even intervals.</summary>
public sealed class HunterBoxProcessTab
{
    public required SceneObject Root { get; init; }

    public required CustomText Timer { get; init; }

    public required Image Progress { get; init; }

    public required List<(SceneObject Root, ItemAmountView Item, SceneObject Unknown)> Slots { get; init; }

    public void Redraw(HunterBox box)
    {
        var stacks = box
            .Inventories.Cells.Select(static cell => cell.Stack)
            .OfType<IInventoryStack>()
            .Take(Slots.Count)
            .ToList();
        var left = box.SecondsLeft / box.Description.ProcessTime;
        (Timer.Text, Progress.FillAmount) = (TextHelper.ParsTime(box.SecondsLeft).TrimEnd(), (float)(1 - left));
        foreach (var (index, (root, item, unknown)) in Slots.Index())
        {
            root.Active = index < stacks.Count;
            item.Object.Active = left * stacks.Count <= stacks.Count - 1 - index;
            unknown.Active = !item.Object.Active;
            if (item.Object.Active)
                item.Show(stacks[index].Id, stacks[index].GetAmount());
        }
    }
}

public sealed record HunterBoxRewardTab(SceneObject Root, InventorySlotsController Slots, ButtonContainer TakeAll);
