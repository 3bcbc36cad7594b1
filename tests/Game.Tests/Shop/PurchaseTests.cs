/*
 * Checks that a bought order is delivered once and its use recorded on the server once, whatever
 * fails in between. The test class plays the server and the save manager, while SavedGame runs the
 * saves over a folder. Start boots a run from that folder, BuyItem or recovery delivers goods, and
 * Play pushes saves through so that uses can be reported. The folder, the preferences and
 * serverUses outlive a restart, whereas run, transactions and store are rebuilt by it. The pouch
 * pays reward c, so "0 0 1" in Got means one delivery.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Values;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Persistence;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Purchases;
using Emberhold.Game.Tests.Persistence;
using Emberhold.Platform.Preferences;
using Xunit;

namespace Emberhold.Game.Tests.Shop;

public sealed class PurchaseTests : ShopFixture, IServerRequestSender, IPlayerSaveManager
{
    const string Order = """{"pouch": {"o1": 5}}""";

    readonly string folder = SavedGame.NewFolder();
    readonly PreferenceStore preferences = new();
    /// <summary>
    /// What the fake server has recorded as used, by order id. Start hands a copy of it to the next
    /// run as the server's transactions.
    /// </summary>
    readonly DataNode serverUses = [];
    SavedGame? run;
    TransactionManager transactions = null!;
    LocalStore store = null!;
    string useResponse = "ok";
    (string Reason, bool ReachesServer)? nextUseFailure;
    /// <summary>
    /// The order that the server recorded although its answer was lost. A retry for it is answered
    /// as usual but not recorded again.
    /// </summary>
    string? unansweredOrder;
    int useRequests;

    string IPlayerSaveManager.Uid => "me";

    public override void Dispose()
    {
        run?.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData(false, false, false, 0, 0)]
    [InlineData(false, true, false, 1, 1)]
    [InlineData(true, false, false, 1, 0)]
    [InlineData(true, true, false, 1, 0)]
    [InlineData(false, false, true, 0, 0)]
    [InlineData(false, true, true, 0, 1)]
    [InlineData(true, false, true, 0, 0)]
    [InlineData(true, true, true, 0, 0)]
    public void RecoveryGrantsAndReportsWhatIsMissing(bool used, bool unused, bool applied, int granted, int reported)
    {
        // Goods are granted when the server knows the order, used or unused, and the save has not
        // applied it. A report is sent when the order is unused and not also listed as used. So
        // unused and applied together give no goods but still one report.
        Start(
            Node($$"""{"transactions": {{Set(used)}}, "unused_transactions": {{Set(unused)}} }"""),
            Node($$"""{"transactions": {{Set(applied)}} }""")
        );
        Play();

        Assert.Equal(($"0 0 {granted}", reported), (Got, serverUses.Count));
        Assert.Equal(used || unused || applied, transactions.Transactions.WasUsed("pouch"));
        Assert.False(transactions.Transactions.WasUsed("bundle"));

        static string Set(bool hasOrder) => hasOrder ? Order : "{}";
    }

    [Theory]
    [InlineData("disconnect", false, false)]
    [InlineData("disconnect", false, true)]
    [InlineData("disconnect", true, false)]
    [InlineData("disconnect", true, true)]
    [InlineData("timeout", false, false)]
    [InlineData("timeout", true, true)]
    public void DroppedUseReportNeitherLosesNorDoublesTheOrder(string reason, bool reachesServer, bool restarts)
    {
        Start();
        nextUseFailure = (reason, reachesServer);
        store.BuyItem("pouch", static _ => { });
        Play();
        Assert.Contains(Game.TakeReports(), report => report.Contains($"error with value = '\"{reason}\"'"));
        // After the lost answer the client doesn't count the order as used, even when the server
        // already does; the retry has to bring the two together.
        Assert.Equal((0, reachesServer ? 1 : 0), (transactions.Transactions.UsedTransaction.Count, serverUses.Count));

        if (restarts)
            Start();
        // Asks for another upload, because the use is reported again in the wake of a save.
        CryptoManager.ScheduleSendSaveToServer();
        Play();
        Assert.Equal(("0 0 1", 1, 1), (Got, transactions.Transactions.UsedTransaction.Count, serverUses.Count));

        Start();
        Play();
        Assert.Equal(("0 0 1", 1), (Got, serverUses.Count));
    }

    [Theory]
    [InlineData("{", 0)]
    [InlineData("[]", 0)]
    [InlineData("""{"local.1": "no longer sold", "local.2": "pouch"}""", 1)]
    public void UnusableOpenOrdersDoNotCloseTheShop(string orders, int delivered)
    {
        // Written before Start, because the store built there works on these preferences. In the
        // last row the unknown item is passed over and the pouch beside it is still delivered.
        preferences.SetText($"store.orders.{Player.Uid}", orders);
        Start();
        Play();
        Assert.Equal($"0 0 {delivered}", Got);
        store.BuyItem("pouch", static _ => { });
        Play();
        Assert.Equal($"0 0 {delivered + 1}", Got);
        Game.TakeReports();
    }

    [Theory]
    [InlineData("none")]
    [InlineData("reward throws")]
    [InlineData("upload lost")]
    [InlineData("use lost")]
    public void InterruptedOrderIsDeliveredOnceAfterARestart(string interruption)
    {
        Start();
        Break(interruption == "reward throws");
        if (interruption == "upload lost")
            run!.Respond = () => new TaskCompletionSource<SocketRequestResult>().Task;
        if (interruption == "use lost")
            useResponse = "socket_error";
        var outcome = new TaskCompletionSource<PurchaseOutcome>();
        store.BuyItem("pouch", outcome.SetResult);
        // A purchase counts as completed once its goods are given, even if the upload or the use
        // report is lost later; a failing reward leaves it pending.
        Assert.Equal(
            interruption == "reward throws" ? PurchaseOutcome.Pending : PurchaseOutcome.Completed,
            run!.Finish(outcome.Task)
        );
        Assert.Empty(serverUses);
        Play();
        Assert.Equal(interruption == "none" ? 1 : 0, serverUses.Count);
        Assert.Equal(interruption == "reward throws", Game.TakeReports().Count > 0);

        useResponse = "ok";
        Break(false);
        // The second restart shows that the order settled by the first is neither delivered nor
        // reported again. The hanging Respond belonged to the old run, so it needs no reset.
        for (var restarts = 0; restarts < 2; restarts++)
        {
            Start();
            Play();
            Assert.Equal(("0 0 1", 1), (Got, serverUses.Count));
        }
    }

    [Fact]
    public void UseIsReportedOnlyAfterTheSaveWithTheGoodsIsConfirmed()
    {
        Start();
        var older = new TaskCompletionSource<SocketRequestResult>();
        // Holds back the answer to a save that was started before the purchase and so doesn't
        // contain its goods.
        run!.Respond = () => older.Task;
        run.Finish(run.Saves.StartSaveAsync(forceAwait: true));
        CryptoManager.ScheduleSendSaveToServer();
        run.Advance(11);
        var outcome = new TaskCompletionSource<PurchaseOutcome>();
        store.BuyItem("pouch", outcome.SetResult);
        Assert.Equal(PurchaseOutcome.Completed, run.Finish(outcome.Task));

        // Later uploads are answered at once, so from here the older save alone is being tested.
        run.Respond = () => Task.FromResult(new SocketRequestResult(true, "ok", ""));
        older.SetResult(new(true, "ok", ""));
        run.Advance(1);
        // Confirming the older save must not release the report: one save was sent and no use
        // requested. The report follows in Play, once a save with the goods has gone through.
        Assert.Equal((1, 0), (run.Sent.Count, useRequests));
        Play();
        Assert.Equal((1, 1), (useRequests, serverUses.Count));
    }

    [Fact]
    public void ReloadedPlayerKeepsPurchases()
    {
        Start();
        transactions.Transactions.OnUsedTransaction += static _ => throw new InvalidOperationException("Broken");
        var outcome = new TaskCompletionSource<PurchaseOutcome>();
        store.BuyItem("pouch", outcome.SetResult);
        Assert.Equal(PurchaseOutcome.Completed, run!.Finish(outcome.Task));
        // The reload below happens while the use is still unreported, so the pending order has to
        // survive in the data passed to LoadTransactions.
        Assert.Empty(serverUses);

        transactions.LoadTransactions(
            Player,
            transactions.Transactions.ToServerData(),
            new DataNode { ["transactions"] = transactions.Transactions.ClientAppliedTransactions.ToNode() }
        );
        Play();

        Assert.True(transactions.Transactions.WasUsed("pouch"));
        Assert.Equal(("0 0 1", 1, 1), (Got, transactions.Transactions.Count, serverUses.Count));
        Assert.Single(Game.TakeReports());
    }

    [Fact]
    public void BuyingAgainWhileAnOrderIsOwedDeliversItOnce()
    {
        Start();
        Break();
        store.BuyItem("pouch", static _ => { });
        Play();
        Assert.NotEmpty(Game.TakeReports());
        Break(false);
        // The first order is still owed because its reward threw. Buying the same item again
        // settles it instead of opening a second one, so a single pouch is given and reported.
        store.BuyItem("pouch", static _ => { });
        Play();
        Start();
        Play();
        Assert.Equal(("0 0 1", 1), (Got, serverUses.Count));
    }

    [Fact]
    public void OrderThatIsDeliveredAgainAfterItsReportCountsOnce()
    {
        Start();
        for (var delivery = 0; delivery < 2; delivery++)
        {
            // Delivering a known order again still returns true, so the caller sees success, but
            // adds neither goods nor a second record.
            Assert.True(run!.Finish(transactions.Deliver("pouch", "o1", isRecovery: true)));
            Play();
        }
        Assert.Equal(("0 0 1", 1, 1), (Got, transactions.Transactions.Count, serverUses.Count));
    }

    [Fact]
    public void UnverifiableOrderIsReportedThreeTimes()
    {
        Start();
        useResponse = "unknown_transaction";
        store.BuyItem("pouch", static _ => { });
        // Five rounds give more chances than the client takes: it stops asking after three
        // requests for the order.
        for (var i = 0; i < 5; i++)
        {
            CryptoManager.ScheduleSendSaveToServer();
            Play();
        }
        Assert.Equal(3, useRequests);
    }

    [Theory]
    [InlineData("""{"result": "predicted"}""", "", UseResponseClass.Success)]
    [InlineData("""{"result": "OK"}""", "", UseResponseClass.TransientRetry)]
    [InlineData("[]", """{"error": "wrong_params"}""", UseResponseClass.TerminalNoRetry)]
    [InlineData("", """{"error": "unknown_transaction"}""", UseResponseClass.AmbiguousRetry)]
    public void ClassifiesResponses(string result, string error, UseResponseClass expected) =>
        Assert.Equal(
            expected,
            TransactionUseResponseClassifier.Classify(new(false, result, error), isAlreadyUsed: false)
        );

    void ISerializableObject.Serialize(ISerializeWriter writer) => Player.Serialize(writer);

    Task<SocketRequestResult> IServerRequestSender.SendRequestAsync(
        string requestId,
        IReadOnlyDictionary<string, string> parameters
    )
    {
        useRequests++;
        // The pattern matches just when a failure is set. It is cleared at once, so one request
        // fails and the retry gets a normal answer.
        if (nextUseFailure is var (reason, reachesServer))
        {
            nextUseFailure = null;
            if (reachesServer)
                serverUses.Add(unansweredOrder = parameters["order_id"], 5L);
            var result = new TaskCompletionSource<SocketRequestResult>();
            // The failure passes through the game's own request type, so the result has the form
            // that a real dropped request would give.
            var request = new TransactionUseSocketRequest(parameters, result.SetResult);
            request.Callbacks.Fail(new StringValue(reason));
            request.CallFinish();
            return result.Task;
        }
        if (useResponse == "ok" && parameters["order_id"] != unansweredOrder)
            serverUses.Add(parameters["order_id"], 5L);
        return Task.FromResult(new SocketRequestResult(true, $$"""{"result": "{{useResponse}}"}""", ""));
    }

    /// <summary>Boots from the disk, dropping whatever the previous run held in memory.</summary>
    void Start(DataNode? server = null, DataNode? save = null)
    {
        run?.Dispose();
        run = new SavedGame(folder);
        // A new player is loaded if the folder has no save yet. The copy keeps the run from
        // changing the shared NewPlayerNode.
        Load((run.Loaded ?? Game.References.NewPlayerNode).GetNode("player").Copy());
        transactions = new(run.Saves, this);
        // Without explicit arguments, the server data comes from the uses recorded so far and the
        // applied transactions from the loaded save.
        server ??= new DataNode { ["transactions"] = new DataNode { ["pouch"] = serverUses.Copy() } };
        transactions.LoadTransactions(Player, server, save ?? run.Loaded ?? []);
        run.Saves.SetSaveManagers(this, run.Locations, transactions);
        // Recovery has to finish before the store exists, so orders left by the last run are
        // settled before purchases are processed.
        Assert.Equal(TransactionResult.Success, run.Finish(transactions.RecoverTransactionsAsync(default)));
        store = new(this, transactions, preferences);
        store.MarkPurchaseProcessingReady();
    }

    void Play()
    {
        // One save is not enough for a test to settle: a use is reported after a confirmed save,
        // and its answer may need saving in turn. Several rounds, with time passing between them,
        // let such follow-up steps finish.
        for (var i = 0; i < 4; i++)
        {
            run!.Finish(run.Saves.StartSaveAsync(forceAwait: true));
            run.Advance(11);
        }
    }
}
