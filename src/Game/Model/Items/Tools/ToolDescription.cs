using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Items.Tools;

/// <summary>Tool parameters. Times are in seconds, before speed modifiers.</summary>
public sealed class ToolDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Durability cost per use.</summary>
    public int DurabilityPrice { get; } = node.GetInt("durability_price");

    /// <summary>Damage per use to objects that are dismantled with tools.</summary>
    public int ToolDamage { get; } = node.GetInt("tool_damage", 1);

    /// <summary>The action that breaks a structure with it.</summary>
    [DslField(type: "location_actions")]
    public string SiegeAction { get; } = node.GetString("siege_action", "siege");

    /// <summary>Time from the start of a swing to the yield.</summary>
    public float StartTime { get; } = node.GetFloat("start_time");

    /// <summary>Recovery time after the yield.</summary>
    public float EndingTime { get; } = node.GetFloat("ending_time");

    /// <summary>Divides both times.</summary>
    [DslField("speed_modifier", Required = true)]
    public float SpeedModifier { get; } = node.GetFloat("speed_modifier");

    /// <summary>Awarded to the user on every use.</summary>
    public IReward UseReward { get; } = node.TryGetDescription<IReward>("use_reward");
}

public sealed class ToolViewDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "audio_views")]
    public List<string> SoundGathering { get; } = node.GetStringList("sound_gathering");

    /// <summary>Whether the tool is shown in the character's hand.</summary>
    public bool SetTool { get; } = node.GetBool("set_tool", true);

    [DslField("icon", "sprites")]
    public string IconString { get; } = node.GetString("icon");

    /// <summary>Icon of the use button while a structure can be broken with it; empty for that of the structure.</summary>
    [DslField(type: "sprites")]
    public string SiegeIcon { get; } = node.GetString("siege_icon");

    public string PoolId { get; } = node.GetString("pool_id");
}
