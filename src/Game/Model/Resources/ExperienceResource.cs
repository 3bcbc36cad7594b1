using System.Globalization;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;
using Emberhold.Game.Model.Events;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Resources;

public delegate void ExperienceResourceHandler(IResource resource, int oldValue, int newValue);

/// <param name="overdraft">What was given beyond the most that can be had.</param>
public delegate void ExperienceResourceAmountHandler(double oldValue, double newValue, double overdraft);

public sealed class ExperienceLevelDescription(string id, DataNode node) : Description(id)
{
    /// <summary>The experience at which this level is over.</summary>
    [DslField("experience")]
    public int ExperienceAmount { get; } = node.GetInt("experience");

    /// <summary>For leaving this level.</summary>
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

    /// <summary>Nobody ever leaves the last one.</summary>
    public List<ExperienceLevelDescription> Levels { get; }

    /// <summary>Rewards multiply their experience by it.</summary>
    public IAmount Modifier { get; }

    public double MaxExperienceAmount { get; }
}

/// <summary>Experience and the level that it makes. Whoever adds some asks for the new level afterwards.</summary>
public sealed class ExperienceResource : Resource<ExperienceResourceDescription>
{
    double experience;

    public ExperienceResource(string id, ExperienceResourceDescription description, DataNode saved)
        : base(id, description)
    {
        experience = saved.GetDouble("experience");
        CurrentLevelIndex = RecountedLevelIndex;
    }

    public event ExperienceResourceHandler? LevelChanged;

    /// <summary>Comes with every write, also when nothing has changed.</summary>
    public event ExperienceResourceAmountHandler? OnExperienceAmountChanged;

    public List<ExperienceLevelDescription> Levels => Description.Levels;

    public IAmount Modifier => Description.Modifier;

    public int CurrentLevelIndex { get; private set; }

    /// <summary>The level to which the experience belongs by now; -1 beyond the table.</summary>
    public int RecountedLevelIndex => Levels.FindIndex(level => level.ExperienceAmount > experience);

    public override bool IsDefault => false;

    public override double GetAmount() => experience;

    /// <summary>Moves to another level and awards all that are left behind on the way up.</summary>
    public void LevelUp(IEntity entity, int newLevelIndex, IArguments arguments)
    {
        var old = CurrentLevelIndex;
        CurrentLevelIndex = newLevelIndex;
        // A save may hold more than the table of today, and then begins at -1.
        for (var i = Math.Max(old, 0); i < newLevelIndex; i++)
            Levels[i].Reward.Award(entity, arguments);
        GameEventBus.Instance?.Publish(new LevelChangedEvent(Id, newLevelIndex));
        LevelChanged?.Invoke(this, old, newLevelIndex);
    }

    public override void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("experience", experience);
        writer.WriteDictionaryEnd();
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
