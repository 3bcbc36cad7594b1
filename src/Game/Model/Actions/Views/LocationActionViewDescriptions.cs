using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Game.Model.Actions.Views;

/// <summary>The view record of an action. It has the action's id, and its "type" also selects the view class.</summary>
public abstract class LocationActionViewDescriptionBase(string id, DataNode node) : TypedDescription(id, node);

public class SimpleLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node);

public sealed class PlaySoundLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    [DslField(type: "audio_views")]
    public string Sound { get; } = node.GetString("sound");
}

public sealed class CharacterZoomOutLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    /// <summary>Added camera distance, as a multiple of the starting distance.</summary>
    public float HeightMultiplier { get; } = node.GetFloat("height_multiplier");

    /// <summary>Seconds after the action's delay until the pose ends.</summary>
    public float ExitTime { get; } = node.GetFloat("exit_time");
}

public sealed class SpeechLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    [DslField("notify_type")]
    public NotifyHudType NotifyHudType { get; } =
        node.GetInt("notify_type") switch
        {
            0 => NotifyHudType.Bad,
            1 => NotifyHudType.Good,
            _ => NotifyHudType.Neutral,
        };

    public NotifyHudPriority NotifyPriority { get; } =
        node.GetInt("notify_priority") switch
        {
            0 => NotifyHudPriority.Low,
            2 => NotifyHudPriority.Great,
            _ => NotifyHudPriority.Normal,
        };

    [DslField(type: "terms")]
    public string Text { get; } = node.GetString("text");

    public float Duration { get; } = node.GetFloat("duration", 2);

    /// <summary>Height of the bubble above the character's feet.</summary>
    public float Offset { get; } = node.GetFloat("offset", 2.3f);
}

public sealed class PlaceItemLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    /// <summary>Pool key of the prop in the character's hands.</summary>
    public string CachedItemId { get; } = node.GetString("cached_item_id");
}

public sealed class ProcessLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    public float BarScale { get; } = node.GetFloat("bar_scale", 1);

    public Vector3 BarOffset { get; } = node.GetVector3("bar_offset");

    [DslField(type: "audio_views")]
    public string BarSound { get; } = node.GetString("bar_sound");

    /// <summary>Animator trigger; empty plays the container animation.</summary>
    public string AnimationId { get; } = node.GetString("animation_id");

    /// <summary>Ends the pose on completion.</summary>
    public bool StopActionStance { get; } = node.GetBool("stop_action_stance", true);
}

public sealed class PlayGuitarLocationActionViewDescription(string id, DataNode node)
    : LocationActionViewDescriptionBase(id, node)
{
    /// <summary>Tune to the number of times it is played in a row.</summary>
    [DslField("sound_list", Required = true)]
    public OrderedDictionary<string, int> SoundDict { get; } =
        node.GetNode("sound_list").ToMap(static (tunes, tune) => tunes.GetInt(tune));

    [DslField("animation")]
    public string PlayAnimation { get; } = node.GetString("animation");

    [DslField("animation_index")]
    public int PlayAnimationIndex { get; } = node.GetInt("animation_index");

    [DslField("tool_id", "tools_view")]
    public string GuitarToolId { get; } = node.GetString("tool_id");

    public float FadeIn { get; } = node.GetFloat("fade_in");

    public float FadeOut { get; } = node.GetFloat("fade_out");

    /// <summary>Seconds of silence between tunes.</summary>
    public float PauseTime { get; } = node.GetFloat("pause_time");
}

/// <summary>Records with settings. The client's views register the simple record under all their other keys.</summary>
sealed class LocationActionViewDescriptionTypes : TypeTable<LocationActionViewDescriptionBase>
{
    public LocationActionViewDescriptionTypes()
    {
        Add<PlaySoundLocationActionViewDescription>("play_sound");
        Add<CharacterZoomOutLocationActionViewDescription>("character_zoom_out");
        Add<SpeechLocationActionViewDescription>("speech");
        Add<PlaceItemLocationActionViewDescription>("place_item");
        Add<ProcessLocationActionViewDescription>("process_proxy", "feedback_process_proxy", "delay_proxy");
        Add<PlayGuitarLocationActionViewDescription>("play_guitar");
        Add<SimpleLocationActionViewDescription>("", "impact_with_bike");
    }
}
