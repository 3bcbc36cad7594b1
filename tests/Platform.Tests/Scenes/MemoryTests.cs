using System.Collections;
using System.Numerics;
using System.Runtime.CompilerServices;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;
using Xunit;

namespace Emberhold.Platform.Tests.Scenes;

/// <summary>Leak tests: destroyed components must be collectable.</summary>
public sealed class MemoryTests
{
    sealed class Busy : Component, IStart, IUpdate, ITriggerReceiver
    {
        public void Start()
        {
            StartRoutine(Wait());
            Frame.Seconds(1000, Object.DestroyToken).Forget();
        }

        public void Update() { }

        public void TriggerEntered(Collider trigger, Collider other) { }

        public void TriggerExited(Collider trigger, Collider other) { }

        static IEnumerator Wait()
        {
            while (true)
                yield return Emberhold.Platform.Scenes.Wait.Seconds(1000);
        }
    }

    static readonly Dictionary<string, Func<SceneObject, Component>> Kinds = new()
    {
        ["routines and tasks"] = static target => target.AddComponent<Busy>(),
        ["wall"] = static target => target.AddComponent<BoxCollider>(),
        ["trigger"] = static target =>
        {
            target.AddComponent<Busy>();
            return target.AddComponent(new SphereCollider { IsTrigger = true, Radius = 3 });
        },
        ["body"] = static target =>
        {
            target.AddComponent<SphereCollider>();
            return target.AddComponent<Body>();
        },
        ["obstacle"] = static target => target.AddComponent<NavigationObstacle>(),
        ["mesh"] = static target => target.AddComponent(new MeshRenderer { Mesh = Mesh.Square }),
        ["sound"] = static target =>
            target.AddComponent(new AudioSource { PlayOnEnable = true, Clip = new AudioClip(100, 1, static _ => { }) }),
        ["tween"] = static target =>
            target.AddComponent<Sequence>().Append(Tween.Between(0, 1, 100, static _ => { })).Play(),
        ["text"] = static target => target.AddComponent(new Label { Text = "gone" }),
        ["model"] = static target => Widgets.Model(target),
        ["term"] = static target => target.AddComponent(new TermText { Term = "" }),
    };

    public static TheoryData<string> Names => [.. Kinds.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void DestroyedComponentsAreCollected(string kind)
    {
        using var test = new TestWorld();
        var canvas = SceneObject.Rectangle("canvas");
        canvas.AddComponent<Canvas>();
        canvas.MoveTo(test.World.Scene);
        test.World.Scene.Create("floor").AddComponent(new BoxCollider { Size = new Vector3(9) });

        var references = CreateAndDestroy(test, canvas, Kinds[kind]);
        test.Run(0.1);
        GC.Collect();
        Assert.DoesNotContain(references, static target => target.IsAlive);
    }

    // A separate method, so that no local of the test keeps the objects alive.
    [MethodImpl(MethodImplOptions.NoInlining)]
    static List<WeakReference> CreateAndDestroy(TestWorld test, SceneObject canvas, Func<SceneObject, Component> add)
    {
        var references = new List<WeakReference>();
        for (var i = 0; i < 6; i++)
        {
            var target = SceneObject.Rectangle("thing", canvas);
            references.Add(new WeakReference(add(target)));
            test.Run(0.05);
            if (i % 2 == 0)
                target.Destroy();
            else
                target.DestroyNow();
        }
        return references;
    }
}
