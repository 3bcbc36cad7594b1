using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Actors.Pets;

public class PetInventoryStackDescription(string id, DataNode node) : InventoryStackDescription(id, node)
{
    /// <summary>Food consumption rate.</summary>
    public double Consumption { get; } = node.GetDouble("consumption");

    public string Breed { get; } = node.GetString("breed");

    /// <summary>The stack id of its offspring.</summary>
    [DslField("child_stack", "inventory_stacks")]
    public string ChildStackDescriptionId { get; } = node.GetString("child_stack");
}

public sealed class ChildPetInventoryStackDescription(string id, DataNode node) : PetInventoryStackDescription(id, node)
{
    [DslField("growth_points")]
    public LimitedResourceDescription GrowthPointsDescription { get; } =
        (LimitedResourceDescription)
            BuildTypedDescription<IResourceDescription>("growth_points", node.GetNode("growth_points"));

    /// <summary>The stack id of its adult form.</summary>
    [DslField("pet_stack", "inventory_stacks")]
    public string PetStackDescriptionId { get; } = node.GetString("pet_stack");
}

public delegate void PetColorHandler(IPetInventoryStackBase stack, string oldColor, string newColor);

/// <summary>A pet, stored in inventories like an item.</summary>
public interface IPetInventoryStackBase : IInventoryStack
{
    event PetColorHandler? OnColorChanged;

    PetInventoryStackDescription PetDescription { get; }

    int Gender { get; set; }

    string Name { get; set; }

    string Color { get; set; }

    int Rank { get; set; }

    /// <summary>The perks in the order they were learned.</summary>
    IReadOnlyList<string> Perks { get; }

    /// <summary>Adds a perk unless the pet already has rank + 1 perks.</summary>
    void AddPerk(string perk);
}

public abstract class PetInventoryStackBase<T>(T description, DataNode saved)
    : InventoryStack<T>(description),
        IPetInventoryStackBase
    where T : PetInventoryStackDescription
{
    readonly List<string> perks = saved.GetStringList("perks");

    public event PetColorHandler? OnColorChanged;

    public PetInventoryStackDescription PetDescription => Description;

    public int Gender
    {
        get;
        set
        {
            field = value;
            CallChanged();
        }
    } = saved.GetInt("gender");

    public string Name
    {
        get;
        set
        {
            field = value;
            CallChanged();
        }
    } = saved.GetString("name");

    public string Color
    {
        get;
        set
        {
            var oldColor = field;
            field = value;
            OnColorChanged?.Invoke(this, oldColor, value);
            CallChanged();
        }
    } = saved.GetString("color");

    public int Rank
    {
        get;
        set
        {
            field = value;
            CallChanged();
        }
    } = saved.GetInt("rank");

    public IReadOnlyList<string> Perks => perks;

    public void AddPerk(string perk)
    {
        if (perks.Count > Rank)
            return;
        perks.Add(perk);
        CallChanged();
    }

    /// <summary>Replaces the perks, ignoring the rank limit.</summary>
    protected void ReplacePerks(IEnumerable<string> others)
    {
        var copy = others.ToList();
        perks.Clear();
        perks.AddRange(copy);
    }

    protected override DataNode GetState()
    {
        var state = new DataNode
        {
            ["color"] = Color,
            ["gender"] = Gender,
            ["rank"] = Rank,
            ["name"] = Name,
        };
        if (perks.Count > 0)
            state["perks"] = new List<object?>(perks);
        return state;
    }
}

public sealed class PetInventoryStack(PetInventoryStackDescription description, DataNode saved)
    : PetInventoryStackBase<PetInventoryStackDescription>(description, saved);

/// <summary>A young pet that is still growing.</summary>
public sealed class ChildPetInventoryStack(ChildPetInventoryStackDescription description, DataNode saved)
    : PetInventoryStackBase<ChildPetInventoryStackDescription>(description, saved)
{
    readonly List<string> parentColors = saved.GetStringList("parent_colors");

    public IReadOnlyList<string> ParentColors => parentColors;

    public LimitedResource GrowthPoints { get; } =
        new("growth_points", description.GrowthPointsDescription, saved.TryGetNode("growth_points"));

    /// <summary>The highest rank it can reach.</summary>
    public int MaxRank { get; set; } = saved.GetInt("max_rank");

    /// <summary>Records a parent's colour. A pet without a colour takes the first parent's.</summary>
    public void AddParentColor(string color)
    {
        if (parentColors.Count == 0 && Color == "")
            Color = color;
        parentColors.Add(color);
        SavedFields.MarkChanged();
    }

    public void SetPerks(IEnumerable<string> perks) => ReplacePerks(perks);

    public bool CheckGrown() => GrowthPoints.GetAmount() >= GrowthPoints.Maximum;

    public void Grow(double amount) => GrowthPoints.Add(amount);

    protected override DataNode GetState()
    {
        var state = new DataNode
        {
            ["parent_colors"] = new List<object?>(parentColors),
            ["growth_points"] = new DataNode
            {
                ["amount"] = GrowthPoints.GetAmount(),
                ["boost"] = GrowthPoints.BoostAmount,
            },
            ["max_rank"] = MaxRank,
        };
        foreach (var (key, value) in base.GetState())
            state[key] = value;
        return state;
    }
}
