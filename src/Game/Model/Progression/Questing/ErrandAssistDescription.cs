using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.Model.Progression.Supplies;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Game.Model.Progression.Questing;

/// <summary>Guidance for a task that needs items: leads to the next missing one, then to the place of the task.</summary>
public sealed class ErrandAssistDescription(DataNode node) : QuestAssistDescription(node)
{
    /// <summary>Items that the player must carry or wear.</summary>
    [DslField(type: "inventory_stacks")]
    public OrderedDictionary<string, int> Items { get; } = node.TryGetIntDictionary("items");

    /// <summary>Materials and tools that the task's text names. Guidance explains them only if they lie in a container.</summary>
    [DslField(type: "inventory_stacks")]
    public List<string> Named { get; } = node.GetStringList("named");

    /// <summary>Optional items: collected only in the place where they lie.</summary>
    [DslField(type: "item_sources")]
    public List<string> TakeAlong { get; } = node.GetStringList("take_along");

    /// <summary>A product that the player has to make. The task counts crafts, so items from elsewhere do not help.</summary>
    [DslField(type: "inventory_stacks")]
    public string Make { get; } = node.GetString("make");

    /// <summary>Food or drinks, of which the player has to use one soon. Leads to the one that is quickest to get.</summary>
    [DslField(type: "inventory_stacks")]
    public List<string> UseAny { get; } = node.GetStringList("use_any");

    /// <summary>Targets of the search that are not items, such as animals to hunt.</summary>
    [DslField(type: "item_sources")]
    public string Source { get; } = node.GetString("source");

    /// <summary>Furniture to place at home. A building site is then filled.</summary>
    [DslField(type: "builder_furnitures")]
    public string Furniture { get; } = node.GetString("furniture");

    /// <summary>Whether the furniture belongs on a floor.</summary>
    public bool IsIndoors { get; } = node.GetBool("is_indoors");

    /// <summary>The goods that the player hands in at the target.</summary>
    [DslField(type: "player_collections")]
    public string Collection { get; } = node.GetString("collection");

    /// <summary>The grade that all floors and walls at home should reach; 0 for none.</summary>
    public int WallGrade { get; } = node.GetInt("wall_grade");

    /// <summary>Where the task is done; empty for anywhere.</summary>
    [DslField(type: "locations")]
    public string LocationId { get; } =
        node.GetString(
            "location_id",
            node.ContainsKey("furniture") || node.ContainsKey("wall_grade") ? LocationModel.HomeId : ""
        );

    /// <summary>Guidance at that location, once nothing is missing.</summary>
    public List<QuestAssistDescription> Targets { get; } = node.GetDescriptionList<QuestAssistDescription>("targets");

    public override QuestAssistScope Scope => QuestAssistScope.Any;

    public override bool HasGoal(GlobalMapModel map, LocationModel? place) =>
        Targets.Count == 0 || Targets.Exists(target => target.HasGoal(map, map.Peek(LocationId)));

    /// <summary>Returns null once only the task itself is left.</summary>
    /// <param name="gathered">The material that the player is gathering; may be empty.</param>
    /// <param name="isBuilding">Whether build mode is open. Outside it, upgrades wait until the material for all of them is there.</param>
    /// <param name="selected">The part of the hut that is selected in build mode. The next upgrade is the nearest one to it.</param>
    public SupplyStep? FindNext(
        Player player,
        LocationsManager locations,
        Quest? quest,
        string gathered = "",
        bool isBuilding = false,
        IBuilding? selected = null
    )
    {
        var home = locations.Home;
        var count = quest is null ? 1 : CountLeft(quest);
        var reserved = FindOpenErrands(player)
            .Prepend((Errand: this, Count: count))
            .DistinctBy(static task => task.Errand)
            .SelectMany(task => task.Errand.FindGoods(player, home, task.Count));
        var plan = new SupplyPlan(player, locations, reserved, gathered, LocationId);
        var search = new ItemSearch(player, locations);
        var piece = FindPiece(home);
        var isMissing = Furniture != "" && piece is null;
        var upgrade = home is null ? null : FindUpgrade(home, selected, player);
        var needs = Items
            .Where(item => !search.IsFoundAt(LocationId, item.Key))
            .Concat(isMissing ? [new(Furniture, 1)] : [])
            .Concat(TakeAlong.Where(search.IsFoundHere).Select(static id => KeyValuePair.Create(id, 1)))
            .Concat(FindMissing(FindCollection(piece, player)))
            .Concat(isBuilding && upgrade is not null ? [] : FindUpgradePrice(home));
        var next =
            UseAny.Count > 0 ? plan.FindNextToUse(UseAny)
            : Source != "" ? plan.FindSource(Source)
            : plan.FindNext(needs, isMissing ? default : (Make, count));
        if (isMissing && !plan.CanDoHere(next))
            next = plan.TakeAlong(FindSiteGoods(player), Furniture) ?? next;
        // With a full bag, part of the material is used up first.
        if (next is not null && (upgrade is null || next is { Action: not SupplyAction.Store, LacksRoom: false }))
            return next;
        if (isMissing)
            return new SupplyStep(SupplyAction.Place, Furniture, LocationModel.HomeId);
        return upgrade is null
            ? null
            : new SupplyStep(SupplyAction.Upgrade, "", LocationModel.HomeId, Position: home!.GetWorldPosition(upgrade));
    }

    /// <summary>Returns the recipe that the task asks for, or null if there is none or its product is there.</summary>
    public RecipeDescription? FindRecipe(Player player, LocationsManager locations)
    {
        IEnumerable<string> products = Furniture != "" && FindPiece(locations.Home) is null ? [Furniture] : Items.Keys;
        return products.FirstOrDefault(id => player.Character.OwnedAmount(id) == 0) is { } id
            ? player.References.FindRecipe(id)
            : null;
    }

    static int CountLeft(Quest quest) => quest.CurrentTask.CompleteAmount - quest.Counter;

    /// <summary>Returns the errands of all open tasks, and how often each is still to be done.</summary>
    static IEnumerable<(ErrandAssistDescription Errand, int Count)> FindOpenErrands(Player player)
    {
        return player
            .Quests.Values.Where(static quest => quest.IsInProgress)
            .SelectMany(quest =>
                FindErrands(quest.CurrentTask.QuestAssistDescription).Select(errand => (errand, CountLeft(quest)))
            );

        IEnumerable<ErrandAssistDescription> FindErrands(QuestAssistDescription? guidance) =>
            guidance switch
            {
                ErrandAssistDescription errand => [errand],
                AssistSequenceDescription sequence => sequence
                    .Steps.SelectMany(static step => step.Assists)
                    .SelectMany(FindErrands),
                QuestAssistReferenceDescription other => FindErrands(
                    player.References.Quests[other.QuestId].Task.QuestAssistDescription
                ),
                _ => [],
            };
    }

    /// <summary>Returns all items that the task still takes, even those for a building site that has yet to be placed.</summary>
    /// <param name="count">How many of the product are still to be made.</param>
    IEnumerable<KeyValuePair<string, int>> FindGoods(Player player, LocationModel? home, int count)
    {
        var piece = FindPiece(home);
        var goods = FindMissing(FindCollection(piece, player))
            .Concat(FindUpgradePrice(home))
            .Concat(Items)
            .Concat(Make == "" ? [] : [new(Make, count)]);
        return Furniture == "" || piece is not null ? goods : [.. goods, new(Furniture, 1), .. FindSiteGoods(player)];
    }

    IFurnitureBuilding? FindPiece(LocationModel? home) => home?.Builder.Furnitures.OfKind(Furniture).FirstOrDefault();

    BuildingCollection? FindCollection(IFurnitureBuilding? piece, Player player) =>
        Collection != "" ? player.Collections[Collection] : (piece as CollectionFurnitureBuilding)?.Collection;

    /// <summary>Returns what the furniture will take once it has been placed; only building sites take anything.</summary>
    IEnumerable<KeyValuePair<string, int>> FindSiteGoods(Player player) =>
        player.References.BuilderFurnitures[Furniture] is CollectionFurnitureBuildingDescription site
            ? player.References.BuilderCollections[site.CollectionId].Collections
            : [];

    static IEnumerable<KeyValuePair<string, int>> FindMissing(BuildingCollection? collection) =>
        collection?.Description.Collections.Select(goal =>
            KeyValuePair.Create(goal.Key, Math.Max(goal.Value - collection.Amounts[goal.Key], 0))
        )
        ?? [];

    /// <summary>
    /// Returns a floor or wall that can be upgraded now, the nearest to the selected part if there is one. Walls wait for
    /// their floors.
    /// </summary>
    GradeableBuilding? FindUpgrade(LocationModel home, IBuilding? selected, Player player)
    {
        var builder = home.Builder;
        return FindNearest(builder.Foundaments, builder.CheckFoundamentGrade)
            ?? FindNearest(builder.Walls, builder.CheckWallGrade);

        GradeableBuilding? FindNearest(GradeableBuildings parts, Func<Player, int, int, ECheckBuilding> check) =>
            parts
                .Where(part => part.GradeIndex < WallGrade && check(player, part.X, part.Y) == ECheckBuilding.OK)
                .MinBy(GetDistance);

        float GetDistance(GradeableBuilding part) =>
            selected is null ? 0 : Vector3.Distance(home.GetWorldPosition(part), home.GetWorldPosition(selected));
    }

    /// <summary>Returns the price of all upgrades together.</summary>
    IEnumerable<KeyValuePair<string, int>> FindUpgradePrice(LocationModel? home) =>
        (home?.Builder.Foundaments.Concat(home.Builder.Walls) ?? [])
            .Where(part => !part.IsBroken && part.GradeIndex < WallGrade)
            .Select(static part => part.NextGradeDescription!.BuildPrice)
            .OfType<InventoryStacksPrice>()
            .SelectMany(static price => price.Stacks)
            .GroupBy(static item => item.Key, static item => item.Value)
            .Select(static item => KeyValuePair.Create(item.Key, item.Sum()));
}
