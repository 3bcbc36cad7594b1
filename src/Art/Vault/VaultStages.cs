/*
 * Lists ready-made situations in the Seed Vault, each reached by name. A floor stage carries two
 * callbacks: one sends the player to a level through Arrive, the other places the character and
 * then runs the stage's own arrangement on the battle. Screen stages skip the battle and open a
 * collection dialog through OpenCollection.
 */
using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Art.Vault;

/// <summary>The storeys and dialogs of the Seed Vault, in the play scene.</summary>
public static class VaultStages
{
    /// <summary>
    /// The list is built once, but the lambdas run only when a stage is used. Stages on the same
    /// level differ by position and by what they arrange: the dark stores leave the Power trigger
    /// alone, the lit ones set it.
    /// </summary>
    internal static IReadOnlyList<Stage> List { get; } =
    [
        Floor("vault_gatehouse", 0, new(0, 0, 7)),
        Floor("vault_stores_dark", 1, new(3, 0, 0)),
        Floor("vault_stores", 1, new(6, 0, -5), static battle => battle.Location.SetTrigger(VaultMachines.Power, true)),
        Floor("vault_steam", 2, new(-6.5f, 0, 0), OpenNursery),
        Floor("vault_nursery", 2, new(9.6f, 0, -0.6f), OpenNursery),
        Floor("vault_root_hall", 3, new(3.4f, 0, -2.2f)),
        Floor("vault_stump_fight", 3, new(3.2f, 0, -2.4f), Ignite),
        Floor(
            "vault_stump_burning",
            3,
            new(1.4f, 0, -0.2f),
            static battle =>
            {
                // Single throws unless the location holds exactly one character. The blocking
                // state is switched off before the harm, as otherwise the hit would arrive while
                // it is still active.
                var stump = battle.Location.Characters.Single();
                stump.States.Deactivate("block_hits");
                stump.Harm(5000, CharacterDamageHit.Unowned(DamageDeliveryKind.Environment, null, default));
            }
        ),
        Floor(
            "dialog_lift",
            0,
            new(0, 0, 7),
            static battle =>
            {
                var player = battle.Manager.Player!;
                // The entry time is set to the present before the lift action is added, so the
                // action meets a visit that has just begun.
                player.GlobalMapMovement.CodeLocationsCollection["seed_vault"].SetLastEnterTs(player.TsNow.Now);
                battle.BattleContext.AddAction("use_vault_lift", battle.Character);
            }
        ),
        Floor(
            "dialog_keeper",
            1,
            new(-10, 0, 3),
            static battle =>
            {
                // The goods go into the inventory before the trade starts, so the keeper's dialog
                // has something to work with.
                battle.Character.Inventories.Give("rime_cap", 8);
                battle.BattleContext.AddAction("trade_with_keeper", battle.Character);
            }
        ),
        new ShaftPainting(),
        new ScreenStage("collection", static screens => OpenCollection(screens, "collection", "ferry_winch", "plank")),
        new ScreenStage("bunker", static screens => OpenCollection(screens, "bunker", "nursery_door", "fuse")),
    ];

    /// <summary>Makes the play scene start on a level of the Vault.</summary>
    public static void Arrive(GameManager game, int level)
    {
        var movement = game.Player!.GlobalMapMovement;
        movement.SetLocation(movement.GlobalMapDescription.Locations["seed_vault"], level, "");
    }

    /// <summary>
    /// The character is moved first, so an arrangement acts with it already in place. Without one,
    /// the stage is only the level and the position.
    /// </summary>
    static PlayStage Floor(string name, int level, Vector3 position, Action<BattleController>? arrange = null) =>
        new(
            name,
            battle =>
            {
                battle.Character.SetPosition(position, sendEvent: true, strictConfirm: true);
                arrange?.Invoke(battle);
            },
            game => Arrive(game, level)
        );

    static void Ignite(BattleController battle) => battle.Location.Characters.Single().States.Activate("ablaze");

    static void OpenNursery(BattleController battle)
    {
        battle.Character.Equip.Give("spore_mask", 1);
        battle.Location.SetTrigger(VaultMachines.NurseryOpen, true);
    }

    static void OpenCollection(PlayScreens screens, string dialogId, string collectionId, string itemId)
    {
        // The amount is set before the dialog opens, and the dialog gets this same collection, so
        // it shows the two items from the start. The game must already have a player.
        var collection = screens.Game.Player!.Collections[collectionId];
        collection.Set(itemId, 2);
        screens.Open(dialogId, ("collection", collection));
    }
}
