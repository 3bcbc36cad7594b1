/*
 * Checks the gaits of the characters by measurement, and the memory cost of playing them. The
 * slide test carries a body forward at a gait's ground speed while its animator plays the matching
 * blend, then compares foot positions between frames. The allocation test warms up a crowd and
 * counts the bytes allocated afterwards. Both advance a fake clock by 1/60 s before each tick, so
 * real time has no influence.
 */
using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Emberhold.Art.Tests.Actors;

public class GaitTests
{
    static readonly string[] AllFours = ["LeftFoot", "RightFoot", "LeftHand", "RightHand"];

    /// <summary>
    /// A row holds the character, its ground speed, the animator's MoveSpeed and the bones that
    /// touch the ground. MoveSpeed is the share of the run speed, so a run gives 1 and a walk gives
    /// walk speed / run speed.
    /// </summary>
    public static TheoryData<string, float, float, string[]> Gaits =>
        new()
        {
            { "survivor", HumanGaits.WalkSpeed, HumanGaits.WalkSpeed / HumanGaits.RunSpeed, ["LeftFoot", "RightFoot"] },
            { "survivor", HumanGaits.RunSpeed, 1, ["LeftFoot", "RightFoot"] },
            { "raider", HumanGaits.WalkSpeed, HumanGaits.WalkSpeed / HumanGaits.RunSpeed, ["LeftFoot", "RightFoot"] },
            { "wolf", Wolf.RunSpeed, 1, AllFours },
            { "deer", Deer.WalkSpeed, Deer.WalkSpeed / Deer.RunSpeed, AllFours },
            { "bear", Bear.WalkSpeed, Bear.WalkSpeed / Bear.RunSpeed, AllFours },
            { "bear", Bear.RunSpeed, 1, AllFours },
            { "hare", Hare.WalkSpeed, Hare.WalkSpeed / Hare.RunSpeed, AllFours },
        };

    /// <summary>Planted feet neither slide nor sink.</summary>
    [Theory]
    [MemberData(nameof(Gaits))]
    public void FeetDoNotSlide(string name, float speed, float moveSpeed, string[] feet)
    {
        var time = new FakeTimeProvider();
        using var world = new World(time);
        AllAssets.Register(world.Assets);
        var body = world.Assets.Find<Template>($"Characters/{name}")!.Create();
        body.GetComponent<Animator>()!.SetFloat(Framework.Numbers.TextHash.Of("MoveSpeed"), moveSpeed);
        var bones = feet.Select(foot => body.Find(foot)!.Transform).ToArray();
        // Read before the first tick, so the pose of the fresh body defines the ground height for
        // each foot.
        var restHeights = bones.Select(bone => bone.Position.Y).ToArray();
        var before = new Vector3[bones.Length];
        var stood = 0;
        for (var frame = 0; frame < 180; frame++)
        {
            time.Advance(TimeSpan.FromSeconds(1.0 / 60));
            // The test moves the body itself, so a planted foot has to travel backwards relative
            // to the body by the same distance to stay in place.
            body.Transform.Position += new Vector3(0, 0, speed / 60);
            world.Tick();
            for (var i = 0; i < bones.Length; i++)
            {
                var now = bones[i].Position;
                // Skip the blend from idle.
                if (frame > 30)
                    Assert.True(
                        now.Y > restHeights[i] - 0.03f,
                        $"{feet[i]} is {restHeights[i] - now.Y} m in the ground"
                    );
                // A foot counts as planted only if it is less than 2 mm above its rest height in
                // this frame and the one before. This leaves out the frames in which it lands or
                // lifts.
                if (frame > 30 && now.Y < restHeights[i] + 0.002f && before[i].Y < restHeights[i] + 0.002f)
                {
                    stood++;
                    // Multiplying by 60 turns metres per frame into metres per second. At a speed
                    // of 3, a shift of 0.005 m gives 0.3 m/s, which is within the limit of 0.6.
                    var slid = (now - before[i]).Z * 60;
                    Assert.True(MathF.Abs(slid) < 0.2f * speed, $"{feet[i]} slides with {slid} m/s");
                }
                before[i] = now;
            }
        }
        // Without this check, feet that never come down would pass, as the slide assertion would
        // not run at all.
        Assert.True(stood > 20, $"Feet stood for {stood} frames only");
    }

    [Fact]
    public void RunningCrowdDoesNotAllocate()
    {
        var time = new FakeTimeProvider();
        using var world = new World(time);
        AllAssets.Register(world.Assets);
        for (var i = 0; i < 10; i++)
            world
                .Assets.Find<Template>("Characters/survivor")!
                .Create<Animator>()
                .SetFloat(Framework.Numbers.TextHash.Of("MoveSpeed"), 0.7f);
        void Run(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                time.Advance(TimeSpan.FromSeconds(1.0 / 60));
                world.Tick();
            }
        }

        // Two seconds of warm-up get one-time allocations and the blend from idle out of the way
        // before counting starts.
        Run(120);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Run(60);
        // Allow a few bytes per frame for the fake clock.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 60 * 100);
    }
}
