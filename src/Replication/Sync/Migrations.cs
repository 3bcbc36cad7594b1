using Emberhold.Framework.Values;
using Emberhold.Replication.Ecs;

namespace Emberhold.Replication.Sync;

/// <summary>Rewrites a state from a newer server into a form that this client can read.</summary>
public interface IMigration
{
    IValue Process(IValue value);
}

public sealed class Migrations
{
    readonly SortedList<int, IMigration> migrations = [];

    public void Register(int version, IMigration migration) => migrations.Add(version, migration);

    /// <summary>Runs the migrations up to the state's version, newest first.</summary>
    public IValue Migrate(IValue value, int version) =>
        migrations
            .Where(entry => entry.Key <= version)
            .Reverse()
            .Aggregate(value, (state, entry) => entry.Value.Process(state));
}

public sealed class SyncCheckerModel
{
    /// <summary>True if client and server have the same entity descriptions.</summary>
    public bool IsSyncAllow { get; set; }
}

/// <summary>Drops the fields that this client's entity descriptions do not declare.</summary>
public sealed class RemoveUnknownFieldsMigration(
    IReadOnlyCollection<IEntityDescription> descriptions,
    SyncCheckerModel syncChecker
) : IMigration
{
    public IValue Process(IValue value) =>
        syncChecker.IsSyncAllow
            ? value
            : new ListValue([.. UserEntities.Ids.Take(4).Select((id, i) => Filter(value[i], descriptions[id]))]);

    static DictionaryValue Filter(IValue entity, IEntityDescription description) =>
        new(new(entity.TryAsDictionary().Where(entry => description.Fields.Contains(entry.Key))));
}
