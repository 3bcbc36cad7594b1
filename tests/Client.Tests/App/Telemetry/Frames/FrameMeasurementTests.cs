/*
 * Covers the chain that turns single frames into telemetry. FrameMeasurementContext receives the
 * settings of each frame through Tick, and its Snapshot says which deadline applies, which
 * generation the frame belongs to and whether it is usable. The sampler, the CPU accumulator and
 * the segment lifecycle rely on that instead of judging for themselves. Further tests cover the
 * stored origin of the quality setting and the cleaning of card names.
 */
using Emberhold.Client.App.Telemetry.Frames;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Preferences;
using Xunit;

namespace Emberhold.Client.Tests.App.Telemetry.Frames;

public sealed class FrameMeasurementTests
{
    static readonly DisplayMode Display = new(1920, 1080, 60, 1);

    readonly FrameMeasurementContext context = new();

    /// <param name="deadline">In milliseconds; prefixed with "about" if the display mode is unknown.</param>
    [Theory]
    [InlineData(60, 60, 1, "16.667")]
    [InlineData(30, 60, 1, "33.333")]
    [InlineData(60, 60000, 1001, "16.683")]
    [InlineData(60, 6002, 100, "16.667")]
    [InlineData(60, 144, 1, "16.667")]
    [InlineData(60, 90, 1, "22.222")]
    [InlineData(30, 75, 1, "40.000")]
    [InlineData(60, 30, 1, "33.333")]
    [InlineData(30, 0, 0, "about 33.333")]
    [InlineData(60, 19, 1, "about 16.667")]
    [InlineData(60, 2000, 1, "about 16.667")]
    public void DeadlineFollowsFrameRateAndRefreshRate(int fps, int numerator, int denominator, string deadline)
    {
        // The deadline is a whole number of refreshes but no shorter than the requested frame. At
        // 90 Hz, 60 fps means 1.5 refreshes, so 2 and 22.222 ms; at 75 Hz, 30 fps means 2.5, so 3
        // and 40 ms. At 144 Hz the nearest count, 2, would give 13.889 ms, so the requested 16.667
        // stands. A rate of 60.02 Hz is taken as 60, while 59.94 is kept. Rates of 19 and 2000 Hz
        // are treated like an unknown mode.
        context.Tick(fps, 1, default, DisplayMode.Of(new Screen { RefreshRate = (numerator, denominator) }), true);
        var frame = context.Snapshot();
        Assert.Equal(deadline, $"{(frame.IsDeadlineExact ? "" : "about ")}{frame.DeadlineMs:F3}");
    }

    /// <summary>One letter per frame names its generation; lower case marks an unusable frame.</summary>
    [Fact]
    public void TheFirstFramesAfterAChangeAreNotUsable()
    {
        var frames = "";
        for (var frame = 0; frame < 20; frame++)
        {
            // Stamping a transition keeps the generation and makes two frames unusable, 16 and 17.
            if (frame == 16)
                context.StampTransition();
            // The new frame rate at frame 5 starts generation b and costs three frames. Frames 10
            // and 11 draw no world, and three more, 12 to 14, are lost before 15 is usable again.
            context.Tick(frame < 5 ? 60 : 30, 1, default, Display, worldDrawn: frame is not (10 or 11));
            var now = context.Snapshot();
            // Generations count from 1, which becomes the letter a.
            var letter = $"{(char)('a' + now.SegmentGeneration - 1)}";
            frames += now.IsFrameUsable ? letter.ToUpperInvariant() : letter;
        }
        Assert.Equal("aaaAAbbbBBbbbbbBbbBB", frames);
    }

    /// <param name="late">Lengths of individual slow frames among smooth ones, in milliseconds.</param>
    [Theory]
    [InlineData(4, "", "too_short")]
    [InlineData(8, "", "v1,1,60,Card 640,opengl,390,0,0,0")]
    [InlineData(8, "20 30 40 3000 16.8", "v1,1,60,Card 640,opengl,394,1,1,1")]
    public void CountsLateFramesBySeverity(int seconds, string late, string expected)
    {
        var sampler = new LocationFrameSampler();
        var smooth = new FrameSampleContext(1, 60, 1, default, Display, 1000 / 60.0) { IsFrameUsable = true };
        // Stops the sampler, so each case below has to start it again. The generation passed in is
        // the one valid at the time of stopping.
        string Result(long generation = 1) =>
            sampler.StopAndGetResult(
                "Card (TM) 640",
                smooth with
                {
                    SegmentGeneration = generation,
                },
                out var skipReason
            ) ?? skipReason;
        void Sample(double length, int count, in FrameSampleContext context)
        {
            for (var frame = 0; frame < count; frame++)
                sampler.Sample(length / 1000, context);
        }

        // Frames sampled before Start are not kept, however many there are.
        Sample(1000 / 60.0, 1000, smooth);
        Assert.Equal("not_active", Result());
        sampler.Start(smooth);
        Sample(1000 / 60.0, seconds * 60, smooth);
        // Unusable frames must leave no trace: with these five the counts are still 390 and 394,
        // and none of them is listed as late.
        Sample(900, 5, smooth with { IsFrameUsable = false });
        foreach (var length in late.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            Sample(double.Parse(length), 1, smooth);
        Assert.Equal(expected, Result());

        // A changed frame budget discards the earlier counts.
        sampler.Start(smooth);
        Sample(1000 / 60.0, 1000, smooth);
        // The 1000 earlier frames would have been enough for a result, but only these 100 belong
        // to the new generation, and they are too few.
        Sample(1000 / 30.0, 100, smooth with { SegmentGeneration = 2 });
        Assert.Equal("too_short", Result(generation: 2));
        sampler.Start(smooth);
        Sample(1000 / 60.0, 1000, smooth);
        // No frame of generation 2 was sampled here, so the counts belong to a budget that no
        // longer applies at the stop.
        Assert.Equal("segment_changed", Result(generation: 2));
        // The mode known at Start decides: the samples carry an exact display mode, yet the result
        // is refused.
        sampler.Start(smooth with { Display = default });
        Sample(1000 / 60.0, 1000, smooth);
        Assert.Equal("inexact_deadline", Result());
    }

    [Fact]
    public void BinsFramesByCpuTime()
    {
        var work = new FrameCpuWorkAccumulator();
        const long deadline = 17_000_000;
        work.Start(deadline);
        foreach (var cost in (double[])[13, 14, 15, 16, 17, 19.9, 20.1, 5, 17.1])
            work.Observe(isUsable: true, (long)(cost * 1e6), 1_000_000);
        // An unusable frame between two misses breaks the run.
        work.Observe(isUsable: false, deadline * 9, deadline);
        // One nanosecond over the deadline, the smallest possible miss. With it the usable costs
        // add up to 137.1 ms + 17.000001 ms = 154100001 ns. The 153 ms of the unusable frame are
        // missing from that sum, though it is among the 11 frames observed.
        work.Observe(isUsable: true, deadline + 1, 0);
        Assert.Equal(
            "11 10 4 3 2 3 1 1 1 3 1 154100001 154100001 9000000",
            string.Join(' ', work.ComposeFields().Select(field => field.Value))
        );
    }

    /// <param name="visit">Sequence of events; a number is that many 20 ms frames.</param>
    [Theory]
    [InlineData("enter 5 leave", "0 5 leave")]
    [InlineData("enter 5 leave 5 leave", "0 5 leave")]
    [InlineData("enter 5 slower 5 leave", "0 5 context_change, 1 2 leave")]
    [InlineData("enter 5 pause leave", "0 5 pause")]
    [InlineData("enter 5 pause 5 enter 5 gone", "0 5 pause, 1 5 superseded, 0 5 teardown")]
    [InlineData("enter 5 unknown 5 leave", "0 5 context_change")]
    public void ReportsEachSegmentOfVisit(string visit, string expected)
    {
        var reports = new List<string>();
        // Called once for each closed segment that has something to report; the fields are looked
        // up by name, but their number is fixed.
        var segments = new FrameSegmentLifecycle(fields =>
        {
            var values = fields.ToDictionary(field => field.Name, field => field.Value);
            reports.Add($"{values["segment_index"]} {values["observed_frames"]} {values["close_reason"]}");
            Assert.Equal(25, fields.Length);
        });
        // Both are captured by Frames, so a step that changes them takes effect with the next
        // frame. After "slower", five frames yield only two observed ones, as the first three of a
        // new generation are unusable. After "unknown" no deadline is exact, and nothing more is
        // reported.
        var (fps, display) = (60, Display);
        void Frames(int count)
        {
            for (; count > 0; count--)
            {
                context.Tick(fps, 1, default, display, worldDrawn: true);
                segments.OnFrame(context.Snapshot(), 20_000_000, 1);
            }
        }

        // Uses up the unusable first frames before any visit, so that "enter 5" observes all five.
        // Frames outside a visit are not reported.
        Frames(5);
        foreach (var step in visit.Split(' '))
            switch (step)
            {
                case "enter":
                    // Entering during a visit closes the open segment as superseded and counts
                    // segments from 0 again.
                    segments.BeginVisit("home");
                    break;
                case "leave":
                    segments.EndVisit("leave");
                    break;
                case "gone":
                    segments.EndVisit("teardown");
                    break;
                case "pause":
                    // Ends the segment but not the visit: further frames open segment 1, and
                    // leaving without any adds no empty report.
                    segments.Close("pause");
                    break;
                case "slower":
                    fps = 30;
                    break;
                case "unknown":
                    display = default;
                    break;
                default:
                    Frames(int.Parse(step));
                    break;
            }
        Assert.Equal(expected, string.Join(", ", reports));
    }

    [Fact]
    public void MeasuringDoesNotAllocate()
    {
        var sampler = new LocationFrameSampler();
        var segments = new FrameSegmentLifecycle(_ => { });
        void Measure()
        {
            context.Tick(60, 1, default, Display, worldDrawn: true);
            var frame = context.Snapshot();
            sampler.Sample(0.02, frame);
            segments.OnFrame(frame, 20_000_000, 1);
        }

        sampler.Start(context.Snapshot());
        segments.BeginVisit("home");
        // One round before the baseline, so that allocations made only on first use don't count.
        Measure();
        // Counts this thread alone, so tests running in parallel don't disturb the comparison.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < 1000; frame++)
            Measure();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void QualityProvenanceIsPersisted()
    {
        var preferences = new PreferenceStore();
        var store = new QualityProvenanceStore(preferences);
        Assert.Equal(QualityProvenance.LowMemoryForced, store.ClassifyOnStartup(true, true));
        Assert.Equal(QualityProvenance.ResolverDefault, store.ClassifyOnStartup(false, false));
        // The default choice is stored too, and keeps its provenance.
        Assert.Equal(QualityProvenance.ResolverDefault, store.ClassifyOnStartup(false, true));
        store.MarkPlayerSelected();
        // Low memory overrides the player's choice for this start only. The choice stays stored
        // and is reported again by the next line.
        Assert.Equal(QualityProvenance.LowMemoryForced, store.ClassifyOnStartup(true, true));
        Assert.Equal(QualityProvenance.PlayerSelected, store.ClassifyOnStartup(false, true));
        // A stored text that isn't recognised counts as an installation of unknown origin, not as
        // a default.
        preferences.SetText("frame_stats_quality_provenance", "PLAYER");
        Assert.Equal(QualityProvenance.UnknownExistingInstall, store.ClassifyOnStartup(false, true));
    }

    /// <summary>
    /// Brackets go together with their contents, even when nested, and a stray closing one is
    /// dropped. If nothing is left, "unknown" keeps the column filled.
    /// </summary>
    [Theory]
    [InlineData("Adreno (TM) 640, rev 2", "Adreno 640 rev 2")]
    [InlineData("  ) [x [y] z] A;B ", "AB")]
    [InlineData("   ", "unknown")]
    [InlineData("123456789 123456789 123456789 123456789 123456789", "123456789 123456789 123456789 123456789")]
    public void SanitizesGpuNames(string name, string expected) =>
        Assert.Equal(expected, GpuModelSanitizer.Sanitize(name));
}
