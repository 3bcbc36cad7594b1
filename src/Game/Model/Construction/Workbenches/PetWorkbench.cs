using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Construction.Workbenches;

public delegate void PetWorkbenchHandler(InventoryCellInfo cell);

/// <summary>The kennel: keeps pets, grows the young ones while its food store lasts, and incubates one egg.</summary>
public sealed partial class PetWorkbench : LocationEntity, IWorkbench
{
    public const string GrowTimer = "grow";
    public const string IncubateTimer = "incubate";
    public const string GrowReduceAction = "pet_upgrade_workbench_ads_reduce";
    public const string EggReduceAction = "pet_egg_workbench_ads_reduce";

    const string PetsKey = "inventories";

    readonly UpdateTimes feeding;
    readonly UpdateTimes incubation;
    double feed;
    double consumption;
    bool isAttached;
    ChildPetInventoryStack? currentChild;
    ChildPetInventoryStack? reduceTarget;

    public PetWorkbench(EntityContext context, PetWorkbenchDescription description, DataNode saved)
        : base(description.Id, context, saved)
    {
        Description = description;
        OutputInventories = Load(PetsKey);
        InputInventories = Load("feed_inventories");
        FeedEggInventories = Load("feed_egg_inventories");
        EggInventories = Load("egg_inventories");
        AddProperty(PropertyKeys.Position, new Vector3Property(default));
        feed = Saved.Double("feed").Of(() => feed);
        EggFeedTime = Saved.Double("egg_feed").Of(() => EggFeedTime);
        EggTime = Saved.Double("egg").Of(() => EggTime);
        consumption = Saved.Double("consumption").Of(() => consumption);
        feeding = new UpdateTimes(context.TsNow, Saved, "ts", "play_ts");
        incubation = new UpdateTimes(context.TsNow, Saved, "egg_ts", "egg_play_ts");
        EggDurabilityTime = Saved.Double("egg_durability").Of(() => EggDurabilityTime);
        EggDurabilityMaxTime = Saved.Double("egg_max_durability").Of(() => EggDurabilityMaxTime);
        EggMaxTime = Saved.Double("egg_max").Of(() => EggMaxTime);

        IInventories Load(string key) => AddSaved(key, static node => new Inventories(null, node));
    }

    public event WorkbenchHandler? Changed;
    public event WorkbenchHandler? Started;
    public event WorkbenchHandler? Stoped;
    public event PetWorkbenchHandler? ChildAdded;
    public event PetWorkbenchHandler? PetAdded;
    public event PetWorkbenchHandler? ChildUpgraded;

    // Changes of the pets and the food raise only Changed.
    event WorkbenchHandler? IWorkbench.InventoriesChanged
    {
        add { }
        remove { }
    }

    public PetWorkbenchDescription Description { get; }

    /// <summary>The pets.</summary>
    public IInventories OutputInventories { get; }

    /// <summary>Food on its way into the store; see <see cref="Feed"/>.</summary>
    public IInventories InputInventories { get; }

    /// <summary>True while there is food in store.</summary>
    public bool Working => feed > 0;

    public double LastUpdateTs => feeding.Last;

    public double GrowReduceSeconds => ReduceSeconds(Description.ReduceTimerId);

    WorkbenchDescription IWorkbench.Description => Description;

    double IWorkbench.Progress => 0;

    WorkbenchRecipeDescription? IWorkbench.Recipe => null;

    // Not cached: moving a pet to another cell replaces its stack.
    List<ChildPetInventoryStack> Children =>
        OutputInventories.GetStacksByTag<ChildPetInventoryStack>(Description.ChildPetStackTag, null);

    public void SetPosition(Vector3 position) => Get<Vector3Property>(PropertyKeys.Position).Value = position;

    public void SetBounds(Bounds bounds) => SetBounds(new BoundsProperty(bounds));

    public void SetBounds(BoundsProperty bounds) => ExchangeProperty(PropertyKeys.Bounds, bounds);

    double IWorkbench.GetInverseProgress(IEntity player) => 0;

    double IWorkbench.GetClampProgress(IEntity player) => 0;

    /// <summary>Checks that it holds no pets; food and eggs do not count.</summary>
    public bool IsEmpty() => OutputInventories.IsEmpty;

    public bool CheckRemove() => IsEmpty() && !CheckEgg() && !Working;

    /// <summary>Also counts the pets that roam the base or go with the player.</summary>
    public bool HasAnyPets(IEntity player) =>
        !IsEmpty()
        || !player.PlayerInventory("pets_walk_around").IsEmpty
        || !player.PlayerInventory("pets_with_you").IsEmpty;

    public void Init()
    {
        OutputInventories.AddPart(Description.OutputInventory);
        InputInventories.AddPart(Description.InputInventory);
        FeedEggInventories.AddPart(Description.FeedEggInventory);
        EggInventories.AddPart(Description.EggInventory);
        feeding.Restart();
        incubation.Restart();
    }

    public void Attach()
    {
        if (isAttached)
            return;
        isAttached = true;
        OutputInventories.InventoryChanged += _ => Changed?.Invoke(this);
        InputInventories.InventoryChanged += _ => Changed?.Invoke(this);
    }

    /// <summary>
    /// Feeds the pets and grows the young ones for the whole seconds since the previous update. While the game is paused or closed,
    /// this goes on only until the last young pet has grown up.
    /// </summary>
    public void Update(IEntity player)
    {
        var (elapsed, played) = feeding.Advance();
        if (consumption <= 0 || elapsed < 1 || !Working)
            return;
        var seconds = Math.Max(played, Math.Min(elapsed, GetSecondsToGrow(player)));
        var fedSeconds = Math.Min(seconds, feed / consumption);
        feed = Math.Max(feed - consumption * seconds, 0);
        foreach (var child in Children)
            Grow(player, child, fedSeconds);
        if (seconds > played)
            UpdateFeedTime(player);
        if (!Working)
            Raise(Stoped);
    }

    /// <summary>Turns the contents of the food inventory into stored food.</summary>
    public void Feed(IEntity player)
    {
        Update(player);
        feed += TakeFood(player, InputInventories);
        RecountChildsAndConsumption(player);
        UpdateFeedTime(player);
        Raise(Started);
    }

    /// <summary>Adds the young pet of a box. Without room nothing happens; the caller uses up the box on success.</summary>
    public InventoriesAddInfo AddChildPet(IEntity player, PetBoxInventoryStack stack)
    {
        Update(player);
        var box = (PetBoxInventoryStackDescription)stack.GetDescription();
        var traits = new Arguments
        {
            ["gender"] = (double)stack.Gender,
            ["rank"] = (double)stack.Rank,
            ["max_rank"] = (double)stack.MaxRank,
        };
        var child = Create<ChildPetInventoryStack>(box.Stack);
        child.Gender = box.GenderAmount.Generate(player, traits).ToInt();
        child.Rank = box.RankAmount.Generate(player, traits).ToInt();
        child.MaxRank = box.MaxRankAmount.Generate(player, traits).ToInt();

        var added = OutputInventories.Add(child);
        if (added.AddedCellInfo is not { } cell)
            return added;
        box.Reward.Award(player, Address(cell, new Arguments { ["color"] = stack.Color }));
        Description.TrackAddChildPetReward.Award(player, CreateTrackArguments(child));
        Track("get", child);
        RecountChildsAndConsumption(player);
        ChildAdded?.Invoke(cell);
        return added;
    }

    /// <summary>Adds an adult pet and returns it, or null if there is no room.</summary>
    public PetInventoryStack? AddPet(IEntity player, string stackId, int gender, int rank)
    {
        Update(player);
        var pet = Create<PetInventoryStack>(stackId);
        (pet.Gender, pet.Rank) = (gender, rank);
        // An open dialog shows the pet before the reward can colour it.
        pet.Color = PetColorResolver.ResolveColorId(
            Context.References.PetColorsView,
            "",
            null,
            pet.PetDescription.Breed
        );
        if (OutputInventories.Add(pet).AddedCellInfo is not { } cell)
            return null;
        Description.AddPetReward.Award(player, Address(cell, new Arguments()));
        Description.TrackAddPetReward.Award(player, CreateTrackArguments(pet));
        RecountChildsAndConsumption(player);
        PetAdded?.Invoke(cell);
        return (PetInventoryStack)cell.Cell.Stack!;
    }

    /// <summary>Replaces a young pet by its adult form. Does not check that it has grown up.</summary>
    public PetInventoryStack UpgradePet(IEntity player, int inventoryIndex, int cellIndex)
    {
        Update(player);
        var cell = GetCell(inventoryIndex, cellIndex);
        var child = (ChildPetInventoryStack)cell.Cell.Stack!;
        var adult = Create<PetInventoryStack>(
            ((ChildPetInventoryStackDescription)child.PetDescription).PetStackDescriptionId
        );
        var arguments = new Arguments { ["rank"] = (double)child.Rank, ["max_rank"] = (double)child.MaxRank };
        (adult.Gender, adult.Name) = (child.Gender, child.Name);
        adult.Color = PetColorResolver.ResolveAndTrack(
            Context.References.PetColorsView,
            child.Color,
            child.ParentColors,
            adult.Id,
            adult.PetDescription.Breed,
            "PetWorkbench.UpgradePet"
        );
        adult.Rank = Description.UpgradeRankAmount.Generate(player, arguments).ToInt();
        foreach (var perk in child.Perks)
            adult.AddPerk(perk);

        cell.Cell.Clear();
        cell.Cell.Add(adult);
        adult = (PetInventoryStack)cell.Cell.Stack!;
        currentChild = null;
        arguments["pet_rank"] = (double)adult.Rank;
        Description.UpgradeReward.Award(player, Address(cell, arguments));
        Description.TrackUpgradeReward.Award(player, CreateTrackArguments(adult));
        RecountChildsAndConsumption(player);
        ChildUpgraded?.Invoke(cell);
        Track("grow", adult);
        return adult;
    }

    /// <summary>Releases a pet for good.</summary>
    public void RemovePet(IEntity player, int inventoryIndex, int cellIndex)
    {
        Update(player);
        var cell = GetCell(inventoryIndex, cellIndex).Cell;
        var pet = (IPetInventoryStackBase)cell.Stack!;
        Description.TrackRemoveReward.Award(player, CreateTrackArguments(pet));
        Track("free", pet);
        cell.Clear();
        RecountChildsAndConsumption(player);
    }

    public void RecountChildsAndConsumption(IEntity player)
    {
        // The time so far was spent at the old rate.
        Update(player);
        var rate = Description.ConsumptionAmount.Generate(
            player,
            new Arguments { ["player"] = player, ["workbench"] = this }
        );
        if (rate == consumption)
            return;
        consumption = rate;
        UpdateFeedTime(player);
        Changed?.Invoke(this);
    }

    public void UpdateFeedTime(IEntity player) =>
        Description.FeedReward.Award(player, new Arguments { ["feed_time"] = GetFeedEndTs() });

    /// <summary>Returns the game time at which the food runs out, or 0 if no pet is eating.</summary>
    public double GetFeedEndTs() => consumption > 0 ? LastUpdateTs + feed / consumption : 0;

    /// <summary>Selects the young pet whose growth can be skipped. Any other cell clears the selection.</summary>
    public void SetCurrentChildPetInventoryStack(int inventoryIndex, int cellIndex) =>
        currentChild = GetCell(inventoryIndex, cellIndex).Cell.Stack as ChildPetInventoryStack;

    /// <summary>Selects the young pet that the next reduction of <see cref="GrowTimer"/> applies to.</summary>
    public void SetReduceTargetChildPetInventoryStack(int inventoryIndex, int cellIndex) =>
        reduceTarget = GetCell(inventoryIndex, cellIndex).Cell.Stack as ChildPetInventoryStack;

    public static Arguments CreateTrackArguments(IPetInventoryStackBase stack) =>
        new() { ["label"] = stack.PetDescription.Id };

    public int SkipPriceAmount(IEntity player, string timer) =>
        FindSkip(timer) is var (_, amount, arguments) ? amount.Generate(player, arguments).ToInt() : 0;

    public bool CheckSkip(IEntity player, string timer) =>
        FindSkip(timer) is var (price, _, arguments) && price.Check(player, arguments);

    /// <summary>Pays for a timer. The caller then raises the pet or hatches the egg.</summary>
    public void Skip(IEntity player, string timer)
    {
        if (FindSkip(timer) is not var (price, _, arguments) || !price.Check(player, arguments))
            return;
        price.Pay(player, arguments);
        if (timer == GrowTimer)
            Description.TrackSkipUpgradeReward.Award(player);
    }

    public double ReduceTimeAmount(string timer) =>
        timer switch
        {
            GrowTimer => GrowReduceSeconds,
            IncubateTimer => EggReduceSeconds,
            _ => 0,
        };

    public bool CheckReduce(IEntity player, string timer) =>
        ReduceTimeAmount(timer) > 0
        && GameRoot.Current.CheckAd(timer == GrowTimer ? GrowReduceAction : EggReduceAction);

    /// <summary>Does not check the ad again: watching it may have used up its limit.</summary>
    public void Reduce(IEntity player, string timer)
    {
        if (timer == IncubateTimer)
            ReduceEggUpgrade();
        else if (timer == GrowTimer && reduceTarget is { } child)
        {
            reduceTarget = null;
            Update(player);
            Grow(player, child, GrowReduceSeconds);
            Changed?.Invoke(this);
        }
    }

    public StopWorkbenchState GetStatusStop(IEntity player) =>
        !Working ? StopWorkbenchState.Stopped
        : feed < consumption ? StopWorkbenchState.StackEmpty
        : StopWorkbenchState.ItemsFull;

    public double GetStopTs(IEntity player) => Working ? Math.Max(GetFeedEndTs(), LastUpdateTs) : -1;

    static void Track(string action, IPetInventoryStackBase pet) =>
        GameRoot.Current.AnalyticsManager?.PetsTrack(action, pet.Rank, pet.Perks);

    (IPrice Price, IAmount Amount, Arguments Arguments)? FindSkip(string timer) =>
        timer switch
        {
            GrowTimer when currentChild?.GrowthPoints is { } growth => (
                Description.SkipUpgradePrice,
                Description.SkipUpgradeAmount,
                new Arguments { ["value"] = growth.GetAmount(), ["maximum"] = growth.Maximum }
            ),
            IncubateTimer => (
                Description.SkipEggPrice,
                Description.SkipEggAmount,
                new Arguments { ["value"] = EggTime }
            ),
            _ => null,
        };

    /// <summary>Returns the seconds in which the last young pet grows up, given food.</summary>
    double GetSecondsToGrow(IEntity player)
    {
        var speed = Description.GrowthPointsSpeedAmount.Generate(player);
        return Children
            .Where(static child => !child.CheckGrown())
            .Select(child => (child.GrowthPoints.Maximum - child.GrowthPoints.GetAmount()) / speed)
            .DefaultIfEmpty()
            .Max();
    }

    void Grow(IEntity player, ChildPetInventoryStack child, double seconds)
    {
        if (!child.CheckGrown())
            child.Grow(Description.GrowthPointsSpeedAmount.Generate(player) * seconds);
    }

    /// <summary>Consumes all food in the inventories and returns its value. Anything else stays where it is.</summary>
    double TakeFood(IEntity player, IInventories inventories)
    {
        double total = 0;
        foreach (var cell in inventories.Cells)
        {
            if (cell.Stack is not { } stack || !Context.References.PetFeedItems.TryGetValue(stack.Id, out var food))
                continue;
            total += food.Feed.Generate(player) * stack.GetAmount();
            for (var i = 0; i < stack.GetAmount(); i++)
                food.Reward.Award(player);
            cell.Clear();
        }
        return total;
    }

    double ReduceSeconds(string timerId) =>
        Context.References.WorkbenchReduceTimers.GetValueOrDefault(timerId)?.ReduceSeconds ?? 0;

    T Create<T>(string stackId) => (T)Context.References.InventoryStacks[stackId].CreateStack();

    InventoryCellInfo GetCell(int part, int index) =>
        new(part, index, OutputInventories.InventoryParts[part].Cells[index]);

    Arguments Address(InventoryCellInfo cell, Arguments arguments)
    {
        (arguments["workbench"], arguments["inventories"]) = (this, PetsKey);
        (arguments["inventory_part"], arguments["cell_index"]) = ((long)cell.PartIndex, (long)cell.CellIndex);
        return arguments;
    }

    void Raise(WorkbenchHandler? handler)
    {
        handler?.Invoke(this);
        Changed?.Invoke(this);
    }

    /// <summary>The time of the last update, by both clocks.</summary>
    sealed class UpdateTimes
    {
        readonly ITsNow clock;
        double playTs;

        public UpdateTimes(ITsNow clock, SavedFields saved, string key, string playKey)
        {
            this.clock = clock;
            Last = saved.Long(key).Of(() => Last);
            // Older saves have no time of the play clock, which may be behind the game clock.
            playTs = Math.Min(saved.Double(playKey, Last).Of(() => playTs), clock.PlayClock.Now);
        }

        public long Last { get; private set; }

        public void Restart()
        {
            Last = (long)clock.Now;
            playTs = clock.ToPlayTime(Last);
        }

        /// <summary>Returns the whole seconds since the previous update, and how many of them were played.</summary>
        public (long Elapsed, long Played) Advance()
        {
            var (last, lastPlayTs) = (Last, playTs);
            Restart();
            var elapsed = Last - last;
            return (elapsed, Math.Max(0, Math.Min((long)Math.Round(playTs - lastPlayTs), elapsed)));
        }
    }
}
