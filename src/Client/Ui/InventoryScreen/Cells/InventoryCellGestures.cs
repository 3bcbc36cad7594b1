/*
 * Turns pointer events on one slot into changes of the view model's selections. BeginDrag decides
 * once whether a drag scrolls the list or carries an item and keeps the answer in drag, which Drag
 * and EndDrag then follow for that same pointer. Drop runs on the slot that receives the item, so
 * it goes by the view model's CurrentDrag and not by its own drag field. Clicks are told apart by
 * the time since the last one.
 */
using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Cells;

/// <summary>Reports the clicks, drags and drops on a slot to its view model, and tells an item drag from a scroll.</summary>
public sealed class InventoryCellGestures(InventoryCellController view)
    : Component,
        IPointerClick,
        IBeginDrag,
        IDrag,
        IEndDrag,
        IDrop,
        IPointerEnter,
        IPointerExit
{
    /// <summary>Longest pause between the two clicks of a double click, in seconds.</summary>
    const double DoubleClickTime = 0.25;

    /// <summary>Two clicks within this time were probably meant as a double click.</summary>
    const double SlowDoubleClickTime = 0.5;

    const float MaxScrollAngle = 20;

    /// <summary>
    /// Negative infinity makes the next pause infinite, so that click cannot count as the second of
    /// a pair.
    /// </summary>
    double lastClickTime = double.NegativeInfinity;

    // Captured when a drag begins, so that it ends properly even if the slot is unbound meanwhile.
    (PointerEvent Pointer, InventoryViewModel Model, IInventoryCell? Cell)? drag;

    public void PointerEnter(PointerEvent e) => view.Container.Highlight?.Active = view.AcceptsGestures;

    public void PointerExit(PointerEvent e) => view.Container.Highlight?.Active = false;

    public void PointerClick(PointerEvent e)
    {
        if (e.Button != PointerButton.Primary || !view.AcceptsGestures || view.ViewModel!.IsDragging)
            return;
        var (model, cell) = (view.ViewModel, view.CellModel!);
        // Clicks are timed only to the frame.
        var pause = e.PressTime - lastClickTime - World.Time.Delta;
        // With frames of 0.02 s, a press 0.26 s after the last click gives a pause of 0.24 and is
        // a double click; 0.30 s gives 0.28 and is not.
        var isDoubleClick = pause < DoubleClickTime;
        lastClickTime = isDoubleClick ? double.NegativeInfinity : e.Time;
        if (cell.IsEmpty || isDoubleClick)
        {
            model.Deselected = cell.IsEmpty || model.UsesDoubleClick ? null : cell;
            model.CurrentSelected.Item = null;
            if (cell.IsEmpty)
                return;
            if (model.UsesDoubleClick)
                model.CurrentDoubleClick.Item = cell;
            else
                Notify("notify_drag_items");
            return;
        }
        // Double clicks have returned above, so this is a pause from 0.25 up to 0.5 s; the click
        // still selects or deselects below.
        if (pause < SlowDoubleClickTime)
            Notify(model.UsesDoubleClick ? "notify_click_faster" : "notify_drag_items");
        view.Manager.PlaySound(UiSounds.Click);
        var isSelected = model.CurrentSelected.Item == cell;
        model.Deselected = isSelected ? cell : null;
        model.CurrentSelected.Item = isSelected ? null : cell;
        view.CallSelected();
    }

    public void BeginDrag(PointerEvent e)
    {
        if (e.Button != PointerButton.Primary || drag is not null || view.ViewModel is not { IsDragging: false } model)
            return;
        view.Container.Tooltip?.Hide();
        // Checked before the item drag, so a steep drag scrolls even from a filled slot. A null
        // cell marks a scroll.
        if (view.NeedScroll && IsVertical(e.Delta))
        {
            drag = (e, model, null);
            model.ScrollDragBegin.Item = e;
        }
        else if (view.AcceptsGestures && view.CellModel is { IsEmpty: false } cell)
        {
            drag = (e, model, cell);
            view.Manager.PlaySound("sounds_interfce_drag");
            model.CurrentDragBegin.Item = cell;
        }
    }

    public void Drag(PointerEvent e)
    {
        if (drag is not var (pointer, model, cell) || pointer != e)
            return;
        // An item drag is passed on only while the view model still holds the cell it began with;
        // one cancelled or replaced elsewhere goes quiet.
        if (cell is null)
            model.ScrollDrag.Item = e;
        else if (model.CurrentDragBegin.Item == cell)
            model.CurrentDrag.Item = e;
    }

    public void Drop(PointerEvent e)
    {
        if (!view.AcceptsGestures || view.ViewModel!.CurrentDrag.Item != e)
            return;
        view.Manager.PlaySound("sounds_interfce_drop");
        view.ViewModel.CurrentDrop.Item = view.CellModel;
    }

    public void EndDrag(PointerEvent e)
    {
        if (drag is not var (pointer, model, cell) || pointer != e)
            return;
        drag = null;
        if (cell is null)
            model.ScrollDragEnd.Item = e;
        else if (model.CurrentDragBegin.Item == cell)
            model.EndDrag();
    }

    protected override void OnDisabled() => view.Container.Highlight?.Active = false;

    void Notify(string term) => view.ShowNotice(view.World.Texts.Translate(term), NotifyHudType.Neutral);

    /// <summary>
    /// Measures from the vertical because X comes first: (3, 10) gives about 17 degrees and
    /// scrolls, (5, 10) about 27 and does not. A zero delta gives 0 and counts as vertical.
    /// </summary>
    static bool IsVertical(Vector2 delta) =>
        float.RadiansToDegrees(MathF.Atan2(MathF.Abs(delta.X), MathF.Abs(delta.Y))) <= MaxScrollAngle;
}
