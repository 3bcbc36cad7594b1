/*
 * Sets up a playable evening in the forest clearing and holds the components that run it. Build is
 * an iterator: it passes on the clearing's progress first, and adds the sun, survivor, camera and
 * controls only once the caller has drawn the last value. After that the components work per
 * frame: Controls turns keys and clicks into orders for the Walker, FollowCamera trails the
 * survivor in LateUpdate, and DayCycle moves the light. Controls reads the camera's yaw and its
 * screen rays, so the camera has to exist before it.
 */
using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Client.App;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Clearing;

/// <summary>A clearing at dusk with a survivor controlled by keys or clicks. Shift walks.</summary>
public static class CampScene
{
    /// <summary>Yields loading progress, like <see cref="ForestClearing.Build"/>.</summary>
    public static IEnumerable<float> Build(Scene scene)
    {
        foreach (var progress in ForestClearing.Build(scene))
            yield return progress;
        var world = scene.World;
        var sun = scene.Create("sun");
        // The inner call runs first, so the light exists before DayCycle, which applies it on
        // awakening. Hour 18.7 is 18:42, and one game hour passes per real minute.
        sun.AddComponent(new DayCycle(sun.AddComponent(new SunLight()), hour: 18.7f, hoursPerMinute: 1));
        world.Graphics.Fog.Start = 20;
        world.Graphics.Fog.End = 120;
        world.Graphics.Fog.Mist = 0.04f;
        world.Graphics.Fog.Ceiling = 3;

        var survivor = Walker.Create(world, new Vector3(-1.9f, 0, -1), yaw: 60).Object;
        AddSilhouette(survivor);
        var camera = scene.Create("camera").AddComponent(new Camera { FieldOfView = 38 });
        camera.Object.AddComponent(new FollowCamera(survivor.Transform));
        survivor.AddComponent(new Controls(camera));
        survivor.AddComponent(new AudioListener());
    }

    /// <summary>Adds a silhouette that shows when the survivor is occluded.</summary>
    static void AddSilhouette(SceneObject survivor)
    {
        var body = survivor.GetComponentInChildren<SkinnedRenderer>()!;
        var outline = new Material("unlit", "hidden survivor")
        {
            IsOutline = true,
            Order = 10,
            Color = Palette.Bone,
        };
        // Sharing mesh and bones keeps the outline in the same pose as the body without any
        // copying per frame.
        body.Object.AddComponent(new SkinnedRenderer(body.Mesh!, body.Bones, outline));
        body.OwnMaterial().Order = 20;
    }

    /// <summary>Drives the sun and sky through the day-night cycle.</summary>
    internal sealed class DayCycle(SunLight sun, float hour, float hoursPerMinute) : Component, IUpdate
    {
        /// <summary>The game clock; when null, time advances at the given rate.</summary>
        public DayNightTimeManager? Clock { get; set; }

        /// <summary>Applies the light before the first frame.</summary>
        protected override void OnAwake() => Update();

        public void Update()
        {
            // The remainder wraps only the self-run time: 23.9 plus 0.2 gives 0.1. Clock time is
            // stored as it comes, so if Clock becomes null again, time runs on from its last
            // value.
            hour = Clock?.CurrentTime ?? (hour + World.Time.Delta * hoursPerMinute / 60) % 24;
            Transform.Rotation = Daylight.RotationAt(hour);
            Daylight.At(hour).Apply(World.Graphics, sun);
        }
    }

    /// <summary>Follows the survivor, biased towards the fire.</summary>
    sealed class FollowCamera(Transform target) : Component, IStart, ILateUpdate
    {
        static readonly Vector3 Distance = new(-6.2f, 4.4f, -9.2f);
        Vector3 middle;

        /// <summary>
        /// Begins at the goal, otherwise the view would glide in from the origin.
        /// </summary>
        public void Start() => middle = Goal;

        public void LateUpdate()
        {
            // The exponential makes the smoothing independent of frame rate: a third of a second
            // closes about 63% of the gap, in one step or in many.
            middle = Vector3.Lerp(middle, Goal, 1 - MathF.Exp(-3 * World.Time.Delta));
            Transform.Position = middle + Distance;
            Transform.LookAt(middle);
        }

        /// <summary>
        /// Scaling by 0.9 pulls the aim a tenth of the way to the world origin: a survivor at x =
        /// 10 is framed at x = 9.
        /// </summary>
        Vector3 Goal => target.Position * 0.9f + new Vector3(0, 1.3f, 0);
    }

    /// <summary>Keyboard and click-to-move input.</summary>
    internal sealed class Controls(Camera camera) : Component, IUpdate
    {
        public void Update()
        {
            var walker = GetComponent<Walker>()!;
            walker.Speed = World.Input.IsHeld(Key.LeftShift) ? HumanGaits.WalkSpeed : HumanGaits.RunSpeed;
            walker.Steer(KeyboardDirection());
            foreach (var change in World.Input.Pointers)
                if (
                    change is { Phase: PointerPhase.Pressed, Button: PointerButton.Primary }
                    && !World.Interface.IsPointerOver(change.Pointer)
                )
                {
                    var (origin, direction) = camera.ScreenToRay(change.Position);
                    // A ray that meets no ground within 100 units gives no order.
                    if (World.Physics.Raycast(origin, direction, 100, Layers.Mask(Layers.Ground), out var ground))
                        walker.GoTo(ground.Point);
                }
        }

        Vector3 KeyboardDirection()
        {
            // Opposite keys cancel to zero.
            var right = Held(Key.D, Key.Right) - Held(Key.A, Key.Left);
            var ahead = Held(Key.W, Key.Up) - Held(Key.S, Key.Down);
            var direction =
                Angles.Direction(camera.Transform.Yaw) * ahead + Angles.Direction(camera.Transform.Yaw + 90) * right;
            // Normalizing keeps diagonals from being longer, 1 rather than 1.41. Zero is returned
            // as it is, since normalizing it would give NaN.
            return direction == Vector3.Zero ? direction : Vector3.Normalize(direction);

            float Held(Key key, Key other) => World.Input.IsHeld(key) || World.Input.IsHeld(other) ? 1 : 0;
        }
    }
}
