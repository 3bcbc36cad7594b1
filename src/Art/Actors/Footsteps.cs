using Emberhold.Art.Sounds;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Actors;

/// <summary>Plays footstep sounds on the animation events of the animator on the same object.</summary>
public sealed class Footsteps : Component
{
    readonly AudioSource[] feet = new AudioSource[2];
    readonly AudioClip?[] sounds = new AudioClip?[StepSounds.Variants];
    int next;

    /// <summary>Surface type: grass, snow, stone or wood.</summary>
    public string Ground
    {
        get;
        set
        {
            field = value;
            if (IsOn)
                FindSounds();
        }
    } = "grass";

    /// <summary>Animation event handler.</summary>
    /// <param name="mode">1 walking, 2 running.</param>
    public void PlaySoundStep(int mode)
    {
        next = 1 - next;
        var foot = feet[next] ??= Object.AddComponent(new AudioSource { SpatialBlend = 1, MaxDistance = 16 });
        foot.Clip = sounds[RandomSource.Cosmetic.Range(0, sounds.Length)];
        foot.Volume = mode == 2 ? 0.9f : 0.55f;
        foot.Play();
    }

    protected override void OnEnabled() => FindSounds();

    void FindSounds()
    {
        for (var i = 0; i < sounds.Length; i++)
            sounds[i] = World.Assets.Find<AudioClip>($"Sounds/step_{Ground}_{i}");
    }
}
