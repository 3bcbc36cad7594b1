using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Weapons;

/// <summary>Chooses how the next blow looks.</summary>
public abstract class WeaponHitStateSelector : ITyped
{
    protected WeaponHitStateSelector(DataNode node)
    {
        Type = node.GetString("type");
        HitStates = node.GetIntList("states_count");
        if (HitStates.Count == 0)
            throw new FormatException("A weapon needs at least one way to strike.");
    }

    public string Type { get; }

    /// <summary>The ways to strike, as the animations know them.</summary>
    [DslField("states_count")]
    public List<int> HitStates { get; }

    /// <summary>The place of the chosen one in <see cref="HitStates"/>.</summary>
    public abstract int GetCurrentHitState();
}

/// <summary>One after another, whoever strikes.</summary>
public sealed class SerialWeaponHitStateSelector(DataNode node) : WeaponHitStateSelector(node)
{
    int current;

    public override int GetCurrentHitState() => current = (current + 1) % HitStates.Count;
}

public sealed class RandomWeaponHitStateSelector(DataNode node) : WeaponHitStateSelector(node)
{
    public override int GetCurrentHitState() => RandomSource.World.Range(0, HitStates.Count);
}
