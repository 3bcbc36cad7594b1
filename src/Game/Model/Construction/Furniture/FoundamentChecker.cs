using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Construction.Furniture;

/// <summary>Decides which ground a piece of furniture may stand on.</summary>
public interface IFoundamentChecker
{
    /// <param name="foundament">Null for bare ground.</param>
    bool Check(GradeableBuilding? foundament);
}

/// <summary>Bare ground only.</summary>
public sealed class NoFoundamentChecker : IFoundamentChecker
{
    public NoFoundamentChecker(DataNode _) { }

    public bool Check(GradeableBuilding? foundament) => foundament is null;
}

/// <summary>A floor of at least the given level (grade index + 1).</summary>
public sealed class MinFoundamentChecker(DataNode node) : IFoundamentChecker
{
    public int MinimumLevelRequirement { get; } = node.GetInt("minimum_level_requirement");

    public bool Check(GradeableBuilding? foundament) => foundament?.GradeIndex + 1 >= MinimumLevelRequirement;
}

public sealed class AnyFoundamentChecker : IFoundamentChecker
{
    public AnyFoundamentChecker(DataNode _) { }

    public bool Check(GradeableBuilding? foundament) => true;
}

sealed class FoundamentCheckerTypes : TypeTable<IFoundamentChecker>
{
    public FoundamentCheckerTypes()
    {
        Add<NoFoundamentChecker>("empty");
        Add<MinFoundamentChecker>("min");
        Add<AnyFoundamentChecker>("any");
    }
}
