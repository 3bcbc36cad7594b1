/*
 * Plays the game by obeying the quest guidance alone until the quest named by lastQuest is
 * complete. Play loops: it waits briefly, reads the guided quest, logs a change of target, checks
 * the time limit, does some upkeep and lets FollowGuidance take one step. That step is chosen from
 * the dialog, highlighted widget and world marker of the moment, and no record is kept of earlier
 * steps, so one that achieved nothing is chosen again on the next pass. Operate, Store, Click,
 * Travel and Visit carry out the longer steps.
 */
using System.Numerics;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Hud.Builder;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Collections;
using Emberhold.Client.Ui.InventoryScreen.Loot;
using Emberhold.Client.Ui.InventoryScreen.Stations;
using Emberhold.Client.Ui.Questing;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Follows only the guidance until a quest is complete.</summary>
sealed class GuidedChapter(string lastQuest, double timeLimit) : IChapter
{
    /// <summary>
    /// Reserved together with the keys of ItemSources for the whole chapter. An item without a key
    /// there that must survive MakeRoom has to be listed here.
    /// </summary>
    static readonly string[] Goods = ["plank", "leather", "rope", "iron", "hatchet", "pickaxe"];

    /// <summary>
    /// The last journal line, kept so that a target that stays the same over many passes is noted
    /// once.
    /// </summary>
    string noted = "";

    public required string Name { get; init; }

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        var (last, start) = (player.Game.Player!.Quests[lastQuest], player.World.Time.Now);
        // Drops only other items when the bag is full.
        using var goods = player.Reserve([.. player.Game.References.ItemSources.Keys, .. Goods]);
        // Limits screenshots to one for each pair of quest and widget. Add returns false for a
        // known pair, and the size after adding numbers the picture, so the third new pair gets
        // 03.
        HashSet<(string?, UiAssistTarget?)> pictured = [];
        while (!last.Completed)
        {
            player.Wait(0.6);
            var quest = player.Game.QuestAssistService!.GuidedQuest;
            // The quest can complete during the wait, and then no further step should be taken.
            if (last.Completed)
                break;
            if (pictured.Add((quest?.Id, player.Game.UiAssistHighlighter.ActiveTarget)))
                player.Screenshot($"{quest?.Id} {pictured.Count:00}");
            NoteGuidance(player, quest);
            // Serves as a check rather than a wait: the condition holds at once while time is
            // left, and with a timeout of 0 the message reports the quest and its counter as soon
            // as the limit is passed.
            player.WaitUntil(
                () => player.World.Time.Now < start + timeLimit,
                0,
                $"{quest?.Id}, which is at {quest?.Counter}"
            );
            // Upkeep is kept out of dialogs and builder mode, where it would disturb a screen that
            // FollowGuidance is still working through.
            if (
                player.Movement.IsInsideLocation
                && player.Dialog is null
                && !player.Game.ModelView.BuilderModeModelView.IsBuilderMode
            )
            {
                player.Defend();
                player.Heal(60);
                player.MakeRoom(2);
            }
            FollowGuidance(player);
        }
        player.WaitForQuest(last.Id);
        // Notices can be stacked. The pattern looks at the topmost overlay only and fails on an
        // empty list, so the loop ends when no notice is on top.
        while (player.Game.ModelView.DialogsModel.CurrentOverlayDialogs is [.., ModalDialogController notice])
            player.Confirm(notice);
        player.CloseDialog();
    }

    /// <summary>Adds a line to the journal when the guidance's target changes.</summary>
    void NoteGuidance(ScriptedPlayer player, Quest? quest)
    {
        // A highlighted widget comes first, then the guided place on the map, then the marked
        // point inside a location. The point is rounded to whole numbers, so that a target that
        // shifts slightly adds no line.
        var target =
            player.Game.UiAssistHighlighter.ActiveTarget is { } widget ? widget.Object.Path
            : !player.Movement.IsInsideLocation ? player.GuidedPlace
            : player.Battle.QuestAssistView.MarkedPoint?.ToString("0");
        var guidance = $"{quest?.Id} in {player.Place} points at {target ?? "nothing"}";
        if (guidance == noted)
            return;
        noted = guidance;
        player.Note(guidance);
    }

    static void FollowGuidance(ScriptedPlayer player)
    {
        // The battle's marker is read only inside a location; on the map it counts as null, which
        // leads to Travel below.
        var marker = player.Movement.IsInsideLocation ? player.Battle.QuestAssistView.TargetMarker.Object : null;
        // Flattened to the ground, because the distance checks in Visit compare points at height
        // 0. An inactive marker gives no point.
        var point = marker is { Active: true } ? marker.Transform.Position with { Y = 0 } : (Vector3?)null;
        var isBuilding = player.Game.ModelView.BuilderModeModelView.IsBuilderMode;
        // The first match wins, so the order matters. A modal notice blocks the rest and is
        // confirmed first, then an open dialog is worked, then a highlighted widget is clicked. In
        // builder mode the marked gap is clicked only with a draft in hand or a part already
        // there. A dialog or builder mode without any instruction is closed with Escape. If the
        // marker exists but is inactive, nothing happens and the next pass looks again.
        if (player.Game.ModelView.DialogsModel.CurrentOverlayDialogs is [.., ModalDialogController notice])
            player.Confirm(notice);
        else if (player.Dialog is WorkbenchDialog station)
            Operate(player, station);
        else if (player.Dialog is LootDialog && FindMarkedStack(player) is not null)
            Store(player);
        else if (player.Dialog is LootDialog)
            player.LootAll();
        else if (player.Dialog is BaseCollectionDialog)
            player.HandIn();
        else if (player.Game.UiAssistHighlighter.ActiveTarget is { } widget)
            Click(player, widget, player.Dialog is null ? point : null, isBuilding);
        else if (
            isBuilding
            && point is { } gap
            && (player.Battle.BuilderController.Tool.HasDraft || IsBuilt(player, gap))
        )
            player.ClickAt(gap);
        else if (player.Dialog is not null || isBuilding)
            player.Press(Key.Escape);
        else if (marker is null)
            Travel(player);
        else if (point is { } target)
            Visit(player, target);
    }

    /// <summary>Takes the product out, and loads what the guidance points at.</summary>
    static void Operate(ScriptedPlayer player, WorkbenchDialog station)
    {
        player.Wait(0.6);
        var panel = station.Panel;
        if (panel.ResultCell is { CellModel.IsEmpty: false } product)
            player.TakeFrom(product);
        // The fuel cell is listed first, so a stack that both it and a material cell accept
        // becomes fuel. Hidden slots are skipped before their models are checked.
        InventoryCellController[] slots = [panel.FuelCell, .. panel.MaterialCells];
        while (FindMarkedStack(player) is { Stack: { } stack } material)
        {
            player.Drag(
                player.SlotOf(material),
                slots.First(slot => slot.Object.ActiveInHierarchy && slot.CellModel!.Check(stack))
            );
            // The highlight needs time to move on, or the next search would find the stack just
            // handled.
            player.Wait(0.6);
        }
        player.CloseDialog();
    }

    /// <summary>Puts into the open crate what the guidance points at: the bag is full.</summary>
    static void Store(ScriptedPlayer player)
    {
        var (hero, slots) = (player.Character, player.Game.InventoryViewModel.Slots);
        while (FindMarkedStack(player) is { } surplus)
        {
            // The open crate's cells are told apart by exclusion: they are shown, but belong to
            // neither the bag nor the equipment. First throws if the crate has no empty cell.
            var free = slots.Keys.First(cell =>
                cell.IsEmpty && !hero.Inventories.Cells.Contains(cell) && !hero.Equip.Cells.Contains(cell)
            );
            player.Drag(player.SlotOf(surplus), slots[free]);
            player.Wait(0.6);
        }
        player.CloseDialog();
    }

    /// <summary>Returns the cell of the bag at which the guidance points, or null.</summary>
    static IInventoryCell? FindMarkedStack(ScriptedPlayer player) =>
        player.Character.Inventories.Cells.FirstOrDefault(cell =>
            !cell.IsEmpty
            && player.SlotOf(cell).Container.UiAssistTarget == player.Game.UiAssistHighlighter.ActiveTarget
        );

    static void Click(ScriptedPlayer player, UiAssistTarget widget, Vector3? point, bool isBuilding)
    {
        var furniture = player.Game.References.BuilderFurnitures;
        // The player must stand or aim correctly before the widget is clicked. Outside builder
        // mode that means coming within 6 of the marked site; before a confirming click, the
        // marked cell is clicked so that the draft lies there. FollowGuidance passes no point
        // while a dialog is open, so nobody walks then.
        if (point is { } site && !isBuilding)
            player.WalkTo(site, distance: 6);
        // Built in the middle of the hut, a large piece would shut the player in.
        else if (
            widget.Id == "ui_hud_build_button"
            && player.Character.Inventories.Cells.FirstOrDefault(cell => furniture.ContainsKey(cell.Stack?.Id ?? ""))
                is { Stack.Id: var id }
        )
            player.WalkToSite(id);
        else if (point is { } cell && widget.Object.GetComponentInParents<OkBuildButton>() is not null)
            player.ClickAt(cell);
        player.Click(widget);
    }

    static bool IsBuilt(ScriptedPlayer player, Vector3 point)
    {
        // Height counts in this distance, and the caller's point lies at height 0, so only parts
        // positioned at ground level match.
        var home = player.Battle.Location;
        return home
            .Builder.Foundaments.Concat(home.Builder.Walls)
            .Any(part => Vector3.Distance(home.GetWorldPosition(part), point) < 0.1f);
    }

    static void Travel(ScriptedPlayer player)
    {
        var marked = player.GuidedPlace;
        // With no widget and no marker, the guidance has to name a place on the map; otherwise the
        // chapter cannot go on and fails here.
        Assert.NotNull(marked);
        if (player.Movement.GlobalMapLocationDescription.Id != marked)
            player.SetOut(marked, run: false);
        player.EnterOnArrival();
    }

    static void Visit(ScriptedPlayer player, Vector3 target)
    {
        // The marker's transform is read live, while target keeps the position from the start of
        // the visit. HasMoved compares the two to notice that the guidance has moved on.
        var (location, marker) = (player.Battle.Location, player.Battle.QuestAssistView.TargetMarker.Transform);
        if (player.IsNearExit(target))
        {
            player.LeaveForMap();
            return;
        }
        var prey = location.Characters.FirstOrDefault(other =>
            Vector3.Distance(other.Position with { Y = 0 }, target) < 1
        );
        // A dead or friendly character falls through to the end, where it is walked up to and used
        // with E.
        if (prey is { IsDead: false, Attitude: not Attitude.Friendly })
        {
            player.Kill(prey);
            return;
        }
        var furniture = location.Builder.Furnitures.FirstOrDefault(piece =>
            piece is WorkbenchFurnitureBuilding
            && Vector3.Distance(location.GetWorldPosition(piece) with { Y = 0 }, target) < 0.1f
        );
        if (furniture is not null)
        {
            player.Use(furniture);
            player.Wait(0.6);
            return;
        }
        // Stops early once within 1.6 or when the marker moves, as it does if it follows someone.
        player.WalkTo(target, distance: 1.2f, until: () => HasMoved() || player.GroundDistance(target) < 1.6f);
        if (HasMoved())
            return;
        // Holding E ends after 6 at the latest and checks no result, because the next pass of Play
        // judges the new state.
        var end = player.World.Time.Now + 6;
        player.HoldUntil(Key.E, () => HasMoved() || player.Dialog is not null || player.World.Time.Now > end);

        bool HasMoved() => Vector3.Distance(marker.Position with { Y = 0 }, target) > 0.1f;
    }
}
