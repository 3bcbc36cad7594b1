namespace Emberhold.Client.App;

/// <summary>
/// First update of every frame: network, saves, clock, tick engine and timers. Gameplay does not advance while loading,
/// disconnected or minimised.
/// </summary>
public sealed class GameLoop(GameManager manager)
{
    readonly InputKeyListener keyListener = new(manager);

    public void Update(float frameTime)
    {
        manager.RequestManager.OnUpdate();
        manager.CryptoManager.OnUpdate();
        manager.PlayersManager.OnUpdate();
        if (!manager.LoadCompleted)
            keyListener.UpdateWhileLoading();
        if (
            !manager.LoadCompleted
            || manager.World.Time.IsStopped
            || manager.RequestManager.NetworkStatusController is not { IsActiveConnection: true }
        )
            return;
        var context = manager.Context;
        var tsNow = context.TsNow!;
        var previousNow = tsNow.Now;
        tsNow.Update(frameTime, manager.Engine.InPause);
        manager.Engine.Update(Math.Min(tsNow.Now - previousNow, frameTime));
        context.Timers!.Update();
        context.PlayTimers!.Update();
        keyListener.Update();
    }
}
