using System.Numerics;

namespace Emberhold.Client.Common.Controls;

/// <summary>A key binding.</summary>
/// <param name="Name">Key of its held state in <see cref="InputContext.InputStates"/>.</param>
/// <param name="Description">Key tip shown on buttons.</param>
/// <param name="InputManagerSource">Name of the polled input in <see cref="InputMap"/>.</param>
public sealed record InputSourceLink(
    string Name,
    string Description,
    string InputManagerSource,
    KeyboardUiButtonEventSource? ButtonDownEventSource,
    KeyboardUiButtonEventSource? ButtonUpEventSource
)
{
    public static InputSourceLink Empty { get; } = new("", "", "", null, null);
}

/// <summary>Polls a table of bindings and raises their press and release edges on the input context.</summary>
public abstract class AbstractInputEventsSource(InputContext context, InputMap map)
{
    readonly Dictionary<string, InputSourceLink> bindings = [];
    readonly List<InputSourceLink> playBindings = [];
    readonly List<InputSourceLink> globalBindings = [];

    protected enum Polling
    {
        Never,

        /// <summary>Unless <see cref="InputContext.DisableBattleInput"/> is set.</summary>
        InPlay,
        Always,
    }

    /// <summary>True for sources without a pointer, which need focus navigation in dialogs.</summary>
    public bool RequiredAlternativeInterfaceNavigation { get; protected init; }

    public IReadOnlyDictionary<string, InputSourceLink> Bindings => bindings;

    /// <summary>Returns an empty link for a key without a binding.</summary>
    public InputSourceLink GetBindingInfo(string key) => bindings.GetValueOrDefault(key, InputSourceLink.Empty);

    public void ResetAxes() => context.SetDpadsAxesState(Vector2.Zero);

    public void Update()
    {
        try
        {
            context.SetDpadsAxesState(map.Axes);
            if (!context.DisableBattleInput)
                foreach (var link in playBindings)
                    CheckDiscreteInput(link);
            foreach (var link in globalBindings)
                CheckDiscreteInput(link);
        }
        finally
        {
            context.ResetCommits();
        }
    }

    /// <summary>Bindings are polled in the order they are added.</summary>
    /// <param name="name">Defaults to the key.</param>
    protected void Bind(
        Polling polling,
        string key,
        string tip,
        string input,
        KeyboardUiButtonEventSource? down,
        KeyboardUiButtonEventSource up,
        string? name = null
    )
    {
        var link = new InputSourceLink(name ?? key, tip, input, down, up);
        bindings.Add(key, link);
        context.InputStates[link.Name] = false;
        if (polling != Polling.Never)
            (polling == Polling.InPlay ? playBindings : globalBindings).Add(link);
    }

    void CheckDiscreteInput(InputSourceLink link)
    {
        if (context.InputStates[link.Name] && !map.IsStillHeld(link.InputManagerSource))
        {
            context.InputStates[link.Name] = false;
            link.ButtonUpEventSource?.CallDefault();
        }
        if (!context.InputStates[link.Name] && map.IsHeld(link.InputManagerSource))
        {
            context.InputStates[link.Name] = true;
            link.ButtonDownEventSource?.CallDefault();
        }
    }
}
