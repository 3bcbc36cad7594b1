using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Sound;

/// <summary>The listening position. The most recently enabled listener is used.</summary>
public sealed class AudioListener : Component
{
    protected override void OnEnabled() => World.Sound.Listeners.Add(this);

    protected override void OnDisabled() => World.Sound.Listeners.Remove(this);
}
