using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Client.Scene.Props;

/// <summary>Hides its renderers while the player is inside its trigger. No snow falls into the open room.</summary>
public sealed class HideTop : Component, ITriggerReceiver
{
    public void TriggerEntered(Collider trigger, Collider other) => Show(trigger, other, false);

    public void TriggerExited(Collider trigger, Collider other) => Show(trigger, other, true);

    protected override void OnDisabled() => World.Graphics.ShelteredRoom = null;

    void Show(Collider trigger, Collider other, bool visible)
    {
        if (SceneObjectController.CharacterOf(other) is not { IsPlayerCreated: true })
            return;
        foreach (var renderer in Object.GetComponentsInChildren<Renderer>())
            renderer.Enabled = visible;
        // The trigger is centred on the ground.
        var room = trigger.Bounds;
        World.Graphics.ShelteredRoom = visible
            ? null
            : room with
            {
                Center = room.Center + room.Extents * Vector3.UnitY,
            };
    }
}

/// <summary>Hangs a line between two points as a catenary, and follows them when they move.</summary>
public sealed class WireCatenary(LineRenderer line, Transform startPoint, Transform endPoint) : Component, IUpdate
{
    (Vector3 Start, Vector3 End)? hung;

    public float Radius { get; init; } = 0.2f;

    /// <summary>The curve's parameter: larger is tighter.</summary>
    public float Catenary { get; init; } = 10;

    /// <summary>Scales the sag.</summary>
    public float Intensity { get; init; } = 1;

    /// <summary>Metres between points.</summary>
    public float Resolution { get; init; } = 2;

    public void Update()
    {
        var (start, end) = (startPoint.Position, endPoint.Position);
        if (hung == (start, end))
            return;
        hung = (start, end);
        var length = Vector3.Distance(start, end);
        var points = new Vector3[(length / Resolution).ToInt() + 1];
        for (var i = 0; i < points.Length; i++)
        {
            var along = points.Length == 1 ? 1 : i / (points.Length - 1f);
            var sag = Catenary * (MathF.Cosh(length / 2 / Catenary) - MathF.Cosh(length * (along - 0.5f) / Catenary));
            points[i] = Vector3.Lerp(start, end, along) - Vector3.UnitY * (Intensity * sag);
        }

        line.StartWidth = line.EndWidth = Radius;
        line.SetPoints(points);
    }
}

/// <summary>Pulses the glow of its meshes every two seconds.</summary>
public sealed class ChestBeacon(params Renderer[] lightMeshes) : Component, IStart, IUpdate
{
    const float Period = 2;

    float glow;
    float time;

    public Curve Curve { get; init; } = Curve.EaseInOut;

    public void Start() => glow = lightMeshes[^1].Material!.Glow;

    public void Update()
    {
        time = (time + World.Time.Delta) % Period;
        foreach (var mesh in lightMeshes)
            mesh.OwnMaterial().Glow = Curve.Evaluate(time / Period) * glow;
    }
}

/// <summary>Switches a source off while the game's sounds are muted. It checks twice a second.</summary>
public sealed class SoundManagerListener(AudioSource source) : Component, IUpdate
{
    const float Interval = 0.5f;

    float elapsed = Interval;

    public void Update()
    {
        if (GameManager.Instance?.SoundManager is not { } sounds || (elapsed += World.Time.Delta) < Interval)
            return;
        (source.Enabled, elapsed) = (!sounds.IsMute, 0);
    }
}

/// <summary>Turns its object anticlockwise about its own up axis.</summary>
public sealed class EditorRotate(float degreesPerSecond) : Component, IUpdate
{
    public void Update() => Transform.LocalRotation *= Angles.FromYaw(-degreesPerSecond * World.Time.Delta);
}
