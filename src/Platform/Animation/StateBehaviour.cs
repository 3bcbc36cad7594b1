namespace Emberhold.Platform.Animation;

/// <summary>A state of an animator as it is now.</summary>
/// <param name="Name">The hash of its name.</param>
/// <param name="Tag">The hash of its tag.</param>
/// <param name="Time">Lengths of the clip that have passed: 1 is its end, 2.5 the middle of the third round.</param>
public readonly record struct StateInfo(int Name, int Tag, float Time);

/// <summary>Code that accompanies a state of one animator. Called after the frame's pose is taken.</summary>
public abstract class StateBehaviour
{
    public virtual void Enter(Animator animator, StateInfo state) { }

    /// <summary>Every frame from entering it until it is left.</summary>
    public virtual void Update(Animator animator, StateInfo state) { }

    public virtual void Exit(Animator animator, StateInfo state) { }
}
