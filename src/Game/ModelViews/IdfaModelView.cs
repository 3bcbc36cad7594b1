namespace Emberhold.Game.ModelViews;

/// <summary>Requests the operating system's ad-tracking consent prompt.</summary>
public sealed class IdfaModelView
{
    public event Action? OnShow;

    public void Show() => OnShow?.Invoke();
}
