/*
 * Checks how SoundManager starts, fades, mutes, ends and reuses sounds. The test class is itself
 * the IGameRoot handed to Init, supplying the sound records in References and the game clock.
 * PlaySound and PlayMusic return a unit that controls one playing sound, and PlayingSources looks
 * below the manager for what can really be heard. Playback and fades advance with test.Run, while
 * the cooldown between plays follows the separate clock.
 */
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Unused;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Presentation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Sound;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public sealed class SoundManagerTests : IGameRoot, IDisposable
{
    readonly TestWorld test = new();
    readonly SoundManager sounds;
    /// <summary>
    /// Moves only through clock.Update, so a test can let a cooldown pass without any playback time
    /// going by.
    /// </summary>
    readonly TsNow clock = new(1000, 1000);

    public SoundManagerTests()
    {
        test.World.Assets.Add("Sounds/call", static () => new AudioClip(4, 1, static _ => { }));
        AddSound("call", "{}");
        AddSound("shot", """{"delay": 2}""");
        AddSound("short", """{"length": 1.5}""");
        AddSound("music", """{"length": 1.5, "loop": true}""");
        // Set before the manager is created: music starts out muted, which the mute test relies
        // on.
        test.World.Preferences.SetInt("music_mute", 1);
        sounds = test.World.Permanent.Create("game").AddComponent<SoundManager>();
    }

    public References References { get; } = new();

    ITsNow IGameRoot.TsNow => clock;

    DayNightState IGameRoot.DayState => default;

    string IGameRoot.Platform => "";

    IEntity? IGameRoot.Player => null;

    IEntity? IGameRoot.Location => null;

    /// <summary>
    /// Includes muted and silent sources, since those still play.
    /// </summary>
    List<AudioSource> PlayingSources =>
        sounds.Object.GetComponentsInChildren<AudioSource>().FindAll(static source => source.IsPlaying);

    public void Dispose() => test.Dispose();

    [Fact]
    public void ReturnsNullWhenUninitializedUnknownOrOnCooldown()
    {
        Assert.Null(sounds.PlaySound("call"));
        sounds.Init(this);
        Assert.Null(sounds.PlaySound(""));
        Assert.Null(sounds.PlaySound("nobody knows it"));
        Assert.NotNull(sounds.PlaySound("shot"));
        // The record asks for a delay of 2: at 1.9 the sound is still refused, at 2.1 it plays
        // again.
        clock.Update(1.9);
        Assert.Null(sounds.PlaySound("shot"));
        clock.Update(0.2);
        Assert.NotNull(sounds.PlaySound("shot"));
    }

    /// <param name="seconds">Expected duration; 0 for a loop that must be stopped.</param>
    [Theory]
    [InlineData("call", 4)]
    [InlineData("short", 1.5)]
    [InlineData("music", 0)]
    public void SoundEndsOnTimeAndSourceIsReused(string name, double seconds)
    {
        sounds.Init(this);
        var unit = sounds.PlaySound(name)!;
        // Stops 0.1 seconds short of the end, and the next run goes 0.1 past it. The loop gets 10
        // seconds, far beyond its length of 1.5, to show that it does not end by itself.
        test.Run(seconds == 0 ? 10 : seconds - 0.1);
        Assert.Single(PlayingSources);
        if (seconds == 0)
            unit.Stop();
        test.Run(0.2);
        Assert.Empty(PlayingSources);

        // The new sound takes over the freed source. The old unit must have lost its hold on it,
        // so the volume stays 1 and the sound plays on despite the two calls below.
        sounds.PlaySound("call");
        unit.SetVolumeImmediate(0.2f);
        unit.Stop();
        test.Tick();
        Assert.Equal(1, Assert.Single(PlayingSources).Volume);
        // A single child means that no second source was created.
        Assert.Single(sounds.Object.Children);
    }

    /// <param name="attenuation">Fraction of the volume at the given distance.</param>
    [Theory]
    [InlineData("{}", false, 0, 5.511072, 0.2189305)]
    [InlineData("{}", true, 1, 5.511072, 0.2189305)]
    [InlineData("""{"is_loud": true}""", true, 1, 15.42746, 0.07859666)]
    [InlineData("""{"spacial_blend": 0, "volume_curve": "unknown"}""", true, 0, 10, 0)]
    [InlineData("""{"spacial_blend": 0.5, "volume_curve": "CharacterRollMoveSpeed"}""", false, 0.5, 10, 0.8)]
    public void SpatialBlendAndAttenuationFollowRecord(
        string json,
        bool follows,
        float blend,
        float metres,
        float attenuation
    )
    {
        AddSound("voice", json);
        sounds.Init(this);
        var player = test.World.Scene.Create("player");
        sounds.PlaySound("voice", follows ? player.Transform : null);
        var source = Assert.Single(PlayingSources);
        // Without a value in the record, a sound that follows a transform is fully spatial and any
        // other is flat. A spacial_blend in the record overrides both.
        Assert.Equal(blend, source.SpatialBlend);
        // The curve runs over the distance as a fraction of MaxDistance, so metres have to be
        // divided first.
        Assert.Equal(attenuation, source.DistanceCurve.Evaluate(metres / source.MaxDistance), 1e-5f);
    }

    [Fact]
    public void FadesInAndOut()
    {
        sounds.Init(this);
        var unit = sounds.PlayMusic("music", fadeTime: 2)!;
        test.Run(1);
        Assert.Equal(0.5, unit.Volume, 0.02);
        // Fading out starts from the volume reached so far and still takes the full 2 seconds:
        // from 0.5 it is at 0.25 halfway.
        unit.Stop(2);
        test.Run(1);
        Assert.Equal(0.25, unit.Volume, 0.02);
        Assert.Single(PlayingSources);
        test.Run(1.1);
        Assert.Empty(PlayingSources);
    }

    [Fact]
    public void ChangingToTheSameMusicLetsItPlayOn()
    {
        AddSound("other", """{"loop": true}""");
        sounds.Init(this);
        sounds.ChangeMusic("music", 2);
        var playing = Assert.Single(PlayingSources);
        // Longer than the fade of 2 seconds, so the music has reached full volume; asking for it
        // again must not restart the fade or the source.
        test.Run(3);
        sounds.ChangeMusic("music", 2);
        Assert.Same(playing, Assert.Single(PlayingSources));
        Assert.Equal(1, sounds.MusicVolume);
        sounds.ChangeMusic("other", 2);
        // The first source is already fading out by now, so going back to its music starts a new
        // one. After 3 seconds only that one is left.
        sounds.ChangeMusic("music", 2);
        test.Run(3);
        Assert.NotSame(playing, Assert.Single(PlayingSources));
        // An empty name fades out the current music and starts nothing.
        sounds.ChangeMusic("", 2);
        test.Run(3);
        Assert.Empty(PlayingSources);
    }

    [Fact]
    public void MusicAndEffectsMuteIndependently()
    {
        sounds.Init(this);
        sounds.PlayMusic("music");
        sounds.PlaySound("call");
        // Sources come in the order they were started: the music, muted by the stored preference,
        // then the effect.
        Assert.Equal([true, false], PlayingSources.ConvertAll(static source => source.IsMuted));
        sounds.SetMusicMute(false);
        sounds.SetSoundMute(true);
        sounds.PlaySound("call");
        // Muting reaches the effect that is already playing as well as the one started afterwards.
        Assert.Equal([false, true, true], PlayingSources.ConvertAll(static source => source.IsMuted));
        // Despite their names, IsMuteBattle tells the state of the music and IsMute that of the
        // effects.
        Assert.Equal((false, true), (sounds.IsMuteBattle, sounds.IsMute));
    }

    [Fact]
    public void AmbientSoundIsMutedUntilAllZonesAreLeft()
    {
        sounds.Init(this);
        var houses = new[] { AddHouse(), AddHouse() };
        var emitter = test.World.Scene.Create("waterfall");
        var player = emitter.AddComponent(
            new SoundPlayerController { SoundId = "music", MuteSoundTriggers = [.. houses] }
        );
        player.Init(sounds);
        player.StartSound();
        var survivor = test.World.Scene.Create("survivor");
        survivor.Tag = "character_player";
        // The houses and the survivor are all created without a position and so overlap: the
        // survivor stands in both zones at once.
        survivor.AddComponent<SphereCollider>();
        test.Run(0.1);
        // The sound is turned down and not stopped, so it can come back without a restart.
        Assert.Equal(0, Assert.Single(PlayingSources).Volume);
        // Switching a zone off counts as leaving it, but the other zone still holds the volume at
        // 0.
        houses[0].Object.Active = false;
        test.Run(0.1);
        Assert.Equal(0, Assert.Single(PlayingSources).Volume);
        houses[1].Object.Active = false;
        test.Run(0.1);
        Assert.Equal(1, Assert.Single(PlayingSources).Volume);

        emitter.Active = false;
        test.Run(0.1);
        Assert.Empty(PlayingSources);
        // Re-enabling the emitter starts its sound at once, without another StartSound.
        emitter.Active = true;
        Assert.Single(PlayingSources);
    }

    SoundPlayerTriggerController AddHouse()
    {
        var house = test.World.Scene.Create("house");
        house.AddComponent(new SphereCollider { IsTrigger = true });
        return house.AddComponent<SoundPlayerTriggerController>();
    }

    /// <summary>
    /// Gives each record the same 4 second clip, so sounds differ only by what their JSON sets.
    /// Tests that add records do so before Init.
    /// </summary>
    void AddSound(string id, string json)
    {
        var node = JsonReader.ReadNode(json);
        node["path"] = "Sounds/call";
        References.AudioViews.Add(id, new AudioView(id, node));
    }
}
