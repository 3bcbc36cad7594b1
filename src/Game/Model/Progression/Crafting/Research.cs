using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Progression.Crafting;

public delegate void ResearchHandler(Research research);

/// <summary>The player's state for one <see cref="ResearchDescription"/>.</summary>
public sealed class Research(ResearchDescription description, DataNode saved) : ISerializableObject
{
    public event ResearchHandler? OnBuy;

    public event ResearchHandler? OnClear;

    public event ResearchHandler? OnDiscover;

    public ResearchDescription Description => description;

    /// <summary>True once the player has learned it.</summary>
    public bool IsBought { get; private set; } = saved.GetBool("is_bought");

    /// <summary>True if it is visible to the player.</summary>
    public bool Discovered { get; private set; } = !description.NeedDiscover || saved.GetBool("discovered");

    public bool Check(IEntity player) =>
        !IsBought && description.Requirement.Check(player) && description.Price.Check(player, Arguments.None);

    /// <summary>Learns the research without checking the requirement or price.</summary>
    public void Buy(IEntity player)
    {
        IsBought = true;
        description.Price.Pay(player, Arguments.None);
        description.Reward.Award(player);
        RaiseAndMarkDirty(OnBuy);
    }

    public void Discover(IEntity player)
    {
        Discovered = true;
        description.Reward.Award(player);
        RaiseAndMarkDirty(OnDiscover);
    }

    /// <summary>Checks whether the research can be unlearned. Starting researches cannot.</summary>
    public bool CheckClear(IEntity player) =>
        !description.StartRequirement.Check(player) && description.Requirement.Check(player);

    public void Clear(IEntity player)
    {
        IsBought = false;
        description.ClearReward.Award(player);
        RaiseAndMarkDirty(OnClear);
    }

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        if (IsBought)
            writer.WriteKeyValue("is_bought", true);
        if (Discovered)
            writer.WriteKeyValue("discovered", true);
        writer.WriteDictionaryEnd();
    }

    void RaiseAndMarkDirty(ResearchHandler? handler)
    {
        handler?.Invoke(this);
        CryptoManager.MarkDirtyAndBumpVersion();
    }
}
