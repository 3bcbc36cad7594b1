namespace Emberhold.Game.Model.Characters.Modifiers;

/// <summary>How a change of a stat is worked in.</summary>
public enum ModifierOp
{
    Flat,
    PercentAdd,
    PercentMult,
}

/// <summary>What a worn thing does to a stat of its wearer.</summary>
public readonly record struct EquippedStatContribution(string StatId, ModifierOp Op, float Value);
