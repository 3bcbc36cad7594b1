/*
 * Lets a clickable object answer with a sound, a clip or a callback. SelectableDispatcher finds
 * the ISelectable on its own object when it awakes and passes clicks to the subclass's OnClick;
 * ButtonSound does the same for a plain Button.
 */
using Emberhold.Client.App;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Reacts to clicks of the selectable on the same object.</summary>
public abstract class SelectableDispatcher : Component
{
    protected ISelectable? Selectable { get; private set; }

    protected abstract void OnClick();

    protected override void OnAwake()
    {
        // Looked up once, so a selectable added later is not noticed. Without one the component
        // does nothing.
        Selectable = GetComponent<ISelectable>();
        Selectable?.Click += OnClick;
    }

    protected override void OnDestroyed() => Selectable?.Click -= OnClick;
}

public sealed class SelectableSound(string soundName) : SelectableDispatcher
{
    /// <summary>
    /// Silent while there is no GameManager instance.
    /// </summary>
    protected override void OnClick() => GameManager.Instance?.PlaySound(soundName);
}

public sealed class SelectableAnimation(ClipPlayer animation, string clipName) : SelectableDispatcher
{
    protected override void OnClick() => animation.Play(clipName);
}

public sealed class SelectableEvent(Action onClick) : SelectableDispatcher
{
    protected override void OnClick() => onClick();
}

/// <summary>Plays a sound when a plain button is clicked.</summary>
public sealed class ButtonSound(string soundName) : Component
{
    Button? button;

    protected override void OnAwake()
    {
        button = GetComponent<Button>();
        button?.Clicked += Play;
    }

    /// <summary>
    /// Removes the handler added in OnAwake, so a button that outlives this component no longer
    /// calls it.
    /// </summary>
    protected override void OnDestroyed() => button?.Clicked -= Play;

    void Play() => GameManager.Instance?.PlaySound(soundName);
}
