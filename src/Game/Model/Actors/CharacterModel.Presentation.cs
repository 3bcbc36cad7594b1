/*
 * Passes requests from the rules to whatever presents the character. Each method raises one event
 * with its arguments unchanged and stores nothing, so a request made while nobody is subscribed is
 * dropped, and a view that subscribes later does not receive it.
 */
using System.Numerics;

namespace Emberhold.Game.Model.Actors;

// Presentation requests from the rules to the character's view.
public sealed partial class CharacterModel
{
    public event CharacterAnimationHandler? Animated;

    public event CharacterHashAnimationHandler? AnimatedWithHash;

    public event CharacterAnimatorSetIntegerHandler? AnimatorSetInteger;

    public event CharacterToolHandler? ToolSet;

    public event CharacterSpeechHandler? Talk;

    public event Action? SpeechCancelled;

    public event CharacterLookAngle? OnCharacterLookAngleChange;

    public void CallAnimation(string animation, int index, string soundId, int effect) =>
        Animated?.Invoke(animation, index, soundId, effect);

    /// <summary>
    /// The type of the first argument picks the event: a string raises Animated, an int raises
    /// AnimatedWithHash. A view must subscribe to both to see all animation requests.
    /// </summary>
    public void CallAnimation(int hash, int index, string soundId, int effect) =>
        AnimatedWithHash?.Invoke(hash, index, soundId, effect);

    public void CallAnimatorSetInteger(int parameterHash, int value) =>
        AnimatorSetInteger?.Invoke(parameterHash, value);

    public void CallSetTool(string toolId) => ToolSet?.Invoke(toolId);

    public void CallPhrase(string phrase, NotifyHudType type, float duration) => Talk?.Invoke(phrase, type, duration);

    public void SetLookAngle(Vector3 rotation) => OnCharacterLookAngleChange?.Invoke(rotation);

    public void CancelSpeech() => SpeechCancelled?.Invoke();
}
