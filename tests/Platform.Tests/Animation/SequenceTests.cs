/*
 * Drives sequences of tweens with hand-picked tick lengths and compares a text log of their
 * callbacks. Slide makes tweens that write their start, progress and end to the shared log, and
 * Wait adds the result of the Finished task. Log returns what was written since its previous call
 * and empties the list, so an assertion covers just the steps after the one before it. The later
 * tests cover early ends, replaying and the easing functions.
 */
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Animation;

public class SequenceTests
{
    readonly List<string> log = [];

    /// <summary>
    /// Progress is rounded to one decimal in the log, so 0.55 reads as "a 0.6".
    /// </summary>
    Tween Slide(string name, float seconds = 0.2f) =>
        new(seconds, t => log.Add($"{name} {t:0.#}"))
        {
            Starts = () => log.Add($"{name} starts"),
            Ends = () => log.Add($"{name} ends"),
        };

    string Log()
    {
        var all = string.Join(", ", log);
        log.Clear();
        return all;
    }

    /// <summary>
    /// Callers start this without awaiting it, so "finished" reaches the log when the sequence
    /// ends, during a later tick.
    /// </summary>
    async Task Wait(Sequence sequence) => log.Add($"finished {await sequence.Finished}");

    [Fact]
    public void TweensRunInOrderAndFinishTheSequence()
    {
        using var test = new TestWorld();
        var owner = test.World.Scene.Create("thing");
        var sequence = owner.AddComponent<Sequence>();
        // On the time line a runs from 0 to 0.1 s, b joins it from 0 to 0.05, the call comes at
        // 0.1 and c runs from 0.15 to 0.2.
        sequence
            .Append(Slide("a", 0.1f))
            .Join(Slide("b", 0.05f))
            .Call(() => log.Add("called"))
            .Insert(0.15f, Tween.Between(5, 7, 0.05f, value => log.Add($"c {value:0}")));
        Assert.Equal("", Log());
        sequence.Play();
        // Play applies the start value of the inserted tween at once, long before its turn at 0.15
        // s.
        Assert.Equal("c 5", Log());
        Wait(sequence).Forget();

        // Ticks of 0.055 s pass the marks at 0.05, 0.1, 0.15 and 0.2 s with a margin, so rounding
        // can't shift an event to another tick. After the third, c is 0.015 / 0.05 = 0.3 of the
        // way: 5.6, logged as 6.
        test.Tick(0.055);
        Assert.Equal("a starts, a 0.6, b starts, b 1, b ends", Log());
        test.Tick(0.055);
        Assert.Equal("a 1, a ends, called", Log());
        test.Tick(0.055);
        Assert.Equal("c 6", Log());
        test.Tick(0.055);
        Assert.Equal("c 7, finished True", Log());
        Assert.True(sequence.IsDestroyed);
    }

    [Fact]
    public void KillOrDestroyCompletesTaskWithFalse()
    {
        using var test = new TestWorld();
        var inactive = new SceneObject("asleep") { Active = false };
        inactive.MoveTo(test.World.Scene);
        // A sequence on an inactive object never starts its tween, yet its task must still
        // complete when the object is destroyed, or the waiter would hang.
        Wait(inactive.AddComponent<Sequence>().Append(Slide("a")).Play()).Forget();
        inactive.Destroy();
        test.Tick();
        Assert.Equal("finished False", Log());

        foreach (var destroy in (bool[])[true, false])
        {
            var owner = test.World.Scene.Create("thing");
            var sequence = owner.AddComponent<Sequence>().Append(Slide("a", 1)).Play();
            Wait(sequence).Forget();
            test.Tick(0.1);
            if (destroy)
                owner.Destroy();
            else
                sequence.Kill();
            test.Tick(0.1);
            // The log has no "a ends": a sequence cut short does not run the end callback of its
            // tween.
            Assert.Equal("a starts, a 0.1, finished False", Log());
            Assert.True(sequence.Finished.IsCompleted);
        }
    }

    [Fact]
    public void ThrowingTweenKillsTheSequence()
    {
        using var test = new TestWorld();
        var sequence = test.World.Scene.Create("thing").AddComponent<Sequence>();
        sequence.Append(new Tween(1, _ => throw new InvalidOperationException("on purpose"))).Play();
        Wait(sequence).Forget();
        test.Run(0.1);
        Assert.Equal("finished False", Log());
        // The exception is collected by the test world instead of escaping from Run, and a killed
        // sequence does not throw it again on later ticks.
        Assert.Single(test.TakeExceptions());
    }

    [Fact]
    public void SequenceCanReplayAndPingPong()
    {
        using var test = new TestWorld();
        var owner = test.World.Scene.Create("thing");
        var value = 0f;
        // With Stay the sequence survives its end, so the same component can be played again from
        // the beginning.
        var staying = owner.AddComponent(new Sequence { AtEnd = SequenceEnd.Stay });
        staying.Append(Tween.To(10, 0.1f, () => value, next => value = next)).Play();
        test.Tick(0.1);
        Assert.Equal(10, value);
        value = 0;
        staying.Play();
        test.Tick(0.05);
        Assert.Equal(5, value, 1e-3f);

        // Both sequences write to the same variable, so the first must stop before the second is
        // measured.
        staying.Kill();
        var swinging = owner.AddComponent(new Sequence { AtEnd = SequenceEnd.Return });
        swinging.Append(Tween.Between(0, 10, 0.1f, next => value = next)).Play();
        var seen = new List<int>();
        for (var i = 0; i < 6; i++)
        {
            // Slightly more than half of the 0.1 s leg, so the turning points are passed by a
            // hair. The value is then off by about 0.01 per tick, which the rounding removes.
            test.Tick(0.0501);
            seen.Add((int)Math.Round(value));
        }
        Assert.Equal([5, 10, 5, 0, 5, 10], seen);
        owner.Active = false;
        test.Tick(0.05);
        // An inactive owner pauses the sequence. Had it kept running, the value would be near 5 by
        // now.
        Assert.Equal(10, value, 0.1f);
    }

    [Fact]
    public void EasesMapZeroToZeroAndOneToOne()
    {
        foreach (
            var ease in (Func<float, float>[])
                [
                    Ease.Linear,
                    Ease.InQuad,
                    Ease.OutQuad,
                    Ease.InOutQuad,
                    Ease.InCubic,
                    Ease.OutCubic,
                    Ease.InOutCubic,
                    Ease.OutBack,
                ]
        )
            Assert.Equal((0, 1), (MathF.Round(ease(0), 5), MathF.Round(ease(1), 5)));
        Assert.Equal((0.25f, 0.75f, 0.125f), (Ease.InQuad(0.5f), Ease.OutQuad(0.5f), Ease.InOutQuad(0.25f)));
        Assert.True(Ease.OutBack(0.7f) > 1.05f);
        var punch = Ease.Punch(1, 0.8f);
        // A punch swings out, back past zero and comes to rest at 0, unlike the eases above, which
        // end at 1.
        Assert.True(punch(0.2f) > 0.5f && punch(0.7f) < -0.1f && MathF.Abs(punch(1)) < 1e-5f);
    }
}
