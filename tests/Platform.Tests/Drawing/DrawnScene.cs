/*
 * Gives drawing tests a window, a world and a camera that are set up anew for each test, since
 * xunit constructs the class per test and disposes it afterwards.
 */
using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Tests.Drawing;

/// <summary>An empty black scene with a camera at z = -10, looking along +z.</summary>
public abstract class DrawnScene : IDisposable
{
    /// <summary>
    /// The initializer of Test runs before this body, so World can already be used here.
    /// </summary>
    protected DrawnScene()
    {
        Camera = World.Scene.Create("camera").AddComponent<Camera>();
        Camera.Transform.Position = new Vector3(0, 0, -10);
        Camera.Backdrop = Backdrop.Color;
        World.Graphics.Fog.Enabled = false;
    }

    protected TestWindow Test { get; } = new();

    protected World World => Test.World;

    protected Camera Camera { get; }

    public void Dispose() => Test.Dispose();
}
