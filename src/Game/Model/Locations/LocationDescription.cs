using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Locations;

/// <summary>One place to go to.</summary>
public sealed class LocationDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Who stays without a fire grows cold.</summary>
    public bool Cold { get; } = node.GetBool("cold");

    /// <summary>What is added to the cold of a character each second.</summary>
    public double ColdStrength { get; } = node.GetDouble("cold_strength");

    /// <summary>What a character who cannot get colder loses each second.</summary>
    public int ColdDamage { get; } = node.GetInt("cold_damage");

    /// <summary>How often a second the cold is felt.</summary>
    public float TemperatureRate { get; } = node.GetFloat("temperature_rate", 0.5f);
}
