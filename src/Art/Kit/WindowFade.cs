using Emberhold.Client.Common.Tweens;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Kit;

/// <summary>Fades a dialog in and out; called by the events of its animation clips.</summary>
sealed class WindowFade(Group group) : Component
{
    readonly AlphaAnimation fade = new()
    {
        CanvasGroup = group,
        Duration = 0.2f,
        To = 1,
    };

    public void FadeIn()
    {
        group.BlocksPointer = true;
        group.Alpha = 0;
        fade.Play(false);
    }

    public void FadeOut() => fade.PlayInvert();

    /// <summary>Lets clicks through before the dialog has ended.</summary>
    public void Clear() => group.BlocksPointer = false;

    protected override void OnAwake() => Object.AddComponent(fade);
}
