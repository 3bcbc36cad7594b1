using System.Runtime.CompilerServices;
using Emberhold.Client.Ui.Questing;
using Emberhold.EndToEnd.Playthrough;
using Xunit;

namespace Emberhold.EndToEnd.Soak;

[Collection(nameof(PlaythroughTests))]
public sealed class LeakTests : IDisposable
{
    readonly DataFolder folder = new();

    public LeakTests()
    {
        using var session = new GameSession(folder.Path);
        new ArrivalChapter().Play(new ScriptedPlayer(session));
        session.Quit();
    }

    public void Dispose() => folder.Dispose();

    /// <summary>Static singletons keep the last session that used them, so the same one is played twice.</summary>
    [Fact]
    public void EndedSessionIsCollectedAfterTheNext()
    {
        var world = Watch(Play);

        Watch(Play);

        AssertCollected(world);

        object Play()
        {
            using var session = new GameSession(folder.Path);
            new ScriptedPlayer(session).WaitForScene();
            session.Quit();
            return session.World;
        }
    }

    [Fact]
    public void SceneIsCollectedAfterItIsLeft()
    {
        using var session = new GameSession(folder.Path);
        var player = new ScriptedPlayer(session);
        player.WaitForScene();
        var scene = Watch(() => player.Battle);
        HighlightAWidget(player);

        Reload(player, player.Game.RestartScene);

        AssertCollected(scene);
    }

    [Fact]
    public void PlayerIsCollectedAfterProgressIsReloaded()
    {
        // Logging in again closes the connection, which can drop an upload.
        using var session = new GameSession(folder.Path) { ExpectedErrors = InterruptionTests.DroppedRequests };
        var player = new ScriptedPlayer(session);
        player.WaitForScene();
        var model = Watch(() => player.Game.Player!);

        var login = player.Game.AuthenticationManager;
        login.OnGetData += player.Game.ReloadProgress;
        Reload(player, () => login.LoadProgress(login.UidSocket, player.Game.Player!.Auth));

        AssertCollected(model);
    }

    /// <summary>This reload ends on the map, which has no HUD to replace what that of the last scene held.</summary>
    [Fact]
    public void PlayerIsCollectedAfterStaticDataIsReloaded()
    {
        using var session = new GameSession(folder.Path);
        var player = new ScriptedPlayer(session);
        player.WaitForScene();
        var model = Watch(() => player.Game.Player!);

        Reload(player, player.Game.ReloadReferences);

        AssertCollected(model);
    }

    /// <summary>The highlight outlives the scene, and looks at all widgets around it.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static void HighlightAWidget(ScriptedPlayer player)
    {
        var highlighter = player.Game.UiAssistHighlighter;
        highlighter.HideAll();
        Assert.True(highlighter.Show(player.FindAll<UiAssistTarget>()[0]));
        player.Wait(0.5);
        highlighter.HideAll();
    }

    static void Reload(ScriptedPlayer player, Action start)
    {
        start();
        player.WaitUntil(() => !player.IsInScene);
        player.WaitForScene();
        player.Wait(1);
    }

    /// <summary>Not inlined, so that the caller's frame holds no reference to the target.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference Watch(Func<object> target) => new(target());

    static void AssertCollected(WeakReference reference)
    {
        // Timers and worker threads can hold on for a moment.
        for (var attempt = 0; attempt < 20 && reference.IsAlive; attempt++)
        {
            Thread.Sleep(100);
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        Assert.Null(reference.Target);
    }
}
