using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Animation;

enum StateCallback
{
    Enter,
    Update,
    Exit,
}

/// <summary>
/// Animates child objects from a state machine driven by parameters. Names are passed as hashes
/// (<see cref="TextHash"/>); 0 is ignored. Bones are posed after all updates, and late updates may adjust them before
/// rendering.
/// </summary>
public sealed class Animator : Component, IAnimated
{
    readonly List<ClipEvent> events = [];
    readonly List<(StateBehaviour Behaviour, StateCallback Moment, StateInfo State)> pendingCallbacks = [];
    readonly Dictionary<AnimatorMachine.State, StateBehaviour[]> behaviours = [];
    readonly ClipEventReceivers receivers = new();

    AnimatorMachine machine;
    LayerPlayer[] layers = [];
    AnimatedPart[] parts = [];
    double[] values = [];
    Pose pose;
    bool needsRestart = true;

    public Animator(AnimatorMachine machine)
    {
        this.machine = machine;
        pose = new Pose(machine);
        Prepare();
    }

    /// <summary>Setting it restarts the animator and keeps the values of parameters that both machines have.</summary>
    public AnimatorMachine Machine
    {
        get => machine;
        set
        {
            if (machine == value)
                return;
            foreach (var part in parts)
                part.Reset();
            var (oldMachine, oldValues) = (machine, values);
            machine = value;
            pose = new Pose(value);
            Prepare();
            for (var i = 0; i < oldValues.Length; i++)
                if (machine.IndexOf(oldMachine.Parameters[i].Hash) is var index and >= 0)
                    values[index] = oldValues[i];
            // Otherwise the parts are bound on awake.
            if (Object is { World: not null })
                BindParts();
            needsRestart = true;
        }
    }

    public float Speed { get; set; } = 1;

    /// <summary>Optional hand IK and look-at.</summary>
    public BodyAim? Aim { get; set; }

    public float GetFloat(int parameter) => (float)Get(parameter);

    public int GetInt(int parameter) => (int)Get(parameter);

    public bool GetBool(int parameter) => Get(parameter) != 0;

    public void SetFloat(int parameter, float value) => Set(parameter, value);

    public void SetInt(int parameter, int value) => Set(parameter, value);

    /// <summary>Also sets or clears a trigger.</summary>
    public void SetBool(int parameter, bool value)
    {
        var index = IndexOf(parameter);
        if (index < 0)
            return;
        if (value && !IsOn && machine.Parameters[index].Kind == AnimatorMachine.ParameterKind.Trigger)
            return;
        values[index] = value ? 1 : 0;
    }

    /// <summary>The trigger stays set until a transition consumes it. Ignored while the animator is disabled.</summary>
    public void SetTrigger(int parameter) => SetBool(parameter, true);

    public void SetTrigger(string parameter) => SetTrigger(TextHash.Of(parameter));

    public void ResetTrigger(int parameter) => SetBool(parameter, false);

    /// <summary>Returns the layer's index, or -1.</summary>
    public int GetLayerIndex(string name) => Array.FindIndex(layers, layer => layer.Layer.Name == name);

    /// <summary>Returns 0 for an unknown layer.</summary>
    public float GetLayerWeight(int layer) => HasLayer(layer) ? layers[layer].Weight : 0;

    /// <summary>Ignores unknown layers, since machines differ in layer count.</summary>
    public void SetLayerWeight(int layer, float weight)
    {
        if (HasLayer(layer))
            layers[layer].Weight = Math.Clamp(weight, 0, 1);
    }

    /// <summary>Returns default for an unknown layer.</summary>
    public StateInfo Current(int layer = 0) => HasLayer(layer) ? layers[layer].Current : default;

    /// <summary>The target state of the running transition, or null.</summary>
    public StateInfo? Entering(int layer = 0) => HasLayer(layer) ? layers[layer].Entering : null;

    /// <summary>Whether the current or the next state has this tag.</summary>
    public bool HasTag(int tag, int layer = 0) => Current(layer).Tag == tag || Entering(layer)?.Tag == tag;

    /// <summary>Jumps to a state without blending. An unknown state is logged and ignored.</summary>
    public void Play(int state, float time = 0)
    {
        // Otherwise a pending restart would undo the jump.
        RestartIfNeeded();
        foreach (var layer in layers)
        {
            if (layer.Layer.Find(state) is not { } found)
                continue;
            layer.Play(this, found, time);
            return;
        }
        ReportMissing(state, "state");
    }

    public void Play(string state) => Play(TextHash.Of(state));

    /// <summary>Returns the first state behaviour of this type, or null.</summary>
    public T? GetBehaviour<T>()
        where T : StateBehaviour => behaviours.Values.SelectMany(static all => all).OfType<T>().FirstOrDefault();

    protected override void OnAwake() => BindParts();

    protected override void OnDisabled()
    {
        for (var i = 0; i < values.Length; i++)
            if (machine.Parameters[i].Kind == AnimatorMachine.ParameterKind.Trigger)
                values[i] = 0;
        // Disabling the component pauses it; deactivating the object restarts it.
        needsRestart |= !Object.ActiveInHierarchy;
    }

    public void Animate()
    {
        RestartIfNeeded();
        var seconds = World.Time.Delta * Speed;
        for (var i = 0; i < layers.Length; i++)
        {
            var layer = layers[i];
            layer.Advance(this, seconds, events);
            if (i > 0 && layer.Weight <= 0)
                continue;
            layer.SamplePose();
            if (i == 0)
                pose.CopyFrom(layer.Pose);
            else
                pose.Blend(layer.Pose, layer.Weight * layer.Presence, layer.Layer.Mask);
        }
        pose.WriteCurves(values);
        for (var i = 0; i < parts.Length; i++)
            parts[i].Apply(pose.Parts[i]);
        InvokeBehaviours();
        receivers.Call(this, events);
        Aim?.Apply(this);
    }

    void RestartIfNeeded()
    {
        if (!needsRestart)
            return;
        needsRestart = false;
        foreach (var layer in layers)
            layer.Restart(this);
    }

    internal void QueueCallback(LayerPlayer.Playing playing, StateCallback callback)
    {
        if (behaviours.TryGetValue(playing.State, out var all))
            foreach (var behaviour in all)
                pendingCallbacks.Add((behaviour, callback, playing.Info));
    }

    bool HasLayer(int layer) => layer >= 0 && layer < layers.Length;

    void Prepare()
    {
        values = new double[machine.Parameters.Count];
        for (var i = 0; i < values.Length; i++)
            values[i] = machine.Parameters[i].Start;
        layers = Array.ConvertAll(machine.Layers, layer => new LayerPlayer(machine, layer, values));
        behaviours.Clear();
        foreach (var state in machine.Layers.SelectMany(static layer => layer.States))
            if (state.Behaviours.Length > 0)
                behaviours[state] = Array.ConvertAll(state.Behaviours, static make => make());
    }

    void BindParts() => parts = AnimatedPart.FindAll(Object, machine.Parts);

    void InvokeBehaviours()
    {
        // Indexed loop: callbacks may append to the list.
        for (var i = 0; i < pendingCallbacks.Count; i++)
        {
            var (behaviour, callback, state) = pendingCallbacks[i];
            try
            {
                switch (callback)
                {
                    case StateCallback.Enter:
                        behaviour.Enter(this, state);
                        break;
                    case StateCallback.Update:
                        behaviour.Update(this, state);
                        break;
                    default:
                        behaviour.Exit(this, state);
                        break;
                }
            }
            catch (Exception exception)
            {
                World.Report(exception, this);
            }
        }
        pendingCallbacks.Clear();
    }

    double Get(int parameter) => IndexOf(parameter) is var index and >= 0 ? values[index] : 0;

    void Set(int parameter, double value)
    {
        if (IndexOf(parameter) is var index and >= 0)
            values[index] = value;
    }

    int IndexOf(int parameter)
    {
        var index = machine.IndexOf(parameter);
        if (index < 0 && parameter != 0)
            ReportMissing(parameter, "parameter");
        return index;
    }

    void ReportMissing(int hash, string kind)
    {
        if (machine.ShouldReportMissing(hash))
            Log.Warning($"The animator of {Object?.Path} has no {kind} with hash {hash}");
    }
}
