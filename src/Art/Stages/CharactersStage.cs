/*
 * Sets out animated characters, some in a loose row and some on circles around a point behind it.
 * Build makes each one through its local function Put, which returns the new object so that a
 * Working or Circling component can be attached at once. Working steers the Animator by tags and
 * triggers, whereas Circling moves the object itself and tells the Animator only how fast the gait
 * should look.
 */
using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Every character model, playing its typical animations.</summary>
public sealed class CharactersStage : Stage
{
    public override string Name => "characters";

    public override void Build(World world)
    {
        var scene = world.Scene;
        Meadow.Build(scene.Create("ground"), worn: 0.3f);

        Put("survivor", -4.5f, 0.4f, 165);
        Put("survivor", -3.2f, -0.6f, 150).AddComponent(new Working("ActionGatherHatchet", "hatchet"));
        Put("survivor", -1.9f, 0.5f, 190).AddComponent(new Working("ActionGatherPickaxe", "pickaxe"));
        Put("survivor", -0.6f, -0.8f, 200).AddComponent(new Working("ActionGatherHands"));
        Put("raider", 0.8f, 0.6f, 195);
        Put("raider", 1.9f, -0.4f, 205).AddComponent(new Working("ActionAttackMeleeOneHand", "club"));
        Put("wolf", 3.4f, -0.5f, 225).AddComponent(new Working("ActionAttackMeleeFists"));
        Put("deer", 4.4f, 2.6f, 250);
        Put("bear", 6.1f, 6.6f, 215).AddComponent(new Working("ActionAttackMeleeFists"));
        Put("hare", 0.9f, -2.4f, 235);
        // Circling replaces position and yaw in its first Update, so the zeros have no lasting
        // effect. Its last argument is the share of the run speed: 1 for a run, walk speed over
        // run speed for a walk.
        Put("survivor", 0, 0, 0).AddComponent(new Circling(3.6f, HumanGaits.RunSpeed, 1));
        Put("raider", 0, 0, 0)
            .AddComponent(new Circling(5.6f, HumanGaits.WalkSpeed, HumanGaits.WalkSpeed / HumanGaits.RunSpeed));
        Put("wolf", 0, 0, 0).AddComponent(new Circling(7.4f, Wolf.RunSpeed, 1));
        Put("hare", 0, 0, 0).AddComponent(new Circling(4.6f, Hare.WalkSpeed, Hare.WalkSpeed / Hare.RunSpeed));
        Put("deer", 0, 0, 0).AddComponent(new Circling(9.5f, Deer.WalkSpeed, Deer.WalkSpeed / Deer.RunSpeed));
        Put("bear", 0, 0, 0).AddComponent(new Circling(11.5f, Bear.WalkSpeed, Bear.WalkSpeed / Bear.RunSpeed));

        var sun = scene.Create("sun");
        sun.Transform.LocalAngles = new Vector3(38, 28, 0);
        sun.AddComponent(new SunLight());
        var camera = scene.Create("camera");
        camera.Transform.Position = new Vector3(0, 3.6f, -10.5f);
        camera.Transform.LookAt(new Vector3(0, 1.1f, 0.6f));
        camera.AddComponent(new Camera { FieldOfView = 27 });

        SceneObject Put(string name, float x, float z, float yaw)
        {
            var template = world.Assets.Find<Template>($"Characters/{name}")!;
            return template.Create(new Vector3(x, 0, z), Angles.FromYaw(yaw));
        }
    }

    /// <summary>Restarts its action animation whenever it ends.</summary>
    sealed class Working(string action, string? tool = null) : Component, IStart, IUpdate
    {
        static readonly int Idle = TextHash.Of("ActionIdle");
        static readonly int Process = TextHash.Of("ActionProcess");

        public void Start()
        {
            if (tool is not null)
                World
                    .Assets.Find<Template>($"Icons/Items/{tool}")!
                    .Create(new Vector3(0, -0.07f, 0.02f), Quaternion.Identity, Object.Find("RightHand"));
        }

        public void Update()
        {
            var animator = GetComponent<Animator>()!;
            // With neither tag both triggers are set, with the idle tag only the second, and with
            // the process tag none, so an action that is playing is left to finish.
            if (!animator.HasTag(Idle) && !animator.HasTag(Process))
                animator.SetTrigger(action);
            if (!animator.HasTag(Process))
                animator.SetTrigger(Process);
        }
    }

    /// <summary>Moves in a circle behind the other characters.</summary>
    sealed class Circling(float radius, float speed, float speedRatio) : Component, IUpdate
    {
        /// <summary>
        /// Wide circles still pass in front of the row: a radius of 11.5 reaches z = -5.5, short of
        /// the camera at -10.5.
        /// </summary>
        static readonly Vector3 Center = new(0, 0, 6);

        /// <summary>
        /// Gives each radius its own starting angle, such as 144 degrees for 3.6 and 184 for 4.6,
        /// so the characters do not set off side by side.
        /// </summary>
        float yaw = radius * 40;

        public void Update()
        {
            GetComponent<Animator>()!.SetFloat(TextHash.Of("MoveSpeed"), speedRatio);
            // Speed over radius is the turn in radians per second. A speed of 2 at radius 4 gives
            // 0.5, or about 28.6 degrees per second.
            yaw = Angles.Normalise(yaw + speed / radius * World.Time.Delta * 180 / MathF.PI);
            // The position angle trails the heading by a quarter turn, which makes the heading the
            // tangent of the circle.
            Transform.Position = Center + Angles.Direction(yaw - 90) * radius;
            Transform.Yaw = yaw;
        }
    }
}
