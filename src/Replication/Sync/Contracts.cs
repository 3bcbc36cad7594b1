using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Replication.Ecs;

namespace Emberhold.Replication.Sync;

public interface IListener
{
    void AddListener();

    void RemoveListener();
}

/// <summary>Writes a replicated state into an entity. Supplied by the host.</summary>
public interface IUpdater
{
    /// <summary>Raised after a snapshot or delta has been applied.</summary>
    event Action? Updated;

    IEntity Entity { get; }

    void From(IValue value);

    void Update(IValue value);
}

/// <summary>Is told the kind of each replication step. Supplied by the host.</summary>
public interface IAbstractUserModel
{
    event Action? Inited;
    event Action? Updated;

    bool IsInited { get; }

    void Whole(bool isFirstWhole);

    void Diff();

    void Disconnect();
}

public interface IUserModel : IAbstractUserModel, IListener
{
    event Action? ExpBonusChanged;

    int Port { get; }
    int Index { get; }
    string Host { get; }
    string Token { get; }
    long ExpBonus { get; }

    void AfterUpdate();
}

/// <summary>A player's public handle: a name and a number that makes it unique.</summary>
public interface IClientTagModel : IListener
{
    /// <summary>Raised with the old and the new tag.</summary>
    event Action<string, string>? TagChanged;

    string Name { get; }
    int Index { get; }
    string BattleTag { get; }
}

public interface ITaggedModel : IIdentified
{
    IClientTagModel TagModel { get; }
}

/// <summary>Users that can be found by id or by tag.</summary>
public interface ITaggedLookup<T>
    where T : ITaggedModel
{
    int Count { get; }

    void Clear();

    bool ContainsKey(string id);

    bool ContainsTag(string battleTag);

    bool TryGetValue(string id, [MaybeNullWhen(false)] out T member);

    bool TryGetByTag(string battleTag, [MaybeNullWhen(false)] out T member);
}

public interface ITaggedDictionary<T> : ITaggedLookup<T>
    where T : ITaggedModel
{
    int TagCount { get; }

    T this[string id] { get; }

    void Add(T model);

    void Remove(T model);
}

public interface IBaseUsersModel<T> : ITaggedLookup<T>
    where T : ITaggedModel
{
    event Action? Inited;
    event Action? Cleared;
    event Action<T>? Added;
    event Action<T>? Removed;

    bool Contains(string name, int index);
}
