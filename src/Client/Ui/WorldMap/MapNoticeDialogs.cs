/*
 * Shows map announcements as a queue of pages in one dialog. A subclass's Process builds the
 * sequence and passes it to ShowPages, which loads the first page and opens the dialog. Each
 * confirmation or background click then loads the next page through TryTurnPage, and only an empty
 * queue lets the base class handle the click. Confirming also moves the camera to the page's
 * focus, if it has one.
 */
using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene.WorldMap;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.WorldMap;

/// <summary>Shows content views page by page. Confirming or dismissing a page turns to the next.</summary>
public abstract class MapPagesDialog : YesNowNotifyDialog
{
    protected const string EventSound = "sounds_interface_start_event";

    readonly Queue<(string ContentId, Vector3? Focus)> pages = [];
    CameraDrag cameraDrag = null!;
    /// <summary>
    /// Belongs to the page on display, while the queue holds only those still to come.
    /// </summary>
    Vector3? focus;

    public CustomText Title { get; set; } = null!;

    public CustomText Description { get; set; } = null!;

    public Image Image { get; set; } = null!;

    /// <summary>Appears while the player may still hold a movement key, which must not dismiss it.</summary>
    protected override double MoveGrace => 1;

    /// <summary>A page's focus is the point that the camera goes to when the page is confirmed.</summary>
    protected void ShowPages(CameraDrag drag, IEnumerable<(string ContentId, Vector3? Focus)> sequence)
    {
        cameraDrag = drag;
        // Drops pages left over from an earlier sequence that was not read to its end.
        pages.Clear();
        foreach (var page in sequence)
            pages.Enqueue(page);
        // An empty sequence leaves the dialog closed.
        if (TryTurnPage())
            Show();
    }

    protected virtual void OnPageTurned() { }

    protected override void OnConfirmButtonClick()
    {
        // Has to precede TryTurnPage, which overwrites focus with that of the next page.
        if (focus is { } point)
        {
            var movement = Manager.Player!.GlobalMapMovement;
            cameraDrag.Focus(point, kept: movement.MapPoints.GetV3Position(movement.GlobalMapPointId));
        }
        if (!TryTurnPage())
            base.OnConfirmButtonClick();
    }

    protected override void OnBackgroundButtonClick()
    {
        if (!TryTurnPage())
            base.OnBackgroundButtonClick();
    }

    bool TryTurnPage()
    {
        if (!pages.TryDequeue(out var page))
            return false;
        var view = Manager.References.ContentViews[page.ContentId];
        (Title.Text, Description.Text) = (TextHelper.Translate(view.Name), TextHelper.Translate(view.Description));
        (Image.Sprite, focus) = (Manager.LoadManager.GetSprite(view.Sprite), page.Focus);
        MarkShown();
        // The first page is loaded before Show, so OnPageTurned is meant for the later ones; a
        // sound for the first belongs in Process or OnShown.
        if (IsShow)
            OnPageTurned();
        return true;
    }
}

/// <summary>Introduces the map, and ends by showing the way to the first destination.</summary>
public sealed class TutorialDialog : MapPagesDialog
{
    const string FirstDestination = "Trees_01_1";

    public void Process(CameraDrag cameraDrag, IReadOnlyList<string> contentIds, bool enableSound)
    {
        var movement = Manager.Player!.GlobalMapMovement;
        var destination = movement.MapPoints.GetV3Position(movement.GlobalMapDescription.Locations[FirstDestination]);
        if (enableSound)
            Manager.PlaySound(EventSound);
        // Only the last page gets a focus: three ids yield null, null and the destination, so the
        // camera stays put until the last confirmation.
        ShowPages(
            cameraDrag,
            contentIds.Select((id, index) => (id, index == contentIds.Count - 1 ? destination : (Vector3?)null))
        );
    }

    protected override void OnPageTurned() => Manager.PlaySound(ClickSound);
}

/// <summary>Announces new map events. Skips those without a page, and pages whose "requirement_id" fails.</summary>
public sealed class EmergenceDialog : MapPagesDialog
{
    /// <summary>
    /// The query is lazy and runs inside ShowPages, which checks all requirements before the first
    /// page appears. An event without a view yields a null page and is filtered out.
    /// </summary>
    public void Process(CameraDrag cameraDrag, IEnumerable<GlobalMapEvent> events)
    {
        var movement = Manager.Player!.GlobalMapMovement;
        var views = Manager.References.GlobalMapsView[movement.GlobalMapDescription.Id].Events;
        ShowPages(
            cameraDrag,
            from mapEvent in events
            let page = views.GetValueOrDefault(mapEvent.Id)?.EmergenceDialog
            where !string.IsNullOrEmpty(page) && IsDue(page)
            select (page, (Vector3?)movement.MapPoints.GetV3Position(mapEvent.MapLocation!))
        );
    }

    protected override void OnShown() => Manager.PlaySound(EventSound);

    protected override void OnPageTurned() => Manager.PlaySound(EventSound);

    /// <summary>
    /// A missing or empty "requirement_id" counts as met.
    /// </summary>
    bool IsDue(string page) =>
        Manager.References.ContentViews[page].ParamsNode.GetString("requirement_id") is not { Length: > 0 } requirement
        || Manager.References.Requirements[requirement].Check(Manager.Player!);
}
