using System.Numerics;
using System.Runtime.CompilerServices;
using Emberhold.Art.Questing;
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Questing;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>The real play scene in a headless world. Any logged error fails the test.</summary>
sealed class PlayFixture : IDisposable
{
    readonly TestWorld test = new();
    readonly int thread = Environment.CurrentManagedThreadId;

    /// <param name="prepare">Changes the game before the scene starts.</param>
    /// <param name="data">Changes to the content; see <see cref="StageGame.Begin"/>.</param>
    public PlayFixture(Action<GameManager>? prepare = null, string? data = null)
    {
        RandomSource.World.Seed(1);
        Log.Written += OnLog;
        World.ReleasesAssets = false;
        AllAssets.Register(World.Assets);
        Game = PlayStage.CreateGame(World, data);
        prepare?.Invoke(Game);
        PlayStage.Enter(Game);
        Run(0.1);
    }

    public World World => test.World;

    public GameManager Game { get; }

    public BattleController Battle => (BattleController)Game.GameSceneManager.CurrentScene!.SceneController!;

    public LocationQuestAssistContext GuidanceContext =>
        new(Game, Battle.QuestAssistView, Battle.Location, Battle.Character);

    /// <summary>The id of the widget to which the guidance points, or null.</summary>
    public string? MarkedWidget => Game.UiAssistHighlighter.ActiveTarget?.Id;

    /// <summary>A test that expects errors must clear this.</summary>
    public List<string> Errors { get; } = [];

    public void Tick(double seconds) => test.Tick(seconds);

    public void Run(double seconds) => test.Run(seconds);

    /// <summary>Runs at 30 Hz until the condition holds, and fails if it does not within the time.</summary>
    public void RunUntil(
        Func<bool> isDone,
        double seconds = 8,
        [CallerArgumentExpression(nameof(isDone))] string what = ""
    )
    {
        for (; seconds > 0 && !isDone(); seconds -= 1 / 30.0)
            Tick(1 / 30.0);
        Assert.True(isDone(), $"Timed out waiting for {what}");
    }

    /// <summary>Returns whether a text of the place or its HUD reads exactly so.</summary>
    public bool IsShown(string text) =>
        Battle.Object.GetComponentsInChildren<CustomText>().Exists(shown => shown.Text == text);

    public void Press(Key key, double seconds = 0.1)
    {
        World.Input.Press(key);
        Run(seconds);
        World.Input.Release(key);
    }

    /// <summary>Moves the player and lets the triggers notice.</summary>
    public void Teleport(Vector3 position)
    {
        Battle.Character.SetPosition(position, sendEvent: true, strictConfirm: true);
        Run(0.2);
    }

    /// <summary>Leaves the place and comes back. Nothing has been shown when this returns.</summary>
    public void Revisit()
    {
        Game.GameSceneManager.UnloadScene();
        RunUntil(() => !Game.GameSceneManager.IsSwitching);
        PlayStage.Enter(Game);
    }

    public void AddObstacle(Vector3 position, Vector3 size)
    {
        var obstacle = World.Scene.Create("obstacle");
        obstacle.Layer = Layers.Obstacle;
        obstacle.Transform.Position = position;
        obstacle.AddComponent(new BoxCollider { Size = size });
        obstacle.AddComponent(new NavigationObstacle { Size = size });
    }

    public void RemoveCharacters() =>
        Battle.Location.Characters.ToList().ForEach(Battle.Location.Characters.RemoveItem);

    /// <summary>Starts the quest chain with its guidance, and some of its later quests.</summary>
    public void StartQuests(params string[] ids)
    {
        Game.StartQuests();
        foreach (var id in ids)
            Game.Player!.Quests[id].Activate();
        RestartGuidance();
    }

    /// <summary>Starts the quest chain with its guidance at a step of the tutorial, such as "01_wood".</summary>
    public void StartTutorialAt(string step)
    {
        QuestStages.StartAt(Game, step);
        RestartGuidance();
    }

    /// <summary>Restarts the guidance, for quests that were started after the scene.</summary>
    public void RestartGuidance() => Game.QuestAssistService!.SwitchToLocationContext(GuidanceContext);

    public void Dispose()
    {
        Game.GameSceneManager.Dispose();
        Log.Written -= OnLog;
        test.Dispose();
        Assert.True(Errors.Count == 0, string.Join('\n', Errors.Distinct()));
    }

    void OnLog(LogLevel level, string text)
    {
        if (level >= LogLevel.Error && Environment.CurrentManagedThreadId == thread)
            Errors.Add(text);
    }
}
