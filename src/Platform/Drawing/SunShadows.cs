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
    const float MinSize = 5;

    /// <summary>Number of newly static casters that triggers a redraw of the cached map.</summary>
    const int RedrawThreshold = 8;

    /// <summary>Shadows follow the sun in steps of a quarter of a degree.</summary>
    const float SunStep = 0.004f;

    readonly List<DrawCall> staticCalls = [];
    readonly List<DrawCall> dynamicCalls = [];
    ShadowMap? staticMap;
    ShadowMap? map;
    Camera? owner;
    Quaternion rotation = Quaternion.Identity;
    Matrix4x4 drawnFrom;
    int drawnMask;
    int drawnVersion = -1;
    bool redraws;
    bool usesCache;

    /// <summary>Collects the casters. Returns false when this camera has no shadows.</summary>
    public bool Collect(Camera camera, in Frustum view, InstanceStream stream, ref FrameBlock block)
    {
        staticCalls.Clear();
        dynamicCalls.Clear();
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
        block.Parameters.Y = settings.Blur / settings.Size;

        var direction = Vector3.Transform(Vector3.UnitZ, rotation);
        var mask = settings.Mask & camera.Mask;
        var filter = new CasterFilter(new Frustum(toMap), view, direction, MinSize * pixel, mask);
        // One camera owns the cached map; any others redraw all casters.
        usesCache = owner == camera || owner is not { IsOn: true };
        if (usesCache)
        {
            redraws =
                owner != camera
                || staticMap?.Size != settings.Size
                || (toMap, mask, list.StaticVersion) != (drawnFrom, drawnMask, drawnVersion);
            owner = camera;
            if (redraws)
            {
                (drawnFrom, drawnMask, drawnVersion) = (toMap, mask, list.StaticVersion);
                list.CollectStaticCasters(filter, stream, staticCalls);
            }
            if (list.CollectDynamicCasters(filter, stream, dynamicCalls) > RedrawThreshold)
                drawnVersion = -1;
        }
        else
            list.CollectCasters(filter, stream, dynamicCalls);
        Fit(ref staticMap, settings.Size);
        Fit(ref map, settings.Size);
        return true;
    }

    public void Draw(Painter painter)
    {
        if (staticMap is null || map is null)
            return;
        if (redraws)
            Draw(painter, staticMap, staticCalls);
        if (usesCache && dynamicCalls.Count > 0)
            map.CopyFrom(staticMap);
        if (!usesCache || dynamicCalls.Count > 0)
            Draw(painter, map, dynamicCalls, onCopy: usesCache);
        (usesCache && dynamicCalls.Count == 0 ? staticMap : map).Bind();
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
readonly record struct CasterFilter(Frustum Light, Frustum View, Vector3 Direction, float MinSize, int Mask)
{
    public bool IsLit(in Batch.Item item) =>
        (Mask >> item.Owner.Object.Layer & 1) != 0
        && item.Bounds.Extents.LengthSquared() > MinSize * MinSize
        && Light.Intersects(item.Bounds);

    public bool FallsIntoView(in Bounds box) => View.Intersects(ShadowBox.WithShadow(box, Direction));
}
