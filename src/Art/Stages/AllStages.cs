namespace Emberhold.Art.Stages;

public static class AllStages
{
    public static IReadOnlyList<Stage> List { get; } = [new ClearingStage(), new CharactersStage(), new WidgetsStage()];

    public static Stage? Find(string name) => List.FirstOrDefault(stage => stage.Name == name);
}
