using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actors;

/// <summary>Presentation of the effect with the same id.</summary>
public class EffectViewDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>HUD status icon; empty for none.</summary>
    [DslField(type: "sprites")]
    public string StatusIcon { get; } = node.GetString("status_icon");

    /// <summary>Hex colour; empty for the default.</summary>
    public string StatusColor { get; } = node.GetString("status_color");

    /// <summary>True for beneficial effects.</summary>
    public bool StatusIsBuff { get; } = node.GetBool("status_is_buff");
}

/// <summary>Plays an animation while the effect lasts.</summary>
public sealed class AnimationEffectViewDescription(string id, DataNode node) : EffectViewDescription(id, node)
{
    /// <summary>If false, the other animation settings are ignored.</summary>
    public bool RunAnimation { get; } = node.GetBool("run_animation");

    public string Animation { get; } = node.GetString("animation");

    public int AnimationHash => TextHash.Of(Animation);

    public int AnimationIndex { get; } = node.GetInt("animation_index");

    [DslField(type: "audio_views")]
    public string Sound { get; } = node.GetString("sound");

    public int Fx { get; } = node.GetInt("fx");

    /// <summary>The animation loops and needs a stop trigger.</summary>
    public bool SetActionStopTrigger { get; } = node.GetBool("set_action_stop_trigger");
}

sealed class EffectViewDescriptionTypes : TypeTable<EffectViewDescription>
{
    public EffectViewDescriptionTypes()
    {
        Add<EffectViewDescription>("", "bleeding");
        Add<AnimationEffectViewDescription>("stun");
    }
}
