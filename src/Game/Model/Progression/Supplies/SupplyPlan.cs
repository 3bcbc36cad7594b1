using System.Diagnostics.CodeAnalysis;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Game.Model.Progression.Supplies;

/// <summary>
/// Finds the next thing to do for items that the player needs: expands recipes down to raw materials, minus what is in the
/// bag, at home and in the inbox. It changes only when something was achieved, so that guidance never turns back halfway.
/// </summary>
/// <param name="reserved">
/// Amounts that open tasks still take. They and their materials are the last to be burnt, eaten or left in a chest; what is left
/// over is free.
/// </param>
/// <param name="gathered">The material that the player is gathering; may be empty. If it is found here, it is finished first.</param>
/// <param name="goalPlace">The location where the items are needed; may be empty. What grows there is not fetched from home.</param>
public sealed class SupplyPlan(
    Player player,
    LocationsManager locations,
    IEnumerable<KeyValuePair<string, int>>? reserved = null,
    string gathered = "",
    string goalPlace = ""
)
{
    const string HomeId = LocationModel.HomeId;

    /// <summary>Id of the source of experience, which brings the points for recipes.</summary>
    public const string ExperienceId = "experience";

    /// <summary>Its anvil mends what is worn out.</summary>
    const string AnvilStationId = "furniture_gun_bench";

    const string ChestId = "furniture_chest_small";

    /// <summary>Largest amount that is gathered by hand instead of making a tool first.</summary>
    const int HandfulAmount = 4;

    readonly Stock stock = new(player, locations.Home, reserved ?? []);
    readonly ItemSearch search = new(player, locations);

    /// <summary>All needs, their materials and the tools for them.</summary>
    readonly HashSet<string> wanted = [];

    /// <summary>The items being expanded, since some recipes need their own product.</summary>
    readonly List<string> open = [];

    /// <summary>Amounts that other needs have already claimed.</summary>
    Dictionary<string, int> claimed = [];

    /// <summary>
    /// Number of recipes in a row for which a hungry or thirsty player has time; there is none to learn a recipe or to wait for a
    /// station. Null without a need to hurry.
    /// </summary>
    int? maxRecipes;

    References References => player.References;

    bool IsUrgent => maxRecipes is not null;

    /// <summary>Returns null once the player carries everything. What earlier calls have planned keeps its materials.</summary>
    /// <param name="made">A product that has to be made, whatever the player has already; its id may be empty.</param>
    public SupplyStep? FindNext(IEnumerable<KeyValuePair<string, int>> needs, (string Id, int Amount) made = default)
    {
        var supplies = needs
            .Select(need => (ItemId: need.Key, Supply: Obtain(need.Key, need.Value).For(need.Key)))
            .ToList();
        if (!string.IsNullOrEmpty(made.Id))
            supplies.Add((made.Id, ObtainNew(made.Id, made.Amount)));
        var steps = supplies.SelectMany(static need => need.Supply.Steps);
        var next =
            supplies
                .Where(static need => !need.Supply.IsAtHand)
                .SelectMany(static need => need.Supply.Steps)
                .MinBy(Rank)
            ?? steps.FirstOrDefault();
        // An item that is both a need and a material for another is a need.
        if (supplies.Exists(need => need.ItemId == next?.ItemId))
            next = next! with { GoalId = "" };
        // Several parts of a need may consist of the same material. Tools are planned anew for each.
        else if (supplies.Exists(need => need.ItemId == next?.GoalId))
            next = next! with
            {
                Amount = steps
                    .Where(step => (step.Action, step.ItemId, step.GoalId) == (next.Action, next.ItemId, next.GoalId))
                    .Sum(static step => step.Amount),
            };
        return MakeRoom(next);
    }

    /// <summary>
    /// Returns the next step towards using one of the items: the one that is quickest to get. Before an attack on this place, one that
    /// can be had here comes first; if there is none, the step leads elsewhere.
    /// </summary>
    public SupplyStep? FindNextToUse(IEnumerable<string> items)
    {
        var itemIds = items.OrderByDescending(id => stock.CountSpare(id) > 0).ToList();
        if (itemIds.Find(id => stock.CountCarried(id) > 0) is { } carried)
            return new SupplyStep(SupplyAction.Use, carried);
        var ways = new List<Supply>();
        // Materials are crafted only if there is no other way.
        for (maxRecipes = 1; maxRecipes <= 2 && !ways.Exists(IsPossible); maxRecipes++)
            foreach (var id in itemIds)
            {
                ways.Add(PlanAlone(() => Obtain(id, 1).For(id)));
                // May be quicker than to fetch one from home.
                ways.Add(PlanAlone(() => ObtainNew(id, 1)));
            }
        maxRecipes = null;
        var quickest = ways.Where(static way => way.Steps.Count > 0)
            .OrderByDescending(IsPossible)
            .ThenBy(static way => way.Steps.Count)
            .ThenByDescending(way => way.Steps.Exists(CanDoHere))
            .ThenByDescending(static way => way.IsAtHand)
            .ThenBy(static way => way.Steps.Exists(static step => step.Action == SupplyAction.Gather))
            .FirstOrDefault();
        // What leads to nothing is not begun.
        return MakeRoom(quickest.Steps?.OrderBy(CanDoNow).ThenBy(Rank).First());

        bool IsPossible(Supply way) => way.Steps.Count > 0 && way.Steps.TrueForAll(CanDoNow);
    }

    /// <summary>Returns the way to a source that yields no item of its own.</summary>
    public SupplyStep? FindSource(string sourceId) => MakeRoom(Gather(sourceId, 1).FirstOrDefault());

    /// <summary>
    /// Returns the way to goods in containers and on bodies here that are needed later, or null. The player may not come here again.
    /// </summary>
    public SupplyStep? TakeAlong(IEnumerable<KeyValuePair<string, int>> goods, string goalId)
    {
        var step = FindNext(goods.Where(item => FindLoot(item.Key) is not null));
        return !CanDoHere(step) ? null
            : step.GoalId == "" ? step with { GoalId = goalId }
            : step;
    }

    /// <summary>Whether there is a step and it does not lead out of this place.</summary>
    public bool CanDoHere([NotNullWhen(true)] SupplyStep? step) =>
        step is not null && (step.LocationId == "" || locations.IsHere(step.LocationId));

    /// <summary>Whether guidance may lead to the step: the player stays in a place that is about to be attacked.</summary>
    bool CanDoNow(SupplyStep step) => CanDoHere(step) || locations.Current?.NextAttack is null;

    /// <summary>Orders steps: those possible at the current location come first, those at home last.</summary>
    int Rank(SupplyStep step) =>
        (step.Action, locations.IsHere(step.LocationId)) switch
        {
            (SupplyAction.Collect, _) => 0,
            (SupplyAction.Gather, true) => step.ItemId == gathered ? -1 : 1,
            (SupplyAction.Gather, false) => 3,
            (SupplyAction.Learn or SupplyAction.Craft, _) => 2,
            (SupplyAction.Wait, _) => 5,
            (_, var isHere) => isHere ? 0 : 4,
        };

    Supply Obtain(string itemId, int amount) => AddAmount(itemId, FindSupply(itemId, amount));

    /// <summary>Plans to make an item, whatever the player has already.</summary>
    Supply ObtainNew(string itemId, int amount)
    {
        wanted.Add(itemId);
        return AddAmount(itemId, new Supply(false, Make(itemId, amount), amount)).For(itemId);
    }

    /// <summary>Plans a tool or station, which has its own materials.</summary>
    Supply ObtainTool(string toolId) => Obtain(toolId, 1).For(toolId).For(open.LastOrDefault(""));

    /// <summary>Plans something that comes first, with all materials, even those claimed by other needs.</summary>
    Supply PlanAlone(Func<Supply> plan)
    {
        var others = claimed;
        claimed = [];
        var supply = plan();
        claimed = others;
        return supply;
    }

    /// <summary>Adds the missing amount to the steps that yield the item itself.</summary>
    Supply AddAmount(string itemId, Supply supply) =>
        supply with
        {
            Steps = supply.Steps.ConvertAll(step =>
                step.ItemId == itemId && step.GoalId == ""
                    ? step with
                    {
                        Amount = supply.Amount,
                        IsRest = HasSome(step),
                    }
                    : step
            ),
        };

    /// <summary>
    /// Whether some of the step's item is in the bag, in a station or, unless the step takes it from there, in a chest.
    /// </summary>
    bool HasSome(SupplyStep step) =>
        stock.CountUsable(step.ItemId) > 0
        || step.Action != SupplyAction.Take && stock.CountAtHome(step.ItemId) > 0
        || locations
            .Home?.Builder.Furnitures.OfType<WorkbenchFurnitureBuilding>()
            .Any(station => station.Workbench.InputInventories.StackAmount(step.ItemId) > 0) == true;

    Supply FindSupply(string itemId, int amount)
    {
        wanted.Add(itemId);
        var usable = stock.CountUsable(itemId);
        var missing = amount - Claim(itemId, amount, usable);
        if (missing == 0)
            return new Supply(true, []);
        if (stock.CountCarried(itemId) > usable && Mend(itemId) is { Count: > 0 } mending)
            return new Supply(false, mending, missing);
        if (search.FindChest(itemId) is { } floor)
            return new Supply(false, [new SupplyStep(SupplyAction.Gather, itemId, floor)], missing);
        if (search.FindLostBag(itemId) is { } place)
            return new Supply(false, [Take(itemId, place)], missing);
        var left = missing - Claim($"{itemId} at home", missing, GrowsAtGoal(itemId) ? 0 : stock.CountAtHome(itemId));
        if (left == 0)
            return new Supply(true, [Take(itemId)], missing);
        left -= Claim($"{itemId} in the inbox", left, player.ShopInbox.CountAvailable(itemId));
        return left == 0 ? new Supply(true, [Collect(itemId)], missing)
            : FindLoot(itemId) is { } loot ? new Supply(false, [loot], left)
            : new Supply(false, Make(itemId, left), left);
    }

    /// <summary>Whether the item grows here, where it is needed. False for materials, since most stations stand at home.</summary>
    bool GrowsAtGoal(string itemId) =>
        open.Count == 0 && goalPlace != HomeId && locations.IsHere(goalPlace) && search.IsFoundHere(itemId);

    int Claim(string key, int amount, int owned)
    {
        var taken = claimed.GetValueOrDefault(key);
        var part = Math.Clamp(owned - taken, 0, amount);
        claimed[key] = taken + part;
        return part;
    }

    /// <summary>
    /// Returns the way to a container or body here that holds the item, or first to a tool for the walls around it. To make the tool
    /// at home would take another trip, so it has to be possible here, and without the item itself.
    /// </summary>
    SupplyStep? FindLoot(string itemId)
    {
        if (locations.Current is not { } here || locations.IsHere(HomeId) || search.IsFoundHere(itemId))
            return null;
        if (HasLoot(tool: ""))
            return Take(itemId, here.Id);
        foreach (var tool in IsUrgent ? [] : LootAccess.FindTools(here))
            if (CraftAtOnce(tool, itemId) is { } craft && HasLoot(tool))
                return craft;
        return null;

        bool HasLoot(string tool) => ItemStores.FindLoot(here, itemId, player.Character, tool).Any();
    }

    /// <summary>Returns the step that crafts an item from what the player carries and no open task takes; otherwise null.</summary>
    /// <param name="soughtId">An item that must not be used up.</param>
    SupplyStep? CraftAtOnce(string itemId, string soughtId) =>
        References.FindRecipe(itemId) is { Price: InventoryStacksPrice price } recipe
        && player.Researches.IsRecipeBought(recipe.Id)
        && recipe.Requirement.Check(player)
        && price.Stacks.All(item =>
            item.Key != soughtId
            && stock.CountCarried(item.Key) >= item.Value
            && stock.CountSpare(item.Key) >= item.Value
        )
            ? new SupplyStep(SupplyAction.Craft, itemId, "", recipe.Id)
            : null;

    List<SupplyStep> Make(string itemId, int amount)
    {
        if (open.Contains(itemId))
            return [];
        open.Add(itemId);
        var recipe = References.FindRecipe(itemId);
        // By hand, some need a fire.
        var canCraft = recipe?.LacksOnlyRoom(player) == true;
        var steps =
            !IsUrgent
            && References.FindStation(itemId) is var (stationId, product)
            && !(canCraft && FindAtHome(stationId) is null)
                ? Work(stationId, product, amount)
            : recipe is not null ? Craft(recipe, itemId, amount)
            : Gather(itemId, amount);
        open.Remove(itemId);
        return steps;
    }

    List<SupplyStep> Work(string furnitureId, WorkbenchRecipeDescription recipe, int amount)
    {
        if (FindAtHome(furnitureId) is not WorkbenchFurnitureBuilding { Workbench: var station })
            return Finish(
                [ObtainTool(furnitureId)],
                new SupplyStep(SupplyAction.Place, furnitureId, HomeId, GoalId: recipe.RewardStack.StackId)
            );
        var work = new SupplyStep(SupplyAction.Work, recipe.RewardStack.StackId, HomeId, furnitureId);
        var rounds = recipe.CountRounds(amount);
        var materials = recipe.Price.ConvertAll(price =>
            Obtain(
                price.StackId,
                Math.Max(price.Amount * rounds - station.InputInventories.StackAmount(price.StackId), 0)
            )
        );
        var fuel = FindMissingFuel(station);
        if (fuel is not null)
            materials.Add(PlanAlone(() => Obtain(fuel, 1)));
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

    /// <summary>Returns what the player carries that the station still needs and has room for.</summary>
    string? FindMaterial(IWorkbench station, WorkbenchRecipeDescription recipe, int rounds, string? fuel)
    {
        var missing = recipe
            .Price.Where(price =>
                station.InputInventories.StackAmount(price.StackId) < price.Amount * rounds
                && station.InputInventories.HasRoom(price.StackId)
            )
            .Select(static price => price.StackId);
        return missing.Append(fuel ?? "").FirstOrDefault(id => player.Character.Inventories.StackAmount(id) > 0);
    }

    /// <summary>
    /// Returns what to burn in the station next; null while it has fuel or needs none. If there is nothing to spare, it is the
    /// station's first fuel, which is the easiest to replace.
    /// </summary>
    string? FindMissingFuel(IWorkbench station)
    {
        if (station is not FuelWorkbench { HasFuel: false } stove)
            return null;
        var fuels = ((FuelWorkbenchDescription)stove.Description).Fuel.Keys;
        return fuels.OrderByDescending(id => stock.CountCarried(id) > 0).FirstOrDefault(id => stock.CountSpare(id) > 0)
            ?? fuels.First();
    }

    List<SupplyStep> Craft(RecipeDescription recipe, string itemId, int amount)
    {
        var craft = new SupplyStep(SupplyAction.Craft, itemId, "", recipe.Id);
        var isKnown = player.Researches.IsRecipeBought(recipe.Id);
        var isLearnable = !isKnown && player.Researches.IsRecipeLearnable(recipe.Id);
        if (IsUrgent && (!isKnown || open.Count > maxRecipes))
            return [];
        // The map leads to the materials, since the recipe can be learnt on arrival.
        if (isLearnable && locations.Current is not null)
            return [craft with { Action = SupplyAction.Learn }];
        var materials = ((InventoryStacksPrice)recipe.Price)
            .Stacks.Select(item => KeyValuePair.Create(item.Key, item.Value * amount))
            .ToList();
        if (isKnown && !recipe.LacksOnlyRoom(player))
            return FindFire(materials, itemId, recipe.HasRoom(player));
        var steps = Finish(materials.ConvertAll(item => Obtain(item.Key, item.Value)), craft);
        return steps is not [var last] || last != craft ? steps
            : !isKnown && !isLearnable ? Gather(ExperienceId, 1)
            : [NeedRoom(craft, recipe.HasRoom(player))];
    }

    /// <summary>
    /// Returns the way to a fire, and before that to the materials: here if there is a fire and everything that is missing,
    /// otherwise at home.
    /// </summary>
    List<SupplyStep> FindFire(List<KeyValuePair<string, int>> materials, string itemId, bool hasRoom)
    {
        var isHere = locations.Current is { FirePosition: not null } here && AddFuel(here).TrueForAll(IsWithinReach);
        var place = isHere ? locations.Current!.Id : HomeId;
        var supplies = AddFuel(isHere ? locations.Current : locations.Home)
            .ConvertAll(item => Obtain(item.Key, item.Value));
        return Finish(
            supplies.ConvertAll(supply =>
                supply with
                {
                    // What grows there too is not gathered on the way.
                    Steps = supply.Steps.ConvertAll(step =>
                        search.IsFoundAt(place, step.ItemId) ? step with { LocationId = place } : step
                    ),
                }
            ),
            NeedRoom(new SupplyStep(SupplyAction.Fire, itemId, place), hasRoom)
        );

        List<KeyValuePair<string, int>> AddFuel(LocationModel? location) =>
            location?.Campfires.FirstOrDefault() is { } fire && !fire.Check()
                ? [.. materials, .. ((InventoryStacksPrice)fire.Description.StartPrice).Stacks]
                : materials;

        bool IsWithinReach(KeyValuePair<string, int> item) =>
            stock.CountCarried(item.Key) >= item.Value || search.IsFoundHere(item.Key);
    }

    List<SupplyStep> Gather(string itemId, int amount)
    {
        if (!References.ItemSources.TryGetValue(itemId, out var source))
            return [];
        if (source.Furniture.Find(id => FindAtHome(id) is WorkbenchFurnitureBuilding) is { } bedId)
            return [Sow(itemId, amount, bedId)];
        if (!IsUrgent && !search.IsFoundHere(itemId) && FindGrowing(itemId, amount) is { } harvest)
            return [harvest];
        var tool = search.HasBody(locations.Current, source)
            ? null
            : FindMissingTool(source, amount)
                ?? search.FindBreakInTools(source).FirstOrDefault(id => stock.CountUsable(id) == 0);
        if (tool is not null && PlanAlone(() => ObtainTool(tool)).Steps is { Count: > 0 } steps)
            return steps;
        // At home, a tool is mended that would break in the camp, unless that takes another tool.
        var worn = source.BreakInTools.Keys.FirstOrDefault(id =>
            stock.CountCarried(id) > 0 && stock.CountUsable(id, source.BreakInTools[id]) == 0
        );
        if (worn is not null && locations.IsHere(HomeId) && Mend(worn) is [{ LocationId: HomeId, GoalId: "" }] mending)
            return mending;
        // For a single find, the player can make room on the spot.
        var hasRoom = !source.IsItem || source.IsSingleFind || source.FitsInto(player.Character.Inventories);
        return [NeedRoom(new SupplyStep(SupplyAction.Gather, itemId, search.FindPlace(source)), hasRoom)];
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
            && bed.InputInventories.HasRoom(seedId)
            && bed.InputInventories.StackAmount(seedId) * harvest.Amount < amount;
        return canSow ? new SupplyStep(SupplyAction.Work, seedId, HomeId, bedId, seedId)
            : bed.Working ? new SupplyStep(SupplyAction.Wait, seedId, HomeId, bedId)
            : stock.CountAtHome(seedId) > 0 ? Take(seedId)
            : player.ShopInbox.CountAvailable(seedId) > 0 ? Collect(seedId)
            : new SupplyStep(SupplyAction.Work, seedId, HomeId, bedId);
    }

    /// <summary>Returns the step to wait for the beds at home if all that is missing already grows in them; otherwise null.</summary>
    SupplyStep? FindGrowing(string cropId, int amount)
    {
        var beds =
            locations.Home?.Builder.Furnitures.OfType<WorkbenchFurnitureBuilding>().Where(GrowsCrop).ToList() ?? [];
        var yield = beds.Sum(bed =>
            bed.Workbench.InputInventories.StackAmount(cropId) * bed.Workbench.Recipe!.RewardStack.Amount
        );
        return yield > 0 && Claim($"{cropId} in a bed", amount, yield) == amount
            ? new SupplyStep(SupplyAction.Wait, cropId, HomeId, beds[0].Description.Id)
            : null;

        bool GrowsCrop(WorkbenchFurnitureBuilding bed) =>
            bed.Workbench is { Working: true, Recipe.RewardStack.StackId: var product } && product == cropId;
    }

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

    /// <summary>Returns the last step, or what has to be done before it.</summary>
    List<SupplyStep> Finish(List<Supply> materials, SupplyStep last) =>
        IsUrgent && materials.Exists(static material => !material.IsAtHand && material.Steps.Count == 0) ? []
        : materials.TrueForAll(static material => material.IsAtHand)
            ? [materials.SelectMany(static material => material.Steps).FirstOrDefault() ?? last]
        : [.. materials.Where(static material => !material.IsAtHand).SelectMany(static material => material.Steps)];

    IFurnitureBuilding? FindAtHome(string furnitureId) =>
        locations.Home?.Builder.Furnitures.OfKind(furnitureId).FirstOrDefault();

    /// <summary>Away from home, the player can make room on the spot: by leaving something in the container.</summary>
    SupplyStep Take(string itemId, string locationId = HomeId) =>
        NeedRoom(
            new SupplyStep(SupplyAction.Take, itemId, locationId),
            locationId != HomeId || player.Character.Inventories.HasRoom(itemId)
        );

    SupplyStep Collect(string itemId) =>
        NeedRoom(new SupplyStep(SupplyAction.Collect, itemId), player.Character.Inventories.HasRoom(itemId));

    /// <summary>Returns the step, or a trip to a chest if the bag is full.</summary>
    SupplyStep NeedRoom(SupplyStep step, bool hasRoom) =>
        hasRoom || locations.Home is null ? step
        : ItemStores.FindWithRoom(locations.Home).Any() ? new SupplyStep(SupplyAction.Store, step.ItemId, HomeId)
        : step with { LacksRoom = true };

    /// <summary>
    /// Names what to leave in a chest for a step that needs room. If all are full, returns how to make room: at home by another chest,
    /// if the player carries one or can craft it at once, otherwise by destroying something.
    /// </summary>
    SupplyStep? MakeRoom(SupplyStep? step)
    {
        if (step?.Action == SupplyAction.Store)
            return step with { MaterialId = stock.FindSpareMaterial(wanted) };
        if (step is not { LacksRoom: true })
            return step;
        if (!locations.IsHere(HomeId))
            return step with { Action = SupplyAction.Discard };
        var chest = References.BuilderFurnitures[ChestId];
        var next =
            locations.Home!.Builder.Furnitures.CountFurniture(chest) >= chest.MaxAmount ? null
            : player.Character.Inventories.StackAmount(ChestId) > 0
                ? new SupplyStep(SupplyAction.Place, ChestId, HomeId)
            : CraftAtOnce(ChestId, step.ItemId);
        return (next ?? step with { Action = SupplyAction.Discard, LocationId = HomeId }) with { LacksRoom = true };
    }

    /// <param name="IsAtHand">The player carries it or has it at home; the steps then fetch it.</param>
    /// <param name="Amount">Missing amount that the steps yield.</param>
    readonly record struct Supply(bool IsAtHand, List<SupplyStep> Steps, int Amount = 0)
    {
        /// <summary>Says what the steps are for, unless they do already.</summary>
        public Supply For(string goalId) =>
            this with
            {
                Steps = Steps.ConvertAll(step =>
                    step.GoalId == "" && step.ItemId != goalId ? step with { GoalId = goalId } : step
                ),
            };
    }
}
