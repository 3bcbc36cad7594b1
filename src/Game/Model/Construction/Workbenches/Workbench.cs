using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Construction.Workbenches;

/// <summary>Recipe selection and crafting, shared by all workbench kinds. Subclasses decide how time is spent.</summary>
public abstract class Workbench : Entity, IWorkbench
{
    readonly IPrice? skipPrice;
    bool isAttached;

    // Set while the workbench moves its own stacks, so that those changes do not start a nested update.
    bool isBusy;

    protected Workbench(EntityContext context, WorkbenchDescription description, DataNode saved)
        : base(description.Id, context, saved)
    {
        Description = description;
        InputInventories = LoadInventories("input_inventories");
        OutputInventories = LoadInventories("output_inventories", "inventories");
        AddProperty("position", new Vector3Property(default));
        LastUpdateTs = Saved.Double("last_update").Of(() => LastUpdateTs);
        Progress = Saved.Double("progress").Of(() => Progress);
        var recipe = Saved.String("recipe").Of(() => Recipe?.Id ?? "");
        Working = Saved.Bool("is_working").Of(() => Working);
        // A recipe that the workbench no longer offers has no craft time, so it is dropped.
        if (description.Recipes.ContainsKey(recipe))
            Recipe = context.References.WorkbenchRecipes[recipe];
        else
            (Progress, Working) = (0, false);
        skipPrice = context.References.Prices.GetValueOrDefault(description.SkipPriceId);
        if (skipPrice is not (null or ResourceAmountPrice))
            Log.Error(
                $"Workbench '{Id}': skip_price '{description.SkipPriceId}' must be a static_resource_amount; "
                    + "its runtime-argument amount can't be displayed, so SkipPriceAmount will show 0."
            );
    }

    public event WorkbenchHandler? Changed;

    public event WorkbenchHandler? Started;

    public event WorkbenchHandler? Stoped;

    public event WorkbenchHandler? InventoriesChanged;

    public WorkbenchDescription Description { get; }

    public IInventories InputInventories { get; }

    public IInventories OutputInventories { get; }

    public double LastUpdateTs { get; private set; }

    public double Progress { get; private set; }

    public WorkbenchRecipeDescription? Recipe { get; private set; }

    public bool Working { get; private set; }

    /// <summary>The clock that it works by. All its timestamps are times of this clock.</summary>
    protected virtual ITsNow Clock => Context.TsNow;

    public double GetInverseProgress(IEntity player) => Recipe is null ? 0 : GetPeriod(player) - Progress;

    public double GetClampProgress(IEntity player) =>
        Recipe is not null && GetPeriod(player) is > 0 and var period ? Progress / period : 0;

    public virtual bool IsEmpty() => InputInventories.IsEmpty && OutputInventories.IsEmpty;

    public virtual void Init()
    {
        InputInventories.AddPart(Description.InputInventory);
        OutputInventories.AddPart(Description.OutputInventory);
    }

    public void Attach() => isAttached = true;

    /// <summary>Stops reacting to changes of its inventories until the next <see cref="Attach"/>.</summary>
    public void Detach() => isAttached = false;

    public void Update(IEntity player)
    {
        if (isBusy)
            return;
        // The save may come from a clock that was ahead; negative time would give fuel back.
        var elapsed = Math.Max(Clock.Now - LastUpdateTs, 0);
        LastUpdateTs = Clock.Now;
        using var _ = new BusyScope(this);
        InnerUpdate(player, elapsed);
    }

    public virtual int SkipPriceAmount(IEntity player, string timer) =>
        CheckRecipe() && skipPrice is ResourceAmountPrice price
            ? price.Amount.Generate(player, SkipArguments(player)).ToInt()
            : 0;

    public virtual bool CheckSkip(IEntity player, string timer)
    {
        Update(player);
        return CheckRecipe() && skipPrice?.Check(player, SkipArguments(player)) == true;
    }

    public virtual void Skip(IEntity player, string timer)
    {
        // The craft may have ended since the button was shown.
        if (!CheckSkip(player, timer))
            return;
        skipPrice!.Pay(player, SkipArguments(player));
        Progress = 0;
        using (new BusyScope(this))
            Craft(player);
        UpdateRecipe();
        Update(player);
    }

    public virtual double ReduceTimeAmount(string timer) =>
        Math.Max(
            Context.References.WorkbenchReduceTimers.GetValueOrDefault(Description.ReduceTimerId)?.ReduceSeconds ?? 0,
            0
        );

    public virtual bool CheckReduce(IEntity player, string timer)
    {
        Update(player);
        return ReduceTimeAmount(timer) > 0 && GameRoot.Current.CheckAd("workbench_ads_reduce") && CheckRecipe();
    }

    public virtual void Reduce(IEntity player, string timer)
    {
        if (ReduceTimeAmount(timer) is not (> 0 and var seconds))
            return;
        using (new BusyScope(this))
            InnerUpdate(player, seconds);
        UpdateRecipe();
        LastUpdateTs = Clock.Now;
        SavedFields.MarkChanged();
    }

    public virtual StopWorkbenchState GetStatusStop(IEntity player) =>
        !Working ? StopWorkbenchState.Stopped
        : GetRecipeCount() < CountFree() ? StopWorkbenchState.StackEmpty
        : StopWorkbenchState.ItemsFull;

    public virtual double GetStopTs(IEntity player) =>
        Working ? LastUpdateTs + GetPeriod(player) * Math.Min(GetRecipeCount(), CountFree()) - Progress : -1;

    protected abstract void InnerUpdate(IEntity player, double elapsed);

    protected virtual bool CheckStartWork() => !Working && CheckRecipe();

    /// <summary>Checks that a recipe is set and its product fits into the output.</summary>
    protected bool CheckRecipe() => Recipe?.CheckAward(OutputInventories) == true;

    /// <summary>Returns the seconds per craft of the current recipe.</summary>
    protected double GetPeriod(IEntity player) =>
        Description.Recipes[Recipe!.Id].Generate(player) * Description.RecipesTimeModifier.Generate(player);

    /// <summary>Returns the number of crafts of the current recipe that the input pays for.</summary>
    protected int GetRecipeCount()
    {
        var count = int.MaxValue;
        foreach (var (stackId, amount) in Recipe!.Price)
            count = Math.Min(count, amount > 0 ? InputInventories.StackAmount(stackId) / amount : 0);
        return count;
    }

    protected int CountFree() => Recipe!.CountFree(OutputInventories);

    /// <summary>Adds work time and completes the crafts it covers. Time beyond what the input pays for is lost.</summary>
    protected void MoveProgress(IEntity player, double seconds)
    {
        var period = GetPeriod(player);
        // Dividing by a zero period would put NaN into the save.
        if (period > 0)
        {
            (Progress, var crafts) = Divide(Progress + seconds, period);
            for (crafts = Math.Min(crafts, GetRecipeCount()); crafts > 0 && CheckRecipe(); crafts--)
                Craft(player);
            if (crafts > 0)
            {
                Progress = 0;
                StopWork();
            }
        }
        else
            Progress = 0;
        UpdateRecipe();
    }

    /// <summary>Drops the recipe and its progress, and stops.</summary>
    protected void Clear()
    {
        Recipe = null;
        Progress = 0;
        StopWork();
    }

    protected void StopWork()
    {
        if (!Working)
            return;
        Working = false;
        Raise(Stoped);
    }

    protected void CallInventoriesChanged() => Raise(InventoriesChanged);

    /// <summary>Adds saved inventories as an entity part and reacts to their changes.</summary>
    protected IInventories LoadInventories(string key, string? partKey = null)
    {
        var inventories = AddProperty(partKey ?? key, Saved.Part(key, static node => new Inventories(null, node)));
        inventories.InventoryChange += OnInventoryChange;
        inventories.InventoryChanged += OnInventoryChanged;
        return inventories;
    }

    static (double Remainder, int Quotient) Divide(double seconds, double period)
    {
        // The quotient is derived from the remainder, so that rounding cannot make the two disagree.
        var remainder = seconds % period;
        // Saved times are rounded, so that after a reload the work can miss the end of a craft by a tiny fraction.
        if (period - remainder < 1e-6)
            remainder = 0;
        return (remainder, Math.Min(Math.Round((seconds - remainder) / period), int.MaxValue).ToInt());
    }

    // Time up to a change is spent with the old contents.
    void OnInventoryChange(IInventories inventories)
    {
        if (isAttached && !isBusy)
            Update(Context.Player);
    }

    void OnInventoryChanged(IInventories inventories)
    {
        if (!isAttached || isBusy)
            return;
        UpdateRecipe();
        CallInventoriesChanged();
    }

    /// <summary>Keeps the recipe while the input pays for it, otherwise picks the first one that it pays for.</summary>
    void UpdateRecipe()
    {
        if (Recipe is not null && !CheckRecipePrice(Recipe))
            Clear();
        Recipe ??= FindPayableRecipe();
        if (!CheckStartWork())
            return;
        Working = true;
        Raise(Started);
    }

    WorkbenchRecipeDescription? FindPayableRecipe()
    {
        foreach (var (id, _) in Description.Recipes)
            if (Context.References.WorkbenchRecipes[id] is var recipe && CheckRecipePrice(recipe))
                return recipe;
        return null;
    }

    bool CheckRecipePrice(WorkbenchRecipeDescription recipe)
    {
        foreach (var (stackId, amount) in recipe.Price)
            if (!InputInventories.CheckStackAmount(stackId, amount))
                return false;
        return true;
    }

    void Craft(IEntity player)
    {
        Recipe!.Make(player, this);
        CallInventoriesChanged();
    }

    Arguments SkipArguments(IEntity player) => new() { ["seconds"] = Math.Max(GetInverseProgress(player), 0) };

    void Raise(WorkbenchHandler? handler)
    {
        handler?.Invoke(this);
        Changed?.Invoke(this);
    }

    readonly ref struct BusyScope
    {
        readonly Workbench workbench;

        public BusyScope(Workbench workbench)
        {
            this.workbench = workbench;
            workbench.isBusy = true;
        }

        public void Dispose() => workbench.isBusy = false;
    }
}

/// <summary>A workbench that needs no fuel.</summary>
public sealed class RegularWorkbench(EntityContext context, WorkbenchDescription description, DataNode saved)
    : Workbench(context, description, saved)
{
    protected override void InnerUpdate(IEntity player, double elapsed)
    {
        if (CheckRecipe())
            MoveProgress(player, elapsed);
        else
            Clear();
    }
}
