/*
 * Measures building the shop scene and connecting its dialogs to a running game, with or without
 * opening the shop. Build prepares one play scene that the runs share, and each run creates and
 * destroys its own shop objects.
 */
using BenchmarkDotNet.Attributes;
using Emberhold.Art;
using Emberhold.Art.Shop;
using Emberhold.Art.Stages;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Shop;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Interface;

/// <summary>The shop's share of a scene load, whose budget is 100 ms, and its first opening in a scene, which builds the tabs.</summary>
[MemoryDiagnoser]
public class ShopBenchmarks
{
    World world = null!;
    PlayScreens screens = null!;

    [GlobalSetup]
    public void Build()
    {
        world = new World(new SteppedTime());
        AllAssets.Register(world.Assets);
        screens = new PlayScreens(PlayStage.Enter(PlayStage.CreateGame(world)));
    }

    [GlobalCleanup]
    public void End()
    {
        screens.Game.GameSceneManager.Dispose();
        world.Dispose();
    }

    [Benchmark]
    public void Load() => Run(opens: false);

    [Benchmark]
    public void LoadAndOpen() => Run(opens: true);

    void Run(bool opens)
    {
        var (root, host) = (ShopScene.Build(), new DialogsController());
        root.MoveTo(world.Scene);
        // The host needs its dialogs before Init is called.
        host.Dialogs = root.GetComponent<ShopSceneController>()!.Dialogs;
        host.Init(screens.Game, null);
        if (opens)
            host.ShowDialog(ShopDialogController.Id, null);
        host.HideDialog();
        host.Dispose();
        // Removes the scene at once, since no tick follows in the run and leftover shops would
        // otherwise pile up in the shared world.
        root.DestroyNow();
    }
}
