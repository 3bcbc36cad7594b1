using System.Diagnostics.CodeAnalysis;
using Emberhold.Game.Model.Inventories;
using Emberhold.Game.Model.Resources;

namespace Emberhold.Game.Model.Characters.Modifiers;

/// <summary>Changes of the stats of a character that leave the stats themselves as they are.</summary>
/// <param name="baseResolver">Gives a stat without them.</param>
public sealed class CharacterStatModifiers(Func<string, float> baseResolver)
{
    readonly Dictionary<string, StatModifierCollection> collections = [];
    readonly HashSet<string> tracked = [];

    /// <summary>That stat may be another one now.</summary>
    public event Action<string>? Changed;

    /// <summary>The stats that something has changed.</summary>
    public IReadOnlyCollection<string> StatIds => collections.Keys;

    public StatModifierCollection GetOrCreate(string statId)
    {
        if (collections.TryGetValue(statId, out var known))
            return known;
        var collection = new StatModifierCollection(0, float.PositiveInfinity, statId);
        collection.Changed += _ => Changed?.Invoke(statId);
        collections.Add(statId, collection);
        return collection;
    }

    public bool TryGetCollection(string statId, [MaybeNullWhen(false)] out StatModifierCollection collection) =>
        collections.TryGetValue(statId, out collection);

    public float GetModifiedStat(string statId) => Explain(statId).FinalValue;

    public StatBreakdown Explain(string statId)
    {
        var value = baseResolver(statId);
        return collections.TryGetValue(statId, out var collection)
            ? collection.Explain(value)
            : new StatBreakdown(
                statId,
                value,
                ModifierFactors.Identity,
                value,
                value,
                float.NegativeInfinity,
                float.PositiveInfinity
            );
    }

    /// <summary>Tells the changes of a stat itself as well.</summary>
    public void TrackBaseResource(IResource? resource)
    {
        if (resource is not null && tracked.Add(resource.Id))
            resource.AmountChanged += (_, _, _) => Changed?.Invoke(resource.Id);
    }
}

/// <summary>What is worn as the source of a change.</summary>
public static class EquipModifierSource
{
    public static string Of(IInventoryCell cell) => Of(cell.InventoryIndex, cell.Id);

    public static string Of(int inventoryIndex, string cellId) => $"equip:{inventoryIndex}:{cellId}";
}

public static class EquippedStatModifierWearLoader
{
    /// <summary>Puts what something worn contributes in the place of what its source did before, for some stats only.</summary>
    public static void ReapplyEquippedModifiers(
        string source,
        IReadOnlyList<EquippedStatContribution> contributions,
        CharacterStatModifiers target,
        IReadOnlySet<string> migratedStatIds
    )
    {
        var wanted = contributions.Where(contribution => migratedStatIds.Contains(contribution.StatId)).ToList();
        foreach (var contribution in wanted)
            target.GetOrCreate(contribution.StatId).RemoveBySource(source);
        foreach (var (statId, op, value) in wanted)
            target.GetOrCreate(statId).Add(new StatModifier(source, op, value));
    }
}
