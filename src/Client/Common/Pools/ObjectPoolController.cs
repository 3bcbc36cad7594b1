using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Pools;

/// <summary>Object pool for one template. Grows on demand and never shrinks by itself.</summary>
public sealed class ObjectPoolController(string key, string templatePath) : IDisposable
{
    readonly Queue<PoolItemController> idle = [];

    public string Key => key;

    /// <summary>True once the scene that owns the pool has ended. Items in use can no longer be returned.</summary>
    public bool IsDisposed { get; private set; }

    /// <summary>Released items keep their parent and move to <see cref="Offset"/>.</summary>
    public bool IsLocalPool { get; init; }

    public Vector3 Offset { get; init; }

    /// <summary>Parent of idle items; defaults to the group's object.</summary>
    public SceneObject? Parent { get; set; }

    /// <summary>Instances prebuilt with the scene.</summary>
    public List<PoolItemController> Objects { get; init; } = [];

    public void Init(SceneObject parent)
    {
        Parent ??= parent;
        foreach (var item in Objects)
            idle.Enqueue(item);
    }

    /// <summary>Returns the longest-idle item, or a new one.</summary>
    public PoolItemController Take()
    {
        var item = TakeIdle() ?? Instantiate();
        item.Leave(this);
        return item;
    }

    public void Release(PoolItemController item)
    {
        if (IsDisposed || !Parent.Exists())
        {
            AnalyticsService.TrackClientError($"Pool {key} not found");
            item.Object.Destroy();
            return;
        }
        item.Prepare();
        if (IsLocalPool)
            item.Transform.LocalPosition = Offset;
        else
            item.Object.SetParent(Parent);
        idle.Enqueue(item);
    }

    /// <summary>Prewarms the pool.</summary>
    public void Add(int count)
    {
        for (; count > 0; count--)
            idle.Enqueue(Instantiate());
    }

    /// <summary>Destroys idle items.</summary>
    public void Remove(int count)
    {
        for (; count > 0 && TakeIdle() is { } item; count--)
            item.Object.Destroy();
    }

    /// <summary>Destroys idle items. Items in use are destroyed when released.</summary>
    public void Dispose()
    {
        IsDisposed = true;
        Remove(idle.Count);
    }

    PoolItemController? TakeIdle()
    {
        while (idle.TryDequeue(out var item))
            if (item.Exists())
                return item;
        return null;
    }

    PoolItemController Instantiate()
    {
        var template =
            World.Current.Assets.Find<Template>(templatePath)
            ?? throw new InvalidOperationException($"Pool {key} has no template '{templatePath}'");
        return template.Create<PoolItemController>(Parent!);
    }
}
