using System.Collections;
using System.Numerics;
using System.Runtime.CompilerServices;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Frames;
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
            Frame.Seconds(1000, Object.Gone).Forget();
        }

        public void Update() { }

        public void TriggerEntered(Collider trigger, Collider other) { }

        public void TriggerExited(Collider trigger, Collider other) { }

        static IEnumerator Wait()
        {
            while (true)
                yield return Routines.Wait.Seconds(1000);
        }
    }

    static readonly Dictionary<string, Func<SceneObject, Component>> Kinds = new()
    {
        ["routines and tasks"] = static thing => thing.AddComponent<Busy>(),
        ["wall"] = static thing => thing.AddComponent<BoxCollider>(),
        ["trigger"] = static thing =>
        {
            thing.AddComponent<Busy>();
            return thing.AddComponent(new SphereCollider { IsTrigger = true, Radius = 3 });
        },
        ["body"] = static thing =>
        {
            thing.AddComponent<SphereCollider>();
            return thing.AddComponent<Body>();
        },
        ["obstacle"] = static thing => thing.AddComponent<NavigationObstacle>(),
        ["mesh"] = static thing => thing.AddComponent(new MeshRenderer { Mesh = Mesh.Square }),
        ["sound"] = static thing =>
            thing.AddComponent(new AudioSource { PlaysWhenOn = true, Clip = new AudioClip(100, 1, static _ => { }) }),
        ["tween"] = static thing =>
            thing.AddComponent<Sequence>().Append(Tween.Between(0, 1, 100, static _ => { })).Play(),
        ["text"] = static thing => thing.AddComponent(new Label { Text = "gone" }),
        ["model"] = static thing => Widgets.Model(thing),
        ["term"] = static thing => thing.AddComponent(new TermText { Term = "" }),
    };

    public static TheoryData<string> Names => [.. Kinds.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void NobodyKeepsWhatIsGone(string kind)
    {
        using var test = new TestWorld();
        var canvas = SceneObject.Rectangle("canvas");
        canvas.AddComponent<Canvas>();
        canvas.MoveTo(test.World.Scene);
        test.World.Scene.Create("floor").AddComponent(new BoxCollider { Size = new Vector3(9) });

        var gone = ComeAndGo(test, canvas, Kinds[kind]);
        test.Run(0.1);
        GC.Collect();
        Assert.DoesNotContain(gone, static thing => thing.IsAlive);
    }

    // A separate method, so that no local of the test keeps the objects alive.
    [MethodImpl(MethodImplOptions.NoInlining)]
    static List<WeakReference> ComeAndGo(TestWorld test, SceneObject canvas, Func<SceneObject, Component> add)
    {
        var gone = new List<WeakReference>();
        for (var i = 0; i < 6; i++)
        {
            var thing = SceneObject.Rectangle("thing", canvas);
            gone.Add(new WeakReference(add(thing)));
            test.Run(0.05);
            if (i % 2 == 0)
                thing.Destroy();
            else
                thing.DestroyNow();
        }
        return gone;
    }
}
