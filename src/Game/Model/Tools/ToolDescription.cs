using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Tools;

/// <summary>What working with something is like. Times are in seconds, before anything makes the work faster.</summary>
public sealed class ToolDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Durability that one use takes.</summary>
    public int DurabilityPrice { get; } = node.GetInt("durability_price");

    /// <summary>What one use does to an object that is taken apart with tools.</summary>
    public int ToolDamage { get; } = node.GetInt("tool_damage", 1);

    /// <summary>From the beginning of the work to its yield.</summary>
    public float StartTime { get; } = node.GetFloat("start_time");

    /// <summary>From the yield to the end.</summary>
    public float EndingTime { get; } = node.GetFloat("ending_time");

    /// <summary>The times are divided by it.</summary>
    [DslField("speed_modifier", Required = true)]
    public float SpeedModifier { get; } = node.GetFloat("speed_modifier");

    /// <summary>What every use brings to the one who works.</summary>
    public IReward UseReward { get; } = node.TryGetDescription<IReward>("use_reward");
}

public sealed class ToolViewDescription(string id, DataNode node) : Description(id)
{
    [DslField(type: "audio_views")]
    public List<string> SoundGathering { get; } = node.GetStringList("sound_gathering");

    /// <summary>The character has it in his hand while he works.</summary>
    public bool SetTool { get; } = node.GetBool("set_tool", true);

    [DslField("icon", "sprites")]
    public string IconString { get; } = node.GetString("icon");

    public string PoolId { get; } = node.GetString("pool_id");
}
