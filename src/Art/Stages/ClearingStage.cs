using System.Numerics;
using Emberhold.Art.Characters;
using Emberhold.Art.Clearing;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Stages;

/// <summary>A clearing at dusk, and a survivor who walks by the keys or to where one clicks; with shift, at a walk.</summary>
public sealed class ClearingStage : Stage
{
    public override string Name => "clearing";

    public override void Build(World world)
    {
        ForestClearing.Build(world.Scene);
        var sun = world.Scene.Create("sun");
        sun.AddComponent(new PassingDay(sun.AddComponent(new SunLight()), hour: 18.7f, hoursPerMinute: 1));
        world.Graphics.Fog.Start = 18;
        world.Graphics.Fog.End = 120;
        world.Graphics.Fog.Mist = 0.1f;
        world.Graphics.Fog.Ceiling = 3;

        var survivor = world
            .Assets.Find<Template>("Characters/survivor")!
            .Create(new Vector3(-1.9f, 0, -1), Angles.Turn(60));
        survivor.Layer = Layers.Character;
        survivor.AddComponent(
            new CharacterMover
            {
                Center = new Vector3(0, 0.9f, 0),
                Radius = 0.3f,
                Height = 1.8f,
            }
        );
        var eye = world.Scene.Create("camera").AddComponent(new Camera { FieldOfView = 38 });
        eye.Object.AddComponent(new Following(survivor.Transform));
        survivor.AddComponent(new Walking(eye));
        survivor.AddComponent(new AudioListener());
        world
            .Scene.Create("forest sounds")
            .AddComponent(
                new AudioSource
                {
                    Clip = world.Assets.Find<AudioClip>("Sounds/forest_night"),
                    Loops = true,
                    PlaysWhenOn = true,
                }
            );
    }

    /// <summary>Evening comes, night goes by, and it is morning again.</summary>
    sealed class PassingDay(SunLight sun, float hour, float hoursPerMinute) : Component, IUpdate
    {
        public void Update()
        {
            hour = (hour + World.Time.Delta * hoursPerMinute / 60) % 24;
            Transform.Rotation = Daylight.RotationAt(hour);
            Daylight.At(hour).Apply(World.Graphics, sun);
        }
    }

    /// <summary>Looks at the survivor, and a little towards the fire.</summary>
    sealed class Following(Transform whom) : Component, IStart, ILateUpdate
    {
        static readonly Vector3 Distance = new(-6.2f, 4.4f, -9.2f);
        Vector3 middle;

        public void Start() => middle = Wanted;

        public void LateUpdate()
        {
            middle = Vector3.Lerp(middle, Wanted, 1 - MathF.Exp(-3 * World.Time.Delta));
            Transform.Position = middle + Distance;
            Transform.LookAt(middle);
        }

        Vector3 Wanted => whom.Position * 0.8f + new Vector3(0, 1.3f, 0);
    }

    sealed class Walking(Camera eye) : Component, IStart, IUpdate
    {
        static readonly int MoveSpeed = TextHash.Of("MoveSpeed");

        readonly NavigationPath path = new();
        CharacterMover mover = null!;
        Animator animator = null!;
        int corner;
        float speed;

        public void Start()
        {
            mover = GetComponent<CharacterMover>()!;
            animator = GetComponent<Animator>()!;
        }

        public void Update()
        {
            foreach (var change in World.Input.Pointers)
                if (change is { Phase: PointerPhase.Pressed, Button: PointerButton.Primary })
                    GoTo(change.Position);
            var way = ByKeys();
            if (way != Vector3.Zero)
                corner = int.MaxValue;
            else
                way = AlongPath();

            var wanted =
                way == Vector3.Zero ? 0
                : World.Input.IsHeld(Key.LeftShift) ? HumanGaits.WalkSpeed
                : HumanGaits.RunSpeed;
            speed += (wanted - speed) * (1 - MathF.Exp(-9 * World.Time.Delta));
            animator.SetFloat(MoveSpeed, speed / HumanGaits.RunSpeed);
            if (way == Vector3.Zero)
                return;
            var turn = Angles.Difference(Transform.Yaw, Angles.YawOf(way));
            Transform.Yaw += turn * (1 - MathF.Exp(-12 * World.Time.Delta));
            mover.Walk(way * speed);
        }

        Vector3 ByKeys()
        {
            var input = World.Input;
            var right = Held(Key.D, Key.Right) - Held(Key.A, Key.Left);
            var ahead = Held(Key.W, Key.Up) - Held(Key.S, Key.Down);
            var way = Angles.Direction(eye.Transform.Yaw) * ahead + Angles.Direction(eye.Transform.Yaw + 90) * right;
            return way == Vector3.Zero ? way : Vector3.Normalize(way);

            float Held(Key key, Key other) => input.IsHeld(key) || input.IsHeld(other) ? 1 : 0;
        }

        void GoTo(Vector2 pixels)
        {
            var (origin, direction) = eye.ScreenToRay(pixels);
            if (!World.Physics.Ray(origin, direction, 100, Layers.Mask(Layers.Ground), out var ground))
                return;
            World.Navigation.FindPath(Transform.Position, ground.Point, path);
            corner = 1;
        }

        Vector3 AlongPath()
        {
            while (corner < path.Corners.Count)
            {
                var way = path.Corners[corner] - Transform.Position;
                way.Y = 0;
                if (way.Length() > 0.15f)
                    return Vector3.Normalize(way);
                corner++;
            }
            return Vector3.Zero;
        }
    }
}
