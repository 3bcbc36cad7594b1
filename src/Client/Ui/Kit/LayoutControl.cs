using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Kit;

/// <summary>Lets some layouts rest while the things in them are moved by hand.</summary>
public sealed class LayoutControl(params IReadOnlyList<LayoutGroup> layouts) : Component
{
    public void SetLayoutEnable(bool state)
    {
        foreach (var layout in layouts)
            layout.Enabled = state;
    }
}
