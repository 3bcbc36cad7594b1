using Emberhold.Game.Core;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items.Tools;

/// <summary>A tool selected for one action.</summary>
public interface ITool
{
    ToolDescription Description { get; }

    /// <summary>The item that it is; empty for a character's built-in tool.</summary>
    string ItemId { get; }

    bool IsBroken { get; }

    /// <summary>Reduces durability and awards the tool's use reward.</summary>
    /// <param name="modifier">Durability cost multiplier.</param>
    void Use(IEntity entity, IArguments arguments, int modifier);
}

public abstract class Tool(ToolDescription description) : ITool
{
    public ToolDescription Description => description;

    public virtual string ItemId => "";

    public abstract bool IsBroken { get; }

    public void Use(IEntity entity, IArguments arguments, int modifier)
    {
        OnUse(entity, modifier);
        description.UseReward.Award(entity, arguments);
    }

    protected abstract void OnUse(IEntity entity, int modifier);

    /// <summary>Removes the stack from the bag or the equipment.</summary>
    protected static void Remove(IEntity entity, IInventoryStack stack)
    {
        entity.Bag().RemoveStack(stack);
        entity.Equipment().RemoveStack(stack);
    }
}

/// <summary>The character's built-in tool, such as bare hands.</summary>
public sealed class DefaultTool(ToolDescription description) : Tool(description)
{
    public override bool IsBroken => false;

    protected override void OnUse(IEntity entity, int modifier) { }
}

/// <summary>A tool item with durability.</summary>
public sealed class TagDurabilityTool(ToolDescription description, IDurabilityInventoryStack stack) : Tool(description)
{
    public override string ItemId => stack.Id;

    public override bool IsBroken => stack.Durability == 0;

    protected override void OnUse(IEntity entity, int modifier)
    {
        stack.AddDurability(-modifier * Description.DurabilityPrice);
        if (stack.IsBroken)
            Remove(entity, stack);
    }
}

/// <summary>A single-use tool item.</summary>
public sealed class TagTool(ToolDescription description, IInventoryStack stack) : Tool(description)
{
    bool isUsed;

    public override string ItemId => stack.Id;

    public override bool IsBroken => isUsed;

    protected override void OnUse(IEntity entity, int modifier)
    {
        isUsed = true;
        Remove(entity, stack);
    }
}
