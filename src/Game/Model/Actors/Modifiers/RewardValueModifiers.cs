/*
 * Adjusts reward values with modifiers grouped by value id and reason. Add files a modifier in its
 * bucket, and Remove takes a source's modifiers out of all buckets. Explain merges the bucket for
 * any reason with the specific one and applies the result once; Resolve returns just its final
 * value.
 */
namespace Emberhold.Game.Model.Actors.Modifiers;

/// <summary>Modifiers on reward values, such as bonus experience for kills.</summary>
public sealed class RewardValueModifiers
{
    /// <summary>Matches every reward reason.</summary>
    public const string AnyReason = "any";

    readonly Dictionary<(string ValueId, string Reason), StatModifierCollection> buckets = [];

    /// <summary>
    /// Buckets emptied by Remove still count.
    /// </summary>
    public int BucketCount => buckets.Count;

    public void Add(string valueId, string? reason, StatModifier modifier)
    {
        var key = KeyOf(valueId, reason);
        // The bucket has no limits because Explain uses only its factors and clamps the combined
        // result at 0.
        if (!buckets.TryGetValue(key, out var bucket))
            buckets[key] = bucket = new StatModifierCollection(float.NegativeInfinity, float.PositiveInfinity);
        bucket.Add(modifier);
    }

    /// <summary>Returns the number of modifiers removed.</summary>
    public int Remove(string source) => buckets.Values.Sum(bucket => bucket.RemoveBySource(source));

    public float Resolve(string valueId, string? reason, float baseValue) =>
        Explain(valueId, reason, baseValue).FinalValue;

    /// <param name="rows">Receives the modifiers that were applied.</param>
    public StatBreakdown Explain(string valueId, string? reason, float baseValue, List<StatModifier>? rows = null)
    {
        rows?.Clear();
        var factors = ModifierFactors.Identity;
        var key = KeyOf(valueId, reason);
        // Without this check, a request for any reason would apply the same bucket twice.
        if (key.Reason != AnyReason)
            Accumulate(KeyOf(valueId, AnyReason));
        Accumulate(key);
        // Percentages add up across buckets before multiplying: base 100 with PercentAdd 0.5 and
        // 0.25 and PercentMult 2 gives 2 * 100 * 1.75 = 350.
        var raw = factors.Apply(baseValue);
        return new StatBreakdown(null, baseValue, factors, raw, Math.Max(raw, 0), 0, float.PositiveInfinity);

        void Accumulate((string, string) from)
        {
            if (!buckets.TryGetValue(from, out var bucket))
                return;
            factors = factors.Combine(bucket.Factors);
            rows?.AddRange(bucket.Modifiers);
        }
    }

    static (string ValueId, string Reason) KeyOf(string valueId, string? reason) =>
        (valueId, string.IsNullOrEmpty(reason) ? AnyReason : reason);
}
