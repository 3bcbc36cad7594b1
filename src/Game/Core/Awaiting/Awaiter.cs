using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;

namespace Emberhold.Game.Core.Awaiting;

/// <summary>
/// An answer of a service outside the game, such as a permission, that comes when it comes. Whoever waits goes on inside the
/// call that completes it. The game's own flows are ordinary tasks.
/// </summary>
[AsyncMethodBuilder(typeof(AsyncBuilder<>))]
public interface IAwaiter<out T> : INotifyCompletion
{
    bool IsCompleted { get; }

    T GetResult();

    IAwaiter<T> GetAwaiter();
}

/// <summary>The side of whoever brings the answer.</summary>
public interface IDeferred<in T>
{
    void Complete(T result);

    void ThrowException(Exception exception);
}

public sealed class Awaiter<T> : IAwaiter<T>, IDeferred<T>
{
    Action? continuation;
    T? result;
    Exception? exception;

    public bool IsCompleted { get; private set; }

    public IAwaiter<T> GetAwaiter() => this;

    public T GetResult()
    {
        if (!IsCompleted)
            throw new InvalidOperationException("The answer is not there yet.");
        if (exception is not null)
            ExceptionDispatchInfo.Throw(exception);
        return result!;
    }

    public void OnCompleted(Action continuation) => this.continuation += continuation;

    public void Complete(T result)
    {
        this.result = result;
        Continue();
    }

    public void ThrowException(Exception exception)
    {
        this.exception = exception;
        Continue();
    }

    void Continue()
    {
        IsCompleted = true;
        var waiting = continuation;
        continuation = null;
        waiting?.Invoke();
    }
}

/// <summary>
/// Lets an async method return an <see cref="IAwaiter{T}"/>. Its fault is thrown where its failing step was run, so it must
/// catch what may go wrong after a wait: nobody else tells those who wait for it.
/// </summary>
public sealed class AsyncBuilder<T>
{
    readonly Awaiter<T> awaiter = new();

    public IAwaiter<T> Task => awaiter;

    public static AsyncBuilder<T> Create() => new();

    public void Start<TStateMachine>(ref TStateMachine stateMachine)
        where TStateMachine : IAsyncStateMachine => stateMachine.MoveNext();

    public void SetStateMachine(IAsyncStateMachine stateMachine) { }

    public void SetResult(T result) => awaiter.Complete(result);

    public void SetException(Exception exception) => ExceptionDispatchInfo.Throw(exception);

    public void AwaitOnCompleted<TAwaiter, TStateMachine>(ref TAwaiter awaiter, ref TStateMachine stateMachine)
        where TAwaiter : INotifyCompletion
        where TStateMachine : IAsyncStateMachine
    {
        // A copy on the heap: the state of the method outlives this call.
        IAsyncStateMachine kept = stateMachine;
        awaiter.OnCompleted(kept.MoveNext);
    }

    public void AwaitUnsafeOnCompleted<TAwaiter, TStateMachine>(ref TAwaiter awaiter, ref TStateMachine stateMachine)
        where TAwaiter : ICriticalNotifyCompletion
        where TStateMachine : IAsyncStateMachine => AwaitOnCompleted(ref awaiter, ref stateMachine);
}
