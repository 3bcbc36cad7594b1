/*
 * Provides a life cycle for scripted animations, along with three small animator helpers. A view
 * is set up with Init and started with Play, which runs the Animate routine that subclasses
 * override; OnFinishing or Stop then reports the end. DoDestroy stops a playing view before it
 * destroys the object or passes it to the subscribers of OnCallDestroy. Init clears the discarded
 * flag, so a view that a subscriber kept can be used again.
 */
using System.Collections;
using Emberhold.Client.App;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Base of views that play a scripted animation and report its end.</summary>
public class AnimationView : Component
{
    IReadOnlyDictionary<string, object> parameters = new Dictionary<string, object>();
    bool isDiscarded;
    bool hasReportedFinish;

    /// <summary>Raised at most once per play.</summary>
    public event Action<AnimationView>? OnFinished;

    /// <summary>Subscribers take over the view's destruction.</summary>
    public event Action<AnimationView>? OnCallDestroy;

    public bool IsPlaying { get; private set; }

    public bool IsPlaySound { get; set; } = true;

    protected GameManager Manager { get; private set; } = null!;

    /// <param name="values">Null keeps the current parameters.</param>
    public virtual void Init(GameManager manager, IReadOnlyDictionary<string, object>? values = null) =>
        (Manager, parameters, isDiscarded, IsPlaying) = (manager, values ?? parameters, false, false);

    /// <summary>
    /// A missing key gives the default, such as 0 for int. A present value must have exactly the
    /// type asked for if that is a value type: a boxed int read as long throws.
    /// </summary>
    public T? GetParam<T>(string key) => parameters.TryGetValue(key, out var value) ? (T)value : default;

    public void PlayAnyState(string state) => GetComponent<Animator>()?.Play(state);

    public void Play()
    {
        if (isDiscarded || !Object.ActiveInHierarchy)
            return;
        (IsPlaying, hasReportedFinish) = (true, false);
        StartRoutine(Animate());
    }

    /// <summary>
    /// Leaves IsPlaying as it is; that is cleared by Stop and Init. A Stop after a natural end
    /// raises no second event, because the flag is reset only by Play.
    /// </summary>
    public void OnFinishing()
    {
        if (hasReportedFinish)
            return;
        hasReportedFinish = true;
        OnFinished?.Invoke(this);
    }

    public void Stop()
    {
        IsPlaying = false;
        StopRoutines();
        OnFinishing();
        OnStopped();
    }

    public void DoDestroy()
    {
        if (isDiscarded)
            return;
        // Set before any handler runs, so a handler that calls DoDestroy again returns at once.
        isDiscarded = true;
        if (IsPlaying)
            Stop();
        StopRoutines();
        if (OnCallDestroy is null)
            Object.Destroy();
        else
            OnCallDestroy(this);
    }

    protected virtual IEnumerator Animate()
    {
        yield break;
    }

    protected virtual void OnStopped() { }
}

/// <summary>Selects a corpse's pose.</summary>
public sealed class AnimatedCorpse(Animator animator, string parameter, int index) : Component, IStart
{
    public void Start() => animator.SetInt(TextHash.Of(parameter), index);
}

public sealed class AnimatorSetTrigger(Animator animator, string trigger) : Component, IStart
{
    public void Start() => animator.SetTrigger(trigger);
}

/// <summary>Raises an event once per visit of an animator state, when it reaches a normalised time.</summary>
public sealed class AnimatorStateMachineBehaviourEventAtTime(float normalizedTime) : StateBehaviour
{
    bool wasRaised;

    public event Action<StateInfo>? StateEvent;

    public override void Enter(Animator animator, StateInfo state) => wasRaised = false;

    public override void Update(Animator animator, StateInfo state)
    {
        // Without a subscriber the visit is not marked as raised, so one who joins later in the
        // same visit still gets the event. With a threshold of 0.5 and updates at 0.48, 0.52 and
        // 0.56, it is raised at 0.52.
        if (StateEvent is null || wasRaised || state.Time < normalizedTime)
            return;
        wasRaised = true;
        StateEvent(state);
    }
}
