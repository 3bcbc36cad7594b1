using System.Numerics;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Kit;

/// <summary>Shows the bar of a list only while the list moves.</summary>
public sealed class ScrollbarFadeout(ScrollView scrollRect, Group canvasGroup) : Component, IUpdate
{
    /// <summary>How much of it goes in a second.</summary>
    public float Speed { get; set; } = 1;

    public void Update() =>
        canvasGroup.Alpha = scrollRect.Velocity != Vector2.Zero ? 1 : canvasGroup.Alpha - World.Time.Delta * Speed;
}
