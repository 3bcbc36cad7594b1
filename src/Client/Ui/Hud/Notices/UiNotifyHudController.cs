using System.Numerics;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>
/// A text that rises and fades above dialogs. The caller takes it from the pool, positions it and shows it; it returns
/// to the pool by itself.
/// </summary>
public sealed class UiNotifyHudController : PooledTextController, IUpdate
{
    public const string PoolKey = "ui_hud";

    const float DefaultAlphaDelay = 0.1f;

    static readonly Vector2 DefaultOffset = new(0, 100);

    float elapsed;
    float duration;

    public NotifyColors Colors { get; set; }

    /// <summary>Keeps the text readable over pictures. Off unless the caller switches it on.</summary>
    public SceneObject Plate { get; set; } = null!;

    /// <summary>Distance by which the text rises.</summary>
    public Vector2 Offset { get; set; } = DefaultOffset;

    /// <summary>Seconds before the fade starts.</summary>
    public float AlphaDelay { get; set; } = DefaultAlphaDelay;

    /// <summary>The notice ends early when this component is switched off, as the HUD is under a full screen.</summary>
    public Component? Owner { get; set; }

    /// <param name="speed">Duration of the rise in seconds.</param>
    public void Show(string text, int size, float delay, float speed, NotifyHudType type)
    {
        (elapsed, duration) = (-Math.Max(delay, 0), speed);
        Label.FontSize = size;
        Root.Rect.AnchoredPosition = Vector2.Zero;
        ShowText(text, Colors[type]);
    }

    public override void Prepare()
    {
        base.Prepare();
        (Offset, AlphaDelay, Owner) = (DefaultOffset, DefaultAlphaDelay, null);
        Plate.Active = false;
    }

    public void Update()
    {
        if (!Root.Active || !HasPool || (elapsed += World.Time.Delta) < 0)
            return;
        if (elapsed >= duration || Owner is { IsOn: false })
        {
            Dispose();
            return;
        }
        Root.Rect.AnchoredPosition = Offset * Ease.OutQuad(elapsed / duration);
        Group.Alpha = 1 - (elapsed - AlphaDelay) / Math.Max(duration - AlphaDelay, 0.01f);
    }
}
