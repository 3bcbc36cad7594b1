using Emberhold.Game.Core;
using Emberhold.Game.Model.Inventories;
using Emberhold.Game.Model.Inventories.Stacks;

namespace Emberhold.Game.Model.Tools;

/// <summary>What somebody works with, for as long as the work takes.</summary>
public interface ITool
{
    ToolDescription Description { get; }

    /// <summary>It cannot be used any more.</summary>
    bool IsBroken { get; }

    /// <summary>Wears the tool and brings its user what every use brings.</summary>
    /// <param name="modifier">How many times the usual wear it takes.</param>
    void Use(IEntity entity, IArguments arguments, int modifier);
}

public abstract class Tool(ToolDescription description) : ITool
{
    public ToolDescription Description => description;

    public abstract bool IsBroken { get; }

    public void Use(IEntity entity, IArguments arguments, int modifier)
    {
        OnUse(entity, modifier);
        description.UseReward.Award(entity, arguments);
    }

    protected abstract void OnUse(IEntity entity, int modifier);

    /// <summary>Wherever the entity has it.</summary>
    protected static void Remove(IEntity entity, IInventoryStack stack)
    {
        entity.Bag().RemoveStack(stack);
        entity.Equipment().RemoveStack(stack);
    }
}

/// <summary>Bare hands, or whatever else a character has by itself.</summary>
public sealed class DefaultTool(ToolDescription description) : Tool(description)
{
    public override bool IsBroken => false;

    protected override void OnUse(IEntity entity, int modifier) { }
}

/// <summary>An item that wears out.</summary>
public sealed class TagDurabilityTool(ToolDescription description, IDurabilityInventoryStack stack) : Tool(description)
{
    public override bool IsBroken => stack.Durability == 0;

    protected override void OnUse(IEntity entity, int modifier)
    {
        stack.AddDurability(-modifier * Description.DurabilityPrice);
        if (stack.IsBroken)
            Remove(entity, stack);
    }
}

/// <summary>An item that can be used once.</summary>
public sealed class TagTool(ToolDescription description, IInventoryStack stack) : Tool(description)
{
    bool isUsed;

    public override bool IsBroken => isUsed;

    protected override void OnUse(IEntity entity, int modifier)
    {
        isUsed = true;
        Remove(entity, stack);
    }
}
