/*
 * Takes a scripted player through the seed vault in two game sessions on one save folder, so what
 * the first sitting achieves has to survive a quit and a reload. Sit opens a session and puts a
 * new player in the shared field, which the step methods all act through. The steps depend on
 * their order: Equip hands out the materials that the winch and the computer use up, and each lift
 * ride leaves the player on the level where the next step works.
 */
using System.Numerics;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Locations.Triggers;
using Emberhold.Client.Scene.Targets;
using Emberhold.Client.Ui.InventoryScreen.Collections;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>
/// The last stretch of the game, from the ferry winch to the seed. The player is given what the hours before it would have earned, and
/// is healed between fights; everything else is done with keys and the mouse.
/// </summary>
[Collection(nameof(PlaythroughTests))]
public sealed class SeedVaultTests
{
    /// <summary>
    /// Null until Sit assigns it, and replaced for each sitting, so nothing taken from it may be
    /// kept from one sitting to the next.
    /// </summary>
    ScriptedPlayer player = null!;

    Player Model => player.Game.Player!;

    [Fact]
    public void EquippedPlayerOpensTheVaultAndBringsOutSeed()
    {
        var folder = Path.Combine(GameSession.Artifacts, "vault", "Emberhold");
        // The second sitting resumes from whatever is in this folder, so a save left by an earlier
        // run has to go before the first one starts.
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
        Directory.CreateDirectory(folder);

        Sit(
            folder,
            () =>
            {
                new ArrivalChapter().Play(player);
                Equip();
                MendWinch();
                FeedComputer();
                LightStores();
                OpenNursery();
            }
        );
        Sit(
            folder,
            () =>
            {
                // The last sitting ended on the pressure plate. Away from home, the game resumes on the map.
                player.WaitForScene();
                player.EnterOnArrival();
                Assert.Equal("vault_nursery", player.Battle.Location.Id);
                // The plate is no longer pressed after the reload, yet the nursery must still be
                // open: the opening is saved and does not depend on someone standing there.
                Assert.False(player.Battle.Location.CheckTrigger("on_plate"));
                Assert.True(player.Battle.Location.CheckTrigger("nursery_open"));
                BurnMotherStump();
                RideLift(0);
                player.TravelTo("home");
                Assert.True(player.Count("barley") >= 6);
            }
        );
    }

    /// <summary>
    /// Quit is reached only when the steps have succeeded; after a failed assertion the session is
    /// just disposed.
    /// </summary>
    void Sit(string folder, Action play)
    {
        using var session = new GameSession(folder);
        player = new ScriptedPlayer(session);
        play();
        session.Quit();
    }

    void Equip()
    {
        // Starting from empty cells makes the later counts exact, such as one plank, no punched
        // card and two bows.
        player.Character.Inventories.ClearCells();
        player.Character.Equip.ClearCells();
        // Each item goes to the first equipment cell that accepts it. One stack is made for the
        // check and another to be put in.
        foreach (var id in (string[])["backpack", "fur_coat", "fur_trousers", "fur_boots"])
            player.Character.TaggedEquip.Values.First(cell => cell.Check(Create(id, 1))).Add(Create(id, 1));
        player.Character.WeaponCell!.Add(Create("masterwork_bow", 1));
        foreach (var (id, amount) in ((string, int)[])[("plank", 7), ("rope", 3), ("iron", 2), ("punched_card", 1)])
            player.Character.Inventories.Add(Create(id, amount));
        Model.Resources["sledge"].SetAmount(1);

        IInventoryStack Create(string id, int amount) => player.Game.References.InventoryStacks[id].CreateStack(amount);
    }

    void MendWinch()
    {
        player.TravelTo("ferry_landing");
        HandIn<CollectionDialog>();
        // Equip gave seven planks, so the one left over shows that the winch took six.
        Assert.Equal((1, 1), (Model.Resources["tier"].GetAmount(), player.Count("plank")));
    }

    void FeedComputer()
    {
        player.TravelTo("seed_vault");
        Pay(player.FindAll<BunkerComputerController>().Single());
        // Equip gave a single card, so zero means that the computer took it.
        Assert.Equal(0, player.Count("punched_card"));
        RideLift(1);
    }

    void LightStores()
    {
        Loot("vault_toolbox");
        KillFungi();
        Pay(player.FindAll<LocationDoorController>().Single());
        // Paying at the door does not make the conveyor usable at once, so the delivery is looted
        // only when it reports that it is.
        player.WaitUntil(() => player.FindAll<LocationConveyorController>().Single().CheckUse);
        player.Screenshot("stores lit");
        Loot("vault_delivery");
        // Equip gives no mask, so it has to come from one of the two chests looted on this level.
        player.UseItem("spore_mask");
        player.Gather("rime_caps", "rime_cap", 6);

        var keeper = player.Battle.Location.Characters.Single(npc => npc.AvatarDescription.Id == "keeper");
        player.Approach(keeper, keeper.Position);
        player.Press(Key.E);
        var offers = player.Overlays.LaboratoryChestNpcDialog!;
        // Clicks wait until the dialog is shown and has stopped moving.
        player.WaitUntil(() => offers is { IsShow: true, IsAnimate: false });
        player.Screenshot("keeper");
        player.Click(offers.ConfirmButton!);
        player.Click(offers.CancelButton!);
        player.WaitUntil(() => offers.CanBeUsed);
        // One bow came from Equip, so the second was gained on this level.
        Assert.Equal(2, player.Count("masterwork_bow"));
        RideLift(2);
    }

    void OpenNursery()
    {
        HandIn<BunkerDialog>();
        KillFungi();
        Use(player.FindAll<UseLocationObjectController>().Single());
        player.WaitUntil(() => player.Character.WeaponStack?.Id == "crank_gun");
        player.Screenshot("crank gun");
        // The stops share Z = -10 and differ in X: 5.5 first, 1 on the way to the door, and 2.6 at
        // the end, where the trigger must hold.
        var plate = new Vector3(5.5f, 0, -10);
        player.WalkTo(plate);
        Use(player.FindAll<LocationDoorController>().Single(), via: plate with { X = 1 });
        player.WaitUntil(() => Model.Resources["vault_root_hall_open"].GetAmount() == 1);
        player.WalkTo(plate with { X = 2.6f }, 0.3f);
        // The sitting ends with the trigger held, which gives the next sitting's check that it is
        // released its meaning.
        Assert.True(player.Battle.Location.CheckTrigger("on_plate"));
    }

    void BurnMotherStump()
    {
        RideLift(3);
        KillFungi();
        player.Screenshot("mother stump burnt");
        // No step aims at the stump itself; clearing the level of fungi has to set this resource.
        Assert.Equal(1, Model.Resources["mother_stump_burnt"].GetAmount());
        Loot("vault_seed_chest");
    }

    /// <summary>
    /// Chooses the nearest living fungus again on each pass, so one that appears or comes closer
    /// during the fight is dealt with too. The deadline covers the whole fight, not each kill.
    /// </summary>
    void KillFungi()
    {
        var (health, deadline) = (player.Character.Stats["health"], player.World.Time.Now + 300);
        health.AmountChanged += KeepAlive;
        while (
            player
                .Battle.Location.Characters.Where(npc => !npc.IsDead && npc.AvatarDescription.Tags.Contains("fungus"))
                .MinBy(npc => player.GroundDistance(npc.Position))
                is { } fungus
        )
        {
            // The shot goes to the game's own enemy target, which need not be the fungus chosen
            // above. Without a clear shot, the player walks towards the chosen one until it dies
            // or a shot opens up.
            if (HasClearShot())
                player.Press(Key.Space, 2);
            else
                player.WalkTo(fungus.Position, 1, () => fungus.IsDead || HasClearShot());
            Assert.True(
                player.World.Time.Now < deadline,
                $"{fungus.AvatarDescription.Id} at {fungus.Position} survives the {player.Character.Weapon.Id} at {player.Character.Position}."
            );
        }

        // KeepAlive stays attached during this wait, so harm that arrives after the last kill is
        // still healed.
        player.Wait(8);
        health.AmountChanged -= KeepAlive;
        health.SetAmount(100);
        foreach (var need in (string[])["hunger", "thirst"])
            player.Character.Stats[need].SetAmount(0);

        // False when there is no target, when it is 5 or more away, or when something blocks the
        // strike.
        bool HasClearShot() =>
            player.Character.EnemyTarget.Item?.GetPosition() is { } aim
            && player.GroundDistance(aim) < 5
            && !WeaponStrike.IsBlocked(player.Character.Position, aim);

        // A drop to 59 is raised to 100, while exactly 60 is left alone.
        static void KeepAlive(IResource health, double oldAmount, double amount)
        {
            if (amount < 60)
                health.SetAmount(100);
        }
    }

    void HandIn<TDialog>()
        where TDialog : BaseCollectionDialog
    {
        Use(player.FindAll<LocationDecorCollectionController>().Single());
        player.WaitUntil(() => player.Dialog is TDialog);
        player.Wait(0.3);
        var dialog = (TDialog)player.Dialog!;
        // Each slot gets one drag from the first cell that holds its item, so that stack alone
        // must cover what the slot asks for. A missing item makes First throw.
        foreach (var slot in player.FindAll<CollectionItemController>())
            player.Drag(
                player.Game.InventoryViewModel.Slots[
                    player.Character.Inventories.Cells.First(cell => cell.Stack?.Id == slot.ItemId)
                ],
                slot
            );
        player.WaitUntil(() => dialog.FinalizeButton.Interactable, 5);
        player.Screenshot(dialog.DialogId);
        player.Click(dialog.FinalizeButton.Button);
        player.WaitUntil(() => player.Dialog is null, 5);
        player.Wait(1);
    }

    void RideLift(int level)
    {
        Use(player.FindAll<UseObject>().Single(part => part.ControllerTag == "vault_lift"));
        // The current battle is remembered before the click. Waiting for the scene alone could
        // succeed at once in the level being left, so the controller has to change first.
        var (lift, left) = (player.Overlays.LiftDialog!, player.Battle);
        player.WaitUntil(() => lift is { IsShow: true, IsAnimate: false });
        player.Click(lift.FloorButtons[level]);
        player.WaitUntil(
            () => player.Game.GameSceneManager.CurrentScene?.SceneController != left,
            what: $"the lift to leave for level {level}"
        );
        player.WaitForScene();
        // The same number picks the floor button and names the level expected on arrival, so 0 is
        // both the first button and level 0.
        Assert.Equal(level, player.Movement.CurrentLevel);
    }

    void Pay(IUseTargetController machine)
    {
        Use(machine);
        player.Confirm(player.Overlays.ActionStacksPayDialog!);
    }

    void Loot(string id)
    {
        var chest = player.Battle.Location.LootObjects[id].Single();
        player.Approach(chest, chest.GetPosition());
        player.LootAll();
    }

    /// <summary>
    /// The key acts on the current use target, so the approach comes before the press. A waypoint,
    /// if given, is walked to first.
    /// </summary>
    void Use(IUseTargetController target, Vector3? via = null)
    {
        if (via is { } point)
            player.WalkTo(point);
        player.Approach(target.LocationObject!, target.Transform.Position);
        player.Press(Key.E);
    }
}
