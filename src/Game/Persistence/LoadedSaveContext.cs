namespace Emberhold.Game.Persistence;

public enum SaveSource
{
    Local,
    Server,
}

/// <summary>Markers of the local and server saves at startup, and which of them was loaded.</summary>
public readonly record struct LoadedSaveContext(
    double LocalSaveMarker,
    double ServerSaveMarker,
    SaveSource SelectedSaveSource
)
{
    public double SelectedSaveMarker => SelectedSaveSource == SaveSource.Local ? LocalSaveMarker : ServerSaveMarker;
}
