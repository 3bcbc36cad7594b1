using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Pools;

/// <summary>Copies of one template that wait to be used again. It makes one when none waits, and keeps them all.</summary>
public sealed class ObjectPoolController(string key, string templatePath) : IDisposable
{
    readonly Queue<PoolItemController> waiting = [];
    bool isDisposed;

    public string Key => key;

    /// <summary>What comes back stays where it hangs, at the offset.</summary>
    public bool IsLocalPool { get; init; }

    public Vector3 Offset { get; init; }

    /// <summary>What waits hangs below it; that of the group when none is given.</summary>
    public SceneObject? Parent { get; set; }

    /// <summary>Those that its scene was built with.</summary>
    public List<PoolItemController> Objects { get; init; } = [];

    public void Init(SceneObject parent)
    {
        Parent ??= parent;
        foreach (var item in Objects)
            waiting.Enqueue(item);
    }

    /// <summary>The one that waits longest.</summary>
    public PoolItemController Take()
    {
        var item = TakeWaiting() ?? Make();
        item.Leave(this);
        return item;
    }

    public void Release(PoolItemController item)
    {
        if (isDisposed || !Parent.Exists())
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
        waiting.Enqueue(item);
    }

    /// <summary>Makes some ahead of time.</summary>
    public void Add(int count)
    {
        for (; count > 0; count--)
            waiting.Enqueue(Make());
    }

    /// <summary>Forgets some that wait.</summary>
    public void Remove(int count)
    {
        for (; count > 0 && TakeWaiting() is { } item; count--)
            item.Object.Destroy();
    }

    /// <summary>What is in use stays so until it is given back.</summary>
    public void Dispose()
    {
        isDisposed = true;
        Remove(waiting.Count);
    }

    PoolItemController? TakeWaiting()
    {
        while (waiting.TryDequeue(out var item))
            if (item.Exists())
                return item;
        return null;
    }

    PoolItemController Make()
    {
        var template =
            World.Current.Assets.Find<Template>(templatePath)
            ?? throw new InvalidOperationException($"Pool {key} has no template '{templatePath}'");
        return template.Create<PoolItemController>(Parent!);
    }
}
