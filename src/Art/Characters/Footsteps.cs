using Emberhold.Art.Sounds;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Characters;

/// <summary>Lets steps be heard when the clips of the body beside it say that a foot comes down.</summary>
public sealed class Footsteps : Component
{
    readonly AudioSource[] feet = new AudioSource[2];
    int next;

    /// <summary>What it walks on: grass, snow, stone or wood.</summary>
    public string Ground { get; set; } = "grass";

    /// <param name="mode">1 walking, 2 running.</param>
    public void PlaySoundStep(int mode)
    {
        next = 1 - next;
        var foot = feet[next] ??= Object.AddComponent(new AudioSource { SpatialBlend = 1, MaxDistance = 16 });
        var variant = RandomSource.Looks.Range(0, StepSounds.Variants);
        foot.Clip = World.Assets.Find<AudioClip>($"Sounds/step_{Ground}_{variant}");
        foot.Volume = mode == 2 ? 0.9f : 0.55f;
        foot.Play();
    }
}
