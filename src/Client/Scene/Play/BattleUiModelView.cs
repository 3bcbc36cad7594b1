using Emberhold.Game.Core;

namespace Emberhold.Client.Scene.Play;

/// <summary>Normal play or build mode. Compared by identity.</summary>
public sealed class UiState
{
    UiState() { }

    public static UiState Main { get; } = new();

    public static UiState Builder { get; } = new();
}

/// <summary>Home or any other location. Compared by identity.</summary>
public sealed class LocationState
{
    LocationState() { }

    public static LocationState AnyLocationState { get; } = new();

    public static LocationState HomeLocationState { get; } = new();
}

public sealed class BattleUiModelView
{
    public Selection<UiState> UiSelection { get; } = new();

    public Selection<LocationState> LocationSelection { get; } = new();
}
