namespace Emberhold.Game.Model.Locations;

/// <param name="Count">At least 1.</param>
public sealed record InitialAvatarSpawnEntry(LocationCharacterDescription Description, int Count);

/// <summary>
/// The characters planned for a new location, known before they spawn so that terrain generation can make room.
/// </summary>
/// <param name="PlannedUniqueCount">The number of characters with fixed positions.</param>
public sealed record InitialAvatarSpawnData(IReadOnlyList<InitialAvatarSpawnEntry> Entries, int PlannedUniqueCount)
{
    public int PlannedNonUniqueCount { get; } = Entries.Sum(entry => entry.Count);

    public int PlannedTotalCount => PlannedNonUniqueCount + PlannedUniqueCount;
}
