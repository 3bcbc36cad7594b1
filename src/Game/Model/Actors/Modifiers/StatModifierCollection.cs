namespace Emberhold.Game.Model.Actors.Modifiers;

/// <summary>One modifier and its source.</summary>
public readonly record struct StatModifier(string Source, ModifierOp Op, float Value);

/// <summary>The aggregate of several modifiers.</summary>
public readonly record struct ModifierFactors(float SumFlat, float SumPercentAdd, float ProductPercentMult)
{
    public static readonly ModifierFactors Identity = new(0, 0, 1);

    public ModifierFactors Combine(ModifierFactors other) =>
        new(
            SumFlat + other.SumFlat,
            SumPercentAdd + other.SumPercentAdd,
            ProductPercentMult * other.ProductPercentMult
        );

    public ModifierFactors With(StatModifier modifier) =>
        modifier.Op switch
        {
            ModifierOp.Flat => this with { SumFlat = SumFlat + modifier.Value },
            ModifierOp.PercentAdd => this with { SumPercentAdd = SumPercentAdd + modifier.Value },
            ModifierOp.PercentMult => this with { ProductPercentMult = ProductPercentMult * modifier.Value },
            _ => this,
        };

    public float Apply(float value) => ProductPercentMult * ((SumFlat + value) * (SumPercentAdd + 1));
}

/// <summary>The calculation of a modified value, for tooltips.</summary>
/// <param name="RawValue">The value before clamping.</param>
public readonly record struct StatBreakdown(
    string? StatId,
    float BaseValue,
    ModifierFactors Factors,
    float RawValue,
    float FinalValue,
    float Min,
    float Max
)
{
    public bool ClampedToMin => RawValue < Min;

    public bool ClampedToMax => RawValue > Max;
}

/// <summary>The modifiers and clamp range of one value.</summary>
public sealed class StatModifierCollection(float min, float max, string? statId = null)
{
    readonly List<StatModifier> modifiers = [];
    ModifierFactors? factors;

    /// <summary>Raised with the stat id, which is null for non-stat values.</summary>
    public event Action<string?>? Changed;

    /// <summary>In the order they were added.</summary>
    public IReadOnlyList<StatModifier> Modifiers => modifiers;

    public ModifierFactors Factors =>
        factors ??= modifiers.Aggregate(ModifierFactors.Identity, (all, modifier) => all.With(modifier));

    public void Add(StatModifier modifier)
    {
        modifiers.Add(modifier);
        CallChanged();
    }

    /// <summary>Returns the number of modifiers removed.</summary>
    public int RemoveBySource(string source)
    {
        var removed = modifiers.RemoveAll(modifier => modifier.Source == source);
        if (removed > 0)
            CallChanged();
        return removed;
    }

    public float GetModifiedValue(float baseValue) => Math.Clamp(Factors.Apply(baseValue), min, max);

    public StatBreakdown Explain(float baseValue) =>
        new(statId, baseValue, Factors, Factors.Apply(baseValue), GetModifiedValue(baseValue), min, max);

    void CallChanged()
    {
        factors = null;
        Changed?.Invoke(statId);
    }
}
