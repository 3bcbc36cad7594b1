namespace Emberhold.Game.ModelViews;

public sealed class ShopModelView
{
    public event Action? OnShopRebuild;

    /// <summary>True once the current scene's shop has been built.</summary>
    public bool IsShopInited { get; private set; }

    public void SetShopInited() => IsShopInited = true;

    public void ResetShop() => IsShopInited = false;

    public void RebuildShop() => OnShopRebuild?.Invoke();
}
