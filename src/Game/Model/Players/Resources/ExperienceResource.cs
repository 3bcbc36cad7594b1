using System.Globalization;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Resources;

public delegate void ExperienceResourceHandler(IResource resource, int oldValue, int newValue);

/// <param name="overdraft">The amount in excess of the experience cap.</param>
public delegate void ExperienceResourceAmountHandler(double oldValue, double newValue, double overdraft);

public sealed class ExperienceLevelDescription(string id, DataNode node) : Description(id)
{
    /// <summary>The total experience at which this level ends.</summary>
    [DslField("experience")]
    public int ExperienceAmount { get; } = node.GetInt("experience");

    /// <summary>Awarded on completing this level.</summary>
    public IReward Reward { get; } = node.TryGetDescription<IReward>("reward");
}

public sealed class ExperienceResourceDescription : ResourceDescription
{
    public ExperienceResourceDescription(string id, DataNode node)
        : base(id, node)
    {
        Levels =
        [
            .. node.GetNodeList("levels")
                .Select((level, i) => new ExperienceLevelDescription(i.ToString(CultureInfo.InvariantCulture), level)),
        ];
        Modifier = node.GetAmount("modifier");
        MaxExperienceAmount =
            Levels.Count >= 2
                ? Levels[^2].ExperienceAmount
                : throw new ArgumentException($"\"{id}\" needs two levels or more.");
    }

    /// <summary>The last level cannot be completed.</summary>
    public List<ExperienceLevelDescription> Levels { get; }

    /// <summary>Multiplier applied by experience rewards.</summary>
    public IAmount Modifier { get; }

    public double MaxExperienceAmount { get; }
}

/// <summary>Experience and level. Callers that add experience must call <see cref="LevelUp"/> themselves.</summary>
public sealed class ExperienceResource : Resource<ExperienceResourceDescription>
{
    double experience;

    public ExperienceResource(string id, ExperienceResourceDescription description, SavedFields saved)
        : base(id, description, saved)
    {
        experience = saved.Double("experience").Of(() => experience);
        CurrentLevelIndex = RecountedLevelIndex;
    }

    public event ExperienceResourceHandler? LevelChanged;

    /// <summary>Raised on every write, even if the value is unchanged.</summary>
    public event ExperienceResourceAmountHandler? OnExperienceAmountChanged;

    public List<ExperienceLevelDescription> Levels => Description.Levels;

    public IAmount Modifier => Description.Modifier;

    public int CurrentLevelIndex { get; private set; }

    /// <summary>The level index for the current experience; -1 if beyond the table.</summary>
    public int RecountedLevelIndex => Levels.FindIndex(level => level.ExperienceAmount > experience);

    /// <summary>The current level as players count it, from 1.</summary>
    public int Level => CurrentLevelIndex < 0 ? Levels.Count : CurrentLevelIndex + 1;

    /// <summary>Fraction of the current level that is done; 1 on the last level.</summary>
    public float LevelProgress
    {
        get
        {
            var (low, high) = (Level > 1 ? Levels[Level - 2].ExperienceAmount : 0, Levels[Level - 1].ExperienceAmount);
            return Level < Levels.Count && high > low ? (float)((experience - low) / (high - low)) : 1;
        }
    }

    public override bool IsDefault => false;

    public override double GetAmount() => experience;

    /// <summary>Returns the level index for an amount of experience, and the fraction of that level done.</summary>
    public (int Index, float Fraction) LevelAt(double amount)
    {
        amount = Math.Min(amount, Description.MaxExperienceAmount);
        var index = Levels.FindIndex(level => level.ExperienceAmount > amount);
        var start = index > 0 ? Levels[index - 1].ExperienceAmount : 0;
        return (index, (float)((amount - start) / (Levels[index].ExperienceAmount - start)));
    }

    /// <summary>Sets the level and awards every level completed on the way up.</summary>
    public void LevelUp(IEntity entity, int newLevelIndex, IArguments arguments)
    {
        var old = CurrentLevelIndex;
        CurrentLevelIndex = newLevelIndex;
        // The old index is -1 if the saved experience exceeds the current table.
        for (var i = Math.Max(old, 0); i < newLevelIndex; i++)
            Levels[i].Reward.AwardIsolated(entity, arguments);
        GameEventBus.Instance?.Publish(new LevelChangedEvent(Id, newLevelIndex));
        LevelChanged?.Invoke(this, old, newLevelIndex);
    }

    protected override void Set(double value)
    {
        var old = experience;
        var maximum = Description.MaxExperienceAmount;
        experience = Math.Min(value, maximum);
        if (old != experience)
            CallAmountChanged(old, experience);
        OnExperienceAmountChanged?.Invoke(old, experience, Math.Max(value - maximum, 0));
    }
}
