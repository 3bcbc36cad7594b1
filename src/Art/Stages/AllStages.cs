using Emberhold.Art.Actors;

namespace Emberhold.Art.Stages;

public static class AllStages
{
    public static IReadOnlyList<Stage> List { get; } =
    [
        new BodiesStage(),
        new ShoreStage(),
        new GatherablesStage(),
        new CharactersStage(),
        .. FigureStage.List,
        new ItemsStage(),
        new CrowdStage(),
        new WidgetsStage(),
        new ModelsStage(),
        .. LocationStage.List,
        .. PlayStage.List,
        .. HudStages.List,
        .. DialogStages.List,
        .. LoadingStages.List,
        .. PaintingStages.List,
    ];

    public static Stage? Find(string name) =>
        List.FirstOrDefault(stage => stage.Name == name) ?? LocationStage.Parse(name);
}
