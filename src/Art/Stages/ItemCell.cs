using System.Numerics;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Demo cell that swaps items by drag and drop.</summary>
sealed class ItemCell : Component, IBeginDrag, IDrag, IEndDrag, IDrop
{
    SceneObject? dragged;

    public void BeginDrag(PointerEvent e)
    {
        dragged = Item;
        // Drawn on top while dragged.
        if (dragged is null || Canvas.Above(Object) is not { } canvas)
            return;
        dragged.SetParent(canvas.Object);
        dragged.Rect.Pin(new Vector2(0.5f), default, Object.Rect.Size * 0.8f);
    }

    public void Drag(PointerEvent e) => dragged?.Transform.Position = World.Interface.ScreenToWorld(e.Position);

    public void Drop(PointerEvent e)
    {
        if (e.Dragged?.GetComponent<ItemCell>() is not { dragged: { } given } source)
            return;
        if (Item is { } taken)
            source.Take(taken);
        Take(given);
        source.dragged = null;
    }

    public void EndDrag(PointerEvent e)
    {
        if (dragged is not null)
            Take(dragged);
        dragged = null;
    }

    SceneObject? Item => Object.Children.Count > 0 ? Object.Children[0] : null;

    void Take(SceneObject item)
    {
        item.SetParent(Object);
        item.Rect.Stretch(6, 6, 6, 6);
    }
}
