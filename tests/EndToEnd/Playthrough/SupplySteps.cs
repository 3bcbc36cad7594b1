using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Gets items the way a player would: by gathering, hunting, crafting or working a station, travelling as needed.</summary>
static class SupplySteps
{
    const string Hollow = "Trees_01_1";
    const string Mire = "black_mire";

    /// <summary>Nearly every recipe takes some fibre, so it is gathered ahead.</summary>
    const int FibreStock = 12;

    /// <summary>The resources that yield an item, best first, and the places to look for them.</summary>
    static readonly Dictionary<string, (string[] Resources, string[] Places)> Gathered = new()
    {
        ["wood"] = (["spruce", "snowy_spruce", "dead_tree", "birch", "deadwood"], ["home", Hollow]),
        ["bark"] = (["birch", "deadwood"], ["home", Hollow]),
        ["resin"] = (["spruce", "snowy_spruce"], ["home", "ferry_landing"]),
        ["feather"] = (["birch"], [Hollow, "home"]),
        ["stone"] = (["boulder", "snowy_boulder", "pebbles"], ["home", Hollow, "ferry_landing"]),
        ["flint"] = (["boulder", "snowy_boulder", "pebbles"], ["home", Hollow, "ferry_landing"]),
        ["fibre"] = (["reeds", "nettles"], ["home", Hollow, Mire]),
        ["berries"] = (["berry_bush"], ["home", Hollow, "ferry_landing"]),
        ["herbs"] = (["herb_patch"], ["home", Hollow]),
        ["mushrooms"] = (["mushroom_patch"], ["home", Hollow]),
        ["bog_ore"] = (["bog_ore"], [Mire]),
        ["saltpetre"] = (["saltpetre"], ["old_quarry"]),
        ["rime_cap"] = (["rime_caps"], []),
    };

    static readonly Dictionary<string, string> Tools = new()
    {
        ["spruce"] = "hatchet",
        ["snowy_spruce"] = "hatchet",
        ["dead_tree"] = "hatchet",
        ["birch"] = "hatchet",
        ["boulder"] = "pickaxe",
        ["snowy_boulder"] = "pickaxe",
        ["bog_ore"] = "pickaxe",
        ["saltpetre"] = "pickaxe",
    };

    static readonly string[] Hunted = ["raw_meat", "hide", "bone", "sinew", "fat"];

    extension(ScriptedPlayer player)
    {
        /// <summary>Returns once the player owns all of the items at the same time.</summary>
        public void Obtain(params (string Id, int Amount)[] items)
        {
            using var reservation = player.Reserve(items.Select(static item => item.Id));
            var deadline = player.World.Time.Now + 1800;
            // Making one item can use up another, so raw materials come last and the list is checked again.
            while (
                items.Where(item => player.Count(item.Id) < item.Amount).OrderBy(item => IsRaw(item.Id)).ToList()
                    is [var missing, ..]
            )
            {
                Assert.True(player.World.Time.Now < deadline, $"Half an hour was not enough to get {missing}.");
                player.Acquire(missing.Id, missing.Amount);
            }
        }

        public void Obtain(string itemId, int amount = 1) => player.Obtain((itemId, amount));

        /// <summary>Works one resource of the given kinds, preferring the first. Returns false if none can be reached.</summary>
        public bool Harvest(params string[] resourceIds)
        {
            player.LookAfterSelf();
            player.MakeRoom(2);
            var source = resourceIds
                .SelectMany(id => player.FindResources(id).Take(5))
                .FirstOrDefault(resource => player.TryApproachSafely(resource, resource.Position));
            if (source is null)
                return false;
            var end = player.World.Time.Now + 15;
            player.HoldUntil(Key.E, () => !source.CanUse || player.IsUnderAttack || player.World.Time.Now > end);
            player.Wait(0.3);
            return true;
        }

        /// <summary>Kills and loots the nearest animal, unless the place has none that is worth the chase.</summary>
        public bool HuntHere()
        {
            var prey = player
                .Battle.Location.Characters.Where(static animal =>
                    animal is { IsDead: false, AvatarDescription.Id: "deer" or "wolf" or "boar" }
                )
                .Where(animal => !player.IsNearExit(animal.Position))
                .MinBy(animal => player.GroundDistance(animal.Position));
            if (prey is null)
                return false;
            player.LookAfterSelf();
            player.Kill(prey);
            player.LootBodies();
            return true;
        }

        void Acquire(string itemId, int amount)
        {
            player.Note($"needs {amount} {itemId}");
            if (Gathered.TryGetValue(itemId, out var source))
                player.GatherAnywhere(
                    itemId,
                    Math.Max(amount, itemId == "fibre" ? FibreStock : 0),
                    source.Resources,
                    source.Places
                );
            else if (Hunted.Contains(itemId))
                player.Roam(
                    player.Count("fur_coat") > 0 ? [Hollow, "wolf_fell", "home"] : [Hollow, "home"],
                    () => player.Count(itemId) >= amount,
                    player.HuntHere,
                    itemId
                );
            else if (player.FindStation(itemId) is { } station)
                player.Produce(station.FurnitureId, station.Recipe, amount - player.Count(itemId));
            else
                player.CraftFromScratch(itemId, amount);
        }

        void CraftFromScratch(string itemId, int amount)
        {
            var references = player.Game.References;
            var recipeId = references.RecipesView.Values.First(view => view.StackViewDescription.Id == itemId).Id;
            player.EarnLevelFor(references.Researches[references.RecipesView[recipeId].Research]);
            var price = ((InventoryStacksPrice)references.Recipes[recipeId].Price).Stacks;
            using var reservation = player.Reserve(price.Keys);
            while (player.Count(itemId) < amount)
            {
                // Counted each time, because an old one can break on the way.
                var times = amount - player.Count(itemId);
                player.Obtain([.. price.Select(item => (item.Key, item.Value * times))]);
                player.Defend();
                player.MakeRoom(1);
                player.Craft(recipeId);
            }
        }

        /// <summary>Gathers for experience. The journal notes it, because quests should give enough.</summary>
        void EarnLevelFor(ResearchDescription research)
        {
            if (IsReached())
                return;
            player.Note($"GRINDS for {research.Id}");
            player.Roam(
                [Hollow, "home"],
                IsReached,
                () => player.Harvest("nettles", "pebbles", "deadwood"),
                "experience"
            );

            bool IsReached() => research.LevelRequirement.Check(player.Game.Player!, Arguments.None);
        }

        void GatherAnywhere(string itemId, int amount, string[] resources, string[] places)
        {
            // A tool is made of wood and stone, so the first of those are picked up by hand.
            var tool = Tools.GetValueOrDefault(resources[0]);
            var canUseHands = resources.Any(static id => !Tools.ContainsKey(id));
            player.Roam(places, () => player.Count(itemId) >= amount, Step, itemId);

            bool Step()
            {
                var isWorthATool = !canUseHands || amount - player.Count(itemId) > 4;
                if (tool is not null && !HasTool(tool) && isWorthATool && !player.IsMaking(tool))
                {
                    player.Obtain(tool, player.Count(tool) + 1);
                    return true;
                }
                return player.Harvest([.. resources.Where(id => !Tools.TryGetValue(id, out var tag) || HasTool(tag))]);
            }

            bool HasTool(string tag) => player.Character.FindTool(tag) is not null;
        }

        /// <summary>Repeats a step where the player is and, when it finds nothing more to do, in each of the places in turn.</summary>
        void Roam(string[] places, Func<bool> isDone, Func<bool> step, string what)
        {
            var (deadline, trips) = (player.World.Time.Now + 1200, 0);
            while (!isDone())
            {
                Assert.True(player.World.Time.Now < deadline, $"Twenty minutes were not enough to find {what}.");
                if (step())
                    continue;
                Assert.True(places.Length > 0, $"There is no more {what} here.");
                var next = places[trips++ % places.Length];
                if (next != player.Place)
                    player.GoTo(next);
                else if (places.Length == 1)
                    player.GoTo("home");
            }
        }

        bool IsMaking(string itemId) => player.Reserved.Contains(itemId);

        IEnumerable<ResourceObjectModel> FindResources(string resourceId) =>
            player
                .Battle.Location.ResourceObjects.Where(item => item.CanUse && item.LocationObjectId == resourceId)
                .OrderBy(item => player.PassesBear(item.Position))
                .ThenBy(item => player.GroundDistance(item.Position));

        /// <summary>Checks whether the straight walk to a point comes within a bear's sight.</summary>
        bool PassesBear(Vector3 goal) =>
            player.Battle.Location.Characters.Any(bear =>
                bear is { IsDead: false, AvatarDescription.Id: "bear" }
                && Enumerable
                    .Range(1, 4)
                    .Any(step =>
                        Vector3.Lerp(player.Character.Position, goal, step / 4f).GroundDistance(bear.Position) < 14
                    )
            );
    }

    static bool IsRaw(string itemId) => Gathered.ContainsKey(itemId);
}
