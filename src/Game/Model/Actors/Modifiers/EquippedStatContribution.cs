namespace Emberhold.Game.Model.Actors.Modifiers;

/// <summary>The operation that combines a modifier with the base value.</summary>
public enum ModifierOp
{
    Flat,
    PercentAdd,
    PercentMult,
}

/// <summary>An equipped item's modifier for one stat.</summary>
public readonly record struct EquippedStatContribution(string StatId, ModifierOp Op, float Value);
