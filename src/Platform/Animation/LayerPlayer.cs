/*
 * Runs the states of one layer: which state is current, which one is being blended in, and the
 * resulting pose with its presence. Advance moves the state times, collects clip events, starts or
 * finishes transitions and queues the state callbacks; SamplePose then turns that result into Pose
 * and Presence. The two steps share the blend fields, and an interruption in Advance reuses the
 * Pose left by the last SamplePose. Parameters are read from the values array by index, where a
 * negative index means that none is bound.
 */
namespace Emberhold.Platform.Animation;

/// <summary>Playback state of one layer of one animator.</summary>
sealed class LayerPlayer(AnimatorMachine machine, AnimatorMachine.Layer layer, double[] values)
{
    /// <summary>Guards against cycles of zero-length transitions.</summary>
    const int TransitionsPerFrame = 4;

    /// <summary>
    /// Holds the outgoing side of a transition, while scratch holds the second clip when a state
    /// blends two.
    /// </summary>
    readonly Pose source = new(machine);
    readonly Pose scratch = new(machine);

    Playing current = new(layer.States[0], 0);
    Playing? entering;
    float blendTime;
    float blendLength;

    // An interrupted transition blends from a frozen copy of the last pose.
    bool sourceIsFrozen;
    /// <summary>
    /// False until the first Play, so Leave queues no Exit for a state that never had its Enter.
    /// </summary>
    bool hasEntered;
    float sourcePresence;

    public readonly record struct Playing(AnimatorMachine.State State, float Time)
    {
        public StateInfo Info => new(State.Hash, State.Tag, Time);
    }

    public AnimatorMachine.Layer Layer => layer;

    public float Weight { get; set; } = layer.Weight;

    public StateInfo Current => current.Info;

    public StateInfo? Entering => entering?.Info;

    public Pose Pose { get; } = new(machine);

    /// <summary>Blend factor over the lower layers; 0 in a state without a motion.</summary>
    public float Presence { get; private set; }

    Playing Latest => entering ?? current;

    public void Restart(Animator animator) => Play(animator, layer.States[0], 0);

    void Leave(Animator animator)
    {
        if (!hasEntered)
            return;
        hasEntered = false;
        animator.QueueCallback(current, StateCallback.Exit);
        if (entering is { } next)
            animator.QueueCallback(next, StateCallback.Exit);
        entering = null;
    }

    /// <summary>Jumps to a state without a transition.</summary>
    public void Play(Animator animator, AnimatorMachine.State state, float time)
    {
        Leave(animator);
        hasEntered = true;
        current = new Playing(state, time);
        animator.QueueCallback(current, StateCallback.Enter);
    }

    public void Advance(Animator animator, float seconds, List<ClipEvent> events)
    {
        if (entering is { } next)
        {
            blendTime += seconds;
            // No event list is passed here, so the outgoing state keeps moving but raises no clip
            // events.
            if (!sourceIsFrozen)
                current = Advanced(current, seconds);
            entering = Advanced(next, seconds, events);
            if (blendTime >= blendLength)
                FinishTransition(animator);
        }
        else
        {
            current = Advanced(current, seconds, events);
        }
        // The search starts from the newest state, so a transition can itself be interrupted, and
        // several instant ones can chain within a frame.
        for (var i = 0; i < TransitionsPerFrame && FindTransition() is { } transition; i++)
            Begin(animator, transition);
        animator.QueueCallback(current, StateCallback.Update);
        if (entering is { } entered)
            animator.QueueCallback(entered, StateCallback.Update);
    }

    public void SamplePose()
    {
        if (entering is not { } next)
        {
            Presence = Sample(current, Pose);
            return;
        }
        if (!sourceIsFrozen)
            sourcePresence = Sample(current, source);
        var presence = Sample(next, Pose);
        // Below 1 here, because Advance ends a blend once blendTime reaches blendLength, and Begin
        // ends zero-length ones at once, which also avoids dividing by zero. The next line eases
        // it: 0.25 becomes about 0.156.
        var weight = blendTime / blendLength;
        weight = weight * weight * (3 - 2 * weight);
        Presence = sourcePresence + (presence - sourcePresence) * weight;
        // When blending from an empty state, use the new pose in full and fade only its presence.
        if (Presence > 0)
            Pose.Blend(source, 1 - presence * weight / Presence);
    }

    void Begin(Animator animator, AnimatorMachine.Transition transition)
    {
        transition.ConsumeTriggers(values);
        if (entering is not null)
        {
            // Must come before FinishTransition and the new blend: Pose still holds the last
            // sampled mix, which becomes the fixed starting point. The interrupted target then
            // becomes current, so its Exit is queued when the new blend ends.
            source.CopyFrom(Pose);
            sourcePresence = Presence;
            FinishTransition(animator);
            sourceIsFrozen = true;
        }
        else
        {
            sourceIsFrozen = false;
        }
        var next = new Playing(transition.To, 0);
        entering = next;
        blendTime = 0;
        blendLength = transition.Seconds;
        animator.QueueCallback(next, StateCallback.Enter);
        if (blendLength <= 0)
            FinishTransition(animator);
    }

    void FinishTransition(Animator animator)
    {
        // Exit comes at the end of the blend, so until then both states are entered and both
        // receive Update.
        animator.QueueCallback(current, StateCallback.Exit);
        current = entering!.Value;
        entering = null;
    }

    AnimatorMachine.Transition? FindTransition()
    {
        var latest = Latest;
        foreach (var transition in latest.State.Transitions)
            if (transition.CanFire(values, latest.Time))
                return transition;
        return null;
    }

    Playing Advanced(Playing playing, float seconds, List<ClipEvent>? events = null)
    {
        var state = playing.State;
        var speed = state.SpeedParameter < 0 ? state.Speed : state.Speed * (float)values[state.SpeedParameter];
        // Without clips there is no length to divide by, so Time counts scaled seconds instead of
        // shares of a clip.
        if (state.Clips.Length == 0)
            return playing with { Time = playing.Time + seconds * speed };
        var (lower, upper, weight) = Choose(state);
        // Both clips share one normalized time, so the length is blended too. With lengths 1 and 2
        // at weight 0.5 it is 1.5, and 0.3 seconds at speed 1 advance Time by 0.2.
        var length = lower.Clip.Length + (upper.Clip.Length - lower.Clip.Length) * weight;
        var moved = playing with { Time = playing.Time + seconds * speed / length };
        // Only the dominant clip of a blend raises events.
        if (Weight > 0 && events is not null)
            (weight < 0.5f ? lower : upper).Clip.CollectEvents(playing.Time, moved.Time, events);
        return moved;
    }

    /// <summary>Samples a state. Returns its presence: 1, or 0 if it has no motion.</summary>
    float Sample(Playing playing, Pose into)
    {
        if (playing.State.Clips.Length == 0)
        {
            into.Reset();
            // The machine's first layer counts as fully present even without clips; the other
            // layers report 0.
            return layer == machine.Layers[0] ? 1 : 0;
        }
        var (lower, upper, weight) = Choose(playing.State);
        into.Sample(lower, playing.Time);
        if (weight > 0)
        {
            scratch.Sample(upper, playing.Time);
            into.Blend(scratch, weight);
        }
        return 1;
    }

    (AnimatorMachine.BoundClip Lower, AnimatorMachine.BoundClip Upper, float Weight) Choose(AnimatorMachine.State state)
    {
        var clips = state.Clips;
        if (state.BlendParameter < 0)
            return (clips[0], clips[0], 0);
        var value = (float)values[state.BlendParameter];
        // Expects at least two clips in ascending At order. With clips at 0, 2 and 6, a value of 3
        // picks the last two with weight (3 - 2) / (6 - 2) = 0.25; values outside the range are
        // clamped to the nearest end clip.
        var upper = 1;
        while (upper < clips.Length - 1 && clips[upper].At < value)
            upper++;
        var (from, to) = (clips[upper - 1], clips[upper]);
        return (from, to, Math.Clamp((value - from.At) / (to.At - from.At), 0, 1));
    }
}
