using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Sound;

/// <summary>Where the player hears from. Of several that are on, the one switched on last.</summary>
public sealed class AudioListener : Component
{
    protected override void OnEnabled() => World.Sound.Listeners.Add(this);

    protected override void OnDisabled() => World.Sound.Listeners.Remove(this);
}
