using Emberhold.Client.App;
using Emberhold.Client.Ui.Customization;
using Emberhold.Client.Ui.DailySupply;
using Emberhold.EndToEnd.Playthrough;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Soak;

[Collection(nameof(PlaythroughTests))]
public sealed class InterruptionTests : IDisposable
{
    /// <summary>Losing the connection fails a request in flight. It is sent again.</summary>
    internal static readonly string[] DroppedRequests =
    [
        "Request: '\"disconnect\"'",
        "TransactionUseSocketRequest error with value = '\"disconnect\"'",
    ];

    readonly DataFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void PlayGoesOnAtOnceAfterBeingMinimised()
    {
        using var session = Arrive(out var player);
        var (clock, time) = (player.Game.TsNow.Now, player.World.Time.Now);

        Minimise(player, seconds: 20);

        Assert.InRange(player.Game.TsNow.Now - clock, 0, 1);
        Assert.InRange(player.World.Time.Now - time, 0, 1);
        Assert.True(player.Game.RequestManager.NetworkStatusController!.IsActiveConnection);
        var serverTs = player.Game.RequestManager.ServerTs;
        player.WaitUntil(() => player.Game.RequestManager.ServerTs >= serverTs + 20);
    }

    [Fact]
    public void LosingTheConnectionWhileAnOrderIsReportedDeliversItOnce()
    {
        var (orders, reports, wasDropped, expected) = (0, 0, false, 0.0);
        using (var session = Arrive(out var player))
        {
            expected = Amber(player);
            Log.Written += OnLog;
            // The answer can win the race against the disconnect.
            while (!wasDropped && orders < 10)
            {
                player.Game.PaymentsManager.BuyItem("amber_pouch", static _ => { });
                (orders, expected) = (orders + 1, expected + 10);
                player.WaitUntil(() => reports == orders, 120);
                player.Game.RequestManager.BtlConnectManager!.Pause();
                player.Wait(1);
                player.Game.RequestManager.BtlConnectManager.Unpause();
                player.Wait(10);
                CryptoManager.ScheduleSendSaveToServer();
                player.WaitUntil(() => Redeemed(player) == orders, 120);
            }
            Log.Written -= OnLog;
            Assert.True(wasDropped);
            Assert.Equal(expected, Amber(player));
            session.Quit();
        }

        using var later = new GameSession(folder.Path);
        var returning = new ScriptedPlayer(later);
        returning.WaitForScene();
        returning.Wait(15);
        Assert.Equal((expected, orders), (Amber(returning), Redeemed(returning)));

        void OnLog(LogLevel level, string text)
        {
            reports += text == "request_use_transaction_send" ? 1 : 0;
            wasDropped |= text.Contains("TransactionUseSocketRequest error");
        }

        static double Amber(ScriptedPlayer player) => player.Game.Player!.Resource("donut").GetAmount();

        static int Redeemed(ScriptedPlayer player) => player.Game.TransactionManager.Transactions.UsedTransaction.Count;
    }

    [Fact]
    public void QuittingWhileHomeLoadsLeavesThePlayerAtHome()
    {
        using (var first = Arrive(out _))
            first.Quit();
        var isLoadingHome = false;
        Log.Written += OnLog;
        using (var second = new GameSession(folder.Path))
        {
            new ScriptedPlayer(second).WaitUntil(() => isLoadingHome);
            second.Quit();
        }
        Log.Written -= OnLog;

        using var third = new GameSession(folder.Path);
        var player = new ScriptedPlayer(third);
        player.WaitForScene();
        Assert.True(player.Battle.IsHome);

        void OnLog(LogLevel level, string text) => isLoadingHome |= text.StartsWith("SWITCH_LEVEL");
    }

    [Fact]
    public void QuittingWhileASnareIsLaidLosesNoSnare()
    {
        using (var first = Arrive(out var player))
        {
            player.Character.TaggedEquip["quick"].Add(player.Game.References.InventoryStacks["snare"].CreateStack(2));
            player.Wait(0.2);
            player.World.Input.Press(Key.Q);
            player.Wait(0.4);
            Assert.True(player.Character.States[StateIds.Busy].Activated);
            first.Quit();
        }

        using var second = new GameSession(folder.Path);
        var returning = new ScriptedPlayer(second);
        returning.WaitForScene();
        Assert.Equal(2, returning.Count("snare"));
    }

    [Fact]
    public void ControlsCheckLeavesTheAppearanceDialog()
    {
        using var session = Arrive(out var player);
        player.Game.ModelView.ModalDialogModelView.Open(CustomizationDialog.Id);

        new Monkey(player, new Random(1)).AssertControlsWork();

        Assert.Null(player.Game.DialogsManager.DialogsController.CurrentDialog);
    }

    [Fact]
    public void ControlsCheckTakesTheDailySupply()
    {
        using var session = Arrive(out var player);
        player.Game.Player!.BoolFlags[DailyLoginSupplyDialogStartup.TutorialCompleteFlagId].SetActive(true);
        player.Game.Player.Resources["tier"].SetAmount(1);
        Assert.True(player.Game.DailySupply.TryShowOnce());

        // Random clicks from this seed hit only the calendar's cells.
        new Monkey(player, new Random(20016)).AssertControlsWork();

        Assert.False(player.Game.PauseService.IsPaused);
    }

    /// <summary>It would pause the game under the death screen, whose keys then do nothing.</summary>
    [Fact]
    public void DailySupplyStaysAwayIfThePlayerDiesAsHomeLoads()
    {
        using var session = Arrive(out var player);
        player.Game.Player!.BoolFlags[DailyLoginSupplyDialogStartup.TutorialCompleteFlagId].SetActive(true);
        player.Game.Player.Resources["tier"].SetAmount(1);
        var left = player.Battle;
        left.Location.Leave();
        player.WaitUntil(() =>
            player.Game.GameSceneManager.CurrentScene?.SceneController
                is BattleController { IsSystemsWorking: true } home
            && home != left
        );
        player.Character.HarmSelf(1000);
        player.Wait(4);
        player.Press(Key.F);
        player.WaitUntil(() => !player.Character.IsDead);
    }

    static void Minimise(ScriptedPlayer player, double seconds)
    {
        player.World.Application.SetPaused(true);
        player.Wait(seconds);
        player.World.Application.SetPaused(false);
    }

    GameSession Arrive(out ScriptedPlayer player)
    {
        var session = new GameSession(folder.Path) { ExpectedErrors = DroppedRequests };
        player = new ScriptedPlayer(session);
        new ArrivalChapter().Play(player);
        return session;
    }
}
