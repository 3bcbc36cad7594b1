using Emberhold.Client.App;
using Emberhold.Client.Scene.Locations;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Client.Scene.Actors.Pets;

/// <summary>
/// Keeps a location's pets in step with the player's pet cells: awards "spawn_pets" when the scene starts and after the
/// cells have changed.
/// </summary>
public sealed class PetSpawner(BattleController battle) : IDisposable
{
    const string RewardId = "spawn_pets";

    readonly List<IInventoryCell> cells = [];
    bool isScheduled;

    public void Init()
    {
        var player = battle.Manager.Player!;
        foreach (var id in (string[])["pets_with_you", "pets_walk_around"])
            cells.AddRange(player.PlayerInventory(id).Cells);
        cells.ForEach(cell => cell.Changed += OnCellChanged);
        Spawn();
    }

    public void Dispose() => cells.ForEach(cell => cell.Changed -= OnCellChanged);

    // A swap changes the cells several times.
    void OnCellChanged(IInventoryCell cell)
    {
        if (isScheduled)
            return;
        isScheduled = true;
        battle.After(0.01f, Spawn);
    }

    void Spawn()
    {
        isScheduled = false;
        var context = battle.BattleContext;
        AnalyticsService.RunIsolated(() =>
            context.References.Rewards[RewardId].Award(context.Player, context.CreateArguments())
        );
    }
}
