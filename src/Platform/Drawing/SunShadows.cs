using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// Sun shadow pass. Static casters go to a cached map, redrawn when one changes or the camera moves a few metres;
/// dynamic casters are drawn onto a copy every frame.
/// </summary>
sealed class SunShadows(GraphicsDevice device, Graphics graphics)
{
    /// <summary>Minimum caster half size in texels.</summary>
    const float Smallest = 5;

    /// <summary>Number of newly static casters that triggers a redraw of the cached map.</summary>
    const int ManyAtRest = 8;

    /// <summary>Shadows follow the sun in steps of a quarter of a degree.</summary>
    const float SunStep = 0.004f;

    readonly List<DrawCall> resting = [];
    readonly List<DrawCall> moving = [];
    ShadowMap? restingMap;
    ShadowMap? map;
    Camera? owner;
    Quaternion rotation = Quaternion.Identity;
    Matrix4x4 drawnFrom;
    int drawnMask;
    int drawnVersion = -1;
    bool redraws;
    bool isAlone;

    /// <summary>Collects the casters. Returns false when this camera has no shadows.</summary>
    public bool Choose(Camera camera, in Frustum view, InstanceStream stream, ref FrameBlock block)
    {
        resting.Clear();
        moving.Clear();
        redraws = false;
        var (settings, list) = (graphics.Shadows, graphics.List);
        if (!settings.Enabled || settings.Opacity <= 0 || graphics.Suns.Count == 0)
            return false;
        if (!camera.ShowsShadows || camera.Light is not null)
            return false;
        Follow(settings.Rotation ?? graphics.Suns[0].Transform.Rotation);
        if (ShadowBox.Fit(camera, rotation, settings) is not var (toMap, pixel))
            return false;
        block.ShadowMatrix = toMap;
        block.Numbers.Y = settings.Blur / settings.Size;

        var way = Vector3.Transform(Vector3.UnitZ, rotation);
        var mask = settings.Mask & camera.Mask;
        var wanted = new CasterChoice(new Frustum(toMap), view, way, Smallest * pixel, mask);
        // One camera owns the cached map; any others redraw all casters.
        isAlone = owner == camera || owner is not { IsOn: true };
        if (isAlone)
        {
            redraws =
                owner != camera
                || restingMap?.Size != settings.Size
                || (toMap, mask, list.RestingVersion) != (drawnFrom, drawnMask, drawnVersion);
            owner = camera;
            if (redraws)
            {
                (drawnFrom, drawnMask, drawnVersion) = (toMap, mask, list.RestingVersion);
                list.ChooseResting(wanted, stream, resting);
            }
            if (list.ChooseMoving(wanted, stream, moving) > ManyAtRest)
                drawnVersion = -1;
        }
        else
            list.ChooseCasters(wanted, stream, moving);
        Fit(ref restingMap, settings.Size);
        Fit(ref map, settings.Size);
        return true;
    }

    public void Draw(Painter painter)
    {
        if (restingMap is null || map is null)
            return;
        if (redraws)
            Draw(painter, restingMap, resting);
        if (isAlone && moving.Count > 0)
            map.CopyFrom(restingMap);
        if (!isAlone || moving.Count > 0)
            Draw(painter, map, moving, onCopy: isAlone);
        (isAlone && moving.Count == 0 ? restingMap : map).Bind();
    }

    static void Draw(Painter painter, ShadowMap map, List<DrawCall> calls, bool onCopy = false)
    {
        map.Begin(onCopy);
        foreach (var call in calls)
            painter.RunCaster(call);
        map.End();
    }

    void Follow(Quaternion sun)
    {
        var before = Vector3.Transform(Vector3.UnitZ, rotation);
        if (Vector3.DistanceSquared(before, Vector3.Transform(Vector3.UnitZ, sun)) > SunStep * SunStep)
            rotation = sun;
    }

    void Fit(ref ShadowMap? map, int size)
    {
        if (map?.Size == size)
            return;
        map?.Release();
        map = new ShadowMap(device, size);
    }
}

/// <summary>Shadow caster filter: inside the light's frustum, large enough, and shadowing the view.</summary>
readonly record struct CasterChoice(Frustum Light, Frustum View, Vector3 Way, float Smallest, int Mask)
{
    public bool IsLit(in Batch.Item item) =>
        (Mask >> item.Owner.Object.Layer & 1) != 0
        && item.Bounds.Extents.LengthSquared() > Smallest * Smallest
        && Light.Sees(item.Bounds);

    public bool FallsIntoView(in Bounds box) => View.Sees(ShadowBox.Below(box, Way));
}
