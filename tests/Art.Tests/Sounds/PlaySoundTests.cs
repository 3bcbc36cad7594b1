using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Play;
using Xunit;

namespace Emberhold.Art.Tests.Sounds;

/// <summary>When sounds play in a running game.</summary>
public sealed class PlaySoundTests : RaidFixture
{
    [Fact]
    public void SporesThatHurtSeveralTimesASecondDrawOneCryASecond()
    {
        Enter();
        var sounds = SoundRecorder.Attach(Play.Game).Sounds;
        for (var i = 0; i < 15; i++)
        {
            Hero.Stats["health"].SetAmount(90 - i);
            Play.Run(0.2);
        }
        Assert.InRange(sounds.Count(static id => id.Contains("_hurt_")), 2, 3);
    }

    [Fact]
    public void FightingWolvesSnarlAndNeverRoar()
    {
        Enter();
        for (var i = 0; i < 3; i++)
            FightStages.Spawn(Battle, "wolf", Hero.Position + new Vector3(5, 0, i));
        var sounds = SoundRecorder.Attach(Play.Game).Sounds;
        for (var i = 0; i < 15; i++)
        {
            Hero.Stats["health"].SetAmount(100);
            Play.Run(1);
        }
        Assert.InRange(sounds.Count(static id => id.Contains("snarl")), 3, 30);
        Assert.DoesNotContain(sounds, static id => id.Contains("dino_tank") || id.Contains("growl"));
    }

    [Fact]
    public void DrumsEndFiveSecondsAfterTheFight()
    {
        Enter("Trees_01_1");
        var music = SoundRecorder.Attach(Play.Game).Music;
        var wolf = FightStages.Spawn(Battle, "wolf", Hero.Position + new Vector3(5, 0, 0));
        for (var i = 0; i < 60; i++)
        {
            Hero.Stats["health"].SetAmount(100);
            Play.Run(1);
        }
        Assert.Equal(["music_danger"], music);
        wolf.Stats["health"].SetAmount(0);
        Play.Run(4.8);
        Assert.Equal(["music_danger"], music);
        Play.Run(0.4);
        Assert.Equal(["music_danger", "music_wild"], music);
    }

    [Fact]
    public void DeathSilencesTheWorldUntilTheNextScene()
    {
        Enter();
        Hero.Stats["health"].SetAmount(0);
        Play.Run(1);
        Assert.Equal(0, Play.World.Sound.WorldVolume);
        Battle.Dispose();
        Assert.Equal(1, Play.World.Sound.WorldVolume);
    }
}
