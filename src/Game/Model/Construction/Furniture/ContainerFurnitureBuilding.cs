/*
 * Defines chests that combine storage, a lock and a paint colour, and safes that build on them.
 * The constructor restores all three from the save and forwards changes of the lock and the
 * storage to the building's own Changed event. Init adds the storage part named by the
 * description, and BuyColor trades a price for a new colour.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Items.Tools;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Construction.Furniture;

public class ContainerFurnitureBuildingDescription(string id, DataNode node) : FurnitureBuildingDescription(id, node)
{
    [DslField(type: "inventories", Required = true)]
    public string Inventory { get; } = node.GetString("inventory");

    [DslField("default_color")]
    public string DefaultColorId { get; } = node.GetString("default_color");

    /// <summary>The colours that can be bought, by id.</summary>
    [DslEntityScope(EntityScope.Player)]
    public Descriptions<IPrice> PaintPrices { get; } = CreateRules<IPrice>(node.TryGetNode("paint_prices"));

    [DslField("unlock")]
    public UnlockDescription UnlockDescription { get; } = new("unlock", node.TryGetNode("unlock"));
}

/// <summary>A chest: storage with a paint colour and a lock. Also the base class of safes and upgradable chests.</summary>
public class ContainerFurnitureBuilding : FurnitureBuilding<ContainerFurnitureBuildingDescription>
{
    public ContainerFurnitureBuilding(
        EntityContext context,
        ContainerFurnitureBuildingDescription description,
        DataNode saved
    )
        : base(context, description, saved)
    {
        // Starts with the saved colour, or the default if none was saved; the callback supplies
        // the current colour when the building is saved.
        ColorId = Saved.String("color_id", description.DefaultColorId).Of(() => ColorId);
        // The lock gets the building's own saved fields, while the inventories below get a
        // separate node.
        UnlockModel = AddProperty("unlock", new UnlockModel(description.UnlockDescription, Saved));
        UnlockModel.OnChanged += _ => CallChanged();
        Inventories = AddSaved("inventories", static node => new Inventories(null, node));
        Inventories.InventoryChanged += _ => CallChanged();
    }

    public IInventories Inventories { get; }

    public UnlockModel UnlockModel { get; }

    /// <summary>
    /// Setting this directly raises no event; BuyColor calls CallChanged itself afterwards.
    /// </summary>
    public string ColorId { get; internal set; }

    public override void Init() => Inventories.AddPart(Description.Inventory);

    /// <summary>
    /// Refuses removal while anything is stored, so the contents are not lost with the chest.
    /// </summary>
    public override bool CheckRemove() => Inventories.IsEmpty;

    /// <summary>Paints the chest if the entity can pay. Throws for a colour that is not on the price list.</summary>
    public virtual void BuyColor(IEntity entity, string colorId)
    {
        // Looked up before anything is paid, so an unknown colour throws without cost.
        var price = Description.PaintPrices[colorId];
        if (!price.Check(entity, Arguments.None))
            return;
        // Reached only after the check passed; otherwise colour and payment stay untouched and no
        // event is raised.
        price.Pay(entity, Arguments.None);
        ColorId = colorId;
        CallChanged();
    }
}

public sealed class SafeContainerFurnitureBuildingDescription(string id, DataNode node)
    : ContainerFurnitureBuildingDescription(id, node)
{
    public IToolFinder OpenToolFinder { get; } = node.GetDescription<IToolFinder>("open_tool_finder");
}

public sealed class SafeContainerFurnitureBuilding(
    EntityContext context,
    SafeContainerFurnitureBuildingDescription description,
    DataNode saved
) : ContainerFurnitureBuilding(context, description, saved)
{
    /// <summary>
    /// The cast holds because the constructor accepts only a safe's description and hands that same
    /// object to the base class.
    /// </summary>
    public SafeContainerFurnitureBuildingDescription SafeDescription =>
        (SafeContainerFurnitureBuildingDescription)Description;

    /// <summary>
    /// Throws before any price is looked up or paid, so callers must not offer painting for a safe.
    /// </summary>
    public override void BuyColor(IEntity entity, string colorId) =>
        throw new InvalidOperationException("A safe cannot be painted.");
}
