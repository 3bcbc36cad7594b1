using System.Numerics;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Fades a scrollbar out while its list is not moving.</summary>
public sealed class ScrollbarFadeout(ScrollView scrollRect, Group canvasGroup) : Component, IUpdate
{
    /// <summary>Alpha lost per second.</summary>
    public float Speed { get; set; } = 1;

    public void Update() =>
        canvasGroup.Alpha = scrollRect.Velocity != Vector2.Zero ? 1 : canvasGroup.Alpha - World.Time.Delta * Speed;
}
