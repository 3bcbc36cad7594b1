using System.Numerics;
using Emberhold.Client.Common.Pools;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Markers;

/// <summary>
/// The danger zone of an attack: a border that fills up until the blow lands, then fades. The caller that takes it from the
/// pool gives it back.
/// </summary>
public sealed class CircleAreaFieldController : PoolItemController, IUpdate
{
    public const string PoolKey = "circle_area_field";

    const float SectorsPerDegree = 0.1f;
    const float FadeSeconds = 0.2f;
    const float LineWidth = 0.07f;
    const float GlowWidth = 0.45f;

    Transform? followed;
    Vector3 emptyScale;
    Vector3 fullScale;
    float duration;
    float elapsed;

    /// <summary>The whole zone.</summary>
    public required MeshRenderer MaxCircle { get; init; }

    /// <summary>The part that grows.</summary>
    public required MeshRenderer CurrentCircle { get; init; }

    public required MeshRenderer Border { get; init; }

    public required Color DangerColor { get; init; }

    /// <summary>The colour of attacks that spare the player, so that a dangerous zone stands out beside them.</summary>
    public required Color HarmlessColor { get; init; }

    /// <summary>Whether the attack spares the player. Reset when the zone returns to its pool.</summary>
    public bool IsHarmless { get; set; }

    /// <summary>Shows a sector of <paramref name="angle"/> degrees, centred on the forward axis.</summary>
    public void Init(Vector3 position, Vector3 rotation, double seconds, float radius, float angle, Transform? follow)
    {
        (followed, emptyScale, fullScale) = (follow, Vector3.UnitY, new Vector3(radius, 1, radius));
        var mesh = ProceduralMeshHelper.GenerateCircleMesh(angle, SectorsPerDegree, 1.01f);
        // The centre comes first, and a full circle ends where its arc begins.
        var corners = angle < 360 ? mesh.Positions.ToArray() : mesh.Positions[1..^1].ToArray();
        Show(mesh, Array.ConvertAll(corners, corner => corner * radius), position, rotation, seconds);
    }

    /// <summary>Shows an arrow of the given width and length.</summary>
    public void Init(Vector3 position, Vector3 rotation, double seconds, Vector2 size)
    {
        (followed, emptyScale, fullScale) = (null, new Vector3(1, 1, 0), Vector3.One);
        var mesh = ProceduralMeshHelper.GenerateArrowMesh(size);
        var corners = mesh.Positions;
        Show(mesh, [corners[0], corners[2], corners[3], corners[1]], position, rotation, seconds);
    }

    public void Update()
    {
        elapsed += World.Time.Delta;
        if (followed is not null && followed.Object.Exists())
            Transform.Position = GroundMarker.AboveSwamp(followed.Position);
        Draw();
    }

    public override void Prepare() => (followed, IsHarmless, Object.Active) = (null, false, false);

    void Show(Mesh mesh, Vector3[] corners, Vector3 position, Vector3 rotation, double seconds)
    {
        MaxCircle.Mesh = CurrentCircle.Mesh = mesh;
        Border.Mesh = ProceduralMeshHelper.GenerateBorderMesh(corners, LineWidth, GlowWidth);
        MaxCircle.Transform.LocalScale = fullScale;
        Transform.SetWorldPose(GroundMarker.AboveSwamp(position), Angles.FromYaw(rotation.Y));
        (duration, elapsed, Object.Active) = ((float)seconds, 0, true);
        Draw();
    }

    void Draw()
    {
        var filled = elapsed < duration ? elapsed / duration : 1;
        CurrentCircle.Transform.LocalScale = Vector3.Lerp(emptyScale, fullScale, Math.Max(filled, 0.01f));
        var opacity = Math.Clamp(1 - (elapsed - duration) / FadeSeconds, 0, 1);
        var color = IsHarmless ? HarmlessColor : DangerColor;
        MaxCircle.Tint = CurrentCircle.Tint = Border.Tint = color.WithAlpha(opacity);
    }
}
