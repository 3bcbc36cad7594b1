namespace Emberhold.Replication.Containers;

/// <summary>
/// A synchronous promise. Callbacks run only when it completes, so one attached afterwards waits for the next completion.
/// </summary>
public interface IPromise<TResult, TError>
{
    TResult? Result { get; }
    TError? Error { get; }
    bool IsPending { get; }
    bool IsResolved { get; }
    bool IsRejected { get; }

    IPromise<TResult, TError> Done(Action callback);
    IPromise<TResult, TError> Done(Action<TResult> callback);
    IPromise<TResult, TError> Fail(Action callback);
    IPromise<TResult, TError> Fail(Action<TError> callback);
    IPromise<TResult, TError> Always(Action callback);

    /// <summary>Chains a step. If this promise fails, the returned one stops without running any callback.</summary>
    IPromise<TNextResult, TNextError> Then<TNextResult, TNextError>(Func<TResult, TNextResult> step);
    IPromise<TNextResult, TNextError> Then<TNextResult, TNextError>(Func<TNextResult> step);
    IPromise<TNextResult, TNextError> Then<TNextResult, TNextError>(
        Func<TResult, IPromise<TNextResult, TNextError>> step
    );
    IPromise<TNextResult, TNextError> Then<TNextResult, TNextError>(Func<IPromise<TNextResult, TNextError>> step);
}

/// <summary>The producer's side of a promise. It may be completed repeatedly.</summary>
public sealed class Deferred<TResult, TError> : IPromise<TResult, TError>
{
    Action? done;
    Action<TResult>? doneWithResult;
    Action? failed;
    Action<TError>? failedWithError;

    public TResult? Result { get; private set; }
    public TError? Error { get; private set; }
    public bool IsPending { get; private set; } = true;
    public bool IsResolved { get; private set; }
    public bool IsRejected { get; private set; }

    public IPromise<TResult, TError> Resolve(TResult result)
    {
        (IsResolved, IsPending, Result) = (true, false, result);
        done?.Invoke();
        doneWithResult?.Invoke(result);
        return this;
    }

    public IPromise<TResult, TError> Reject(TError error)
    {
        (IsRejected, IsPending, Error) = (true, false, error);
        failed?.Invoke();
        failedWithError?.Invoke(error);
        return this;
    }

    public IPromise<TResult, TError> Done(Action callback) => Attach(ref done, callback);

    public IPromise<TResult, TError> Done(Action<TResult> callback) => Attach(ref doneWithResult, callback);

    public IPromise<TResult, TError> Fail(Action callback) => Attach(ref failed, callback);

    public IPromise<TResult, TError> Fail(Action<TError> callback) => Attach(ref failedWithError, callback);

    public IPromise<TResult, TError> Always(Action callback) => Done(callback).Fail(callback);

    public IPromise<TNextResult, TNextError> Then<TNextResult, TNextError>(Func<TResult, TNextResult> step) =>
        Chain<TNextResult, TNextError>((result, next) => next.Resolve(step(result)));

    public IPromise<TNextResult, TNextError> Then<TNextResult, TNextError>(Func<TNextResult> step) =>
        Then<TNextResult, TNextError>(_ => step());

    public IPromise<TNextResult, TNextError> Then<TNextResult, TNextError>(
        Func<TResult, IPromise<TNextResult, TNextError>> step
    ) =>
        Chain<TNextResult, TNextError>(
            (result, next) => step(result).Done(value => next.Resolve(value)).Fail(error => next.Reject(error))
        );

    public IPromise<TNextResult, TNextError> Then<TNextResult, TNextError>(
        Func<IPromise<TNextResult, TNextError>> step
    ) => Then(_ => step());

    Deferred<TNextResult, TNextError> Chain<TNextResult, TNextError>(
        Action<TResult, Deferred<TNextResult, TNextError>> run
    )
    {
        var next = new Deferred<TNextResult, TNextError>();
        Done(result => run(result, next));
        Fail(() => next.IsPending = false);
        return next;
    }

    Deferred<TResult, TError> Attach<T>(ref T? callbacks, T callback)
        where T : Delegate
    {
        callbacks = (T)Delegate.Combine(callbacks, callback);
        return this;
    }
}
