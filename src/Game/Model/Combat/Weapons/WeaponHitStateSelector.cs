using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Combat.Weapons;

/// <summary>Selects the attack variation for the next hit.</summary>
public abstract class WeaponHitStateSelector : ITyped
{
    protected WeaponHitStateSelector(DataNode node)
    {
        Type = node.GetString("type");
        HitStates = node.GetIntList("states_count");
        if (HitStates.Count == 0)
            throw new FormatException("A weapon needs at least one hit state.");
    }

    public string Type { get; }

    /// <summary>Animator indexes of the attack variations.</summary>
    [DslField("states_count")]
    public List<int> HitStates { get; }

    /// <summary>Returns an index into <see cref="HitStates"/>.</summary>
    public abstract int GetCurrentHitState();
}

/// <summary>Round-robin selection, shared by all users of the weapon.</summary>
public sealed class SerialWeaponHitStateSelector(DataNode node) : WeaponHitStateSelector(node)
{
    int current;

    public override int GetCurrentHitState() => current = (current + 1) % HitStates.Count;
}

public sealed class RandomWeaponHitStateSelector(DataNode node) : WeaponHitStateSelector(node)
{
    public override int GetCurrentHitState() => RandomSource.World.Range(0, HitStates.Count);
}
