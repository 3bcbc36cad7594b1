using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Presentation;

/// <summary>The music controls that sound actions operate on.</summary>
public interface ILocationMusic
{
    void StartMusic(string name);

    /// <summary>Plays a piece for some seconds and then returns to the current music.</summary>
    /// <param name="prolongs">While the location meets it, the seconds start afresh.</param>
    void StartMusicShot(string name, float duration, IRequirement? prolongs = null);

    void StopMusicShot();

    void ResetMusic();
}

/// <summary>Maps a location's triggers to changes of its music.</summary>
public sealed class LocationSoundDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Used by locations that have no record of their own.</summary>
    public const string DefaultId = "default";

    [DslEmbedded]
    public Descriptions<SoundTriggerViewDescription> Triggers { get; } =
        CreateDescriptions<SoundTriggerViewDescription>(node);
}

public sealed class SoundTriggerViewDescription(string id, DataNode node) : Description(id)
{
    public ISoundAction OnAction { get; } = node.GetDescription<ISoundAction>("on_action");

    public ISoundAction OffAction { get; } = node.GetDescription<ISoundAction>("off_action");
}

public interface ISoundAction
{
    void Use(ILocationMusic music);
}

public sealed class EmptySoundAction : ISoundAction
{
    public EmptySoundAction(DataNode _) { }

    public void Use(ILocationMusic music) { }
}

public sealed class StartMusicSoundAction(DataNode node) : ISoundAction
{
    [DslField(type: "audio_views")]
    readonly string sound = node.GetString("sound");

    public void Use(ILocationMusic music) => music.StartMusic(sound);
}

public sealed class StartMusicShotSoundAction(DataNode node) : ISoundAction
{
    [DslField(type: "audio_views")]
    readonly string sound = node.GetString("sound");
    readonly float duration = node.GetFloat("duration");

    [DslField("while"), DslEntityScope(EntityScope.Location)]
    readonly IRequirement? prolongs = node.ContainsKey("while") ? node.GetDescription<IRequirement>("while") : null;

    public void Use(ILocationMusic music) => music.StartMusicShot(sound, duration, prolongs);
}

public sealed class ResetMusicSoundAction : ISoundAction
{
    public ResetMusicSoundAction(DataNode _) { }

    public void Use(ILocationMusic music) => music.ResetMusic();
}

sealed class SoundActionTypes : TypeTable<ISoundAction>
{
    public SoundActionTypes()
    {
        Add<EmptySoundAction>("empty");
        Add<StartMusicSoundAction>("start_music");
        Add<StartMusicShotSoundAction>("start_music_shot");
        Add<ResetMusicSoundAction>("reset_music");
    }
}
