using Emberhold.Art.Sounds;
using Emberhold.Art.Stages;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Sound;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Art.Tests.Sounds;

public class SoundTests
{
    /// <summary>Checks each clip's peak level and the sample step across its loop seam.</summary>
    [Fact]
    public async Task EveryClipIsAudibleUnclippedAndLoopsSeamlessly()
    {
        var assets = new AssetLibrary();
        AllSounds.Register(assets);
        var clips = assets.PathsOf<AudioClip>().Select(path => (path, assets.Find<AudioClip>(path)!)).ToArray();
        Assert.NotEmpty(clips);
        // Starts all of them, because each waits in the thread pool behind other tests.
        await Task.WhenAll(clips.Select(static entry => entry.Item2.Samples));
        foreach (var (path, clip) in clips)
        {
            var samples = await clip.Samples;
            Assert.True(samples.Max() is > 1000 and < 32000, $"{path} reaches {samples.Max()}");
            var steps = Enumerable
                .Range(clip.Channels, samples.Length - clip.Channels)
                .Max(i => Math.Abs(samples[i] - samples[i - clip.Channels]));
            var leap = Math.Abs(samples[0] - samples[^clip.Channels]);
            Assert.True(leap <= steps, $"{path} leaps by {leap} at the loop seam");
        }
    }

    [Fact]
    public void EveryConsumableHasAUseSound()
    {
        var views = ReferencesTree.Read(Path.Combine(Content.Folder, "references")).GetNode("inventory_stack_view");
        var consumables = views.Keys.Where(id => views.GetNode(id).GetString("use_behaviour") == "use").ToList();
        Assert.NotEmpty(consumables);
        Assert.DoesNotContain(consumables, id => views.GetNode(id).GetString("sound_use") == "");
    }

    /// <summary>The variation of a swing picks its sounds; a missing one is silent.</summary>
    [Fact]
    public void EveryWeaponIsHeardAtEachOfItsSwings()
    {
        using var test = new TestWorld();
        AllAssets.Register(test.World.Assets);
        var references = StageGame.Begin(test.World).References;
        Assert.Empty(
            from weapon in references.Weapons.Values
            where weapon.Category != "range"
            let view = references.WeaponViews[weapon.Id]
            from sounds in new[] { view.HitSounds, view.HitEmptySounds }
            where sounds.Count > 0 && sounds.Count < weapon.HitStateSelector.HitStates.Count
            select weapon.Id
        );
    }

    /// <summary>Every audio view must point at a registered clip.</summary>
    [Fact]
    public void EveryAudioViewHasAClip()
    {
        var assets = new AssetLibrary();
        AllSounds.Register(assets);
        var records = JsonReader.ReadNode(Content.ReadText("references/audio_views", ".json")!);
        Assert.NotEmpty(records);
        foreach (var (id, record) in records)
            Assert.True(assets.Has<AudioClip>(((DataNode)record!).GetString("path")), $"{id} has no sound");
    }
}
