using System.Numerics;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Physics;

public sealed class BodyTests : IDisposable
{
    readonly TestWorld test = new();

    public BodyTests()
    {
        Add("ground", new BoxCollider { Size = new Vector3(100, 1, 100) }, new Vector3(0, -0.5f, 0), Layers.Ground);
    }

    public void Dispose() => test.Dispose();

    T Add<T>(string name, T collider, Vector3 position, int layer)
        where T : Collider
    {
        var owner = test.World.Scene.Create(name);
        owner.Layer = layer;
        owner.Transform.Position = position;
        return owner.AddComponent(collider);
    }

    Body AddCrate(Vector3 position, int layer = Layers.Physical) =>
        Add("crate", new BoxCollider(), position, layer).Object.AddComponent<Body>();

    [Theory]
    [InlineData(Layers.Physical, Layers.Obstacle, true)]
    [InlineData(Layers.Ragdoll, Layers.Obstacle, true)]
    [InlineData(Layers.Physical, Layers.Character, false)]
    [InlineData(Layers.Physical, Layers.AttackCollider, false)]
    [InlineData(Layers.Ragdoll, Layers.Physical, false)]
    public void BodyRestsOnBlockingLayersOnly(int crate, int table, bool stops)
    {
        var support = Add("table", new BoxCollider(), new Vector3(0, 0.5f, 0), table);
        var body = AddCrate(new Vector3(0.2f, 4, 0), crate);
        test.Run(4);
        Assert.Equal(stops ? 1.5f : 0.5f, body.Transform.Position.Y, 0.03f);
        Assert.Equal(0, body.Velocity.Length(), 0.02f);
        // Raycasts see the new position, and removing the table wakes the body.
        Assert.True(test.World.Physics.Raycast(new Vector3(0, 9, 0), -Vector3.UnitY, 20, 1 << crate, out var hit));
        Assert.Equal(stops ? 2 : 1, hit.Point.Y, 0.03f);
        support.Object.Active = false;
        test.Run(2);
        Assert.Equal(0.5f, body.Transform.Position.Y, 0.03f);
    }

    [Fact]
    public void StackIsStableAndFastBodyDoesNotTunnel()
    {
        var stack = Enumerable.Range(0, 4).Select(i => AddCrate(new Vector3(10, 0.5f + i * 1.01f, 0))).ToList();
        Add("wall", new BoxCollider { Size = new Vector3(0.05f, 4, 4) }, new Vector3(3, 2, 0), Layers.Obstacle);
        var stone = Add("stone", new SphereCollider { Radius = 0.1f }, new Vector3(0, 1, 0), Layers.Physical)
            .Object.AddComponent<Body>();
        stone.Velocity = new Vector3(40, 2, 0);
        test.Run(3);
        Assert.InRange(stone.Transform.Position.X, -20, 2.95f);
        Assert.Equal(0.1f, stone.Transform.Position.Y, 0.02f);
        for (var i = 0; i < stack.Count; i++)
            Assert.Equal(0.5f + i, stack[i].Transform.Position.Y, 0.05f);
    }

    [Theory]
    [InlineData(float.NaN)]
    [InlineData(float.PositiveInfinity)]
    [InlineData(1e18f)]
    public void InvalidVelocityDoesNotBreakTheSolver(float speed)
    {
        var (invalid, valid) = (AddCrate(new Vector3(0, 2, 0)), AddCrate(new Vector3(0, 2, 20)));
        invalid.Velocity = new Vector3(speed, -speed, 0);
        invalid.AngularVelocity = new Vector3(speed);
        test.Run(1);
        Assert.True(float.IsFinite(invalid.Transform.Position.Length()));
        Assert.Equal(0.5f, valid.Transform.Position.Y, 0.03f);
    }

    [Fact]
    public void AngularImpulseTopplesTrunk()
    {
        // The pivot is at the base; the centre of mass is 2 m higher.
        var trunk = Add(
            "trunk",
            new BoxCollider { Center = new Vector3(0, 2, 0), Size = new Vector3(0.3f, 4, 0.3f) },
            Vector3.Zero,
            Layers.Physical
        );
        var body = trunk.Object.AddComponent(new Body { IsKinematic = true, Mass = 1 });
        test.Run(1);
        Assert.Equal(Vector3.Zero, trunk.Transform.Position);
        body.AddAngularImpulse(Vector3.UnitX);
        Assert.Equal(Vector3.Zero, body.AngularVelocity);

        body.IsKinematic = false;
        // About the x axis, from y towards z.
        body.AddAngularImpulse(Vector3.UnitX * 1.5f);
        test.Run(4);
        Assert.True(trunk.Transform.Up.Z > 0.9f, $"lies along {trunk.Transform.Up}");
        Assert.Equal(0.15f, trunk.Transform.Position.Y, 0.03f);

        // A regrown tree is reset and stays kinematic.
        body.IsKinematic = true;
        trunk.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        test.Run(0.5);
        Assert.Equal(Vector3.Zero, trunk.Transform.Position);
        Assert.Equal(0, trunk.Bounds.Min.Y, 1e-4f);
    }

    [Fact]
    public void KinematicSupportCanBecomeDynamic()
    {
        var lower = AddCrate(new Vector3(0, 3, 0));
        lower.IsKinematic = true;
        var upper = AddCrate(new Vector3(0, 5, 0));
        test.Run(2);
        Assert.Equal(4, upper.Transform.Position.Y, 0.03f);
        lower.IsKinematic = false;
        test.Run(3);
        Assert.Equal(new Vector3(0, 0.5f, 0), lower.Transform.Position, Near);
        Assert.Equal(new Vector3(0, 1.5f, 0), upper.Transform.Position, Near);
    }

    static bool Near(Vector3 a, Vector3 b) => Vector3.Distance(a, b) < 0.05f;

    [Fact]
    public void ImpulseDampingAndGravityIntegrateCorrectly()
    {
        var body = AddCrate(new Vector3(0, 50, 0));
        body.HasGravity = false;
        body.Mass = 2;
        body.AngularDamping = 0;
        body.AddImpulse(new Vector3(4, 0, 0));
        body.AngularVelocity = new Vector3(0, 90, 0);
        Assert.Equal(7, body.AngularVelocity.Y, 1e-4f);
        body.AngularVelocity = new Vector3(0, MathF.PI / 2, 0);
        test.Run(1);
        Assert.Equal(2, body.Transform.Position.X, 0.05f);
        Assert.Equal(50, body.Transform.Position.Y, 1e-3f);
        Assert.Equal(90, body.Transform.Yaw, 2f);

        body.Transform.Position = new Vector3(0, 60, 0);
        body.Damping = 5;
        test.Run(2);
        Assert.Equal(0.4f, body.Transform.Position.X, 0.05f);
        Assert.Equal(60, body.Transform.Position.Y, 1e-3f);

        body.HasGravity = true;
        body.Damping = 0;
        var from = body.Transform.Position.Y;
        test.Run(1);
        Assert.Equal(from - 4.9f, body.Transform.Position.Y, 0.2f);
    }

    [Fact]
    public void JointsHoldRagdollTogetherUntilReleased()
    {
        // Each part is a child of the previous one, like bones.
        var parts = new List<Body>();
        SceneObject? parent = null;
        for (var i = 0; i < 4; i++)
        {
            var bone = parent is null ? test.World.Scene.Create("bone 0") : new SceneObject($"bone {i}", parent);
            bone.Layer = Layers.Ragdoll;
            bone.Transform.LocalPosition = parent is null ? new Vector3(0, 1, 0) : new Vector3(0, 0.5f, 0);
            bone.AddComponent(
                new CapsuleCollider
                {
                    Center = new Vector3(0, 0.25f, 0),
                    Radius = 0.1f,
                    Height = 0.5f,
                }
            );
            var body = bone.AddComponent(new Body { IsKinematic = true });
            if (i > 0)
                bone.AddComponent(new Joint { Connected = parts[^1] });
            parts.Add(body);
            parent = bone;
        }
        parts[0].Transform.LocalAngles = new Vector3(10, 0, 5);
        test.Run(0.2);
        foreach (var part in parts)
            part.IsKinematic = false;
        parts[3].Velocity = new Vector3(3, 0, 0);
        test.Run(5);
        for (var i = 0; i < 4; i++)
        {
            Assert.InRange(parts[i].GetComponent<Collider>()!.Bounds.Center.Y, 0.05f, 0.3f);
            if (i > 0)
                Assert.Equal(0.5f, parts[i].Transform.LocalPosition.Length(), 0.05f);
        }
        var hand = parts[3];
        // Connecting a joint to its own body releases it.
        hand.GetComponent<Joint>()!.Connected = hand;
        hand.Object.MoveTo(test.World.Scene, keepWorldPose: true);
        hand.Velocity = new Vector3(0, 6, 0);
        test.Run(0.5);
        Assert.True(Vector3.Distance(hand.Transform.Position, parts[2].Transform.Position) > 1);
    }

    [Fact]
    public void BodyPassingThroughTriggerEntersAndExitsOnce()
    {
        var zone = Add(
            "zone",
            new BoxCollider { Size = new Vector3(4), IsTrigger = true },
            new Vector3(6, 0, 0),
            Layers.Default
        );
        var seen = zone.Object.AddComponent<TriggerLog>();
        AddCrate(new Vector3(0, 1, 0)).Velocity = new Vector3(12, 4, 0);
        test.Run(3);
        Assert.Equal("ground in, crate in, crate out", string.Join(", ", seen.Log));
    }

    sealed class TriggerLog : Component, ITriggerReceiver
    {
        public List<string> Log { get; } = [];

        public void TriggerEntered(Collider trigger, Collider other) => Log.Add($"{other.Object.Name} in");

        public void TriggerExited(Collider trigger, Collider other) => Log.Add($"{other.Object.Name} out");
    }
}
