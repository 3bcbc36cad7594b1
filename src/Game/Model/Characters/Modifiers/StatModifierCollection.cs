namespace Emberhold.Game.Model.Characters.Modifiers;

/// <summary>One change of a value, and who makes it.</summary>
public readonly record struct StatModifier(string Source, ModifierOp Op, float Value);

/// <summary>Several changes taken together.</summary>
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

/// <summary>How a value came about, for whoever explains it to the player.</summary>
/// <param name="RawValue">Before it was kept within its bounds.</param>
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

/// <summary>All changes of one value, and the bounds within which they leave it.</summary>
public sealed class StatModifierCollection(float min, float max, string? statId = null)
{
    readonly List<StatModifier> modifiers = [];
    ModifierFactors? factors;

    /// <summary>Told the id of the stat, if it is one.</summary>
    public event Action<string?>? Changed;

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<StatModifier> Modifiers => modifiers;

    public ModifierFactors Factors =>
        factors ??= modifiers.Aggregate(ModifierFactors.Identity, (all, modifier) => all.With(modifier));

    public void Add(StatModifier modifier)
    {
        modifiers.Add(modifier);
        CallChanged();
    }

    /// <summary>Gives how many there were.</summary>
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
