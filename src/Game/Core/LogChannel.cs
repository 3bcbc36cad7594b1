namespace Emberhold.Game.Core;

/// <summary>What a line of the log is about. It stands in the line, so that one subject can be picked out.</summary>
public enum LogChannel
{
    Default,
    Cheats,
    Analytics,
    AnalyticsRequest,
    GameLoading,
    SyncReceive,
    SyncWhole,
    SyncUpdate,
    SyncBattleConnection,
    Udp,
    UdpBattle,
    StartInfoFail,
    SerializeModel,
    SimulateModel,
    BattleView,
    BattleControllers,
    BattleModels,
    NavigationGrid,
    Trash,
    Console,
    Purchases,
    MapEventsError,
}
