using System.Collections.Concurrent;
using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Animation;

/// <summary>
/// Parameter names of a state machine. Floats used as a state's speed default to 1, everything else to 0.
/// </summary>
public sealed record AnimatorParameters
{
    public string[] Floats { get; init; } = [];

    public string[] Ints { get; init; } = [];

    public string[] Bools { get; init; } = [];

    /// <summary>Triggers stay set until a transition consumes them.</summary>
    public string[] Triggers { get; init; } = [];
}

/// <summary>A single clip, or a 1D blend tree driven by a float parameter.</summary>
public sealed record Motion(string BlendParameter, params (float At, AnimationClip Clip)[] Clips)
{
    public static implicit operator Motion(AnimationClip clip) => new("", (0, clip));
}

public sealed record AnimatorState(string Name, Motion? Motion = null)
{
    /// <summary>Groups states for queries from game code.</summary>
    public string Tag { get; init; } = "";

    public float Speed { get; init; } = 1;

    /// <summary>Name of a float parameter that multiplies the speed.</summary>
    public string SpeedParameter { get; init; } = "";

    /// <summary>Factories; each animator creates its own instances.</summary>
    public Func<StateBehaviour>[] Behaviours { get; init; } = [];
}

public enum Comparison
{
    Above,
    Below,
    Equal,
    Not,
}

public readonly record struct Condition(string Parameter, Comparison Comparison, float Value)
{
    /// <summary>True when the bool or trigger is set.</summary>
    public static Condition Is(string parameter) => new(parameter, Comparison.Not, 0);

    public static Condition IsNot(string parameter) => new(parameter, Comparison.Equal, 0);

    public static Condition Above(string parameter, float value) => new(parameter, Comparison.Above, value);

    public static Condition Below(string parameter, float value) => new(parameter, Comparison.Below, value);

    public static Condition Equal(string parameter, int value) => new(parameter, Comparison.Equal, value);
}

/// <summary>A cross-fade between two states. Earlier transitions in the table have priority.</summary>
public sealed record AnimatorTransition(string From, string To, float Seconds, params Condition[] When)
{
    /// <summary>Source wildcard: any state except the target.</summary>
    public const string Any = "";

    /// <summary>Exit time: the minimum normalized time in the source state.</summary>
    public float ExitTime { get; init; }
}

/// <summary>An animation layer. Later layers override earlier ones.</summary>
public sealed record AnimatorLayer(string Name, AnimatorState[] States, AnimatorTransition[] Transitions)
{
    /// <summary>Initial weight.</summary>
    public float Weight { get; init; } = 1;

    /// <summary>Bone mask; empty means all parts.</summary>
    public string[] Parts { get; init; } = [];
}

/// <summary>
/// An immutable table of states and transitions, shared between animators. Each layer starts in its first state.
/// </summary>
public sealed class AnimatorMachine
{
    readonly Dictionary<int, int> parameterIndices = [];
    readonly List<Parameter> parameters = [];
    readonly List<string> parts = [];
    readonly Dictionary<string, int> partIndices = [];
    readonly List<int> curves = [];
    readonly ConcurrentDictionary<int, int> missing = [];

    public AnimatorMachine(AnimatorParameters parameters, params AnimatorLayer[] layers)
    {
        AddParameters(parameters.Floats, ParameterKind.Float);
        AddParameters(parameters.Ints, ParameterKind.Int);
        AddParameters(parameters.Bools, ParameterKind.Bool);
        AddParameters(parameters.Triggers, ParameterKind.Trigger);
        Layers = Array.ConvertAll(layers, layer => new Layer(this, layer));
    }

    internal enum ParameterKind
    {
        Float,
        Int,
        Bool,
        Trigger,

        /// <summary>Written by clip curves.</summary>
        Curve,
    }

    internal readonly record struct Parameter(string Name, int Hash, ParameterKind Kind, double Start);

    internal IReadOnlyList<Parameter> Parameters => parameters;

    internal Layer[] Layers { get; }

    /// <summary>All parts animated by any clip.</summary>
    internal IReadOnlyList<string> Parts => parts;

    /// <summary>Indices of the curve-driven parameters, in pose order.</summary>
    internal IReadOnlyList<int> Curves => curves;

    /// <summary>True only the first time, so an unknown name is logged once per machine.</summary>
    internal bool ShouldReportMissing(int hash) => missing.TryAdd(hash, hash);

    /// <summary>Returns the parameter's index, or -1.</summary>
    internal int IndexOf(int hash) => parameterIndices.GetValueOrDefault(hash, -1);

    void AddParameters(string[] names, ParameterKind kind)
    {
        foreach (var name in names)
            AddParameter(name, kind);
    }

    int AddParameter(string name, ParameterKind kind)
    {
        var hash = TextHash.Of(name);
        if (!parameterIndices.TryAdd(hash, parameters.Count))
            throw new ArgumentException($"Two parameters are named '{name}', or share its hash");
        parameters.Add(new Parameter(name, hash, kind, 0));
        return parameters.Count - 1;
    }

    int IndexOf(string name)
    {
        var index = IndexOf(TextHash.Of(name));
        return index >= 0 ? index : throw new ArgumentException($"There is no parameter '{name}'");
    }

    int BindSpeed(string name)
    {
        if (name.Length == 0)
            return -1;
        var index = IndexOf(name);
        parameters[index] = parameters[index] with { Start = 1 };
        return index;
    }

    int BindCurve(ClipCurve curve)
    {
        var parameter = IndexOf(TextHash.Of(curve.Name));
        if (parameter < 0)
            parameter = AddParameter(curve.Name, ParameterKind.Curve);
        if (!curves.Contains(parameter))
            curves.Add(parameter);
        return curves.IndexOf(parameter);
    }

    int BindPart(string part)
    {
        if (!partIndices.TryGetValue(part, out var index))
        {
            partIndices[part] = index = parts.Count;
            parts.Add(part);
        }
        return index;
    }

    /// <summary>A layer with its names resolved to indices.</summary>
    internal sealed class Layer
    {
        public Layer(AnimatorMachine machine, AnimatorLayer layer)
        {
            if (layer.States.Length == 0)
                throw new ArgumentException($"Layer '{layer.Name}' has no state");
            Name = layer.Name;
            Weight = layer.Weight;
            States = Array.ConvertAll(layer.States, state => new State(machine, state));
            foreach (var transition in layer.Transitions)
            {
                var ready = new Transition(machine, transition, StateNamed(transition.To));
                if (transition.From == AnimatorTransition.Any)
                    foreach (var state in States)
                        AddFromAny(state, ready);
                else
                    StateNamed(transition.From).Transitions.Add(ready);
            }
            if (layer.Parts.Length > 0)
                Mask = Array.ConvertAll(layer.Parts, machine.BindPart).ToHashSet();
        }

        public string Name { get; }

        public float Weight { get; }

        public State[] States { get; }

        /// <summary>Null means all parts.</summary>
        public HashSet<int>? Mask { get; }

        public State? Find(int hash) => Array.Find(States, state => state.Hash == hash);

        State StateNamed(string name) =>
            Array.Find(States, state => state.Name == name)
            ?? throw new ArgumentException($"Layer '{Name}' has no state '{name}'");

        static void AddFromAny(State state, Transition transition)
        {
            if (state != transition.To)
                state.Transitions.Add(transition);
        }
    }

    internal sealed class State
    {
        public State(AnimatorMachine machine, AnimatorState state)
        {
            Name = state.Name;
            Hash = TextHash.Of(state.Name);
            Tag = TextHash.Of(state.Tag);
            Speed = state.Speed;
            SpeedParameter = machine.BindSpeed(state.SpeedParameter);
            Behaviours = state.Behaviours;
            if (state.Motion is not { } motion)
                return;
            Clips = Array.ConvertAll(motion.Clips, clip => new BoundClip(machine, clip.At, clip.Clip));
            if (Clips.Length > 1)
                BlendParameter = machine.IndexOf(motion.BlendParameter);
        }

        public string Name { get; }

        public int Hash { get; }

        public int Tag { get; }

        public float Speed { get; }

        public int SpeedParameter { get; }

        /// <summary>Sorted by ascending blend threshold.</summary>
        public BoundClip[] Clips { get; } = [];

        public int BlendParameter { get; } = -1;

        public Func<StateBehaviour>[] Behaviours { get; }

        public List<Transition> Transitions { get; } = [];
    }

    /// <summary>A clip with its parts and curves resolved to machine indices.</summary>
    internal sealed class BoundClip(AnimatorMachine machine, float at, AnimationClip clip)
    {
        public float At => at;

        public AnimationClip Clip => clip;

        public int[] Parts { get; } = clip.Parts.Select(machine.BindPart).ToArray();

        public int[] Curves { get; } = clip.Curves.Select(machine.BindCurve).ToArray();
    }

    internal sealed class Transition(AnimatorMachine machine, AnimatorTransition transition, State to)
    {
        readonly (int Index, Comparison Comparison, float Value)[] conditions = Array.ConvertAll(
            transition.When,
            condition => (machine.IndexOf(condition.Parameter), condition.Comparison, condition.Value)
        );

        public State To => to;

        public float Seconds => transition.Seconds;

        public bool CanFire(double[] values, float time)
        {
            if (time < transition.ExitTime)
                return false;
            foreach (var (index, comparison, value) in conditions)
            {
                var isMet = comparison switch
                {
                    Comparison.Above => values[index] > value,
                    Comparison.Below => values[index] < value,
                    Comparison.Equal => values[index] == value,
                    _ => values[index] != value,
                };
                if (!isMet)
                    return false;
            }
            return true;
        }

        public void ConsumeTriggers(double[] values)
        {
            foreach (var (index, _, _) in conditions)
                if (machine.parameters[index].Kind == ParameterKind.Trigger)
                    values[index] = 0;
        }
    }
}
