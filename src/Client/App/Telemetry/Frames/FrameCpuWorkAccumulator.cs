namespace Emberhold.Client.App.Telemetry.Frames;

/// <summary>Histogram of a segment's frame CPU times relative to the deadline, in nanoseconds.</summary>
public sealed class FrameCpuWorkAccumulator
{
    const long Millisecond = 1_000_000;

    /// <summary>Upper bounds relative to the deadline; the last bin is unbounded.</summary>
    static readonly long[] BinUpperBounds = [-3 * Millisecond, -2 * Millisecond, -Millisecond, 0, 3 * Millisecond];

    readonly int[] bins = new int[BinUpperBounds.Length + 1];
    long deadline;
    int observedFrames;
    int usableFrames;
    int misses;
    int missEpisodes;
    int missRun;
    int longestMissRun;
    long workSum;
    long drawingSum;

    public void Start(long deadline)
    {
        this.deadline = deadline;
        Array.Clear(bins);
        observedFrames = usableFrames = misses = missEpisodes = missRun = longestMissRun = 0;
        workSum = drawingSum = 0;
    }

    /// <summary>Adds one frame.</summary>
    /// <param name="work">Time of the whole frame, excluding the wait for the next.</param>
    /// <param name="drawing">The rendering part of that time.</param>
    public void Observe(bool isUsable, long work, long drawing)
    {
        observedFrames++;
        if (!isUsable)
        {
            missRun = 0;
            return;
        }
        usableFrames++;
        workSum += work;
        drawingSum += drawing;
        var bin = 0;
        while (bin < BinUpperBounds.Length && work > deadline + BinUpperBounds[bin])
            bin++;
        bins[bin]++;
        if (work <= deadline)
        {
            missRun = 0;
            return;
        }
        misses++;
        if (missRun++ == 0)
            missEpisodes++;
        longestMissRun = Math.Max(longestMissRun, missRun);
    }

    /// <summary>The frame is single-threaded, so main thread time equals the critical path.</summary>
    public (string Name, object? Value)[] ComposeFields() =>
        [
            ("observed_frames", observedFrames),
            ("total_time_valid_frames", usableFrames),
            ("total_time_misses", misses),
            ("miss_episodes", missEpisodes),
            ("max_consecutive_miss_run", longestMissRun),
            ("bin_under_m3", bins[0]),
            ("bin_m3_to_m2", bins[1]),
            ("bin_m2_to_m1", bins[2]),
            ("bin_m1_to_deadline", bins[3]),
            ("bin_over_to_p3", bins[4]),
            ("bin_over_p3", bins[5]),
            ("critical_path_sum_ns", workSum),
            ("main_thread_sum_ns", workSum),
            ("render_thread_sum_ns", drawingSum),
        ];
}
