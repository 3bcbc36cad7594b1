/*
 * Chooses the small label for a shop tab and draws it through a container. Ribbon data and the
 * rules that select a ribbon are immutable objects read from a DataNode, while
 * ShopCategoryRibbonBuilder holds the one piece of changing state, the ribbon last shown. Build
 * resets the container and then calls Update, which asks the description for the current ribbon
 * and draws it only if it differs. Selection rules can nest, so one GetRibbon call may pass
 * through several descriptions before it ends in a ribbon or null.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Shop.Logics;

namespace Emberhold.Game.Shop.Views;

/// <summary>A small label on a card or tab.</summary>
public sealed class ShopRibbon(DataNode node)
{
    public int State { get; } = node.GetInt("state");

    [DslField("text_id", "terms")]
    public string Text { get; } = node.GetString("text_id");

    /// <summary>Shows the ribbon, or hides it for null.</summary>
    public static void Draw(IShopPackRibbonTsContainer container, ShopRibbon? ribbon)
    {
        // Null is a normal value here, since a period or requirement rule may select no ribbon.
        if (ribbon is null)
            container.HideRibbon();
        else
            container.SetRibbon(ribbon.State, ribbon.Text);
    }
}

/// <summary>Decides which ribbon a tab shows.</summary>
public abstract class ShopCategoryRibbonBuilderViewDescription(DataNode node) : ITyped
{
    public string Type { get; } = node.GetString("type");

    /// <summary>The tab has no ribbon if this fails when the tab is created.</summary>
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");

    /// <summary>Returns the ribbon to show now, or null for none.</summary>
    public abstract ShopRibbon? GetRibbon(Player player);
}

public sealed class ShopCategoryStandardRibbonBuilderViewDescription(DataNode node)
    : ShopCategoryRibbonBuilderViewDescription(node)
{
    /// <summary>
    /// Read from the same node as the rule itself, so state and text_id stand beside type in the
    /// data, not in a child node.
    /// </summary>
    [DslEmbedded]
    readonly ShopRibbon ribbon = new(node);

    public override ShopRibbon GetRibbon(Player player) => ribbon;
}

public sealed class ShopCategoryPeriodRibbonBuilderViewDescription(DataNode node)
    : ShopCategoryRibbonBuilderViewDescription(node)
{
    /// <summary>
    /// Both bounds are generated anew on each check, so they can depend on the player. The begin
    /// and the end are both inside the period.
    /// </summary>
    public IAmount PeriodBeginAmount { get; } = node.GetAmount("period_begin_amount");

    public IAmount PeriodEndAmount { get; } = node.GetAmount("period_end_amount");

    [DslField("in_period")]
    public ShopRibbon? InPeriodRibbon { get; } = node.ContainsKey("in_period") ? new(node.GetNode("in_period")) : null;

    [DslField("out_period")]
    public ShopRibbon? OutPeriodRibbon { get; } =
        node.ContainsKey("out_period") ? new(node.GetNode("out_period")) : null;

    /// <summary>Selects the ribbon to show once the requirement fails.</summary>
    public bool UseInPeriodRibbonOnStop { get; } = node.GetBool("use_in_period_ribbon_on_stop");

    public override ShopRibbon? GetRibbon(Player player)
    {
        // With bounds 100 and 200, times 100 and 200 are in the period and 201 is out. Once the
        // requirement fails, the bounds are not evaluated and the flag alone picks the side. This
        // matters because IsUpdatable is not checked again after the tab is created.
        var isInPeriod = Requirement.Check(player, Arguments.None)
            ? PeriodBeginAmount.Generate(player) <= player.TimeNow && player.TimeNow <= PeriodEndAmount.Generate(player)
            : UseInPeriodRibbonOnStop;
        return isInPeriod ? InPeriodRibbon : OutPeriodRibbon;
    }
}

/// <summary>
/// Picks one of two nested rules and hands the call on. The Requirement of the nested rule is not
/// checked here; only its GetRibbon is called. A false selection without a false_ribbon gives null,
/// so no ribbon.
/// </summary>
public sealed class ShopCategoryRequirementRibbonBuilderViewDescription(DataNode node)
    : ShopCategoryRibbonBuilderViewDescription(node)
{
    public IRequirement SelectionRequirement { get; } = node.GetDescription<IRequirement>("selection_requirement");

    [DslField("true_ribbon")]
    public ShopCategoryRibbonBuilderViewDescription TrueRibbonViewDescription { get; } =
        node.GetDescription<ShopCategoryRibbonBuilderViewDescription>("true_ribbon");

    [DslField("false_ribbon")]
    public ShopCategoryRibbonBuilderViewDescription? FalseRibbonViewDescription { get; } =
        node.GetOptional<ShopCategoryRibbonBuilderViewDescription>("false_ribbon");

    public override ShopRibbon? GetRibbon(Player player) =>
        (
            SelectionRequirement.Check(player, Arguments.None) ? TrueRibbonViewDescription : FalseRibbonViewDescription
        )?.GetRibbon(player);
}

/// <summary>Keeps a tab's ribbon up to date, redrawing only when it changes.</summary>
public sealed class ShopCategoryRibbonBuilder(
    Player player,
    ShopCategoryRibbonBuilderViewDescription? description,
    IShopPackRibbonTsContainer container
)
{
    /// <summary>
    /// Compared by reference, which works because the descriptions return the same stored instances
    /// on each call. A rule that created a new ShopRibbon per call would cause a redraw on every
    /// update.
    /// </summary>
    ShopRibbon? shown;

    /// <summary>
    /// Evaluated once, when the builder is created. False also for a null description, which is
    /// what makes the description! in Update valid.
    /// </summary>
    public bool IsUpdatable { get; } = description?.Requirement.Check(player, Arguments.None) ?? false;

    public void Build()
    {
        // The container and the field must be reset together: Update skips drawing when the ribbon
        // equals shown, so a stale field would leave the container hidden.
        container.HideRibbon();
        shown = null;
        Update();
    }

    public void Update()
    {
        if (IsUpdatable && description!.GetRibbon(player) is var ribbon && ribbon != shown)
            ShopRibbon.Draw(container, shown = ribbon);
    }
}

sealed class RibbonTypes : TypeTable<ShopCategoryRibbonBuilderViewDescription>
{
    public RibbonTypes()
    {
        // A new rule class needs a line here, with the name that the data uses for it.
        Add<ShopCategoryStandardRibbonBuilderViewDescription>("standard");
        Add<ShopCategoryPeriodRibbonBuilderViewDescription>("period");
        Add<ShopCategoryRequirementRibbonBuilderViewDescription>("requirement");
    }
}
