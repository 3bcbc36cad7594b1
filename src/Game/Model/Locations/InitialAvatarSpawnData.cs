namespace Emberhold.Game.Model.Locations;

/// <param name="Count">At least 1.</param>
public sealed record InitialAvatarSpawnEntry(LocationCharacterDescription Description, int Count);

/// <summary>
/// Who is about to come into a new location. The ground is laid out for them before they are there.
/// </summary>
/// <param name="PlannedUniqueCount">Those who have places of their own.</param>
public sealed record InitialAvatarSpawnData(IReadOnlyList<InitialAvatarSpawnEntry> Entries, int PlannedUniqueCount)
{
    public int PlannedTotalCount { get; } = Entries.Sum(entry => entry.Count) + PlannedUniqueCount;
}
