using System.Collections;
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Tooltips;

/// <summary>
/// Shows an item's tooltip above its rectangle while the pointer hovers over it or presses it. The name of a button goes away as
/// soon as the button is pressed.
/// </summary>
public sealed class ItemTooltipTrigger : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    const float Gap = 8;

    bool isShowing;
    Routine? wait;

    /// <summary>A kind of item to describe; null for no tooltip.</summary>
    public string? ItemId
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    /// <summary>A particular stack to describe; takes precedence over <see cref="ItemId"/>.</summary>
    public IInventoryStack? Stack
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    /// <summary>Shown for something that is not an item.</summary>
    public (string Caption, string Text)? Terms { get; set; }

    bool ShowsItem => Stack is not null || ItemId is not null;

    static ITooltipService? Service => GameManager.Instance?.ViewContext.UiController?.TooltipService;

    public void PointerEnter(PointerEvent e)
    {
        if (e.IsDragging)
            return;
        // A tooltip would cover a window that has just opened under the resting pointer.
        if (e.Delta == Vector2.Zero)
            wait = StartRoutine(ShowOnceMoved(e.Position));
        else
            Show();
    }

    public void PointerDown(PointerEvent e)
    {
        if (!ShowsItem && Terms is { Text: "" })
            Hide();
        else if (!isShowing)
            Show();
    }

    public void PointerExit(PointerEvent e) => Hide();

    /// <summary>A click hides the tooltip of an item, but not an explanation.</summary>
    public void PointerUp(PointerEvent e)
    {
        if (ShowsItem || Terms is null)
            Hide();
    }

    public void Hide()
    {
        wait?.Stop();
        if (!isShowing)
            return;
        isShowing = false;
        Service?.HideTooltip();
    }

    protected override void OnDisabled() => Hide();

    IEnumerator ShowOnceMoved(Vector2 position)
    {
        yield return Wait.Until(() => World.Input.Position != position);
        Show();
    }

    void Show()
    {
        var rect = Object.Rect;
        var top = rect.PointToWorld(new Vector3((rect.Min.X + rect.Max.X) / 2, rect.Max.Y, 0));
        isShowing = ShowsItem || Terms is not null;
        if (Stack is not null)
            Service?.ShowTooltip(Stack, top, new Vector3(0, Gap, 0));
        else if (ItemId is not null)
            Service?.ShowItemTooltip(ItemId, top, new Vector3(0, Gap, 0));
        else if (Terms is var (caption, text))
            Service?.ShowTooltip(caption, text, top, new Vector3(0, Gap, 0));
    }

    void Refresh()
    {
        if (!isShowing)
            return;
        Hide();
        Show();
    }
}
