using Emberhold.Art.Pets;
using Emberhold.Platform.Assets;

namespace Emberhold.Art.Construction;

/// <summary>All structure models, by grade id or furniture id. The roof tile is "roof".</summary>
public static class StructureModels
{
    public const float WallHeight = ShellModels.WallHeight;

    const string IconPath = "Icons/Structures/";
    const float IconSize = 96;

    public static IReadOnlyDictionary<string, StructureModel> All { get; } =
        ShellModels
            .All.Concat(HouseholdModels.All)
            .Concat(TrapModels.All)
            .Concat(StationModels.All)
            .Concat(JunkModels.All)
            .Concat(SledgeModels.All)
            .Concat([KennelModels.Kennel, KennelModels.TrappersPost, FestiveTree.Model])
            .Concat(ForgeModels.All)
            .Concat(OrnamentModels.All)
            .ToDictionary(model => model.Id);

    public static StructureModel Roof => All["roof"];

    /// <summary>The models that are also items. Their icons are registered with the other items.</summary>
    public static IEnumerable<StructureModel> Furniture =>
        All.Values.Where(model => model.Id.StartsWith("furniture_", StringComparison.Ordinal));

    public static void Register(AssetLibrary assets)
    {
        StructureTemplates.Register(assets);
        foreach (var model in All.Values.Except(Furniture))
            assets.Add(IconPath + model.Id, () => model.DrawIcon(IconPath + model.Id, IconSize));
    }
}
