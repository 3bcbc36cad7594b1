using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Progression.Crafting;

public delegate void ResearchHandler(Research research);

/// <summary>The player's state for one <see cref="ResearchDescription"/>.</summary>
public sealed class Research(ResearchDescription description, SavedFields saved) : ISerializableObject
{
    readonly SavedField<bool> isBought = saved.Bool("is_bought").Optional();
    readonly SavedField<bool> discovered = saved.Bool("discovered", !description.NeedDiscover).Optional();

    public event ResearchHandler? OnBuy;

    public event ResearchHandler? OnClear;

    public event ResearchHandler? OnDiscover;

    public ResearchDescription Description => description;

    /// <summary>True once the player has learned it.</summary>
    public bool IsBought => isBought.Value;

    /// <summary>True if it is visible to the player.</summary>
    public bool Discovered => discovered.Value;

    public bool Check(IEntity player) =>
        !IsBought && description.Requirement.Check(player) && description.Price.Check(player, Arguments.None);

    /// <summary>Learns the research without checking the requirement or price.</summary>
    public void Buy(IEntity player)
    {
        isBought.Value = true;
        description.Price.Pay(player, Arguments.None);
        description.Reward.Award(player);
        OnBuy?.Invoke(this);
    }

    public void Discover(IEntity player)
    {
        discovered.Value = true;
        description.Reward.Award(player);
        OnDiscover?.Invoke(this);
    }

    /// <summary>Checks whether the research can be unlearned. Starting researches cannot.</summary>
    public bool CheckClear(IEntity player) =>
        !description.StartRequirement.Check(player) && description.Requirement.Check(player);

    public void Clear(IEntity player)
    {
        isBought.Value = false;
        description.ClearReward.Award(player);
        OnClear?.Invoke(this);
    }

    public void Serialize(ISerializeWriter writer) => saved.Write(writer);
}
