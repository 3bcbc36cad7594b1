using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Art.Shop;
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Construction;
using Emberhold.Client.Scene.Play;
using Emberhold.Framework.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Construction;

/// <summary>Stages of base building in the real play scene.</summary>
public static class HomeStages
{
    /// <summary>The first floor cell of the sample house, which replaces the old hut.</summary>
    const int X = 17;
    const int Y = 20;

    public static IEnumerable<Stage> List =>
        [
            new PlayStage("house", battle => BuildHouse(battle)),
            new PlayStage(
                "house_dusk",
                ShowAtDusk,
                static game => game.DayNightTimeManager.SetDeviceTime(false, 19.3f)
            ),
            new PlayStage("house_roof", static battle => BuildHouse(battle).ShowRoof(true)),
            new PlayStage("sledge_yard", ShowSledges),
            new PlayStage("house_draft", ShowDraft),
            new PlayStage("hearth", ShowHearth, static game => SetHour(game, 18.9f)),
            new PlayStage("hearth_talk", ShowTalk, static game => SetHour(game, 18.9f)),
            new PlayStage("house_selection", ShowSelection),
        ];

    /// <summary>Builds a furnished house with a yard of working stations, and puts the player in it.</summary>
    public static BuilderController BuildHouse(BattleController battle)
    {
        var (model, references, player) = (battle.Location.Builder, battle.Manager.References, battle.Manager.Player!);
        model.Furnitures.Values.ForEach(junk => model.UnsetFurniture(junk, sendEvent: true, useFx: false));
        model.Foundaments.Values.ForEach(floor => model.RemoveFoundament(floor, sendEvent: true, useFx: false));
        for (var x = 0; x < 4; x++)
        for (var y = 0; y < 3; y++)
            model.BuildGradeFoundament(
                player,
                X + x,
                Y + y,
                references.BuilderFoundaments["default"],
                x < 3 ? 1 : 2,
                true
            );
        foreach (var (i, kind) in ((string[])["window", "door", "window", "simple"]).Index())
        {
            Wall(2 * i + 1, 0, kind, i < 3 ? 1 : 2);
            Wall(2 * i + 1, 6, i == 2 ? "door" : "simple", i < 3 ? 1 : 2);
        }
        for (var i = 0; i < 3; i++)
        {
            Wall(0, 2 * i + 1, i == 1 ? "window" : "simple", 1);
            Wall(8, 2 * i + 1, i == 1 ? "window" : "simple", 2);
        }

        Place("bed", 0, 2);
        Place("stool", 1, 1);
        Place("stump_crown", 2, 2);
        ((DummyBuilding)Place("coat_stand", 1, 2, "fur_coat")).SetPose(3);
        Fill(battle.Character.Inventories, "berry_dye");
        ((ContainerFurnitureBuilding)Place("chest_medium", 3, 0, "wood", rotation: 1)).BuyColor(player, "red");
        Place("chest_small", 3, 1, "berries", rotation: 1);
        Place("stove", 3, 2, "raw_meat", "wood");
        Place("herb_bed", -2, 0, "herbs");
        Place("sawhorse", -2, 2, "wood");
        Place("bloomery", 4, -4, "bog_ore", "charcoal");
        Place("tanning_frame", 2, -2, "hide");
        Place("ward", 0, -2, fuel: "fat");
        battle.Character.SetPosition(
            battle.Location.Description.GridPointToReal(X + 2, Y + 1),
            sendEvent: true,
            strictConfirm: true
        );
        battle.Character.SetRotation(new Vector3(0, 200, 0), true);
        return battle.BuilderController;

        void Wall(int x, int y, string kind, int grade) =>
            model.BuildGradeWall(player, 2 * X + x, 2 * Y + y, references.BuilderWalls[kind], grade, sendEvent: true);

        IFurnitureBuilding Place(string name, int x, int y, string? input = null, string? fuel = null, int rotation = 0)
        {
            var furniture = battle.Location.AddFurniture(player, $"furniture_{name}", X + x, Y + y, rotation);
            var workbench =
                (furniture as WorkbenchFurnitureBuilding)?.Workbench ?? (furniture as ShredderBuilding)?.Workbench;
            if (input is not null)
                Fill(workbench?.InputInventories ?? furniture.Get<IInventories>("inventories"), input);
            if (fuel is not null)
                Fill(((FuelWorkbench)workbench!).FuelInventories, fuel);
            return furniture;
        }

        void Fill(IInventories inventories, string item) =>
            inventories.Add(references.InventoryStacks[item].CreateStack(new DataNode { ["amount"] = 3 }));
    }

    /// <summary>Puts up furniture for a stage or a test, without a price.</summary>
    public static IFurnitureBuilding AddFurniture(
        this LocationModel location,
        Player player,
        string id,
        int x,
        int y,
        int rotation = 0
    ) =>
        location.Builder.BuildFurniture(
            player,
            location,
            x,
            y,
            rotation,
            player.References.BuilderFurnitures[id],
            sendEvent: true,
            isFree: true
        );

    /// <summary>A parcel before the sample house's door.</summary>
    public static void ShowParcel(BattleController battle)
    {
        BuildHouse(battle);
        var model = battle.Location.Builder;
        model.UnsetFurniture(
            model.Furnitures.Values.First(static item => item.Description.Id == "furniture_ward"),
            true,
            false
        );
        var door = battle.Location.Description.GridPointToReal(X + 1, Y);
        var parcel = TemplateParts.Shared("parcel on the doorstep", ShopModels.Parcel);
        battle.LocationController.Object.AddMesh(parcel, door + new Vector3(0.25f, 0.25f, -1.75f), 25, 1.7f);
    }

    /// <summary>Sledges at every step of their making, between a closed gate and an open one.</summary>
    static void ShowSledges(BattleController battle)
    {
        var (model, player) = (battle.Location.Builder, battle.Manager.Player!);
        model.GetBuildings().ForEach(model.Demolish);
        for (var step = 0; step <= 4; step++)
        {
            var collection = ((CollectionFurnitureBuilding)Place("sledge_frame", step, 2)).Collection;
            foreach (var (id, amount) in collection.Description.Collections.Take(step))
                collection.Add(id, amount);
        }
        Place("shed_gate", 0, 0);
        var gate = Place("shed_gate", 3, 0);
        battle.Character.SetPosition(battle.Location.GetWorldPosition(gate) + Vector3.UnitZ * 2, true, true);

        IFurnitureBuilding Place(string id, int x, int y) =>
            battle.Location.AddFurniture(player, $"furniture_{id}", X + x, Y + y);
    }

    /// <summary>Sets the time of day before the scene starts, and makes it possible to light fires.</summary>
    public static void SetHour(GameManager game, float hour)
    {
        game.DayNightTimeManager.SetDeviceTime(useDeviceTime: false, hour);
        // A fire that was lit at 0 counts as never lit.
        game.Context.TsNow!.Update(1);
    }

    /// <summary>The guests of the ending, the player and a hound at the burning fire, beside a bed of barley.</summary>
    public static void ShowHearth(BattleController battle)
    {
        BuildHouse(battle);
        var (home, player) = (battle.Location, battle.Manager.Player!);
        var fire = new Vector3(-4.5f, 0, -4.5f);
        foreach (
            var (avatar, x, z) in ((string, float, float)[])
                [
                    ("miller", -6.49f, -4.16f),
                    ("pedlar", -4.58f, -2.51f),
                    ("tinker", -5.55f, -2.76f),
                    ("herbwife", -6.42f, -5.16f),
                ]
        )
        {
            var seat = new Vector3(x, 0, z);
            home.SpawnNpcModel($"guest_{avatar}", seat, Angles.YawOf(fire - seat), player, initPosition: true)!
                .CallAnimation("ActionEmotion", 8, "", -1);
        }
        home.Campfires.First().Light();
        home.Builder.UnsetFurniture(
            home.Builder.Furnitures.Single(static item => item.Id == "furniture_ward"),
            sendEvent: true,
            useFx: false
        );
        var bed = (WorkbenchFurnitureBuilding)home.AddFurniture(player, "furniture_herb_bed", X, Y - 2);
        bed.Workbench.OutputInventories.Add(
            player.References.InventoryStacks["barley"].CreateStack(new DataNode { ["amount"] = 12 })
        );
        battle.Character.SetPosition(fire + new Vector3(0.2f, 0, -2.1f), sendEvent: true, strictConfirm: true);
        battle.Character.SetRotation(default, true);
        battle.BattleContext.AddAction("sit_by_hearth", battle.Character);
        var hound = fire + new Vector3(1.2f, 0, -2.7f);
        home.SpawnNpcModel("hound", hound, Angles.YawOf(fire - hound), player, initPosition: true)!
            .CallAnimation("ActionEmotion", 0, "", -1);
    }

    /// <summary>The longest lines of the ending, all at once.</summary>
    static void ShowTalk(BattleController battle)
    {
        ShowHearth(battle);
        foreach (var guest in battle.Location.Characters)
            if (guest.AvatarDescription.DescriptionId is "guest_miller" or "guest_pedlar" or "guest_tinker")
                battle
                    .Characters[guest]
                    .Say($"speech_{guest.AvatarDescription.DescriptionId}_2", NotifyHudType.Neutral, 20);
    }

    static void ShowAtDusk(BattleController battle)
    {
        BuildHouse(battle);
        var middle = battle.Location.Description.GridPointToReal(X + 2, Y + 1) - new Vector3(0.5f, 0, 1.5f);
        BackdropStages.Frame(battle, middle, distance: 30, pitch: 48);
    }

    static void ShowSelection(BattleController battle)
    {
        var builder = BuildHouse(battle);
        battle.BattleUiModelView.UiSelection.Item = UiState.Builder;
        builder.ChangeBuilderMode(true);
        builder.Tool.SelectStructure(builder.BuilderGridWall.FromModel(2 * X + 5, 2 * Y), builder.BuilderGridWall);
    }

    static void ShowDraft(BattleController battle)
    {
        var builder = BuildHouse(battle);
        battle.Character.Inventories.Add(
            battle
                .Manager.References.InventoryStacks["furniture_chest_small"]
                .CreateStack(new DataNode { ["amount"] = 1 })
        );
        builder.ChangeBuilderMode(true);
        builder.ChangeStructureCategory(1);
        builder.Tool.StartBuilding(battle.Manager.References.FurnitureViews["furniture_chest_small"], firstTime: true);
        builder.Tool.MoveDraft(builder.BuilderGridFurniture.FromModel(X + 1, Y));
    }
}
