namespace Emberhold.Client.App.Telemetry;

/// <summary>What the frames of a stretch of a visit cost, and how that lies around the deadline.</summary>
public sealed class FrameCpuWork
{
    const double Million = 1e6;

    /// <summary>Milliseconds from the deadline at which a bin ends; the last one has no end.</summary>
    static readonly double[] BinEnds = [-3, -2, -1, 0, 3];

    readonly int[] bins = new int[BinEnds.Length + 1];
    int frames;
    int misses;
    int missEpisodes;
    int missRun;
    int longestMissRun;
    double workMs;
    double drawingMs;

    public void Reset()
    {
        Array.Clear(bins);
        frames = misses = missEpisodes = missRun = longestMissRun = 0;
        workMs = drawingMs = 0;
    }

    /// <param name="work">Of the whole frame, without waiting for the next; in milliseconds, as its part for drawing.</param>
    public void Observe(double work, double drawing, double deadline)
    {
        frames++;
        workMs += work;
        drawingMs += drawing;
        var bin = 0;
        while (bin < BinEnds.Length && work > deadline + BinEnds[bin])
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

    public IEnumerable<(string Name, object? Value)> ComposeFields() =>
        [
            ("observed_frames", frames),
            ("total_time_misses", misses),
            ("miss_episodes", missEpisodes),
            ("max_consecutive_miss_run", longestMissRun),
            ("bin_under_m3", bins[0]),
            ("bin_m3_to_m2", bins[1]),
            ("bin_m2_to_m1", bins[2]),
            ("bin_m1_to_deadline", bins[3]),
            ("bin_over_to_p3", bins[4]),
            ("bin_over_p3", bins[5]),
            ("main_thread_sum_ns", (long)(workMs * Million)),
            ("render_thread_sum_ns", (long)(drawingMs * Million)),
        ];
}
