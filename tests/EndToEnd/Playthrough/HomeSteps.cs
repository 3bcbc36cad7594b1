/*
 * Adds steps to ScriptedPlayer that turn items into furniture, products and completed collections.
 * Produce is the longest path: it sizes a batch, has Furnish provide the station, gathers the
 * needs, loads the cells through SplitIfSingle and Load, waits for the workbench and empties it.
 * Furnish gets its place from WalkToSite, which relies on FindSite. Furnish goes home by itself,
 * whereas WalkToSite and Use work on the current location, so the player must already be in the
 * right one.
 */
using System.Numerics;
using Emberhold.Client.Ui.Hud.Builder;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Collections;
using Emberhold.Client.Ui.InventoryScreen.Stations;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Steps for placing furniture, working stations and filling collections.</summary>
static class HomeSteps
{
    extension(ScriptedPlayer player)
    {
        /// <summary>Goes home and returns a piece of furniture, which is crafted and placed first if there is none.</summary>
        public IBuilding Furnish(string furnitureId)
        {
            player.GoTo("home");
            if (Find() is { } existing)
                return existing;
            player.Obtain(furnitureId);
            using var reservation = player.Reserve([furnitureId]);
            // Obtaining the piece can lead away from home, so the way back is made again. The
            // reservation above keeps the piece in the bag meanwhile.
            player.GoTo("home");
            var site = player.WalkToSite(furnitureId);
            player.UseItem(furnitureId);
            // Using the item starts a draft in the builder. It has to exist before the click moves
            // it to the site and the button confirms it.
            player.WaitUntil(() => player.Battle.BuilderController.Tool.Draft is not null);
            player.Wait(1);
            player.ClickAt(site);
            player.Click(player.FindAll<OkBuildButton>().Single().Button);
            player.Wait(0.5);
            // Leaves builder mode, so that later steps can walk and use things again.
            player.Press(Key.Escape);
            player.Wait(1);
            // Searching the location again proves that the piece really stands, and gives the
            // caller the placed building.
            return Find() ?? throw new InvalidOperationException($"The {furnitureId} was not placed at {site}.");

            IBuilding? Find() =>
                player.Battle.Location.Builder.Furnitures.FirstOrDefault(item => item.Id == furnitureId);
        }

        /// <summary>Walks to a place at home where a piece of furniture can be built, and returns it.</summary>
        public Vector3 WalkToSite(string furnitureId)
        {
            var (x, y) = player.FindSite(player.Game.References.BuilderFurnitures[furnitureId]);
            var home = player.Battle.Location.Description;
            // Stops one cell short of the site, so that the piece is not put where the player
            // stands: for the site (19, 17) the player walks to (19, 16).
            player.WalkTo(home.GridPointToReal(x, y - 1), 0.4f);
            return home.GridPointToReal(x, y);
        }

        /// <summary>Walks up to a piece of furniture and uses it.</summary>
        public void Use(IBuilding building)
        {
            // E acts on the current use target, so the approach has to succeed before the key is
            // pressed.
            Assert.True(
                player.TryApproachSafely(building, player.Battle.Location.GetWorldPosition(building)),
                $"The {building.Id} does not become the use target."
            );
            player.Press(Key.E);
        }

        /// <summary>Returns the station and the recipe that make an item, or null.</summary>
        public (string FurnitureId, WorkbenchRecipeDescription Recipe)? FindStation(string itemId)
        {
            var references = player.Game.References;
            // The first recipe found wins if several make the item. The furniture id comes from
            // WorkbenchesView, because callers need the piece to place, not the workbench's own
            // id.
            foreach (var station in references.Workbenches.Values)
            foreach (var recipe in station.Recipes.Keys.Select(id => references.WorkbenchRecipes[id]))
                if (recipe.RewardStack.StackId == itemId)
                    return (references.WorkbenchesView[station.Id].FurnitureId, recipe);
            return null;
        }

        /// <summary>Gets the materials and the fuel for a number of products, and waits at the station until they are made.</summary>
        public void Produce(string furnitureId, WorkbenchRecipeDescription recipe, int amount)
        {
            // Rounds are rounded up and then capped by the stack sizes. For 5 products at 2 a
            // round, (5 + 2 - 1) / 2 gives 3 rounds; a material that costs 10 a round and stacks
            // to 20 cuts that to 2. One call can therefore make fewer than the amount asked for.
            var product = recipe.RewardStack.StackId;
            var references = player.Game.References;
            var station = references.Workbenches.Values.First(item => item.Recipes.ContainsKey(recipe.Id));
            // One batch is limited by the single stack that each material gets.
            var rounds = Math.Min(
                (amount + recipe.RewardStack.Amount - 1) / recipe.RewardStack.Amount,
                recipe.Price.Append(recipe.RewardStack).Min(item => StackSize(item.StackId) / item.Amount)
            );
            var fuel = (station as FuelWorkbenchDescription)?.Fuel.Keys.First();
            var needs = recipe.Price.ToDictionary(static item => item.StackId, item => item.Amount * rounds);
            // Added to any amount the recipe itself needs of the same item. Wood is counted as one
            // a round, another fuel as one for two rounds, rounded up: 5 rounds take 5 wood or 3
            // of the other.
            if (fuel is not null)
                needs[fuel] = needs.GetValueOrDefault(fuel) + (fuel == "wood" ? rounds : (rounds + 1) / 2);
            using var reservation = player.Reserve([.. needs.Keys, product]);
            // Furnish may have to gather and craft too, so a missing station is dealt with before
            // the materials are collected.
            if (!player.HomeHas(furnitureId))
                player.Furnish(furnitureId);
            player.Obtain([.. needs.Select(static item => (item.Key, item.Value))]);
            // Goes home after the gathering and normally just finds the station; it is placed now
            // if the memory behind HomeHas was out of date.
            var building = (WorkbenchFurnitureBuilding)player.Furnish(furnitureId);
            player.LookAfterSelf();
            player.MakeRoom(3);

            var (panel, workbench) = (Open(), building.Workbench);
            // Price entries and material cells are paired by position, so the order of the recipe
            // decides which cell gets what.
            foreach (var (material, cell) in recipe.Price.Zip(panel.MaterialCells))
            {
                // Half of the wood may have to be the fuel.
                if (material.StackId == fuel)
                    player.SplitIfSingle(fuel);
                // If this material is also the fuel, one stack stays in the bag for the fuel cell,
                // which is loaded next.
                player.Load(material.StackId, cell, material.Amount * rounds, keepsAStack: material.StackId == fuel);
            }
            if (fuel is not null)
                player.Load(fuel, panel.FuelCell, rounds, keepsAStack: false);
            player.WaitUntil(() => workbench.Working, 2, $"the {furnitureId} to start on {product}");
            player.CloseDialog();
            // An attack interrupts the wait, is fought off, and the waiting resumes.
            while (!IsDone())
            {
                player.WaitUntil(() => IsDone() || player.IsUnderAttack, 900);
                player.Defend();
            }
            // IsDone also holds when the station stops early, so the output has to be checked
            // separately.
            Assert.True(Made() > 0, $"The {furnitureId} made no {product}.");
            panel = Open();
            // Leftover materials and fuel are taken back as well as the product. Empty and hidden
            // cells are skipped.
            foreach (var cell in (InventoryCellController[])[panel.ResultCell!, .. panel.MaterialCells, panel.FuelCell])
                if (cell is { CellModel.IsEmpty: false, Object.ActiveInHierarchy: true })
                    player.TakeFrom(cell);
            // Fails if products stayed behind in the station.
            Assert.Equal(0, Made());
            player.CloseDialog();

            ConversionContainer Open()
            {
                player.Use(building);
                player.WaitUntil(() => player.Dialog is WorkbenchDialog, 5);
                player.Wait(0.3);
                return ((WorkbenchDialog)player.Dialog!).Panel;
            }

            bool IsDone() => Made() >= rounds * recipe.RewardStack.Amount || !workbench.Working;

            int Made() => workbench.OutputInventories.StackAmount(product);

            int StackSize(string id) => references.InventoryStacks[id].CreateStack().MaxAmount;
        }

        /// <summary>Puts seed into the herb bed and leaves its screen open.</summary>
        public void Sow(string seedId)
        {
            player.Use(player.Furnish("furniture_herb_bed"));
            player.WaitUntil(() => player.Dialog is WorkbenchDialog, 5);
            player.Wait(0.3);
            // Load is told to keep a stack back and would move nothing if there were only one, so
            // a single stack is split first.
            player.SplitIfSingle(seedId);
            player.Load(seedId, ((WorkbenchDialog)player.Dialog!).Panel.MaterialCells[0], 1, keepsAStack: true);
        }

        /// <summary>Fills the collection whose dialog is opening from the bag, and completes it.</summary>
        public void HandIn()
        {
            player.WaitUntil(() => player.Dialog is BaseCollectionDialog, 5);
            player.Wait(0.3);
            var dialog = (BaseCollectionDialog)player.Dialog!;
            // A slot takes only what it lacks, so every stack can be offered.
            foreach (var slot in player.FindAll<CollectionItemController>())
            foreach (var cell in player.CellsOf(slot.ItemId))
                player.Drag(player.SlotOf(cell), slot);
            // The button becomes usable only when the collection is full, so missing items show up
            // as a timeout here.
            player.WaitUntil(() => dialog.FinalizeButton.Interactable, 5);
            player.Screenshot(dialog.DialogId);
            player.Click(dialog.FinalizeButton.Button);
            player.WaitUntil(() => player.Dialog is null, 5);
            player.Wait(1);
        }

        /// <summary>Away from home, a station is assumed to stand if it stood on the last visit.</summary>
        bool HomeHas(string furnitureId) => player.FurnitureAtHome.Contains(furnitureId);

        // Drags the largest stack first, until the target holds the amount or the bag has no stack
        // to spare. Running out is not an error here. The cells are read anew on each pass,
        // because every drag changes the bag.
        void Load(string itemId, InventoryCellController target, int amount, bool keepsAStack)
        {
            while (
                (target.CellModel!.Stack?.GetAmount() ?? 0) < amount
                && player.CellsOf(itemId) is var cells
                && cells.Count > (keepsAStack ? 1 : 0)
            )
                player.Drag(player.SlotOf(cells.MaxBy(static cell => cell.Stack!.GetAmount())!), target);
        }

        void SplitIfSingle(string itemId)
        {
            // Having no stack, or several, needs no split and leaves the bag as it is.
            if (player.CellsOf(itemId) is not [var cell])
                return;
            player.Click(player.SlotOf(cell));
            player.Click(player.InventoryUi.SplitButton.Button);
        }

        /// <summary>Finds the nearest free cells with a free ring around them, so that the furniture stays the only target there.</summary>
        (int X, int Y) FindSite(FurnitureBuildingDescription furniture)
        {
            var (builder, controller) = (player.Battle.Location.Builder, player.Battle.BuilderController);
            // Searches cells 8 to 31 both ways. False sorts before true, so sites off the
            // foundations come first, then those with the fewest steps from (19, 17): (21, 16)
            // counts 2 + 1 = 3. Sites on a foundation are exempt from the clear ring. First throws
            // if nothing fits.
            return (
                from x in Enumerable.Range(8, 24)
                from y in Enumerable.Range(8, 24)
                where builder.CheckBuildFurniture(player.Game.Player!, x, y, furniture) == ECheckPlaceFurnitureState.OK
                where builder.GetFoundamentModel(x, y) is not null || IsClearAround(x, y)
                orderby builder.GetFoundamentModel(x, y) is not null, Math.Abs(x - 19) + Math.Abs(y - 17)
                select (x, y)
            ).First();

            // Covers the piece and one cell on every side: a piece of 2 by 1 at (10, 10) checks
            // columns 9 to 12 and rows 9 to 11. Each cell must be without furniture, foundation
            // and blocked slot.
            bool IsClearAround(int x, int y) =>
                (
                    from column in Enumerable.Range(x - 1, furniture.SizeX + 2)
                    from row in Enumerable.Range(y - 1, furniture.SizeZ + 2)
                    let cell = controller.BuilderGridFurniture.FromModel(column, row)
                    select builder.GetFurnitureModel(column, row) is null
                        && builder.GetFoundamentModel(column, row) is null
                        && !player.Battle.LocationController.BlockedSlots.CheckSlot(cell.X, cell.Z)
                ).All(static isFree => isFree);
        }
    }
}
