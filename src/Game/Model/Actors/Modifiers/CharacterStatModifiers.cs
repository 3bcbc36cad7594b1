using System.Diagnostics.CodeAnalysis;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Actors.Modifiers;

/// <summary>Modifiers applied on top of a character's base stats.</summary>
/// <param name="baseResolver">Returns the unmodified value of a stat.</param>
public sealed class CharacterStatModifiers(Func<string, float> baseResolver)
{
    readonly Dictionary<string, StatModifierCollection> collections = [];
    readonly HashSet<string> tracked = [];

    /// <summary>Raised with the id of a stat whose value may have changed.</summary>
    public event Action<string>? Changed;

    /// <summary>Ids of the stats that have a modifier collection.</summary>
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

    /// <summary>Also raises <see cref="Changed"/> when the base stat changes.</summary>
    public void TrackBaseResource(IResource? resource)
    {
        if (resource is not null && tracked.Add(resource.Id))
            resource.AmountChanged += (_, _, _) => Changed?.Invoke(resource.Id);
    }
}

/// <summary>Builds modifier source ids for equipment cells.</summary>
public static class EquipModifierSource
{
    public static string Of(IInventoryCell cell) => Of(cell.InventoryIndex, cell.Id);

    public static string Of(int inventoryIndex, string cellId) => $"equip:{inventoryIndex}:{cellId}";
}

public static class EquippedStatModifierWearLoader
{
    /// <summary>Replaces the source's modifiers with the given contributions, for the listed stats only.</summary>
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
