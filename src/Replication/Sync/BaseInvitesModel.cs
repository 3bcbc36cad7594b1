namespace Emberhold.Replication.Sync;

/// <summary>Stashes incoming invites until the UI takes them.</summary>
public abstract class BaseInvitesModel<T> : IListener
{
    const long PossibleLagCompensation = 4000;

    readonly List<T> stash = [];

    public event Action? InviteAdded;

    /// <summary>The lifetime to show, in milliseconds, which leaves time for the answer to reach the server.</summary>
    public long InviteDuration => RealInviteDuration - PossibleLagCompensation;

    public IReadOnlyList<T> StashedInvites => stash;

    protected abstract long RealInviteDuration { get; }

    public void ClearStash() => stash.Clear();

    public abstract void AddListener();

    public abstract void RemoveListener();

    protected void OnInviteAdded(T invite)
    {
        stash.Add(invite);
        InviteAdded?.Invoke();
    }
}
