using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;

namespace Emberhold.KillRun;

/// <summary>
/// Changes state every frame and saves continuously. Prints the change count that it loaded, then the count in each
/// completed save.
/// </summary>
sealed class SavingGame : IPlayerSaveManager, IConnectionDialogs
{
    const int LocationCount = 5;

    readonly SavedLocations locations;
    int changes;

    SavingGame(DataNode save)
    {
        changes = save.TryGetNode("player").GetInt("changes");
        locations = new SavedLocations(save.TryGetNode("locations"));
    }

    public string Uid => "me";

    public static void Play(string folder)
    {
        using var world = new World();
        var build = new GameBuild([]);
        var requests = new RequestManager(build, new AnalyticsManager(), TimeProvider.System);
        var dialogs = new SavingGame(EmptyRaw.Default);
        var saves = new CryptoManager(folder, requests, build, dialogs, TimeProvider.System);
        var (found, slots) = saves.Catalogue.LoadSavedPlayer();
        var game = new SavingGame(found.FirstOrDefault()?.Save ?? EmptyRaw.Default);
        // Every change increments both the player and one location, so a consistent snapshot has equal counts.
        var isConsistent = slots.SlotCorruptedCount == 0 && game.locations.Changes == game.changes;
        Console.WriteLine(isConsistent ? game.changes : $"{slots}, {game.locations.Changes} of {game.changes} changes");
        saves.InitializeSaveMarkers(default);
        saves.SetSaveManagers(game, game.locations, new SavedLocations(EmptyRaw.Default));

        Task<bool>? saving = null;
        for (var saved = 0; ; world.Tick())
        {
            if (saving is { IsCompletedSuccessfully: true, Result: true })
                Console.WriteLine(saved);
            if (saving is null or { IsCompleted: true })
                (saved, saving) = (game.changes, saves.StartSaveAsync(forceAwait: false));
            game.locations.Change(++game.changes % LocationCount);
            CryptoManager.MarkDirtyAndBumpVersion();
        }
    }

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("changes", changes);
        writer.WriteKeyValue("save_marker", writer.Context.SaveMarker);
        writer.WriteDictionaryEnd();
    }

    void IConnectionDialogs.Follow(IBtlConnectManager btlConnectManager) { }

    void IConnectionDialogs.ShowConnectionNotFound(string failCode) { }

    void IConnectionDialogs.ShowUpdateGame() { }

    void IConnectionDialogs.ShowMessage(string caption, string text) => Console.WriteLine(text);
}

sealed class SavedLocations(DataNode saved) : ISaveManager
{
    readonly SerializationCache cache = new();
    readonly Dictionary<string, Location> locations = saved.ToDictionary(
        location => location.Key,
        location => new Location { Changes = saved.GetNode(location.Key).GetInt("changes") }
    );

    public int Changes => locations.Values.Sum(location => location.Changes);

    public void Change(int id)
    {
        var key = $"place_{id}";
        locations.TryAdd(key, new Location());
        locations[key].Changes++;
        cache.Invalidate(key);
    }

    public void Serialize(ISerializeWriter writer) => cache.Write(writer, locations);

    sealed class Location : ISerializableObject
    {
        // Large and incompressible, so that writing takes a while.
        static readonly string Ground = string.Concat(
            Enumerable.Range(0, 50_000).Select(_ => Random.Shared.Next().ToString("x8"))
        );

        public int Changes { get; set; }

        public bool IsSerializable => true;

        public void Serialize(ISerializeWriter writer)
        {
            writer.WriteDictionaryStart();
            writer.WriteKeyValue("changes", Changes);
            writer.WriteKeyValue("ground", Ground);
            writer.WriteDictionaryEnd();
        }
    }
}
