namespace Emberhold.Platform.Animation;

/// <summary>A snapshot of an animator state.</summary>
/// <param name="Name">Name hash.</param>
/// <param name="Tag">Tag hash.</param>
/// <param name="Time">Normalized time: 1 is the clip's end, 2.5 the middle of the third loop.</param>
public readonly record struct StateInfo(int Name, int Tag, float Time);

/// <summary>Callbacks for one state of one animator, invoked after the frame's pose is applied.</summary>
public abstract class StateBehaviour
{
    public virtual void Enter(Animator animator, StateInfo state) { }

    /// <summary>Called every frame while the state is active.</summary>
    public virtual void Update(Animator animator, StateInfo state) { }

    public virtual void Exit(Animator animator, StateInfo state) { }
}
