/*
 * Puts a scene's player and location into the states that pet screens need, then shows them. The
 * helpers build on each other: Place sets down furniture, BuildKennel takes the workbench out of
 * it, AddPuppy and AddAdult fill that workbench, and Stock combines them into a busy kennel. They
 * change the live game of the scene they are given, so their effects add up and their order
 * matters. Where a screen is opened, the model is prepared first, and the game must already have a
 * player.
 */
using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Kit;
using Emberhold.Art.Stages;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.Pets;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Interface;

namespace Emberhold.Art.Pets;

/// <summary>Stages of the kennel, the companion and the trapper's post.</summary>
public static class PetStages
{
    /// <summary>
    /// Each read builds a new list, but a stage's setup runs only when its callback does. In the
    /// two dialog stages the argument is evaluated before Present runs, so the kennel and the pet
    /// exist by then.
    /// </summary>
    public static IEnumerable<Stage> List =>
        [
            new ScreenStage("kennel", ShowPen),
            new ScreenStage("pets", static scene => scene.Open("pets", ("workbench", Stock(scene)))),
            new ScreenStage("pets_puppy", static scene => OpenWithPuppy(scene)),
            new ScreenStage("kennel_feed", static scene => OpenCare(scene, "feed")),
            new ScreenStage("kennel_basket", static scene => OpenCare(scene, "egg")),
            new ScreenStage(
                "dialog_new_puppy",
                static scene => scene.Overlays.NewPuppyDialog!.Present(OpenWithPuppy(scene))
            ),
            new ScreenStage(
                "dialog_grown_up",
                static scene =>
                    scene.Overlays.PuppyGrownUpDialog!.Present(AddAdult(scene, BuildKennel(scene), "pup_ember"))
            ),
            new ScreenStage("trappers_post", static scene => OpenPost(scene, null)),
            new ScreenStage("trappers_post_hunting", static scene => OpenPost(scene, 100)),
            new ScreenStage("trappers_post_catch", static scene => OpenPost(scene, 1000)),
            new ScreenStage("ranks", ShowRanks),
        ];

    /// <summary>Builds a kennel in front of the old hut.</summary>
    public static PetWorkbench BuildKennel(PlayScreens scene) =>
        (PetWorkbench)((WorkbenchFurnitureBuilding)Place(scene, "furniture_kennel", 18, 17)).Workbench;

    /// <summary>
    /// Turns a pet box into a puppy by way of the kennel's own AddChildPet, and returns the stack
    /// found in the cell it reports. That is the stack in the kennel, so callers can rename, grow
    /// or look it up afterwards.
    /// </summary>
    public static ChildPetInventoryStack AddPuppy(PlayScreens scene, PetWorkbench kennel, string boxId)
    {
        var box = (PetBoxInventoryStack)scene.Game.References.InventoryStacks[boxId].CreateStack();
        var puppy = (ChildPetInventoryStack)kennel.AddChildPet(scene.Game.Player!, box).AddedCellInfo!.Cell.Stack!;
        puppy.Name = "Pip";
        return puppy;
    }

    /// <summary>
    /// Raises a puppy first, because UpgradePet takes a cell index and not a stack. Index() pairs
    /// each output cell with its position, and First finds the one that holds this puppy; it throws
    /// if no cell does.
    /// </summary>
    public static PetInventoryStack AddAdult(PlayScreens scene, PetWorkbench kennel, string boxId)
    {
        var puppy = AddPuppy(scene, kennel, boxId);
        puppy.Name = "Bramble";
        return kennel.UpgradePet(
            scene.Game.Player!,
            0,
            kennel.OutputInventories.Cells.Index().First(cell => cell.Item.Stack == puppy).Index
        );
    }

    static IFurnitureBuilding Place(PlayScreens scene, string id, int x, int y) =>
        scene.Battle.Location.AddFurniture(scene.Game.Player!, id, x, y);

    static PetWorkbench Stock(PlayScreens scene)
    {
        var (kennel, player) = (BuildKennel(scene), scene.Game.Player!);
        AddAdult(scene, kennel, "pup_spitz");
        // Moves the spitz to the player as the companion. This has to come before the next pets
        // are added, while it is the only one put into the kennel and 0, 0 can mean no other.
        kennel.OutputInventories.DragItemTo(0, 0, player.PlayerInventory("pets_with_you"), 0, 0, create: false);
        AddAdult(scene, kennel, "pup_ember");
        AddAdult(scene, kennel, "pup_hound");
        // With these three puppies the setup has made six pets: one companion, two adults and
        // three young ones.
        foreach (var id in (string[])["pup_hound", "pup_spitz", "pup_ember"])
            AddPuppy(scene, kennel, id);
        // Each Give comes before the call that works on it: meat before Feed, the foundling before
        // Egg, wood before EggFeed. Swapping a pair would run the action on an inventory that has
        // not been filled yet.
        kennel.InputInventories.Give("raw_meat", 6);
        kennel.Feed(player);
        kennel.EggInventories.Give("foundling", 1);
        kennel.Egg(player);
        kennel.FeedEggInventories.Give("wood", 2);
        kennel.EggFeed(player);
        return kennel;
    }

    /// <summary>A stocked kennel beside a trapper's post, with the player in front.</summary>
    public static void ShowPen(PlayScreens scene)
    {
        var battle = scene.Battle;
        // Stands one unit lower in x and two lower in z than grid point (20, 17), which lies
        // between the kennel's column 18 and the post's column 21.
        battle.Character.SetPosition(
            battle.Location.Description.GridPointToReal(20, 17) - new Vector3(1, 0, 2),
            sendEvent: true,
            strictConfirm: true
        );
        Stock(scene);
        Place(scene, "furniture_trappers_post", 21, 19);
        battle.CameraSystemController.SetCameraDistance(14);
    }

    /// <summary>
    /// Grows the puppy before the screen opens, so the screen starts from the grown state, and
    /// returns it for the dialog that is presented on top.
    /// </summary>
    static ChildPetInventoryStack OpenWithPuppy(PlayScreens scene)
    {
        var kennel = BuildKennel(scene);
        var puppy = AddPuppy(scene, kennel, "pup_hound");
        puppy.Grow(100);
        scene.Open("pets", ("workbench", kennel));
        return puppy;
    }

    static void OpenCare(PlayScreens scene, string tabId) =>
        scene.Open("composite_incubator", ("workbench", Stock(scene)), ("tab_id", tabId));

    /// <param name="elapsed">Seconds since the hunt began; null for no hunt.</param>
    static void OpenPost(PlayScreens scene, double? elapsed)
    {
        var box = new HunterBox(scene.Game.Player!);
        // The clock is set before the hunt starts, so the start is stamped against a known time.
        scene.Game.Context.TsNow!.Update(box.Description.ProcessTime);
        box.Experience.SetAmount(70);
        // Backdates the hunt by lowering its stored timestamp: with 100 elapsed, the stamp drops
        // by 100 and the hunt reads as begun 100 seconds ago. With null, or if the hunt cannot
        // start, the stamp stays as it is and the screen still opens.
        if (elapsed is { } seconds && box.TryStartHunt())
            scene.Game.Player!.Resources[box.Description.ProcessTimeTsResource].Add(-seconds);
        scene.Open("composite_hunter_box");
    }

    /// <summary>A rank's perks and a reputation ladder.</summary>
    static void ShowRanks(PlayScreens scene)
    {
        var panel = Widgets.Panel(scene.Overlays.DialogsCanvas!, "ranks").AsColumn(16, 24);
        panel.Rect.Size = new Vector2(720, 440);
        var rank = new DogPerksRankController
        {
            Root = panel,
            TitleLabel = panel.AddText(TextStyle.Heading.Centered),
            PerkDescriptionControllers = PetLayouts.AddPerks(panel),
        };
        // The rank is described inline, so the panel does not depend on the loaded content. Index
        // 0 below picks its only rank, which has the key "1".
        var ranks = JsonReader.ReadNode("""{"ranks": {"1": {"title": "ui_pet_rank", "perks": ["nose", "bite"]}}}""");
        panel.AddComponent(rank).Init(scene.Game, new DogRanksViewDescription(ranks).RanksDescriptions[0]);

        var ladder = new BunkerHardReputationViewDescription(
            JsonReader.ReadNode(
                """
                {"count_resource_id": "tier", "rewards": {
                  "0": {"stack_id": "rope", "reward_icon": "Icons/Items/rope"},
                  "1": {"stack_id": "spear", "reward_icon": "Icons/Items/spear", "is_modification": true}}}
                """
            )
        );
        var row = panel.AddRow(align: 0.5f);
        // Adds one level widget per reward key, here "0" and "1", so another entry in the JSON
        // gives another step on the ladder.
        foreach (var key in ladder.Rewards.Keys)
            CarePanels.AddReputationLevel(row).Init(scene.Game, null, ladder, key);
    }
}
