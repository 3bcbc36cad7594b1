using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Disables layout groups while their children are positioned manually.</summary>
public sealed class LayoutControl(params IReadOnlyList<LayoutGroup> layouts) : Component
{
    public void SetLayoutEnable(bool state)
    {
        foreach (var layout in layouts)
            layout.Enabled = state;
    }
}
