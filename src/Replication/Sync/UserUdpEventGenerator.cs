using Emberhold.Framework.Values;
using Emberhold.Game.Net.Session;
using Emberhold.Replication.Ecs;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Sync;

/// <summary>Applies the user connection's requests to the sync models.</summary>
public sealed class UserUdpEventGenerator : UdpEventGenerator
{
    readonly SyncModels models;
    readonly Migrations migrations;
    bool isFirstWhole = true;
    int migrationVersion;

    public UserUdpEventGenerator(
        IUdpWrapper wrapper,
        SyncModels models,
        IReferences references,
        SyncCheckerModel syncChecker,
        Migrations migrations
    )
        : base(wrapper)
    {
        this.models = models;
        this.migrations = migrations;
        migrations.Register(
            1,
            new RemoveUnknownFieldsMigration(references.Get<IEntityDescription>("entities"), syncChecker)
        );
    }

    protected override void RequestHandle(IValue value)
    {
        switch (value[0].AsString())
        {
            case "whole":
                ApplyWhole(value[1][1]);
                break;
            case "inventories":
                models.UserInventoriesUpdater?.From(value[1]);
                break;
            case "diff":
                ApplyDiff(ApplyMigration(value[1])[0]);
                break;
            case "restart":
                models.RestartTimeModel.SetRestartTime(value[1].AsLong());
                break;
            case "delayed_response":
                models.DelayedResponseModel.AddResponse(value[1].AsLong(), new(value[2].AsBool(), value[3]));
                break;
        }
    }

    protected override void DisconnectHandle() => models.UserModel?.Disconnect();

    protected override void CloseHandle(string reason)
    {
        ClientLogger.Log(LogChannel.SyncReceive, "OnUserClosed reason: " + reason);
        DisconnectHandle();
    }

    IValue ApplyMigration(IValue state) => migrations.Migrate(state, migrationVersion);

    void ApplyWhole(IValue state)
    {
        migrationVersion = state[0].TryGetNode("migration_version").AsInt(0);
        state = ApplyMigration(state);
        models.UserUpdater?.From(state[0]);
        models.UserBattleUpdater?.From(state[1]);
        models.UserModel?.Whole(isFirstWhole);
        isFirstWhole = false;
        models.UserModel?.AfterUpdate();
    }

    void ApplyDiff(IValue diff)
    {
        if (!diff.IsNull)
        {
            models.UserUpdater?.Update(diff);
            models.UserModel?.Diff();
        }
        models.UserModel?.AfterUpdate();
    }
}
