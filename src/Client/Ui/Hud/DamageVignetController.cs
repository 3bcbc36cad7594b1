using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud;

/// <summary>The red overlay at the screen's edges: flashes on damage and stays on after death.</summary>
public sealed class DamageVignetController : Component, IUpdate
{
    float strength;

    public Group Group { get; set; } = null!;

    /// <summary>Maps the strength to alpha.</summary>
    public Curve Curve { get; set; } = Curve.Line;

    /// <summary>Seconds that a flash takes to fade.</summary>
    public float Speed { get; set; } = 2;

    public void Show() => strength = 1;

    /// <summary>Turns the overlay fully on, without fading.</summary>
    public void ShowInstant() => (strength, Group.Alpha) = (0, 1);

    public void Update()
    {
        if (strength <= 0)
            return;
        strength = Math.Max(strength - World.Time.Delta / Speed, 0);
        Group.Alpha = Curve.Evaluate(strength);
    }

    protected override void OnAwake() => Group.Alpha = 0;
}
