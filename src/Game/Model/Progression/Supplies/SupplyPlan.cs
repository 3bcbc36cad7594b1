using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Game.Model.Progression.Supplies;

public enum SupplyAction
{
    /// <summary>Take the item out of a chest or a station.</summary>
    Take,

    /// <summary>Take the item out of the inbox.</summary>
    Collect,

    /// <summary>Gather, hunt or loot it.</summary>
    Gather,

    /// <summary>Learn the recipe or craft it by hand.</summary>
    Craft,

    /// <summary>Light a fire or step up to one that burns, for a recipe that needs it.</summary>
    Fire,

    /// <summary>Eat or drink it.</summary>
    Use,

    /// <summary>Mend it at the anvil.</summary>
    Mend,

    /// <summary>Load a station.</summary>
    Work,

    /// <summary>Leave something in a chest, because the bag has no room for the item.</summary>
    Store,

    /// <summary>Destroy something, because neither the bag nor a chest has room.</summary>
    Discard,

    /// <summary>The station has all that it needs.</summary>
    Wait,

    /// <summary>Put up a piece of furniture.</summary>
    Place,

    /// <summary>Upgrade a floor or wall.</summary>
    Upgrade,
}

/// <param name="ItemId">The item that the action yields; for <see cref="SupplyAction.Place"/> the furniture.</param>
/// <param name="LocationId">Empty if it can be done anywhere.</param>
/// <param name="TargetId">The recipe to craft, or the furniture to work at or to clear of another product.</param>
/// <param name="MaterialId">The item to put into the station or chest next.</param>
/// <param name="Position">Position of the floor or wall to upgrade.</param>
/// <param name="GoalId">
/// What the item is needed for: the need that a material is part of, the material that a tool or station yields, or the tool that a
/// material is part of. Empty if the item is a need itself.
/// </param>
/// <param name="Amount">Missing amount of the item, for all that the goal consists of.</param>
/// <param name="IsRest">Whether the player has some of the item already.</param>
/// <param name="LacksRoom">Whether the bag and all chests are full, so that it can only be done once something is gone.</param>
public sealed record SupplyStep(
    SupplyAction Action,
    string ItemId,
    string LocationId = "",
    string TargetId = "",
    string MaterialId = "",
    Vector3 Position = default,
    string GoalId = "",
    int Amount = 1,
    bool IsRest = false,
    bool LacksRoom = false
);

/// <summary>
/// Finds the next thing to do for items that the player needs: expands recipes down to raw materials, minus what is in the
/// bag, at home and in the inbox. It changes only when something was achieved, so that guidance never turns back halfway.
/// </summary>
public sealed class SupplyPlan
{
    const string HomeId = LocationModel.HomeId;

    /// <summary>Id of the source of experience, which brings the points for recipes.</summary>
    public const string ExperienceId = "experience";

    /// <summary>Its anvil mends what is worn out.</summary>
    const string AnvilStationId = "furniture_gun_bench";

    const string ChestId = "furniture_chest_small";

    /// <summary>Largest amount that is gathered by hand instead of making a tool first.</summary>
    const int HandfulAmount = 4;

    readonly Player player;
    readonly LocationsManager locations;
    readonly List<IInventories> stores;

    /// <summary>Amounts that other needs have already claimed.</summary>
    Dictionary<string, int> claimed = [];

    /// <summary>The needs themselves, with the product that has to be made.</summary>
    List<KeyValuePair<string, int>> goals = [];

    /// <summary>All needs, their materials and the tools for them.</summary>
    readonly HashSet<string> wanted = [];

    /// <summary><see cref="Reserved"/> with all materials; null until something has to be chosen.</summary>
    Dictionary<string, int>? needed;

    /// <summary>The items being expanded, since some recipes need their own product.</summary>
    readonly List<string> open = [];

    /// <summary>Index in <see cref="open"/> of the need or tool to which the materials belong.</summary>
    int goalIndex;

    /// <summary>Whether there is no time to learn a recipe, to craft its materials or to wait for a station.</summary>
    bool isUrgent;

    /// <summary>Whether an urgent plan may craft materials after all.</summary>
    bool canCraftMaterials;

    public SupplyPlan(Player player, LocationsManager locations)
    {
        (this.player, this.locations) = (player, locations);
        Home = locations.GlobalMap.Peek(HomeId);
        stores = Home is null ? [] : [.. ItemStores.Find(Home).Select(static store => store.Contents)];
    }

    public LocationModel? Home { get; }

    /// <summary>Whether build mode is open. Outside it, upgrades wait until the material for all of them is there.</summary>
    public bool IsBuilding { get; init; }

    /// <summary>The part of the hut that is selected in build mode. The next upgrade is the nearest one to it.</summary>
    public IBuilding? Selected { get; init; }

    /// <summary>The material that the player is gathering; may be empty. If it is found here, it is finished first.</summary>
    public string Gathered { get; init; } = "";

    /// <summary>
    /// Amounts that open tasks still take. They and their materials are the last to be burnt, eaten or left in a chest; what is
    /// left over is free.
    /// </summary>
    public IEnumerable<KeyValuePair<string, int>> Reserved { get; set; } = [];

    References References => player.References;

    /// <summary>Returns null once the player carries everything.</summary>
    /// <param name="made">A product that has to be made, whatever the player has already; its id may be empty.</param>
    public SupplyStep? FindNext(IEnumerable<KeyValuePair<string, int>> needs, (string Id, int Amount) made = default)
    {
        goals = [.. needs];
        var supplies = goals.ConvertAll(need => (ItemId: need.Key, Supply: Obtain(need.Key, need.Value)));
        if (!string.IsNullOrEmpty(made.Id))
        {
            goals.Add(new(made.Id, made.Amount));
            wanted.Add(made.Id);
            supplies.Add((made.Id, Explain(made.Id, "", new Supply(false, Make(made.Id, made.Amount), made.Amount))));
        }
        var next =
            supplies
                .Where(static need => !need.Supply.IsAtHand)
                .SelectMany(static need => need.Supply.Steps)
                .MinBy(Rank)
            ?? supplies.SelectMany(static need => need.Supply.Steps).FirstOrDefault();
        if (next is null)
            return null;
        // An item that is both a need and a material for another is a need.
        if (supplies.Exists(need => need.ItemId == next.ItemId))
            return next with { GoalId = "" };
        // Tools are planned anew for each material.
        if (!supplies.Exists(need => need.ItemId == next.GoalId))
            return next;
        // Several parts of a need may consist of the same material.
        var same = supplies
            .SelectMany(static need => need.Supply.Steps)
            .Where(step => (step.Action, step.ItemId, step.GoalId) == (next.Action, next.ItemId, next.GoalId));
        return next with { Amount = same.Sum(static step => step.Amount) };
    }

    /// <summary>
    /// Returns the next step towards using one of the items: the one that is quickest to get. Before an attack on this place, one that
    /// can be had here comes first; if there is none, the step leads elsewhere.
    /// </summary>
    public SupplyStep? FindNextToUse(IEnumerable<string> items)
    {
        var itemIds = items.OrderByDescending(id => CountSpare(id) > 0).ToList();
        if (itemIds.Find(id => player.Character.OwnedAmount(id) > 0) is { } carried)
            return new SupplyStep(SupplyAction.Use, carried);
        isUrgent = true;
        var ways = FindWays();
        if (!ways.Exists(IsPossible))
        {
            canCraftMaterials = true;
            ways.AddRange(FindWays());
        }
        var quickest = ways.OrderByDescending(IsPossible)
            .ThenBy(static way => way.Steps.Count)
            .ThenByDescending(way => way.Steps.Exists(step => IsHere(step.LocationId)))
            .ThenByDescending(static way => way.IsAtHand)
            .FirstOrDefault();
        // What leads to nothing is not begun.
        return quickest.Steps?.OrderBy(CanDoNow).ThenBy(Rank).First();

        List<Supply> FindWays()
        {
            var found = new List<Supply>();
            foreach (var id in itemIds)
            {
                claimed = [];
                found.Add(Obtain(id, 1));
                // May be quicker than to fetch one from home.
                claimed = [];
                found.Add(Explain(id, "", new Supply(false, Make(id, 1))));
            }
            return found.FindAll(static way => way.Steps.Count > 0);
        }

        bool IsPossible(Supply way) => way.Steps.TrueForAll(CanDoNow);
    }

    /// <summary>
    /// Returns the material of which most of the bag's amount is spare; if all is needed, one that the planned steps do not take.
    /// Empty if there is none. Call it once everything is planned.
    /// </summary>
    public string FindSpareMaterial() =>
        player
            .Character.Inventories.Cells.Select(static cell => cell.Stack?.Id ?? "")
            .Where(id => id != "" && References.InventoryStackViews[id].UseBehaviour == "" && !wanted.Contains(id))
            .Distinct()
            .Select(id => (Id: id, Amount: player.Character.Inventories.StackAmount(id)))
            .OrderByDescending(item => Math.Clamp(CountSpare(item.Id), 0, item.Amount))
            .ThenByDescending(static item => item.Amount)
            .FirstOrDefault()
            .Id
        ?? "";

    /// <summary>
    /// Returns how to make room for a step that lacks it: at home by another chest, if the player carries one or can craft it at
    /// once, otherwise by destroying something. Call it once everything is planned.
    /// </summary>
    public SupplyStep MakeRoom(SupplyStep step)
    {
        if (!IsHere(HomeId))
            return step with { Action = SupplyAction.Discard };
        var chest = References.BuilderFurnitures[ChestId];
        var next =
            Home!.Builder.Furnitures.CountFurniture(chest) >= chest.MaxAmount ? null
            : player.Character.Inventories.StackAmount(ChestId) > 0
                ? new SupplyStep(SupplyAction.Place, ChestId, HomeId)
            : CraftAtOnce(ChestId, step.ItemId);
        return (next ?? step with { Action = SupplyAction.Discard, LocationId = HomeId }) with { LacksRoom = true };
    }

    /// <summary>Counts what the player has of an item beyond what open tasks take; negative if they lack some.</summary>
    int CountSpare(string itemId) => CountOwned(itemId) - (needed ??= AddMaterials(Reserved)).GetValueOrDefault(itemId);

    /// <summary>Counts an item in the bag, in the equipment and at home.</summary>
    int CountOwned(string itemId) =>
        player.Character.OwnedAmount(itemId) + stores.Sum(store => store.StackAmount(itemId));

    /// <summary>
    /// Returns the goods with all that the missing ones are made of or found with, down to the raw materials. What can be made
    /// in two ways counts with the materials of both.
    /// </summary>
    Dictionary<string, int> AddMaterials(IEnumerable<KeyValuePair<string, int>> goods)
    {
        var all = new Dictionary<string, int>();
        // Some recipes need their own product.
        var products = new HashSet<string>();
        foreach (var (id, amount) in goods)
            Add(id, amount);
        return all;

        void Add(string itemId, int amount)
        {
            if (amount <= 0 || !products.Add(itemId))
                return;
            all[itemId] = all.GetValueOrDefault(itemId) + amount;
            var missing = Math.Min(amount, all[itemId] - CountOwned(itemId));
            if (missing > 0)
            {
                if (FindStation(itemId) is var (_, product))
                    foreach (var price in product.Price)
                        Add(price.StackId, price.Amount * CountRounds(product, missing));
                if (FindRecipe(itemId)?.Price is InventoryStacksPrice materials)
                    foreach (var (id, price) in materials.Stacks)
                        Add(id, price * missing);
                if (References.ItemSources.TryGetValue(itemId, out var source))
                    foreach (var tool in source.BreakInTools.Keys)
                        Add(tool, 1);
            }
            products.Remove(itemId);
        }
    }

    public bool IsFoundHere(string itemId) =>
        locations.Current is { } here
        && References.ItemSources.TryGetValue(itemId, out var source)
        && source.FindIn(here, player.Character).Any();

    /// <summary>Whether the player can take the item from a container or body here, and it does not grow here as well.</summary>
    public bool LiesHere(string itemId) => FindLoot(itemId) is not null;

    /// <summary>
    /// Whether the item can be found at another location, to which the player is going. On the map, any visited location
    /// counts, so that guidance does not lead elsewhere and back.
    /// </summary>
    public bool IsFoundAt(string locationId, string itemId)
    {
        if (IsHere(locationId) || !References.ItemSources.TryGetValue(itemId, out var source))
            return false;
        if (locations.GlobalMap.Peek(locationId) is not { } known)
            return source.Places.Contains(locationId);
        var isOnTheWay = locations.Current is null && HasRoomToGather(itemId, source);
        return (isOnTheWay || source.Places.Contains(locationId)) && Offers(known, source);
    }

    /// <summary>Returns the way to a source that yields no item of its own.</summary>
    public SupplyStep? FindSource(string sourceId) => Gather(sourceId, 1).FirstOrDefault();

    public IFurnitureBuilding? FindAtHome(string furnitureId) =>
        Home?.Builder.Furnitures.OfKind(furnitureId).FirstOrDefault();

    public string? FindFirstMissing(IEnumerable<string> itemIds) =>
        itemIds.FirstOrDefault(id => player.Character.OwnedAmount(id) == 0);

    /// <summary>Returns the recipe by which the item is crafted by hand, or null.</summary>
    public RecipeDescription? FindRecipe(string itemId) =>
        References.RecipesView.Values.FirstOrDefault(view => view.StackViewDescription.Id == itemId) is { } view
            ? References.Recipes[view.Id]
            : null;

    /// <summary>Whether the player is at a location; of a place with changing layouts, any counts.</summary>
    public bool IsHere(string locationId) =>
        locations.Current is { } here
        && (
            here.Id == locationId
            || player.GlobalMapMovement.GlobalMapLocationDescription is { RandomLevelAmountId: not "" } place
                && place.Levels.Contains(locationId)
        );

    /// <summary>Whether there is a step and it does not lead out of this place.</summary>
    public bool CanDoHere([NotNullWhen(true)] SupplyStep? step) =>
        step is not null && (step.LocationId == "" || IsHere(step.LocationId));

    /// <summary>Whether guidance may lead to the step: the player stays in a place that is about to be attacked.</summary>
    bool CanDoNow(SupplyStep step) => CanDoHere(step) || locations.Current?.NextAttack is null;

    /// <summary>Orders steps: those possible at the current location come first, those at home last.</summary>
    int Rank(SupplyStep step) =>
        (step.Action, IsHere(step.LocationId)) switch
        {
            (SupplyAction.Collect, _) => 0,
            (SupplyAction.Gather, true) => step.ItemId == Gathered ? -1 : 1,
            (SupplyAction.Gather, false) => 3,
            (SupplyAction.Craft, _) => 2,
            (SupplyAction.Wait, _) => 5,
            (_, var isHere) => isHere ? 0 : 4,
        };

    Supply Obtain(string itemId, int amount) =>
        Explain(itemId, open.ElementAtOrDefault(goalIndex) ?? "", FindSupply(itemId, amount));

    /// <summary>Plans a tool or station, which has its own materials.</summary>
    Supply ObtainTool(string toolId)
    {
        var outerGoal = goalIndex;
        goalIndex = open.Count;
        var supply = FindSupply(toolId, 1);
        goalIndex = outerGoal;
        return Explain(toolId, open.LastOrDefault(""), supply);
    }

    /// <summary>Adds to an item's steps what they are for, unless a material's own steps say it already.</summary>
    Supply Explain(string itemId, string goalId, Supply supply) =>
        supply with
        {
            Steps = supply.Steps.ConvertAll(step =>
                step.GoalId != "" ? step
                : step.ItemId == itemId ? step with { GoalId = goalId, Amount = supply.Amount, IsRest = HasSome(step) }
                : step with { GoalId = itemId }
            ),
        };

    /// <summary>
    /// Whether some of the step's item is in the bag, in a station or, unless the step takes it from there, in a chest.
    /// </summary>
    bool HasSome(SupplyStep step) =>
        player.Character.OwnedAmount(step.ItemId) > CountWornOut(step.ItemId)
        || step.Action != SupplyAction.Take && stores.Exists(store => store.StackAmount(step.ItemId) > 0)
        || Home?.Builder.Furnitures.OfType<WorkbenchFurnitureBuilding>()
            .Any(station => station.Workbench.InputInventories.StackAmount(step.ItemId) > 0) == true;

    Supply FindSupply(string itemId, int amount)
    {
        wanted.Add(itemId);
        var wornOut = CountWornOut(itemId);
        var missing = Math.Max(amount - Claim(itemId, amount, player.Character.OwnedAmount(itemId) - wornOut), 0);
        if (missing == 0)
            return new Supply(true, []);
        if (wornOut > 0 && Mend(itemId) is { Count: > 0 } mending)
            return new Supply(false, mending, missing);
        if ((FindChest(itemId) ?? FindLostBag(itemId)) is { } found)
            return new Supply(false, [found], missing);
        var left = missing - Claim($"{itemId} at home", missing, stores.Sum(store => store.StackAmount(itemId)));
        if (left == 0)
            return new Supply(true, [Take(itemId)], missing);
        left -= Claim($"{itemId} in the inbox", left, player.ShopInbox.CountAvailable(itemId));
        return left == 0 ? new Supply(true, [Collect(itemId)], missing)
            : FindLoot(itemId) is { } loot ? new Supply(false, [loot], left)
            : new Supply(false, Make(itemId, left), left);
    }

    /// <summary>
    /// Returns the way to a container or body here that holds the item, or first to a tool for the walls around it. To make the tool
    /// at home would take another trip, so it has to be possible here, and without the item itself.
    /// </summary>
    SupplyStep? FindLoot(string itemId)
    {
        if (locations.Current is not { } here || IsHere(HomeId) || IsFoundHere(itemId))
            return null;
        if (HasLoot(tool: ""))
            return Take(itemId, here.Id);
        foreach (var tool in isUrgent ? [] : LootAccess.FindTools(here))
            if (CraftAtOnce(tool, itemId) is { } craft && HasLoot(tool))
                return craft;
        return null;

        bool HasLoot(string tool) => ItemStores.FindLoot(here, itemId, player.Character, tool).Any();
    }

    /// <summary>Returns the step that crafts an item from what the player carries and no open task takes; otherwise null.</summary>
    /// <param name="soughtId">An item that must not be used up.</param>
    SupplyStep? CraftAtOnce(string itemId, string soughtId) =>
        FindRecipe(itemId) is { Price: InventoryStacksPrice price } recipe
        && player.Researches.IsRecipeBought(recipe.Id)
        && recipe.Requirement.Check(player)
        && price.Stacks.All(item =>
            item.Key != soughtId
            && player.Character.OwnedAmount(item.Key) >= item.Value
            && CountSpare(item.Key) >= item.Value
        )
            ? new SupplyStep(SupplyAction.Craft, itemId, "", recipe.Id)
            : null;

    /// <summary>Counts the carried pieces that are worn out but do not break, such as an axe.</summary>
    /// <param name="durability">What a piece needs to count as usable.</param>
    int CountWornOut(string itemId, int durability = 1) =>
        player
            .Character.Inventories.Cells.Concat(player.Character.Equip.Cells)
            .Count(cell =>
                cell.Stack is IDurabilityInventoryStack stack && stack.Id == itemId && stack.Durability < durability
            );

    /// <summary>Returns the way to the anvil, and before that to what it costs; nothing if there is no anvil.</summary>
    List<SupplyStep> Mend(string itemId)
    {
        if (FindAtHome(AnvilStationId) is null || open.Contains(itemId))
            return [];
        open.Add(itemId);
        var price = (InventoryStacksPrice)References.Actions["mend_equipment"].Price;
        var steps = Finish(
            [.. price.Stacks.Select(item => Obtain(item.Key, item.Value))],
            new SupplyStep(SupplyAction.Mend, itemId, HomeId, AnvilStationId)
        );
        open.Remove(itemId);
        return steps;
    }

    /// <summary>
    /// Returns the way to a bag that the player left behind, or that a thief has taken: for a crafted item only here, and for one
    /// that is hard to find again also elsewhere.
    /// </summary>
    SupplyStep? FindLostBag(string itemId)
    {
        var isCrafted = !References.ItemSources.TryGetValue(itemId, out var source);
        return (isCrafted || IsSingleFind(source!)) && locations.GlobalMap.GetAll().Find(HasBag) is { } found
            ? Take(itemId, found.Id)
            : null;

        bool HasBag(LocationModel place) =>
            place != Home
            && (place == locations.Current || !isCrafted && IsOnMap(place))
            && place.PlayerBags.Any(bag => bag.Inventories.StackAmount(itemId) > 0);

        // Another layout of this place counts as here, but the player cannot go there.
        bool IsOnMap(LocationModel place) =>
            !IsHere(place.Id) && !locations.GlobalMap.Description.FindPlace(place.Id).IsEvent;
    }

    /// <summary>Whether the item comes from one container or camp, and does not grow.</summary>
    static bool IsSingleFind(ItemSourceDescription source) =>
        source.LootObjects.Count > 0 && source.Gatherable.Count == 0 || source.BreakInTools.Count > 0;

    /// <summary>Returns the way to a chest on any floor of this place that holds the item, so that no trip home is needed.</summary>
    SupplyStep? FindChest(string itemId)
    {
        if (locations.Current is not { } here || !References.ItemSources.TryGetValue(itemId, out var source))
            return null;
        // The levels of a place with changing layouts are no floors.
        var floors = player.GlobalMapMovement.GlobalMapLocationDescription is { RandomLevelAmountId: "" } place
            ? place.Levels.Select(locations.GlobalMap.Peek)
            : [];
        return floors.Prepend(here).FirstOrDefault(HoldsItem) is { } floor
            ? new SupplyStep(SupplyAction.Gather, itemId, floor.Id)
            : null;

        bool HoldsItem(LocationModel? floor) =>
            floor?.LootObjects.Any(loot =>
                source.LootObjects.Contains(loot.Id) && loot.Inventories.StackAmount(itemId) > 0
            ) == true;
    }

    int Claim(string key, int amount, int owned)
    {
        var taken = claimed.GetValueOrDefault(key);
        var part = Math.Clamp(owned - taken, 0, amount);
        claimed[key] = taken + part;
        return part;
    }

    List<SupplyStep> Make(string itemId, int amount)
    {
        if (open.Contains(itemId))
            return [];
        open.Add(itemId);
        var recipe = FindRecipe(itemId);
        // By hand, some need a fire.
        var canCraft = recipe?.LacksOnlyRoom(player) == true;
        var steps =
            !isUrgent && FindStation(itemId) is var (stationId, product) && !(canCraft && FindAtHome(stationId) is null)
                ? Work(stationId, product, amount)
            : recipe is not null ? Craft(recipe, itemId, amount)
            : Gather(itemId, amount);
        open.Remove(itemId);
        return steps;
    }

    (string FurnitureId, WorkbenchRecipeDescription Recipe)? FindStation(string itemId)
    {
        foreach (var workbench in References.Workbenches.Values)
        foreach (var (id, _) in workbench.Recipes)
        {
            var recipe = References.WorkbenchRecipes[id];
            if (recipe.RewardStack.StackId == itemId && !recipe.Price.Exists(price => price.StackId == itemId))
                return (References.WorkbenchesView[workbench.Id].FurnitureId, recipe);
        }
        return null;
    }

    List<SupplyStep> Work(string furnitureId, WorkbenchRecipeDescription recipe, int amount)
    {
        if (FindAtHome(furnitureId) is not WorkbenchFurnitureBuilding { Workbench: var station })
            return Finish([ObtainTool(furnitureId)], new SupplyStep(SupplyAction.Place, furnitureId, HomeId));
        var work = new SupplyStep(SupplyAction.Work, recipe.RewardStack.StackId, HomeId, furnitureId);
        var rounds = CountRounds(recipe, amount);
        var materials = recipe.Price.ConvertAll(price =>
            Obtain(
                price.StackId,
                Math.Max(price.Amount * rounds - station.InputInventories.StackAmount(price.StackId), 0)
            )
        );
        var fuel = FindMissingFuel(station);
        if (fuel is not null)
            wanted.Add(fuel);
        if (fuel is not null && player.Character.OwnedAmount(fuel) == 0)
            materials.Add(Obtain(fuel, 1));
        return Finish(
            materials,
            FindMaterial(station, recipe, rounds, fuel) is { } material ? work with { MaterialId = material }
                : station.Working ? work with { Action = SupplyAction.Wait }
                // Another product is in the way.
                : station.OutputInventories.Cells.FirstOrDefault(static cell => !cell.IsEmpty) is { } product
                    ? Take(product.Stack!.Id) with
                    {
                        TargetId = furnitureId,
                    }
                : work
        );
    }

    static int CountRounds(WorkbenchRecipeDescription recipe, int amount) =>
        (amount + recipe.RewardStack.Amount - 1) / recipe.RewardStack.Amount;

    /// <summary>Returns what the player carries that the station still needs and has room for.</summary>
    string? FindMaterial(IWorkbench station, WorkbenchRecipeDescription recipe, int rounds, string? fuel)
    {
        var missing = recipe
            .Price.Where(price =>
                station.InputInventories.StackAmount(price.StackId) < price.Amount * rounds
                && HasRoom(station.InputInventories, price.StackId)
            )
            .Select(static price => price.StackId);
        return missing.Append(fuel ?? "").FirstOrDefault(id => player.Character.Inventories.StackAmount(id) > 0);
    }

    bool HasRoom(IInventories inventories, string itemId) =>
        inventories.StackAmountFreeSpace(References.InventoryStacks[itemId].CreateStack()) > 0;

    /// <summary>Whether the bag can take the item and what its resource gives first: a birch gives wood and then bark.</summary>
    bool HasRoomToGather(string itemId, ItemSourceDescription source)
    {
        var bag = player.Character.Inventories;
        return source.Gatherable.Count == 0
            ? HasRoom(bag, itemId)
            : source.Gatherable.Exists(kind =>
                kind.Products.TakeWhile(id => id != itemId).Append(itemId).Count(id => !bag.CheckMerge(CreateStack(id)))
                <= bag.FreeCellsCount(CreateStack(itemId))
            );

        IInventoryStack CreateStack(string id) => References.InventoryStacks[id].CreateStack();
    }

    /// <summary>
    /// Returns what to burn in the station next; null while it has fuel or needs none. If there is nothing to spare, it is the
    /// station's first fuel, which is the easiest to replace, but the last to burn if the needs take it themselves.
    /// </summary>
    string? FindMissingFuel(IWorkbench station)
    {
        if (station is not FuelWorkbench { HasFuel: false } stove)
            return null;
        var fuels = ((FuelWorkbenchDescription)stove.Description).Fuel.Keys;
        var carried = fuels.Where(id => player.Character.OwnedAmount(id) > 0).ToList();
        var common = fuels.First();
        if (carried.Concat(fuels).FirstOrDefault(id => CountSpare(id) > 0) is { } spare)
            return spare;
        if (!carried.Contains(common))
            return common;
        var taken = AddMaterials(goals);
        return carried.Find(id => CountOwned(id) > taken.GetValueOrDefault(id)) ?? common;
    }

    List<SupplyStep> Craft(RecipeDescription recipe, string itemId, int amount)
    {
        var craft = new SupplyStep(SupplyAction.Craft, itemId, "", recipe.Id);
        var isKnown = player.Researches.IsRecipeBought(recipe.Id);
        var isLearnable = !isKnown && player.Researches.IsRecipeLearnable(recipe.Id);
        if (isUrgent && (!isKnown || open.Count > 1 && !canCraftMaterials))
            return [];
        // The map leads to the materials, since the recipe can be learnt on arrival.
        if (isLearnable && locations.Current is not null)
            return [craft];
        var materials = ((InventoryStacksPrice)recipe.Price)
            .Stacks.Select(item => KeyValuePair.Create(item.Key, item.Value * amount))
            .ToList();
        if (isKnown && !recipe.LacksOnlyRoom(player))
            return FindFire(materials, itemId);
        var steps = Finish(materials.ConvertAll(item => Obtain(item.Key, item.Value)), craft);
        return steps is not [var last] || last != craft ? steps
            : !isKnown && !isLearnable ? Gather(ExperienceId, 1)
            : [NeedRoom(craft, hasRoom: recipe.Requirement.Check(player) || !recipe.LacksOnlyRoom(player))];
    }

    /// <summary>
    /// Returns the way to a fire, and before that to the materials: here if there is a fire and everything that is missing,
    /// otherwise at home.
    /// </summary>
    List<SupplyStep> FindFire(List<KeyValuePair<string, int>> materials, string itemId)
    {
        var isHere = locations.Current is { FirePosition: not null } here && AddFuel(here).TrueForAll(IsWithinReach);
        var place = isHere ? locations.Current!.Id : HomeId;
        var supplies = AddFuel(isHere ? locations.Current : Home).ConvertAll(item => Obtain(item.Key, item.Value));
        return Finish(
            supplies.ConvertAll(supply =>
                supply with
                {
                    // What grows there too is not gathered on the way.
                    Steps = supply.Steps.ConvertAll(step =>
                        IsFoundAt(place, step.ItemId) ? step with { LocationId = place } : step
                    ),
                }
            ),
            new SupplyStep(SupplyAction.Fire, itemId, place)
        );

        List<KeyValuePair<string, int>> AddFuel(LocationModel? location) =>
            location?.Campfires.FirstOrDefault() is { } fire && !fire.Check()
                ? [.. materials, .. ((InventoryStacksPrice)fire.Description.StartPrice).Stacks]
                : materials;

        bool IsWithinReach(KeyValuePair<string, int> item) =>
            player.Character.OwnedAmount(item.Key) >= item.Value || IsFoundHere(item.Key);
    }

    /// <summary>Away from home, the player can make room on the spot: by leaving something in the container.</summary>
    SupplyStep Take(string itemId, string locationId = HomeId) =>
        NeedRoom(
            new SupplyStep(SupplyAction.Take, itemId, locationId),
            locationId != HomeId || HasRoom(player.Character.Inventories, itemId)
        );

    SupplyStep Collect(string itemId) =>
        NeedRoom(new SupplyStep(SupplyAction.Collect, itemId), HasRoom(player.Character.Inventories, itemId));

    /// <summary>Returns the step, or a trip to a chest if the bag is full.</summary>
    SupplyStep NeedRoom(SupplyStep step, bool hasRoom) =>
        hasRoom || Home is null ? step
        : ItemStores.FindWithRoom(Home).Any() ? new SupplyStep(SupplyAction.Store, step.ItemId, HomeId)
        : step with { LacksRoom = true };

    /// <summary>Returns the last step, or what has to be done before it.</summary>
    List<SupplyStep> Finish(List<Supply> materials, SupplyStep last) =>
        isUrgent && materials.Exists(static material => !material.IsAtHand && material.Steps.Count == 0) ? []
        : materials.TrueForAll(static material => material.IsAtHand)
            ? [materials.SelectMany(static material => material.Steps).FirstOrDefault() ?? last]
        : [.. materials.Where(static material => !material.IsAtHand).SelectMany(static material => material.Steps)];

    List<SupplyStep> Gather(string itemId, int amount)
    {
        if (!References.ItemSources.TryGetValue(itemId, out var source))
            return [];
        if (source.Furniture.Find(id => FindAtHome(id) is WorkbenchFurnitureBuilding) is { } bedId)
            return [Sow(itemId, amount, bedId)];
        var isFoundHere = IsFoundHere(itemId);
        if (!isFoundHere && !isUrgent && FindGrowing(itemId, amount) is { } harvest)
            return [harvest];
        var tool = HasBody(locations.Current, source)
            ? null
            : FindMissingTool(source, amount) ?? FindMissingBreakInTool(source);
        if (tool is not null && ObtainWithAllMaterials(tool) is { Count: > 0 } steps)
            return steps;
        if (FindWornBreakInTool(source) is { } worn && Mend(worn) is [{ LocationId: HomeId }] mending)
            return mending;
        var isItem = References.InventoryStacks.ContainsKey(itemId);
        var isHere = isFoundHere && (isItem || source.Places.Exists(IsHere));
        var place = isHere
            ? locations.Current!.Id
            : source.Places.Find(id =>
                !IsHere(id) && IsOpen(id) && (locations.GlobalMap.Peek(id) is not { } known || Offers(known, source))
            )
                // A place with nothing left fills up again once the player has been home.
                ?? (locations.LastVisited == Home ? source.Places.Find(static id => id != HomeId) : null)
                ?? HomeId;
        // For a single find, the player can make room on the spot.
        var hasRoom = !isItem || IsSingleFind(source) || HasRoomToGather(itemId, source);
        return [NeedRoom(new SupplyStep(SupplyAction.Gather, itemId, place), hasRoom)];
    }

    /// <summary>Plans a tool with all materials, even those claimed by other needs, because it is made first.</summary>
    List<SupplyStep> ObtainWithAllMaterials(string toolId)
    {
        var others = claimed;
        claimed = [];
        var steps = ObtainTool(toolId).Steps;
        claimed = others;
        return steps;
    }

    /// <summary>Returns the next step to grow more of a crop from its own seed.</summary>
    SupplyStep Sow(string seedId, int amount, string bedId)
    {
        var bed = ((WorkbenchFurnitureBuilding)FindAtHome(bedId)!).Workbench;
        var harvest = bed
            .Description.Recipes.Keys.Select(id => References.WorkbenchRecipes[id].RewardStack)
            .FirstOrDefault(crop => crop.StackId == seedId);
        var canSow =
            player.Character.Inventories.StackAmount(seedId) > 0
            && HasRoom(bed.InputInventories, seedId)
            && bed.InputInventories.StackAmount(seedId) * harvest.Amount < amount;
        return canSow ? new SupplyStep(SupplyAction.Work, seedId, HomeId, bedId, seedId)
            : bed.Working ? new SupplyStep(SupplyAction.Wait, seedId, HomeId, bedId)
            : stores.Exists(store => store.StackAmount(seedId) > 0) ? Take(seedId)
            : player.ShopInbox.CountAvailable(seedId) > 0 ? Collect(seedId)
            : new SupplyStep(SupplyAction.Work, seedId, HomeId, bedId);
    }

    /// <summary>Returns the step to wait for the beds at home if all that is missing already grows in them; otherwise null.</summary>
    SupplyStep? FindGrowing(string cropId, int amount)
    {
        var beds = Home?.Builder.Furnitures.OfType<WorkbenchFurnitureBuilding>().Where(GrowsCrop).ToList() ?? [];
        var yield = beds.Sum(bed =>
            bed.Workbench.InputInventories.StackAmount(cropId) * bed.Workbench.Recipe!.RewardStack.Amount
        );
        return yield > 0 && Claim($"{cropId} in a bed", amount, yield) == amount
            ? new SupplyStep(SupplyAction.Wait, cropId, HomeId, beds[0].Description.Id)
            : null;

        bool GrowsCrop(WorkbenchFurnitureBuilding bed) =>
            bed.Workbench is { Working: true, Recipe.RewardStack.StackId: var product } && product == cropId;
    }

    /// <summary>Whether a body in the location has the item, so that no tool is needed for it.</summary>
    bool HasBody(LocationModel? place, ItemSourceDescription source) =>
        place is not null
        && source.FindIn(place, player.Character).Any(static found => found.Source is CharacterModel { IsDead: true });

    /// <summary>Returns the tool that the best resource needs, unless a few can be picked up by hand.</summary>
    string? FindMissingTool(ItemSourceDescription source, int amount)
    {
        var finders = source.Gatherable.ConvertAll(static kind => kind.ToolFinder);
        if (finders.Count == 0 || finders[0].CheckTool(player.Character))
            return null;
        var tool = finders[0].GetFirstAcceptableToolId(player.Character);
        var canUseHands = finders.Exists(finder => finder.CheckTool(player.Character));
        return canUseHands && (amount <= HandfulAmount || open.Contains(tool ?? "")) ? null : tool;
    }

    /// <summary>Returns what the player lacks to break into a camp, unless the item lies on a body there.</summary>
    string? FindMissingBreakInTool(ItemSourceDescription source)
    {
        var camp = source
            .Places.Select(locations.GlobalMap.Peek)
            .FirstOrDefault(known => known is not null && Offers(known, source));
        if (HasBody(camp, source))
            return null;
        return source.BreakInTools.Keys.FirstOrDefault(id =>
            player.Character.OwnedAmount(id) == CountWornOut(id) && (camp is null || !IsDispensable(id, camp))
        );
    }

    /// <summary>Returns a tool that would break in the camp, while the player is at home, where it can be mended.</summary>
    string? FindWornBreakInTool(ItemSourceDescription source) =>
        locations.Current == Home
            ? source.BreakInTools.Keys.FirstOrDefault(id =>
                CountWornOut(id, source.BreakInTools[id]) is > 0 and var worn
                && worn == player.Character.OwnedAmount(id)
            )
            : null;

    /// <summary>
    /// Whether a wall for the tool is already broken in the camp or about to explode, or the tool lies there in a bag of the
    /// player's.
    /// </summary>
    bool IsDispensable(string toolId, LocationModel camp) =>
        camp.Builder.Walls.Any(wall => wall.IsDoomed && wall.Description.DestructTools.ContainsKey(toolId))
        || !IsHere(camp.Id) && camp.PlayerBags.Any(bag => bag.Inventories.StackAmount(toolId) > 0);

    bool IsOpen(string locationId) =>
        locations.GlobalMap.Description.FindPlace(locationId).Requirements.Check(player, Arguments.None);

    /// <summary>Whether anything there yields the item, now or on arrival.</summary>
    bool Offers(LocationModel location, ItemSourceDescription source) =>
        source.FindIn(location, player.Character).Any()
        || location != locations.Current
            && location.Description.RenewResourcesRequirement.Check(player)
            && source.Gatherable.Exists(kind => location.Description.RenewableResourceObjects.Contains(kind.Id));

    /// <param name="IsAtHand">The player carries it or has it at home; the steps then fetch it.</param>
    /// <param name="Amount">Missing amount that the steps yield.</param>
    readonly record struct Supply(bool IsAtHand, List<SupplyStep> Steps, int Amount = 0);
}
