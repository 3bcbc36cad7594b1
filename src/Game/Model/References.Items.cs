using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Items.Tools;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<ItemDescription> Items { get; } = Family.TypedRecords<ItemDescription>("items");

    public Descriptions<InventoryStackDescription> InventoryStacks { get; } =
        Family.TypedRecords<InventoryStackDescription>("inventory_stacks");

    public Descriptions<InventoryStackView> InventoryStackViews { get; } =
        Family.Records<InventoryStackView>("inventory_stack_view");

    public Descriptions<InventoryDescription> Inventories { get; } =
        Family.Records<InventoryDescription>("inventories");

    public Descriptions<PlayerInventoryDescription> PlayerInventoryDescriptions { get; } =
        Family.Records<PlayerInventoryDescription>("player_inventories");

    public Descriptions<InventoryView> InventoryViews { get; } = Family.Records<InventoryView>("inventories_view");

    public Descriptions<ToolDescription> Tools { get; } = Family.Records<ToolDescription>("tools");

    public Descriptions<ToolViewDescription> ToolsView { get; } = Family.Records<ToolViewDescription>("tools_view");

    public Descriptions<WeaponDescription> Weapons { get; } = Family.Records<WeaponDescription>("weapons");

    public Descriptions<WeaponView> WeaponViews { get; } = Family.Records<WeaponView>("weapon_views");

    public Descriptions<WeaponStatDescription> WeaponStats { get; } =
        Family.TypedRecords<WeaponStatDescription>("weapon_stats");

    /// <summary>Formulas for weapon stats, keyed like <see cref="WeaponStats"/>.</summary>
    public Descriptions<IWeaponStatAmount> WeaponStatAmounts { get; } =
        Family.TypedRecords<IWeaponStatAmount>("weapon_stat_amounts");

    /// <summary>The displayed weapon stats, in display order.</summary>
    public Descriptions<IWeaponStatAmountView> WeaponStatAmountsView { get; } =
        Family.TypedRecords<IWeaponStatAmountView>("weapon_stat_amounts_view");

    /// <summary>The mechanic's recipes, keyed by the id of the product.</summary>
    public Descriptions<MechanicRecipeDescription> MechanicRecipes { get; } =
        Family.Records<MechanicRecipeDescription>("mechanic_recipes");
}
