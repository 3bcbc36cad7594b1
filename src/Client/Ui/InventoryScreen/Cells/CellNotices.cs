using System.Numerics;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Cells;

static class CellNotices
{
    /// <summary>Stays within the slot, clear of the panel's title and of the counts in the row above.</summary>
    const float Rise = 24;

    /// <summary>
    /// Shows a text that rises from a slot and fades, at the latest when the window closes. Does nothing in a scene without the pool.
    /// </summary>
    public static void ShowNotice(this InventoryCellController view, string text, NotifyHudType type) =>
        view.ShowNotice(view.Manager.CacheManager, text, type);

    public static void ShowNotice(this Component view, ObjectsCacheManager cache, string text, NotifyHudType type)
    {
        if (!cache.Contains(CacheType.Object, UiNotifyHudController.PoolKey))
            return;
        var notice = cache.Take<UiNotifyHudController>(CacheType.Object, UiNotifyHudController.PoolKey);
        notice.Transform.Position = view.Transform.Position;
        (notice.Offset, notice.AlphaDelay, notice.Plate.Active) = (new Vector2(0, Rise), 1, true);
        notice.Owner = view;
        notice.Show(text, size: 26, delay: 0, speed: 1.5f, type);
    }
}
