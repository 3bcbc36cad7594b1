namespace Emberhold.Game.Persistence;

public enum SaveSource
{
    Local,
    Server,
}

/// <summary>Which of the two saves the game began with. A marker grows with every save that the server has confirmed.</summary>
public readonly record struct LoadedSaveContext(
    double LocalSaveMarker,
    double ServerSaveMarker,
    SaveSource SelectedSaveSource
)
{
    public double SelectedSaveMarker => SelectedSaveSource == SaveSource.Local ? LocalSaveMarker : ServerSaveMarker;
}
