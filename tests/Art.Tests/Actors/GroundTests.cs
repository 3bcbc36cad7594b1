/*
 * Poses characters at fixed points of their animation states and checks that no vertex lies far
 * below height 0. The animator is frozen, sent to a point with Play and ticked once to apply the
 * pose; Lowest then skins the mesh from the bones' current transforms. The tick has to come
 * between the two, or the preceding pose would be measured.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Art.Tests.Actors;

public class GroundTests
{
    /// <summary>No vertex sinks noticeably below the ground in any state.</summary>
    [Theory]
    [InlineData("survivor", "ActionAttackMeleeTwoHands")]
    [InlineData("raider", "ActionAttackMeleeOneHand")]
    [InlineData("wolf", "ActionAttackMeleeFists")]
    [InlineData("deer", "ActionAttackMeleeFists")]
    [InlineData("bear", "ActionAttackMeleeFists")]
    [InlineData("hare", "ActionEmotion")]
    public void MeshStaysAboveGround(string name, string action)
    {
        using var test = new TestWorld();
        AllAssets.Register(test.World.Assets);
        var animator = test.World.Assets.Find<Template>($"Characters/{name}")!.Create<Animator>();
        // At speed 0 a tick applies the requested point without advancing past it.
        animator.Speed = 0;
        test.Tick();
        foreach (var state in (ReadOnlySpan<string>)["stand", "move", "Stagger", action, "die"])
        {
            // Only the end of the fall is checked, with more tolerance.
            var (from, depth) = state == "die" ? (0.8f, 0.1f) : (0, 0.06f);
            animator.SetFloat(TextHash.Of("MoveSpeed"), state == "move" ? 1 : 0);
            // Samples the state in steps of 0.05 of its length, so about 20 poses for most states
            // and about four for "die", which starts at 0.8.
            for (var at = from; at < 1; at += 0.05f)
            {
                animator.Play(TextHash.Of(state), at);
                test.Tick();
                var lowest = Lowest(animator.GetComponent<SkinnedRenderer>()!);
                Assert.True(lowest > -depth, $"{name} is {-lowest} m in the ground at {at:0.00} of {state}");
            }
        }
    }

    static float Lowest(SkinnedRenderer skin)
    {
        var mesh = skin.Mesh!;
        // The bind pose is applied first and the bone's world transform second, as System.Numerics
        // multiplies row vectors from the left. Swapping the factors would give wrong heights.
        var bones = skin.Bones.Zip(mesh.BindPoses, static (bone, bind) => bind * bone.LocalToWorld).ToArray();
        var lowest = float.MaxValue;
        for (var i = 0; i < mesh.VertexCount; i++)
        {
            var (weights, indices) = mesh.Weights[i];
            // The height is the weighted mean over four bone influences: weights 0.75 and 0.25
            // with heights 0.2 and 0.4 give 0.25.
            var height = 0f;
            for (var j = 0; j < 4; j++)
                height += weights[j] * Vector3.Transform(mesh.Positions[i], bones[(int)indices[j]]).Y;
            lowest = Math.Min(lowest, height);
        }
        return lowest;
    }
}
