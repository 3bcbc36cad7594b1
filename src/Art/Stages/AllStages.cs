/*
 * Gathers the stages of the whole art project into one ordered list and looks them up by name. The
 * list is assembled once, at class initialisation, by reading the static lists and stages of other
 * classes. Find searches it first and turns to the name parsers only when nothing matches.
 */
using Emberhold.Art.Actors;
using Emberhold.Art.BattlePass;
using Emberhold.Art.Construction;
using Emberhold.Art.Contracts;
using Emberhold.Art.Customization;
using Emberhold.Art.DailySupply;
using Emberhold.Art.InventoryScreen;
using Emberhold.Art.Pets;
using Emberhold.Art.Questing;
using Emberhold.Art.Shop;
using Emberhold.Art.Vault;
using Emberhold.Art.Vehicles;

namespace Emberhold.Art.Stages;

public static class AllStages
{
    /// <summary>
    /// Spreads copy the entries as they are at that moment. A source that read this list during its
    /// own initialisation could find it still null.
    /// </summary>
    public static IReadOnlyList<Stage> List { get; } =
    [
        new BodiesStage(),
        new ShoreStage(),
        new GatherablesStage(),
        new CharactersStage(),
        .. FigureStage.List,
        .. WeaponStages.List,
        SelectAreas.Stage,
        .. FightStages.List,
        .. CustomizationScreen.Stages,
        new ItemsStage(showsModels: false),
        new ItemsStage(showsModels: true),
        new StructuresStage(showsFurniture: false),
        new StructuresStage(showsFurniture: true),
        .. HomeStages.List,
        .. PetStages.List,
        new CrowdStage(),
        new WidgetsStage(),
        new ModelsStage(),
        .. LocationStage.List,
        .. PlayStage.List,
        .. QuestStages.List,
        .. SceneryStages.List,
        .. PropStages.List,
        .. SceneScriptStages.List,
        .. VaultStages.List,
        .. RaidStages.List,
        .. MapStage.List,
        .. HudStages.List,
        .. VehicleStages.List,
        StatisticsStage.Stage,
        .. DialogStages.List,
        .. InventoryStages.List,
        .. StationStages.List,
        DailySupplyLayout.Stage,
        DailySupplyLayout.PreviewStage,
        .. ContractLayouts.Stages,
        .. BattlePassLayouts.Stages,
        .. ShopStages.List,
        .. LoadingStages.List,
        .. PaintingStages.List,
        .. BackdropStages.List,
    ];

    /// <summary>
    /// With duplicate names the earlier entry wins, and a listed name hides whatever the parsers
    /// would make of it. The result is null when both parsers decline.
    /// </summary>
    public static Stage? Find(string name) =>
        List.FirstOrDefault(stage => stage.Name == name) ?? LocationStage.Parse(name) ?? FightStages.Parse(name);
}
