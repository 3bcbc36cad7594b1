/*
 * Setup enters the play scene, clears its characters, starts the chosen quest if there is one, and
 * runs frames until the trail can be checked. The benchmark then repeats the same Frame method,
 * which moves the shared clock one step before each tick.
 */
using BenchmarkDotNet.Attributes;
using Emberhold.Art;
using Emberhold.Art.Stages;
using Emberhold.Benchmarks.Drawing;
using Emberhold.Client.App;
using Emberhold.Client.Ui.Questing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Art;

/// <summary>One frame at home while a trail leads to a raw material, using no-op GL functions.</summary>
[MemoryDiagnoser]
public class GuidanceBenchmarks
{
    readonly SteppedTime time = new();
    World world = null!;
    GameManager game = null!;

    /// <summary>A task that needs iron, or none.</summary>
    [Params("", "quest_11")]
    public string Quest { get; set; } = "";

    [GlobalSetup]
    public void SetUp()
    {
        world = new World(time);
        world.Graphics.Open(EmptyFunctions.Get);
        AllAssets.Register(world.Assets);
        game = PlayStage.CreateGame(world);
        var battle = PlayStage.Enter(game);
        battle.Character.SwitchConsumable(false);
        game.DayNightTimeManager.DayNightCycleSpeed = 0;
        // Loops over a copy, because removing from the collection while enumerating it could
        // throw.
        foreach (var animal in battle.Location.Characters.ToList())
            battle.Location.Characters.RemoveItem(animal);
        if (Quest != "")
        {
            game.Player!.Quests[Quest].Activate();
            game.StartQuests();
            game.QuestAssistService!.SwitchToLocationContext(
                new LocationQuestAssistContext(game, battle.QuestAssistView, battle.Location, battle.Character)
            );
        }
        for (var i = 0; i < 3000; i++)
            Frame();
        // Guards against measuring the wrong scene: with "" the right side is false, so a visible
        // trail throws; with "quest_11" it is true, so a missing trail throws.
        if (battle.QuestAssistView.GlowingPath.Object.Active != (Quest != ""))
            throw new InvalidOperationException("The trail is not as expected.");
    }

    [GlobalCleanup]
    public void End()
    {
        game.GameSceneManager.Dispose();
        world.Dispose();
    }

    [Benchmark]
    public void Frame()
    {
        time.Advance(FrameTime.Step);
        world.Tick();
    }
}
