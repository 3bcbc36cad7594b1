namespace Emberhold.Game.Core;

/// <summary>Plays sounds by the names that the static data gives them.</summary>
public interface ISoundManager
{
    /// <summary>Before that, nothing sounds.</summary>
    bool IsInited { get; }

    void PlaySound(string name);
}
