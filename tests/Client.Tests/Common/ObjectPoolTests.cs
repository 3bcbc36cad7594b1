/*
 * Checks the pools that lend out and take back scene objects. AddScene builds a scene with one
 * pool group and registers it with the ObjectsCacheManager, Take borrows an Arrow from it, and
 * Dispose on the arrow gives it back. Arrows are numbered as they are created, so a name tells
 * whether an item was reused or made anew.
 */
using System.Numerics;
using Emberhold.Client.Common.Pools;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public sealed class ObjectPoolTests : IDisposable
{
    readonly TestWorld test = new();
    readonly ObjectsCacheManager pools;
    int created;

    public ObjectPoolTests()
    {
        test.World.Assets.AddTemplate(
            "Fight/arrow",
            () =>
            {
                var arrow = new SceneObject($"arrow {++created}");
                arrow.AddComponent<Arrow>();
                return arrow;
            }
        );
        // The manager lives in the permanent scene, so it outlasts the scenes whose pools it
        // holds.
        pools = test.World.Permanent.Create("game").AddComponent<ObjectsCacheManager>();
    }

    sealed class Arrow : PoolItemController
    {
        public override void Prepare() => Object.Active = false;
    }

    public void Dispose() => test.Dispose();

    [Fact]
    public void ReusesItemsFifoAndIgnoresDoubleRelease()
    {
        AddScene();
        var (one, two) = (Take(), Take());
        two.Object.SetParent(test.World.Permanent.Create("target"));
        two.Dispose();
        // If this put the arrow into the queue again, a later Take would hand out "arrow 2" twice
        // and "arrow 3" would never be made.
        two.Dispose();
        one.Dispose();
        // Returning the arrow also moves it from its target back under the pool's own object.
        Assert.Equal("pools", two.Object.Parent!.Name);
        string[] names = [Take().Object.Name, Take().Object.Name, Take().Object.Name];
        Assert.Equal(["arrow 2", "arrow 1", "arrow 3"], names);
        Assert.False(two.Object.Active);
    }

    [Fact]
    public void ItemsDoNotLeakIntoNextScenePool()
    {
        var forest = AddScene();
        var (left, kept, returned) = (Take(), Take(), Take());
        returned.Dispose();
        // Moving this arrow to the permanent scene lets it survive the unload, while left goes
        // down with its scene.
        kept.Object.MoveTo(test.World.Permanent);
        pools.Remove(CacheType.Object);
        test.World.Unload(forest);
        Assert.False(pools.Contains(CacheType.Object, "arrow"));
        Assert.True(kept.Exists());

        AddScene();
        // Both arrows come from the removed pool, and left no longer exists. Neither may enter the
        // new pool: kept is destroyed instead, and the next Take has to create "arrow 4".
        left.Dispose();
        kept.Dispose();
        test.Tick();
        Assert.False(kept.Exists());
        Assert.Equal("arrow 4", Take().Object.Name);
    }

    [Fact]
    public void RemovingPoolsAfterReinitIsSafe()
    {
        AddScene();
        pools.Init(null!);
        Assert.False(pools.Contains(CacheType.Object, "arrow"));
        // Init has already dropped the pools, so there is nothing left to remove and the call must
        // simply pass.
        pools.Remove(CacheType.Object);
        AddScene();
        Assert.Equal("arrow 1", Take().Object.Name);
    }

    [Fact]
    public void LocalPoolKeepsParentAndAppliesOffset()
    {
        AddScene(isLocal: true);
        var arrow = Take();
        var hand = test.World.Scene.Create("hand");
        arrow.Object.SetParent(hand);
        arrow.Dispose();
        // A local pool leaves the returned item under its current parent, and the offset becomes
        // its local position there.
        Assert.Equal((hand, Vector3.One), (arrow.Object.Parent, arrow.Transform.LocalPosition));
    }

    Arrow Take() => pools.Take<Arrow>(CacheType.Object, "arrow");

    Emberhold.Platform.Scenes.Scene AddScene(bool isLocal = false)
    {
        var scene = test.World.AddScene("scene");
        var group = new ObjectsCacheItem
        {
            Cache = [new ObjectPoolController("arrow", "Fight/arrow") { IsLocalPool = isLocal, Offset = Vector3.One }],
        };
        scene.Create("pools").AddComponent(group);
        group.FillScreenPool();
        pools.Add(CacheType.Object, group);
        return scene;
    }
}
