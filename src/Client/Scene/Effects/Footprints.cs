using System.Numerics;
using System.Runtime.CompilerServices;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Effects;

/// <summary>Prints behind walkers in soft ground, left and right in turn. The oldest fade and are used again.</summary>
public sealed class Footprints(Mesh print, Material material) : Component
{
    const int MaxCount = 500;
    const float Stride = 0.55f;
    const float HalfWidth = 0.11f;

    /// <summary>Height of the prints, just above the almost flat ground.</summary>
    const float Height = 0.05f;

    /// <summary>The prints that are about to be used again, in steps of fading.</summary>
    const int FadingCount = 100;

    readonly List<MeshRenderer> prints = [];
    readonly ConditionalWeakTable<Transform, Walker> walkers = [];
    int next;

    public int Count => prints.Count;

    /// <summary>Leaves a print once the walker has made a step. Call after each movement.</summary>
    public void Follow(Transform walker)
    {
        var (state, position) = (walkers.GetOrCreateValue(walker), walker.Position);
        var step = (position - state.LastPrint).OnGround();
        if (step.LengthSquared() < Stride * Stride)
            return;
        (state.LastPrint, state.IsLeft) = (position, !state.IsLeft);
        // After a teleport or at the first step there is no direction yet.
        if (step.LengthSquared() > 4 * Stride * Stride)
            return;
        var forward = Vector3.Normalize(step);
        var side = new Vector3(forward.Z, 0, -forward.X) * (state.IsLeft ? -HalfWidth : HalfWidth);
        Place(position with { Y = Height } + side, Angles.FromYaw(Angles.YawOf(forward)));
    }

    void Place(Vector3 position, Quaternion rotation)
    {
        if (prints.Count < MaxCount)
            prints.Add(
                new SceneObject("footprint", Object).AddComponent(
                    new MeshRenderer(print, material) { CastsShadow = false }
                )
            );
        var renderer = prints[next];
        renderer.Transform.SetWorldPose(position, rotation);
        renderer.Tint = Color.White;
        next = (next + 1) % MaxCount;
        if (prints.Count < MaxCount)
            return;
        for (var untilReuse = FadingCount / 4; untilReuse <= FadingCount; untilReuse += FadingCount / 4)
            prints[(next + untilReuse) % MaxCount].Tint = Color.White.WithAlpha(untilReuse / (FadingCount + 1f));
    }

    sealed class Walker
    {
        public Vector3 LastPrint;
        public bool IsLeft;
    }
}
