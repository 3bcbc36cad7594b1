using System.Numerics;
using System.Runtime.CompilerServices;
using Emberhold.Framework.Numbers;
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
        var way = (position - state.LastPrint) with { Y = 0 };
        if (way.LengthSquared() < Stride * Stride)
            return;
        (state.LastPrint, state.IsLeft) = (position, !state.IsLeft);
        // After a teleport or at the first step there is no direction yet.
        if (way.LengthSquared() > 4 * Stride * Stride)
            return;
        var forward = Vector3.Normalize(way);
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
        for (var age = FadingCount / 4; age <= FadingCount; age += FadingCount / 4)
            if ((next + age) % MaxCount is var old && old < prints.Count && prints.Count == MaxCount)
                prints[old].Tint = Color.White.WithAlpha(age / (FadingCount + 1f));
    }

    sealed class Walker
    {
        public Vector3 LastPrint;
        public bool IsLeft;
    }
}
