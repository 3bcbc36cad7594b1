using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;

namespace Emberhold.Game.Core.Awaiting;

/// <summary>
/// Awaitable result of an external service, such as a permission prompt. Continuations run synchronously inside the
/// completing call. Game flows use ordinary tasks instead.
/// </summary>
[AsyncMethodBuilder(typeof(AsyncBuilder<>))]
public interface IAwaiter<out T> : INotifyCompletion
{
    bool IsCompleted { get; }

    T GetResult();

    IAwaiter<T> GetAwaiter();
}

/// <summary>The producer side of an <see cref="IAwaiter{T}"/>.</summary>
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
            throw new InvalidOperationException("The awaiter has not completed.");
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
/// Async method builder for <see cref="IAwaiter{T}"/>. An exception is rethrown in the call that resumed the method and
/// does not reach its awaiters, so the method must catch anything that can fail after an await.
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
        // Box the state machine: it outlives this call.
        IAsyncStateMachine boxed = stateMachine;
        awaiter.OnCompleted(boxed.MoveNext);
    }

    public void AwaitUnsafeOnCompleted<TAwaiter, TStateMachine>(ref TAwaiter awaiter, ref TStateMachine stateMachine)
        where TAwaiter : ICriticalNotifyCompletion
        where TStateMachine : IAsyncStateMachine => AwaitOnCompleted(ref awaiter, ref stateMachine);
}
