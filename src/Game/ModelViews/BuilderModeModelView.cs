using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction;

namespace Emberhold.Game.ModelViews;

public sealed class BuilderModeModelView : IDisposable
{
    public event Action? OnOpenBuilderMode;

    /// <summary>A request to leave build mode. The handler does so and calls <see cref="SetBuilderMode"/>.</summary>
    public event Action? OnCloseBuilderMode;

    public bool IsBuilderMode { get; private set; }

    /// <summary>The floor or wall chosen in the palette.</summary>
    public Selection<StructureView> CurrentStructure { get; } = new();

    public void SetBuilderMode(bool isOn)
    {
        IsBuilderMode = isOn;
        if (isOn)
            OnOpenBuilderMode?.Invoke();
    }

    public void CallCloseBuilderMode() => OnCloseBuilderMode?.Invoke();

    public void Dispose()
    {
        OnCloseBuilderMode = null;
        CurrentStructure.Item = null;
    }
}
