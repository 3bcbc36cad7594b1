using Emberhold.Game.Core;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Kit;

public static class ItemIcons
{
    /// <summary>Returns the icon of an item. Throws if the item has no view.</summary>
    public static Sprite? Of(string stackId) =>
        World.Current.Assets.Find<Sprite>(GameRoot.Current.References.InventoryStackViews[stackId].Sprite);
}
