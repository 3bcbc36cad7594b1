using Emberhold.Client.Common.Tweens;

namespace Emberhold.Client.Common.Kit;

/// <summary>A short notice that fades in and out on a screen.</summary>
public sealed class LabelNotifyController : ControllerBase
{
    public CustomText Label { get; set; } = null!;

    public AlphaAnimation AlphaAnimation { get; set; } = null!;

    /// <summary>Dropped while the previous notice is still fading.</summary>
    public void Show(string text)
    {
        if (AlphaAnimation.IsPlaying)
            return;
        Label.Text = text;
        AlphaAnimation.Play(false);
    }

    protected override void OnDispose()
    {
        AlphaAnimation.Stop();
        AlphaAnimation.SetAlpha(0);
        Label.Text = "";
    }
}
