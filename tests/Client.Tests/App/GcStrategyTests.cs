/*
 * Checks when GcStrategy skips, unloads assets or collects, that unloading spares assets still in
 * use, and how often GCHelper collects on devices with little memory. The first test calls Decide
 * alone, while the others run a TestGame because their work extends over frames.
 */
using Emberhold.Client.App;
using Emberhold.Client.Unused;
using Xunit;

namespace Emberhold.Client.Tests.App;

public class GcStrategyTests
{
    [Theory]
    [InlineData(GcPoint.BootEngineInit, 400, 3, 500, GcAction.Skip)]
    [InlineData(GcPoint.BootEngineInit, 400, 3, 400, GcAction.UnloadAssets)]
    [InlineData(GcPoint.BootEngineInit, 400, 3, -1, GcAction.UnloadAssets)]
    [InlineData(GcPoint.SceneLoad, 0, 4, 100, GcAction.Skip)]
    [InlineData(GcPoint.SceneTransition, 0, 7, 9000, GcAction.Collect)]
    public void ActionDependsOnConfigurationAndFreeMemory(
        GcPoint point,
        float above,
        int action,
        float free,
        GcAction expected
    )
    {
        var isBoot = point == GcPoint.BootEngineInit;
        // The first pair of arguments serves boot and the second the scene points, so the values
        // under test go into the pair that the point reads. Free memory equal to the threshold
        // (400) still unloads, while 500 skips.
        var plan = isBoot ? new GcStrategy(above, action, 0, 4) : new GcStrategy(400, 3, above, action);
        Assert.Equal(expected, plan.Decide(point, free));
    }

    [Fact]
    public void UnloadKeepsReferencedAssets()
    {
        using var game = new TestGame();
        var created = 0;
        foreach (var path in (string[])["Used", "Unused"])
            game.World.Assets.Add(path, () => new object[++created * 10]);
        var used = game.World.Assets.Find<object[]>("Used");
        LoadAndDrop();
        _ = new GcStrategy(0, 3, 0, 4).CollectAt(GcPoint.BootEngineInit);
        game.Run(0.1);
        Assert.Same(used, game.World.Assets.Find<object[]>("Used"));
        Assert.Equal(2, created);
        // Each creation adds 10 to the length: "Used" was first with 10, the dropped "Unused" had
        // 20, and 30 proves it was built again.
        Assert.Equal(30, game.World.Assets.Find<object[]>("Unused")!.Length);

        // A separate frame, so that no register of the test method keeps the asset alive.
        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        void LoadAndDrop() => game.World.Assets.Find<object[]>("Unused");
    }

    [Theory]
    [InlineData(2000, 1)]
    [InlineData(1999, 6)]
    public void LowMemoryDevicesCollectRepeatedly(int memoryMb, int collections)
    {
        using var game = new TestGame();
        var system = new GameSystemInfo(memoryMb, 4);
        var before = GC.CollectionCount(2);
        GCHelper.CollectImmediate(system);
        var task = GCHelper.Collect(system);
        Assert.Equal(collections == 1, task.IsCompleted);
        game.Run(0.1);
        Assert.True(task.IsCompleted);
        // Both calls above collect, hence the factor 2. The margin of 3 allows for collections the
        // runtime starts by itself.
        Assert.InRange(GC.CollectionCount(2) - before, 2 * collections, 2 * collections + 3);
    }
}
